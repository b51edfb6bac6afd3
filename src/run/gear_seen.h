// What one sees of a hero's gear. All games know how each thing looks, so his player's tells the others only which
// it is.
#pragma once
#include <QString>
#include <array>
#include <cstdint>
#include <tuple>

struct WornItem;

struct GearSeen {
  struct Thing {
    std::uint8_t number = 0;  // among all gear, from 1; 0: none
    std::uint8_t rank = 0;    // how far it was raised above the plainest

    static auto Fields(auto& self) { return std::tie(self.number, self.rank); }
    bool operator==(const Thing&) const = default;
  };
  std::array<Thing, 6> things;

  static GearSeen Of(const QList<WornItem>& gear);
  QString ForPortrait() const;  // "+Straw hat:2+Clogs:0". What nobody can wear is left out

  static auto Fields(auto& self) { return std::tie(self.things); }
  bool operator==(const GearSeen&) const = default;
};
