import QtQuick

// play() makes an item grow for a moment, to draw attention to it.
SequentialAnimation {
    id: root
    property Item item
    property real amount: 0.1
    property int time: 220
    function play() { if (!Theme.still) restart() }

    NumberAnimation {
        target: root.item; property: "scale"; from: 1; to: 1 + root.amount; duration: root.time / 2
        easing.type: Easing.OutQuad
    }
    NumberAnimation { target: root.item; property: "scale"; to: 1; duration: root.time / 2; easing.type: Easing.InQuad }
}
