// The artefacts, each about one unit high and looking along +z; and the shapes of their auras, around a hull
// of length 1.

#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace {

const Color gold{1.0f, 0.76f, 0.26f}, copper{0.85f, 0.43f, 0.22f}, iron{0.24f, 0.25f, 0.30f},
    steel{0.80f, 0.84f, 0.90f}, oak{0.52f, 0.33f, 0.18f}, ebony{0.20f, 0.13f, 0.12f},
    ivory{0.98f, 0.94f, 0.82f}, soot{0.05f, 0.04f, 0.05f}, red{0.88f, 0.14f, 0.12f},
    ember{1.0f, 0.50f, 0.10f}, yellow{1.0f, 0.95f, 0.40f};

// On a circle of radius 1 that lies flat, or stands across the z axis.
Vec3 Around(float turns) { return {std::sin(2 * Pi * turns), 0, std::cos(2 * Pi * turns)}; }
// Both circles reach +x after a quarter turn, but this one starts at the top, +y, and Around in
// front, +z. The builders below rely on that when they pick an upper half or leave the front free.
Vec3 Across(float turns) { return {std::sin(2 * Pi * turns), std::cos(2 * Pi * turns), 0}; }

// As on a lathe: x is a radius, y its height.
void Turn(Part& part, Vec3 foot, std::initializer_list<Vec2> profile, Color color, int sides = 10) {
  // One ring for each point of the profile, in its order; every profile in this file runs from
  // bottom to top. A ring does not repeat its first corner at the end.
  std::vector<std::vector<Vec3>> rings;
  for (Vec2 point : profile) {
    std::vector<Vec3>& ring = rings.emplace_back();
    for (int i = 0; i < sides; ++i) ring.push_back(foot + Around(Share(i, sides)) * point.x + Up * point.y);
  }
  part.Loft(rings, color);
}

void Ball(Part& part, Vec3 middle, float r, Color color) {
  Turn(part, middle,
       {{0.4f * r, -0.92f * r}, {0.92f * r, -0.38f * r}, {0.92f * r, 0.38f * r}, {0.4f * r, 0.92f * r}},
       color, 8);
}

// The length of way is the length of the spike.
void Spike(Part& part, Vec3 foot, Vec3 way, float radius, Color color) {
  part.Pole(foot, foot + way, radius, 0.004f, 5, color);
}

// A ball with spikes all around.
void Burr(Part& part, Vec3 middle, float radius, float spike, Color body, Color tips) {
  // The spikes start in the middle of the ball, which hides their feet. So only what exceeds the
  // radius shows: 0.56 - 0.24 = 0.32 on the star.
  Ball(part, middle, radius, body);
  Spike(part, middle, Up * spike, radius * 0.6f, tips);
  // Ten directions, 36 degrees apart, rise and dip by turns. Normalized gives them one length
  // whatever their tilt.
  for (int i = 0; i < 10; ++i)
    Spike(part, middle, (Around(Share(i, 10)) + Up * (i % 2 ? 0.6f : -0.3f)).Normalized() * spike,
          radius * 0.6f, tips);
}

// The teeth start inside the wheel, at 0.9 of its radius, so that no gap shows at their feet, and
// end 0.12 beyond its rim, however large it is. The hub is longer than the wheel is thick and
// stands out on both faces.
void Gear(Part& part, Vec3 middle, float radius, int teeth, Color color) {
  part.Pole(middle - Forward * 0.07f, middle + Forward * 0.07f, radius, radius, 2 * teeth, color);
  part.Pole(middle - Forward * 0.11f, middle + Forward * 0.11f, radius * 0.38f, radius * 0.38f, 6, red);
  for (int i = 0; i < teeth; ++i) {
    Vec3 out = Across(Share(i, teeth));
    part.Pole(middle + out * (radius * 0.9f), middle + out * (radius + 0.12f), 0.085f, 0.06f, 4, color);
  }
}

