#include "server_records.h"

#include "untrusted_text.h"

namespace {

const QStringList nameFields = {"displayName", "username", "PlayerName", "name", "guildName", "inviterName"};
const QStringList multilineFields = {"guildMessage", "description"};  // members that may have several lines

QJsonValue MakeSafe(const QString& member, const QJsonValue& value) {
  constexpr int maxNameLength = 40, maxLineLength = 300, maxParagraphsLength = 2000;
  if (value.isObject()) return WithSafeTexts(value.toObject());
  if (value.isString() && multilineFields.contains(member))
    return SanitizedParagraphs(value.toString(), maxParagraphsLength);
  if (value.isString())
    return SanitizedLine(value.toString(), nameFields.contains(member) ? maxNameLength : maxLineLength);
  QJsonArray list = value.toArray();
  for (QJsonValueRef one : list) one = MakeSafe(member, one);
  return value.isArray() ? list : value;
}

}  // namespace

QJsonObject WithSafeTexts(QJsonObject record) {
  for (auto member = record.begin(); member != record.end(); ++member)
    member.value() = MakeSafe(member.key(), member.value());
  return record;
}
