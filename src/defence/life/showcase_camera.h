// Goes round towers that are on show, one of them or all. Arrow keys, A, D or a tap at an edge lead to the next,
// space or a tap in the middle shows all; drags turn the view, the wheel brings it nearer.
#pragma once
#include <vector>

#include "component.h"
#include "vector.h"

class CameraView;
class StructureLook;

class ShowcaseCamera : public Component {
 public:
  static constexpr int all = -1;

  std::vector<Ref<StructureLook>> towers;  // in their order
  float degreesPerSecond = 10, pitch = 24;
  float distanceFactor = 2.4f;  // for each metre of a tower's height
  float yaw = 25;

  int Index() const { return index; }
  float Zoom() const { return zoom; }
  void Focus(int towerIndex);
  void Step(int delta);

  void LateUpdate() override;

 private:
  bool HearKeysAndMouse();  // whether the view is being dragged
  bool HearFinger();
  void Look() const;

  int index = all;
  float zoom = 1;
  double mouseX = 0, fingerX = 0;  // px, in the last frame
  int fingerNumber = 0;
  bool fingerHasDragged = false;
};

// A scene of its own: every tower, at work.
void ShowTowers();
