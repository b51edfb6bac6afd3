// Lets this player's hero attack and use his skills by key, mouse and thumb. A tap finds its aim by itself; who
// drags the button, or holds the key, aims: with the thumb, or at the mouse.
#pragma once
#include <optional>

#include "component.h"
#include "skill_data.h"
#include "vector.h"

class CharacterEntity;

class SkillHands : public Component {
 public:
  static constexpr int mostSkills = 4;

  // The basic attack is -1.
  static QString StickOf(int skill) { return "skill" + QString::number(skill); }
  static Qt::Key KeyOf(int skill);

  void Update() override;

 private:
  struct Aim {
    int skill;
    Vector3 way;
    double begun;  // s of real time
  };
  void Follow(CharacterEntity& hero, int skill);

  std::optional<Aim> aim;
};
