// Card panel for single-player runs with `hasCardPanel`: three cards at a level-up, instead of `PerkChoiceView`.
#pragma once
#include <array>

#include "card_panel.h"
#include "category_perk_card_adapted.h"
#include "screen.h"

class UIGameplayAdapted : public Screen, public CardPanel {
  Q_OBJECT
  SHOWN(bool, isShown)
  SHOWN(QString, titleText)
  ROWS(CardFace, cards)

 public:
  static inline const PerGame<Ref<UIGameplayAdapted>> Singleton;

  void OnLevelUp() override { ShowPerkSelection(); }
  void ShowPerkSelection();
  void ClosePerkSelection();             // may open again at once, for the next level-up
  void HidePanel() { isShown = false; }  // the run stays paused, unlike after `ClosePerkSelection()`
  Q_INVOKABLE void Choose(int card);

  void Awake() override;

 private:
  static void SetupCardDynamic(CategoryPerkCardAdapted& card, const PerkOffer* offer);

  std::array<CategoryPerkCardAdapted, 3> cardSlots;
};
