import QtQuick
import Kit

Stage {
    Popup {
        open: true
        closable: false
        title: "Pause"; iconName: "pause"
        text: screen.together ? "The others play on." : "The rotten ones wait for you."
        buttons: [
            GameButton { text: "Give up"; kind: "coral"; onClicked: screen.GiveUp() },
            GameButton { visible: screen.canPlayAgain; text: "Again"; kind: "shell"; onClicked: screen.Again() },
            GameButton { text: "Go on"; onClicked: screen.Close() }
        ]
    }
}
