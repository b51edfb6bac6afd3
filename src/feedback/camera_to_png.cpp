#include "camera_to_png.h"

#include "log.h"
#include "offscreen_renderer.h"

void CameraToPNG::CaptureToPNG() const {
  if (!targetCamera || renderTexture.isEmpty())
    return WriteLog(Log::Level::Error, LogName(), "Camera or RenderTexture is not assigned.");
  Camera camera = targetCamera->CameraInWorldSpace();
  camera.aspect = float(renderTexture.width()) / float(renderTexture.height());
  RenderList list;
  FillRenderList(list, camera);
  const QImage image = OffscreenRenderer().Draw(list, renderTexture).convertToFormat(QImage::Format_RGBA8888);
  if (!image.save(savePath, "PNG"))
    return WriteLog(Log::Level::Error, LogName(), "can't write " + savePath.toStdString());
  WriteLog(Log::Level::Info, LogName(), "Screenshot saved to " + savePath.toStdString());
}
