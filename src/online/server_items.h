// What answers bring: balances after a write, and things that the server has made. Each route names them in its
// own way.
#pragma once
#include <QJsonObject>

#include "server_balances.h"

ServerBalances::Amounts BalancesIn(const QJsonObject& answer);
bool HasItems(const QJsonObject& answer);
void TakeItems(const QJsonObject& answer);  // those that the player doesn't have yet
