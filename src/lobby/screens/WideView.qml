import QtQuick
import Kit

// The picture of a map or a match in a frame that is wider than it. What happens there stands in its lower half: more
// sky is left out than ground.
Item {
    id: root
    property string picture
    clip: true
    Image {
        width: parent.width; height: width * implicitHeight / Math.max(1, implicitWidth)
        y: (parent.height - height) * 0.7
        source: root.picture ? "qrc:/art/" + root.picture + ".png" : ""
        sourceSize.width: Math.ceil(width * Theme.density)
    }
}
