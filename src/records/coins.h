// IDs of some currencies: their `coinID` in data/currencies.json.
#pragma once

namespace coins {
inline constexpr char Gold[] = "GO", Diamonds[] = "DM", Keys[] = "LLV", WheelTokens[] = "FCH", CoreChests[] = "CN";
}
