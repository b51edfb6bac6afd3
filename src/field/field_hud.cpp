#include "field_hud.h"

#include "field_hero.h"
#include "field_run.h"
#include "field_screens.h"
#include "input.h"
#include "rotten.h"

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

  QList<TakenGift> taken;
  for (const GiftPlan& gift : run->plan.gifts) {
    const int times = run->taken.value(gift.name);
    if (times > 0 && !(gift.heals > 0)) taken.push_back({gift.icon, times, times == gift.most});
  }
  gifts = taken;

  if (input->keys.Pressed(Qt::Key_Escape) || input->keys.Pressed(Qt::Key_P)) Pause();
}

void FieldHud::Dash() {
  Do([&] { FieldRun::Singleton->hero->Dash(); });
}

void FieldHud::Pause() {
  Do([&] {
    if (FieldRun::Singleton->phase == FieldRun::Phase::Fighting && !game().paused) Open<FieldPause>();
  });
}
