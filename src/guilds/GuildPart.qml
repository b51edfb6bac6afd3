import QtQuick

// Where a page of the guild's room is seen, drawn by the QML of its class.
Loader {
    property QtObject page      // typed: else it would be drawn anew with every change
    property Item room
    property Item over
    onPageChanged: page ? setSource(page.look + ".qml", { screen: page, room: room, over: over }) : setSource("")
}
