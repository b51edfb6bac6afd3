// Commands with which a script makes the hero what it needs:
//   attack ManualWithAmmo        how heroes fire who don't say it themselves: Automatic, Manual or this
//   mighty 500                   nothing hurts him any more, and he deals so much more
//   mana 10    shield 40         what he has of them
//   buff 8     debuff 8          of his damage and of his speed, for so many seconds
//   grown                        he gains no more levels, so no cards come between
//   boss RotKing 5               the run ends with this boss, who comes beside him in so many seconds
#pragma once

class Driver;

void TeachHeroStaging(Driver& driver);
