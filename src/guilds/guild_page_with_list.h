// Base of guild pages with a list from the server. They show the last known list at once, and reload it if it is
// old. They also reload it when an action is rolled back, since the guild may have changed.
#pragma once
#include "guild_action.h"
#include "guild_local_state.h"
#include "guild_page.h"

struct GuildListReloadInfo {
  bool isKnown = false;
  double age = 0;           // s
  double reloadAfter = 30;  // s
  std::string logText;      // for the log if `RequestList` throws an error
};

class GuildPageWithList : public GuildPage {
  Q_OBJECT
  SHOWN(QString, state)  // "list", "loading" or "failed"

 public:
  Q_INVOKABLE void ReloadList() override;

 protected:
  virtual GuildListReloadInfo ListReloadInfo() const = 0;
  virtual Task<> RequestList() = 0;  // puts the list into `GuildLocalState`
  virtual void UpdateRows() = 0;     // shows the list from `GuildLocalState`

  void OnOpened() override;
  void RefreshContent() final;

 private:
  void OnActionRolledBack(GuildLocalOp, RequestResult) { LoadList().Detach(); }
  void ReloadIfMissing(GuildLocalOp, RequestResult);
  Task<> LoadList();

  bool isLoading = false, hasFailed = false;
};
