// List of all menus that `MenuNavigator` can open, each with the count on its badge.
#pragma once
#include "menu_navigator.h"

struct HubMenu {
  QString name;
  MenuNavigator::MenuOpener open;
  // Number of rewards, requests or mails that wait for the player. Empty: no badge.
  std::function<int()> badgeCount = {};
  bool needsServer = false, isForAdministrators = false;
};

const QList<HubMenu>& HubMenus();
