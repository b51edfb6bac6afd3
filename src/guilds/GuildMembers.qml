import QtQuick
import Kit

GuildPage {
    id: page
    LongList {
        id: list
        anchors { fill: parent; rightMargin: 14; bottomMargin: -Theme.edge }
        shifts: true
        model: screen.members
        delegate: GuildMemberEntry {
            width: list.width
            objectName: "member" + index
            who: modelData; selected: !!screen.sheet?.isOpen && screen.sheet.member.userId === modelData?.userId
            RoundButton {
                visible: !!modelData?.hasSettings; objectName: "manage " + modelData?.name
                iconName: "settings"; kind: "slate"
                onClicked: screen.OpenSettings(modelData.userId)
            }
        }
    }
    GuildPart { parent: page.over; anchors.fill: parent; room: page.room; over: page.over; page: screen.sheet }
}
