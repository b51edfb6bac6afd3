import QtQuick
import Kit

Pressable {
    id: root
    property var map
    property bool chosen
    height: 190
    buttonClickAudio: "tab"
    Skin { anchors.fill: parent; name: root.chosen ? "tile-on" : "tile" }
    Image {
        x: 12; y: 12; width: 300; height: parent.height - 28
        source: root.map?.picture ? "qrc:/art/" + root.map.picture + ".png" : ""
        sourceSize.width: Math.ceil(width * Theme.density); fillMode: Image.PreserveAspectCrop
    }
    GameText {
        x: 336; text: root.map?.name ?? ""; size: Theme.heading
        width: Math.min(implicitWidth, parent.width - x - 20)
        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -2 }
    }
}
