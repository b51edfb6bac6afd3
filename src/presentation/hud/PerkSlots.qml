import QtQuick
import Kit

// At the lower edge, between the thumbs: weapons, then stats, each with a dot for every place that is still open.
// One above the other once they have outgrown their room.
Stage {
    id: stage
    component Shelf: Row {
        id: shelf
        property alias perks: all.model
        property color tint
        height: stage.narrow ? 40 : 46
        spacing: 2
        Repeater {
            id: all
            Item {
                readonly property bool isLearnt: model.perkIcon !== ""
                visible: !model.isLocked
                width: isLearnt ? height : 14; height: shelf.height
                PerkSlot { visible: parent.isLearnt; anchors.fill: parent; iconName: model.perkIcon; level: model.perkLevel; complete: model.isFinished }
                Rectangle { visible: !parent.isLearnt; anchors.centerIn: parent; width: 12; height: 12; radius: 6; color: shelf.tint; border { width: 2; color: Theme.ink } }
            }
        }
    }
    Kept {
        id: place
        readonly property real from: stage.safe.x + 156                   // where the stick ends
        readonly property real to: stage.safe.x + stage.safe.width - 416  // where the skills begin
        anchors { bottom: stage.safe.bottom; bottomMargin: -8 }
        x: Math.round(Math.min((parent.width - width) / 2, to - width))
        width: shelves.width; height: shelves.height
        Grid {
            id: shelves
            columns: weapons.width + stats.width + columnSpacing <= place.to - place.from ? 2 : 1
            columnSpacing: 16; rowSpacing: 4
            Shelf { id: weapons; perks: screen.skillPerkImages; tint: Theme.sky }
            Shelf { id: stats; perks: screen.statPerkImages; tint: Theme.leaf }
        }
    }
}
