import QtQuick

// The frame of a card, by its name in art/pictures/skins.mjs, and the light on it.
Skin {
    Image {
        x: 10; y: 10; width: parent.width - 20; height: parent.height * 0.62
        source: "qrc:/art/skin/light.png"; opacity: 0.42
    }
}
