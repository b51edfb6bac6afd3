#include "match_sounds.h"

#include "audio_manager.h"
#include "pvp_sync.h"
#include "run_owner.h"

void MatchSounds::Update() {
  constexpr int finale = 30;  // s
  const Ref<PvpSync>& hub = *PvpSync::Instance;
  if (runOwner->IsLoading() || !hub || hub->IsOver()) return;
  const bool isFinale = hub->data->GetMatchTimeSeconds() > 0 && hub->HasBegun() && hub->TimeLeft() <= finale;
  const QString piece = isFinale ? "match-end" : "match";
  if (std::exchange(playing, piece) != piece) AudioManager::Singleton->PlayAmbientAudio(piece);
}
