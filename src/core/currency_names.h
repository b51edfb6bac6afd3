// What so much of a currency is called: "Scroll" beside 1, "Scrolls" beside 2. Where 1 changes the word, the design has
// it among the translations, as "1 en".
#pragma once
#include "currency_data.h"

QString NameBeside(int amount, const Currency& currency);
QString NameBeside(int amount, const QString& coinId);
