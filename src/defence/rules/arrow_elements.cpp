#include "arrow_elements.h"

std::string_view ArrowElements::Key(ArrowElement element) {
  switch (element) {
    case ArrowElement::Fire:
      return "fuego";
    case ArrowElement::Ice:
      return "hielo";
    case ArrowElement::Poison:
      return "veneno";
    case ArrowElement::Lightning:
      return "rayo";
    default:
      return {};
  }
}

ArrowElement ArrowElements::FromKey(std::string_view key) {
  const auto found = std::ranges::find(All, key, Key);
  return found == All.end() ? ArrowElement::None : *found;
}

std::uint32_t ArrowElements::ColorOf(ArrowElement element) {
  switch (element) {
    case ArrowElement::Fire:
      return 0xFF6B1F;
    case ArrowElement::Ice:
      return 0x73CCFF;
    case ArrowElement::Poison:
      return 0x73E640;
    case ArrowElement::Lightning:
      return 0xFFEB59;
    default:
      return 0xF7F2E0;
  }
}

std::vector<ArrowElement> ArrowElements::Options(ArrowElement current, std::span<const ArrowElement> unlocked) {
  if (current != ArrowElement::None) return {current};
  std::vector<ArrowElement> options;
  for (const ArrowElement element : unlocked)
    if (element != ArrowElement::None && std::ranges::count(options, element) == 0) options.push_back(element);
  return options;
}
