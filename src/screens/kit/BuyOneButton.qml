import QtQuick

// Buys one more level, key or the like. Players may press it many times in a row, but a double click buys only one.
PriceButton {
    onBuy: settling.restartUnlessRepeated()
    Settling { id: settling }
}
