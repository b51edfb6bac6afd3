import QtQuick
import Kit

HomeRoom {
    id: room
    title: "Support"; iconName: "support"; ground: "post"
    currencies: []

    TabBar {
        id: tabs
        visible: screen.isStaff
        room: parent.width
        small: true
        tabs: [{ text: "Gifts", icon: "gift" }, { text: "Players", icon: "search" }, { text: "Events", icon: "map" },
            { text: "Message", icon: "megaphone" }]
        current: screen.tab
        onChosen: (index) => screen.ShowTab(index)
    }
    // What is written on a page stays there while one looks at another.
    component Page: Loader {
        property bool shown
        property bool wasShown
        anchors { left: parent.left; right: parent.right; top: tabs.bottom; topMargin: 14; bottom: parent.bottom }
        onShownChanged: wasShown = wasShown || shown
        visible: shown
        active: wasShown
    }
    Page { shown: screen.isStaff && screen.tab === 0; sourceComponent: SupportGifts { narrow: room.narrow } }
    Page { shown: screen.isStaff && screen.tab === 1 && !screen.writesToPlayer; sourceComponent: SupportPlayer {} }
    Page {
        shown: screen.isStaff && screen.tab === 1 && screen.writesToPlayer
        sourceComponent: SupportGifts { narrow: room.narrow; to: screen.player.name }
    }
    Page { shown: screen.isStaff && screen.tab === 2; sourceComponent: SupportEvents {} }
    Page { shown: screen.isStaff && screen.tab === 3; sourceComponent: SupportMessage {} }
}