// With a golden mouth and a black bore.
void Barrel(Part& part, Vec3 breech, Vec3 muzzle, float radius, Color color) {
  // The bore is no hole but a black disc that ends 0.01 ahead of the golden ring; further back the
  // ring would cover it. Breech and muzzle must differ, or there is no direction to normalize.
  Vec3 way = (muzzle - breech).Normalized();
  part.Pole(breech, muzzle, radius, radius, 10, color);
  part.Pole(muzzle - way * 0.1f, muzzle + way * 0.01f, radius * 1.15f, radius * 1.15f, 10, gold);
  part.Pole(muzzle, muzzle + way * 0.02f, radius * 0.8f, radius * 0.8f, 10, soot);
}

// ---- the sixteen, and what they stand on

// Its top is dark: all of gold, it was a yellow disc on the deck.
void Plinth(Part& part) {
  Turn(part, {}, {{0.44f, -0.3f}, {0.44f, -0.14f}}, ebony, 8);
  Turn(part, {}, {{0.46f, -0.14f}, {0.46f, -0.08f}}, gold, 8);
  Turn(part, {}, {{0.45f, -0.08f}, {0.34f, 0}}, ebony, 8);
}

void Mirror(Part& part) {
  constexpr Vec3 middle{0, 0.62f, 0};
  Turn(part, {}, {{0.2f, 0}, {0.06f, 0.1f}, {0.06f, 0.25f}}, gold);
  part.Pole(middle - Forward * 0.05f, middle + Forward * 0.05f, 0.45f, 0.45f, 12, gold);
  // Each half of the glass is a blunt cone that starts in the middle of the frame and comes out
  // 0.08 beyond its face. As it narrows on the way, a golden rim is left around it.
  for (float side : {-1.0f, 1.0f})
    part.Pole(middle, middle + Forward * (side * 0.13f), 0.44f, 0.18f, 12, {0.45f, 0.90f, 1.0f});
  // From -2 to 2 eighths of a turn is the upper half, from one side over the top to the other.
  for (int i = -2; i <= 2; ++i)
    Spike(part, middle + Across(Share(i, 8)) * 0.42f, Across(Share(i, 8)) * 0.2f, 0.07f, gold);
}

void Hammer(Part& part) {
  const Color ghost{0.72f, 0.92f, 0.84f};
  // Built upright in a part of its own, so that Join tilts handle and head together, while the
  // block below stays level.
  Part hammer;
  hammer.Pole({}, Up * 0.85f, 0.07f, 0.055f, 6, ivory);
  hammer.Box({0.08f, 0.85f, 0}, {0.44f, 0.26f, 0.26f}, ghost);
  hammer.Box({0, 0.85f, 0}, {0.1f, 0.3f, 0.3f}, gold);
  hammer.Pole({-0.12f, 0.85f, 0}, {-0.48f, 0.76f, 0}, 0.16f, 0.03f, 4, ghost);
  part.Join(hammer, {{0.15f, 0.05f, 0}, Quat::AxisAngle(Forward, 18)});
  part.Box({0, 0.08f, 0}, {0.56f, 0.16f, 0.32f}, oak);
}

void Gears(Part& part) {
  // The centres are 0.63 apart, which is both radii and one tooth: 0.31 + 0.2 + 0.12. So the teeth
  // of each wheel just reach the rim of the other; moving or resizing one has to keep that sum.
  Gear(part, {-0.16f, 0.42f, 0}, 0.31f, 9, gold);
  Gear(part, {0.27f, 0.88f, 0}, 0.2f, 6, copper);
  part.Pole({0.2f, 0, 0}, {0.27f, 0.88f, 0}, 0.05f, 0.04f, 4, iron);
}

void Octopus(Part& part) {
  const Color violet{0.72f, 0.32f, 0.85f};
  Turn(part, {}, {{0.2f, 0.3f}, {0.22f, 0.5f}, {0.34f, 0.75f}, {0.29f, 0.97f}, {0.12f, 1.08f}}, violet);
  for (int i = 0; i < 8; ++i) {
    // Odd sixteenths of a turn leave the front free between two arms, below the eyes.
    Vec3 out = Around(Share(2 * i + 1, 16));
    Limb arm{{{out * 0.12f + Up * 0.4f, 0.1f},
              {out * 0.32f + Up * 0.1f, 0.08f},
              {out * 0.56f + Up * 0.16f, 0.05f},
              {out * 0.56f + Up * 0.42f, 0.015f}},
             out};
    arm.Build(part, 6, 4, violet);
  }
  for (float x : {-0.14f, 0.14f}) {
    Ball(part, {x, 0.55f, 0.2f}, 0.1f, yellow);
    Ball(part, {x, 0.55f, 0.27f}, 0.05f, soot);
  }
}

