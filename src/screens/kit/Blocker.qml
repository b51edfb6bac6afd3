import QtQuick

// Under an overlay: no finger, button or hover reaches what lies below.
MultiPointTouchArea {
    anchors.fill: parent
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true }
}
