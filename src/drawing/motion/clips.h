// All clips of the game. Their names are what data calls them by.
#pragma once
#include "clip.h"

namespace clips {

// clips_walk.cpp
extern const Clip idle, idleProud, idleSneaky;
extern const std::array<Clip, 8> run;  // forward, then on to the right: the way it moves, not the way it looks
extern const Clip dash;

// clips_fight.cpp. "Fire" marks the moment in which a blow lands or a shot leaves.
extern const Clip slash, chop, stab, whirl, shoot, toss, cast, summon, smash, bite, headbutt, spit;

// clips_skills.cpp: what monsters do besides. `rush` is a charge that paws the ground first.
extern const Clip charge, rush, trundle, stomp, roar, plant, kick;

// clips_fate.cpp
extern const Clip flinch, dizzy;
extern const Clip topple, flatten, blownAway, spinOut;  // deaths
extern const Clip hatch;                                // how one appears
extern const Clip cheer, talk, backflip, showOff;

// clips_things.cpp: what stands and still lives.
extern const Clip open;               // a chest
extern const Clip work, recoil;       // a machine; a tower that has shot
extern const Clip sway, grind, roam;  // plants; a windmill; butterflies and ducks

std::span<const Clip* const> All();
const Clip* Find(std::string_view name);  // none: nothing is called so

}  // namespace clips
