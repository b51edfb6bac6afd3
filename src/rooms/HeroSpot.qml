import QtQuick
import Kit

// In a row of a list: a player's hero, in front of the place where he plays. He sleeps while his player is away.
Item {
    id: root
    property string hero                // a figure
    property string presence            // "online", "playing" or "offline"
    property string place               // a picture; none: nobody knows, or there is no room for it
    readonly property bool sleeps: presence === "offline"
    implicitWidth: 180

    Loader {
        active: root.place !== ""; anchors { fill: parent; leftMargin: 30 }
        sourceComponent: Rectangle {
            color: Theme.ink; radius: 10
            MapPicture { anchors { fill: parent; margins: 3 } asynchronous: true; name: root.place }
        }
    }
    Portrait {
        figure: root.hero + (root.sleeps ? "+closed" : ""); size: 96
        anchors { bottom: parent.bottom; bottomMargin: -4 }
        x: root.place ? 0 : (parent.width - size) / 2
        opacity: root.sleeps ? 0.6 : 1
    }
}
