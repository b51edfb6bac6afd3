#include "player_profile.h"

#include "character_entity.h"
#include "game_instance.h"
#include "player_save.h"

PlayerData LocalPlayerData() {
  const int hero = PlayerSave::GetSelectedCharacter();
  return {.playerName = CharacterEntity::SanitizeNickname(PlayerSave::GetPlayerName()),
          .playerFrame = PlayerSave::GetPlayerFrame(),
          .playerIcon = PlayerSave::GetPlayerIcon(),
          .characterId = hero,
          .characterSkin = PlayerSave::GetCharacterSkin(hero),
          .characterMastery = PlayerSave::GetCharacterMasteryLevel(hero)};
}

PlayerData Sanitized(PlayerData data) {
  data.playerName = CharacterEntity::SanitizeNickname(data.playerName);
  const Asset<CharacterData> hero = Data().GetCharacterDataById(data.characterId);
  if (!hero) data.characterId = Data().characterData.first()->characterId;
  if (!hero || data.characterSkin >= hero->characterSkins.size()) data.characterSkin = -1;
  data.characterMastery = std::clamp(data.characterMastery, 0, int(Data().masteryLevels.size()) - 1);
  if (!Data().GetIconItemById(data.playerIcon)) data.playerIcon = Data().iconItems.first()->iconId;
  if (!Data().GetFrameItemById(data.playerFrame)) data.playerFrame = Data().frameItems.first()->frameId;
  return data;
}
