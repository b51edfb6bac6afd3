// Messages to the player about failed logins.
#pragma once
#include <QStringList>

QString TextForRefusal(const QString& reason);       // `reason` can also be the message of an exception
bool IsConnectionProblem(const QString& reason);     // not a refusal: trying again may help
QStringList FieldsToCorrect(const QString& reason);  // "email", "password", "confirmation"
