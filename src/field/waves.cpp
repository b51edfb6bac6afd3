#include "waves.h"

#include "field_hero.h"
#include "field_run.h"
#include "rotten.h"

namespace {

constexpr float outOfSight = 8.5f;  // m from the hero

}  // namespace

void Waves::Update() {
  const Ref<FieldRun> run = *FieldRun::Singleton;
  if (run->phase != FieldRun::Phase::Fighting) return;
  sent.resize(std::size_t(run->plan.waves.size()));
  for (std::size_t i = 0; i < sent.size(); ++i) {
    const WavePlan& wave = run->plan.waves[qsizetype(i)];
    const float part = std::clamp((run->Seconds() - wave.from) / (wave.until - wave.from), 0.f, 1.f);
    if (!runner->IsMaster()) sent[i] = int(part * float(wave.count));  // he sends them
    while (sent[i] < int(part * float(wave.count)) && run->standing < run->plan.mostAtOnce) {
      Send(wave);
      ++sent[i];
    }
  }
}

void Waves::Send(const WavePlan& wave) {
  Rotten::Appear(FieldRun::Singleton->plan.rotten[wave.rotten], Place(wave));
  ++FieldRun::Singleton->standing;
}

// At the edge of the field, where the hero doesn't see it.
Vector3 Waves::Place(const WavePlan& wave) const {
  const FieldPlan& plan = FieldRun::Singleton->plan;
  const Ref<FieldHero> hero = FieldHero::Nearest({});
  const int first = int(wave.from) % 4;
  Vector3 place;
  for (int attempt = 0; attempt < 12; ++attempt) {
    const int side = (first + game().random.Range(0, wave.sides - 1)) % 4;
    const float along = game().random.Range(-.5f, .5f), deep = .5f - game().random.Range(0.f, .06f);
    const float sign = side < 2 ? 1.f : -1.f;
    place = side % 2 ? Vector3{along * plan.width, 0, deep * sign * plan.depth}
                     : Vector3{deep * sign * plan.width, 0, along * plan.depth};
    if (!hero || FlatDistance(hero->object().Position(), place) > outOfSight) break;
  }
  const auto& mesh = game().crowd.mesh;
  return mesh ? mesh->Nearest(place, 3).position : place;
}
