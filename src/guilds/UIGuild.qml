import QtQuick
import Kit

MenuScreen {
    id: home
    title: qsTr("Guild"); iconName: "guild"; ground: "hall"; page: screen.page?.qmlName ?? ""
    over: Item { id: layer; anchors.fill: parent }

    GuildPart { anchors.fill: parent; menu: home; over: layer; page: screen.page }
    LoadingPlaceholder { visible: !screen.page }
}
