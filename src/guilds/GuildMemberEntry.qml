import QtQuick
import Kit

// One person in a list of the guild. What can be done with him stands at the right.
Item {
    id: root
    property var who                // a `GuildMemberEntry`
    property bool selected: false
    default property alias deeds: slot.data
    readonly property bool ranked: (who?.place ?? 0) > 0
    readonly property bool tight: width < 700
    implicitHeight: 80

    Skin { anchors.fill: parent; name: root.selected || root.who?.isOwn ? "tile-on" : "tile" }
    Loader {
        id: place
        active: root.ranked; x: 8; width: active ? 52 : 0; height: parent.height - 8
        sourceComponent: Item {
            readonly property int number: root.who?.place ?? 0
            Icon { visible: parent.number < 4; name: "crown"; size: 44; anchors.centerIn: parent; opacity: 1.15 - parent.number * 0.15 }
            GameText { anchors.centerIn: parent; text: parent.number; size: parent.number < 4 ? 20 : 26 }
        }
    }
    Face { id: face; anchors { left: place.right; leftMargin: 6; verticalCenter: parent.verticalCenter; verticalCenterOffset: -3 } width: 62; height: 62; icon: root.who?.icon || "icon/egg"; frame: root.who?.frame ?? "" }
    Column {
        anchors { left: face.right; leftMargin: 12; right: points.left; rightMargin: 12; verticalCenter: parent.verticalCenter; verticalCenterOffset: -3 }
        spacing: 2
        Row {
            width: parent.width; spacing: 8
            GameText { id: name; text: root.who?.name ?? ""; size: Theme.label; width: Math.min(implicitWidth, parent.width - (role.active ? role.width + 8 : 0)); anchors.verticalCenter: parent.verticalCenter }
            Loader { id: role; active: (root.who?.rank ?? -1) >= 0; visible: active; anchors.verticalCenter: parent.verticalCenter
                sourceComponent: RoleMark { rank: root.who?.rank ?? 2; text: root.who?.role ?? "" } }
        }
        Row {
            width: parent.width; spacing: 7
            Rectangle { id: light; visible: root.ranked; width: 12; height: 12; radius: 6; anchors.verticalCenter: parent.verticalCenter
                color: ({ online: Theme.leaf, playing: Theme.sky })[root.who?.presence] ?? Theme.muted; opacity: root.who?.presence === "offline" ? 0.5 : 1 }
            BodyText { text: root.who?.line ?? ""; width: parent.width - (light.visible ? 19 : 0); font.pixelSize: Theme.small; maximumLineCount: root.ranked ? 1 : 2
                color: root.ranked && root.who?.presence === "playing" ? Theme.sky : Theme.muted }
        }
    }
    Loader {
        id: points
        active: root.ranked
        anchors { right: slot.left; rightMargin: slot.width > 0 ? 12 : 4; verticalCenter: parent.verticalCenter; verticalCenterOffset: -3 }
        sourceComponent: Row { spacing: 6
            Picture { name: "icon/guild-points"; size: 34; anchors.verticalCenter: parent.verticalCenter }
            GameText { text: root.who?.points ?? ""; size: Theme.label; color: Theme.gold; anchors.verticalCenter: parent.verticalCenter } }
    }
    Row { id: slot; spacing: 10; anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter; verticalCenterOffset: -3 } }
    Settling {}
}
