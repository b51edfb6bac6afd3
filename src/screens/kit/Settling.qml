import QtQuick

// Over what has just come to where somebody presses, or means something else now: the second press of a quick pair
// does nothing there.
Blocker {
    objectName: "settling"      // keys and scripts ask for it
    function restart() { time.restart() }
    visible: time.running
    Timer { id: time; interval: 250 }
}
