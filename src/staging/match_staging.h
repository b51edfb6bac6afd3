// Commands that play a match against others and lead it on. It is a real one, alone with bots:
//   match trio 5            with so many of them, until it has begun
//   rival Anna knight       one more bot, as this hero
//   scores 12 9             of the teams
//   knockout me Anna        the first brings the second down
//   decide 0                that team has won; -1: nobody has
#pragma once

class Driver;

void TeachMatchStaging(Driver& driver);
