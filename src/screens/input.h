// What the player's hands do, for game code, also while time stands:
//   if (input->keys.Pressed(Qt::Key_Space)) Dash();
// "Pressed" and "released" hold for one frame: ask in Update(), since a frame has none or several fixed steps.
// What is taken from the hand, because the window lost its focus or a stick is hidden, is no longer held but was
// never released: it does nothing more.
#pragma once
#include <QPointF>
#include <QSizeF>
#include <QString>
#include <QVector2D>
#include <map>
#include <set>

#include "per_game.h"

// Keys, or the buttons of the mouse. One that is pressed and released within a frame was both.
template <class Id> class Switches {
 public:
  bool Pressed(Id id) const { return pressed.contains(id); }
  bool Held(Id id) const { return held.contains(id); }
  bool Released(Id id) const { return released.contains(id); }

  void Press(Id id) {
    if (held.insert(id).second) pressed.insert(id);
  }
  void Release(Id id) {
    if (held.erase(id)) released.insert(id);
  }
  void ReleaseAll() {
    while (!held.empty()) Release(*held.begin());
  }
  void LoseAll() { held.clear(); }
  void EndFrame() {
    pressed.clear();
    released.clear();
  }

 private:
  std::set<Id> held, pressed, released;
};

// The mouse, or a finger on the glass.
struct Pointer {
  QPointF position, start;     // pixels of the window; start: where it was pressed last
  bool overInterface = false;  // on a control; while it is held: whether it was pressed on one, which then owns it
  bool pressed = false, held = false, released = false;
};

// What a thumb rests on.
struct Stick {
  QVector2D way;      // x right, y up (away from the player); no longer than 1
  QVector2D lastWay;  // while it was held
  bool pressed = false, held = false, released = false;
};

class Input {
 public:
  static constexpr int mouse = 0;  // fingers have other numbers

  Input();

  Switches<Qt::Key> keys;  // Qt::Key(0) is no key: it is never pressed
  Switches<Qt::MouseButton> buttons;
  std::map<int, Pointer> pointers;
  std::map<QString, Stick> sticks;  // by the name that the screen gave them
  float wheel = 0;      // notches of the mouse's in this frame, away from the player; not over controls
  QSizeF window{1, 1};  // pixels

  // Keys and mouse, or else fingers: whichever the player used last. Both always work; this is for what is shown.
  bool UsesKeys() const { return usesKeys; }
  void SetUsesKeys(bool uses) { usesKeys = uses; }

  // From the left and from the top: what cameras understand.
  QPointF ShareOfWindow(QPointF place) const { return {place.x() / window.width(), place.y() / window.height()}; }

  void Move(int pointer, QPointF position, bool overInterface);
  void Press(int pointer);
  void Release(int pointer);
  void Steer(const QString& stick, bool held, QVector2D way);
  void LoseAll();  // the window lost its focus: nobody will tell

 private:
  void EndFrame();

  bool usesKeys = true;
};

inline const PerGame<Input> input;

// As a label beside a button: "Q", "SPACE", "←", "LMB". Empty for none.
QString KeyName(Qt::Key key);
QString ButtonName(Qt::MouseButton button);
