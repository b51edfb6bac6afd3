#include "language_csv.h"

#include "log.h"

namespace {

QString TextIn(const TextEntry& entry, const QString& languageID) {
  const auto found = std::ranges::find(entry.Translations, languageID, &Translation::LanguageID);
  return found == entry.Translations.end() ? QString() : found->TranslatedText;
}

}  // namespace

QStringList ParseCSVLine(const QString& line) {
  QStringList cells{""};
  bool isQuoted = false;
  for (const QChar letter : line) {
    if (letter == '"') {
      isQuoted = !isQuoted;
    } else if (letter == ',' && !isQuoted) {
      cells << "";
    } else {
      cells.last() += letter;
    }
  }
  return cells;
}

LanguageDataWrapper LanguagesFromCsv(const QByteArray& content) {
  const QStringList lines = QString::fromUtf8(content).remove('\r').split('\n');
  const QStringList header = ParseCSVLine(lines.first());
  if (header.size() < 2) throw std::runtime_error("its first line names no language");
  LanguageDataWrapper data;
  for (const QString& id : header.mid(1)) data.Languages << Language{id, id};
  for (int i = 1; i < lines.size(); ++i) {
    const QStringList cells = ParseCSVLine(lines[i]);
    if (cells.size() > header.size())
      throw std::runtime_error("line " + std::to_string(i + 1) + " has more cells than the first one");
    if (cells.size() < 2) continue;
    TextEntry entry{.TextID = cells[0]};
    for (int cell = 1; cell < cells.size(); ++cell) entry.Translations << Translation{header[cell], cells[cell]};
    data.TextEntries << entry;
  }
  return data;
}

QByteArray LanguagesToCsv(const LanguageDataWrapper& data) {
  QString table = "textID";
  for (const Language& language : data.Languages) table += ',' + language.LanguageID;
  table += '\n';
  QStringList lost;
  for (const TextEntry& entry : data.TextEntries) {
    QStringList cells{entry.TextID};
    for (const Language& language : data.Languages) cells << TextIn(entry, language.LanguageID);
    if (const QString all = cells.join(""); all.contains('"') || all.contains('\n')) {
      lost << entry.TextID;
    } else {
      table += '"' + cells.join("\",\"") + "\"\n";
    }
  }
  if (!lost.isEmpty())
    WriteLog(Log::Level::Warning, "LanguageManager",
             "CSV can't hold quotes and line breaks. Please use JSON for: " + lost.join(" | ").toStdString());
  return table.toUtf8();
}
