// Who plays, as the server knows him. What signs him in again lies in a file that only its owner can read.
#pragma once
#include "account_records.h"
#include "server_reply.h"

class ServerLogin {
 public:
  int UserId() const { return userId; }  // 0: nobody is signed in
  const BanSnapshotDto& Ban() const { return ban; }

  // Each is answered with why not: "INVALID_EMAIL", "ACCOUNT_BANNED", "invalid_credentials", what is wrong with
  // the password, "auth_failed", "network_error".
  Task<RequestResult> Register(QString email, QString password);
  Task<RequestResult> Login(QString email, QString password);
  Task<RequestResult> LoginGuest();

  bool HasStored() const;
  bool RestoreToken();                  // false: there is none
  Task<RequestResult> LoginAsStored();  // after its token was refused; a password that is refused too is forgotten
  Task<bool> RenewToken();              // the same in the middle of a login, which goes on
  bool HasEnded() const { return hasEnded; }  // it didn't go on: he has to sign in again

  void TakeBan(const BanSnapshotDto& next);  // he is signed out, and not kept
  void ForgetStored();                       // he won't be signed in by himself
  void BeginToLeave();                       // the same, but until he is signed out his token can be renewed
  void SignOut();                            // what is stored stays

 private:
  Task<RequestResult> Enter(QString path, QString email, QString password);
  RequestResult Take(const QJsonObject& answer, const QString& email, const QString& password);
  RequestResult Refused(const ServerReply& reply);

  int userId = 0;
  bool hasEnded = false;
  std::pair<QString, QString> leaving;  // email and password of who is about to
  BanSnapshotDto ban;                   // outlives the log-out: the card tells it
};
inline const PerGame<ServerLogin> serverLogin;
