// What a server says when it lets nobody in, in the player's words.
#pragma once
#include <QStringList>

QString TextForRefusal(const QString& reason);    // or for the message of an error
bool IsOutOfReach(const QString& reason);         // nobody has refused anything: he can try again
QStringList FieldsToMend(const QString& reason);  // "email", "password", "confirmation"
