// Remembers requests that the server has rejected after the player had left their menu, or had started a run. The
// hub tells the player as soon as they are back there.
#pragma once
#include "game.h"
#include "request_result.h"

class RollbackReporter : public Component {
 public:
  static inline const PerGame<Ref<RollbackReporter>> Singleton;
  static void CreateOnce();  // creates the reporter if there is none yet

  // Text about a rolled-back request, such as "The purchase could not be saved and was undone."
  static QString TextFor(const QString& operation);

  QString TakeNextText();  // empty: there is nothing to tell

  void Awake() override;

 private:
  void HandleRollback(QString operation, RequestResult result);
  void DropTextsOfOtherAccounts();

  QStringList texts;
  QString account;  // `AccountKey()` of the player whom the texts are for
};
