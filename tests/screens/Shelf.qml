import QtQuick
import Kit

Stage {
    TileGrid {
        objectName: "grid"
        width: 600; height: 300
        model: screen.products
        delegate: ItemTile { objectName: "tile" + modelData.id; width: 116; selected: modelData.id === screen.chosen }
    }
    LongList {
        objectName: "list"
        y: 300; width: 600; height: 300
        model: screen.products
        delegate: ItemTile {
            objectName: "row" + modelData.id; width: 116; height: 40
            selected: modelData.id === screen.chosen
        }
    }
}
