// A picture while it is drawn: what every pass of the renderer has to know.
#pragma once
#include <QMatrix4x4>
#include <QSize>

#include "picture.h"

struct Exposure {
  Exposure(const Picture& picture, QSize size) : picture(picture), size(size), camera(picture.camera) {
    camera.aspect = float(size.width()) / float(size.height());
    toScreen = camera.ToScreen();
  }

  const Picture& picture;
  QSize size;     // pixels
  Camera camera;  // the picture's, as wide as that
  QMatrix4x4 toScreen;
};
