#include "core_skin_choice.h"

#include <algorithm>

namespace {

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  const std::size_t first = text.find_first_not_of(blanks);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

void AddNew(std::vector<std::string>& names, std::string_view text) {
  const std::string_view name = Trimmed(text);
  if (!name.empty() && std::ranges::count(names, name) == 0) names.emplace_back(name);
}

}  // namespace

std::string_view CoreSkinChoice::Resolve(std::string_view selectedId, const std::vector<std::string>& ownedIds,
                                         std::string_view defaultId) {
  return !selectedId.empty() && std::ranges::count(ownedIds, selectedId) > 0 ? selectedId : defaultId;
}

std::vector<std::string> CoreSkinChoice::ParseOwned(std::string_view saved) {
  std::vector<std::string> names;
  for (std::size_t from = 0; from <= saved.size();) {
    const std::size_t comma = std::min(saved.find(',', from), saved.size());
    AddNew(names, saved.substr(from, comma - from));
    from = comma + 1;
  }
  return names;
}

std::string CoreSkinChoice::FormatOwned(const std::vector<std::string>& ids) {
  std::vector<std::string> names;
  for (const std::string& id : ids) AddNew(names, id);
  std::string text;
  for (const std::string& name : names) text += (text.empty() ? "" : ",") + name;
  return text;
}
