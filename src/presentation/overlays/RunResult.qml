import QtQuick
import Kit

// How the run ended, or whether its hero gets up again.
Stage {
    id: stage
    ground: screen.won ? "burst" : "quiet"
    Banner { id: title; text: screen.won ? "DAWN!" : "CRACKED!"; kind: screen.won ? "gold" : "coral"; anchors.horizontalCenter: parent.horizontalCenter; y: 50 }
    GameText { id: line; anchors { horizontalCenter: parent.horizontalCenter; top: title.bottom; topMargin: -4 } size: Theme.heading
        text: screen.won ? "The farm has seen the night through" : screen.canRevive ? "There is one more egg in you" : "The rotten ones have the farm, for today" }
    Image { visible: screen.won && !stage.narrow; anchors.centerIn: hero; width: 480; height: 480; source: "qrc:/art/skin/halo-gold.png"; opacity: 0.8 }
    Image {
        id: hero
        visible: !stage.narrow
        source: screen.portrait ? "image://figures/" + screen.portrait : ""; sourceSize: Qt.size(400 * Theme.density, 400 * Theme.density)
        width: 400; height: 400
        rotation: screen.won ? 0 : -78
        anchors { right: panel.left; rightMargin: 20; verticalCenter: panel.verticalCenter; verticalCenterOffset: 20 }
    }
    Panel {
        id: panel
        anchors { horizontalCenter: parent.horizontalCenter; horizontalCenterOffset: stage.narrow ? 0 : 200; top: line.bottom; topMargin: 26 }
        width: 620; height: 270
        title: "Your run"; iconName: "ranking"
        Grid {
            columns: 2; spacing: 14
            StatTile { width: 283; iconName: "hourglass"; caption: "Time"; text: Math.floor(screen.seconds / 60) + ":" + String(screen.seconds % 60).padStart(2, "0") }
            StatTile { width: 283; iconName: "skull"; caption: "Knocked over"; value: screen.kills; rise: true }
            StatTile { width: 283; iconName: "gold"; caption: "Coins"; value: screen.gold; rise: true }
            StatTile { width: 283; iconName: "lightning"; caption: "Best combo"; value: screen.bestCombo; rise: true }
        }
    }
    Row {
        anchors { horizontalCenter: panel.horizontalCenter; top: panel.bottom; topMargin: 26 }
        spacing: 18
        GameButton { visible: screen.canRevive; text: "Give up"; kind: "shell"; width: 220; onClicked: screen.GiveUp() }
        GameButton { visible: screen.canRevive; text: "Get up again"; iconName: "heart"; width: 320; onClicked: screen.Revive() }
        GameButton { visible: !screen.canRevive; text: "Home"; kind: "shell"; width: 220; onClicked: screen.Leave() }
        GameButton { visible: !screen.canRevive && screen.canPlayAgain; text: "Again"; width: 320; onClicked: screen.Again() }
    }
}
