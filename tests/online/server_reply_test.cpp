#include "server_reply.h"

#include <gtest/gtest.h>

TEST(ServerReply, SaysYesOrWhyNot) {
  struct Case {
    int status;
    const char* text;
    bool accepted;
    const char* reason;
  };
  for (const Case& one :
       std::initializer_list<Case>{{200, R"({"success": true})", true, ""},
                                   {200, R"({"ok": 1})", true, ""},
                                   {200, R"({"token": "x"})", true, ""},
                                   {200, R"({"success": false, "reason": "poor"})", false, "poor"},
                                   {200, R"({"ok": false, "error": "rank"})", false, "rank"},
                                   {403, R"({"success": true, "error": "no"})", false, "no"},
                                   {401, R"("gone")", false, "gone"},
                                   {200, "<html>Hotel</html>", false, "network_error"},
                                   {200, R"({"success": tr)", false, "network_error"},
                                   {200, "", false, "network_error"},
                                   {0, "", false, "network_error"}}) {
    const RequestResult result = ServerReply({one.status, one.text}).Result();
    EXPECT_EQ(result.Success, one.accepted) << one.text;
    EXPECT_EQ(result.Reason, QString(one.reason)) << one.text;
  }
}

TEST(ServerReply, ReadsNumbersAsTheyCome) {
  for (const QJsonValue& value : {QJsonValue(42), QJsonValue(42.), QJsonValue("42")})
    EXPECT_EQ(ServerReply::Int(value), 42);
  EXPECT_EQ(ServerReply::Int(1e300), 2147483647);
  EXPECT_EQ(ServerReply::Int("many"), std::nullopt);
  EXPECT_EQ(ServerReply::Int(QJsonValue()), std::nullopt);
}
