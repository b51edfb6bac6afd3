import QtQuick
import Hands
import Kit

Item {
    GameText { objectName: "count"; text: screen.opened }
    MouseArea { width: 100; height: 100; onClicked: screen.Knock() }
    MouseArea { x: 100; width: 100; height: 100; onClicked: screen.Close() }
    StickArea { objectName: "stick"; x: 200; width: 100; height: 100; name: "walk"; reach: 50 }
    TextInput { y: 100; width: 100; height: 100; focus: screen.isWriting }
}
