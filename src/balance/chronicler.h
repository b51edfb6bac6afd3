// Writes down what happens in the current game's run, and what is wrong in it. Unlike the bot he sees everything.
#pragma once
#include <map>

#include "base_chronicler.h"
#include "hit_events.h"
#include "perk_entry.h"
#include "run_events.h"
#include "run_record.h"

class CharacterEntity;
class GameplayManager;

class Chronicler {
 public:
  explicit Chronicler(const RunOrder& order);
  ~Chronicler();

  void WatchDeeds() { base.Watch(record); }  // of the player, before a frame
  void Watch();                              // after it
  void NoteWhoIsLeft();                      // of the monsters, when a run that doesn't end is given up
  void NoteFavourites(const QStringList& names) { record.favourites = names; }
  void NoteCard(const PerkCardInfo& card);
  const RunRecord& Record() const { return record; }

 private:
  struct Source {
    QString name, kind;  // the name that players read
  };
  struct Rest {
    Vector3 place;
    float since = 0;  // s
  };

  void OnDealt(const DamageDealtEvent& event);
  void OnStruck(const HeroStruckEvent& event) { lastCause = event.cause; }
  void OnHealth(const PlayerHealthChangedEvent& event);
  void OnDied(const PlayerDiedEvent&) { record.falls.push_back({record.seconds, lastCause}); }

  void WatchMonsters(const GameplayManager& run);
  void WatchBoss(const MonsterEntity& boss);
  void WatchSkills(const CharacterEntity& hero);
  void WatchPlaces(GameplayManager& run);
  void CheckOnMap(const QString& who, Vector3 place);
  void NoteFault(const QString& what, std::optional<Vector3> place = {});
  void EndLull();
  Stretch& Now();

  RunRecord record;
  BaseChronicler base;
  Vector3 corner;                     // of the map
  std::map<QString, Source> sources;  // of damage, by cause
  int revivals = 0, rounds = 0, skillRounds = 0;
  QString lastCause;
  float health = 0;
  float lullBegin = 0, nextRound = 0;   // s
  std::map<int, Rest> rests;            // of the living monsters, by their objects' numbers
  std::map<QString, float> bossesCame;  // s
};
