import QtQuick
import Kit

Stage {
    Popup {
        open: true
        closable: false
        title: "Pause"; iconName: "pause"
        text: "The rotten ones wait for you."
        buttons: [
            GameButton { text: "Give up"; kind: "coral"; onClicked: screen.GiveUp() },
            GameButton { text: "Again"; kind: "shell"; onClicked: screen.Again() },
            GameButton { text: "Go on"; onClicked: screen.Close() }
        ]
    }
}
