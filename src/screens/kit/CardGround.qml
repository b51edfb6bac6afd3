import QtQuick

// Background of a card: the image `name` from art/pictures/skins.mjs, and a highlight on it.
Skin {
    Image {
        x: 10; y: 10; width: parent.width - 20; height: parent.height * 0.62
        source: "qrc:/art/skin/light.png"; opacity: 0.42
    }
}
