import QtQuick
import Kit

Stage {
    id: stage
    z: Theme.order.pause + 0.5
    byKeys: true
    Popup {
        title: qsTr("Settings"); iconName: "settings"
        boxWidth: stage.narrow ? 760 : 1080
        onClosed: screen.Close()
        Component.onCompleted: open = true
        SettingsRows { width: parent.width; settings: screen }
    }
    // Quick taps on "Keep playing" mustn't change a setting behind "Leave the run?".
    Settling { uncovered: !screen.isCovered; longest: 1200 }
}
