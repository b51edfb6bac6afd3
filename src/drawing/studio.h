// Takes pictures with the world's own renderer, without a window: heroes and monsters for the screens,
// photographs. In QML, once its provider is added to the engine:  Image { source: "image://figures/Knight" }
// `portrait_name.h` says how to ask for a pose.
#pragma once
#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QQuickAsyncImageProvider>
#include <memory>

#include "picture.h"

class WorldRenderer;

// Lives in the thread of the windows.
class Studio {
 public:
  Studio();
  ~Studio();

  QImage Draw(const Picture& picture, QSize size);
  QImage Portrait(const Figure& figure, QSize size, const Pose& pose = {});  // nothing behind it

 private:
  QOffscreenSurface surface;
  QOpenGLContext context;
  std::unique_ptr<WorldRenderer> renderer;
};

class FigureImages : public QQuickAsyncImageProvider {
 public:
  QQuickImageResponse* requestImageResponse(const QString& figure, const QSize& size) override;

 private:
  const std::shared_ptr<std::unique_ptr<Studio>> studio =
      std::make_shared<std::unique_ptr<Studio>>();  // when first needed
};
