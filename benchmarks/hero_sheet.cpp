// Shows heroes as they are seen in a run.
//   hero_sheet sheet.png MODEL     how he moves: his eight ways to run, a hit, a blow, his fall and his victory.
//                                  A name of data/models.json; dressed otherwise it is "Knight+Straw hat:2"
//   hero_sheet sheet.png           all heroes in several sets of gear, as large as on a phone, by day and by night
#include <QGuiApplication>
#include <QPainter>

#include "character_model.h"
#include "sky.h"
#include "studio.h"
#include "views.h"

namespace {

struct Row {
  QString name;
  std::function<void(CharacterAnimationFSM&)> begin;
  double from, seconds;  // s after its beginning, and how many are shown
};

std::vector<Row> Rows() {
  std::vector<Row> rows;
  float angle = 0;
  for (const char* way : {"N", "NE", "E", "SE", "S", "SW", "W", "NW"}) {
    const float x = std::sin(Radians(angle)), y = std::cos(Radians(angle));
    rows.push_back({way, [=](CharacterAnimationFSM& fsm) { fsm.SetMove(x, y); }, 1, .5});
    angle += 45;
  }
  rows.push_back({"hit", &CharacterAnimationFSM::PlayReceiveDamage, 0, .4});
  rows.push_back({"blow", [](CharacterAnimationFSM& fsm) { fsm.PlayAttack(); }, 0, .6});
  rows.push_back({"death", &CharacterAnimationFSM::PlayDeath, 0, 1.4});
  rows.push_back({"victory", &CharacterAnimationFSM::PlayVictory, 0, 1.4});
  return rows;
}

Ref<CharacterModel> Stand(const QString& name, Vector3 place, float degrees) {
  const Ref<GameObject> hero = GameObject::Create("hero", place);
  hero->local.rotation = Rotation::About({0, 1, 0}, degrees);
  const Ref<CharacterModel> model = CharacterModel::Create({{name.section('+', 0, 0)}}, hero);
  if (name.contains('+')) model->Wear('+' + name.section('+', 1));
  return model;
}

QImage Movements(Studio& studio, const QString& name) {
  constexpr int moments = 8, side = 150;  // px
  const std::vector<Row> rows = Rows();
  QImage sheet(side * moments, side * int(rows.size()), QImage::Format_RGB32);
  QPainter painter(&sheet);
  painter.setFont(QFont("Noto Sans CJK JP", 11, QFont::Bold));
  painter.setPen(Qt::white);
  for (const Row& row : rows) {
    Game game;
    const Playing playing(game);
    row.begin(*Stand(name, {}, 160)->fsm);
    for (int moment = 1; moment <= moments; ++moment) {
      while (game.time.now < row.from + row.seconds * moment / moments) game.Frame(.01);
      Picture picture;
      TakePicture(picture, {.target = {0, .9f, 0}, .height = 2.9f, .aspect = 1});
      painter.drawImage((moment - 1) * side, 0, studio.Draw(picture, {side, side}));
    }
    painter.drawText(6, 18, row.name);
    painter.translate(0, side);
  }
  return sheet;
}

QImage Sets(Studio& studio) {
  constexpr QSize half{1200, 1080};
  constexpr float apart = 2.1f, raised = 1.2f;  // m; a run's heroes are so much larger
  const QStringList sets{
      "",
      "+Farmer fork:0+Straw hat:0+Patched trousers:0+Rubber boots:0+Clover:0",
      "+Frying pan:1+Old helmet:1+Pickle barrel:1+Dotted drawers:1+Clogs:1+Magnet:1",
      "+Harvest scythe:2+Chef hat:2+Copper cauldron:2+Pumpkin breeches:2+Hen slippers:2+Yolk orb:3",
      "+Storm whisk:3+Rooster crown:4+Fine china:3+Stovepipe trousers:4+Winged boots:5+Rooster shield:4",
      "+Frying pan:4+Straw hat:2+Carton vest:3+Dotted drawers:5+Hen slippers:4+Clover:4"};
  QImage sheet(half.width() * 2, half.height(), QImage::Format_RGB32);
  QPainter painter(&sheet);
  for (const Daylight& light : {times::day, times::night}) {
    Game game;
    const Playing playing(game);
    sky->Turn(light);
    for (int set = 0; set < sets.size(); ++set) {
      float x = -2.5f * apart;
      for (const char* hero : {"Knight", "Archer", "Wizard", "Engineer", "Bomber", "Healer"}) {
        const auto model = Stand(hero + sets[set], {x, 0, 5.6f - 2.5f * float(set)}, 180);
        model->object().local.scale = {raised, raised, raised};
        model->fsm->SetMove(std::sin(x), std::cos(x * 2));
        x += apart;
      }
    }
    while (game.time.now < 1) game.Frame(.02);
    Picture picture;
    TakePicture(picture,
                {.target = {0, .5f, -.2f}, .height = 13.5f, .aspect = float(half.width()) / float(half.height())});
    painter.drawImage(0, 0, studio.Draw(picture, half));
    painter.translate(half.width(), 0);
  }
  return sheet;
}

}  // namespace

int main(int count, char** arguments) {
  QGuiApplication app(count, arguments);
  const QStringList words = app.arguments();
  if (words.size() != 2 && words.size() != 3) qFatal("usage: hero_sheet sheet.png [MODEL]");
  Studio studio;
  return (words.size() == 2 ? Sets(studio) : Movements(studio, words[2])).save(words[1]) ? 0 : 1;
}
