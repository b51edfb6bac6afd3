// How numbers are rounded: to the nearest, a half to the even neighbour.
#pragma once
#include <QString>

int Rounded(double value);  // the nearest int; 0 for what is no number
double Rounded(double value, int decimals);

// The shortest decimals that read back as the same number: 0.1, not 0.10000000149.
QString ShortestText(float value);
QString ShortestText(double value);

// The double that looks the same: 0.1 for the float 0.1.
double AsWritten(float value);
inline double AsWritten(double value) { return value; }

QString FixedText(double value, int decimals);
