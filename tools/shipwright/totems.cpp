// Totems of the four seas. Each is carved of 36 pieces around a heart that glows: first what may break off,
// then the trunk, both from below. Whatever is loose turns about its own middle. They look along +z.

#include <array>
#include <cstdlib>

#include "tools/shipwright/carving.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/totems.h"

namespace {

constexpr int Heads = 3;
// Heads begin at 0.014, 0.064 and 0.114, and the crest at 0.164. `Wide` and `Deep` are reckoned
// from the middle outward, so a front lies near z = `Deep`.
constexpr float HeadHigh = 0.05f, FirstHead = 0.014f, Wide = 0.031f, Deep = 0.028f;
constexpr Color black{0.10f, 0.09f, 0.10f};

// What a people carves, and in which colours.
struct Carver {
  // The rows of `carvers` fill these fields by position, so their order counts. `paints` is
  // indexed by the kind of head, and some pieces take the entry one or two places further, so that
  // neighbours on a head differ.
  Color wood, pale, heart;
  std::array<Color, Heads> paints;
  Color crest, crestTip;
  void (*ear)(Part&, float side, int head, const Carver&);
  void (*nose)(Part&, int head, const Carver&);
  void (*feather)(Part&, int number, const Carver&);
};

// ---- cuts through the trunk

// The corners of the right or the left half, or of all of it.
enum class Side { Right, Left, Both };

Outline Cut(float height, float size, Side side = Side::Both) {
  Joint cut{Up * height, Wide * size, Deep * size};
  Outline outline;
  for (int corner = 0; corner < 8; ++corner) {
    Vec3 place = OnCut(cut, 22.5f + 45 * static_cast<float>(corner));
    bool isRight = corner < 4;
    if (side == Side::Both || isRight == (side == Side::Right)) outline.push_back(place);
  }
  if (side == Side::Both) return outline;
  // A half has its own four corners and two on the middle line, which close it where the halves
  // meet. One half starts at the front and the other at the back, so `front` and `back` really
  // stand for the first and the last corner. Adding the last one's first keeps the outline in
  // order.
  Vec3 front{0, height, outline.front().z}, back{0, height, outline.back().z};
  outline.push_back(back);
  outline.push_back(front);
  return outline;
}

void Peg(Part& part, Vec3 from, float out, float radius, Color color) {
  part.Pole(from, from + Forward * out, radius, radius * 0.9f, 8, color);
}
// The same on its back.
void PegBehind(Part& part, Vec3 from, float out, float radius, Color color) {
  // Takes a place as if it were on the front, and turns both its z and the way out, so one place
  // can serve for both faces.
  Peg(part, {from.x, from.y, -from.z}, -out, radius, color);
}

// ---- a head: chin and brow go across, between them two cheeks with their eyes, and the bridge of the nose

void Chin(Part& part, float low, int head, const Carver& carver) {
  // The chin takes the lowest 0.34 of a head, the cheeks go on to 0.74 and the brow to the top.
  // Whoever moves a bound has to move the same number in Cheek or Brow.
  float high = low + HeadHigh * 0.34f, middle = (low + high) / 2;
  part.Loft({Cut(low, 0.9f), Cut(low + 0.004f, 1.02f), Cut(high, 0.97f)}, carver.paints[head]);
  float wide = head == 1 ? 0.034f : 0.042f, tall = head == 1 ? 0.011f : 0.008f;
  part.Box({0, middle, Deep * 0.97f}, {wide, tall, 0.006f}, black);
  int teeth = head == 1 ? 4 : 6;
  for (int tooth = 0; tooth < teeth; ++tooth) {
    // Teeth stand low and high by turns, over 0.9 of the mouth. Four of them in a mouth of 0.034
    // are at -0.0153, -0.0051, 0.0051 and 0.0153.
    float x = wide * 0.9f * (Share(tooth, teeth - 1) - 0.5f), up = tooth % 2 ? 0.22f : -0.22f;
    part.Box({x, middle + up * tall, Deep + 0.0022f}, {wide / 9, tall * 0.52f, 0.004f}, carver.pale);
  }
  for (float x : {-0.018f, -0.009f, 0.0f, 0.009f, 0.018f})
    PegBehind(part, {x, middle, Deep * 0.9f}, 0.0046f, 0.0034f, carver.pale);
}

void Cheek(Part& part, float low, int head, Side side, const Carver& carver) {
  float from = low + HeadHigh * 0.34f, to = low + HeadHigh * 0.74f, x = side == Side::Right ? 1 : -1;
  part.Loft({Cut(from, 0.93f, side), Cut(to, 0.93f, side)}, carver.wood);
  Vec3 eye{x * 0.0145f, (from + to) / 2 + 0.001f, Deep * 0.86f};
  // Each peg is narrower than the one before and reaches further out, so all three stay visible as
  // rings. They begin inside the wood, at 0.86 of `Deep`.
  Peg(part, eye, 0.0052f, 0.0102f, carver.paints[(head + 1) % Heads]);
  Peg(part, eye, 0.0068f, 0.0078f, carver.pale);
  // The pupil is moved toward the nose on either side, as `x` carries the sign.
  Peg(part, eye - Right * (x * 0.0012f), 0.0080f, 0.0040f, black);
  // Two suns look back.
  PegBehind(part, eye, 0.0052f, 0.0106f, carver.paints[head]);
  PegBehind(part, eye, 0.0062f, 0.0080f, carver.wood);
  PegBehind(part, eye, 0.0072f, 0.0054f, carver.crest);
}

void Bridge(Part& part, float low, int head, const Carver& carver) {
  // The bridge covers the seam where the cheeks meet. It starts inside the wood at z 0.014, and
  // its upper end goes past the 0.74 where the brow begins.
  float from = low + HeadHigh * 0.36f, to = low + HeadHigh * 0.78f;
  part.Loft({Outline{{-0.0052f, from, 0.014f},
                     {0.0052f, from, 0.014f},
                     {0.0052f, from, Deep + 0.008f},
                     {-0.0052f, from, Deep + 0.008f}},
             Outline{{-0.0035f, to, 0.014f},
                     {0.0035f, to, 0.014f},
                     {0.0035f, to, Deep + 0.002f},
                     {-0.0035f, to, Deep + 0.002f}}},
            carver.paints[(head + 2) % Heads]);
}

void Brow(Part& part, float low, int head, const Carver& carver) {
  float from = low + HeadHigh * 0.74f, to = low + HeadHigh;
  part.Loft({Cut(from, 0.98f), Cut(from + 0.006f, 1.06f), Cut(to, 0.9f)}, carver.paints[head]);
  // They frown the more, the higher they are.
  float frown = 0.0012f * static_cast<float>(head + 1);
  // The inner end is lowered by `frown` and the outer one raised by it: by 0.0012 on the lowest
  // head, and by 0.0036 on the third.
  for (float side : Hide::Sides)
    part.Loft({Outline{{side * 0.003f, from - frown, Deep * 0.9f},
                       {side * 0.003f, from - frown, Deep + 0.007f},
                       {side * 0.003f, from + 0.0055f - frown, Deep + 0.006f},
                       {side * 0.003f, from + 0.0055f - frown, Deep * 0.9f}},
               Outline{{side * 0.027f, from + frown, Deep * 0.6f},
                       {side * 0.027f, from + frown, Deep * 0.9f},
                       {side * 0.027f, from + 0.006f + frown, Deep * 0.9f},
                       {side * 0.027f, from + 0.006f + frown, Deep * 0.6f}}},
              carver.paints[(head + 1) % Heads]);
}

// ---- what hangs on it

// A flat leaf of wood with a ridge along its middle.
void Leaf(Part& part, Vec3 root, Vec3 tip, float wide, Color color, Color tipColor) {
  // `way` must not be zero or run along z, as the cross product would then give no width. The cut
  // below is a diamond, and its corner toward +z makes the ridge.
  Vec3 way = tip - root, aside = Cross(way.Normalized(), Forward) * wide;
  Vec3 knee = root + way * 0.62f;
  auto cut = [&](const Vec3& middle, float size) {
    return Outline{middle - aside * size, middle + Forward * 0.0035f * size, middle + aside * size,
                   middle - Forward * 0.0035f * size};
  };
  part.Loft({cut(root, 0.45f), cut(knee, 1)}, color);
  part.Loft({cut(knee, 1), cut(tip, 0.12f)}, tipColor);
}

void WingEar(Part& part, float side, int head, const Carver& carver) {
  float span = head == 1 ? 0.046f : 0.022f;
  for (int row = 0; row < 3; ++row) {
    // On head 1 the rows reach 0.046, 0.036 and 0.026 out, each lower than the last and 0.002
    // further back.
    float out = span * (1 - 0.22f * static_cast<float>(row)), up = 0.014f - 0.012f * static_cast<float>(row);
    Leaf(part, Up * (up * 0.5f), {side * out, up + 0.006f, -0.002f * static_cast<float>(row)}, 0.0062f,
         carver.paints[(head + row) % Heads], carver.paints[(head + row + 1) % Heads]);
  }
}

void HornEar(Part& part, float side, int head, const Carver& carver) {
  float size = head == 1 ? 1.25f : 0.85f;
  Outline line;
  for (Vec2 knee :
       {Vec2{0, 0}, Vec2{0.014f, -0.003f}, Vec2{0.026f, 0.004f}, Vec2{0.029f, 0.017f}, Vec2{0.022f, 0.026f}})
    line.push_back(Vec3{side * knee.x, knee.y, 0} * size);
  Hide::Horn(part, line, 0.0062f * size, carver.crest, carver.crestTip);
}

void AntlerEar(Part& part, float side, int head, const Carver& carver) {
  float size = head == 2 ? 1.35f : 0.8f;
  auto at = [&](float x, float y) { return Vec3{side * x, y, 0} * size; };
  Hide::Horn(part, {at(-0.002f, 0), at(0.016f, 0.004f), at(0.027f, 0.018f), at(0.028f, 0.036f)},
             0.0042f * size, carver.crest, carver.crestTip);
  // Both tines start almost on a knee of the main horn, so that they seem to grow out of it.
  Hide::Horn(part, {at(0.017f, 0.005f), at(0.018f, 0.014f), at(0.015f, 0.024f)}, 0.003f * size, carver.crest,
             carver.crestTip);
  Hide::Horn(part, {at(0.026f, 0.017f), at(0.036f, 0.024f), at(0.041f, 0.034f)}, 0.003f * size, carver.crest,
             carver.crestTip);
}

void SpoolEar(Part& part, float side, int head, const Carver& carver) {
  Vec3 middle = Right * (side * 0.007f);
  part.Box(middle, {0.013f, 0.026f, 0.017f}, carver.paints[head]);
  part.Box(middle + Vec3{side * 0.006f, 0, 0}, {0.010f, 0.016f, 0.012f}, carver.crest);
  Peg(part, middle + Forward * 0.007f, 0.004f, 0.0062f, carver.paints[(head + 1) % Heads]);
  Peg(part, middle + Forward * 0.007f, 0.0055f, 0.003f, carver.crestTip);
}

void Beak(Part& part, int head, const Carver& carver) {
  float reach = head == 1 ? 0.030f : 0.019f;
  Hide::Horn(
      part,
      {{0, 0.004f, -0.004f}, {0, 0.004f, reach * 0.5f}, {0, -0.002f, reach * 0.9f}, {0, -0.012f, reach}},
      0.0088f, carver.crest, carver.crestTip);
}

void Snout(Part& part, int head, const Carver& carver) {
  Knob(part, {0, -0.001f, 0.004f}, {0.0105f, 0.0068f, 0.0075f}, carver.crest);
  for (float side : Hide::Sides)
    Knob(part, {side * 0.0048f, -0.0028f, 0.0105f}, {0.0018f, 0.0018f, 0.0012f}, black);
  if (head == 1) Knob(part, {0, 0.0075f, 0.004f}, {0.004f, 0.004f, 0.004f}, carver.crestTip);
}

void SteppedNose(Part& part, int head, const Carver& carver) {
  part.Box({0, 0.001f, 0.003f}, {0.016f, 0.009f, 0.010f}, carver.paints[(head + 1) % Heads]);
  part.Box({0, -0.002f, 0.007f}, {0.010f, 0.006f, 0.009f}, carver.crest);
}

void Tusk(Part& part, float side, int head, const Carver& carver) {
  // The root is not multiplied by this, so a tusk of either size starts at the same place and then
  // bends forward and up.
  float size = head == 0 ? 1.2f : 0.85f;
  Hide::Horn(part,
             {{0, -0.003f, -0.002f},
              Vec3{side * 0.003f, -0.002f, 0.008f} * size,
              Vec3{side * 0.005f, 0.006f, 0.012f} * size,
              Vec3{side * 0.004f, 0.015f, 0.011f} * size},
             0.0036f * size, carver.pale, carver.pale);
}

// ---- the crest: five of them, from left to right

Vec3 Fan(int number, float length) {
  // From -64 to 64 degrees in steps of 32, so number 2 stands upright.
  return Quat::AxisAngle(Forward, 32 * static_cast<float>(number - 2)) * Up * length;
}

void Plume(Part& part, int number, const Carver& carver) {
  float length = 0.060f - 0.006f * static_cast<float>(std::abs(number - 2));
  Leaf(part, {}, Fan(number, length), 0.0115f, carver.paints[number % Heads], carver.crestTip);
}

void Flame(Part& part, int number, const Carver& carver) {
  float length = 0.054f - 0.007f * static_cast<float>(std::abs(number - 2)),
        lean = static_cast<float>(number - 2);
  // The flame leaves this straight line at 0.4 and 0.75 of its length and is back on it at the
  // tip. The 0.003 that does not depend on `lean` gives the middle one a curl too.
  Vec3 way = Fan(number, length);
  Hide::Horn(
      part, {{}, way * 0.4f + Right * (lean * -0.003f), way * 0.75f + Right * (lean * -0.002f + 0.003f), way},
      0.0095f, carver.crest, carver.crestTip);
}

void Spike(Part& part, int number, const Carver& carver) {
  float length = number % 2 ? 0.032f : 0.052f;
  Hide::Horn(part, {{}, Fan(number, length * 0.5f) + Forward * 0.002f, Fan(number, length)}, 0.0052f,
             carver.crest, carver.crestTip);
}

void Ray(Part& part, int number, const Carver& carver) {
  // `aside` is half the width at the foot. The tip keeps a fifth of it, so the rays narrow like
  // wedges.
  Vec3 way = Fan(number, 0.046f), aside = Cross(way.Normalized(), Forward) * 0.0135f;
  part.Loft({Outline{-aside - Forward * 0.003f, aside - Forward * 0.003f, aside + Forward * 0.003f,
                     -aside + Forward * 0.003f},
             Outline{way - aside * 0.2f - Forward * 0.003f, way + aside * 0.2f - Forward * 0.003f,
                     way + aside * 0.2f + Forward * 0.003f, way - aside * 0.2f + Forward * 0.003f}},
            number % 2 ? carver.crestTip : carver.crest);
}

// ---- all of it

float FootOf(int head) { return FirstHead + HeadHigh * static_cast<float>(head); }

// Adds each piece by its middle.
using Adder = std::function<void(const Vec3& middle, const std::function<void(Part&)>& carve)>;

// Hands on the tusks, nose and ears of each head, then the crest, then the trunk. For three heads
// that is 3 * 5 + 5 loose pieces and 3 * 5 + 1 of the trunk, which makes 36. The carving functions
// refer to variables of these loops, so an Adder must call them before it returns and must not
// keep them.
void AddPieces(const Carver& carver, int heads, const Adder& add) {
  auto addToTrunk = [&](float middle, const std::function<void(Part&)>& carve) {
    // A piece of the trunk is carved at its height in the pole and then moved down by `middle`, so
    // that its origin lies in its own middle and the Adder's shift brings it back. The lowest
    // brow, from 0.051 to 0.064, thus becomes -0.0065 to 0.0065 around 0.0575.
    add(Up * middle, [&](Part& part) {
      Part whole;
      carve(whole);
      part.Join(whole, {Up * -middle, {}});
    });
  };

  for (int head = 0; head < heads; ++head) {
    float low = FootOf(head);
    // A pole with more than three heads starts over: the fourth is carved like the first.
    int kind = head % Heads;
    for (float side : Hide::Sides)
      add({side * 0.015f, low + HeadHigh * 0.2f, Deep}, [&](Part& part) { Tusk(part, side, kind, carver); });
    add({0, low + HeadHigh * 0.46f, Deep + 0.003f}, [&](Part& part) { carver.nose(part, kind, carver); });
    for (float side : Hide::Sides)
      add({side * Wide * 0.9f, low + HeadHigh * 0.6f, 0},
          [&](Part& part) { carver.ear(part, side, kind, carver); });
  }
  float top = FootOf(heads);
  for (int number = 0; number < 5; ++number)
    add({0.0075f * static_cast<float>(number - 2),
         top + 0.014f - 0.003f * static_cast<float>(std::abs(number - 2)), 0},
        [&](Part& part) { carver.feather(part, number, carver); });

  // A second round over the heads, because everything loose has to be numbered before the trunk.
  for (int head = 0; head < heads; ++head) {
    float low = FootOf(head);
    int kind = head % Heads;
    addToTrunk(low + HeadHigh * 0.17f, [&](Part& part) { Chin(part, low, kind, carver); });
    for (Side side : {Side::Right, Side::Left})
      addToTrunk(low + HeadHigh * 0.54f, [&](Part& part) { Cheek(part, low, kind, side, carver); });
    addToTrunk(low + HeadHigh * 0.57f, [&](Part& part) { Bridge(part, low, kind, carver); });
    addToTrunk(low + HeadHigh * 0.87f, [&](Part& part) { Brow(part, low, kind, carver); });
  }
  addToTrunk(top + 0.007f, [&](Part& part) {
    part.Loft({Cut(top, 0.96f), Cut(top + 0.008f, 0.9f), Cut(top + 0.015f, 0.6f)}, carver.wood);
  });
}

void Build(Draft& model, const Carver& carver) {
  int pieces = 0;
  AddPieces(carver, Heads, [&](const Vec3& middle, const std::function<void(Part&)>& carve) {
    // The running number goes into the name, so the order in AddPieces decides which piece is
    // which. `middle` goes into the pose and not into the corners, which lets a piece turn about
    // it.
    Part& part = model.Add(Numbered("Childs", pieces++), "solid");
    part.pose.position = middle;
    carve(part);
  });
  Part& foundation = model.Add("Foundation", "solid");
  foundation.Loft({Cut(-0.03f, 1.45f), Cut(0.007f, 1.4f), Cut(0.009f, 1.3f)}, {0.50f, 0.49f, 0.47f});
  foundation.Loft({Cut(0.008f, 1.15f), Cut(FirstHead, 1.1f)}, {0.62f, 0.60f, 0.56f});
  // The heart reaches 0.008 into the cap above the last head. Its radius of 0.017 at the foot is
  // well below `Wide` and `Deep`, so the trunk hides it while it is whole.
  model.Add("Heart", "totem-heart")
      .Pole(Up * FirstHead, Up * (FootOf(Heads) + 0.008f), 0.017f, 0.012f, 8, carver.heart);
}

// Hot jungle, rice terraces, ice, and red rock.
const Carver carvers[] = {
    {{0.45f, 0.27f, 0.15f},
     {0.97f, 0.93f, 0.82f},
     {1.0f, 0.62f, 0.16f},
     {Color{0.80f, 0.18f, 0.11f}, Color{0.06f, 0.50f, 0.48f}, Color{0.95f, 0.66f, 0.16f}},
     {0.95f, 0.66f, 0.16f},
     {0.98f, 0.90f, 0.55f},
     WingEar,
     Beak,
     Plume},
    {{0.55f, 0.10f, 0.08f},
     {0.98f, 0.94f, 0.84f},
     {1.0f, 0.78f, 0.30f},
     {Color{0.78f, 0.13f, 0.09f}, Color{0.12f, 0.46f, 0.32f}, Color{0.92f, 0.68f, 0.22f}},
     {0.92f, 0.68f, 0.22f},
     {1.0f, 0.88f, 0.50f},
     HornEar,
     Snout,
     Flame},
    {{0.24f, 0.25f, 0.32f},
     {0.92f, 0.94f, 0.95f},
     {0.40f, 0.88f, 1.0f},
     {Color{0.17f, 0.33f, 0.55f}, Color{0.62f, 0.16f, 0.20f}, Color{0.55f, 0.74f, 0.82f}},
     {0.80f, 0.76f, 0.68f},
     {0.98f, 0.97f, 0.92f},
     AntlerEar,
     Beak,
     Spike},
    {{0.72f, 0.47f, 0.30f},
     {0.97f, 0.92f, 0.78f},
     {0.35f, 1.0f, 0.80f},
     {Color{0.10f, 0.58f, 0.58f}, Color{0.86f, 0.36f, 0.12f}, Color{0.93f, 0.74f, 0.28f}},
     {0.93f, 0.74f, 0.28f},
     {0.12f, 0.60f, 0.60f},
     SpoolEar,
     SteppedNose,
     Ray},
};

// The sea is a template argument because the list takes builders that are given nothing but the
// model. Each index makes a function of its own.
template <int sea>
void TotemOf(Draft& model) {
  Build(model, carvers[sea]);
}

const PropList props{{"ashore/totem", TotemOf<0>},
                     {"ashore/totem-1", TotemOf<1>},
                     {"ashore/totem-2", TotemOf<2>},
                     {"ashore/totem-3", TotemOf<3>}};

}  // namespace

// The same carving joined into a single part: each piece is moved to its middle by Join, where
// Build sets a pose. `sea` must be 0 to 3, a row of `carvers`, while `heads` may exceed three.
Part TotemPole(int sea, int heads) {
  const Carver& carver = carvers[sea];
  Part pole;
  AddPieces(carver, heads, [&](const Vec3& middle, const std::function<void(Part&)>& carve) {
    Part piece;
    carve(piece);
    pole.Join(piece, {middle, {}});
  });
  // Instead of a foundation there is a shaft of the same wood, which goes down to -0.15 and ends
  // where the first chin begins.
  pole.Loft({Cut(-0.15f, 0.95f), Cut(FirstHead, 0.9f)}, carver.wood);
  return pole;
}
