import QtQuick
import Kit

// Every control of the kit, with its states, on a few pages.
Room {
    id: room
    property int page: 0
    property string opens                   // what covers the page: "sheet", "popup", "gains"
    readonly property var pages: ["Buttons", "Fight", "Things", "Lists", "Figures", "Moments"]
    title: "Kit"; iconName: "settings"
    currencies: ["key", "gold", "diamond"]
    Component.onCompleted: Wallet.amounts = { key: 7, gold: 2400, diamond: 34 }

    TabBar {
        id: tabs; small: true; tabs: room.pages.map((name) => ({ text: name })); current: room.page
        onChosen: (index) => room.page = index
    }
    Loader {
        anchors { fill: parent; topMargin: 62 }
        source: "Gallery" + room.pages[room.page] + ".qml"
        onLoaded: item.room = room
    }
    over: [
        Sheet {
            title: "Friends"; iconName: "friends"; side: room.safe.side
            open: room.opens === "sheet"; onClosed: room.opens = ""
            EmptyState { iconName: "friends"; text: "Nobody is here yet"; action: "Search" }
        },
        Popup {
            title: "Leave the guild?"; iconName: "info"; text: "You can come back tomorrow at the earliest."
            open: room.opens === "popup"; onClosed: room.opens = ""
            buttons: [ GameButton { text: "Stay"; kind: "shell"; onClicked: room.opens = "" },
                GameButton { text: "Leave"; kind: "coral"; onClicked: room.opens = "" } ]
        },
        Loader {
            anchors.fill: parent
            active: room.opens === "gains"
            sourceComponent: Gains {
                title: "Yours!"; chest: "Chest"; name: "Core chest"; button: "Great!"
                gains: [{ picture: "icon/gold", amount: 500, name: "Eggs of gold", rarity: 1 },
                    { picture: "icon/scythe", amount: 1, name: "Harvest scythe", rarity: 2 },
                    { picture: "icon/orb", amount: 3, name: "Orb of storms", rarity: 4 }]
                onTaken: room.opens = ""
            }
        }
    ]
}
