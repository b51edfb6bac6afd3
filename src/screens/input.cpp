#include "input.h"

#include <QKeySequence>

#include "game.h"

Input::Input() {
  Game::Current().drawing.push_back([this] { EndFrame(); });
}

void Input::MovePointer(int pointerId, QPointF position, bool overInterface) {
  Pointer& pointer = pointers[pointerId];
  pointer.position = position;
  if (!pointer.held) pointer.overInterface = overInterface;
}

void Input::PressPointer(int pointerId) {
  Pointer& pointer = pointers[pointerId];
  pointer.pressPosition = pointer.position;
  pointer.justPressed = pointer.held = true;
}

void Input::ReleasePointer(int pointerId) {
  Pointer& pointer = pointers[pointerId];
  pointer.justReleased = std::exchange(pointer.held, false);
}

void Input::SetStick(const QString& name, bool held, QVector2D direction) {
  Stick& stick = sticks[name];
  stick.justPressed |= held && !stick.held;
  stick.justReleased |= !held && stick.held;
  stick.held = held;
  stick.direction = direction;
  if (held) stick.lastDirection = direction;
}

void Input::CancelAll() {
  keys.CancelAll();
  buttons.CancelAll();
  for (auto& [pointerId, pointer] : pointers) pointer.held = false;
}

void Input::EndFrame() {
  keys.EndFrame();
  buttons.EndFrame();
  wheel = 0;
  std::erase_if(pointers, [](const auto& one) { return one.first != mouse && !one.second.held; });
  for (auto& [pointerId, pointer] : pointers) pointer.justPressed = pointer.justReleased = false;
  for (auto& [name, stick] : sticks) stick.justPressed = stick.justReleased = false;
}

QString KeyName(Qt::Key key) {
  static const std::map<Qt::Key, QString> names{
      {Qt::Key_Return, "ENTER"}, {Qt::Key_Shift, "SHIFT"}, {Qt::Key_Alt, "ALT"}, {Qt::Key_Control, "CTRL"},
      {Qt::Key_Left, "←"},       {Qt::Key_Right, "→"},     {Qt::Key_Up, "↑"},    {Qt::Key_Down, "↓"}};
  const auto found = names.find(key);
  return found != names.end() ? found->second : QKeySequence(key).toString().toUpper();
}

QString ButtonName(Qt::MouseButton button) {
  return button == Qt::LeftButton     ? "LMB"
         : button == Qt::RightButton  ? "RMB"
         : button == Qt::MiddleButton ? "MMB"
                                      : "";
}
