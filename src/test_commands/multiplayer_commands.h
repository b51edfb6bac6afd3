// Commands for multiplayer sessions:
//   simulated-players 2  adds 2 simulated players to the session, who are only seen in its lobby room
//   watch-standstill     measures from now on how long all monsters and bots stand still, as without a master
//   max-standstill 4     fails if they stood still for more than 4 s of real time
//   begun                fails before the countdown of a match is over
//   played 120           makes the match seem 120 s longer to this player's game; fails before it begins
//   print-result         prints what has to be the same for all players
//   suspend 5            suspends the program for 5 s, like a device that sleeps
//   kill-program         kills the program, so that it can't say goodbye to the others
#pragma once

class ScriptDriver;

void RegisterMultiplayerCommands(ScriptDriver& driver);
