import QtQuick
import Kit

GuildPage {
    id: page
    LongList {
        id: list
        anchors.fill: parent
        model: screen.names
        delegate: ListRow { width: list.width; title: modelData }
        empty: EmptyState { iconName: "guild" }
    }
}
