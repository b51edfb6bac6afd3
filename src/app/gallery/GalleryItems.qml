import QtQuick
import Kit

Item {
    property MenuLayout menu
    Column {
        id: left
        width: 352; spacing: 12
        Grid {
            columns: 3; spacing: 14
            ItemTile { width: 108; picture: "icon/fork"; level: 3; equipped: true }
            ItemTile { width: 108; picture: "icon/boots"; rarity: 1; count: "2/3"; lacks: true }
            ItemTile { width: 108; picture: "icon/scythe"; rarity: 2; selected: true; fresh: true }
            ItemTile { width: 108; picture: "icon/orb"; rarity: 3; done: true }
            ItemTile { width: 108; picture: "icon/gold"; rarity: 4; count: "500"; selected: true }
            ItemTile { width: 108; hint: "icon/boots" }
        }
        Row { spacing: 12
            OfferCard {
                width: 169; height: 226; picture: "icon/helmet"; name: "Old helmet"; rarity: 1
                tag: "Uncommon"; chips: [{ icon: "heart", text: "+4" }, { icon: "shield", text: "+1" }]; repeats: true
                currency: "gold"; price: 3200; ribbon: "-30%"
            }
            OfferCard {
                width: 169; height: 226; picture: "icon/shield"; name: "Shield"; rarity: 4; owned: true
                ownedText: "Owned"
            }
        }
    }
    ItemCard {
        id: card
        anchors.right: parent.right
        width: Math.min(440, parent.width - left.width - 24); height: parent.height
        name: "Harvest scythe"; picture: "icon/scythe"; rarity: 2; rank: "Rare"; level: 3
        text: "Cuts wheat and rotten plans."
        stats: [{ icon: "attack", name: "Damage", value: "+17", gain: "+2" },
            { icon: "critical", name: "Critical rate", value: "+5%" }]
        buttons: PriceButton {
            width: parent.width; text: "Upgrade"; currency: "gold"; price: 1200
            onBuy: card.cheer()
        }
    }
}
