import QtQuick
import Kit

HomeRoom {
    id: home
    title: qsTr("Guild"); iconName: "guild"; ground: "hall"
    over: Item { id: layer; anchors.fill: parent }

    GuildPart { anchors.fill: parent; room: home; over: layer; page: screen.page }
    AwaitedAnswer { visible: !screen.page }
}
