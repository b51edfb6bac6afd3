#include "screen_translator.h"

#include <QCoreApplication>
#include <QQmlComponent>
#include <QThread>

#include "game.h"
#include "label_atlas.h"
#include "language_manager.h"

namespace {

QString TextFamily(QQmlEngine& engine) {
  QQmlComponent component(&engine);
  component.setData("import QtQml; import Kit; QtObject { readonly property string family: Theme.textFamily }",
                    {});
  const std::unique_ptr<QObject> answer(component.create());
  return answer ? answer->property("family").toString() : QString();
}

}  // namespace

ScreenTranslator::ScreenTranslator(Game& game, QQmlEngine& engine) : game(game), engine(engine) {
  QCoreApplication::installTranslator(this);
  LanguageManager::Instance->onLanguageChanged.Add<&ScreenTranslator::Apply>(*this);
  Apply();
}

QString ScreenTranslator::translate(const char*, const char* text, const char*, int) const {
  if (QThread::currentThread() != thread()) return {};  // Qt's own threads ask for Qt's own texts
  const CurrentGameScope playing(game);
  const QString translated = LanguageManager::Instance->GetTextEntryByID(QString::fromUtf8(text));
  return translated.isEmpty() ? QString() : translated;
}

void ScreenTranslator::Apply() {
  engine.setUiLanguage(LanguageManager::Instance->GetCurrentLanguage());
  engine.retranslate();
  LabelAtlas::SetFontFamily(TextFamily(engine));
}
