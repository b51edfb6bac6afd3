// Commands with which a script watches over the program, whatever is played:
//   watch                        from now on it is an error if a run stands still and shows no reason for it, goes
//                                on behind what should stop it, or shows two things that exclude each other
//   idle                         fails if the game believes that a finger, the mouse or a stick is held
//   memory                       prints what the heap holds, and how many components there are
#pragma once

class Driver;

void TeachWatchStaging(Driver& driver);
