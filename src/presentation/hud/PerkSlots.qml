import QtQuick
import Kit

// At the lower edge, between the thumbs: weapons, then stats. One above the other where there is little room.
Stage {
    id: stage
    component Shelf: Row {
        property alias perks: all.model
        height: 46
        spacing: 3
        Repeater {
            id: all
            Item {
                width: model.perkIcon !== "" ? 46 : model.isLocked ? 20 : 28
                height: parent.height
                PerkSlot { visible: !model.isLocked; anchors.centerIn: parent; width: model.perkIcon !== "" ? 46 : 28; height: width; iconName: model.perkIcon; level: model.perkLevel; complete: model.isFinished }
                Icon { visible: model.isLocked; anchors.centerIn: parent; name: "lock"; size: 20; opacity: 0.55 }
            }
        }
    }
    Kept {
        readonly property real to: stage.safe.x + stage.safe.width - 416  // where the skills begin
        anchors { bottom: stage.safe.bottom; bottomMargin: -8 }
        x: Math.round(Math.min((parent.width - width) / 2, to - width))
        width: shelves.width; height: shelves.height
        Grid {
            id: shelves
            columns: weapons.width + stats.width + columnSpacing <= stage.safe.width - 616 ? 2 : 1
            columnSpacing: 20; rowSpacing: 6
            Shelf { id: weapons; perks: screen.skillPerkImages }
            Shelf { id: stats; perks: screen.statPerkImages }
        }
    }
}
