// What happened in one run of a bot. Times are seconds of the run's clock; cards and skills go by the names that
// players read in English.
#pragma once
#include "record.h"

using Amounts = QMap<QString, float>;

namespace bots {
Q_NAMESPACE
enum class Style {
  Plays,   // keeps his distance, dodges, gathers, buys chests, uses his skills, and takes cards that fit
  Flees,   // only runs from monsters, with his basic attack going, and takes any card
  Stands,  // looks for the keys: touches nothing but a card, and takes any
  Builds,  // defends a base: builds by a plan, and fights as who plays, near the core
  Fights   // the same, but he builds nothing
};
Q_ENUM_NS(Style)
}  // namespace bots
using bots::Style;

struct RunOrder {
  Q_GADGET
  FIELD(QString, map)   // its scene
  FIELD(QString, hero)  // his name
  FIELD(Style, style)
  FIELD(int, seed)
  FIELD(int, level, 1)          // to which he was raised at home
  FIELD(int, upgrades)          // so many levels of each
  FIELD(QString, gear)          // its tier, or one for each slot as in rare/epic; none: he wears nothing
  FIELD(int, towers)            // level of all of them, and of his pet; 0: he has those that everybody begins with
  FIELD(int, kinds)             // of towers that he has, those that everybody begins with first; 0: all
  FIELD(int, core, 1)           // its level
  FIELD(QString, tower)         // that he likes best; none: seeds take turns
  FIELD(QString, without)       // a building that he does without
  FIELD(QString, element)       // the one that he has bought for his arrows
  FIELD(QString, pet)           // that walks with him
  FIELD(QString, gift)          // of the dawn that he takes whenever he can
  FIELD(float, step, 1.f / 30)  // s of a frame
  FIELD(float, patience, 1200)  // s after which the run is given up
  bool operator==(const RunOrder&) const = default;
};

struct LostLife {
  Q_GADGET
  FIELD(float, second)
  FIELD(QString, cause)
  bool operator==(const LostLife&) const = default;
};

struct BossRecord {
  Q_GADGET
  FIELD(QString, name)
  FIELD(float, seconds)        // that he lived
  FIELD(QList<float>, phases)  // s that each of them lasted
  FIELD(bool, isBeaten)
  bool operator==(const BossRecord&) const = default;
};

// Half a minute.
struct Stretch {
  Q_GADGET
  FIELD(int, mostAlive)    // monsters
  FIELD(float, inPicture)  // of them, on average
  FIELD(int, level)        // at its end
  FIELD(float, dealt)
  FIELD(float, suffered)  // share of his full health
  bool operator==(const Stretch&) const = default;

  static constexpr int seconds = 30;
};

// A night of a base, with the day before it.
struct NightRecord {
  Q_GADGET
  FIELD(float, core)  // share of its health that was left
  FIELD(int, earned)  // yolk
  FIELD(int, spent)
  FIELD(int, saved)  // at dusk
  FIELD(int, scrapEarned)
  FIELD(int, scrapSpent)
  FIELD(int, scrapSaved)
  FIELD(int, towers)     // that stood at dusk
  FIELD(float, seconds)  // that the night lasted
  bool operator==(const NightRecord&) const = default;
};

struct RunRecord : RunOrder {
  Q_GADGET
  FIELD(bool, isOver)
  FIELD(bool, won)
  FIELD(bool, firesByHand)  // as his hero does
  FIELD(float, seconds)
  FIELD(QList<LostLife>, falls)
  FIELD(QList<BossRecord>, bosses)
  FIELD(QList<Stretch>, stretches)
  FIELD(QStringList, favourites)
  FIELD(QStringList, cards)         // in the order in which he took them
  FIELD(QList<float>, cardSeconds)  // and when
  FIELD(float, lastTurn)            // s: the last card that brought something new, or another form of it
  FIELD(float, placesFull)          // s: from then on cards only raise what he has; 0: there was room to the end
  FIELD(float, mastered)            // share of his skills and perks that can't rise any more
  FIELD(float, finalBossSecond)     // 0: he never came
  FIELD(int, chests)
  FIELD(int, gold)             // that a victory brings
  FIELD(Amounts, dealt)        // by skill and perk
  FIELD(Amounts, dealtByKind)  // by "attack", "skills" and "perks"
  FIELD(float, distance)       // m to the nearest monster, on average
  FIELD(float, castable)       // share of the time in which he could use a skill
  FIELD(Amounts, suffered)     // by monster and monster's skill
  FIELD(float, longestLull)    // s without a card or a boss
  FIELD(float, lullEnd)        // when that was over
  FIELD(QList<NightRecord>, nights)
  FIELD(Amounts, towerDamage)   // by the towers' ids
  FIELD(Amounts, towerYolk)     // that stood in them at dusk, of all nights together
  FIELD(Amounts, coreHurt)      // by monster
  FIELD(int, firstScratch)      // night in which the core was first hurt; 0: never
  FIELD(float, alarmToFall)     // s from the alarm that it last gave until it fell; 0: it stands
  FIELD(float, coreAtAlarm)     // share of its health that was left at that alarm
  FIELD(QStringList, leftOver)  // monsters, if the run was given up
  FIELD(QStringList, faults)    // warnings and errors, who was stuck, who was off the map
  bool operator==(const RunRecord&) const = default;
};
