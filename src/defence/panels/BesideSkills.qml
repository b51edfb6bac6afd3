import QtQuick
import Kit

// A stage on which something stands left of the hero's skills.
Stage {
    readonly property int skills: screen.usesKeys ? 400 : low ? 264 : 312   // their width
}
