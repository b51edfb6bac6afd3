// Where one signs in by hand. What is typed stays in its fields: a request takes it along, and nothing keeps it
// here.
#pragma once
#include <functional>

#include "account_records.h"
#include "password_rules.h"
#include "request_result.h"
#include "screen.h"

class IBackendService;
class LogOut;

class AuthScreenView : public Screen {
  Q_OBJECT
  SHOWN(QString, card)     // "login", "register", "away" or "banned"; none: there is nothing to do yet
  SHOWN(QString, request)  // under way: "login", "register", "guest", "again" or "confirm". One at a time
  SHOWN(bool, isAccepted)  // it went well, and leads home
  SHOWN(QString, error)
  SHOWN(QStringList, wrong)  // the fields that it is about
  SHOWN(bool, isOffline)     // one needs no account
  SHOWN(QString, version)
  SHOWN(QString, banReason)
  SHOWN(QString, banTime)  // that is left
  ROWS(PasswordRule, rules)

 public:
  Q_INVOKABLE void OnLoginWithEmailButton(const QString& email, const QString& password);
  Q_INVOKABLE void OnCreateAccountButton(const QString& email, const QString& password,
                                         const QString& confirmation);
  Q_INVOKABLE void OnPlayAsGuestButton();
  Q_INVOKABLE void OnTryAgainButton();  // the server was out of reach
  Q_INVOKABLE void OnOpenCreateAccount() { Turn("register"); }
  Q_INVOKABLE void OnCancelCreateAccount() { Turn("login"); }
  Q_INVOKABLE void OnOtherAccount() { Turn("login"); }
  Q_INVOKABLE void OnConfirmBanButton();
  Q_INVOKABLE void Mend(const QString& field);              // it is being edited
  Q_INVOKABLE void CheckPassword(const QString& password);  // a new one, while it is typed

  void Ask(const QString& why);  // nobody could sign him in by itself
  void ShowError(const QString& reason);

  void Awake() override;
  void Update() override;

 private:
  using Question = std::function<Task<RequestResult>(IBackendService&)>;

  void Turn(const QString& next);
  void ClearStatus();
  void Refuse(const QString& reason);
  Task<> Send(QString kind, Question ask);
  Task<> ConfirmBan();

  std::optional<QString> refusal;
  BanSnapshotDto ban;
  Ref<LogOut> logOut;
};
