// Names of what isn't design data, but made by other parts of the game. The design data notes who uses which; the
// program checks that they exist.
#pragma once
#include <QMetaType>
#include <QString>

struct MadeName {
  QString name;
  explicit operator bool() const { return !name.isEmpty(); }
  bool operator==(const MadeName&) const = default;
};

struct PictureName : MadeName {};   // "icon/fire"
struct SoundName : MadeName {};     // "sword-swing"
struct EffectName : MadeName {};    // of a `Template`
struct TemplateName : MadeName {};  // of a `Template`: a shot, a summon, a weapon
struct ModelName : MadeName {};     // of a figure
struct ClipName : MadeName {};      // of a movement of a figure
