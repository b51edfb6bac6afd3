import QtQuick
import Kit

// A place of the campaign, or the clouds before it. In all windows of one size it is loaded in one size, so that it
// needs to be loaded only once.
Image {
    property string name
    height: width * 320 / 360
    source: "qrc:/art/place/" + name + ".png"
    sourceSize.width: Math.ceil(290 * Theme.density)
}
