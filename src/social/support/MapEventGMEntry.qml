import QtQuick
import Kit

Pressable {
    id: root
    property var map
    property bool chosen
    property bool brief: false      // the name alone
    height: 136
    buttonClickAudio: "tab"
    Skin { anchors.fill: parent; name: root.chosen ? "tile-on" : "tile" }
    MapPicture { x: 12; y: 12; width: 190; height: parent.height - 28; name: root.map?.picture ?? "" }
    Column {
        anchors {
            left: parent.left; leftMargin: 220; right: parent.right; rightMargin: 16
            verticalCenter: parent.verticalCenter; verticalCenterOffset: -2
        }
        spacing: 2
        GameText { text: root.map?.name ?? ""; size: Theme.heading; width: Math.min(implicitWidth, parent.width) }
        LineText {
            visible: !root.brief && text !== ""
            text: root.map?.description ?? ""; width: parent.width; wrap: true; mostLines: 3
        }
    }
}
