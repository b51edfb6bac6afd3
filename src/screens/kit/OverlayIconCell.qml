import QtQuick

// A perk that the hero holds: blue for a skill, green for a stat, gold at its highest level.
Item {
    id: root
    property string picture
    property int level: 0
    property bool max: false
    property bool isStat: false
    implicitWidth: 56
    implicitHeight: implicitWidth

    Skin { anchors.fill: parent; name: root.max ? "card-legendary" : root.isStat ? "card-uncommon" : "card-rare"; fine: 0.55 }
    Picture { name: root.picture; size: root.width * 0.7; anchors { centerIn: parent; verticalCenterOffset: -1 } }
    GameText { visible: root.level >= 1; text: root.level; size: 20; anchors { right: parent.right; bottom: parent.bottom; rightMargin: 2; bottomMargin: -6 } }
    GameText { visible: root.max; text: qsTr("Max"); size: Theme.small; width: Math.min(implicitWidth, root.width); y: -10; anchors.horizontalCenter: parent.horizontalCenter }
}
