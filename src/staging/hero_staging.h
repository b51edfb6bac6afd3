// Commands with which a script makes the hero what it needs:
//   attack ManualWithAmmo        how heroes fire who don't say it themselves: Automatic, Manual or this
//   mighty 500                   nothing hurts him any more, and he deals so much more
//   mana 10                      that he has now
//   grown                        he gains no more levels, so no cards come between
//   learn thunderstorm 5         a skill of his or a perk, at that level
//   experience 30                as if he had gained it
//   levels 2                     the experience for just so many more
//   offer warm_nest beehive      these cards, by the names of perks and skills in the data
//   panel                        from now on cards come on the card panel, as where a run says `hasCardPanel`
//   hurt 50                      as by a blow
//   fall                         he does, whatever protects him
//   place -14 5                  in m from the middle of the map
#pragma once

class Driver;

void TeachHeroStaging(Driver& driver);
