#include "reward_lines.h"

#include "game_instance.h"
#include "language_manager.h"
#include "popup_text.h"

using PopupText::Translate;

namespace {

QString Plus(int amount) { return Fill("+{0:N0}", {amount}); }

std::optional<RewardLine> ThingOf(const MapInfoData& map) {
  const auto line = [](const PictureName& icon, const QString& name) {
    return RewardLine{icon.name, {}, name, true};
  };
  if (const auto& icon = map.iconItem; icon && map.rewardType == MapRewardType::Icon)
    return line(icon->icon, Translate(icon->iconNameTranslated, icon->iconName));
  if (const auto& frame = map.frameItem; frame && map.rewardType == MapRewardType::Frame)
    return line(frame->icon, Translate(frame->frameNameTranslated, frame->frameName));
  if (const auto& hero = map.characterData; hero && map.rewardType == MapRewardType::Character)
    return line(hero->icon, Translate(hero->characterNameTranslated, hero->characterName));
  if (const auto& item = map.inventoryItem; item && map.rewardType == MapRewardType::InventoryItem)
    return line(item->itemIcon, item->GetDisplayTitle());
  return {};
}

}  // namespace

RewardLine GoldLine(int gold) {
  const GameInstance& data = *GameInstance::Singleton;
  for (const Asset<Currency>& coin : data.currencyData) {
    if (coin->coinID != data.goldCurrency) continue;
    return {coin->icon ? coin->icon.name : "icon/gold", Plus(gold), coin->GetDisplayName()};
  }
  return {"icon/gold", Plus(gold), Tr("Gold")};
}

QList<RewardLine> FirstClearLines(const MapInfoData& map) {
  QList<RewardLine> lines;
  const auto add = [&](const QString& icon, int amount, const QString& caption) {
    if (amount > 0) lines.push_back({icon, Plus(amount), caption, true});
  };
  for (const MapRewards& reward : map.WinMapRewards) {
    if (reward.currency) add(reward.currency->icon.name, reward.amount, reward.currency->GetDisplayName());
    add("icon/level", reward.accountExp, Tr("Account XP"));
    add("icon/xp", reward.characterExp, Tr("Hero XP"));
    add("icon/crown", reward.characterMasteryAmount, Tr("Mastery XP"));
  }
  if (const auto thing = ThingOf(map)) lines.push_back(*thing);
  return lines;
}
