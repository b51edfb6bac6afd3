import QtQuick
import Kit

// In place of what a server tells.
LoadingSpinner { anchors.centerIn: parent }
