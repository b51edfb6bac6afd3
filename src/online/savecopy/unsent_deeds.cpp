#include "unsent_deeds.h"

#include "ciphers.h"
#include "coins.h"
#include "granting.h"
#include "hero_rules.h"
#include "item_scrapping.h"
#include "monetization_manager.h"
#include "secure_prefs.h"
#include "server_save.h"

QString UnsentDeeds::MarkOf(const QString& copy) { return Sha256(copy.toUtf8()).toHex(); }

bool UnsentDeeds::IsAny() const {
  return !(save.isEmpty() && wallet.isEmpty() && heroes.isEmpty() && scrap.isEmpty());
}

void UnsentDeeds::Keep() const {
  IsAny() ? SecurePrefs::SetEncryptedObject(PrefsKey, *this) : SecurePrefs::DeleteKey(PrefsKey);
}

void UnsentDeeds::TakeUp(int userId, const QString& copyThere) {
  const auto unsent = SecurePrefs::GetDecryptedObject<UnsentDeeds>(PrefsKey);
  if (unsent.userId != userId) return;
  SecurePrefs::DeleteKey(PrefsKey);
  const QString mark = MarkOf(copyThere);
  if (!unsent.copies.contains(mark)) return;
  if (!unsent.save.isEmpty()) ServerSave::Apply(unsent.save);
  const bool hasLast = mark == unsent.copies.last();
  for (const auto& [coin, amount] : unsent.wallet.asKeyValueRange())
    MonetizationManager::Refund(coin, amount - (hasLast ? unsent.sent.value(coin) : 0));
  for (const auto& [item, gold] : unsent.scrap.asKeyValueRange())
    if (ScrapGoldOf(item) > 0) MonetizationManager::Refund(coins::Gold, -gold);
  for (const auto& [id, level] : unsent.heroes.asKeyValueRange()) {
    const int hero = id.toInt();
    if (!IsCharacterOwned(hero)) TryUnlockCharacter(id);
    PlayerSave::SetCharacterLevel(hero, std::max(PlayerSave::GetCharacterLevel(hero), level));
  }
}
