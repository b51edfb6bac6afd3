// Commands for scripts about what the staff does. From then on the player is signed in at a server inside the
// program:
//   staff                        he belongs to it
//   event moth_ball              of this map; it lasts an hour
#pragma once

class Driver;

void TeachStaffStaging(Driver& driver);
