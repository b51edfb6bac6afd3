#include "field_hud.h"

#include "field_hero.h"
#include "field_run.h"
#include "field_screens.h"
#include "golden_egg.h"
#include "input.h"
#include "rotten.h"
#include "views.h"

void FieldHud::Update() {
  const Ref<FieldRun> run = *FieldRun::Singleton;
  const HeroPlan& plan = run->hero->plan;
  health = int(std::ceil(run->hero->Health()));
  fullHealth = int(plan.health);
  secondsLeft = int(std::ceil(run->Left()));
  kills = run->kills;
  coins = run->coins;
  level = run->level;
  nextLevel = run->NextLevel();
  combo = run->combo;
  dashRest = std::max(0.f, run->hero->DashRest());
  dashPause = plan.dashPause;
  isNight = run->IsNight();
  players = int(std::max<std::size_t>(1, runner->players.size()));

  boss.clear();
  game().world.ForEach<Rotten>([&](const Rotten& rotten) {
    if (!rotten.plan.isBoss || !rotten.IsStanding()) return;
    boss = rotten.plan.name;
    bossHealth = rotten.Health();
  });

  PointToTreasure();

  QList<TakenGift> taken;
  for (const GiftPlan& gift : run->plan.gifts) {
    const int times = run->taken.value(gift.name);
    if (times > 0 && !(gift.heals > 0)) taken.push_back({gift.icon, times, times == gift.most});
  }
  gifts = taken;

  if (input->keys.Pressed(Qt::Key_Escape) || input->keys.Pressed(Qt::Key_P)) Pause();
}

void FieldHud::PointToTreasure() {
  constexpr float margin = .07f;  // share of the window
  hasTreasure = false;
  const Ref<CameraView> view = CameraView::Named();
  if (!view) return;
  game().world.ForEach<GoldenEgg>([&](const GoldenEgg& egg) {
    const QPointF place = view->Seen().OnScreen(egg.object().Position());
    treasureX = std::clamp(float(place.x()), margin, 1 - margin);
    treasureY = std::clamp(float(place.y()), 2.5f * margin, 1 - margin);
    hasTreasure = treasureX != float(place.x()) || treasureY != float(place.y());
  });
}

void FieldHud::Dash() {
  Do([&] { FieldRun::Singleton->hero->Dash(); });
}

void FieldHud::Pause() {
  Do([&] {
    if (FieldRun::Singleton->phase == FieldRun::Phase::Fighting && !game().paused) Open<FieldPause>();
  });
}
