// The currencies that code gives and takes by itself, by their `coinID` in `data/currencies.json`. What design
// data price says its currency there.
#pragma once

namespace coins {
inline constexpr char Gold[] = "GO", Diamonds[] = "DM", Keys[] = "LLV", WheelTokens[] = "FCH", CoreChests[] = "CN";
}
