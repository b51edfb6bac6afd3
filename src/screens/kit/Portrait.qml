import QtQuick

// A hero or a monster of the game itself, by the name of its figure. Each size and figure is drawn anew, which takes a
// moment: until then one sees the picture before.
Item {
    id: root
    property string figure
    property real size: 96
    readonly property bool ready: drawn.status === Image.Ready
    signal arrived()                        // one who wasn't seen before
    width: size; height: size

    Image { id: before; anchors.fill: parent; visible: root.figure !== "" && drawn.status === Image.Loading }
    Image {
        id: drawn
        property string shown
        readonly property int fine: Math.ceil(root.size * Theme.density)
        anchors.fill: parent
        source: root.figure && fine > 0 ? "image://figures/" + root.figure : ""
        sourceSize: Qt.size(fine, fine)
        onStatusChanged: {
            if (status !== Image.Ready) return
            before.source = ""              // else it would be drawn once more, in the new size
            before.sourceSize = sourceSize
            before.source = source
            if (shown === root.figure) return
            shown = root.figure
            root.arrived()
        }
    }
}
