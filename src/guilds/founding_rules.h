// Requirements for founding a guild, as shown to players.
#pragma once
#include <QString>

QString GuildFoundingCurrencyIcon();
QString MainGuildFoundingRequirement();           // the required level; if there is none, the length of a name
QString GuildFoundingRequirementsWithoutPrice();  // the length of a name, and the required level
