// For those who make maps: writes what a camera sees into a file. The camera stays as it is, whatever happens.
#pragma once
#include <QSize>
#include <QString>

#include "views.h"

class CameraToPNG : public Component {
 public:
  Ref<CameraView> targetCamera;
  QSize renderTexture;  // pixels
  QString savePath = "Assets/MinimapScreenshot.png";

  void CaptureToPNG() const;  // in the thread of the windows
};
