#include "pickup_feedback.h"

#include <cmath>

#include "audio_manager.h"
#include "character_entity.h"
#include "drop_pool.h"
#include "game_effects_manager.h"

namespace {

constexpr double gemGap = .12, coinGap = .14;  // s between two notes, at least
constexpr double scaleResetSeconds = .7;       // s of silence, after which the scale starts again

// Returns the playback rate for a note of a pentatonic scale. At its top, the last notes repeat.
float PitchOf(int note) {
  constexpr int climb[]{0, 2, 4, 7, 9}, top[]{12, 14, 16, 19, 16, 14, 12, 9};
  const auto step = std::size_t(note);
  const int halfTones = step < std::size(climb) ? climb[step] : top[(step - std::size(climb)) % std::size(top)];
  return std::exp2(float(halfTones) / 12);
}

}  // namespace

std::optional<int> PickupFeedback::Streak::NextNote(double now, double minInterval) {
  if (now - lastAt < minInterval) return {};
  if (now - lastAt > scaleResetSeconds) notes = 0;
  lastAt = now;
  return notes++;
}

void PickupFeedback::OnEnable() { object().Find<DropPool>()->collected.Add<&PickupFeedback::OnCollected>(*this); }

void PickupFeedback::OnCollected(const Ref<DropEntity>& drop, const Ref<CharacterEntity>& hero) {
  const Vector3 position = hero->object().Position();
  const auto showEffect = [&](const char* effect) { GameEffectsManager::SpawnEffect({{effect}}, position); };
  const auto playNote = [&](const char* sound, float pitch = 1) {
    AudioManager::Singleton->PlayAudio(sound, "vfx", position, pitch);
  };
  switch (drop->type) {
    case DropEntity::DropType::Experience:
      if (const auto note = gems.NextNote(gameplay().now, gemGap))
        showEffect("experience"), playNote("gem", PitchOf(*note));
      return;
    case DropEntity::DropType::Gold:
      if (coins.NextNote(gameplay().now, coinGap)) showEffect("coin"), playNote("coin");
      return;
    case DropEntity::DropType::Health:
      return showEffect("heart");
    case DropEntity::DropType::Shield:
      return showEffect("shield_up");
    default:
      return showEffect("magnet");
  }
}
