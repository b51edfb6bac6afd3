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
#include "structure_selection.h"

namespace {

float MissingHealth() { return TendController::Selected()->Health().MissingFraction(); }
BuildCost BuildPrice() { return TendController::Selected()->Definition().buildCost; }

void PlayEffects(const PlacedStructure& structure, const char* effect, const char* sound) {
  const Vector3 position = structure.object().Position();
  GameEffectsManager::SpawnEffect({{effect}}, position);
  AudioManager::Singleton->PlayAudio(sound, "vfx", position);
}

}  // namespace

Ref<PlacedStructure> TendController::Selected() {
  const Ref<StructureSelection>& selection = *StructureSelection::Active;
  return selection ? selection->Selected() : Ref<PlacedStructure>();
}

void TendController::Select(const Ref<PlacedStructure>& structure) {
  (*StructureSelection::Active)->Select(structure);
}

// At the end of the day, the view from above closes together with the panel of a building selected there.
void TendController::Update() {
  const bool isViewOver = (*StructureSelection::Active)->IsFromAbove() && !BuildController::CanBuildNow();
  if (Selected() && (!Cycle().IsRunning() || Building().IsBusy() || isViewOver)) Close();
}

TendIssue TendController::WhyNotRepair() { return TendRules::WhyNotRepair(Cycle().CanBuild(), MissingHealth()); }

TendIssue TendController::WhyNotReinforce() {
  return TendRules::WhyNotReinforce(Cycle().CanReinforce(), Selected()->IsRuined(),
                                    Selected()->ReinforcementLevel());
}

TendIssue TendController::WhyNotDismantle() { return Cycle().CanBuild() ? TendIssue::None : TendIssue::OnlyByDay; }

BuildCost TendController::RepairCost() { return TendRules::RepairCost(BuildPrice(), MissingHealth()); }
BuildCost TendController::ReinforceCost() {
  return TendRules::ReinforceCost(BuildPrice(), Selected()->ReinforcementLevel());
}
BuildCost TendController::DismantleRefund() { return TendRules::DismantleRefund(BuildPrice()); }
int TendController::DiamondRepairCost() { return TendRules::DiamondRepairCost(RepairCost()); }

bool TendController::OffersDiamondRepair() {
  return WhyNotRepair() == TendIssue::None && !CurrentWallet().CanAfford(RepairCost());
}

std::vector<ArrowElement> TendController::ElementOptions() {
  if (!Selected()->TakesElements()) return {};
  return ArrowElements::Options(Selected()->Element(), ElementUnlocks::Unlocked());
}

void TendController::RepairSelected() {
  Selected()->Repair();
  PlayEffects(*Selected(), "repair", "repair");
}

bool TendController::Repair() {
  if (!Selected() || WhyNotRepair() != TendIssue::None || !CurrentWallet().TrySpend(RepairCost())) return false;
  RepairSelected();
  return true;
}

bool TendController::RepairWithDiamonds() {
  if (!Selected() || !OffersDiamondRepair()) return false;
  const int price = DiamondRepairCost();
  if (!MonetizationManager::TryPay(coins::Diamonds, price)) return false;
  WriteLog(Log::Level::Info, LogName(),
           "[TendController] Reparación con " + std::to_string(price) + " diamantes.");
  RepairSelected();
  return true;
}

bool TendController::Reinforce(ArrowElement element) {
  if (!Selected() || WhyNotReinforce() != TendIssue::None) return false;
  const auto options = ElementOptions();
  const bool isOffered = element == ArrowElement::None || std::ranges::count(options, element) > 0;
  if (!isOffered || !CurrentWallet().TrySpend(ReinforceCost())) return false;
  Selected()->Reinforce(element);
  PlayEffects(*Selected(), "build", "reinforce");
  return true;
}

bool TendController::Dismantle() {
  const Ref<PlacedStructure> structure = Selected();
  if (!structure || WhyNotDismantle() != TendIssue::None) return false;
  const BuildCost refund = DismantleRefund();
  CurrentWallet().Add(refund);
  (*ResourceCollector::Active)->Announce(refund, structure->object().Position() + Vector3{0, .5f, 0});
  PlayEffects(*structure, "crate_break", "crate-break");
  Close();
  structure->Dismantle();
  return true;
}
