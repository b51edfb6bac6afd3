import QtQuick
import Kit

// The frame of a room at home: back, what is said, what was won and what the player owns work by themselves.
Room {
    id: root
    property var meltedParts: []    // of which the gains were made
    property Component gainsFacts   // what there is to tell of them besides
    busy: screen.busy
    saying: screen.saying
    onBack: screen.Back()
    over: [
        Loader {
            active: screen.gains.length > 0
            z: 1    // a popup that led to them may still be fading
            anchors.fill: parent
            onActiveChanged: settling.restart()     // what lies below "Great!" may cost something
            sourceComponent: Gains {
                title: screen.gainsTitle; gains: screen.gains; parts: root.meltedParts
                facts: root.gainsFacts
                button: qsTr("Great!")
                onTaken: screen.TakeGains()
            }
        },
        Settling { id: settling; z: 1; Component.onCompleted: restart() }      // two quick presses lead no further
    ]
    Connections {
        target: Purse; enabled: root.visible
        function onWanted(currency, missing) { screen.Want(currency, missing) }
    }
}
