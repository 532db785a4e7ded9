// What lies in wait ashore: knives and saws in the ground, and trails of pitch.

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"
#include "tools/shipwright/props.h"

namespace {

// Builds the models for knives, a saw and pitch, and a flat ring to be laid on land. Each builder
// at the end of a section adds named parts to a Draft and has small helpers fill them. Knives and
// saw have separate parts for stone and for earth, each with a simpler Far part, all made around
// the same origin. They fit one another because they share their measures: KnifePlaces for the
// knives, from and to for the groove. Chance is handed on by reference, so the order of the
// helpers decides which numbers each of them draws.
const Color steel{0.80f, 0.86f, 0.92f}, darkSteel{0.50f, 0.55f, 0.62f}, rust{0.58f, 0.34f, 0.22f},
    slit{0.10f, 0.09f, 0.09f}, flag{0.62f, 0.60f, 0.54f}, mud{0.38f, 0.28f, 0.20f}, clod{0.47f, 0.35f, 0.24f},
    beam{0.50f, 0.35f, 0.22f}, pitch{0.09f, 0.08f, 0.09f}, straw{0.90f, 0.74f, 0.38f};

// ---- knives

std::vector<Vec3> KnifePlaces() {
  // One knife in the middle and six around it, at yaw 12, 72 and so on to 312. Nothing here is
  // left to chance, so slits, knives, stumps and far points all stand in the same seven places.
  std::vector<Vec3> places{{}};
  for (int i = 0; i < 6; ++i) places.push_back(Quat::Yaw(60 * static_cast<float>(i) + 12) * Forward * 0.029f);
  return places;
}

// A pyramid whose four lower corners lie `wide` from its middle. The sum from + to points outward
// from each side and gives Face its direction. It has no face below, so it has to stand on
// something: on a slit, or on the shaft of a knife.
void AddPoint(Part& part, Vec3 foot, float wide, float high, Color light, Color dark) {
  Vec3 tip = foot + Up * high;
  for (int side = 0; side < 4; ++side) {
    Vec3 from = Quat::Yaw(90 * static_cast<float>(side)) * Forward * wide,
         to = Quat::Yaw(90 * static_cast<float>(side + 1)) * Forward * wide;
    part.Face({foot + from, tip, foot + to}, from + to, side % 2 ? light : dark);
  }
}

// What can be seen of them before: a slit, and in it a point that glints.
void AddSlits(Part& part, float height) {
  for (Vec3 place : KnifePlaces()) {
    // The lift keeps the slit off the surface. It must stay above the 0.0003 by which AddEarth
    // roughens its top, or bumps would come through.
    Vec3 foot = place + Up * (height + 0.0004f);
    // Wider than a knife's 0.0042 and turned the same way, so that the blade fits through the
    // slit.
    constexpr float half = 0.0052f;
    part.Face({foot + Forward * half, foot + Right * half, foot - Forward * half, foot - Right * half}, Up,
              slit);
    AddPoint(part, foot, 0.0022f, 0.0032f, steel, darkSteel);
  }
}

void AddKnives(Part& knives) {
  for (Vec3 place : KnifePlaces()) {
    constexpr float wide = 0.0042f, shoulder = 0.019f;
    for (int side = 0; side < 4; ++side) {
      Vec3 from = Quat::Yaw(90 * static_cast<float>(side)) * Forward * wide,
           to = Quat::Yaw(90 * static_cast<float>(side + 1)) * Forward * wide;
      // The shaft begins a little below the ground and widens up to the shoulder, where AddPoint
      // sets on the tip: 0.019 + 0.013 makes a knife 0.032 high.
      Vec3 foot = place - Up * 0.002f, top = place + Up * shoulder;
      knives.Face({foot + from * 0.7f, top + from, top + to, foot + to * 0.7f}, from + to,
                  side % 2 ? steel : darkSteel);
    }
    AddPoint(knives, place + Up * shoulder, wide, 0.013f, steel, darkSteel);
  }
}

// Once they have struck: stumps, and beside them the blades.
void AddBroken(Part& broken, Chance& chance) {
  // A blade lies with its middle at 0.0036 and is 0.0013 thick to either side, so its lowest edge
  // is at 0.0023, just above the 0.0022 of the flagstones. Raise those and this has to rise too.
  constexpr float wide = 0.0042f, thick = 0.0013f, length = 0.017f, point = 0.011f, lies = 0.0036f;
  for (Vec3 place : KnifePlaces()) {
    broken.Box(place + Up * lies, {wide, 0.004f, wide}, darkSteel, chance(0, 90));
    const Vec3 way = Quat::Yaw(chance(0, 360)) * Forward, aside = Cross(Up, way) * wide;
    // One cross-section of the blade, a flat diamond scaled by share. The three sections below
    // make an even blade that runs out almost to nothing, 0.005 + 0.017 + 0.011 = 0.033 from its
    // stump.
    auto across = [&](float along, float share) {
      const Vec3 middle = place + Up * lies + way * (0.005f + along);
      return std::vector<Vec3>{middle - aside * share, middle + Up * (thick * share), middle + aside * share,
                               middle - Up * (thick * share)};
    };
    broken.Loft({across(0, 0.7f), across(length, 1), across(length + point, 0.08f)}, steel);
  }
}

void AddStones(Part& stone, Chance& chance) {
  constexpr float top = 0.0022f;
  for (int i = 0; i < 6; ++i) {
    // Each flag spans 57 of its 60 degrees, which leaves a joint of 3. The first reaches from -18
    // to 39, so the knife at yaw 12 comes up near its middle and not in a joint.
    float from = 60 * static_cast<float>(i) - 18, to = from + 57;
    auto at = [&](float yaw, float out) { return Quat::Yaw(yaw) * Forward * out; };
    float out = chance(0.043f, 0.049f);
    // The flags stop 0.002 short of the centre; the middle slit, 0.0052 to each corner, lies over
    // the hole they leave.
    stone.Loft({{at(from, 0.002f), at(from, out), at((from + to) / 2, out * 1.06f), at(to, out)},
                {at(from, 0.002f) + Up * top, at(from, out - 0.002f) + Up * top,
                 at((from + to) / 2, out * 1.06f - 0.002f) + Up * top, at(to, out - 0.002f) + Up * top}},
               flag * chance(0.88f, 1.08f));
  }
  AddSlits(stone, top);
}

// Dug up and trodden down again: it runs out in the grass, with clods all around.
void AddEarth(Part& earth, Chance& chance) {
  constexpr int sides = 18;
  constexpr float top = 0.0016f;
  // Knot 0 is the middle; three rings of 18 follow, starting at 1, 19 and 37. The triangles below
  // count on this order.
  std::vector<Part::Knot> knots{{{Up * top}, mud}};
  std::vector<uint32_t> triangles;
  for (float ring : {0.55f, 0.84f, 1.0f})
    for (int i = 0; i < sides; ++i) {
      // The spread is small enough that rings cannot cross: the middle one reaches at most 0.84 *
      // 0.047 = 0.0395, and the outer one starts at 0.042.
      Vec3 out =
          Quat::Yaw(360 * Share(i, sides)) * Forward * (ring * chance(0.042f, ring < 1 ? 0.047f : 0.056f));
      // The outermost ring dips below the ground and is darker, so that no rim stands up around
      // the bed.
      knots.push_back({{out + Up * (ring < 1 ? top + chance(-0.0003f, 0.0003f) : -0.0008f)},
                       Lerp(mud, clod, chance(0, 1)) * (ring < 1 ? chance(0.85f, 1.05f) : 0.72f)});
    }
  for (uint32_t i = 0; i < sides; ++i) {
    uint32_t next = (i + 1) % sides;
    triangles.insert(triangles.end(), {0, 1 + i, 1 + next});
    // Here ring is the first knot of the inner ring of a pair, so it takes the values 1 and 19.
    // Another ring of knots would need a higher limit.
    for (uint32_t ring = 1; ring <= sides + 1; ring += sides)
      triangles.insert(triangles.end(), {ring + i, ring + i + sides, ring + next, ring + next,
                                         ring + i + sides, ring + next + sides});
  }
  earth.Skin(knots, triangles);
  for (int i = 0; i < 13; ++i) {
    float size = chance(0.0028f, 0.0062f);
    Vec3 place = Quat::Yaw(28 * static_cast<float>(i) + chance(-9, 9)) * Forward * chance(0.04f, 0.056f);
    earth.Loft({Ring(place - Up * 0.001f, size, 6, chance(0, 1)),
                Ring(place + Up * (size * 0.5f), size * 0.8f, 6, chance(0, 1)),
                Ring(place + Up * (size * 0.8f), size * 0.3f, 6, chance(0, 1))},
               clod * chance(0.8f, 1.1f));
  }
  // The same height as top above; change both together, or the slits sink into the earth or float
  // over it.
  AddSlits(earth, 0.0016f);
}

// Either of them from afar: a few corners.
void AddFarBed(Part& part, Color color) {
  // The knives become single upright triangles that look toward -Forward, standing on an octagon
  // at the same height as their feet.
  part.Face(Ring(Up * 0.002f, 0.046f, 8), Up, color);
  for (Vec3 place : KnifePlaces())
    part.Face(
        {place + Up * 0.002f - Right * 0.003f, place + Up * 0.006f, place + Up * 0.002f + Right * 0.003f},
        -Forward, steel);
}

void Knives(Draft& model) {
  // One Chance serves stones, earth and broken blades in turn, so a draw added to an earlier one
  // changes the look of those after it.
  Chance chance(61);
  AddKnives(model.Add("Knives", "solid"));
  AddStones(model.Add("Stone", "solid"), chance);
  AddEarth(model.Add("Earth", "solid"), chance);
  AddFarBed(model.Add("FarStone", "solid"), flag);
  AddFarBed(model.Add("FarEarth", "solid"), mud);
  AddBroken(model.Add("Broken", "solid"), chance);
}

// ---- a saw; it runs along x, and comes to rest at the model's place

void AddSaw(Part& saw) {
  constexpr int teeth = 14;
  constexpr float out = 0.025f, in = 0.0195f, half = 0.0009f;
  // The place at an angle counted in teeth, starting at the top and turning toward +x; fractions
  // are allowed. One tooth is 360 / 14, about 25.7 degrees.
  auto at = [](float tooth, float radius, float aside) {
    float angle = 2 * Pi * tooth / teeth;
    return Vec3{std::sin(angle) * radius, std::cos(angle) * radius, aside};
  };
  for (int i = 0; i < teeth; ++i) {
    auto tooth = static_cast<float>(i);
    for (float side : {-half, half}) {
      Vec3 facing = Forward * side;
      saw.Face({at(tooth, 0.007f, side), at(tooth, in, side), at(tooth + 1, in, side),
                at(tooth + 1, 0.007f, side)},
               facing, i % 2 ? steel : Darker(steel, 0.84f));
      // The tip lies in the middle plane, so both sides meet in a sharp edge. At 0.9 of the way to
      // the next tooth it leans in one direction.
      saw.Face({at(tooth, in, side), at(tooth + 0.9f, out, 0), at(tooth + 1, in, side)}, facing, darkSteel);
    }
  }
  // The hub's radius of 0.0075 covers the hole of 0.007 that the plates leave.
  saw.Pole({0, 0, -0.004f}, {0, 0, 0.004f}, 0.0075f, 0.0075f, 8, rust);
}

// At rest the saw reaches x = 0.025, so the groove runs on a little beyond it.
constexpr float from = -0.22f, to = 0.031f;  // its groove

void AddStrip(Part& part, float half, float high, Color color) {
  part.Face({{from, high, -half}, {from, high, half}, {to, high, half}, {to, high, -half}}, Up, color);
}

void AddGroove(Part& part) {
  AddStrip(part, 0.0028f, 0.0008f, slit);
  // At both ends something shines in it.
  constexpr float high = 0.001f, half = 0.009f;
  // Each gleam is 0.009 long to either side and set in by 0.012, which keeps it 0.003 from the
  // end. It lies above the slit's 0.0008 to be seen.
  for (float end : {from + 0.012f, to - 0.012f})
    part.Face({{end - half, high, 0}, {end, high, 0.0015f}, {end + half, high, 0}, {end, high, -0.0015f}}, Up,
              steel);
}

void AddStoneGroove(Part& stone, Chance& chance) {
  AddGroove(stone);
  constexpr int flags = 4;
  for (float side : {-1.0f, 1.0f})
    for (int i = 0; i < flags; ++i) {
      float piece = (to - from) / flags, wide = chance(0.011f, 0.016f);
      // Half the width is added to 0.0032, so a flag grows outward only and its inner edge keeps
      // beside the slit, whatever width was drawn.
      stone.Box({from + piece * (static_cast<float>(i) + 0.5f), 0, side * (0.0032f + wide / 2)},
                {piece * 0.95f, 0.0045f, wide}, flag * chance(0.86f, 1.08f), chance(-1.5f, 1.5f));
    }
}

void AddBeamGroove(Part& earth, Chance& chance) {
  AddGroove(earth);
  for (float side : {-1.0f, 1.0f})
    for (int i = 0; i < 2; ++i)
      earth.Box({from + (to - from) * (0.25f + 0.5f * static_cast<float>(i)), 0, side * 0.0066f},
                {(to - from) * 0.49f, 0.005f, 0.007f}, beam * chance(0.85f, 1.1f), chance(-0.8f, 0.8f));
  for (int i = 0; i < 6; ++i)
    earth.Box({chance(from, to), 0, (i % 2 ? 1.0f : -1.0f) * chance(0.013f, 0.02f)},
              {chance(0.006f, 0.012f), chance(0.003f, 0.007f), chance(0.005f, 0.009f)}, clod, chance(0, 90));
}

void AddFarGroove(Part& part, float half, Color color) {
  // The dark strip must lie higher than the broad one, which would otherwise cover it.
  AddStrip(part, half, 0.002f, color);
  AddStrip(part, 0.003f, 0.003f, slit);
}

void Saw(Draft& model) {
  Chance chance(73);
  AddSaw(model.Add("Saw", "solid"));
  AddStoneGroove(model.Add("Stone", "solid"), chance);
  AddBeamGroove(model.Add("Earth", "solid"), chance);
  AddFarGroove(model.Add("FarStone", "solid"), 0.016f, flag);
  AddFarGroove(model.Add("FarEarth", "solid"), 0.01f, beam);
}

// ---- pitch, for fire to run along: 0.16 long, along z

constexpr float TrailLength = 0.16f;

void Pitch(Draft& model) {
  Part& streak = model.Add("Streak", "solid");
  Chance chance(83);
  constexpr int rows = 7;
  std::vector<Vec3> left, right;
  for (int i = 0; i <= rows; ++i) {
    // Both ends stay unbent, so that the streak begins and ends on its line. Between them the bend
    // is at most 0.002 and each edge at least 0.0045 away, so left and right never cross.
    float along = TrailLength * (Share(i, rows) - 0.5f),
          bend = i == 0 || i == rows ? 0 : chance(-0.002f, 0.002f);
    left.push_back({bend - chance(0.0045f, 0.0075f), 0.0012f, along});
    right.push_back({bend + chance(0.0045f, 0.0075f), 0.0012f, along});
  }
  for (size_t i = 0; i < rows; ++i)
    streak.Face({left[i], left[i + 1], right[i + 1], right[i]}, Up, i % 2 ? pitch : pitch * 1.5f);
  for (int i = 0; i < 9; ++i) {
    Vec3 place{chance(-0.009f, 0.009f), 0.0022f, chance(-0.5f, 0.5f) * TrailLength},
        way = Quat::Yaw(chance(-50, 50)) * Forward * chance(0.005f, 0.009f);
    // The cross product is as long as way, which varies; normalizing it gives every straw the same
    // width.
    Vec3 aside = Cross(Up, way).Normalized() * 0.0007f;
    streak.Face({place - way - aside, place + way - aside, place + way + aside, place - way + aside}, Up,
                straw);
  }

  // The same over the gorge: a rope with rags of tow.
  Part& rope = model.Add("Rope", "solid");
  rope.Pole(Forward * (-TrailLength / 2), Forward * (TrailLength / 2), 0.0024f, 0.0024f, 5, pitch * 1.6f);
  for (int i = 0; i < 5; ++i) {
    // The rags hang at -0.064, -0.032, 0, 0.032 and 0.064. Half a step is left at each end, so the
    // spacing of 0.032 carries on where two ropes meet.
    float along = TrailLength * ((static_cast<float>(i) + 0.5f) / 5 - 0.5f);
    rope.Loft({Ring({0, -0.013f, along}, 0.0008f, 5), Ring({0, -0.005f, along}, 0.0042f, 5),
               Ring({0, 0.003f, along}, 0.003f, 5)},
              i % 2 ? pitch * 2 : straw * 0.7f);
  }

  // Where a trail begins.
  Part& pot = model.Add("Pot", "solid");
  const Color clay{0.72f, 0.36f, 0.22f}, band{0.93f, 0.80f, 0.48f};
  constexpr int sides = 9;
  pot.Loft({Ring({}, 0.0085f, sides), Ring(Up * 0.007f, 0.0145f, sides)}, clay, false);
  pot.Loft({Ring(Up * 0.007f, 0.0145f, sides), Ring(Up * 0.011f, 0.0145f, sides)}, band, false);
  pot.Loft({Ring(Up * 0.011f, 0.0145f, sides), Ring(Up * 0.018f, 0.010f, sides),
            Ring(Up * 0.021f, 0.0118f, sides)},
           clay, false);
  // At this height the neck is about 0.0103 wide, so a radius of 0.0105 brings the pitch right up
  // to its wall.
  pot.Face(Ring(Up * 0.0185f, 0.0105f, sides), Up, pitch);
  Part& stake = model.Add("Stake", "solid");
  // A good part of the stake is below the ground, which keeps its foot hidden on a slope.
  stake.Pole({0, -0.02f, 0}, {0, 0.034f, 0}, 0.0048f, 0.004f, 6, beam);
  stake.Loft({Ring(Up * 0.004f, 0.0058f, 6), Ring(Up * 0.012f, 0.0056f, 6)}, pitch * 1.6f);
}

// Flat, and fine enough to follow the ground on which it is put.
void RingOnLand(Draft& model) {
  model.Add("Ring", "ring-on-land")
      .Cloth(48, 7,
             [](float x, float y) {
               // x goes around and y outward, up to a radius of 1. Where x is 0 and 1 the places
               // coincide, but the texture coordinates differ, so the pattern closes without
               // running backward.
               return Corner{Vec3{std::sin(2 * Pi * x), 0, std::cos(2 * Pi * x)} * y, {x, y}, {}, {}};
             },
             {});
}

const PropList props{
    {"ashore/knives", Knives}, {"ashore/saw", Saw}, {"ashore/pitch", Pitch}, {"ring-on-land", RingOnLand}};

}  // namespace
