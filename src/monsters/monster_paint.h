// The colours that are laid over a monster's figure: it blinks while it suffers or roars, glows in its rage, and
// its body shrinks away. It stands beside the figure's model, and runs only while something changes.
#pragma once
#include "model.h"
#include "monster_data.h"
#include "status_bits.h"

class MonsterPaint : public Component {
 public:
  Asset<MonsterData> data;  // by its template
  Colour slowEffectColor, dotEffectColor, stunEffectColor, bossPhaseFlashColor;
  Colour tint = 0xFFFFFF;  // that its kind always has over the figure's own colours

  void Clear();
  void ShowStatus(StatusBits next);                     // it blinks in the colour of the newest, while that lasts
  void PlayFlashEffect(Colour colour, float duration);  // before any status; in whole turns of colour and none
  void ShowRage();
  void Vanish(float seconds);  // by the end of which it has shrunk to nothing

  void Awake() override;
  void LateUpdate() override;

 private:
  void Choose(StatusBits among);
  void Blink();
  void Shrink();

  Ref<Model> model;
  StatusBits status = 0, blinksFor = 0;  // those that its data wants shown; one of them
  Colour statusColour, flashColour;
  double blinkBegun = 0, flashUntil = 0;  // s of game time
  double goneAt = 0;                      // s of the match
  bool isPoisoned = false, isEnraged = false, isVanishing = false;
};
