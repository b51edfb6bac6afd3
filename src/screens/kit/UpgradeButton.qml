import QtQuick

// Buys the next level. Players may press it many times in a row, but a double click buys only one level.
PriceButton {
    onBuy: settling.restartUnlessRepeated()
    Settling { id: settling }
}
