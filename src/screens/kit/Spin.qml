import QtQuick

// Put into an item: it turns clockwise as long as it can be seen.
NumberAnimation {
    property Item item
    property real secondsPerTurn: 30
    target: item; property: "rotation"
    from: 0; to: 360
    duration: secondsPerTurn * 1000
    loops: Animation.Infinite
    running: item.visible && !Theme.still
}
