#include "language_audio_manager.h"

#include "audio_manager.h"
#include "log.h"
#include "translations.h"

QString LanguageAudioManager::GetAudioByID(const QString& audioID) {
  const QString sound = audioID + "-" + CurrentLanguage();
  if (sounds->book && sounds->book->Find(sound.toStdString())) return sound;
  WriteLog(Log::Level::Error, "LanguageAudioManager",
           ("Audio for ID " + audioID + " and language " + CurrentLanguage() + " not found.").toStdString());
  return {};
}

void LanguageAudioManager::PlayAudioByID(const QString& audioID, const QString& tag,
                                         std::optional<Vector3> position) {
  AudioManager::Singleton->PlayAudio(GetAudioByID(audioID), tag, position);
}
