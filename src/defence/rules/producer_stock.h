// What a building holds of one resource until somebody fetches it. Parts of a piece may gather, but only whole
// ones leave.
#pragma once

class ProducerStock {
 public:
  static constexpr float DefaultLossOnDestroyed = .8f;

  explicit ProducerStock(float capacity);

  void SetCapacity(float next);
  float Capacity() const { return capacity; }
  int Stored() const;
  bool IsFull() const;
  float Fill() const;                      // share
  float NextDripIn(float interval) const;  // s; 0 when full

  // How often it dripped. A full one saves no time up: once emptied, it begins a whole interval.
  int Advance(float seconds, float interval, float perDrip);
  float Deposit(float units);  // what went in

  // They return whole pieces: taken, moved or lost.
  int Collect();
  int Withdraw(int units);
  int TransferTo(ProducerStock& target, int maxUnits);
  int LoseOnDestroyed(float lossFraction = DefaultLossOnDestroyed);

 private:
  float capacity, timer = 0;
  double amount = 0;
};
