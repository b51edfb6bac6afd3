#include "screen_language.h"

#include <QCoreApplication>
#include <QThread>

#include "game.h"
#include "language_manager.h"

ScreenLanguage::ScreenLanguage(Game& game, QQmlEngine& engine) : game(game), engine(engine) {
  QCoreApplication::installTranslator(this);
  LanguageManager::Instance->onLanguageChanged.Add<&ScreenLanguage::Apply>(*this);
  Apply();
}

QString ScreenLanguage::translate(const char*, const char* text, const char*, int) const {
  if (QThread::currentThread() != thread()) return {};  // Qt's own threads ask for Qt's own texts
  const Playing playing(game);
  const QString translated = LanguageManager::Instance->GetTextEntryByID(QString::fromUtf8(text));
  return translated.isEmpty() ? QString() : translated;
}

void ScreenLanguage::Apply() {
  engine.setUiLanguage(LanguageManager::Instance->GetCurrentLanguage());
  engine.retranslate();
}
