#include "marks.h"

#include <algorithm>

namespace {

constexpr float lift = .03f;  // m above the ground

// Puts flat triangles where the mark lies.
class Painter {
 public:
  Painter(Picture& picture, const Place& place) : picture(picture), place(place) {}

  void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, quint32 colour) {
    for (Vector3 corner : {a, b, c, a, c, d}) picture.flat.push_back({place.Outward(corner), colour});
  }

  // Between two radii, `angle` degrees to both sides of z.
  void Arc(float inner, float outer, float angle, quint32 colour) {
    if (!(outer > inner)) return;
    constexpr float step = 7.5f;  // degrees, of a full circle's 48 corners
    const int parts = std::clamp(int(std::ceil(angle / step)), 6, 48);
    const auto at = [&](int part, float radius) {
      const float turn = Radians(angle * (float(part) / float(parts) - .5f));
      return Vector3{std::sin(turn) * radius, 0, std::cos(turn) * radius};
    };
    for (int i = 0; i < parts; ++i) Quad(at(i, inner), at(i, outer), at(i + 1, outer), at(i + 1, inner), colour);
  }

  void Lane(float left, float right, float from, float to, quint32 colour) {
    Quad({left, 0, from}, {left, 0, to}, {right, 0, to}, {right, 0, from}, colour);
  }

 private:
  Picture& picture;
  const Place& place;
};

}  // namespace

void GroundMark::Draw(Picture& picture) const {
  Place place = object().DrawnPlace();
  place.position.y += lift;
  if (!picture.camera.Sees(place.position, shape.radius * std::max(place.scale.x, place.scale.z))) return;
  Painter painter(picture, place);
  const quint32 back = FlatColour(colour, opacity * inside), full = FlatColour(colour, opacity * fill),
                edge = FlatColour(colour, opacity);
  const float done = std::clamp(filled, 0.f, 1.f);
  if (shape.width > 0) {
    const float half = shape.width / 2, length = shape.radius, reached = length * done;
    painter.Lane(-half, half, 0, reached, full);
    painter.Lane(-half, half, reached, length, back);
    if (!(border > 0)) return;
    painter.Lane(-half, border - half, 0, length, edge);
    painter.Lane(half - border, half, 0, length, edge);
    painter.Lane(border - half, half - border, 0, border, edge);
    painter.Lane(border - half, half - border, length - border, length, edge);
    return;
  }
  const float reached = shape.inner + (shape.radius - shape.inner) * done;
  painter.Arc(shape.inner, reached, shape.angle, full);
  painter.Arc(reached, shape.radius, shape.angle, back);
  if (!(border > 0)) return;
  painter.Arc(std::max(shape.inner, shape.radius - border), shape.radius, shape.angle, edge);
  if (shape.inner > 0) painter.Arc(shape.inner, std::min(shape.inner + border, shape.radius), shape.angle, edge);
  if (shape.angle >= 360) return;
  for (float side : {-1.f, 1.f}) {
    const float turn = Radians(side * shape.angle / 2);
    const Vector3 along{std::sin(turn), 0, std::cos(turn)},
        inwards = Vector3{-along.z, 0, along.x} * (side * border);
    const Vector3 start = along * shape.inner, end = along * (shape.radius - border);
    painter.Quad(start, end, end + inwards, start + inwards, edge);
  }
}

void FlatMesh::Draw(Picture& picture) const {
  const Place place = object().DrawnPlace();
  for (const int i : triangles) {
    const Corner& corner = corners.at(size_t(i));
    picture.flat.push_back({place.Outward(corner.at), FlatColour(corner.colour, corner.opacity)});
  }
}
