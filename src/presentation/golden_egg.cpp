#include "golden_egg.h"

#include "audio_manager.h"
#include "gameplay_manager.h"
#include "lamp.h"
#include "model.h"
#include "particles.h"

namespace {

constexpr float patience = 14;  // s until it is gone
constexpr float hand = 1.1f;    // m
constexpr float size = 2.6f;    // of a thrown one
constexpr Colour shine = 0xFFC93C;

const Template goldenEgg("Golden egg", [](GameObject& object) {
  object.local.scale = Vector3{1, 1, 1} * size;
  object.Add<GoldenEgg>();
  object.Add<Particles>()->style = ParticlesNamed("shine");
  const auto lamp = object.Add<Lamp>();
  lamp->colour = shine;
  lamp->size = 5;
  const auto model = object.Add<Model>();
  model->Show("Egg shot");
  model->paint = {.tint = shine, .glow = Colour(.35f, .22f, 0)};
});

}  // namespace

void GoldenEgg::Appear(Vector3 place) {
  goldenEgg.Create(place);
  AudioManager::Singleton->PlayAudio("chest-fall", "vfx", place);
}

void GoldenEgg::Update() {
  const float age = float(match().now - laidAt);
  Vector3 place = object().Position();
  place.y = .5f + .12f * std::sin(age * 3);
  object().MoveTo(place, Rotation::Yaw(age));
  if (age > patience) return Destroy(object());
  GameplayManager& run = **GameplayManager::Singleton;
  const Ref<CharacterEntity>& hero = run.character;
  if (!hero || hero->IsDead() || FlatDistance(hero->object().Position(), place) > hand) return;
  Burst("yolk", place);
  AudioManager::Singleton->PlayAudio("chest-open", "vfx", place);
  run.EnqueueLevelUp();
  Destroy(object());
}
