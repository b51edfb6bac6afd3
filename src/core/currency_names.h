// What so much of a currency is called: "Scroll" beside 1, "Scrolls" beside 2.
#pragma once
#include "currency_data.h"

QString NameBeside(int amount, const Currency& currency);
QString NameBeside(int amount, const QString& coinId);
