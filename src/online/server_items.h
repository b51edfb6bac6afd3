// Reads balances and new items from the server's answers. The JSON keys depend on the route.
#pragma once
#include <QJsonObject>

#include "server_balances.h"

ServerBalances::Amounts BalancesIn(const QJsonObject& response);
bool HasItems(const QJsonObject& response);
void AddItemsFrom(const QJsonObject& response);  // adds those that the player doesn't have yet
