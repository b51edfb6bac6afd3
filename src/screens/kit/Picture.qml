import QtQuick

// A picture as design data names it: "icon/fire", "skin/round-gold".
Icon { source: name ? "qrc:/art/" + name + ".png" : "" }
