#include "rotten_look.h"

#include "clips.h"
#include "ease.h"

namespace {

constexpr float flash = .09f;    // s that one who is hit stays white
constexpr float patience = .5f;  // s: who takes aim for longer shows where
constexpr float heavy = 3;       // weight of those whose health one sees
constexpr Colour danger = 0xFF4A32, health = 0xFF5A4D;
const Clip* const ends[] = {&clips::blownAway, &clips::blownAway, &clips::spinOut, &clips::flatten};

}  // namespace

void RottenLook::OnEnable() {
  const RottenPlan& plan = object().Find<Rotten>()->plan;
  object().Find<Model>()->Show(plan.figure);
  AnimatorController controller = CharacterController();
  controller.Replace("Attack", clips::Find(plan.attack.toStdString()));
  controller.Replace("Death", ends[game().random.Range(0, int(std::size(ends)) - 1)]);
  const auto animator = object().Find<Animator>();
  animator->SetController(controller);
  animator->SetFloat("MoveY", 1);
  Play(shown = Rotten::Deed::Climbs);
}

void RottenLook::LateUpdate() {
  const auto rotten = object().Find<Rotten>();
  if (rotten->Doing() != shown) Play(shown = rotten->Doing());
  object().Find<Model>()->paint = rotten->LastHit() < flash ? Paint{.filled = .8f} : Paint();
}

void RottenLook::Play(Rotten::Deed deed) const {
  const auto animator = object().Find<Animator>();
  const RottenPlan& plan = object().Find<Rotten>()->plan;
  animator->controllerSpeed = 1;
  switch (deed) {
    case Rotten::Deed::Climbs:
      return animator->Play("Spawn");
    case Rotten::Deed::Runs:
      return animator->CrossFade("Run_Blend", .15f);
    case Rotten::Deed::Aims: {  // it strikes when the clip does
      const Clip& attack = *clips::Find(plan.attack.toStdString());
      animator->controllerSpeed = attack.seconds * attack.events[0].at / plan.aim;
      return animator->CrossFade("Attack", .05f);
    }
    case Rotten::Deed::Rests:
      return;
    case Rotten::Deed::Falls:
      return animator->CrossFade("Death", .05f);
  }
}

void RottenLook::Draw(Picture& picture) const {
  const auto rotten = object().Find<Rotten>();
  const RottenPlan& plan = rotten->plan;
  const Vector3 place = object().Position();
  if (rotten->Doing() == Rotten::Deed::Aims && plan.aim > patience) {
    const float reach = 2 * (plan.radius + plan.reach);
    picture.AddMark(sprites::Disc, place, reach * ease::OutQuad(std::min(1.f, rotten->DoingFor() / plan.aim)),
                    danger, .75f);
  }
  if (rotten->IsStanding() && plan.weight > heavy && rotten->Health() < 1)
    picture.AddBar(place + Vector3{0, object().Find<Model>()->Height() + .4f, 0}, 1.6f, rotten->Health(), health);
}
