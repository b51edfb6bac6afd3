// Commands with which a script lets the bot play, and watches:
//   bot                          he plays this run from now on, and is healed before he falls
//   bot alone                    nobody heals him: he wins or loses like a person. In a base he also builds
//   within 400 lasted 300        fails until the clock has run for so many seconds, and while cards are shown
//   within 60 sees 30            the same, until so many monsters are well inside the picture
//   within 60 sees boss          or the final boss is, from head to foot, and shows his face
//   listen    heard              between these two, sounds are counted; the second prints how often each began,
//                                for how long hits have stopped the game, and how far warnings stood out
#pragma once

class Driver;

void TeachBotStaging(Driver& driver);
