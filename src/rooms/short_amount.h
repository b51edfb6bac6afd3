// Large numbers in little room. Three places cut them in their own ways:
//            999    1,500   9,999    12,345   123,456   12,300,000
//   Map      999    1.5K    10K      12.3K    123K      12.3M
//   Tile     999    1,500   9,999    12.3K    123.5K    12.3M
//   Letter   999    1.5K    10K      12K      123K      12M
#pragma once
#include <QString>

enum class AmountStyle { Map, Tile, Letter };

QString ShortAmount(int amount, AmountStyle style = AmountStyle::Tile);
QString FullAmount(qint64 amount);  // 1,234,567

// How long it takes, or how long ago it was: <1m, 59m, 2h 5m, 3d, 3d 4h.
QString ShortDuration(double seconds);
