// Commands for what administrators do. Both sign the player in to a simulated server inside the program:
//   admin            makes the player an administrator
//   event moth_ball  starts the event of this map, for an hour
#pragma once

class ScriptDriver;

void RegisterAdminCommands(ScriptDriver& driver);
