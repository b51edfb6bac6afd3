// What a player sees and can do at one place of the game. It is a component like others; QML draws it and holds no
// rule. A class `Mailbox` is drawn by `Mailbox.qml`, which lies beside it and knows it as `screen`:
//   class Mailbox : public Screen {
//     Q_OBJECT
//     SHOWN(int, unread)
//     ROWS(Mail, mails, id)
//
//    public:
//     void Update() override { unread = Account::Singleton->UnreadMails(); }
//     Q_INVOKABLE void Claim(int mail) { Do([&] { Account::Singleton->Claim(mail); }); }
//   };
//   Open<Mailbox>();
#pragma once
#include <QObject>

#include "game.h"
#include "shown.h"

class Screen : public QObject, public Component {
  Q_OBJECT

 public:
  Screen();

  Q_INVOKABLE void Close() {
    Do([&] { Destroy(object()); });
  }

  // Whether a player's deed is under way: QML may still be using what has been closed.
  static bool IsInUse() { return deeds > 0; }

  // For the engine: tells QML when a value differs from what it was told before.
  void Tell();

 signals:
  void changed();

 protected:
  // Around the body of every operation. An error is logged, and ends this operation alone.
  template <class Deed> void Do(Deed deed) {
    if (Gone().stop_requested()) return;
    const Playing playing(mine);
    ++deeds;
    Guard(*this, deed);
    --deeds;
  }

 private:
  static inline int deeds = 0;

  Game& mine;
  QVariantList told;
};

template <std::derived_from<Screen> T> Ref<T> Open() {
  return GameObject::Create(T::staticMetaObject.className())->template Add<T>();
}
