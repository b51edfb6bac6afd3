// One of three things to learn, while the run stands still.
#pragma once
#include "gameplay_manager.h"
#include "screen.h"

struct PerkCard {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, effect)
  FIELD(QString, text)
  FIELD(QString, icon)
  FIELD(int, rarity)
  FIELD(int, level)  // after it is taken
  FIELD(int, most)
  bool operator==(const PerkCard&) const = default;
};

class PerkChoice : public Screen {
  Q_OBJECT
  SHOWN(int, level)
  ROWS(PerkCard, offers)

 public:
  void Awake() override;
  void Update() override;
  Q_INVOKABLE void Choose(int offer);

 private:
  struct Offer {
    PerkOffer perk;
    float value = 0;
  };
  PerkCard CardOf(const Asset<StatPerkData>& perk, float& value) const;
  PerkCard CardOf(const Asset<SkillPerkData>& perk, float&) const;
  PerkCard CardOf(const Asset<SkillData>& skill, float&) const;

  QList<Offer> drawn;
};

QString IconOf(const PictureName& picture);  // as the kit's `Icon` calls it
