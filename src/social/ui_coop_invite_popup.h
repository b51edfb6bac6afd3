// A friend calls the player into his session. It lives as long as home does, and opens over whatever is shown
// there. Who says no, is too slow or is called by somebody else lets the friend know; who comes simply stands
// there. Strangers may call too, but whom the player has just refused isn't shown again.
#pragma once
#include <optional>

#include "allowance.h"
#include "cover.h"
#include "presence_records.h"
#include "press_guard.h"

struct InviteCard {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, icon)  // pictures; none: nobody knows his face
  FIELD(QString, frame)
  FIELD(bool, isPvp)
  FIELD(QString, mode)     // "PvP 2v2"
  FIELD(QString, place)    // none: the host chooses
  FIELD(QString, picture)  // of it
  FIELD(int, players)      // for how many there is room; 0: it wasn't told
  FIELD(QString, room)     // by its code
  bool operator==(const InviteCard&) const = default;
};

class UICoopInvitePopup : public Cover {
  Q_OBJECT
  SHOWN(InviteCard, card)
  SHOWN(QString, clock)  // until it expires
  SHOWN(double, left)    // the same as a share of its life
  SHOWN(bool, takesPresses)

 public:
  static constexpr double inviteLifetimeSeconds = 60;

  Q_INVOKABLE void Accept();
  Q_INVOKABLE void Decline();
  void Dismiss() override { Decline(); }

  void Awake() override;
  void Update() override;

 private:
  struct Caller {
    CoopInviteData invite;
    double since;  // s of real time
  };

  void OnCoopInvite(CoopInviteData invite);
  bool IsPest(int userId) const;
  void SortWaiting();
  void AskForBlocked();
  bool MayShowNext();
  void Show(const CoopInviteData& next);
  void Write();
  static void Answer(const CoopInviteData& invite, bool isExpired);

  QList<Caller> waiting;  // until the player can see one, the latest last
  std::optional<Caller> shown;
  double askedAt = -100;  // s of real time: whom the player has blocked
  PressGuard guard;
  Allowance newCallers;
};
