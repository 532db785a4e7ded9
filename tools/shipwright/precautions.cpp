// What the Protectorate puts up, so that nobody comes to harm.

#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color white{0.97f, 0.95f, 0.90f}, rose{0.93f, 0.62f, 0.58f}, mint{0.60f, 0.82f, 0.74f},
    red{0.84f, 0.20f, 0.14f}, stone{0.68f, 0.66f, 0.60f}, timber{0.42f, 0.28f, 0.17f},
    darkTimber{0.27f, 0.18f, 0.12f}, moss{0.42f, 0.50f, 0.34f}, gold{1.0f, 0.78f, 0.28f},
    hemp{0.80f, 0.70f, 0.50f};

// Its pole leans by so many degrees.
void Parasol(Part& part, Vec3 foot, float radius, float height, float lean, Color color) {
  constexpr int ribs = 12;
  // Built upright around the origin, in a part of its own, so that the Join at the end can lean
  // the whole about its foot. The pole starts 0.2 below that foot and so still reaches into the
  // ground when it leans.
  Part one;
  one.Pole(Up * -0.2f, Up * (height + radius * 0.1f), radius * 0.035f, radius * 0.025f, 7, darkTimber);
  one.Pole(Up * (height + radius * 0.08f), Up * (height + radius * 0.2f), radius * 0.035f, 0.003f, 6, gold);
  // Rim, waist and top give the cloth two slopes: from the waist outward it falls 0.24 of the
  // radius over 0.44, further in only 0.18 over 0.56.
  std::vector<Vec3> rim = Ring(Up * (height - radius * 0.34f), radius, ribs),
                    waist = Ring(Up * (height - radius * 0.1f), radius * 0.56f, ribs);
  const Vec3 top = Up * (height + radius * 0.08f);
  for (size_t i = 0; i < ribs; ++i) {
    size_t next = (i + 1) % ribs;
    // The number of ribs must stay even, or two strips of one colour would meet where the last
    // joins the first.
    Color cloth = i % 2 ? white : color;
    // The cloth is laid twice in the same place, once for each side, and the lower side is darker
    // as it lies in shade.
    for (Vec3 facing : {Up, -Up}) {
      Color seen = Darker(cloth, facing.y > 0 ? 1 : 0.62f);
      one.Face({rim[i], rim[next], waist[next], waist[i]}, facing, seen);
      one.Face({waist[i], waist[next], top}, facing, seen);
    }
    one.Pole(Up * (height * 0.72f), waist[i], radius * 0.008f, radius * 0.008f, 3, timber);
  }
  part.Join(one, {foot, Quat::AxisAngle(Forward, lean)});
}

// Nobody is to get too much sun.
void Parasols(Draft& model) {
  Part& part = model.Add("Parasols", "hull");
  RoundTower(part, Up * -Footing, 0.6f, 0.55f, Footing, 16, Darker(stone, 0.85f));
  part.Loft({Ring(Up * -0.012f, 0.58f, 16), Ring(Up * 0.015f, 0.57f, 16)}, stone);
  for (int step = 1; step <= 6; ++step) {
    // Each step is a block from -Footing up to `top`, which falls by 0.038 a step, from -0.023 to
    // -0.213. They are 0.05 deep but only 0.045 apart, so that no gap opens between them.
    float top = 0.015f - 0.038f * static_cast<float>(step), way = 0.56f + 0.045f * static_cast<float>(step);
    part.Box({0, (top - Footing) / 2, way}, {0.2f, top + Footing, 0.05f},
             Darker(stone, step % 2 ? 0.95f : 0.85f));
  }
  // No shrub stands within 35 degrees of the front, where the steps go down.
  for (float angle : {35.0f, 75.0f, 115.0f, -35.0f, -75.0f, -115.0f})
    Shrub(part, Quat::Yaw(angle) * Forward * 0.5f + Up * 0.015f, 0.07f, 0.08f, moss, 0.02f);
  Parasol(part, {}, 0.95f, 1.55f, 5, red);
  Parasol(part, {0.42f, 0, 0.3f}, 0.2f, 0.3f, -6, mint);
  Parasol(part, {-0.4f, 0, 0.32f}, 0.2f, 0.28f, 7, gold);
  Parasol(part, {0.05f, 0, 0.46f}, 0.18f, 0.25f, 0, red);
  for (Vec3 seat : {Vec3{0.42f, 0.03f, 0.4f}, Vec3{-0.42f, 0.03f, 0.42f}, Vec3{-0.28f, 0.03f, 0.34f}})
    part.Pole(seat - Up * 0.03f, seat + Up * 0.02f, 0.03f, 0.035f, 7, timber);
}

