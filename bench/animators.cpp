// Animators that run in all directions, some of them striking at the same time. Prints a line of JSON for each
// number, seen and unseen. Usage: animators [number...]
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "animator.h"
#include "clips.h"
#include "game.h"

void Measure(int number, bool seen) {
  constexpr int steps = 2000;
  const Figure figure{"runner", {}, {}, 1.7f};
  Game game;
  const Playing playing(game);
  std::vector<Ref<Animator>> animators;
  for (int i = 0; i < number; ++i) {
    const auto animator = GameObject::Create("runner")->Add<Animator>();
    animator->SetController(CharacterController());
    animator->Play("Run_Blend");
    animator->SetFloat("MoveX", std::sin(float(i)));
    animator->SetFloat("MoveY", std::cos(float(i)));
    if (i % 4 == 0) animator->overlay = {.clip = &clips::chop, .weight = 1};
    animators.push_back(animator);
  }
  float sum = 0;  // so that the work isn't left out
  std::vector<double> times;
  for (int step = 0; step < steps; ++step) {
    const auto begin = std::chrono::steady_clock::now();
    game.Frame(.016);
    if (seen) {
      for (const auto& animator : animators) sum += animator->PoseOf(figure).stretch;
    }
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
  }
  std::ranges::sort(times);
  std::printf(R"({"case": "%s animators", "n": %d, "ms_median": %.4f, "ms_p95": %.4f})"
              "\n",
              seen ? "seen" : "unseen", number, times[steps / 2], times[steps * 95 / 100]);
  if (std::isnan(sum)) std::abort();
}

int main(int count, char** arguments) {
  std::vector<int> numbers;
  for (int i = 1; i < count; ++i) numbers.push_back(std::atoi(arguments[i]));
  if (numbers.empty()) numbers = {300, 1000};
  for (const int number : numbers) {
    for (const bool seen : {true, false}) Measure(number, seen);
  }
}
