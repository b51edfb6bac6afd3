import QtQuick
import Kit

// Controls of the kit, with their states, on a few pages.
MenuLayout {
    id: menu
    property int page: 0
    property string opens                   // what covers the page: "sheet", "popup", "gains"
    readonly property var pages: ["Buttons", "Fight", "Items", "Lists", "Figures", "Moments"]
    title: "Kit"; iconName: "settings"
    currencies: ["key", "gold", "diamond"]
    Component.onCompleted: Wallet.amounts = { key: 7, gold: 2400, diamond: 34 }

    TabBar {
        id: tabs; small: true; tabs: menu.pages.map((name) => ({ text: name })); current: menu.page
        onChosen: (index) => menu.page = index
    }
    Loader {
        anchors { fill: parent; topMargin: 62 }
        source: "Gallery" + menu.pages[menu.page] + ".qml"
        onLoaded: item.menu = menu
    }
    over: [
        Sheet {
            title: "Friends"; iconName: "friends"; side: menu.safe.side
            open: menu.opens === "sheet"; onClosed: menu.opens = ""
            EmptyState { iconName: "friends"; text: "Nobody is here yet"; action: "Search" }
        },
        Popup {
            title: "Leave the guild?"; iconName: "info"; text: "You can come back tomorrow at the earliest."
            open: menu.opens === "popup"; onClosed: menu.opens = ""
            buttons: [ GameButton { text: "Stay"; kind: "shell"; onClicked: menu.opens = "" },
                GameButton { text: "Leave"; kind: "coral"; onClicked: menu.opens = "" } ]
        },
        Loader {
            anchors.fill: parent
            active: menu.opens === "gains"
            sourceComponent: Gains {
                title: "Yours!"; chest: "Chest"; name: "Core chest"; button: "Great!"
                gains: [{ picture: "icon/gold", amount: 500, name: "Eggs of gold", rarity: 1 },
                    { picture: "icon/scythe", amount: 1, name: "Harvest scythe", rarity: 2 },
                    { picture: "icon/orb", amount: 3, name: "Orb of storms", rarity: 4 }]
                onTaken: menu.opens = ""
            }
        }
    ]
}
