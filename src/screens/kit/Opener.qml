import QtQuick

// Builds a sheet or a popup when it is first opened, and keeps it from then on: a room that opens doesn't wait for
// them.
//   Opener { id: sorting; open: screen.isSorting; sourceComponent: Sheet { open: sorting.opened … } }
Loader {
    property bool open: false
    // after it was built, so that it comes in as always
    readonly property bool opened: open && status === Loader.Ready
    anchors.fill: parent
    active: false
    onOpenChanged: if (open) active = true
}
