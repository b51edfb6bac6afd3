// What a bot does with a base, beside fighting: by day he repairs, builds and reinforces by a plan, a deed at a
// time, as a player's hands would; at dawn he takes a card, and his hero fetches what lies or waits there.
#pragma once
#include <vector>

#include "build_cost.h"
#include "character_entity.h"
#include "placed_structure.h"
#include "random.h"

class BaseKeeper {
 public:
  struct Errand {
    Vector3 place;
    float worth = 0;
  };

  // Every second tower is his favourite, and the others are of all kinds but the one that he does without.
  BaseKeeper(bool builds, const QString& favourite, const QString& shunned, Random& dice);

  static QStringList Towers();  // by their ids

  static bool HasBase();
  static bool IsAsked();  // for a card of the base
  static void PickCard(const QString& liked);
  void Act();  // before each frame of the run

  std::vector<Errand> Errands() const;         // of the hero
  static bool IsWorthTheWay(Vector3 monster);  // he doesn't go far to fight

 private:
  bool Mend();
  bool Expand();
  bool Reinforce();
  Asset<StructureData> NextBuilding();
  QString NextProducer() const;
  bool Build(const Asset<StructureData>& what);
  bool BuildWall(const Asset<StructureData>& what);
  bool IsInHaste() const;  // the day ends soon

  const bool builds;
  Random& dice;
  const QString favourite, shunned;
  QStringList towers;           // in the order in which he likes the others
  Asset<StructureData> wanted;  // what he saves for
  double nextDeed = 0;          // s of the match
  double stirred = 0;           // s of the match: when more than a few enemies were left
  int deeds = 0;
};
