import QtQuick

// Over what has just come to where somebody presses, or means something else now: the second press of a quick pair
// does nothing there.
Blocker {
    id: root
    objectName: "settling"      // keys and scripts ask for it
    property real part          // of that moment
    function restart() { time.restart() }
    anchors.margins: -8         // small buttons are felt a little beside them
    visible: time.running
    // While nothing moves, a Timer would go by the clock on the wall, not by the game's.
    NumberAnimation { id: time; target: root; property: "part"; from: 0; to: 1; duration: 250 }
}
