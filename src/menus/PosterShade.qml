import QtQuick
import Kit

// At the foot of a large picture, under the words that lie on it.
Rectangle {
    gradient: Gradient {
        GradientStop { position: 0; color: Qt.alpha(Theme.ink, 0) }
        GradientStop { position: 0.35; color: Qt.alpha(Theme.ink, 0.75) }
        GradientStop { position: 1; color: Qt.alpha(Theme.ink, 0.94) }
    }
}
