// Shows how a hero moves, as his model plays it in a run: his eight ways to run, a hit, his fall and his victory.
//   hero_sheet sheet.png MODEL     a name of data/models.json
#include <QGuiApplication>
#include <QPainter>

#include "character_model.h"
#include "studio.h"
#include "views.h"

namespace {

constexpr int moments = 8;
constexpr int side = 150;     // px
constexpr float high = 2.9f;  // m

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
  rows.push_back({"death", &CharacterAnimationFSM::PlayDeath, 0, 1.4});
  rows.push_back({"victory", &CharacterAnimationFSM::PlayVictory, 0, 1.4});
  return rows;
}

void DrawRow(Studio& studio, QPainter& painter, const QString& name, const Row& row) {
  Game game;
  const Playing playing(game);
  const Ref<GameObject> hero = GameObject::Create("hero");
  hero->local.rotation = Rotation::About({0, 1, 0}, 160);
  row.begin(*CharacterModel::Create({{name}}, hero)->fsm);
  for (int moment = 1; moment <= moments; ++moment) {
    while (game.time.now < row.from + row.seconds * moment / moments) game.Frame(.01);
    Picture picture;
    TakePicture(picture, {.target = {0, .9f, 0}, .height = high, .aspect = 1});
    painter.drawImage((moment - 1) * side, 0, studio.Draw(picture, {side, side}));
  }
  painter.drawText(6, 18, row.name);
}

}  // namespace

int main(int count, char** arguments) {
  QGuiApplication app(count, arguments);
  const QStringList words = app.arguments();
  if (words.size() != 3) qFatal("usage: hero_sheet sheet.png MODEL");
  Studio studio;
  const std::vector<Row> rows = Rows();
  QImage sheet(side * moments, side * int(rows.size()), QImage::Format_RGB32);
  QPainter painter(&sheet);
  painter.setFont(QFont("Noto Sans CJK JP", 11, QFont::Bold));
  painter.setPen(Qt::white);
  for (const Row& row : rows) {
    DrawRow(studio, painter, words[2], row);
    painter.translate(0, side);
  }
  painter.end();
  return sheet.save(words[1]) ? 0 : 1;
}
