import QtQuick
import Kit

Stage {
    id: stage
    ground: "quiet"
    PageHeader { title: "Still"; iconName: "mail"; safe: stage.safe }
    GameButton { anchors.centerIn: parent; text: "Nothing moves" }
}
