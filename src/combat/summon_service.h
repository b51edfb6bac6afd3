// Calls allies into the run, knows those who live, and sends them away with their heroes.
#pragma once
#include <optional>

#include "summon_entity.h"

namespace SummonService {

// By the peer that has the hero; the others see the ally appear. Levels are counted from 1.
void TrySummon(const Ref<CharacterEntity>& owner, const Asset<SummonData>& data, Vector3 origin, Vector3 direction,
               int skillLevel, bool isReplica, std::optional<Vector3> aimedPoint = {});

void DespawnAllOwnedBy(const Ref<CharacterEntity>& owner);

const std::vector<Ref<SummonEntity>>& ActiveSummons();
int CountActive(const Ref<CharacterEntity>& owner, const Asset<SummonData>& data);  // of its family
bool SameFamily(const Asset<SummonData>& a, const Asset<SummonData>& b);            // one evolves into the other
Asset<SummonData> ResolveSummonData(const QString& id);                             // none: nobody has it

// For the allies themselves.
void Register(SummonEntity& summon);
void Unregister(const SummonEntity& summon);
void EnforceMaxCount(const SummonEntity& newest);  // the oldest ones make room

}  // namespace SummonService
