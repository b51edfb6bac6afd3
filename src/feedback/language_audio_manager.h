// Lines that are spoken. Each is a sound of its own in every language, which stands at the end of its name:
// "hello-en", "hello-es".
#pragma once
#include <QString>
#include <optional>

#include "vector.h"

struct LanguageAudioManager {
  static QString GetAudioByID(const QString& audioID);  // the sound; if there is none, empty, and logged
  static void PlayAudioByID(const QString& audioID, const QString& tag, std::optional<Vector3> place = {});
};
