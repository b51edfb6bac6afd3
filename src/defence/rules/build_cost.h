// What something costs or brings in a defence: yolk and scrap, never less than none.
#pragma once
#include <algorithm>

#include "record.h"

namespace resources {
Q_NAMESPACE
enum class RunResource { Yema, Chatarra };
Q_ENUM_NS(RunResource)
}  // namespace resources
using resources::RunResource;

struct BuildCost {
  Q_GADGET
  FIELD(int, yema)
  FIELD(int, chatarra)

  constexpr BuildCost() = default;
  constexpr BuildCost(int yema, int chatarra) : yema(std::max(0, yema)), chatarra(std::max(0, chatarra)) {}
  bool operator==(const BuildCost&) const = default;

  constexpr bool IsFree() const { return yema < 1 && chatarra < 1; }

  // Whoever pays rounds up, who is paid back gets whole pieces only.
  BuildCost ScaledToPay(float fraction) const;
  BuildCost ScaledToRefund(float fraction) const;
};

// Of amounts that aren't negative. They stay at the largest number there is.
int AddUpTo(int amount, int more);
int MultiplyUpTo(int amount, int count);

BuildCost operator+(BuildCost a, BuildCost b);
