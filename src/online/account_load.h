// Updates the account on this device from the server's response. One that lacks a required field is rejected, and
// changes nothing.
#pragma once
#include <QByteArray>
#include <optional>

#include "account_records.h"

std::optional<InitDto> ParseAccount(const QByteArray& response);
void ApplyAccount(const InitDto& account);

QList<int> BitMaskToList(quint64 bits);           // indices of the bits that are set
int BitIndexOfPassReward(const QString& passId);  // index of the reward's bit in `claimedBits`; -1: none
