// All classes share one namespace, all headers one search path, and all QML files one folder. Of two with one name
// a program takes one for the other, without a word.
#include <gtest/gtest.h>

#include <QDirIterator>
#include <QLibraryInfo>
#include <QRegularExpression>

namespace {

const QString game = SOURCES, tests = SOURCES "/../tests";

using Places = QHash<QString, QString>;  // by name

QStringList Files(const QString& folder, const QStringList& kinds) {
  QStringList files;
  for (QDirIterator found(folder, kinds, QDir::Files, QDirIterator::Subdirectories); found.hasNext();)
    files += found.next();
  return files;
}

QStringList Matches(const QRegularExpression& pattern, const QString& path,
                    const QRegularExpression& without = {}) {
  QFile file(path);
  if (!file.open(QFile::ReadOnly)) throw std::runtime_error("can't read " + path.toStdString());
  QString text = file.readAll();
  if (!without.pattern().isEmpty()) text.remove(without);
  QStringList matches;
  for (const QRegularExpressionMatch& match : pattern.globalMatch(text)) matches += match.captured(1);
  return matches;
}

void Add(Places& places, const QString& name, const QString& path) {
  if (places.contains(name)) ADD_FAILURE() << qPrintable(name + " is in " + places[name] + " and in " + path);
  places[name] = path;
}

// Those at file level. A namespace that only tells Qt of its enums is no room of its own.
void AddClasses(Places& places, const QString& folder) {
  static const auto options = QRegularExpression::MultilineOption | QRegularExpression::DotMatchesEverythingOption;
  static const QRegularExpression rooms(R"(^namespace [\w:]* ?\{\n(?!Q_NAMESPACE).*?^\}  // namespace)", options);
  static const QRegularExpression definition(
      R"(^(?:template <[^\n]*>\s+)?(?:class|struct|union|enum|enum class) (\w+)(?: final)?\s*(?::(?!:)[^;{]*)?\{)",
      options);
  for (const QString& path : Files(folder, {"*.h", "*.cpp"}))
    for (const QString& name : Matches(definition, path, rooms)) Add(places, name, path);
}

QSet<QString> TypesOfQt(const QString& module) {
  static const QRegularExpression exported("\"[\\w.]+/(\\w+) \\d");
  const QStringList types =
      Matches(exported, QLibraryInfo::path(QLibraryInfo::QmlImportsPath) + "/" + module + "/plugins.qmltypes");
  return {types.begin(), types.end()};
}

}  // namespace

TEST(Names, OfClassesAreThereOnceInAProgram) {
  Places ofGame;
  AddClasses(ofGame, game);
  EXPECT_GT(ofGame.size(), 0);
  for (const QString& module : QDir(tests).entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
    Places ofTests = ofGame;
    AddClasses(ofTests, tests + "/" + module);
  }
}

TEST(Names, OfHeadersAndScreensAreThereOnce) {
  Places places;
  for (const QString& path : Files(game, {"*.h", "*.qml"}) + Files(tests, {"*.h", "*.qml"}))
    Add(places, QFileInfo(path).fileName(), path);
  EXPECT_GT(places.size(), 0);
}

// Those of the kit take the place of Qt's.
TEST(Names, OfScreensAreNotThoseOfQt) {
  const QSet<QString> basics = TypesOfQt("QtQuick") + TypesOfQt("QtQml"),
                      controls = TypesOfQt("QtQuick/Templates");
  EXPECT_TRUE(basics.contains("Text") && controls.contains("Button"));
  for (const QString& path : Files(game, {"*.qml"}) + Files(tests, {"*.qml"})) {
    const QString name = QFileInfo(path).baseName();
    EXPECT_FALSE(basics.contains(name) || (controls.contains(name) && !path.contains("/kit/")))
        << qPrintable(path);
  }
}
