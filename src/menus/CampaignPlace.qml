import QtQuick
import Kit

// Image of a map on the campaign map, or of the clouds that cover it. Its resolution depends only on the window,
// so all copies share the loaded image.
Image {
    property string name
    height: width * 320 / 360
    source: "qrc:/art/place/" + name + ".png"
    sourceSize.width: Math.ceil(290 * Theme.density)
}
