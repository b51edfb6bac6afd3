#include "campaign_progress.h"

#include "log.h"
#include "preferences.h"

int CampaignProgress::Cleared() { return CampaignMaps::Clamp(preferences->Int(ClearedKey)); }

void CampaignProgress::MarkWon(int mapIndex) {
  const int cleared = CampaignMaps::ClearedAfterWin(mapIndex, Cleared());
  if (*Paused || cleared == preferences->Int(ClearedKey)) return;
  preferences->SetInt(ClearedKey, cleared);
  preferences->Save();
  WriteLog(Log::Level::Info, "CampaignProgress",
           "[Campaña] Mapa " + std::string(CampaignMaps::Keys[std::size_t(mapIndex)]) +
               " superado: " + std::to_string(cleared) + " de " + std::to_string(CampaignMaps::Count) + ".");
}

int CampaignProgress::PathsSeen() {
  return std::clamp(preferences->Int(PathsSeenKey), 0, CampaignMaps::PathCount);
}

void CampaignProgress::SetPathsSeen(int count) {
  preferences->SetInt(PathsSeenKey, count);
  preferences->Save();
}
