import QtQuick
import Kit

GuildPage {
    LongList {
        id: list
        anchors { fill: parent; rightMargin: 14; bottomMargin: -Theme.edge }
        shifts: true
        model: screen.requests
        delegate: GuildRequest {
            width: list.width
            objectName: "request" + index
            member: modelData
            onAccepted: { list.expectShift(); screen.Accept(modelData.requestId) }
            onRejected: { list.expectShift(); screen.Reject(modelData.requestId) }
        }
        empty: GuildListEmpty {
            listState: screen.state; iconName: "mail"; text: qsTr("Nobody wants to join right now.")
            missing: qsTr("Join requests are unavailable."); onAgain: screen.ReloadList()
        }
    }
}
