#include "profile_rules.h"

#include "game_instance.h"
#include "monetization_manager.h"
#include "player_save.h"

bool IsIconOwned(const IconItem& icon) { return icon.isUnlocked || PlayerSave::IsIconPurchased(icon.iconId); }
bool IsFrameOwned(const FrameItem& frame) {
  return frame.isUnlocked || PlayerSave::IsFramePurchased(frame.frameId);
}

RequestResult ChangePlayerName(const QString& newName) {
  const GameInstance& data = *GameInstance::Singleton;
  const QString name = newName.trimmed();
  if (name.isEmpty() || name.size() < data.minNameLength || name.size() > data.maxNameLength)
    return RequestResult::Fail("0");
  if (name.compare(PlayerSave::GetPlayerName(), Qt::CaseInsensitive) == 0) return RequestResult::Fail("2");
  if (data.needTicket && !MonetizationManager::TryPay(data.changeNameTick, data.ticketsToChange))
    return RequestResult::Fail("1");
  PlayerSave::SetPlayerName(name);
  return RequestResult::Ok();
}

RequestResult ChangePlayerIcon(const QString& iconId) {
  const Asset<IconItem> icon = GameInstance::Singleton->GetIconItemById(iconId);
  if (!icon) return RequestResult::Fail("1");
  if (!IsIconOwned(*icon)) return RequestResult::Fail("0");
  PlayerSave::SetPlayerIcon(iconId);
  return RequestResult::Ok();
}

RequestResult ChangePlayerFrame(const QString& frameId) {
  const Asset<FrameItem> frame = GameInstance::Singleton->GetFrameItemById(frameId);
  if (!frame) return RequestResult::Fail("1");
  if (!IsFrameOwned(*frame)) return RequestResult::Fail("0");
  PlayerSave::SetPlayerFrame(frameId);
  return RequestResult::Ok();
}
