// Makes text from other players safe to show beside the game's own: it can't reverse the letters that follow,
// pile up over other lines, or be an invisible name.
#pragma once
#include <QString>

QString SanitizedLine(const QString& text, int maxLength);        // `maxLength`: characters
QString SanitizedParagraphs(const QString& text, int maxLength);  // keeps line breaks
