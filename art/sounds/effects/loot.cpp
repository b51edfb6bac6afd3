#include "effects.h"

// Objects that heroes pick up, break open or pay for.
namespace {

SoundWave Gem(EffectVariant& variant) {  // always a c: the game changes its pitch to play a scale
  const std::vector<Overtone> glass = {{1, 1, .2f}, {2, variant.Choose({.22f, .14f}), .1f}, {3, .05f, .05f}};
  return StruckTone(523.25f, glass).FadeIn(.002f) +
         SineTone({390, 523, .02f}, .04f).FadeIn(.002f).Decay(.04f) * .3f;
}

SoundWave FenceBreak(EffectVariant& variant) {  // the fence groans and cracks, and its rails fall
  SoundWave out = SawtoothTone({120 * variant.pitchFactor, 75}, .14f)
                          .BandPass(600, 2)
                          .Tremolo(38, .8f)
                          .FadeIn(.004f)
                          .FadeOut(.03f) *
                      .7f +
                  (WoodKnock(210 * variant.pitchFactor, .16f) + Click(variant, 1700) + LowThump({150, 65}, .14f))
                      .DelayedBy(.09f);
  float at = .17f;
  for (const float hertz : {340.f, 260.f, 390.f, 230.f}) {
    out += (WoodKnock(variant.random.Vary(hertz, .15f), .1f) * variant.random.Vary(.5f, .3f)).DelayedBy(at);
    at += variant.random.Vary(.08f, .4f);
  }
  return out + (Crackle(.25f, 110, variant.RandomSeed()).BandPass(1600, .5f).Decay(.25f) * 2.5f).DelayedBy(.09f);
}

// The bar falls, heavy leaves swing, and something answers from below.
SoundWave DoorOpen(EffectVariant& variant) {
  const SoundWave hinge = SawtoothTone({55 * variant.pitchFactor, 105 * variant.pitchFactor}, .8f)
                              .BandPass({500, 1000}, 3)
                              .Tremolo(23, .8f);
  const SoundWave below =
      Choir({FrequencyOf(KeyOf("d3")), 1.2f, .6f}) + Choir({FrequencyOf(KeyOf("a3")), 1.2f, .5f});
  return WoodKnock(170, .2f) + Click(variant, 1500) * .6f +
         (hinge.FadeIn(.05f).FadeOut(.15f) * .8f).DelayedBy(.1f) +
         (BigDrum({58, .6f, .8f}) * .7f + below * .45f).DelayedBy(.6f);
}

}  // namespace

std::vector<SoundEffect> LootEffects() {
  return {
      {"gem", "pickup", Gem, 2, 0, -1},
      {"fence-break", "object", FenceBreak, 3},
      {"door-open", "moment", DoorOpen, 2},
  };
}
