// Which card a bot takes.
#include "bot.h"
#include "perk_choice_view.h"

namespace {

// What a card has going for it, besides his taste of 0 … 1.
constexpr float evolution = 2;
constexpr float skillPerk = .55f, basicAttack = .45f, heroSkill = .15f, stat = .15f;
constexpr float begun = .1f;    // for each level that he has of it
constexpr float rarer = .25f;   // for each step of rarity
constexpr float missing = .7f;  // a stat that a perk of his needs to evolve

bool IsMissing(const CharacterEntity& hero, const PerkCardInfo& card) {
  return std::ranges::any_of(hero.GetSkillsPerkData(), [&](const Asset<SkillPerkData>& perk) {
    const Asset<StatPerkData>& needed = perk->perkRequireToEvolveSkill;
    return needed && !hero.HasStatPerk(needed) && needed->perkName == card.name;
  });
}

}  // namespace

void Bot::PickCard(PerkChoiceView& choice) {
  if (choice.IsPicking()) return;
  const QList<PerkCardInfo> cards = *choice.cards;
  QList<float> appeals;
  for (const PerkCardInfo& card : cards)
    appeals.push_back(style == Style::Plays ? Appeal(card) : dice.Range(0.f, 1.f));
  const int best = int(std::ranges::max_element(appeals) - appeals.begin());
  choice.Pick(best);
  if (tookCard) tookCard(cards[best]);
}

float Bot::Appeal(const PerkCardInfo& card) {
  const CharacterEntity& hero = *(*GameplayManager::Singleton)->character;
  const float liked =
      tastes.try_emplace(card.name, dice.Range(0.f, 1.f)).first->second + begun * float(card.fromLevel);
  switch (card.kind) {
    case PerkCardKind::Evolution:
      return liked + evolution;
    case PerkCardKind::Skill:
      return liked + skillPerk;
    case PerkCardKind::HeroSkill:
      return liked + (card.name == hero.characterData->autoAttack->skillName ? basicAttack : heroSkill);
    case PerkCardKind::Stat:
      return liked + stat + rarer * float(card.rarity) + (IsMissing(hero, card) ? missing : 0);
  }
  return liked;
}
