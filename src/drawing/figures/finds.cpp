// What heroes break, open and push about.
#include "figures.h"
#include "makers.h"
#include "palette.h"

using namespace palette;

namespace {

Figure Still(const QString& name, std::vector<Segment> segments, float height) {
  return {name, std::move(segments), {.lean = 0}, height, Figure::Kind::Still};
}

// Closed on all sides, round its middle: it can be seen tumbling.
Form Block(float width, float height, float depth, Colour colour, float bevel = 0) {
  const Form half = Box(width, height / 2, depth, colour, colour, bevel);
  return half + half.Pitch(180);
}

// Blue corners and an egg on its sides tell it from the crates that merely stand about.
Figure SupplyCrate() {
  const Colour band = 0x4F7FD8, bandLight = 0x8DB8FF;
  const auto egg = [](float size) {
    return Oval(.2f, .25f, woodDark, 10).Scale(size) +
           Oval(.16f, .21f, shell.Glowing(.2f), 10).Scale(size).At(0, 0, .008f) +
           Oval(.085f, .085f, yolk.Glowing(.3f), 8).Scale(size).At(0, -.03f, .016f);
  };
  Form crate = Box(.84f, .84f, .84f, wood, woodLight) + egg(1.2f).Pitch(-90).At(0, .85f, 0);
  for (int side = 0; side < 4; ++side) {
    const Form rail = Box(.7f, .12f, .12f, woodDark, wood).At(0, 0, .4f);
    const Form corner = Box(.2f, .22f, .2f, band, bandLight.Glossy(), .04f).At(.38f, 0, .38f);
    crate += (rail + rail.At(0, .77f, 0) + corner + corner.At(0, .72f, 0) +
              Box(.13f, .6f, .13f, woodDark, wood).At(.39f, .18f, .39f) + egg(1).At(0, .45f, .425f))
                 .Yaw(90.f * float(side));
  }
  return Still("Supply crate", {{Limb::Body, {}, crate}}, .95f);
}

// Its head is the lid.
Figure Chest() {
  const Colour trim = gold.Glossy(), trimDark = goldDark.Glossy(), lacquer = 0xD9412F, lacquerDark = 0x8F2437;
  const Form box = Box(1.2f, .55f, .8f, lacquerDark, lacquer) + Box(1.28f, .1f, .88f, trimDark, trim) +
                   Pair(Box(.16f, .56f, .86f, trimDark, trim).At(.42f, 0, 0)) +
                   Ball(.5f, .14f, .32f, yolk.Glowing(.6f), yolkLight.Glowing(), 8, 3).At(0, .55f, 0);
  const auto vault = [](float radius, float from, float to, Colour colour) {
    Form barrel = Turned({{0, from, colour},
                          {radius, from, colour},
                          {radius, from, colour},
                          {radius, to, colour},
                          {radius, to, colour},
                          {0, to, colour}},
                         12)
                      .Roll(90);
    for (Corner& corner : barrel.corners) corner.position.y = std::max(corner.position.y, 0.f) * .85f;
    return barrel;
  };
  const Form lock = Box(.28f, .32f, .08f, trimDark, trim, .03f).At(0, -.2f, .43f) +
                    Oval(.045f, .07f, ink, 6).At(0, -.05f, .475f);
  const Form lid = vault(.41f, -.6f, .6f, lacquer.Glossy(.5f)) + Pair(vault(.45f, .34f, .5f, trim)) +
                   Block(1.28f, .08f, .88f, trim) + lock;
  return Still("Chest", {{Limb::Body, {}, box}, {Limb::Head, {0, .58f, -.42f}, lid.At(0, .6f, 0)}}, 1);
}

// An arch of rotten briar. Its arms are the leaves.
Figure BossDoor() {
  const Colour bark = 0x8A4A80, barkLight = 0xC27CA8, barkDark = 0x43244F, glow = acid.Glowing();
  Form pillar = Tube({{{1.36f, 0, 0}, .46f, barkDark},
                      {{1.28f, .6f, .04f}, .3f, bark},
                      {{1.42f, 1.35f, -.03f}, .33f, barkLight},
                      {{1.24f, 2.1f, .04f}, .27f, bark},
                      {{.85f, 2.62f, 0}, .3f, barkLight},
                      {{.3f, 2.85f, 0}, .22f, bark}},
                     7);
  for (const float yaw : {10.f, 70.f, 130.f})
    pillar += Cone(.24f, .75f, bark, barkLight, 4).Pitch(100).Yaw(yaw).At(1.36f, .17f, 0);
  for (const auto& [at, roll] :
       {std::pair{Vector3{1.5f, .85f, .1f}, -75.f}, {{1.6f, 1.55f, .05f}, -60.f}, {{1.35f, 2.25f, .08f}, -40.f}})
    pillar += Cone(.15f, .55f, rotPink, Colour(0xFFC2E4).Glowing(.4f), 4).Roll(roll).At(at.x, at.y, at.z);
  for (const Vector3 at : {Vector3{1.36f, 1.2f, .34f}, {1.02f, 2.5f, .33f}})
    pillar += Oval(.12f, .15f, glow, 6).Pitch(-30).At(at.x, at.y, at.z);
  const Form horn = Tube(
      {{{.4f, 3.1f, .15f}, .17f, rotDark}, {{.78f, 3.3f, .15f}, .13f, rot}, {{.88f, 3.75f, .15f}, .02f, glow}});
  const Form head = Ball(.62f, .5f, .5f, rotDark, rotLight, 10, 6).At(0, 2.95f, .12f) +
                    Pair(horn + Ball(.15f, .1f, .08f, glow, glow, 6, 3).Roll(25).At(.24f, 3.1f, .54f) +
                         Cone(.08f, .26f, shellLow, shell, 5).Pitch(180).At(.2f, 2.68f, .46f));
  const Form beyond = Patch({{-1.05f, 0}, {1.05f, 0}, {1.05f, 2}, {.6f, 2.7f}, {-.6f, 2.7f}, {-1.05f, 2}},
                            Colour(0x3A1466).Glowing())
                          .At(0, 0, -.2f) +
                      Oval(.6f, .95f, rotPink.Glowing(), 12).At(0, 1.25f, -.19f) +
                      Oval(.3f, .55f, Colour(0xFFC2E4).Glowing(), 10).At(0, 1.25f, -.18f);
  Form leaf;
  for (int i = 0; i < 3; ++i)
    leaf += Box(.32f, 2.65f - .22f * float(i * i) / 2, .14f, woodDark.Mixed(rotDark, .5f), i % 2 ? wood : woodDark)
                .At(.17f + .33f * float(i), 0, .14f);
  for (const float height : {.4f, 1.7f})
    leaf += Box(.98f, .16f, .2f, goldDark, gold.Glossy()).At(.5f, height, .14f);
  leaf += Hoop(.15f, .045f, gold.Glossy(), 8).Pitch(90).At(.24f, 1.1f, .25f);
  Figure door = Still("Boss door",
                      {{Limb::Body, {}, Pair(pillar) + head + beyond + Box(2.1f, .06f, 1.1f, barkDark, bark)},
                       {Limb::RightArm, {1, 0, .14f}, leaf},
                       {Limb::LeftArm, {-1, 0, .14f}, leaf.Mirrored()}},
                      3.7f);
  door.lights = {{{0, 3.05f, .7f}, 1.6f, acid, .35f}, {{0, .6f, .8f}, 2.2f, rotLight, .4f}};
  return door;
}

// Thin, crooked and patched: one sees that it won't hold.
Figure RicketyFence() {
  const Colour pale = Colour(0xFFF2D4).Glowing(.45f), paleDark = Colour(0xE3BE8A).Glowing(.35f);
  Form fence = Box(2, .1f, .06f, paleDark, pale).Roll(2).At(0, .25f, -.06f) +
               Box(2, .1f, .06f, paleDark, pale).Roll(-3).At(0, .62f, -.06f);
  constexpr float heights[]{.9f, .78f, .95f, .55f, .86f}, leans[]{4, -6, 2, -12, 5};
  for (int i = 0; i < 5; ++i) {
    const Form tip = Turned({{.16f, 0, pale}, {0, .16f, white}}, 4).Yaw(45).Scale(1, 1, .32f).At(0, heights[i], 0);
    fence += (Box(.23f, heights[i], .07f, paleDark, pale) + tip).Roll(leans[i]).At(.4f * float(i - 2), 0, 0);
  }
  return Still("Rickety fence", {{Limb::Body, {}, fence}}, 1.1f);
}

Figure StrawBlock() {
  Form block = Block(.9f, .76f, .76f, straw, .09f);
  block += Pair(Block(.07f, .79f, .79f, woodDark, .02f).At(.22f, 0, 0));
  for (const float turn : {0.f, 90.f, 180.f, 270.f}) {
    for (const float x : {-.34f, 0.f, .34f})
      block += Stroke({{x - .06f, -.2f + x * .3f}, {x + .06f, -.18f + x * .3f}}, .035f, strawDark)
                   .At(0, .15f, .385f)
                   .Pitch(turn);
  }
  return Still("Straw block", {{Limb::Body, {}, block.At(0, .395f, 0)}}, .8f);
}

Figure Cask() {
  const Form staves = Turned({{0, 0, wood},
                              {.33f, 0, wood},
                              {.33f, 0, woodDark},
                              {.43f, .3f, wood},
                              {.43f, .6f, wood},
                              {.33f, .9f, woodDark},
                              {.33f, .9f, woodLight},
                              {0, .9f, woodLight}},
                             10);
  const Form hoop = Trim(.39f, .05f, steelDark.Glossy(), 10);
  return Still(
      "Cask",
      {{Limb::Body,
        {},
        staves + hoop.At(0, .2f, 0) + hoop.At(0, .7f, 0) + Barrel(.07f, .03f, woodDark, 6).At(.12f, .89f, 0)}},
      .9f);
}

}  // namespace

std::vector<Figure> FindFigures() {
  return {SupplyCrate(),
          Chest(),
          BossDoor(),
          RicketyFence(),
          StrawBlock(),
          Cask(),
          Still("Cube", {{Limb::Body, {}, Block(1, 1, 1, white)}}, .5f)};
}
