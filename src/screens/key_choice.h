// Walks through a screen by keys, so that nothing needs a finger or a mouse: the arrows choose a button, Enter
// presses it, or the one large gold button as long as none is chosen, unless that came up by itself; Tab turns to
// the next tab. Only for screens whose `Stage` says `byKeys`.
#pragma once
#include <QKeyEvent>
#include <QPointer>
#include <QQmlComponent>
#include <QQuickWindow>

class KeyChoice {
 public:
  explicit KeyChoice(QQuickWindow& window, QQmlEngine& engine) : window(window), rim(&engine) {}

  bool Hear(const QKeyEvent& key);  // whether it was meant for a button
  void Forget();                    // the player points at things again

 private:
  using Items = QList<QQuickItem*>;

  bool IsWelcome() const;
  Items Reachable() const;
  bool Move(Qt::Key way);
  bool Press(const Items& buttons);
  bool TurnTab(const Items& buttons, int step) const;
  void Choose(QQuickItem* item);

  QQuickWindow& window;
  QQmlComponent rim;
  QPointer<QQuickItem> chosen, mark;
  QPointF place;  // where the choice was last
};

// What is there has just come, or means something else now (Settling.qml): it can be chosen, but not pressed yet.
bool SettlesAt(const QQuickItem& item, QPointF place);  // `item` is the root of what is seen
