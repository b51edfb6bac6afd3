// The sounds of a horde. Dozens are hit and fall in a second: only some are heard, and no two at the same pitch.
#pragma once
#include "made_name.h"
#include "vector.h"

namespace MonsterSounds {

void Hit(Vector3 place, bool critical);
void Fall(const SoundName& sound, Vector3 place, float radius);  // the larger, the deeper
void Play(const SoundName& sound, Vector3 place);                // always; nothing for no name

}  // namespace MonsterSounds
