#include "language_audio_manager.h"

#include "audio_manager.h"
#include "log.h"
#include "translations.h"

QString LanguageAudioManager::GetAudioByID(const QString& voiceID) {
  const QString sound = voiceID + "-" + CurrentLanguage();
  if (sounds->book && sounds->book->Find(sound.toStdString())) return sound;
  WriteLog(Log::Level::Error, "LanguageAudioManager",
           ("Audio for ID " + voiceID + " and language " + CurrentLanguage() + " not found.").toStdString());
  return {};
}

void LanguageAudioManager::PlayAudioByID(const QString& audioID, const QString& volumeTag,
                                         std::optional<Vector3> position) {
  AudioManager::Singleton->PlayAudio(GetAudioByID(audioID), volumeTag, position);
}
