// Plays a run as a person could: he sees what is in the picture, roughly and a moment late, and has the same few
// things to do. He gets up again when he is offered to, and never pays for the boss's door.
#pragma once
#include <deque>
#include <functional>
#include <map>

#include "base_keeper.h"
#include "navigation_mesh.h"
#include "perk_entry.h"
#include "random.h"
#include "run_record.h"
#include "sight.h"

class PerkChoiceView;

class Bot {
 public:
  Bot(Style style, std::uint32_t seed) : style(style), dice(seed) {}

  QStringList favourites;  // cards that he takes whenever he can, and keeps a place free for
  QString shuns;           // a building
  QString gift;            // of the dawn that he likes best
  std::function<void(const PerkCardInfo&)> tookCard;

  void Act();  // before each frame
  bool IsReading() const { return hasReadAt.has_value(); }

 private:
  using Errand = BaseKeeper::Errand;

  bool HasRead();
  void PickCard(PerkChoiceView& choice);
  float Appeal(const PerkCardInfo& card);
  bool CrowdsOutFavourite(const PerkCardInfo& card) const;
  void Decide(CharacterEntity& hero, const Sight& sight);
  std::optional<Errand> ChooseErrand(const CharacterEntity& hero, const Sight& sight) const;
  void UseSkills(CharacterEntity& hero, const Sight& sight);
  std::optional<Vector3> AimOf(const CharacterEntity& hero, int index, const Sight& sight) const;

  const Style style;
  Random dice;                       // his own: the game's throws don't depend on them
  std::map<QString, float> tastes;   // 0 … 1 for each card: in each run he likes others
  std::optional<BaseKeeper> keeper;  // where there is a base
  std::deque<Sight> sights;          // on their way from his eyes to his hands
  double nextLook = 0;               // s of the match
  double nextSkill = 0;
  std::optional<double> hasReadAt;  // s of real time
  std::optional<NavigationMesh::Box> map;
  std::optional<int> savesFor;  // a skill
  Vector3 way;
};
