import QtQuick

// Put into an item: it comes down from far above. For the banner of a moment.
PopIn { from: 2.4; time: 420 }
