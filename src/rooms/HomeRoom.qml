import QtQuick
import Kit

// The frame of a room at home: back, what is said, and what the player owns work by themselves.
Room {
    id: root
    busy: screen.busy
    saying: screen.saying
    onBack: screen.Back()
    Connections { target: Purse; enabled: root.visible; function onWanted(currency, missing) { screen.Want(currency, missing) } }
}
