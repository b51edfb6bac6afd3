#include "perk_choice.h"

#include "audio_manager.h"
#include "input.h"
#include "juice_manager.h"
#include "numbers.h"
#include "run_services.h"

namespace {

GameplayManager& Run() { return **GameplayManager::Singleton; }

// Some stats are designed as fractions.
QString EffectOf(const StatPerkData& perk, float value) {
  const bool isFraction = perk.statType == StatType::CriticalRate || perk.statType == StatType::HPLeech;
  const bool isPercent = perk.isPercentage || isFraction || perk.statType == StatType::CooldownReduction;
  return "+" + ShortestText(Rounded(isFraction && !perk.isPercentage ? value * 100 : value, 1)) +
         (isPercent ? "%" : "");
}

}  // namespace

QString IconOf(const PictureName& picture) { return picture.name.section('/', -1); }

PerkCard PerkChoice::CardOf(const Asset<StatPerkData>& perk, float& value) const {
  const PerkRarity rarity = Run().RollRarity();
  value = perk->GetRandomValue(rarity);
  return {perk->perkName,
          EffectOf(*perk, value),
          perk->description,
          IconOf(perk->icon),
          int(rarity) + 1,
          Run().GetPerkLevel(perk) + 1,
          Run().GetStatPerkMaxLevel(perk)};
}

PerkCard PerkChoice::CardOf(const Asset<SkillPerkData>& perk, float&) const {
  return {perk->perkName, "", perk->description, IconOf(perk->icon), 3, Run().GetPerkLevel(perk) + 1,
          perk->maxLevel};
}

PerkCard PerkChoice::CardOf(const Asset<SkillData>& skill, float&) const {
  const int level = Run().GetBaseSkillLevel(skill) + 1;
  return {skill->skillName,
          "",
          skill->skillDescription,
          IconOf(skill->icon),
          2,
          level + 1,
          int(skill->skillLevels.size())};
}

void PerkChoice::Awake() {
  level = Run().character ? Run().character->GetCurrentLevel() : 1;
  QList<PerkCard> cards;
  for (const PerkOffer& perk : Run().GetRandomPerks()) {
    Offer& offer = drawn.emplaceBack(perk);
    cards.push_back(std::visit([&](const auto& one) { return CardOf(one, offer.value); }, perk));
  }
  offers = cards;
  AudioManager::Singleton->PlayAudio(JuiceManager::Instance->settings.levelUpAudio.name, "master");
}

void PerkChoice::Update() {
  for (int offer = 0; offer < drawn.size(); ++offer) {
    if (input->keys.Pressed(Qt::Key(Qt::Key_1 + offer))) return Choose(offer);
  }
}

void PerkChoice::Choose(int offer) {
  Do([&] {
    if (offer < 0 || offer >= drawn.size()) return;
    const Offer taken = drawn[offer];
    Destroy(object());
    Run().SetPerkLevel(taken.perk, taken.value);
    AudioManager::Singleton->PlayAudio(JuiceManager::Instance->settings.perkPickAudio.name, "master");
    runScreen->UpdateStatPerkUI();
    Run().ConfirmLevelUpSelection();
  });
}
