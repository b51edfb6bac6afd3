import QtQuick
import Kit

GuildPage {
    LongList {
        id: list
        anchors { fill: parent; rightMargin: 14; bottomMargin: -Theme.edge }
        shifts: true
        model: screen.bans
        delegate: GuildMemberEntry {
            width: list.width
            objectName: "ban" + index
            member: modelData
            GameButton {
                visible: screen.canUnban; objectName: "unban" + index; small: true; kind: "slate"
                text: qsTr("Unban")
                onClicked: { list.expectShift(); screen.Unban(modelData.userId) }
            }
        }
        empty: GuildListEmpty {
            listState: screen.state; iconName: "lock"; text: qsTr("Nobody is banned.")
            onAgain: screen.ReloadList()
        }
    }
}
