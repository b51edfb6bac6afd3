import QtQuick

// Darkens everything below an overlay.
Rectangle { anchors.fill: parent; color: "#b3140f22" }
