#include "rotten_look.h"

#include "clips.h"
#include "ease.h"
#include "marks.h"
#include "model.h"
#include "signs.h"

namespace {

constexpr float flash = .09f;    // s that one who is hit stays white
constexpr float patience = .5f;  // s: who takes aim for longer shows where
constexpr float heavy = 3;       // weight of those whose health one sees
constexpr Colour health = 0xFF5A4D;
const Clip* const ends[] = {&clips::blownAway, &clips::blownAway, &clips::spinOut, &clips::flatten};

}  // namespace

void RottenLook::AddTo(GameObject& object) {
  object.Add<Animator>();
  object.Add<Model>();
  object.Add<GroundMark>();
  object.Add<WorldBar>()->colour = health;
  object.Add<RottenLook>();
}

void RottenLook::OnEnable() {
  const RottenPlan& plan = object().Find<Rotten>()->plan;
  object().Find<Model>()->Show(plan.figure);
  AnimatorController controller = CharacterController();
  controller.Replace("Attack", clips::Find(plan.attack.toStdString()));
  controller.Replace("Death", ends[game().random.Range(0, int(std::size(ends)) - 1)]);
  const auto animator = object().Find<Animator>();
  animator->SetController(controller);
  animator->SetFloat("MoveY", 1);
  object().Find<GroundMark>()->shape = MarkShape::Disc((plan.radius + plan.reach) / plan.size);
  object().Find<WorldBar>()->lift = object().Find<Model>()->Height() + .4f;
  Play(shown = Rotten::Deed::Climbs);
}

void RottenLook::LateUpdate() {
  const auto rotten = object().Find<Rotten>();
  if (rotten->Doing() != shown) Play(shown = rotten->Doing());
  const bool warns = shown == Rotten::Deed::Aims && rotten->plan.aim > patience;
  object().Find<GroundMark>()->SetEnabled(warns);
  object().Find<GroundMark>()->filled = ease::OutQuad(std::min(1.f, rotten->DoingFor() / rotten->plan.aim));
  object().Find<WorldBar>()->SetEnabled(rotten->IsStanding() && rotten->plan.weight > heavy &&
                                        rotten->Health() < 1);
  object().Find<WorldBar>()->share = rotten->Health();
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
