// What a potion, a grenade and a shield do for the hero who uses one.
#pragma once
#include "consumable_stock.h"
#include "ref.h"
#include "vector.h"

class CharacterEntity;

namespace ConsumableEffects {

constexpr float PotionHeal = .3f, ShieldShare = .3f;  // of his health at most
constexpr float ShieldSeconds = 5;
constexpr float GrenadeRange = 10, GrenadeRadius = 3;  // m
constexpr float GrenadeDamageFactor = 4, LeastGrenadeDamage = 20;

bool Use(ConsumableKind kind, const Ref<CharacterEntity>& hero);  // false: it had no effect, and isn't spent
Vector3 GrenadeTarget(const CharacterEntity& hero);

}  // namespace ConsumableEffects
