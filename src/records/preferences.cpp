#include "preferences.h"

#include "ciphers.h"
#include "game.h"
#include "json.h"
#include "storage.h"

namespace {

const QString file = "preferences";

// Adds a checksum as the last line, which shows whether the content is intact.
QByteArray WithChecksum(const QByteArray& content) { return content + "\n" + Sha256(content).toHex(); }

QByteArray WithoutChecksum(const QByteArray& sealed) {
  const QByteArray content = sealed.left(sealed.lastIndexOf('\n'));
  if (sealed != WithChecksum(content)) throw std::runtime_error("its checksum is wrong");
  return content;
}

struct AccountChangeNotifier {
  AccountChangeNotifier() {
    Game::Current().drawing.push_back([this] {
      if (std::exchange(isPending, false)) accountChanged->Emit();
    });
  }
  bool isPending = false;
};
const PerGame<AccountChangeNotifier> accountChangeNotifier;

}  // namespace

Preferences::Preferences() {
  storage->Read(file,
                [&](const QByteArray& content) { values = FromJson<PreferenceValues>(WithoutChecksum(content)); });
}

bool Preferences::Has(const QString& key) const {
  return values.texts.contains(key) || values.ints.contains(key) || values.floats.contains(key);
}

void Preferences::SetText(const QString& key, const QString& value) {
  Delete(key);
  values.texts[key] = value;
}

void Preferences::SetInt(const QString& key, int value) {
  Delete(key);
  values.ints[key] = value;
}

void Preferences::SetFloat(const QString& key, float value) {
  Delete(key);
  values.floats[key] = value;
}

void Preferences::Delete(const QString& key) {
  values.texts.remove(key);
  values.ints.remove(key);
  values.floats.remove(key);
  NotifyAccountChanged();
}

void Preferences::DeleteAll() {
  values = {};
  NotifyAccountChanged();
}

void Preferences::Save() const {
  storage->WriteAtFrameEnd(file, [values = values] { return WithChecksum(ToJson(values, {.indent = 0})); });
}

void NotifyAccountChanged() { accountChangeNotifier->isPending = true; }
