// Counts what is under way, however it ends.
//   const Underway way(entering);
#pragma once

class Underway {
 public:
  explicit Underway(int& count) : count(count) { ++count; }
  Underway(const Underway&) = delete;
  ~Underway() { --count; }

 private:
  int& count;
};
