// Commands for scripts about guilds. From then on the player is signed in at a server inside the program:
//   guild Leader 12       he leads one with twelve members; also Officer, Member
//   guilds 8              he is in none, but there are eight, and two of them want him
#pragma once

class Driver;

void TeachGuildStaging(Driver& driver);
