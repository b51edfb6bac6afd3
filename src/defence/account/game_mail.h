// Letters that the game writes by itself: when a base has held out, once as thanks, and every day.
#pragma once
#include <QStringList>

namespace CampaignMail {

void OnWin(int mapId);    // the first time there; in the campaign another one tells of the next map
void EnsureAlpha3Gift();  // once in all
QStringList PrefsKeys();  // under which the preferences know what has been sent

}  // namespace CampaignMail

namespace DailyMail {

bool EnsureToday();  // once a day, by the device's clock; true if it has come just now

}  // namespace DailyMail

void SendMailsDue();  // those of the day and of thanks, and what no server has confirmed yet
