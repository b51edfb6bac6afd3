#include "drop_entity.h"

#include "audio_manager.h"
#include "gameplay_manager.h"
#include "model.h"

namespace {

constexpr float hopping = .4f, lying = 11, fading = 3;  // s
constexpr float spin = 3.5f;                            // radians/s
constexpr float pull = 45;                              // m/s²
constexpr float hand = .5f;                             // m: so near it is caught

const PerGame<Pool> pool;
const Template coin("Coin", [](GameObject& object) {
  object.Add<DropEntity>();
  const auto model = object.Add<Model>();
  model->Show("Coin");
  model->paint.glow = Colour(.3f, .2f, .02f);
});

}  // namespace

void DropEntity::Spawn(Vector3 place, int value) {
  const Ref<GameObject> object = pool->TakeInactive(coin);
  object->Find<DropEntity>()->value = value;
  object->Appear(place);
}

void DropEntity::OnEnable() {
  from = object().Position();
  const float turn = game().random.Range(0.f, Radians(360));
  to = from + Rotation::Yaw(turn) * Vector3{0, 0, game().random.Range(.3f, 1.1f)};
  fallenAt = match().now;
  speed = 2;
  isFlying = false;
}

void DropEntity::Update() {
  const bool isFading = !isFlying && Age() > lying - fading;
  object().local.rotation = Rotation::Yaw(Age() * spin + from.x);
  object().Find<Model>()->SetEnabled(!isFading || std::fmod(Age(), .25f) > .1f);
  if (Age() < hopping) return Hop();
  const Vector3 place = object().Position();
  const auto& run = *GameplayManager::Singleton;
  const Ref<CharacterEntity> hero = run && run->character && !run->character->IsDead() ? run->character : nullptr;
  isFlying |= hero && FlatDistance(hero->object().Position(), place) < hero->GetCurrentCollectRange();
  if (!isFlying && Age() > lying) return pool->Release(object());
  if (!isFlying || !hero) return;

  speed += pull * match().delta;
  const Vector3 catching = hero->object().Position() + Vector3{0, hand, 0};
  object().MoveTo(Approach(place, catching, speed * match().delta));
  if (Distance(object().Position(), catching) > hand) return;
  AudioManager::Singleton->PlayAudio("coin", "vfx");
  run->IncrementGainGold(value);
  pool->Release(object());
}

void DropEntity::Hop() {
  const float part = Age() / hopping;
  Vector3 place = from + (to - from) * part;
  place.y = 4 * part * (1 - part) * .9f;
  object().MoveTo(place);
}
