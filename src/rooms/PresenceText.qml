import QtQuick
import Kit

// What is told of a player, in the colour of whether he is there.
LineText {
    property string presence            // "online", "playing" or "offline"
    color: ({ online: Theme.leaf, playing: Theme.sky })[presence] ?? Theme.muted
}
