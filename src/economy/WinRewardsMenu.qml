import QtQuick
import Kit

Gains {
    id: moment
    byKeys: true
    title: qsTr("Yours!")
    source: screen.sources
    gains: screen.prizes
    button: qsTr("Claim")
    onTaken: screen.ClaimRewards()

    RoundButton {
        objectName: "later"; visible: screen.hasFailed; iconName: "close"; kind: "slate"
        anchors { right: moment.safe.right; top: moment.safe.top }
        onClicked: screen.Back()
    }
    Toast {
        toast: screen.toast
        anchors { horizontalCenter: parent.horizontalCenter; bottom: moment.safe.bottom; bottomMargin: 96 }
    }
    Busy { running: screen.busy }
}
