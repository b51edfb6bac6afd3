// How shots, blows, shells, orbs and blasts look, and how far they reach: data/shots.json. Each is a template of
// that name, for skills, perks and allies to name.
#pragma once
#include "skill_data.h"

class Template;

struct ShotData {
  Q_GADGET
  // Whom it touches
  FIELD(float, radius, .25f)   // m
  FIELD(Offset, middle)        // m: of that and of its body, from its place
  FIELD(float, activeSeconds)  // in which it feels anything; 0: as long as it lives

  // Its body
  FIELD(QString, figure)  // none: one sees its particles alone
  FIELD(float, size, 1)   // of the figure
  FIELD(QString, glaze)   // a colour in which it glows
  FIELD(bool, castsShadow, true)
  FIELD(Offset, entry)  // m from where the figure comes in its first moment
  FIELD(float, spin)    // degrees/s
  FIELD(Offset, spinAxis, 0, 1)
  FIELD(QStringList, particles)  // that it gives off
  FIELD(QString, trail)          // its colour
  FIELD(float, trailWidth, .3f)  // m
  FIELD(float, trailSeconds, .15f)
  FIELD(QString, light)       // its colour
  FIELD(float, lightSize, 2)  // m

  // When it appears or, if it is lobbed, when it lands
  FIELD(bool, breaks)                  // its body is gone
  FIELD(QString, mark)                 // colour of what it covers of the ground
  FIELD(QStringList, groundParticles)  // that rise from there
  FIELD(EffectName, effect)            // on the ground below it
  FIELD(float, effectSize, 1)          // of that, and of those particles
  FIELD(SoundName, sound)
  bool operator==(const ShotData&) const = default;

  QString Fault() const;
};

const Template* ShotTemplate(const TemplateName& name);  // none for no name; throws where nobody has it
