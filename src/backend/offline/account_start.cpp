#include "account_start.h"

#include <QRandomGenerator>

#include "battle_pass_manager.h"
#include "game_instance.h"
#include "granting.h"
#include "hero_rules.h"
#include "monetization_manager.h"
#include "pending_rewards.h"
#include "player_save.h"

namespace {

bool IsFree(const CharacterData& hero) { return hero.isUnlock; }
bool IsFree(const auto& thing) { return thing.isUnlocked; }

template <class T> Asset<T> FirstUnlocked(const QList<Asset<T>>& list) {
  for (const Asset<T>& item : list)
    if (IsFree(*item)) return item;
  return {};
}

void Welcome() {
  const GameInstance& data = *GameInstance::Singleton;
  PlayerSave::SetPlayerName("Guest-" + QString::number(QRandomGenerator::system()->bounded(10000, 99999)));
  if (const auto icon = FirstUnlocked(data.iconItems)) PlayerSave::SetPlayerIcon(icon->iconId);
  if (const auto frame = FirstUnlocked(data.frameItems)) PlayerSave::SetPlayerFrame(frame->frameId);
  PlayerSave::SetFavouriteCharacter(PlayerSave::GetSelectedCharacter());  // whom he knows
}

// Nobody begins with debts, whatever has left them.
void GiveFirstCurrencies(bool isNew) {
  for (const Asset<Currency>& currency : GameInstance::Singleton->currencyData) {
    const QString& coin = currency->coinID;
    const bool isFirst = isNew || !SecurePrefs::HasKey(coin);
    const int balance = MonetizationManager::GetCurrency(coin), least = isFirst ? currency->initialAmount : 0;
    if (isFirst || balance < least) MonetizationManager::SetCurrency(coin, std::max(balance, least));
  }
}

// Before heroes had to be bought, anybody could be played.
void KeepPlayedHeroes() {
  QSet<int> winners;
  for (const auto& reward : GetPendingCompletionRewards().pending) winners << reward.characterId;
  for (const Asset<CharacterData>& hero : GameInstance::Singleton->characterData) {
    const int id = hero->characterId;
    const bool wasPlayed = PlayerSave::GetCharacterCurrentExp(id) > 0 ||
                           PlayerSave::GetCharacterMasteryLevel(id) > 0 ||
                           PlayerSave::GetCharacterCurrentMasteryExp(id) > 0 || winners.contains(id);
    if (wasPlayed && !hero->isUnlock) TryUnlockCharacter(QString::number(id));
  }
}

}  // namespace

void ChooseOwnHero() {
  if (IsCharacterOwned(PlayerSave::GetSelectedCharacter())) return;
  if (const auto free = FirstUnlocked(GameInstance::Singleton->characterData))
    PlayerSave::SetSelectedCharacter(free->characterId);
}

void PrepareAccount() {
  const bool isNew = PlayerSave::GetPlayerName().trimmed().isEmpty();
  if (isNew) Welcome();
  GiveFirstCurrencies(isNew);
  KeepPlayedHeroes();
  ChooseOwnHero();
  BattlePassManager::RenewSeason();
}
