// The guild's room. The player's guild decides which page is seen: the overview for members, else the ways into
// one.
#pragma once
#include "guild_local_state.h"
#include "guild_page.h"
#include "room.h"

enum class GuildPlace { Loading, Outside, Finding, Founding, Inside };

// Who looks for a guild or founds one goes on with that while anything else changes.
GuildPlace NextGuildPlace(bool isOnline, bool isKnown, bool isMember, GuildPlace open);

class UIGuild : public Room {
  Q_OBJECT
  SHOWN(QObject*, page, nullptr)  // a `GuildPage`; none: the server hasn't told yet whether he is in a guild

 public:
  using Room::Say, Room::Turn;

  void GoTo(GuildPlace next);  // Outside, Finding or Founding
  Task<> Refresh();            // asks the server for the guild

  bool CloseInside() override;
  void OnEnable() override;
  void Update() override;

 protected:
  void Opened() override;
  void Read() override;
  double ReadingTime() const override { return pages.Seen() ? pages.Seen()->ReadingTime() : Room::ReadingTime(); }

 private:
  void TellUndone(GuildLocalOp op, RequestResult result);
  void TellLaterAnswer(GuildLocalOp op, RequestResult result);
  void LookOn();

  GuildPlace place = GuildPlace::Loading;
  GuildPages pages;
  double askedAt = 0;  // s of real time
};
