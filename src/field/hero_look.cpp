#include "hero_look.h"

#include "clips.h"
#include "egg_throwing.h"

namespace {

constexpr float size = 1.2f;      // of the figure as it was made
constexpr float fade = .12f;      // s from one movement to the next
constexpr float released = .42f;  // share of the throw in which the egg leaves the hand
constexpr float flash = .14f;     // s that one sees it is hurt
constexpr Colour ring = 0xFFF3B0, health = 0x7BE04A, pain = 0xFF4030;

}  // namespace

void HeroLook::Awake() {
  object().local.scale = {size, size, size};
  object().Find<Model>()->Show("Knight");
  object().Find<Animator>()->SetController(CharacterController());
}

void HeroLook::LateUpdate() {
  const auto hero = object().Find<FieldHero>();
  const auto animator = object().Find<Animator>();
  const char* state = !hero->IsStanding()                ? "Death"
                      : hero->IsDashing()                ? "Dash"
                      : FlatLength(hero->Velocity()) > 1 ? "Run_Blend"
                                                         : "Idle_Blend";
  if (!animator->IsPlaying(state)) animator->CrossFade(state, fade);
  ShowWay(*hero);
  ShowThrow();
  object().Find<Model>()->paint = hero->LastHurt() < flash ? Paint{.fill = pain, .filled = .6f} : Paint();
}

// It may run one way and look another.
void HeroLook::ShowWay(const FieldHero& hero) const {
  const Vector3 way = object().local.rotation.Inverse() * hero.Velocity() * (1 / hero.plan.speed);
  const auto animator = object().Find<Animator>();
  animator->SetFloat("MoveX", way.x, fade, match().delta);
  animator->SetFloat("MoveY", way.z, fade, match().delta);
}

void HeroLook::ShowThrow() const {
  const float seconds = clips::toss.seconds * released + object().Find<EggThrowing>()->LastThrow();
  const float left = 1 - seconds / clips::toss.seconds;
  auto& overlay = object().Find<Animator>()->overlay;
  overlay.reset();
  if (left > 0)
    overlay =
        Animator::Overlay{.clip = &clips::toss, .speed = 0, .weight = std::min(1.f, left * 4), .seconds = seconds};
}

void HeroLook::Draw(Picture& picture) const {
  const auto hero = object().Find<FieldHero>();
  const Vector3 place = object().Position();
  picture.AddMark(sprites::Ring, place, 1.9f, ring, .8f);
  if (hero->IsDashing()) picture.AddStreak(place + Vector3{0, .5f, 0}, hero->Velocity(), 3.5f, 1.4f, ring);
  if (hero->IsStanding())
    picture.AddBar(place + Vector3{0, 2.75f, 0}, 1.4f, hero->Health() / hero->plan.health, health);
}
