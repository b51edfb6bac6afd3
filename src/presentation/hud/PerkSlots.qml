import QtQuick
import Kit

// At the lower edge, between the thumbs: weapons, then stats, with the places that are still open.
// One above the other where there is no room for both.
HudStage {
    id: stage
    component Shelf: Row {
        id: shelf
        property alias perks: all.model
        property bool isStat
        height: stage.narrow ? 46 : 52
        spacing: 2
        Repeater {
            id: all
            Item {
                id: slot
                visible: !model.isLocked
                width: cell.width; height: shelf.height
                OverlayIconCell {
                    id: cell
                    anchors.bottom: parent.bottom
                    width: picture ? shelf.height : stage.narrow ? 28 : 32
                    picture: model.perkIcon ? "icon/" + model.perkIcon : ""
                    level: model.perkLevel; max: model.isFinished; isStat: shelf.isStat
                }
                HudPunch { item: slot; cue: model.perkLevel }
            }
        }
    }
    Kept {
        id: place
        opacity: screen.isAway ? 0 : 1; visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: Theme.pop } }
        readonly property real from: stage.safe.x + stage.stick - 12      // it is round: they reach below its curve
        readonly property real to: stage.safe.x + stage.safe.width - stage.skillRow - 16
        anchors { bottom: stage.safe.bottom; bottomMargin: -8 }
        x: Math.round(Math.min((parent.width - width) / 2, to - width))
        width: shelves.width; height: shelves.height
        Grid {
            id: shelves
            columns: weapons.width + stats.width + columnSpacing <= place.to - place.from ? 2 : 1
            columnSpacing: 16; rowSpacing: 4
            Shelf { id: weapons; perks: screen.skillPerkImages }
            Shelf { id: stats; perks: screen.statPerkImages; isStat: true }
        }
    }
}
