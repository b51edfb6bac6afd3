#include "glyph_sheets.h"

#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>
#include <optional>
#include <utility>

namespace {

// Not a bar: what is three times as tall as wide gets a column instead of a row.
constexpr const char* tallest = R"(
  import QtQuick
  import Kit
  Item {
    visible: false
    Text { text: "j"; font { family: Theme.textFamily; weight: Font.Bold } }
    Text { text: "j"; font { family: Theme.titleFamily; weight: Theme.titleWeight } }
  })";

}  // namespace

// What is made last before a picture is the first to ask for its glyphs.
void KeepGlyphSheetsSmall(QQuickWindow& window, QQmlEngine& engine) {
  const auto prepare = [&window, &engine, language = std::optional<QString>()]() mutable {
    if (std::exchange(language, engine.uiLanguage()) == engine.uiLanguage()) return;
    QQmlComponent texts(&engine);
    texts.setData(tallest, {});
    auto* const item = qobject_cast<QQuickItem*>(texts.create());
    if (!item) return qWarning("%s", qPrintable(texts.errorString()));
    item->setParent(&engine);
    item->setParentItem(window.contentItem());
    item->deleteLater();
  };
  QObject::connect(&window, &QQuickWindow::afterAnimating, &engine, prepare);
}
