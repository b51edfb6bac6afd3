import QtQuick
import Kit

Stage {
    Popup {
        open: true
        closable: false
        title: "Pause"; iconName: "pause"
        text: screen.together ? "The others play on." : "The rotten ones wait for you."
        buttons: [
            GameButton { text: screen.together ? "Alone" : "Together"; kind: "shell"; onClicked: screen.Together() },
            GameButton { text: "Again"; kind: "shell"; onClicked: screen.Again() },
            GameButton { text: "Go on"; onClicked: screen.Close() }
        ]
    }
}
