import QtQuick
import Kit

// How long something lasts: a number and its unit.
Row {
    id: root
    property string caption
    property alias unit: units.currentIndex
    property alias amount: number.text
    spacing: 10
    BodyText { text: root.caption; color: Theme.shell; anchors.verticalCenter: parent.verticalCenter }
    NumberField { id: number; objectName: root.objectName + "Amount"; anchors.verticalCenter: parent.verticalCenter }
    Dropdown {
        id: units; objectName: root.objectName + "Unit"; width: 170
        model: ["Seconds", "Minutes", "Hours", "Days", "Months"]
    }
}
