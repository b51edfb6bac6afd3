import QtQuick

// Secondary text, in the font of BodyText. Painted once, as in `GameText`, so lists scroll smoothly.
GameText {
    family: Theme.textFamily
    weight: Font.Bold
    size: Theme.small
    color: Theme.muted
    outlined: false
}