void Star(Part& part) {
  Turn(part, {}, {{0.26f, 0}, {0.07f, 0.14f}, {0.07f, 0.4f}}, iron, 6);
  Burr(part, Up * 0.66f, 0.24f, 0.56f, yellow, ember);
}

void Rod(Part& part) {
  for (float y : {0.0f, 0.11f})
    Turn(part, Up * y, {{0.14f, 0}, {0.25f - y / 2, 0.05f}, {0.1f, 0.1f}}, copper);
  part.Pole({0.24f, 1.25f, 0}, {-0.18f, 0.7f, 0}, 0.17f, 0.11f, 4, yellow);
  part.Pole({-0.22f, 0.72f, 0}, {0.22f, 0.76f, 0}, 0.1f, 0.1f, 4, yellow);
  // Ends at height 0.16, inside the upper copper disc, so that the zigzag is stuck in its foot.
  part.Pole({0.18f, 0.78f, 0}, {-0.04f, 0.16f, 0}, 0.14f, 0.02f, 4, yellow);
}

void Bottle(Part& part) {
  Turn(part, {}, {{0.17f, 0}, {0.3f, 0.15f}, {0.3f, 0.36f}, {0.09f, 0.54f}, {0.08f, 0.7f}},
       {0.13f, 0.32f, 0.38f});
  Turn(part, {}, {{0.11f, 0.67f}, {0.11f, 0.72f}}, gold);
  Turn(part, {}, {{0.06f, 0.72f}, {0.08f, 0.84f}}, oak, 6);
  Limb gust;
  // Ten steps of a sixth make one and two thirds turns. The line runs at radius 0.32, just outside
  // the belly of 0.3.
  for (int i = 0; i <= 10; ++i)
    gust.ribs.push_back(
        {Around(Share(i, 6)) * 0.32f + Up * (0.09f + 0.38f * Share(i, 10)), 0.045f - 0.033f * Share(i, 10)});
  gust.Build(part, 20, 4, ivory);
}

void Mortar(Part& part) {
  for (float x : {-0.32f, 0.32f}) part.Box({x, 0.17f, 0}, {0.12f, 0.34f, 0.62f}, oak);
  // Axle, ball and barrel share one centre, so these places have to move together.
  part.Pole({-0.42f, 0.3f, -0.08f}, {0.42f, 0.3f, -0.08f}, 0.08f, 0.08f, 6, gold);
  Ball(part, {0, 0.3f, -0.08f}, 0.31f, iron);
  Barrel(part, {0, 0.3f, -0.08f}, {0, 0.85f, 0.22f}, 0.29f, iron);
}

void Organ(Part& part) {
  part.Box({0, 0.15f, 0}, {0.2f, 0.3f, 0.2f}, iron);
  part.Box({0, 0.4f, -0.15f}, {0.66f, 0.36f, 0.3f}, {0.55f, 0.12f, 0.12f});
  for (int i = -3; i <= 3; ++i) {
    // Neighbours are 1/11 apart, less than the 0.15 a barrel is thick, so they take turns in two
    // rows. For a negative odd i, % 2 gives -1, which also counts as true, and both sides match.
    float x = Share(i, 11), y = i % 2 ? 0.32f : 0.48f;
    Barrel(part, {x, y, -0.34f}, {x * 1.5f, y + 0.1f, 0.68f - 0.5f * std::abs(x)}, 0.075f, steel);
  }
}

