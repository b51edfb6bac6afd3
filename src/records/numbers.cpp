#include "numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace {

template <class T> QString Text(T value, auto... precision) {
  char text[500];  // the longest double has 327 characters
  const char* end = std::to_chars(text, std::end(text), value, std::chars_format::fixed, precision...).ptr;
  return QString::fromLatin1(text, end - text);
}

}  // namespace

int Rounded(double value) {
  if (std::isnan(value)) return 0;
  using Int = std::numeric_limits<int>;
  return int(std::clamp(std::nearbyint(value), double(Int::min()), double(Int::max())));
}

double Rounded(double value, int decimals) {
  const double scale = std::pow(10, decimals);
  return std::nearbyint(value * scale) / scale;
}

QString ShortestText(float value) { return Text(value); }
QString ShortestText(double value) { return Text(value); }
double ToDoubleWithSameText(float value) { return ShortestText(value).toDouble(); }
QString FixedText(double value, int decimals) { return Text(value, decimals); }
