#include "server_login.h"

#include <QJsonDocument>
#include <QRegularExpression>

#include "log.h"
#include "secure_prefs.h"

namespace {

const QString tokenKey = "login.token", userKey = "login.user", emailKey = "login.email",
              passwordKey = "login.password";

bool IsAddress(const QString& email) {
  static const QRegularExpression form(R"(^[^@\s]+@[^@\s]+\.[^@\s]+$)");
  return form.match(email).hasMatch();
}

QString KnownReason(const QString& said) {
  if (said.contains("ACCOUNT_BANNED", Qt::CaseInsensitive)) return "ACCOUNT_BANNED";
  if (said.contains("invalid_credentials", Qt::CaseInsensitive)) return "invalid_credentials";
  for (const char* const code :
       {"EMAIL_ALREADY_IN_USE", "PASSWORD_TOO_SHORT", "PASSWORD_TOO_LONG", "PASSWORD_MISSING_UPPERCASE",
        "PASSWORD_MISSING_LOWERCASE", "PASSWORD_MISSING_NUMBER", "PASSWORD_MISSING_SPECIAL_CHAR", "INVALID_EMAIL"})
    if (said.contains(code)) return code;
  return said == ServerReply::noAnswer ? said : "auth_failed";
}

}  // namespace

Task<RequestResult> ServerLogin::Register(QString email, QString password) {
  return Enter("auth/register", email, password);
}
Task<RequestResult> ServerLogin::Login(QString email, QString password) {
  return Enter("auth/login", email, password);
}
Task<RequestResult> ServerLogin::LoginGuest() { return Enter("auth/anonymous", {}, {}); }

Task<RequestResult> ServerLogin::Enter(QString path, QString email, QString password) {
  const bool isGuest = path == "auth/anonymous";
  if (!isGuest && !IsAddress(email)) co_return RequestResult::Fail("INVALID_EMAIL");
  ban = {};
  http->BeginLogin({});
  const QJsonObject body{{"email", email}, {"password", password}};
  const ServerReply reply(co_await http->Send(
      "POST", path, isGuest ? QByteArray() : QJsonDocument(body).toJson(QJsonDocument::Compact)));
  if (reply.Status() / 100 == 2 && !reply.Json().isEmpty()) co_return Take(reply.Json(), email, password);
  const QString reason = KnownReason(reply.Reason({}));
  if (reason == "ACCOUNT_BANNED") TakeBan({.isBanned = true});
  WriteLog(Log::Level::Info, "ServerLogin", "[Auth] refused: " + reason.toStdString());
  co_return RequestResult::Fail(reason);
}

RequestResult ServerLogin::Take(const QJsonObject& answer, const QString& email, const QString& password) {
  const QJsonObject user = answer["user"].isObject() ? answer["user"].toObject() : answer;
  if (ServerReply::Flag(user["banned"])) {
    TakeBan({.isBanned = true,
             .isPermanent = ServerReply::Flag(user["banPermanent"]),
             .untilUtc = ServerReply::Text(user["bannedUntilUtc"]),
             .reason = ServerReply::Text(user["banReason"])});
    return RequestResult::Fail("ACCOUNT_BANNED");
  }
  const QString token = answer["token"].toString();
  if (token.isEmpty()) return RequestResult::Fail("auth_failed");
  userId = ServerReply::Int(user["id"]).value_or(0);
  http->BeginLogin(token.toUtf8());
  const QString name = email.isEmpty() ? ServerReply::Text(user["email"]) : email;
  const QString secret = password.isEmpty() ? ServerReply::Text(user["guestPass"]) : password;
  SecurePrefs::SetEncryptedStringToFile(tokenKey, token);
  SecurePrefs::SetEncryptedIntToFile(userKey, userId);
  if (!name.isEmpty() && !secret.isEmpty()) {
    SecurePrefs::SetEncryptedStringToFile(emailKey, name);
    SecurePrefs::SetEncryptedStringToFile(passwordKey, secret);
  } else {  // those of another account mustn't sign this one in
    SecurePrefs::DeleteKeyFromFile(emailKey);
    SecurePrefs::DeleteKeyFromFile(passwordKey);
  }
  return RequestResult::Ok();
}

bool ServerLogin::RestoreToken() {
  const QString token = SecurePrefs::GetDecryptedStringFromFile(tokenKey);
  if (token.isEmpty()) return false;
  ban = {};
  userId = SecurePrefs::GetDecryptedIntFromFile(userKey);
  http->BeginLogin(token.toUtf8());
  return true;
}

Task<RequestResult> ServerLogin::LoginAsStored() {
  const QString email = SecurePrefs::GetDecryptedStringFromFile(emailKey),
                password = SecurePrefs::GetDecryptedStringFromFile(passwordKey);
  if (email.isEmpty() || password.isEmpty()) co_return RequestResult::Fail("invalid_credentials");
  const RequestResult result = co_await Login(email, password);
  if (result.Reason == "invalid_credentials") SignOut();
  co_return result;
}

void ServerLogin::TakeBan(const BanSnapshotDto& next) {
  SignOut();
  ban = next;
}

void ServerLogin::SignOut() {
  for (const QString& key : {tokenKey, userKey, emailKey, passwordKey}) SecurePrefs::DeleteKeyFromFile(key);
  userId = 0;
  http->BeginLogin({});
}