void DragonsHead(Part& part) {
  Limb neck{{{{0, 0, -0.05f}, 0.24f},
             {{0, 0.32f, -0.2f}, 0.18f},
             {{0, 0.66f, -0.1f}, 0.2f},
             {{0, 0.78f, 0.2f}, 0.19f, 0.13f},
             {{0, 0.86f, 0.58f}, 0.1f, 0.06f}},
            -Forward};
  // Gold covers about a third of the girth, centred at 0.5, half way around from the row of spikes
  // that is set at 0 below.
  neck.Build(part, 10, 6, [](float, float around) { return std::abs(around - 0.5f) < 0.17f ? gold : red; });
  part.Pole({0, 0.58f, 0}, {0, 0.46f, 0.5f}, 0.15f, 0.06f, 5, red);
  Ball(part, {0, 0.64f, 0.2f}, 0.11f, yellow);
  for (float along : {0.1f, 0.25f, 0.4f}) Spike(part, neck.Surface(along, 0), {0, 0.1f, -0.2f}, 0.07f, gold);
  for (float side : {-1.0f, 1.0f}) {
    Spike(part, {side * 0.1f, 0.84f, 0}, {side * 0.12f, 0.3f, -0.34f}, 0.07f, ivory);
    Spike(part, {side * 0.07f, 0.82f, 0.5f}, Up * -0.16f, 0.035f, ivory);
    Ball(part, {side * 0.15f, 0.87f, 0.18f}, 0.05f, yellow);
  }
}

void Horseshoe(Part& part) {
  Turn(part, {}, {{0.2f, 0}, {0.09f, 0.16f}}, iron, 6);
  const Color rust{0.42f, 0.15f, 0.10f};
  Limb bow{{}, Forward};
  // Two to six eighths of a turn are the lower half of a ring, which thus opens upwards. It ends
  // at height 0.58, and the upright poles start at 0.57 to overlap it.
  for (int i = 2; i <= 6; ++i) bow.ribs.push_back({Up * 0.58f + Across(Share(i, 8)) * 0.34f, 0.15f});
  bow.Build(part, 8, 6, rust);
  for (float x : {-0.34f, 0.34f}) {
    part.Pole({x, 0.57f, 0}, {x, 0.84f, 0}, 0.15f, 0.15f, 6, rust);
    part.Pole({x, 0.84f, 0}, {x, 1.1f, 0}, 0.15f, 0.15f, 6, steel);
  }
}

void Urchin(Part& part) {
  Turn(part, {}, {{0.3f, 0}, {0.34f, 0.2f}}, oak, 8);
  Burr(part, Up * 0.48f, 0.35f, 0.6f, iron, steel);
  // Wider than the ball's own belt, 0.92 * 0.35 = 0.32, or it would vanish inside.
  Turn(part, {}, {{0.35f, 0.44f}, {0.35f, 0.52f}}, red, 8);
}

void RotorStand(Part& part) {
  Turn(part, {}, {{0.3f, 0}, {0.24f, 0.22f}, {0.07f, 0.34f}, {0.05f, 0.85f}}, copper, 8);
}

// It turns about its z axis.
void Propeller(Part& part) {
  Ball(part, {}, 0.12f, gold);
  for (int i = 0; i < 4; ++i) {
    // Half a unit forward on top of the next blade's direction pitches every blade the same way,
    // by about 27 degrees. The last one asks for a full turn, which is the first direction again.
    Vec3 out = Across(Share(i, 4)), broad = Across(Share(i + 1, 4)) + Forward * 0.5f;
    Limb blade{{{out * 0.05f, 0.02f, 0.04f}, {out * 0.45f, 0.02f, 0.17f}, {out * 0.68f, 0.015f, 0.07f}},
               broad.Normalized()};
    blade.Build(part, 4, 4, i % 2 ? ivory : Color{0.10f, 0.72f, 0.66f});
  }
}

void Crystal(Part& part) {
  // The length of way is that of the whole shard: 0.7 of it is a shaft that widens outwards, the
  // rest its point. The tall one changes at 0.7 * 1.2 = 0.84.
  auto shard = [&](Vec3 way, float radius, Color color) {
    part.Pole({}, way * 0.7f, radius * 0.6f, radius, 5, color);
    Spike(part, way * 0.7f, way * 0.3f, radius, {0.92f, 0.98f, 1.0f});
  };
  shard(Up * 1.2f, 0.2f, {0.55f, 0.82f, 1.0f});
  for (int i = 0; i < 6; ++i)
    shard(Around(Share(i, 6)) * 0.48f + Up * (i % 2 ? 0.45f : 0.75f), 0.12f, {0.32f, 0.58f, 1.0f});
}

