import QtQuick
import Kit

Pressable {
    id: root
    property var map
    property bool chosen
    height: 136
    buttonClickAudio: "tab"
    Skin { anchors.fill: parent; name: root.chosen ? "tile-on" : "tile" }
    MapPicture { x: 12; y: 12; width: 190; height: parent.height - 28; name: root.map?.picture ?? "" }
    GameText {
        x: 220; anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -2 }
        text: root.map?.name ?? ""; size: Theme.heading; width: Math.min(implicitWidth, parent.width - x - 16)
    }
}
