// Commands with which a script watches over the program, whatever is played:
//   watch                        from now on a run that is stuck is an error (stuck_watch.h)
//   idle                         fails if the game believes that a finger, the mouse or a stick is held
//   memory                       prints what the heap holds, how many components there are, and the program itself
#pragma once

class Driver;

void TeachWatchStaging(Driver& driver);
