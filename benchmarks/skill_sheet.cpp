// Shows what skills look like: each in a row, from the moment in which it is launched to its end, among monsters.
//   skill_sheet sheet.png [--night] [SKILL …]     all of them, or those whose names begin like these
#include <QGuiApplication>
#include <QPainter>

#include "design_data.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "monster_pool.h"
#include "monster_templates.h"
#include "skill_launch.h"
#include "sky.h"
#include "studio.h"
#include "views.h"

namespace {

constexpr double moments[] = {.05, .15, .3, .5, .7, 1, 1.4};  // s
constexpr int side = 260;                                     // px
constexpr float high = 9;                                     // m

Asset<CharacterData> HeroWith(const Asset<SkillData>& skill) {
  for (const Asset<CharacterData>& hero : GameInstance::Singleton->characterData)
    if (hero->autoAttack == skill || hero->skills.contains(skill)) return hero;
  return GameInstance::Singleton->characterData.front();
}

void DrawRow(Studio& studio, QPainter& painter, const Asset<SkillData>& skill, const Daylight& light) {
  Game game;
  const Playing playing(game);
  sky->Turn(light);
  GameObject::Create("ground", {0, -1, 0})->Add<BoxCollider>()->size = {50, 2, 50};
  const auto run = GameObject::Create("run")->Add<GameplayManager>();
  GameObject::Create("monsters")->Add<MonsterPool>();
  CharacterEntity::Appear(HeroWith(skill), 0).Detach();
  game.Frame(.02);
  const Ref<CharacterEntity> hero = run->character;
  hero->characterAttackComponent->StopAutoAttack();
  hero->ApplyInvincible(99);
  hero->object().MoveTo({-3, .02f, 0}, Rotation::Yaw(Radians(90)));
  for (const Vector3 place : {Vector3{-1.4f, 0, .3f}, {1, 0, -.4f}, {2, 0, 1.2f}, {2.6f, 0, -1}, {3.4f, 0, .2f}})
    run->SpawnMonster({{"Ploom"}}, 0, 0, place);
  while (game.time.now < .5) game.Frame(.02);
  const auto hand = GameObject::Create("hand");
  hand->SetParent(hero->object());
  hand->local.position = {0, .7f, 0};
  const double begun = game.time.now;
  const float aim = skill->UsesAimedPoint() ? std::min(5.5f / skill->TargetRange(), 1.f) : 1;
  LaunchDamage({skill, hand, {1, 0, 0}, hero, false, {}, 0, aim});
  for (const double moment : moments) {
    while (game.time.now < begun + moment) game.Frame(.01);
    Picture picture;
    TakePicture(picture, {.target = {.4f, .6f, 0}, .height = high, .aspect = 1});
    painter.drawImage(0, 0, studio.Draw(picture, {side, side}));
    painter.translate(side, 0);
  }
}

}  // namespace

int main(int count, char** arguments) {
  QGuiApplication app(count, arguments);
  QStringList wanted = app.arguments().mid(1);
  if (wanted.isEmpty()) qFatal("usage: skill_sheet sheet.png [--night] [SKILL ...]");
  const QString file = wanted.takeFirst();
  const Daylight& light = wanted.removeAll("--night") > 0 ? times::night : times::day;
  MakeMonsterTemplates();
  QList<Asset<SkillData>> skills;
  for (const Asset<SkillData>& skill : GameInstance::Shipped().All<SkillData>()) {
    const auto begins = [&](const QString& beginning) { return skill.name().startsWith(beginning); };
    if (wanted.isEmpty() || std::ranges::any_of(wanted, begins)) skills.append(skill);
  }
  Studio studio;
  QImage sheet(side * int(std::size(moments)), side * int(skills.size()), QImage::Format_RGB32);
  QPainter painter(&sheet);
  painter.setFont(QFont("Noto Sans CJK JP", 11, QFont::Bold));
  for (int row = 0; row < skills.size(); ++row) {
    painter.resetTransform();
    painter.translate(0, row * side);
    DrawRow(studio, painter, skills[row], light);
    painter.resetTransform();
    painter.setPen(Qt::white);
    painter.drawText(6, row * side + 18, skills[row].name());
  }
  painter.end();
  return sheet.save(file) ? 0 : 1;
}
