import QtQuick
import Kit

// Three cards on parchment, framed in the colour of their kind.
Stage {
    z: Theme.order.cards
    Item {
        anchors.fill: parent
        visible: screen.isShown
        Rectangle { anchors.fill: parent; color: "#b8201a45"; MouseArea { anchors.fill: parent } }
        GameText {
            id: title
            anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 56 }
            wrap: true; align: Text.AlignHCenter; size: 44; color: Theme.gold
            text: screen.titleText
        }
        Row {
            anchors { horizontalCenter: parent.horizontalCenter; top: title.bottom; topMargin: 48 }
            spacing: 28
            Repeater {
                model: screen.cards
                Pressable {
                    id: card
                    readonly property color frame: Qt.tint(model.frameColor, "#595a4a6a")
                    objectName: "card" + index
                    visible: model.isShown
                    width: 276; height: 400
                    onClicked: screen.Choose(index)
                    Rectangle { anchors.fill: parent; radius: 26; color: Theme.ink }
                    Rectangle { anchors { fill: parent; margins: 4; bottomMargin: 9 } radius: 22; color: card.frame }
                    Rectangle { anchors { fill: parent; margins: 14; bottomMargin: 19 } radius: 14; color: Theme.shell }
                    Ribbon { anchors.horizontalCenter: parent.horizontalCenter; y: -10; text: model.categoryLabel; color: card.frame }
                    Icon { anchors.horizontalCenter: parent.horizontalCenter; y: 38; size: 132; name: model.iconImage }
                    BodyText {
                        x: 24; y: 184; width: card.width - 48
                        horizontalAlignment: Text.AlignHCenter; textFormat: Text.StyledText
                        font.pixelSize: 28; color: Theme.ink
                        text: model.styledTitle
                    }
                    BodyText { anchors.horizontalCenter: parent.horizontalCenter; y: 276; room: card.width - 52; color: Theme.dusk; text: model.statText }
                }
            }
        }
    }
}
