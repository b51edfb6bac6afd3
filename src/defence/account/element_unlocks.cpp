#include "element_unlocks.h"

#include "coins.h"
#include "game_instance.h"
#include "monetization_manager.h"
#include "player_save.h"

std::vector<ArrowElement> ElementUnlocks::Unlocked() {
  QStringList keys = PlayerSave::GetArrowElements().split(',');
  for (QString& key : keys) key = key.trimmed();
  std::vector<ArrowElement> unlocked;
  for (const ArrowElement element : ArrowElements::All)
    if (keys.contains(QAnyStringView(ArrowElements::Key(element)).toString())) unlocked.push_back(element);
  return unlocked;
}

bool ElementUnlocks::IsUnlocked(ArrowElement element) { return std::ranges::count(Unlocked(), element) > 0; }

RequestResult ElementUnlocks::Buy(ArrowElement element) {
  if (element == ArrowElement::None) return RequestResult::Fail("0");
  std::vector<ArrowElement> bought = Unlocked();
  if (std::ranges::count(bought, element) > 0) return RequestResult::Fail("2");
  if (!MonetizationManager::TryPay(coins::Gold, ArrowElements::PriceGold)) return RequestResult::Fail("1");
  bought.push_back(element);
  QStringList keys;
  for (const ArrowElement one : bought) keys << QAnyStringView(ArrowElements::Key(one)).toString();
  PlayerSave::SetArrowElements(keys.join(','));
  return RequestResult::Ok();
}
