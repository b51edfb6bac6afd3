import QtQuick
import Hands

// A number that may change many times a second. Outlined like GameText and far cheaper, but only has digits and
// , . : / + - x % K M
PaintedNumber {
    family: Theme.numberFamily
    size: Theme.label
    color: Theme.shell
    ink: Theme.ink
    density: Theme.density
    implicitHeight: Math.ceil(size * 0.6) * 2
}
