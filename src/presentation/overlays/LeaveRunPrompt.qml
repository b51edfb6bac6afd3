import QtQuick
import Kit

Stage {
    z: Theme.order.notice
    byKeys: true
    comesUnasked: true
    Popup {
        title: screen.isMatch ? qsTr("Leave the match?") : qsTr("Leave the run?"); iconName: "skull"
        open: true
        onClosed: screen.Close()
        buttons: [GameButton {
                objectName: "leaveRun"; kind: "coral"; text: qsTr("Leave")
                onClicked: Window.window.close()
            },
            GameButton {
                objectName: "stay"; iconName: "play"; text: qsTr("Keep playing"); buttonClickAudio: "button-back"
                onClicked: screen.Close()
            }]
    }
}
