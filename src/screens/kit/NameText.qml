import QtQuick

// A name or title that may have any length. A long one ends with "…" instead of getting too small to read.
GameText {
    readonly property bool isPreview: true
    minSize: 16
}
