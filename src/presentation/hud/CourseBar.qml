import QtQuick
import Kit

// The objective without words: a way that fills, and at its end what waits there.
ProgressBar {
    id: root
    property string goal
    color: Theme.gold; trail: false; eased: false
    Icon {
        visible: root.goal !== ""; name: root.goal; size: root.height * 2.2
        anchors { horizontalCenter: parent.right; verticalCenter: parent.verticalCenter }
    }
}
