import QtQuick
import Kit

GuildPage {
    LongList {
        id: list
        anchors { fill: parent; rightMargin: 14; bottomMargin: -Theme.edge }
        shifts: true
        model: screen.quests
        delegate: GuildQuestEntry {
            width: list.width; objectName: "quest" + (modelData?.id ?? ""); quest: modelData
            onClaim: screen.Claim(modelData.id)
        }
        empty: GuildListEmpty {
            listState: screen.state; iconName: "quests"; text: qsTr("No guild quests right now.")
            onAgain: screen.ReloadList()
        }
    }
}
