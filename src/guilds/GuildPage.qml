import QtQuick

// The root of a page in the guild's room. What covers the whole room, a popup or sheet, has `parent: page.over`.
Item {
    required property var screen
    property Item room      // the room's QML: `narrow`, `safe`, `bar`
    property Item over
}
