// Texts and numbers by name that stay on the device, from `Save` on.
#pragma once
#include "events.h"
#include "per_game.h"
#include "record.h"

struct PreferenceValues {
  using Texts = QMap<QString, QString>;
  using Ints = QMap<QString, int>;
  using Floats = QMap<QString, float>;
  Q_GADGET
  FIELD(Texts, texts)
  FIELD(Ints, ints)
  FIELD(Floats, floats)
  bool operator==(const PreferenceValues&) const = default;
};

class Preferences {
 public:
  Preferences();

  bool Has(const QString& key) const;

  // The default also for a key of another kind.
  QString Text(const QString& key, const QString& fallback = "") const {
    return values.texts.value(key, fallback);
  }
  int Int(const QString& key, int fallback = 0) const { return values.ints.value(key, fallback); }
  float Float(const QString& key, float fallback = 0) const { return values.floats.value(key, fallback); }

  void SetText(const QString& key, const QString& value);
  void SetInt(const QString& key, int value);
  void SetFloat(const QString& key, float value);
  void Delete(const QString& key);
  void DeleteAll();

  const PreferenceValues& All() const { return values; }

  void Save() const;  // with all that is saved in this frame

 private:
  PreferenceValues values;
};

inline const PerGame<Preferences> preferences;

// Told once at the end of a frame in which anything of it was written: all that is stored of a player is there.
inline const PerGame<Event<>> accountChanged;
void TellAccountChanged();  // for what somebody keeps in memory alone; also once, at the end of the frame
