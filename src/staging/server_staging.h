// A server within the program, for scripts: the player is signed in there, and has neighbours.
#pragma once
#include "stand_in_server.h"

StandInServer& StagedServer();
StandInServer::Account& Settle(const QString& name);
StandInServer::Account& Neighbour();     // a new one
StandInServer::Account& StagedPlayer();  // the player's own
void SignInThere();
