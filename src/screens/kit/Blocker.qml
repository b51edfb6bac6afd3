import QtQuick

// Under an overlay: no finger, button or hover reaches what lies below.
Item {
    anchors.fill: parent
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true }
    // Fingers only: one that takes the mouse too can end the program when that is released.
    MultiPointTouchArea { anchors.fill: parent; mouseEnabled: false }
}
