// Qt keeps the glyphs of a face on a sheet, in rows that may be 16384 texels long, and begins another row for each
// glyph that is taller than all before it. With the hundreds of signs of an Asian language that makes a huge sheet
// of nearly empty rows, copied several times over whenever it grows: 30 MB and more. If the first glyph of each
// face is its tallest, they share a row.
#pragma once

class QQmlEngine;
class QQuickWindow;

void KeepGlyphSheetsSmall(QQuickWindow& window, QQmlEngine& engine);
