import QtQuick
import Kit

// A whole number above 0. What one writes takes the place of what was there.
TextField {
    width: 96; height: Theme.touch
    maximumLength: 7
    validator: IntValidator { bottom: 1 }
    inputMethodHints: Qt.ImhDigitsOnly
    onActiveFocusChanged: if (activeFocus) Qt.callLater(selectAll)
}
