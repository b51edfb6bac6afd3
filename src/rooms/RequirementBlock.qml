import QtQuick
import Kit

// One way to the next step: how much of what it takes is there, and the button that takes it.
Item {
    id: root
    property string picture             // of what is needed: "icon/level", "figures/Knight+piece"
    property int have
    property int need
    property int price: -1              // gold; -1: it costs no money
    property string text                // what the button says in place of a price
    readonly property bool isEnough: have >= need
    property alias button: act
    signal taken
    implicitHeight: 56

    Picture { id: what; name: root.picture; size: 44; anchors.verticalCenter: parent.verticalCenter }
    ProgressBar {
        id: bar
        anchors { left: what.right; leftMargin: 4; right: act.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
        height: 34; trail: false
        value: root.need ? Math.min(1, root.have / root.need) : 0; color: root.isEnough ? Theme.leaf : Theme.sky
        GameText { text: Theme.thousands(root.have) + "/" + Theme.thousands(root.need); size: 22; width: Math.min(implicitWidth, parent.width - 14); anchors.centerIn: parent }
    }
    PriceButton {
        id: act
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        small: true; width: Math.min(root.width * 0.44, Math.max(116, implicitWidth))
        enabled: root.isEnough
        text: root.text; currency: root.price < 0 ? "" : "gold"; price: root.price
        onBuy: root.taken()
    }
}
