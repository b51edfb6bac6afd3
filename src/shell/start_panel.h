// The first thing a player sees, and where a result leads back to: who plays, on which map, in which language.
// Every hero can be tried. Enter starts the run; the arrows go through heroes and maps.
#pragma once
#include "face_manager.h"
#include "language_manager.h"
#include "screen.h"

struct HeroCard {
  Q_GADGET
  FIELD(int, id)
  FIELD(QString, key)  // the same in every language
  FIELD(QString, name)
  FIELD(QString, role)
  FIELD(QString, roleIcon)  // a picture
  FIELD(QString, portrait)  // a figure
  bool operator==(const HeroCard&) const = default;
};

struct SkillCard {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, icon)  // a picture
  bool operator==(const SkillCard&) const = default;
};

struct MapCard {
  Q_GADGET
  FIELD(int, id)
  FIELD(QString, key)
  FIELD(QString, name)
  FIELD(QString, preview)  // a picture
  FIELD(int, difficulty)   // 1 … 5
  FIELD(bool, isWon)
  FIELD(QString, lock)     // what opens it; none: it is open
  bool operator==(const MapCard&) const = default;
};

class StartPanel : public Screen {
  Q_OBJECT
  SHOWN(int, gold)
  SHOWN(int, kills)  // of all runs that were won
  SHOWN(HeroCard, hero)
  SHOWN(QString, face)  // what he does with it
  SHOWN(int, skill)     // which of his is explained
  SHOWN(QString, skillText)
  SHOWN(MapCard, map)
  SHOWN(Language, language)
  SHOWN(bool, showsLanguages)
  SHOWN(bool, isCalling)   // the others
  SHOWN(QString, refusal)  // why one can't play with them
  ROWS(HeroCard, heroes, id)
  ROWS(SkillCard, skills)
  ROWS(MapCard, maps, id)
  ROWS(Language, languages)

 public:
  Q_INVOKABLE void ChooseHero(int id);
  Q_INVOKABLE void ExplainSkill(int index);
  Q_INVOKABLE void ChooseMap(int id);
  Q_INVOKABLE void ShowLanguages(bool on);
  Q_INVOKABLE void ChooseLanguage(const QString& id);
  Q_INVOKABLE void Play();
  Q_INVOKABLE void PlayTogether();

  void Awake() override;
  void Update() override;

 private:
  void Show();
  void ShowHeroes();
  void ShowMaps();
  Task<> CallOthers();

  Ref<FaceManager> living;  // the hero's face
};
