import QtQuick
import Kit

GuildPage {
    id: page
    readonly property var guild: screen.card

    Panel {
        id: card
        width: page.room.narrow ? 300 : 360
        height: parent.height
        GameText { text: page.guild.name; width: Math.min(implicitWidth, parent.width) }
    }
    Item {
        anchors { left: card.right; leftMargin: 26; right: parent.right; top: parent.top; bottom: parent.bottom }
        TabBar { id: tabs; room: parent.width; small: true; tabs: screen.tabs; current: screen.tab; onChosen: (index) => screen.ShowTab(index) }
        GuildPart { anchors { fill: parent; topMargin: tabs.height + 10 } room: page.room; over: page.over; page: screen.page }
    }
}
