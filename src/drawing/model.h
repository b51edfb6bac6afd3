// A figure, drawn where its object stands and as large as it is scaled. Switched off, it can't be seen.
//   object.Add<Model>()->Show("Knight");
#pragma once
#include "animator.h"
#include "catalogue.h"
#include "drawable.h"
#include "in_front.h"
#include "tween.h"

class Model : public Drawable, public Fading {
 public:
  const Figure* figure = nullptr;
  Pose pose;               // of one that no animator moves
  Ref<Animator> animator;  // the one on the same object
  Paint paint;             // `{}` again clears it
  Colour flash;            // laid over all that, for a moment
  float flashed = 0;       // 1: nothing else is left
  bool castsShadow = true;
  float size = 1;          // times its object's scale
  float showsThrough = 0;  // what stands or flies up to so many m before it: see `inFront`

  void Show(const QString& name) { figure = &FigureNamed(name); }
  float Height() const;  // m, above its object's place: for bars and numbers

  float Opacity() const override { return paint.opacity; }
  void SetOpacity(float opacity) override { paint.opacity = opacity; }

  void Awake() override;
  void Draw(Picture& picture) const override;
};
