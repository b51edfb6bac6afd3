// Commands with which a script sets the stage, so that it needn't play for minutes to see one thing:
//   language ja                  the player's
//   spawn Ploom 5 4 0            so many monsters, round a place that is so many m right of and above the hero
//   experience 30    gold 100    as if the hero had gained them
//   learn thunderstorm 5         a skill of the hero or a perk that fires by itself, at that level
//   hurt 50                      the hero
//   clock 12                     seconds that are left of the run
//   heroes 2 3                   fails unless so many are in the run, the others that many m or more from ours
#pragma once

class Driver;

void TeachStaging(Driver& driver);
