// The cards of a level-up, of which exactly one is picked: by a press, by the keys 1 to 3, or by chance when the
// time is up in a run that goes on meanwhile. It is made with the run and stays, unseen, so that opening it costs
// little.
#pragma once
#include "events.h"
#include "hero_build.h"
#include "perk_entry.h"
#include "press_guard.h"
#include "screen.h"

class PerkChoiceView : public Screen {
  Q_OBJECT
  SHOWN(bool, isOpen)
  SHOWN(bool, rehearses)  // it is drawn too faint to be seen: what the first drawing costs is paid at the start
  SHOWN(int, openings)    // so far: one choice may follow the other at once
  SHOWN(bool, showsFoot, true)  // build and tip; the guide speaks in their place
  SHOWN(bool, hasBossBar)       // small cards keep clear of it
  SHOWN(bool, bossBarReplacesClock)
  SHOWN(bool, hasScores)     // of teams, which are higher where they stand close together
  SHOWN(bool, live)          // the run goes on: small cards above the hero, and a countdown
  SHOWN(int, picked, -1)     // the card that is about to be learnt
  SHOWN(bool, takesPresses)  // not at once: hands that drum on the fight mustn't pick what they haven't seen
  SHOWN(bool, showsKeys)
  SHOWN(QString, subtitle)
  SHOWN(QString, levelText)  // none: there is no hero
  SHOWN(QString, slotsText)
  ROWS(PerkCardInfo, cards)
  ROWS(PerkItem, build)

 public:
  float onlineAutoPickSeconds = 10;  // 0: never
  Event<> done;                      // a pick has been learnt, or refused

  bool IsPicking() const { return picked >= 0; }

  void Show(const Ref<CharacterEntity>& hero, const QList<PerkOffer>& offers, bool isLive);
  void Hide();      // a pick that is under way is lost
  void PutAside();  // and the next choice has the same cards
  Q_INVOKABLE void Pick(int card);

  void Awake() override;
  void Update() override;

 private:
  void Rehearse();
  void Write();
  void GuardAgainstDrumming();
  void CountDown();
  void Learn();

  Ref<CharacterEntity> hero;
  std::vector<PerkEntry> entries, putAside;
  std::optional<double> autoPickAt;  // s of real time
  int shownAutoSeconds = 0;
  PressGuard guard;
  double rehearsalAt = 0;           // s of real time
  long rehearsedUntil = 0;          // a frame
  double shownAt = 0, learnAt = 0;  // s of real time
};
