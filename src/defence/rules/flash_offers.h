// Three offers that change every six hours. They follow from the time, the device's salt and what can be found, so
// they are the same however often one looks. Times are those of the device's clock.
#pragma once
#include <chrono>
#include <cstdint>
#include <string_view>

#include "chest_rolls.h"
#include "coins.h"

enum class FlashOfferKind { Piezas, Llaves, Fichas, CofreDiario, Oro };

struct FlashOffer {
  std::int64_t slot = 0;
  int index = 0;  // of the three
  FlashOfferKind kind = FlashOfferKind::Piezas;
  ChestReward reward{};
  std::string_view currency{};
  int fullPrice = 0, discount = 0;  // discount: percent

  int Price() const;
  bool operator==(const FlashOffer&) const = default;
};

namespace FlashOffers {

using LocalTime = std::chrono::local_seconds;

constexpr std::string_view Diamonds = coins::Diamonds, Gold = coins::Gold;
constexpr LocalTime Epoch = std::chrono::local_days(std::chrono::year(2026) / 1 / 1);

std::int64_t Slot(LocalTime now);
LocalTime SlotStart(std::int64_t slot);
std::chrono::seconds Remaining(LocalTime now);
int Discounted(int fullPrice, int discount);

// `fixedPiece` is the one that was rolled for this window before: it stays, whatever has been unlocked since. With
// it fewer numbers are drawn, so the discount is another one: whoever keeps the piece shows the window made with
// it.
std::vector<FlashOffer> ForSlot(std::int64_t slot, int salt, ChestRolls::Candidates candidates,
                                const std::optional<PieceReward>& fixedPiece = {});

// The dice of one offer.
RandomSource Seeded(std::int64_t slot, int salt, int stream);

}  // namespace FlashOffers
