import QtQuick
import Kit

Stage {
    z: Theme.order.notice
    byKeys: true
    comesUnasked: true
    Popup {
        title: screen.title; iconName: "gift"
        boxWidth: 640
        open: screen.isOpen
        onClosed: screen.Dismiss()
        BodyText {
            text: screen.notes; room: parent.width; maximumLineCount: 10; font.pixelSize: 24
            color: Theme.shell; anchors.horizontalCenter: parent.horizontalCenter
        }
        buttons: [GameButton { objectName: "later"; kind: "shell"; text: qsTr("Later"); onClicked: screen.Dismiss() },
            GameButton { objectName: "download"; text: qsTr("Download"); onClicked: screen.OpenDownloadPage() }]
    }
}
