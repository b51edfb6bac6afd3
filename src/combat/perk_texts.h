// What the cards of stat perks say.
#pragma once
#include "perk_data.h"

namespace PerkTexts {

QString Name(const Asset<StatPerkData>& perk);
QString Rarity(PerkRarity rarity);  // with its colour, as markup
QString Effect(const Asset<StatPerkData>& perk, float value);
QString StatName(StatType stat);

}  // namespace PerkTexts
