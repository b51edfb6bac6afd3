// Letters that the game writes by itself: when a base has held out, once as thanks, and every day.
#pragma once

namespace CampaignMail {

void OnWin(int mapId);    // the first time, and of maps of the campaign alone
void EnsureAlpha3Gift();  // once in all

}  // namespace CampaignMail

namespace DailyMail {

bool EnsureToday();  // once a day, by the device's clock; true if it has come just now

}  // namespace DailyMail
