import QtQuick
import QtQuick.Templates as T
import Hands

Item {
    readonly property bool byKeys: true
    Text { width: 200; height: 80; text: "Boil an egg"; TapHandler { onTapped: screen.Boil() } }
    Text { objectName: "count"; y: 100; text: screen.eggs + " eggs"; visible: screen.eggs > 0 }
    StickArea { x: 200; width: 100; height: 100; name: "walk"; reach: 50 }
    PaintedText { x: 200; y: 120; width: 60; text: "Scrambled eggs with chives"; minSize: 12 }
    TextInput { y: 200; width: 100; height: 40; focus: true; onTextChanged: screen.Name(text) }
    T.TextField { objectName: "spice"; x: 120; y: 200; width: 100; height: 40 }
    Item {
        objectName: "alarm"
        property bool rings
        Timer { running: true; interval: 5000; onTriggered: parent.rings = true }
    }
    TextInput { x: 280; y: 240; width: 100; height: 40; text: "grandma's recipe"; echoMode: TextInput.Password }
}
