// Keeps the server's copy of what only the device has in step. At a login the server's word counts, from then on
// the device's: what has changed goes there together with balances and levels that the server doesn't know.
#pragma once
#include "per_game.h"
#include "request_result.h"
#include "server_save.h"
#include "task.h"

class ServerSaveSync {
 public:
  static constexpr double CheckSeconds = 3, RetrySeconds = 15;
  static inline const QString SessionKey = "korvath.sync.session";  // whose account is here; a wipe takes it along

  // Asks for the copy; nothing changes here yet. "load_failed"; "account_reset": it was of an earlier epoch, and
  // the account begins anew.
  Task<RequestResult> PullAsync();
  void Adopt();           // what was pulled, after a login
  void RememberHeroes();  // the server has them as they are here
  void RememberHero(int characterId, int level) { sentHeroes[characterId] = level; }

  // In a turn of the line of writes. Refused with `OthersWait` if somebody has come behind it.
  Task<RequestResult> PushIfChangedAsync();
  Task<bool> PushNowAsync();  // takes its turn; true: all of it is there
  void Update();              // now and then

 private:
  static bool SessionReady();
  static QMap<QString, int> ChangedWallet();
  QMap<int, int> ChangedHeroes() const;
  Task<RequestResult> Push();

  QString pulled, sentSave;
  QMap<int, int> sentHeroes;
  double next = 0;  // s of real time
  bool isQueued = false;
};
inline const PerGame<ServerSaveSync> serverSaveSync;