void Cauldron(Part& part) {
  const Color brew{0.55f, 0.95f, 0.10f};
  for (int i = 0; i < 3; ++i)
    part.Pole(Around(Share(i, 3)) * 0.32f, Around(Share(i, 3)) * 0.24f + Up * 0.25f, 0.05f, 0.08f, 4, gold);
  Turn(part, {}, {{0.2f, 0.12f}, {0.42f, 0.3f}, {0.43f, 0.5f}, {0.34f, 0.64f}}, iron);
  Turn(part, {}, {{0.41f, 0.63f}, {0.41f, 0.7f}}, gold);
  // Its edge of 0.35 stays within the golden rim of 0.41.
  Turn(part, {}, {{0.35f, 0.7f}, {0.25f, 0.77f}}, brew);
  Ball(part, {0.1f, 0.82f, 0.05f}, 0.15f, brew);
  Ball(part, {-0.13f, 0.98f, -0.04f}, 0.1f, brew);
  Ball(part, {0.05f, 1.14f, 0}, 0.06f, brew);
}

void Horn(Part& part) {
  Turn(part, {}, {{0.22f, 0}, {0.08f, 0.16f}}, gold, 6);
  Limb horn{{{{-0.28f, 0.85f, 0}, 0.025f},
             {{-0.5f, 0.55f, 0}, 0.07f},
             {{-0.2f, 0.24f, 0}, 0.12f},
             {{0.2f, 0.36f, 0}, 0.16f},
             {{0.36f, 0.74f, 0}, 0.21f},
             {{0.36f, 0.95f, 0}, 0.31f}},
            Forward};
  // Lengths 0, 5, 10 and 15 of the sixteen are gold. The 16 in the colour has to follow the one
  // given to Build.
  horn.Build(part, 16, 8, [](float along, float) {
    return static_cast<int>(along * 16) % 5 == 0 ? gold : Color{0.10f, 0.62f, 0.58f};
  });
  // Lies at the place of the last rib but is narrower, 0.24 against 0.31, so that a rim is left
  // around the dark.
  Turn(part, {0.36f, 0.95f, 0}, {{0.24f, 0}, {0.24f, 0.02f}}, soot, 8);
}

void Artefacts(Draft& model) {
  // Each entry becomes a part of its own, which keeps the propeller apart from the stand. Parts go
  // by the names given here, not by those of the functions.
  const std::pair<const char*, void (*)(Part&)> parts[] = {
      {"Plinth", Plinth},   {"Mirror", Mirror},      {"Hammer", Hammer},
      {"Gears", Gears},     {"Octopus", Octopus},    {"Star", Star},
      {"Rod", Rod},         {"Bottle", Bottle},      {"Mortar", Mortar},
      {"Organ", Organ},     {"Dragon", DragonsHead}, {"Horseshoe", Horseshoe},
      {"Urchin", Urchin},   {"Stand", RotorStand},   {"Propeller", Propeller},
      {"Crystal", Crystal}, {"Cauldron", Cauldron},  {"Horn", Horn}};
  for (auto [name, build] : parts) build(model.Add(name, "artefact"));
}

// ---- auras. Their shaders paint by the place on the picture: x along a band or around a wall, y across or
// up.

void Surface(Part& part, int columns, int rows, const std::function<Vec3(float, float)>& place,
             Color color = {}) {
  part.Cloth(
      columns, rows,
      [&](float x, float y) {
        // The x and y that find the point are also stored with it, for the paint.
        return Corner{place(x, y), {x, y}, {}, {}};
      },
      color);
}

