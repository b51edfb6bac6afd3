#include "ground_pass.h"

#include <chrono>

namespace {

constexpr std::chrono::milliseconds patience{250};  // of the first picture with the painting
constexpr float meadowSize = 1000;                  // m

QImage Meadow() {
  QImage meadow(1, 1, QImage::Format_RGB32);
  meadow.fill(0x93C655);
  return meadow;
}

}  // namespace

bool GroundPass::IsFor(const std::shared_ptr<const GroundPlan>& other) {
  if (plan != other && plan && other && *plan == *other) plan = other;  // next time it is known at once
  return plan == other;
}

void GroundPass::Prepare(bool waitsForPainting) {
  if (!texture && plan) {
    painting = std::async(std::launch::async, [plan = plan] { return PaintGround(*plan); });
    painting.wait_for(patience);
  }
  if (painting.valid() &&
      (waitsForPainting || painting.wait_for(std::chrono::seconds(0)) == std::future_status::ready))
    texture.emplace(painting.get());
  if (!texture) texture.emplace(plan ? SketchGround(*plan) : Meadow());
}

void GroundPass::Draw(const Lighting& lighting) {
  const Daylight& light = lighting.exposure.picture.light;
  QOpenGLShaderProgram& program = lighting.Use(shader);
  program.setUniformValue("halfSize", (plan ? plan->width : meadowSize) / 2,
                          (plan ? plan->depth : meadowSize) / 2);
  program.setUniformValue("haze", ForShader(light.haze));
  program.setUniformValue("sunHeight", Normalized(light.sunFrom).y);
  program.setUniformValue("painting", 1);
  texture->Bind(GL_TEXTURE1);
  quad.Draw();
}
