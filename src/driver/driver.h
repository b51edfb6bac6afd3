// Plays the game from a script, with the events that real keys, a real mouse and real fingers make.
// A command a line (staging.h and the other …_staging.h have more):
//   wait 2                            seconds of the game
//   until "Wave 2" 30                 for a text, so many seconds at most
//   until "Anna" 30 click refresh     and does that once a second meanwhile; more after a "then"
//   press Space    hold D 1.5         a key; `hold LeftButton 1` a button of the mouse
//   write "Anna"                      into the text field that has the focus
//   click "Start"  point 640 360      the mouse: on a control, by its text or name, or to a place
//   tap 640 360                       a finger; places in pixels, or like 50% of the window
//   touch "Start"                     a finger on a control
//   choose "Start"                    the arrow keys, until that control is chosen
//   drag 200 500 300 400 2            a finger, for so many seconds
//   meanwhile drag 20% 70% 25% 60% 3  begins it, and goes on with the next line: more fingers, more keys
//   size 1024 768  away               the window gets this size; it loses the keys, and gets them again
//   close                             somebody wants to close the window
//   mash 60 "fall" "levels 2"         for so many seconds any of the above, and now and then one of these
//   expect "Victory"                  a text that can be seen
//   expect gold.text 12               a value of a control or of a screen; also with >= or <= before it
//   uncut                             fails if a sentence that is seen has no room for all its words
//   fits quests                       says what doesn't fit eyes and thumbs (fit.h), with a picture of that name;
//                                     the script goes on, and has failed
//   within 20 expect gold.text >= 12  tries a command in each frame until it holds, so many seconds at most
//   picture fight  state fight        fight.png, and what there is to see and to know, in fight.json
//   speed 4                           of the game, compared with a clock on the wall
//   round   rounds 3                  what stands between these two is played so often
#pragma once
#include <QAbstractAnimation>
#include <QDir>
#include <QPointingDevice>
#include <QTest>

#include "game_window.h"

class Driver : public QObject {
 public:
  // What is left of a command.
  struct Words : QStringList {
    QString Next();
    double Number();
  };

  // Its own game keeps the time of the script: events come between two frames of the game that is played.
  Driver(GameWindow& window, Game& game, const QDir& results);

  // Says whether all went as the script expects.
  bool Play(const QString& script);

  double speed = 1;
  double pictures = 1000;  // that the window shows in a second of the game, at most
  double dots = 0;         // window pixels in a millimetre, for `fits`

  std::map<QString, std::function<void(Words&)>> taught;  // more commands; they run in the game that is played
  std::map<QString, std::function<bool()>> awaited;       // after this command the script waits until that holds

 private:
  Task<> PlayAll(QString script);
  Task<> PlayLine(Words words, int number);
  Task<> Do(Words words);
  Task<> Hold(QString key, double seconds);
  Task<QPoint> Ready(QString control);
  Task<> Click(QString control);
  Task<> Touch(QString control);
  Task<> Choose(QString control);
  Task<> Drag(QPoint from, QPoint to, double seconds);
  Task<> Until(QString text, double seconds, Words meanwhile);
  Task<> DoTaught(QString deed, Words words);
  Task<> Fit(QString name);
  Task<> Within(double seconds, Words command);
  Task<> Mash(double seconds, Words mishaps);
  Task<> Try(Words command);
  void Expect(Words words);
  void ExpectUncut() const;
  void Press(const QString& key, bool down);

  void SendTouches();

  QPoint PlaceIn(Words& words) const;
  void Save(const QString& file, const QByteArray& content) const;
  void TakePicture(const QString& name);
  void Frame();
  bool eventFilter(QObject* object, QEvent* event) override;

  // While nothing moves, QML's timers would follow the clock on the wall, and be late in a fast script.
  struct Unrest : QAbstractAnimation {
    Unrest() { start(); }
    int duration() const override { return -1; }
    void updateCurrentTime(int) override {}
  };

  GameWindow& window;
  Game& game;
  const QDir results;
  Game own;
  const Unrest unrest;
  const std::unique_ptr<QPointingDevice> glass{QTest::createTouchDevice()};
  QTest::QTouchEventSequence touch;
  std::set<int> fingers, changed;  // on the glass; those that did something in this frame
  double due = 0;                  // frames of the game
  double nextPicture = 0;
  bool isPictureDue = false;
  QPoint mouse;
  bool fits = true;
};
