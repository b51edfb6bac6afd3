#include "enemy_data.h"

#include <QHash>

#include "design_data.h"
#include "game_effects_manager.h"
#include "html_color.h"
#include "monster_data.h"

namespace {

const DesignData& Shipped() {
  static const std::unique_ptr<const DesignData> loaded = [] {
    auto data = std::make_unique<DesignData>(&ShippedHazards());
    data->AllowFieldType<EffectName>();
    data->AllowFieldType<SoundName>();
    data->AllowFieldType<PrefabName>();
    data->Add<EnemyData>("enemies");
    data->Load();
    const QStringList effects = EffectNames();
    const QStringList missing =
        data->UnknownNameFaults<EffectName>([&](const auto& name) { return effects.contains(name); });
    if (!missing.isEmpty()) throw std::runtime_error(missing.join('\n').toStdString());
    for (const Asset<EnemyData>& one : data->All<EnemyData>()) MonsterData::Named(one.name());
    return data;
  }();
  return *loaded;
}

const ReadAtStart enemiesAtStart([] { Shipped(); });

}  // namespace

QString EnemyData::Fault() const {
  if (!HtmlColor::FromText(tint)) return tint + " is no color";
  if (archetype == EnemyArchetype::Ranged && !spit.look) return "it has nothing to spit";
  if (spores.enable && !spores.shot.look) return "its spores have no look";
  if (summons.summonTemplate) MonsterData::Named(summons.summonTemplate.name);
  for (const EnemyAbilityData& one : abilities) {
    const bool throws = one.kind == AbilityKind::HuevosDelCielo || one.kind == AbilityKind::RafagaDePlumas;
    if (throws && !one.shot.look) return "it has nothing to throw";
    if (!HtmlColor::FromText(one.color)) return one.color + " is no color";
    if (!(one.radius > 0 && one.count > 0 && one.interval > 0))
      return "radius, count and interval have to be above 0";
  }
  return {};
}

const EnemyData* EnemyData::Of(const QString& monsterName) {
  static const QHash<QString, const EnemyData*> byName = [] {
    QHash<QString, const EnemyData*> all;
    for (const Asset<EnemyData>& one : Shipped().All<EnemyData>()) all[one.name()] = &*one;
    return all;
  }();
  return byName.value(monsterName);
}
