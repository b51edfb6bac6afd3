// Cameras of a game, and those who look through them.
#pragma once
#include <functional>
#include <memory>

#include "drawable.h"
#include "per_game.h"

// Looks at its object's place from above. A game may have none: then nobody sees anything.
class CameraView : public Component {
 public:
  std::string name = "main";
  Camera camera;  // its target is a shift from the object's place

  Camera Seen() const;  // as it stands now
  static Ref<CameraView> Named(std::string_view name = "main");
};

// All that can be seen from there.
void TakePicture(Picture& picture, const Camera& camera);

// Somebody who looks through a camera. Nothing is put together for one who looks away.
struct Viewer {
  std::string camera = "main";
  std::function<bool()> looks;
  std::function<void()> tell;  // that there is a new picture
  float aspect = 16.f / 9;
  Picture picture;
};

class Views {
 public:
  bool waitForGround = false;  // and never show its sketch: for measuring

  Views();
  void Add(const std::shared_ptr<Viewer>& viewer) { viewers.push_back(viewer); }  // for as long as he lives

 private:
  void Draw();

  std::vector<std::weak_ptr<Viewer>> viewers;
};

inline const PerGame<Views> views;
