// Figures against the light: dark shapes with a bright rim, in QML once their provider is added to the engine.
//   Image { source: "image://silhouettes/Knight/Run/12" }        // a whole clip, in 12 frames side by side
//   Image { source: "image://silhouettes/Sprout/Run/12/0.62" }   // one that needs only that share of the height
// No graphics card draws them: it is done on a thread of its own, in some milliseconds for each clip.
#pragma once
#include <QQuickImageProvider>

#include "clip.h"

// The figure goes to the right. It stands in the middle of the foot of its frame, which is `height` pixels high.
QImage DrawSilhouettes(const Figure& figure, const Clip& clip, int frames, int height);

class SilhouetteImages : public QQuickImageProvider {
 public:
  static constexpr float frameShape = 1.3f;  // width by height
  static constexpr float room = 1.3f;        // height of a frame by that of its figure: for hats and blows

  SilhouetteImages() : QQuickImageProvider(Image, ForceAsynchronousImageLoading) {}
  QImage requestImage(const QString& name, QSize* size, const QSize& wanted) override;
};
