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
        readonly property real from: stage.safe.x + 210
        readonly property real to: stage.safe.x + stage.safe.width - 350
        anchors { bottom: stage.safe.bottom; bottomMargin: -8 }
        x: Math.round(Math.max(from, Math.min((parent.width - width) / 2, to - width)))
        width: shelves.width; height: shelves.height
        Grid {
            id: shelves
            columns: weapons.width + stats.width + columnSpacing <= stage.safe.width - 560 ? 2 : 1
            columnSpacing: 20; rowSpacing: 6
            Shelf { id: weapons; perks: screen.skillPerkImages }
            Shelf { id: stats; perks: screen.statPerkImages }
        }
    }
}
