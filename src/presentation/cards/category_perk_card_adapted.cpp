#include "category_perk_card_adapted.h"

#include <QRegularExpression>

#include "perk_texts.h"
#include "ui_gameplay_adapted.h"

namespace {

GameplayManager& Run() { return **GameplayManager::Singleton; }

QString IconName(const PictureName& picture) { return picture.name.section('/', -1); }

}  // namespace

QString CardFace::StyledTitle() const {
  static const QRegularExpression colour("<color=(#\\w+)>"), end("</(size|color)>");
  return QString(perkTitleText)
      .replace("\n", "<br>")
      .replace("<size=70%>", "<font size=\"1\">")
      .replace(colour, "<font color=\"\\1\">")
      .replace(end, "</font>");
}

void CategoryPerkCardAdapted::SetupSkillEntry(const Asset<SkillPerkData>& perk) {
  currentPerkData = perk;
  face = {true, IconName(perk->icon), skillColor, "MEJORA DE ARMA", perk.name(), perk->description};
}

void CategoryPerkCardAdapted::SetupStatEntry(const Asset<StatPerkData>& perk) {
  const PerkRarity rarity = Run().RollRarity();
  currentPerkData = perk;
  rolledValue = perk->GetRandomValue(rarity);
  face = {.isShown = true,
          .iconImage = IconName(perk->icon),
          .frameColor = statColor,
          .categoryLabel = perk->category == PerkCategory::Book ? "LIBRO" : "OBJETO",
          .perkTitleText = PerkTexts::Name(perk) + "\n<size=70%>" + PerkTexts::Rarity(rarity) + "</size>",
          .statText = PerkTexts::Effect(perk, rolledValue)};
}

void CategoryPerkCardAdapted::SetupBaseSkillEntry(const Asset<SkillData>& skill) {
  const int level = Run().GetBaseSkillLevel(skill);
  const QString effect =
      level < skill->skillLevels.size() ? skill->skillLevels[level].description : "¡Nueva Arma disponible!";
  currentPerkData = skill;
  face = {true, IconName(skill->icon), baseSkillColor, "NUEVA ARMA", skill->skillName, effect};
}

void CategoryPerkCardAdapted::SetupLocked() {
  currentPerkData.reset();
  face = {face.isShown, "", lockedColor, "---", "VACÍO", "No hay más mejoras disponibles."};
}

void CategoryPerkCardAdapted::OnCardClicked() const {
  if (!currentPerkData) return;
  Run().SetPerkLevel(*currentPerkData, rolledValue);
  const Ref<UIGameplayAdapted>& panel = *UIGameplayAdapted::Singleton;
  panel ? panel->ClosePerkSelection() : Run().ResumeGame();
}