// A ring of cork, red and white, that looks along +z.
void Lifebuoy(Part& part, Vec3 middle, float radius, float thick, int pieces) {
  // Counts from the top toward +x. Place `pieces` is the top again, so the last piece closes the
  // ring.
  auto at = [&](int i, float away) {
    float angle = 2 * Pi * Share(i, pieces);
    return middle + Vec3{std::sin(angle), std::cos(angle), 0} * away;
  };
  for (int i = 0; i < pieces; ++i)
    part.Pole(at(i, radius), at(i + 1, radius), thick, thick, 8, i * 8 / pieces % 2 ? red : white);
  // The rope hangs in four loops, held at the quarters and slack between them. `pieces` must be a
  // multiple of 8, or the slack would not be in the middle of its loop; 16 and 24 are.
  for (int i = 0; i < pieces; i += pieces / 4) {
    Vec3 slack[] = {at(i, radius + thick), at(i + pieces / 8, radius + thick * 1.7f),
                    at(i + pieces / 4, radius + thick)};
    Rail(part, slack, thick * 0.15f, hemp);
  }
}

// It keeps nobody out. It sees to it that nobody falls in. The walk behind it runs back into the hill, and
// the wall below holds that wherever the ground falls away.
void GardenWall(Draft& model) {
  constexpr int pieces = 5;
  constexpr float width = 0.3f, height = 0.15f, end = width * pieces / 2, deep = 0.5f, foot = 0.06f;
  // `below` is a separate part, so that the stones are laid on the masonry alone and not on the
  // painted wall that follows.
  Part &part = model.Add("Wall", "walls"), below;
  below.Loft({Oblong({0, -1.1f, -deep / 2}, 2 * end + 0.4f, deep + 0.4f),
              Oblong({0, 0.02f - foot, -deep / 2}, 2 * end + 0.18f, deep + 0.2f)},
             stone);
  below.Loft({Oblong({0, -foot, -deep / 2}, 2 * end, deep), Oblong({0, height, -deep / 2}, 2 * end, deep)},
             stone);
  below.LayStones({0.11f, 0.05f});
  part.Join(below);
  for (int i = 0; i < pieces; ++i) {
    // The 2 is the middle one of five pieces, which puts them from -0.6 to 0.6; it has to change
    // along with `pieces`.
    float x = (static_cast<float>(i) - 2) * width;
    Color color = i % 2 ? rose : white;
    // Reaches from -foot to `height`: the middle at 0.045 and a size of 0.21 give -0.06 to 0.15.
    // The side walls below are reckoned alike.
    part.Box({x, (height - foot) / 2, 0.02f}, {width, height + foot, 0.1f}, color);
    part.Pole({x - width / 2, height, 0.02f}, {x + width / 2, height, 0.02f}, 0.065f, 0.065f, 8,
              Darker(color, 1.04f));
    part.Pole({x, height, 0}, {x, height + 0.15f, 0}, 0.009f, 0.009f, 4, mint);
    // The wall's face is at z = 0.07 and the ring is 0.018 thick, so at 0.09 it hangs just clear
    // of it.
    if (i % 2) Lifebuoy(part, {x, 0.05f, 0.09f}, 0.05f, 0.018f, 16);
  }
  for (float side : {-end, end}) {
    part.Box({side, (height - foot) / 2, -deep / 2}, {0.1f, height + foot, deep}, rose);
    part.Pole({side, height, 0.04f}, {side, height, -deep}, 0.065f, 0.065f, 8, Darker(rose, 1.04f));
    for (float back : {0.02f, -deep}) {
      part.Box({side, 0.13f, back}, {0.135f, 0.38f, 0.135f}, rose);
      part.Loft({Oblong({side, 0.32f, back}, 0.16f, 0.16f), Oblong({side, 0.37f, back}, 0.05f, 0.05f)},
                white);
    }
  }
  for (float up : {0.1f, 0.15f})
    part.Pole({-end, height + up, 0}, {end, height + up, 0}, 0.008f, 0.008f, 4, mint);
}

