// What the end of a run changes.
#pragma once
#include "defence_account.h"
#include "granting.h"
#include "request_result.h"
#include "session_records.h"

// Books score and gold; a won map opens the next one, and its first reward waits to be claimed. So does that of
// each match that was won; a server gives it a key of its own.
RequestResult CompleteGameSession(const EndGameSessionData& run, ItemSource rewards = ItemSource::Device,
                                  const DefenceCounts& defence = defenceAccount->Counts());
// The letters and chests of a victory. They are the device's own: with a server, `CompleteGameSession` leaves them
// out, since what comes with it counts as booked there.
void GiveForVictory(const EndGameSessionData& run);
