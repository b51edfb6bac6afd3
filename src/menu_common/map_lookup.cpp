#include "map_lookup.h"

#include "game_instance.h"
#include "popup_text.h"

namespace {

bool IsEitherOf(const QString& text, const QString& one, const QString& other) {
  return !text.isEmpty() && (text == one || text == other);
}

}  // namespace

Asset<MapInfoData> FindMap(const QString& sceneOrName) {
  for (const Asset<MapInfoData>& one : Data().mapInfoData)
    if (IsEitherOf(sceneOrName, one->scene, one->mapName)) return one;
  return {};
}

Asset<PvpModeData> FindPvpMode(const QString& modeKey, const QString& fallbackMap) {
  if (const auto named = Data().GetPvpModeByKey(modeKey); named && !modeKey.isEmpty()) return named;
  for (const Asset<PvpModeData>& one : Data().pvpModes)
    if (IsEitherOf(one->sceneName, modeKey, fallbackMap) || IsEitherOf(one->battleName, modeKey, fallbackMap))
      return one;
  return {};
}

bool IsPvp(const QString& roomType) { return roomType.compare("pvp", Qt::CaseInsensitive) == 0; }

SessionMapInfo MapInfoOf(const CoopInviteData& session) {
  if (IsPvp(session.roomType)) {
    const auto mode = FindPvpMode(session.modeKey, session.mapName);
    if (!mode) return {session.mapName};
    const QString name = mode->GetBattleName();
    return {name.isEmpty() ? mode->sceneName : name, mode->iconPreview};
  }
  const auto map = FindMap(session.mapName);
  if (!map) return {session.mapName};
  return {PopupText::Translate(map->mapNameTranslated, map->mapName), map->mapPreviewImage};
}

Asset<CharacterData> HeroOrFirst(int characterId) {
  const auto hero = Data().GetCharacterDataById(characterId);
  return hero ? hero : Data().characterData.front();
}