// A hand of stone has come up from the sea, and holds a parasol over whoever bathes there.
void KindHand(Draft& model) {
  Part& part = model.Add("Hand", "masonry");
  // The pole must stay upright at this x and z, since the fingers and the thumb below are bent
  // around just that line.
  Parasol(part, {-0.02f, 0.2f, 0.13f}, 1.15f, 2.1f, 0, red);
  Sculpt(part,
         {{{{0.03f, -0.7f, -0.03f}, 0.22f},
           {{0.02f, -0.1f, -0.03f}, 0.18f, 0.16f},
           {{0.01f, 0.27f, -0.04f}, 0.145f, 0.115f},
           {{0.01f, 0.42f, -0.06f}, 0.2f, 0.125f},
           {{0.02f, 0.6f, -0.07f}, 0.235f, 0.12f},
           {{0.02f, 0.82f, -0.07f}, 0.235f, 0.11f},
           {{0.02f, 0.97f, -0.06f}, 0.2f, 0.085f},
           {{0.02f, 1.02f, -0.055f}, 0.09f, 0.03f}},
          Forward},
         28, 20);
  // It lies close around the wrist.
  for (auto [low, high, wide] : {Vec3{0.17f, 0.28f, 0.17f}, {0.16f, 0.185f, 0.182f}, {0.265f, 0.29f, 0.182f}})
    part.Tube(4, 24, [&](int ring, int side) {
      // Four rings make one hoop: from 0.14 out to `wide` at `low`, up to `high`, and back in to
      // 0.14. Yaw counts in degrees, unlike the angles in Lifebuoy.
      Vec3 out = Quat::Yaw(-360 * Share(side, 24)) * Forward * (ring % 3 ? wide : 0.14f);
      return Part::Knot{{out + Vec3{0.01f, ring < 2 ? low : high, -0.035f}}, gold};
    });
  for (int finger = 0; finger < 4; ++finger) {
    // The middle ones are the longest, and each is thickest at its joints.
    const float up = 0.5f + 0.126f * static_cast<float>(finger), size = finger % 3 ? 1.04f : 0.95f;
    // `size` changes only how thick a finger is, not how far it reaches: 1.04 for fingers 1 and 2,
    // 0.95 for 0 and 3. Their heights run from 0.5 to 0.878.
    auto joint = [&](float x, float z, float thick) { return Limb::Rib{{x, up, z}, thick * size}; };
    // The ribs go from the palm outward, around the pole and back toward the palm. The last is
    // almost without thickness, which brings the tip to a point.
    Sculpt(part,
           {{joint(0.1f, -0.08f, 0.06f), joint(0.22f, -0.04f, 0.072f), joint(0.258f, 0.06f, 0.064f),
             joint(0.24f, 0.17f, 0.069f), joint(0.15f, 0.245f, 0.06f), joint(0.05f, 0.25f, 0.062f),
             joint(-0.03f, 0.215f, 0.052f), joint(-0.075f, 0.175f, 0.034f), joint(-0.09f, 0.16f, 0.002f)}},
           28, 14);
  }
  // The thumb lies across the fingers.
  Sculpt(part,
         {{{{-0.08f, 0.4f, -0.05f}, 0.09f},
           {{-0.18f, 0.5f, 0.04f}, 0.096f},
           {{-0.2f, 0.585f, 0.16f}, 0.078f},
           {{-0.155f, 0.66f, 0.265f}, 0.078f},
           {{-0.07f, 0.72f, 0.33f}, 0.064f},
           {{0.02f, 0.755f, 0.355f}, 0.05f},
           {{0.06f, 0.765f, 0.355f}, 0.03f},
           {{0.075f, 0.77f, 0.352f}, 0.002f}}},
         28, 14);
}

// As high as a church, for whoever is in great need.
void GreatLifebuoy(Draft& model) {
  Part& part = model.Add("Lifebuoy", "hull");
  // The base goes down from 0.1 to -Footing.
  part.Box(Up * ((0.1f - Footing) / 2), {1.1f, 0.1f + Footing, 0.44f}, stone);
  part.Box(Up * 0.16f, {0.8f, 0.14f, 0.34f}, white);
  // The lowest point of the ring is 0.98 - 0.66 - 0.16 = 0.16, and the white block ends at 0.23,
  // so the ring is sunk into it and does not merely touch it.
  Lifebuoy(part, Up * 0.98f, 0.66f, 0.16f, 24);
}

}  // namespace

// Nothing else here uses this object: constructing it, as the program starts, is what adds these
// props to the common list.
static const PropList props{{"parasols", Parasols},
                            {"garden-wall", GardenWall},
                            {"kind-hand", KindHand},
                            {"great-lifebuoy", GreatLifebuoy}};
