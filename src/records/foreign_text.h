// What others have written, as it may stand among our own words: nothing in it turns the direction of what
// follows, piles up over other lines, or leaves a name that nobody sees.
#pragma once
#include <QString>

QString OneLine(const QString& text, int longest);     // letters
QString Paragraphs(const QString& text, int longest);  // its lines stay
