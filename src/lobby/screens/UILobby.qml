import QtQuick
import Kit

// The lobby, one page at a time: ways to find other players, a room, or the search.
MenuScreen {
    id: room
    readonly property var heads: ({
        together: [qsTr("Together"), "friends"], maps: [qsTr("Select a map"), "map"],
            matches: [qsTr("Versus"), "versus"],
        room: screen.isPvp ? [qsTr("PVP Party"), "versus"] :
            [qsTr("Co-op Room"), "friends"], search: [qsTr("Searching") + dots, "search"]
    })
    readonly property string dots: "...".slice(0, screen.dots)
    title: heads[screen.page][0]; iconName: heads[screen.page][1]
    ground: screen.page === "matches" || screen.isPvp ? "arena" : "camp"
    page: screen.page
    // Currencies lead into the shop. During a search, the match would start there without warning.
    currencies: screen.page === "search" ? [] : ["gold", "diamond"]

    Loader {
        anchors.fill: parent; active: screen.page === "together"
        sourceComponent: LobbyTogether { narrow: room.narrow }
    }
    Loader { anchors.fill: parent; active: screen.page === "maps"; sourceComponent: LobbyMaps { spill: room.safe.x } }
    Loader {
        anchors.fill: parent; active: screen.page === "matches"
        sourceComponent: LobbyMatches { narrow: room.narrow; wide: room.wide }
    }
    Loader { anchors.fill: parent; active: screen.page === "room"; sourceComponent: LobbyRoom { narrow: room.narrow } }
    Loader {
        anchors.fill: parent; active: screen.page === "search"
        sourceComponent: LobbySearch { narrow: room.narrow }
    }

    over: Popup {
        readonly property string currentStatus: screen.connecting
        property string shownStatus            // keeps the text while the popup fades out
        onCurrentStatusChanged: if (currentStatus) shownStatus = currentStatus
        readonly property bool counts: !shownStatus.endsWith("…")
        title: shownStatus + (counts ? room.dots : ""); iconName: "search"
        text: counts ? qsTr("%1s").arg(screen.secondsWaited) : ""
        open: currentStatus !== ""
        boxWidth: 460
        closable: false
        Item {
            width: parent.width; height: 110
            LoadingSpinner { running: screen.connecting !== ""; anchors.centerIn: parent }
        }
        buttons: [
            GameButton { objectName: "giveUp"; kind: "coral"; text: qsTr("Cancel"); onClicked: screen.CancelJoining() }
        ]
    }
}
