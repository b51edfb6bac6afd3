// What a player sees in the window, by its texts and names.
#pragma once
#include <QQuickItem>
#include <QVariant>

#include "game_window.h"

// As a picture would, without painting one.
void PutInPlace(GameWindow& window);

// The frontmost first.
std::vector<QQuickItem*> VisibleItems(const GameWindow& window);
QString TextOf(const QQuickItem& item);

bool IsSeen(const GameWindow& window, const QString& text);  // also as a part of a longer one

// By its name, its whole text, or else a part of its text. None if nothing like it can be seen.
QQuickItem* FindControl(const GameWindow& window, const QString& textOrName);

// "gold.text", or a value of an open screen: "Mailbox.unread".
QVariant ReadValue(const GameWindow& window, Game& game, const QString& path);

// Controls, screens, clocks and objects, as JSON.
QByteArray DescribeState(const GameWindow& window, Game& game);
