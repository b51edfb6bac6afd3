// A figure, drawn where its object stands and as large as it is scaled. Switched off, it can't be seen.
//   object.Add<Model>()->Show("Knight");
#pragma once
#include "animator.h"
#include "catalogue.h"
#include "drawable.h"

class Model : public Drawable {
 public:
  const Figure* figure = nullptr;
  Pose pose;               // of one that no animator moves
  Ref<Animator> animator;  // the one on the same object
  Paint paint;             // `{}` again clears it
  bool castsShadow = true;

  void Show(const QString& name) { figure = &FigureNamed(name); }
  float Height() const;  // m, above its object's place: for bars and numbers

  void Awake() override;
  void Draw(Picture& picture) const override;
};
