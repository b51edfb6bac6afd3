// A page of the guild's room. It lies beside others on the room's object, and only the one that is seen is on. The
// room draws it by the QML of its name, which begins with `GuildPage { … }` and knows it as `screen`:
//   class GuildQuests : public GuildPage {
//     Q_OBJECT
//     ROWS(GuildQuestEntry, quests, id)
//
//    protected:
//     void Opened() override { … }  // asks the server for what is old
//     void Read() override { quests = …GuildLocalState::GetQuests()…; }
//   };
// What members have to do with each other are tabs of the overview: `guild_tabs.cpp` has a line for each.
//
// Around a request, so that no second one begins and the player sees that an answer is awaited:
//   const UIGuild::Turn turn(room());
//   if (!turn) co_return;
#pragma once
#include "screen.h"

class UIGuild;

class GuildPage : public Screen {
  Q_OBJECT
  Q_CLASSINFO("drawnBy", "UIGuild")
  Q_PROPERTY(QString look READ Look CONSTANT)

 public:
  QString Look() const { return metaObject()->className(); }

  virtual void Begin() {}  // the player has gone there himself: nothing of an earlier time is left
  virtual void Renew() {}  // asks the server for what only this page shows

  virtual double ReadingTime() const { return 2; }  // s that what is said there stays

  // Of a popup or sheet that lies over the page. False: there is none.
  virtual bool CloseInside() { return false; }

  void Awake() final;
  void OnEnable() final;
  void LateUpdate() final;

 protected:
  UIGuild& room() const;  // says things, shows what was won, knows other rooms

  virtual void Opened() {}  // each time that the player comes to it
  virtual void Read() = 0;  // whenever the account or the guild may have changed, once a frame at most
  void ReadSoon() { isStale = true; }

 private:
  bool isStale = false;
};

// Where one page is seen at a time. Those that have been seen keep what was written in them.
class GuildPages {
 public:
  template <std::derived_from<GuildPage> T> void Show(GameObject& object) {
    if (seen && dynamic_cast<T*>(&*seen)) return;
    Hide();
    const Ref<T> known = object.Find<T>();
    if (known) known->SetEnabled(true);
    seen = known ? Ref<GuildPage>(known) : Ref<GuildPage>(object.Add<T>());
  }
  void Hide() {
    if (seen) seen->SetEnabled(false);
    seen = {};
  }
  GuildPage* Seen() const { return seen ? &*seen : nullptr; }

 private:
  Ref<GuildPage> seen;
};
