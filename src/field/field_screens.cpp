#include "field_screens.h"

#include "field_hero.h"
#include "field_run.h"
#include "input.h"
#include "sounds.h"

void GiftChoice::Start() {
  const Ref<FieldRun> run = *FieldRun::Singleton;
  level = run->level;
  QList<GiftOffer> list;
  for (const GiftPlan& gift : run->offers)
    list.push_back({gift.name, gift.text, gift.icon, gift.rarity, run->taken.value(gift.name) + 1, gift.most,
                    gift.heals > 0});
  offers = list;
}

void GiftChoice::Update() {
  for (int offer = 0; offer < offers->size(); ++offer) {
    if (input->keys.Pressed(Qt::Key(Qt::Key_1 + offer))) return Choose(offer);
  }
}

void GiftChoice::Choose(int offer) {
  Do([&] {
    FieldRun::Singleton->Choose(offer);
    Destroy(object());
  });
}

void FieldPause::OnEnable() {
  together = runner->IsRunning();
  game().paused = !together;
  sounds->Play("popup");
}

void FieldPause::OnDestroy() { game().paused = false; }

void FieldPause::Update() {
  if (input->keys.Pressed(Qt::Key_Escape) || input->keys.Pressed(Qt::Key_P)) Close();
}

void FieldPause::Again() {
  Do([] { OpenField(); });
}

void FieldPause::Together() {
  Do([&] {
    together ? runner->Leave() : PlayTogether();
    Destroy(object());
  });
}

void FieldResult::Start() {
  const Ref<FieldRun> run = *FieldRun::Singleton;
  won = run->phase == FieldRun::Phase::Won;
  seconds = int(run->Lasted());
  kills = run->kills;
  coins = run->coins;
  level = run->level;
  bestCombo = run->bestCombo;
  sounds->StopAll();
  sounds->Play(won ? "victory" : "defeat");
}

void FieldResult::Again() {
  Do([] { OpenField(); });
}
