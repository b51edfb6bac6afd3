import QtQuick
import Kit

// Who may join: a choice of two, and what it means.
Item {
    id: root
    property string policy
    property string hint
    signal chosen(string policy)
    implicitHeight: tabs.height + 6 + note.height
    height: implicitHeight

    GameText {
        id: call; text: qsTr("Who may join")
        width: Math.min(implicitWidth, parent.width - tabs.width - 14)
        anchors.verticalCenter: tabs.verticalCenter
    }
    TabBar {
        id: tabs
        anchors.right: parent.right
        small: true
        tabs: [{ text: qsTr("Everyone") }, { text: qsTr("On request") }]
        current: ["OPEN", "REQUEST"].indexOf(root.policy)
        opacity: root.enabled ? 1 : 0.6
        onChosen: (index) => root.chosen(["OPEN", "REQUEST"][index])
    }
    BodyText {
        id: note; anchors { top: tabs.bottom; topMargin: 6 } width: parent.width; height: 28
        text: root.hint; font.pixelSize: Theme.small; maximumLineCount: 1
        horizontalAlignment: Text.AlignRight
    }
}
