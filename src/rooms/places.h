// Where others play, found by what a server or an invitation says of it. Their game may know places that this one
// doesn't: then there is none.
#pragma once
#include "character_data.h"
#include "map_data.h"
#include "presence_records.h"
#include "pvp_mode_data.h"

Asset<MapInfoData> FindMap(const QString& map);                                   // by its scene or its name
Asset<PvpModeData> FindPvpMode(const QString& modeKey, const QString& map = {});  // the key counts first

bool IsPvp(const QString& roomType);

struct SessionPlace {
  QString name;  // in the player's language
  PictureName picture = {};
};
SessionPlace PlaceOf(const CoopInviteData& session);  // an unknown one keeps the name that it came with

// Whom somebody likes to play; the first hero of all, if this game doesn't know him.
Asset<CharacterData> FavouriteHero(int characterId);

template <class T> QString PictureOf(const Asset<T>& one) { return one ? one->icon.name : QString(); }
