// Allies that monsters attack like heroes.
#pragma once

class ISummonTarget {
 public:
  virtual ~ISummonTarget() = default;
  virtual int TeamId() const = 0;
  virtual bool IsAlive() const = 0;
};
