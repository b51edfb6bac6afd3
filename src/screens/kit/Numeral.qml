import QtQuick
import Hands

// A number that changes many times a second, in the look of GameText and far cheaper: digits and , . : / + - x % K M
// only.
PaintedNumber {
    family: Theme.numberFamily
    size: Theme.label
    color: Theme.shell
    ink: Theme.ink
    density: Theme.density
    implicitHeight: Math.ceil(size * 0.6) * 2
}
