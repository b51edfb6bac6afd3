import QtQuick

// Darkens a screen that waits for an answer to what lies over it.
Rectangle { anchors.fill: parent; color: "#b3140f22" }
