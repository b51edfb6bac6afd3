import QtQuick
import Kit

Item {
    property MenuLayout menu
    LongList {
        width: parent.width - 324; height: 312
        model: [
            { picture: "icon/skull", title: "Cleanup", text: "Fell a hundred rotten ones", reached: 100, target: 100 },
            { picture: "icon/build", title: "Handy", text: "Build five towers", reached: 2, target: 5 },
            { picture: "icon/boss", title: "Giant", text: "Fell three bosses", reached: 3, target: 3, done: true },
            { picture: "icon/egg", title: "Long night", text: "Last for ten minutes", reached: 4, target: 10 }]
        delegate: TaskRow {
            width: ListView.view.width
            picture: modelData.picture; title: modelData.title; text: modelData.text
            reached: modelData.reached; target: modelData.target; done: !!modelData.done
            rewards: [{ picture: "icon/gold", count: "250" }]; claimText: "Claim"
            onClaim: (from) => menu.bar.gain("gold", from)
        }
    }
    LongList {
        anchors.right: parent.right
        width: 280; height: 312
        empty: EmptyState { iconName: "mail"; text: "No mail"; action: "Write one" }
    }
    TileGrid {
        id: grid
        y: 330; width: parent.width - 12; height: parent.height - y
        tile: 96
        model: 300
        delegate: ItemTile {
            width: grid.side; picture: ["icon/fork", "icon/hat", "icon/orb"][index % 3]
            rarity: index * 7 % 5; count: String(index)
        }
    }
}
