#include "match_sounds.h"

#include "audio_manager.h"
#include "pvp_sync.h"
#include "run_owner.h"

void MatchSounds::Update() {
  constexpr int finale = 30, warning = 10;  // s
  const Ref<PvpSync>& hub = *PvpSync::Instance;
  if (runOwner->IsLoading() || !hub || hub->IsOver()) return;
  const int seconds = hub->data->GetMatchTimeSeconds() > 0 && hub->HasBegun() ? hub->TimeLeft() : 2 * finale;
  const QString piece = seconds <= finale ? "match-end" : "match";
  if (std::exchange(playing, piece) != piece) AudioManager::Singleton->PlayAmbientAudio(piece);
  if (std::exchange(lastSeconds, seconds) > warning && seconds <= warning)
    AudioManager::Singleton->PlayAudio("ten-left", "master");
}
