import QtQuick

// What lists say below a name, in the type of sentences: painted once as `GameText` is, so that rows scroll lightly.
GameText {
    family: Theme.textFamily
    weight: Font.Bold
    size: Theme.small
    color: Theme.muted
    outlined: false
}