// Two that cross along the line, so that one of them is always seen.
void Band(Part& part, const std::function<Vec3(float)>& line, float width, Color color, float head = 0) {
  for (bool isUpright : {false, true}) {
    auto corner = [&](float x, float y) {
      // The direction comes from two points 0.01 to either side, so line is also called with x a
      // little below 0 and above 1 and has to work there.
      Vec3 way = (line(x + 0.01f) - line(x - 0.01f)).Normalized(), flat = Cross(way, Up).Normalized();
      Vec3 aside = isUpright ? Cross(flat, way) : flat;
      return Corner{line(x) + aside * (width * (y - 0.5f)), {x, y}, {head, 0}, {}};
    };
    part.Cloth(24, 1, corner, color);
  }
}

void Dome(Part& part) {
  Surface(part, 48, 18, [](float x, float y) {
    // Starts 0.3 radians below the level of the middle, which puts the lower edge at 0.16 - 0.98 *
    // 0.296 = -0.13. At y = 1 all columns meet in one point at 1.14.
    float rise = Lerp(-0.3f, Pi / 2, y);
    return Around(x) * (0.86f * std::cos(rise)) + Up * (0.16f + 0.98f * std::sin(rise));
  });
}

void Curtain(Part& part) {
  Surface(part, 32, 1, [](float x, float y) { return Around(x) * Vec3{0.42f, 0, 0.72f} + Up * (y - 0.04f); });
}

void Disc(Part& part) {
  Surface(part, 32, 1, [](float x, float y) { return Around(x) * Lerp(0.6f, 1.0f, y); });
}

// From ahead of the bow, through the sails, and far astern.
void Slipstream(Part& part) {
  for (int i = 0; i < 11; ++i) {
    // Nearly a quarter turn to each side of the top makes a fan; odd lines are pressed lower,
    // which gives it two layers.
    Vec3 out = Across(Lerp(-0.24f, 0.24f, Share(i, 10))) * Vec3{0.42f, i % 2 ? 0.5f : 0.85f, 0};
    auto line = [out](float x) {
      // The sine opens the fan from half its spread to all of it near x = 0.65, then lets it close
      // to 0.84.
      return out * (0.5f + 0.5f * std::sin(x * 2.4f)) + Vec3{0, 0.05f, Lerp(-1.0f, 1.6f, x)};
    };
    // Steps of 4/11 give each line a fraction of its own, well apart from its neighbours'.
    Band(part, line, 0.05f, {1, 1, 1}, Share(i * 4, 11));
  }
}

void Vortex(Part& part) {
  for (int i = 0; i < 6; ++i) {
    auto line = [i](float x) {
      // x * x keeps the band low at first and lifts it late, to 0.71 for even ones and 0.31 for
      // odd ones.
      return Around(Share(i, 6) + 0.6f * x) * Lerp(0.85f, 0.55f, x) +
             Up * (0.06f + (i % 2 ? 0.25f : 0.65f) * x * x);
    };
    Band(part, line, 0.075f, i % 2 ? Color{1, 1, 1} : Color{0.72f, 0.92f, 0.92f}, Share(i, 6));
  }
}

// The lines of a magnet's field, which end at the masthead.
void Field(Part& part) {
  for (int i = 0; i < 10; ++i) {
    auto line = [i](float x) {
      // Part of an upright oval whose centre is 0.53 from the axis and 0.4 high. It starts low
      // outside, 0.97 away at height 0.04, passes over the top and comes in to 0.05 at height
      // 0.63.
      float turns = Lerp(0.33f, -0.2f, x);
      return Around(Share(i, 10)) * (0.53f + 0.5f * Across(turns).x) + Up * (0.4f + 0.75f * Across(turns).y);
    };
    Band(part, line, 0.06f, i % 2 ? Color{0.62f, 0.34f, 0.26f} : Color{0.50f, 0.56f, 0.64f}, Share(i % 2, 2));
  }
}

void Auras(Draft& model) {
  const std::pair<const char*, void (*)(Part&)> parts[] = {{"Dome", Dome},     {"Curtain", Curtain},
                                                           {"Disc", Disc},     {"Slipstream", Slipstream},
                                                           {"Vortex", Vortex}, {"Field", Field}};
  for (auto [name, build] : parts) build(model.Add(name, "aura-flow"));
}

}  // namespace

// The keys name whole models: each function fills one Draft with all its parts.
static const PropList props{{"artefacts", Artefacts}, {"auras", Auras}};
