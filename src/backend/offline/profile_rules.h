// What the player may call himself, and wear in his profile.
#pragma once
#include "profile_data.h"
#include "request_result.h"

bool IsIconOwned(const IconItem& icon);
bool IsFrameOwned(const FrameItem& frame);

// "0": too short or too long; "2": it's the same, whatever the capitals; "1": there is no ticket for it.
RequestResult ChangePlayerName(const QString& newName);

RequestResult ChangePlayerIcon(const QString& iconId);    // "1": there is none of that name; "0": not unlocked
RequestResult ChangePlayerFrame(const QString& frameId);  // the same
