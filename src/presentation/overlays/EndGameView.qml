import QtQuick
import Kit

// The light goes red round a hero who falls; then comes the result.
Item {
    readonly property string ground: result.item?.ground ?? ""
    readonly property bool byKeys: screen.isRevealed
    z: Theme.order.result
    Blocker {}
    Rectangle {
        visible: !screen.isRevealed
        anchors.fill: parent
        color: "#54142f"
        NumberAnimation on opacity { from: 0.15; to: 0.8; duration: 900; easing.type: Easing.InQuart }
    }
    Loader { id: result; anchors.fill: parent; active: screen.isRevealed; sourceComponent: RunResult {} }
}
