// The building that the player has touched, in a golden ring. Whoever tends it reads `Selected`.
#pragma once
#include "drawable.h"
#include "placed_structure.h"

class StructureChoice : public Drawable {
 public:
  static inline const PerGame<Ref<StructureChoice>> Active;

  const Ref<PlacedStructure>& Selected() const { return selected; }
  void Select(const Ref<PlacedStructure>& one) { selected = one; }
  void SelectAt(QPointF pixel);  // what one sees there; nothing there ends it

  void OnEnable() override { *Active = this; }
  void Draw(Picture& picture) const override;

 private:
  Ref<PlacedStructure> selected;
};
