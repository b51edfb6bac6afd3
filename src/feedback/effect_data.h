// Effects, as they are written in data/effects: particles that begin together, and a light that goes out.
#pragma once
#include "made_name.h"
#include "record.h"

class Template;

struct EffectData {
  Q_GADGET
  FIELD(QStringList, particles)
  FIELD(QString, figure)            // springs from the ground, and sinks back
  FIELD(float, figureSeconds, .3f)  // until it does
  FIELD(float, height, 0)           // m above its place
  FIELD(float, seconds, 1)          // of the match, until it goes back to the pool; 0: until it is released
  FIELD(QString, light)             // its colour; none: it gives none
  FIELD(float, lightSize, 3)        // m
  FIELD(float, lightSeconds, .3f)   // until it is out; 0: it stays
  bool operator==(const EffectData&) const = default;

  QString Fault() const;
};

const Template* EffectTemplate(const EffectName& name);  // none for no name; throws for an unknown one
QStringList EffectNames();
