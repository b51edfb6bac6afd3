#include "hero_look.h"

#include "clips.h"
#include "egg_throwing.h"
#include "lamp.h"
#include "marks.h"
#include "model.h"
#include "ribbons.h"
#include "signs.h"

namespace {

constexpr float size = 1.2f;      // of the figure as it was made
constexpr float fade = .12f;      // s from one movement to the next
constexpr float released = .42f;  // share of the throw in which the egg leaves the hand
constexpr float flash = .14f;     // s that one sees it is hurt
constexpr Colour ring = 0xFFF3B0, pain = 0xFF4030;

}  // namespace

void HeroLook::AddTo(GameObject& object) {
  object.local.scale = {size, size, size};
  object.Add<Animator>()->SetController(CharacterController());
  object.Add<Model>()->Show("Knight");
  object.Add<WorldBar>()->lift = 2.75f;
  const auto mark = object.Add<GroundMark>();
  mark->shape = MarkShape::Ring(.68f, .76f);
  mark->colour = ring;
  mark->border = 0;
  mark->inside = .8f;
  const auto trail = object.Add<Trail>();
  trail->width = 1.1f;
  trail->seconds = .25f;
  const auto lantern = object.Add<Lamp>();
  lantern->size = 4.5f;
  lantern->strength = .55f;
  object.Add<HeroLook>();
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
  object().Find<WorldBar>()->share = hero->Health() / hero->plan.health;
  object().Find<Trail>()->opacity = hero->IsDashing() ? .8f : 0;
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
