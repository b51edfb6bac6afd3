import QtQuick
import Kit

// Put into a row of a list that changes by itself: right after the row has moved it takes no press, which was meant
// for the one that stood there. A press that has begun still counts.
Blocker {
    id: root
    z: 1
    visible: pause.running
    Connections { target: root.parent; function onYChanged() { pause.restart() } }
    Timer { id: pause; interval: 300 }
}
