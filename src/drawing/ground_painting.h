// The painted ground round the middle of the world. Its image is a large piece of the game's memory, so it is
// handed over to the renderer instead of being kept twice.
#pragma once
#include <QImage>
#include <functional>
#include <mutex>
#include <utility>

class GroundPainting {
 public:
  GroundPainting(std::function<QImage()> paint, float width, float depth)
      : width(width), depth(depth), paint(std::move(paint)), image(this->paint()) {}

  // For whoever asks after the first, it is painted again.
  QImage TakeImage() const {
    const std::lock_guard inside(door);
    return image.isNull() ? paint() : std::exchange(image, {});
  }

  const float width, depth;  // m

 private:
  const std::function<QImage()> paint;
  mutable std::mutex door;
  mutable QImage image;
};
