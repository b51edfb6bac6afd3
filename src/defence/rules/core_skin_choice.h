// Which looks of the core one owns, as the account keeps it, and which one is worn.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace CoreSkinChoice {

// The chosen one if it is owned.
std::string_view Resolve(std::string_view selected, const std::vector<std::string>& owned,
                         std::string_view defaultId);

// With commas between them. Blanks round a name, empty ones and repeats don't count.
std::vector<std::string> ParseOwned(std::string_view saved);
std::string FormatOwned(const std::vector<std::string>& ids);

}  // namespace CoreSkinChoice
