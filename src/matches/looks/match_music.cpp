#include "match_music.h"

#include "audio_manager.h"
#include "game_flow.h"
#include "pvp_sync.h"

void MatchMusic::Update() {
  constexpr int finale = 30;  // s
  const Ref<PvpSync>& match = *PvpSync::Instance;
  if (gameFlow->IsLoading() || !match || match->IsOver()) return;
  const bool isFinale = match->data->GetMatchTimeSeconds() > 0 && match->HasBegun() && match->TimeLeft() <= finale;
  const QString piece = isFinale ? "match-end" : "match";
  if (std::exchange(playing, piece) != piece) AudioManager::Singleton->PlayAmbientAudio(piece);
}
