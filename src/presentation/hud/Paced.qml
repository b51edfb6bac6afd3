import QtQuick

// A figure as fast as one can read it: `shown` follows `value` at once, but at most six times a second. Writing
// outlined type in every frame of a fight would cost more than all the rest of the screen.
Timer {
    property var value
    property var shown: value
    interval: 160
    function follow() {
        if (running || shown === value) return
        shown = value
        start()
    }
    onValueChanged: follow()
    onRunningChanged: if (!running) Qt.callLater(follow)
    Component.onCompleted: shown = value  // ends the binding
}
