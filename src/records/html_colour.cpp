#include "html_colour.h"

#include <QMap>
#include <QRegularExpression>

std::optional<HtmlColour> HtmlColour::FromText(const QString& text) {
  static const QMap<QString, QString> names = {
      {"black", "000000"},  {"silver", "c0c0c0"}, {"gray", "808080"},   {"white", "ffffff"},
      {"maroon", "800000"}, {"red", "ff0000"},    {"purple", "800080"}, {"fuchsia", "ff00ff"},
      {"green", "008000"},  {"lime", "00ff00"},   {"olive", "808000"},  {"yellow", "ffff00"},
      {"navy", "000080"},   {"blue", "0000ff"},   {"teal", "008080"},   {"aqua", "00ffff"}};
  static const QRegularExpression three("^#([0-9a-f])([0-9a-f])([0-9a-f])$"),
      full("^#([0-9a-f]{6})([0-9a-f]{2})?$");
  QString hex = text.trimmed().toLower();
  if (names.contains(hex)) hex = "#" + names[hex];
  hex.replace(three, "#\\1\\1\\2\\2\\3\\3");
  if (!full.match(hex).hasMatch()) return {};
  const QByteArray bytes = QByteArray::fromHex(hex.mid(1).toLatin1());
  return HtmlColour{quint8(bytes[0]), quint8(bytes[1]), quint8(bytes[2]),
                    quint8(bytes.size() > 3 ? bytes[3] : 255)};
}
