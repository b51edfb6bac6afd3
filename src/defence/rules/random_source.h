// Where rules get their dice from: numbers from 0, below 1. How many are drawn, and in which order, belongs to
// each rule: the same numbers always give the same result.
#pragma once
#include <functional>

using RandomSource = std::function<double()>;
