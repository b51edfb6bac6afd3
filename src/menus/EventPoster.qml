import QtQuick
import Kit

// An event that isn't on: where it takes place, and what its first win brings.
Item {
    id: root
    property var map

    Skin { anchors.fill: parent; name: "tile" }
    Rectangle {
        anchors { fill: parent; margins: 14; bottomMargin: 18 }
        color: Theme.ink; radius: 8
        MapPicture { anchors { fill: parent; margins: 3 } name: root.map.picture }
        PosterShade {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 3 }
            height: Math.min(parent.height - 6, words.height + 90)
        }
        Item {
            x: 14; y: 14; width: sign.width + 28; height: 56
            Skin { anchors.fill: parent; name: "hollow" }
            Row {
                id: sign
                anchors.centerIn: parent; spacing: 10
                Icon { name: "hourglass"; size: 36; anchors.verticalCenter: parent.verticalCenter }
                GameText { text: qsTr("No events right now"); anchors.verticalCenter: parent.verticalCenter }
            }
        }
        Column {
            id: words
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 20 }
            spacing: 8
            GameText { text: root.map.name; size: Theme.title; width: Math.min(implicitWidth, parent.width) }
            BodyText { text: root.map.text; width: parent.width; color: Theme.shell; maximumLineCount: 2 }
            Row {
                spacing: 8; opacity: root.map.isCollected ? 0.45 : 1
                Icon { id: gift; name: "gift"; size: 44; anchors.verticalCenter: parent.verticalCenter }
                Repeater {
                    model: root.map.gains
                    ItemTile {
                        enabled: false; width: Math.min(76, (words.width - gift.width) / 5 - 8)
                        picture: modelData.picture; rarity: modelData.rarity; count: modelData.count
                    }
                }
            }
        }
    }
}
