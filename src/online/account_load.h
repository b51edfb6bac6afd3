// Makes the account on this device what the server says it is. An answer that lacks something required changes
// nothing.
#pragma once
#include <QByteArray>
#include <optional>

#include "account_records.h"

std::optional<InitDto> ReadAccount(const QByteArray& answer);
void ApplyAccount(const InitDto& account);

QList<int> BitMaskToList(quint64 bits);      // the places of those that are set
int BitOfPassReward(const QString& passId);  // -1: it has none
