#include "tend_controller.h"

#include "audio_manager.h"
#include "build_controller.h"
#include "coins.h"
#include "day_night_cycle.h"
#include "element_unlocks.h"
#include "game_effects_manager.h"
#include "monetization_manager.h"
#include "resource_collector.h"
#include "reward_account.h"
#include "run_resources.h"
#include "structure_choice.h"

namespace {

float MissingShare() { return TendController::Selected()->Health().MissingFraction(); }
BuildCost Price() { return TendController::Selected()->Definition().buildCost; }

void Celebrate(const PlacedStructure& one, const char* effect, const char* sound) {
  const Vector3 place = one.object().Position();
  GameEffectsManager::SpawnEffect({{effect}}, place);
  AudioManager::Singleton->PlayAudio(sound, "vfx", place);
}

}  // namespace

Ref<PlacedStructure> TendController::Selected() {
  const Ref<StructureChoice>& choice = *StructureChoice::Active;
  return choice ? choice->Selected() : Ref<PlacedStructure>();
}

void TendController::Select(const Ref<PlacedStructure>& one) { (*StructureChoice::Active)->Select(one); }

void TendController::Update() {
  if (Selected() && (!Cycle().IsRunning() || (*BuildController::Active)->IsBusy())) Close();
}

TendIssue TendController::WhyNotRepair() { return TendRules::WhyNotRepair(Cycle().CanBuild(), MissingShare()); }

TendIssue TendController::WhyNotReinforce() {
  return TendRules::WhyNotReinforce(Cycle().CanReinforce(), Selected()->IsRuined(),
                                    Selected()->ReinforcementLevel());
}

TendIssue TendController::WhyNotDismantle() { return Cycle().CanBuild() ? TendIssue::None : TendIssue::OnlyByDay; }

BuildCost TendController::RepairCost() { return TendRules::RepairCost(Price(), MissingShare()); }
BuildCost TendController::ReinforceCost() {
  return TendRules::ReinforceCost(Price(), Selected()->ReinforcementLevel());
}
BuildCost TendController::DismantleRefund() { return TendRules::DismantleRefund(Price()); }
int TendController::DiamondRepairCost() { return TendRules::DiamondRepairCost(RepairCost()); }

bool TendController::OffersDiamondRepair() {
  return WhyNotRepair() == TendIssue::None && !Purse().CanAfford(RepairCost());
}

std::vector<ArrowElement> TendController::ElementOptions() {
  if (!Selected()->TakesElements()) return {};
  return ArrowElements::Options(Selected()->Element(), ElementUnlocks::Unlocked());
}

void TendController::Mend() {
  Selected()->Repair();
  Celebrate(*Selected(), "repair", "repair");
}

bool TendController::Repair() {
  if (!Selected() || WhyNotRepair() != TendIssue::None || !Purse().TrySpend(RepairCost())) return false;
  Mend();
  return true;
}

bool TendController::RepairWithDiamonds() {
  if (!Selected() || !OffersDiamondRepair()) return false;
  const int price = DiamondRepairCost();
  if (!MonetizationManager::TryPay(coins::Diamonds, price)) return false;
  WriteLog(Log::Level::Info, LogName(),
           "[TendController] Reparación con " + std::to_string(price) + " diamantes.");
  Mend();
  return true;
}

bool TendController::Reinforce(ArrowElement element) {
  if (!Selected() || WhyNotReinforce() != TendIssue::None) return false;
  const auto options = ElementOptions();
  const bool isOffered = element == ArrowElement::None || std::ranges::count(options, element) > 0;
  if (!isOffered || !Purse().TrySpend(ReinforceCost())) return false;
  Selected()->Reinforce(element);
  Celebrate(*Selected(), "build", "reinforce");
  return true;
}

bool TendController::Dismantle() {
  const Ref<PlacedStructure> one = Selected();
  if (!one || WhyNotDismantle() != TendIssue::None) return false;
  const BuildCost refund = DismantleRefund();
  Purse().Add(refund);
  (*ResourceCollector::Active)->Announce(refund, one->object().Position() + Vector3{0, .5f, 0});
  Celebrate(*one, "crate_break", "crate-break");
  Close();
  one->Dismantle();
  return true;
}
