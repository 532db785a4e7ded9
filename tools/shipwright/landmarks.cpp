// What makes a place one's own: each of these is known by its outline, from as far as one sees it.

#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/totems.h"

namespace {

// Builds the landmarks, one function for each name in the list at the end. Such a function takes a
// Draft, adds a part or two, and sets poles, boxes and lofted rings into them by plain
// coordinates, with y upwards and the ground near 0. Pieces that repeat, tilt or glow are often
// made in a loose Part first and then joined at a pose. What should turn, the sails and the wheel,
// stays a part of its own. Scattered details come from a Chance within the function, so they
// depend on the order of the draws.
const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, stone{0.66f, 0.63f, 0.58f},
    darkStone{0.43f, 0.42f, 0.41f}, moss{0.40f, 0.48f, 0.30f}, iron{0.17f, 0.16f, 0.18f},
    rust{0.48f, 0.26f, 0.16f}, white{0.96f, 0.94f, 0.88f}, bone{0.93f, 0.89f, 0.78f};
const Color ember{1.0f, 0.55f, 0.20f}, gold{1.0f, 0.78f, 0.28f}, vermilion{0.76f, 0.16f, 0.10f},
    teal{0.14f, 0.46f, 0.50f}, ochre{0.90f, 0.62f, 0.22f}, slate{0.30f, 0.34f, 0.40f},
    canvas{0.90f, 0.84f, 0.70f}, hemp{0.76f, 0.66f, 0.46f};

// ---- that people use

// Its sails are a part of their own, and turn around z.
void Windmill(Draft& model) {
  Part& part = model.Add("Tower", "masonry");
  House porch{0.16f, 0.34f, 0.1f, white, slate, Roof::Gable, 1, false, Footing};
  part.Join(porch.Build(), {{0, 0, 0.1f}, {}});
  RoundTower(part, {}, 0.2f, 0.125f, 0.62f, 10, white);
  part.Loft({Ring(Up * 0.3f, 0.24f, 10), Ring(Up * 0.315f, 0.24f, 10)}, timber);
  part.Loft({Ring(Up * 0.62f, 0.15f, 10), Ring(Up * 0.7f, 0.115f, 10), Ring(Up * 0.78f, 0.01f, 10)},
            vermilion);
  part.Pole({0, 0.67f, 0}, {0, 0.67f, 0.2f}, 0.018f, 0.016f, 6, darkTimber);

  Part& sails = model.Add("Sails", "hull");
  // The end of the axle above. The sails are laid out around 0 in their own part, so they spin
  // about this point; if the axle moves, this must move with it.
  sails.pose.position = {0, 0.67f, 0.2f};
  sails.Pole(-Forward * 0.01f, Forward * 0.03f, 0.03f, 0.02f, 7, darkTimber);
  for (float turn : {0.0f, 90.0f, 180.0f, 270.0f}) {
    Part arm;
    arm.Pole({}, Up * 0.52f, 0.01f, 0.006f, 4, darkTimber);
    // Six rungs, from 0.12 to 0.51, which the cloth from 0.11 to 0.51 covers.
    for (float y = 0.12f; y < 0.52f; y += 0.078f)
      arm.Pole({0, y, 0}, {0.12f, y, 0}, 0.004f, 0.004f, 4, timber);
    // At 0.006 the cloth lies just ahead of the rungs, whose radius is 0.004, so they do not poke
    // through it.
    Corner cloth[] = {{{0.012f, 0.11f, 0.006f}},
                      {{0.12f, 0.11f, 0.006f}},
                      {{0.12f, 0.51f, 0.006f}},
                      {{0.012f, 0.51f, 0.006f}}};
    arm.Sheet(cloth, canvas);
    sails.Join(arm, {{}, Quat::AxisAngle(Forward, turn)});
  }
}

void Chapel(Draft& model) {
  Part& part = model.Add("Chapel", "masonry");
  House nave{0.3f, 0.46f, 0.22f, white, {0.26f, 0.44f, 0.62f}, Roof::Gable, 1.2f, false};
  part.Join(nave.Build());
  // A wall with a bell in it stands on the gable.
  for (float x : {-0.07f, 0.07f}) part.Box({x, 0.43f, 0.21f}, {0.035f, 0.24f, 0.05f}, white);
  // The posts end at 0.55 and the lintel begins at 0.5425, so no gap shows. The bell's top, at
  // 0.53, hangs just beneath.
  part.Box({0, 0.56f, 0.21f}, {0.2f, 0.035f, 0.06f}, white);
  part.Pole({0, 0.46f, 0.21f}, {0, 0.53f, 0.21f}, 0.035f, 0.012f, 8, gold);
  Cross(part, {0, 0.57f, 0.21f}, 0.16f, darkTimber);
}

void Graves(Draft& model) {
  Part& part = model.Add("Graves", "masonry");
  Chance chance(12);
  for (int i = 0; i < 11; ++i) {
    // Four to a row, from -0.3 to 0.3, in three rows, of which eleven graves leave the last place
    // empty. A list in braces is worked through from left to right, so x gets its draw before z.
    Vec3 foot{(static_cast<float>(i % 4) - 1.5f) * 0.2f + chance(-0.03f, 0.03f), -0.03f,
              (static_cast<float>(i / 4) - 1) * 0.24f + chance(-0.03f, 0.03f)};
    // The mound's top comes to -0.03 - 0.1 + 0.15, which is 0.02 above the ground.
    part.Box(foot + Vec3{0, -0.1f, 0.07f}, {0.06f, 0.3f, 0.13f}, moss);
    part.Box(foot - Up * 0.05f, {0.024f, 0.12f, 0.02f}, stone);
    // Graves 0, 3, 6 and 9 get a slab, a little askew. The others get a cross, of bone where the
    // number is odd.
    if (i % 3)
      Cross(part, foot, chance(0.16f, 0.24f), i % 2 ? bone : timber);
    else
      part.Box(foot + Up * 0.02f, {0.08f, 0.24f, 0.02f}, stone, chance(-8, 8));
  }
}

// A warning to whoever comes here under a black flag: a cage hangs from an arm, with what is left in it.
void Gallows(Draft& model) {
  // The cage is made around x = 0 but at its final heights, since joining it shifts it sideways
  // alone. Its rope therefore has to end at 0.96, where the arm runs.
  Part &part = model.Add("Gallows", "hull"), cage;
  const Vec3 post{-0.18f, 0, 0}, end{0.22f, 0, 0};
  part.Loft({Ring(post - Up * Footing, 0.2f, 7), Ring(post + Up * 0.07f, 0.1f, 7)}, darkStone);
  part.Pole(post, post + Up, 0.032f, 0.024f, 5, darkTimber);
  part.Pole(post + Vec3{-0.07f, 0.96f, 0}, end + Vec3{0.05f, 0.96f, 0}, 0.022f, 0.02f, 5, darkTimber);
  part.Pole(post + Up * 0.7f, post + Vec3{0.22f, 0.95f, 0}, 0.015f, 0.015f, 4, darkTimber);
  // Each of the six bars slopes from the hanging point to a shoulder at 0.76 and then drops
  // straight down. The hoops, at 0.105, lie just outside them.
  for (Vec3 out : Ring({}, 0.1f, 6)) {
    cage.Pole(Up * 0.86f, out + Up * 0.76f, 0.006f, 0.006f, 3, iron);
    cage.Pole(out + Up * 0.76f, out + Up * 0.42f, 0.006f, 0.006f, 3, iron);
  }
  for (float height : {0.41f, 0.6f, 0.75f})
    cage.Loft({Ring(Up * height, 0.105f, 6), Ring(Up * (height + 0.012f), 0.105f, 6)}, iron, height < 0.5f);
  // A skull, ribs and legs.
  cage.Loft({Ring(Up * 0.66f, 0.03f, 7), Ring(Up * 0.7f, 0.045f, 7), Ring(Up * 0.75f, 0.03f, 7)}, bone);
  cage.Pole(Up * 0.5f, Up * 0.67f, 0.012f, 0.012f, 4, bone);
  for (float rib : {0.56f, 0.59f, 0.62f})
    cage.Loft({Ring(Up * rib, 0.05f, 6), Ring(Up * (rib + 0.012f), 0.05f, 6)}, bone);
  for (float x : {-0.03f, 0.03f}) cage.Pole({x, 0.42f, 0.03f}, {x * 0.6f, 0.51f, 0}, 0.012f, 0.012f, 4, bone);
  cage.Rope(Up * 0.86f, Up * 0.96f, 0.005f, iron);
  part.Join(cage, {end, {}});
}

// A basket of fire on a tower of stones.
void Beacon(Draft& model) {
  Part &part = model.Add("Beacon", "masonry"), fire;
  RoundTower(part, {}, 0.24f, 0.14f, 0.5f, 12, stone);
  // Comes before fire and irons are added, so that it has the tower alone to work on.
  part.LayStones();
  fire.Loft({Ring(Up * 0.5f, 0.1f, 9), Ring(Up * 0.57f, 0.11f, 9, 0.3f), Ring(Up * 0.62f, 0.05f, 9)}, ember);
  // Kindled in a part of its own, so that the glow belongs to the flames and not to the stones.
  fire.Kindle();
  part.Join(fire);
  // The basket widens upwards, from a radius of 0.1 at 0.5 to 0.16 at 0.74. At 0.57 it is 0.1175,
  // which just holds the flames of 0.11.
  auto on = [](int bar, float height) {
    return Quat::Yaw(45 * static_cast<float>(bar)) * Forward * (0.25f * height - 0.025f) + Up * height;
  };
  // The last piece of a hoop runs to bar 8, which is a full turn of 360 degrees and so closes on
  // bar 0.
  for (int bar = 0; bar < 8; ++bar) {
    part.Pole(on(bar, 0.5f), on(bar, 0.74f), 0.008f, 0.006f, 4, iron);
    for (float hoop : {0.57f, 0.68f}) part.Pole(on(bar, hoop), on(bar + 1, hoop), 0.006f, 0.006f, 4, iron);
  }
  // The steps draw in by 0.2 of their height, as the wall does on its way from 0.24 to 0.14 over a
  // height of 0.5.
  for (float y = 0.02f; y < 0.5f; y += 0.06f)
    part.Box({0, y, 0.24f - y * 0.2f}, {0.09f, 0.018f, 0.03f}, darkTimber);
}

void Watchtower(Draft& model) {
  Part& part = model.Add("Watchtower", "hull");
  std::vector<Vec3> low = Oblong({}, 0.34f, 0.34f), high = Oblong(Up * 0.66f, 0.22f, 0.22f);
  for (size_t i = 0; i < 4; ++i) {
    part.Pole(low[i] - Up * Footing, high[i], 0.017f, 0.014f, 5, darkTimber);
    size_t next = (i + 1) % 4;
    // A brace climbs from 0.05 of one leg to 0.47 of the next, and the upper one from 0.5 to 0.92,
    // so the two tiers stay apart.
    for (float from : {0.05f, 0.5f})
      part.Pole(Lerp(low[i], high[i], from), Lerp(low[next], high[next], from + 0.42f), 0.009f, 0.009f, 4,
                timber);
  }
  part.Box(Up * 0.67f, {0.36f, 0.022f, 0.36f}, timber);
  for (Vec3 corner : Oblong(Up * 0.67f, 0.32f, 0.32f))
    part.Pole(corner, corner + Up * 0.2f, 0.01f, 0.01f, 4, darkTimber);
  for (float side : {0.0f, 90.0f, 180.0f, 270.0f}) {
    Vec3 out = Quat::Yaw(side) * Forward;
    part.Box(out * 0.17f + Up * 0.72f, {0.34f, 0.07f, 0.012f}, timber, side);
  }
  part.Loft({Oblong(Up * 0.86f, 0.42f, 0.42f), Oblong(Up * 1.05f, 0.01f, 0.01f)}, {0.74f, 0.60f, 0.34f});
  // The rungs start below the ground and lean in by 0.1 of their height, about as the legs do,
  // which close in by 0.06 over 0.66.
  for (float y = -0.22f; y < 0.66f; y += 0.055f)
    part.Pole({-0.04f, y, 0.21f - y * 0.1f}, {0.04f, y, 0.21f - y * 0.1f}, 0.005f, 0.005f, 4, timber);
}

// Pointed stakes around a yard, with a gate ahead.
void Palisade(Draft& model) {
  Part& part = model.Add("Palisade", "hull");
  Chance chance(14);
  for (int i = 0; i < 68; ++i) {
    float turn = static_cast<float>(i) / 68 * 2 * Pi;
    // The stakes stand 5.3 degrees apart, so those at 0, 5.3 and 10.6 to either side are left out,
    // five in all. The first ones kept, at 15.9 degrees, stand 0.22 from the middle, right beside
    // the gate's posts at 0.17.
    if (std::fabs(SignedDegrees(turn * RadToDeg)) < 11) continue;
    Vec3 foot{std::sin(turn) * 0.8f, 0, std::cos(turn) * 0.8f};
    float height = chance(0.24f, 0.3f);
    Color color = Darker(timber, chance(0.75f, 1.2f));
    // About 0.074 from stake to stake and 0.07 thick, which leaves the fence almost closed.
    part.Pole(foot - Up * Footing, foot + Up * height, 0.035f, 0.033f, 5, color);
    part.Pole(foot + Up * height, foot + Up * (height + 0.05f), 0.033f, 0.002f, 5, Darker(color, 1.25f));
  }
  for (float x : {-0.17f, 0.17f})
    part.Pole({x, -0.2f, 0.79f}, {x, 0.46f, 0.79f}, 0.03f, 0.026f, 6, darkTimber);
  part.Pole({-0.24f, 0.41f, 0.79f}, {0.24f, 0.41f, 0.79f}, 0.022f, 0.022f, 5, darkTimber);
  House barracks{0.5f, 0.26f, 0.18f, {0.60f, 0.42f, 0.26f}, {0.48f, 0.30f, 0.20f}, Roof::Eaves, 1};
  part.Join(barracks.Build(), {{0, 0, -0.35f}, {}});
  part.Join(barracks.Build(), {{-0.42f, 0, 0.08f}, Quat::Yaw(90)});
}

// A shaft with its wheel, and a stream that drives it. The wheel is a part of its own, and turns around x.
void Mine(Draft& model) {
  Part& part = model.Add("Shaft", "hull");
  const Vec3 top{0, 0.78f, 0};
  for (Vec3 corner : Oblong({}, 0.34f, 0.42f))
    part.Pole(corner - Up * Footing, top, 0.018f, 0.014f, 5, darkTimber);
  for (float y : {0.25f, 0.5f})
    for (int side = 0; side < 4; ++side) {
      // The braces shrink as the legs close in on `top`. At 0.5 the oblong is 0.375 of its size on
      // the ground, where the legs themselves have come to 0.36.
      std::vector<Vec3> ring = Oblong(Up * y, 0.34f * (1 - y / 0.8f), 0.42f * (1 - y / 0.8f));
      part.Pole(ring[static_cast<size_t>(side)], ring[static_cast<size_t>((side + 1) % 4)], 0.01f, 0.01f, 4,
                timber);
    }
  part.Pole({-0.03f, 0.78f, 0}, {0.03f, 0.78f, 0}, 0.08f, 0.08f, 10, iron);
  part.Rope(top, {0, 0, 0.02f}, 0.004f, hemp);
  House shed{0.34f, 0.26f, 0.15f, timber, rust, Roof::Eaves, 0.8f};
  part.Join(shed.Build(), {{-0.48f, 0, -0.08f}, {}});
  // What was dug out.
  part.Loft({Ring({0.46f, -0.25f, -0.3f}, 0.38f, 8), Ring({0.46f, 0.2f, -0.32f}, 0.02f, 8, 0.3f)},
            {0.62f, 0.42f, 0.28f});
  // Seven trestles, whose tops fall from 0.39 to 0.31 along z so as to stay under the channel they
  // carry.
  for (float z = -0.5f; z < 0.55f; z += 0.17f)
    part.Pole({0.42f, -0.2f, z}, {0.42f, 0.35f - z * 0.08f, z}, 0.01f, 0.01f, 4, timber);
  // Falls towards the wheel and ends at z = 0.5, a little past 0.47, where the paddles reach
  // furthest back.
  part.Pole({0.42f, 0.4f, -0.55f}, {0.42f, 0.32f, 0.5f}, 0.03f, 0.03f, 4, timber);

  // The wheel turns in a pit.
  part.Box({0.42f, -0.055f - Footing / 2, 0.68f}, {0.2f, Footing, 0.46f}, darkStone);

  Part& wheel = model.Add("Wheel", "hull");
  // The paddles reach 0.21 from here, down to -0.05, and just clear the floor of the pit at
  // -0.055. A larger or lower wheel needs a deeper pit.
  wheel.pose.position = {0.42f, 0.16f, 0.68f};
  for (int i = 0; i < 12; ++i) {
    auto rim = [](int k, float radius) {
      // Twelve points, 30 degrees apart. Point 12 falls on point 0 again, which closes the rim.
      float angle = static_cast<float>(k) * Pi / 6;
      return Vec3{0, std::cos(angle) * radius, std::sin(angle) * radius};
    };
    for (float x : {-0.05f, 0.05f}) {
      Vec3 side = Right * x;
      wheel.Pole(rim(i, 0.19f) + side, rim(i + 1, 0.19f) + side, 0.009f, 0.009f, 4, darkTimber);
      if (i % 2) wheel.Pole(side, rim(i, 0.19f) + side, 0.006f, 0.006f, 4, timber);
    }
    wheel.Loft({{rim(i, 0.15f) - Right * 0.05f, rim(i, 0.15f) + Right * 0.05f, rim(i, 0.21f) + Right * 0.05f,
                 rim(i, 0.21f) - Right * 0.05f},
                {rim(i, 0.15f) - Right * 0.05f + Up * 0.006f, rim(i, 0.15f) + Right * 0.05f + Up * 0.006f,
                 rim(i, 0.21f) + Right * 0.05f + Up * 0.006f, rim(i, 0.21f) - Right * 0.05f + Up * 0.006f}},
               timber);
  }
}

// ---- that nobody remembers the makers of

constexpr float TotemSize = 3.7f;

void Totems(Draft& model) {
  Part& part = model.Add("Totems", "walls");
  for (int pole = 0; pole < 3; ++pole) {
    // The poles stand at -0.66, 0 and 0.66. The outer ones are set back by 0.66 * 0.66 * 0.2,
    // about 0.087, and turned 18.5 degrees in opposite ways.
    float x = (static_cast<float>(pole) - 1) * 0.66f;
    // The second number comes to 3, 5 and 4, since pole / 2 is a whole division: 0 for the first
    // pole and 1 for the last.
    part.Join(TotemPole(0, pole == 1 ? 5 : 3 + pole / 2), {{x, 0, -x * x * 0.2f}, Quat::Yaw(x * 28)},
              TotemSize);
  }
}

// The sign of an island where something lies buried. They look at whoever comes.
void CarvedPosts(Draft& model) {
  Part& part = model.Add("CarvedPosts", "walls");
  for (float side : {-1.0f, 1.0f})
    part.Join(TotemPole(0, side < 0 ? 4 : 5), {{side * 0.36f, 0, 0}, Quat::Yaw(side * -9)}, TotemSize);
}

void Stones(Draft& model) {
  Part& part = model.Add("Stones", "masonry");
  Chance chance(21);
  constexpr int count = 10;
  // Made around its own middle, so that the tilt of up to 3 degrees turns it in place. Each call
  // takes two draws, and another block would change the draws of those after it.
  auto block = [&](Vec3 middle, Vec3 size, float yaw, Color color) {
    Part one;
    one.Loft({Oblong(Up * (-size.y / 2), size.x, size.z),
              Oblong(Up * (size.y * 0.3f), size.x * 0.97f, size.z * 0.9f),
              Oblong(Up * (size.y / 2), size.x * 0.84f, size.z * 0.78f)},
             color);
    part.Join(one, {middle, Quat::FromEuler({chance(-3, 3), yaw, chance(-3, 3)})});
  };
  for (int i = 0; i < count; ++i) {
    float turn = 360.0f * static_cast<float>(i) / count;
    Vec3 out = Quat::Yaw(turn) * Forward * 0.62f;
    float height = chance(0.44f, 0.52f);
    // Whatever the height, the foot is at -0.28 and the top at `height`. For 0.5 the middle lies
    // at 0.11 and the block is 0.78 tall.
    block(out + Up * (height / 2 - 0.14f), {0.16f, height + 0.28f, 0.1f}, turn,
          Darker(stone, chance(0.75f, 1)));
    // Stones 1, 2, 6 and 7 carry a lintel to their neighbour, 18 degrees being half the way there.
    // Its underside is at 0.435 and the lowest stone can be 0.44, so it always sits in their tops.
    // It is 0.5 long, and the stones are 0.38 apart.
    if (i % 5 == 1 || i % 5 == 2)
      block(Quat::Yaw(turn + 18) * Forward * 0.6f + Up * 0.48f, {0.5f, 0.09f, 0.12f}, turn + 18,
            Darker(stone, 0.85f));
  }
  block(Up * 0.02f, {0.34f, 0.28f, 0.2f}, 20, darkStone);
}

void Pyramid(Draft& model) {
  Part &part = model.Add("Pyramid", "masonry"), fire;
  const Color pale{0.82f, 0.72f, 0.54f};
  // Reaches from 0.155 to 0.165 along z, just ahead of the shrine's wall at 0.15, which would
  // otherwise hide it.
  fire.Box({0, 1.13f, 0.16f}, {0.12f, 0.14f, 0.01f}, ember);
  fire.Kindle();
  part.Join(fire);
  for (int step = 0; step < 7; ++step) {
    float size = 1.9f - 0.22f * static_cast<float>(step), height = 0.15f * static_cast<float>(step);
    // The lowest step goes down to -0.4 and the others start on the one beneath. Step 0 is
    // therefore 0.55 tall, with its middle at -0.125.
    float foot = step == 0 ? -0.4f : height;
    part.Box(Up * ((foot + height + 0.15f) / 2), {size, height + 0.15f - foot, size},
             Darker(pale, step % 2 ? 0.86f : 1));
  }
  for (float side : {0.0f, 180.0f}) {
    Vec3 out = Quat::Yaw(side) * Forward;
    // Two stairs to a terrace: a stair goes in by 0.055 and up by 0.075, a terrace by 0.11 and
    // 0.15. If one pair changes, so must the other.
    for (int i = 0; i < 14; ++i)
      part.Box(out * (1.02f - 0.055f * static_cast<float>(i)) + Up * (0.075f * static_cast<float>(i)),
               {0.36f, 0.08f, 0.12f}, Darker(pale, 1.1f - 0.12f * static_cast<float>(i % 2)), side);
  }
  part.Box({0, 1.16f, 0}, {0.42f, 0.24f, 0.3f}, vermilion);
  part.Box({0, 1.3f, 0}, {0.5f, 0.06f, 0.38f}, pale);
  for (float x : {-0.14f, 0.0f, 0.14f}) part.Box({x, 1.39f, 0}, {0.06f, 0.14f, 0.24f}, ochre);
}

void Temple(Draft& model) {
  Part& part = model.Add("Temple", "masonry");
  const Color marble{0.92f, 0.89f, 0.82f};
  Chance chance(17);
  part.Box(Up * (0.02f - Footing / 2), {0.98f, Footing + 0.04f, 0.7f}, Darker(marble, 0.85f));
  part.Box(Up * 0.06f, {0.88f, 0.05f, 0.6f}, Darker(marble, 0.93f));
  for (int i = 0; i < 14; ++i) {
    // Columns 0 to 4 are the front row, 5 to 9 the back row, and 10 to 13 stand between them on
    // the two sides.
    bool isSide = i >= 10;
    float x = isSide ? (i % 2 ? 0.38f : -0.38f) : (static_cast<float>(i % 5) - 2) * 0.19f;
    float z = isSide ? (i < 12 ? 0.085f : -0.085f) : i < 5 ? 0.25f : -0.25f;
    // Columns 0, 1, 2, 5 and 6 are whole and take no draw. The others break off between 0.1 and
    // 0.42, so the test for 0.5 below finds the whole ones exactly and gives them a capital.
    float height = i < 3 || i == 5 || i == 6 ? 0.5f : chance(0.1f, 0.42f);
    part.Pole({x, 0.08f, z}, {x, 0.08f + height, z}, 0.034f, 0.028f, 8, marble);
    if (height == 0.5f) part.Box({x, 0.595f, z}, {0.09f, 0.03f, 0.09f}, marble);
  }
  // The beams need whole columns beneath: this one, from -0.44 to 0.06, lies on 0, 1 and 2, and
  // the next on 5 and 6. The third joins these two at the corners, above broken columns.
  part.Box({-0.19f, 0.64f, 0.25f}, {0.5f, 0.07f, 0.1f}, marble);
  part.Box({-0.285f, 0.64f, -0.25f}, {0.3f, 0.07f, 0.1f}, marble);
  part.Box({-0.38f, 0.64f, 0}, {0.1f, 0.07f, 0.5f}, marble);
  // A fallen column. The floor is at 0.085, so with a radius of 0.034 its middle lies at about
  // 0.117.
  part.Pole({0.1f, 0.117f, 0.26f}, {0.41f, 0.115f, 0.31f}, 0.034f, 0.03f, 8, Darker(marble, 0.9f));
  for (int i = 0; i < 7; ++i)
    part.Box({chance(-0.45f, 0.45f), 0.06f, chance(0.27f, 0.32f)},
             Vec3{0.08f, 0.08f, 0.07f} * chance(0.6f, 1.3f), Darker(marble, 0.85f), chance(0, 90));
}

// A raised hand, its palm towards +z and its thumb on that side. The rest stands on the bottom of the sea.
void AddHand(Part& part, float side) {
  // Mirrors x alone, so that one set of numbers serves for both hands.
  auto rib = [&](Vec3 place, float wide, float deep = 0) {
    return Limb::Rib{{place.x * side, place.y, place.z}, wide, deep};
  };
  Sculpt(part,
         {{rib({0, -0.6f, 0}, 0.2f, 0.19f), rib({0, -0.1f, 0}, 0.18f, 0.165f),
           rib({0, 0.2f, 0}, 0.15f, 0.125f), rib({0, 0.36f, 0}, 0.19f, 0.125f),
           rib({0, 0.54f, -0.01f}, 0.24f, 0.115f), rib({0, 0.7f, -0.015f}, 0.25f, 0.095f),
           rib({0, 0.8f, -0.01f}, 0.22f, 0.07f), rib({0, 0.84f, -0.01f}, 0.08f, 0.02f)},
          Forward},
         24, 20);
  struct {
    float root, tip, length;
  } fingers[] = {
      {0.185f, 0.25f, 0.46f}, {0.065f, 0.085f, 0.56f}, {-0.06f, -0.075f, 0.52f}, {-0.18f, -0.25f, 0.4f}};
  for (const auto& [root, tip, length] : fingers) {
    // The share -0.3 roots a finger inside the palm: the longest starts at 0.78 - 0.3 * 0.56,
    // about 0.61, while the palm reaches up to 0.84.
    auto joint = [&](float along, float bent, float thick) {
      return rib({Lerp(root, tip, along), 0.78f + length * along, bent}, thick);
    };
    // The girth swells and shrinks to show the knuckles, while the second number grows to 0.13 and
    // curls the finger towards the palm. The last two ribs lie close together and round off the
    // tip.
    Sculpt(part,
           {{joint(-0.3f, -0.02f, 0.06f), joint(0, -0.015f, 0.07f), joint(0.22f, 0, 0.058f),
             joint(0.42f, 0.01f, 0.062f), joint(0.6f, 0.035f, 0.051f), joint(0.74f, 0.06f, 0.054f),
             joint(0.9f, 0.1f, 0.045f), joint(0.97f, 0.125f, 0.028f), joint(0.98f, 0.13f, 0.002f)},
            Forward},
           20, 12);
  }
  // The ball of the thumb is a part of the palm.
  Sculpt(part,
         {{rib({0.07f, 0.3f, 0.03f}, 0.07f), rib({0.14f, 0.42f, 0.05f}, 0.1f),
           rib({0.235f, 0.54f, 0.08f}, 0.09f), rib({0.32f, 0.65f, 0.12f}, 0.068f),
           rib({0.375f, 0.75f, 0.15f}, 0.071f), rib({0.41f, 0.85f, 0.2f}, 0.057f),
           rib({0.425f, 0.91f, 0.24f}, 0.035f), rib({0.427f, 0.92f, 0.245f}, 0.002f)},
          Forward},
         20, 14);
  // It lies close around the wrist.
  for (auto [low, high, more] :
       {Vec3{0.1f, 0.23f, 0.014f}, {0.09f, 0.115f, 0.026f}, {0.215f, 0.24f, 0.026f}}) {
    // Follows the wrist, which narrows upwards; height * 4 reaches 1 at 0.25. At 0.1 the half
    // width is 0.1616 plus `out`.
    auto band = [&](float height, float out) {
      return Limb::Rib{Up * height, Lerp(0.168f, 0.152f, height * 4) + out,
                       Lerp(0.15f, 0.128f, height * 4) + out};
    };
    // The outline begins and ends 0.02 inside the wrist's measure, so that its open edges do not
    // show.
    Limb cuff{{band(low, -0.02f), band(low, more), band(high, more), band(high, -0.02f)}, Forward};
    part.Tube(4, 20, [&](int ring, int turn) {
      return Part::Knot{{cuff.Surface(Share(ring, 3), Share(turn, 20))}, gold};
    });
  }
}

void Hand(Draft& model) { AddHand(model.Add("Hand", "gate"), -1); }
void LeftHand(Draft& model) { AddHand(model.Add("Hand", "gate"), 1); }

// A straw rope with strips of paper, slack between two posts.
void HangStraw(Part& part, Vec3 from, Vec3 to) {
  constexpr int strands = 14;
  auto at = [&](int i) {
    // `slack` is 0 at both posts and 1 halfway. A quarter of the way along it is 0.75, and the
    // rope hangs 0.075 low.
    float along = Share(i, strands), slack = 4 * along * (1 - along);
    return Lerp(from, to, along) - Up * (0.1f * slack);
  };
  for (int i = 0; i < strands; ++i)
    part.Pole(at(i), at(i + 1), 0.026f, 0.02f, 6, Darker(hemp, i % 2 ? 1.1f : 0.9f));
  for (int i = 2; i < strands; i += 3) {
    Vec3 top = at(i) - Up * 0.015f;
    // A fold is 0.05 long and the next starts 0.045 lower, so they overlap a little and the strip
    // holds together.
    for (int fold = 0; fold < 3; ++fold, top += Vec3{0.016f, -0.045f, 0})
      part.Box(top - Up * 0.022f, {0.034f, 0.05f, 0.004f}, white);
  }
}

// It stands in the water, and a ship would pass through it if she were small.
void WaterGate(Draft& model) {
  constexpr float apart = 0.62f;
  Part& part = model.Add("Gate", "gate");
  // The iron shoe and the gold band are sleeves around the post. They must be wider than it, here
  // 1.12 to 1.2 times `thick`, or the post would swallow them. The stone base goes down 0.65 below
  // the foot.
  auto post = [&](Vec3 foot, Vec3 top, float thick, int sides) {
    Vec3 collar = Lerp(foot, top, 0.16f);
    part.Loft({Ring(foot - Up * 0.65f, thick * 2.1f, sides), Ring(foot + Up * 0.01f, thick * 1.8f, sides),
               Ring(foot + Up * 0.03f, thick * 1.5f, sides)},
              darkStone);
    part.Pole(foot, top, thick, thick * 0.84f, sides, vermilion);
    part.Pole(foot, collar, thick * 1.16f, thick * 1.12f, sides, iron);
    part.Pole(collar, Lerp(foot, top, 0.18f), thick * 1.2f, thick * 1.2f, sides, gold);
  };
  for (float x : {-apart, apart}) {
    // The feet stand 4 percent further out than the tops, so the posts lean inwards. They end at
    // 1.27, inside the lowest beam, which here spans about 1.26 to 1.32.
    post({x * 1.04f, 0.05f, 0}, {x, 1.27f, 0}, 0.065f, 12);
    part.Pole({x, 1.2f, 0}, {x, 1.27f, 0}, 0.066f, 0.085f, 12, iron);
    for (float z : {-0.28f, 0.28f}) {
      post({x * 1.04f, 0.03f, z}, {x * 1.02f, 0.5f, z}, 0.035f, 8);
      part.Loft({Oblong({x * 1.02f, 0.5f, z}, 0.12f, 0.12f), Oblong({x * 1.02f, 0.515f, z}, 0.12f, 0.12f),
                 Oblong({x * 1.02f, 0.56f, z}, 0.01f, 0.01f)},
                iron);
    }
    for (float y : {0.24f, 0.42f}) part.Box({x * 1.03f, y, 0}, {0.035f, 0.045f, 0.66f}, vermilion);
    // Wedges hold the beam where it goes through.
    for (float side : {-0.085f, 0.085f}) part.Box({x + side, 1.0f, 0}, {0.05f, 0.035f, 0.1f}, iron);
    // Caps the ends of the long beam: that reaches 0.62 * 1.25 = 0.775 to each side, and the cap
    // goes from there to 0.8.
    part.Box({x * 1.27f, 0.94f, 0}, {0.025f, 0.1f, 0.08f}, gold);
  }
  part.Box(Up * 0.94f, {apart * 2.5f, 0.085f, 0.065f}, vermilion);
  HangStraw(part, {-apart, 0.86f, 0.05f}, {apart, 0.86f, 0.05f});
  for (float z : {-0.04f, 0.04f}) {
    part.Box({0, 1.1f, z * 0.6f}, {0.17f, 0.23f, 0.03f}, gold);
    part.Box({0, 1.1f, z}, {0.125f, 0.185f, 0.012f}, teal);
    // The factor leads outwards on both faces, from 0.04 to 0.05, past the surface of the teal
    // board at 0.046.
    part.Pole({0, 1.1f, z}, {0, 1.1f, z * 1.25f}, 0.042f, 0.042f, 12, gold);
  }

  // Two beams under a roof, all of which rise to their ends.
  struct Layer {
    // Heights are counted from the bent middle line; the depths and `reach` are half measures. A
    // layer begins at the height where the one before it ends, which keeps the stack closed.
    float low, high, lowDeep, highDeep, reach;
    Color color;
  };
  for (const Layer& layer : {Layer{0, 0.065f, 0.065f, 0.065f, 0.9f, vermilion},
                             {0.065f, 0.12f, 0.085f, 0.09f, 0.96f, Darker(vermilion, 0.82f)},
                             {0.12f, 0.14f, 0.135f, 0.135f, 1.03f, gold},
                             {0.14f, 0.2f, 0.145f, 0.03f, 1.05f, iron}}) {
    constexpr int cuts = 14;
    std::vector<std::vector<Vec3>> rings;
    for (int i = 0; i <= cuts; ++i) {
      float x = Share(i, cuts) * 2 - 1;
      // Stays nearly level in the middle and rises at the ends: 0.02 at half the reach, 0.13 at
      // the full. The absolute value is needed, since a negative number has no real power of 2.6.
      Vec3 middle{x * layer.reach, 1.21f + 0.13f * std::pow(std::fabs(x), 2.6f), 0};
      rings.push_back(
          {middle + Vec3{0, layer.low, -layer.lowDeep}, middle + Vec3{0, layer.low, layer.lowDeep},
           middle + Vec3{0, layer.high, layer.highDeep}, middle + Vec3{0, layer.high, -layer.highDeep}});
    }
    part.Loft(rings, layer.color);
  }
}

// Of a chain on the ground: every second one lies flat.
void AddLink(Part& part, int number) {
  constexpr int corners = 8;
  constexpr Vec2 half{0.068f, 0.036f};
  constexpr float thick = 0.013f;
  auto along = static_cast<float>(number);
  // A link is 0.136 long but the next lies only 0.105 further on, so they reach into one another.
  Vec3 middle{0.42f + 0.105f * along, number % 2 ? -0.012f : 0.006f, 0.25f + 0.05f * std::sin(along * 0.8f)};
  // The yaw follows the bend of the chain: z changes by at most 0.04 for 0.105 of x, about 21
  // degrees. The 90 degrees lay odd links flat, and even ones lean by 12.
  Quat turn = Quat::Yaw(-20 * std::cos(along * 0.8f)) * Quat::FromEuler({number % 2 ? 90.0f : 12.0f, 0, 0});
  auto corner = [&](int i) {
    float angle = (static_cast<float>(i) + 0.5f) * 2 * Pi / corners;
    return middle + turn * Vec3{std::cos(angle) * half.x, std::sin(angle) * half.y, 0};
  };
  for (int i = 0; i < corners; ++i)
    part.Pole(corner(i), corner(i + 1), thick, thick, 5, i % 2 ? rust : Darker(rust, 0.9f));
}

// As tall as a house, and nobody knows of which ship.
void Anchor(Draft& model) {
  Part& part = model.Add("Anchor", "masonry");
  Part anchor;
  Forge(anchor,
        {{{Up * -0.03f, 0.066f}, {Up * 0.3f, 0.055f}, {Up * 1.1f, 0.042f}, {Up * 1.16f, 0.02f}}, Right}, 8, 9,
        rust);
  Forge(anchor,
        {{{{-0.455f, 0.98f, 0}, 0.001f},
          {{-0.45f, 0.98f, 0}, 0.03f},
          {{0, 0.98f, 0}, 0.06f},
          {{0.45f, 0.98f, 0}, 0.03f},
          {{0.455f, 0.98f, 0}, 0.001f}}},
        24, 9, darkTimber);
  // The bands thin out with the stock and stay just outside it: at 0.3 the stock has a radius of
  // 0.04 and the band 0.049.
  for (float x : {-0.3f, -0.12f, 0.12f, 0.3f})
    anchor.Pole({x - 0.014f, 0.98f, 0}, {x + 0.014f, 0.98f, 0}, 0.067f - 0.06f * std::fabs(x),
                0.067f - 0.06f * std::fabs(x), 9, iron);
  Limb arms{{}, Up};
  for (int i = -6; i <= 6; ++i) {
    // Goes from -1 at one tip to 1 at the other. Dividing by sin(1.35) below puts the tips at 0.54
    // exactly, and there the girth drops to a fifth to close the arm.
    float bend = Share(i, 6), out = std::fabs(bend);
    arms.ribs.push_back({{0.54f * std::sin(1.35f * bend) / std::sin(1.35f), 0.52f * std::pow(out, 2.2f), 0},
                         Lerp(0.062f, 0.03f, out) * (out < 1 ? 1 : 0.2f)});
  }
  Forge(anchor, arms, 24, 9, rust);
  // On the inside of each lies its palm, as wide as a door.
  for (float side : {1.0f, -1.0f}) {
    // `along` points up the palm and `in` across it towards the shank. They are at right angles
    // and almost of length 1, so the distances given to `at` are true lengths.
    const Vec3 along = Vec3{side * 0.25f, 0.97f, 0}, in{side * -0.97f, 0.25f, 0},
               tip = Vec3{side * 0.535f, 0.5f, 0} + in * 0.02f;
    auto at = [&](float back, float wide, float thick) {
      return tip - along * back + Forward * wide + in * thick;
    };
    std::vector<std::vector<Vec3>> faces;
    for (float thick : {0.0f, 0.028f})
      faces.push_back({at(0, 0, thick), at(0.1f, 0.1f, thick), at(0.24f, 0.13f, thick), at(0.27f, 0, thick),
                       at(0.24f, -0.13f, thick), at(0.1f, -0.1f, thick)});
    anchor.Loft(faces, Darker(rust, 0.85f));
  }
  for (int i = 0; i < 10; ++i) {
    // Its lowest point is at 1.25 - 0.1 = 1.15, under the shank's end at 1.16, so the ring passes
    // through the iron.
    auto ring = [](int k) {
      return Vec3{0, 1.25f + std::cos(static_cast<float>(k) * Pi / 5) * 0.1f,
                  std::sin(static_cast<float>(k) * Pi / 5) * 0.1f};
    };
    anchor.Pole(ring(i), ring(i + 1), 0.018f, 0.018f, 7, iron);
  }
  // The whole anchor leans by this one turn. The links are added to `part` afterwards and so stay
  // level on the ground.
  part.Join(anchor, {{0, 0.0f, 0}, Quat::FromEuler({8, 0, 17})});
  for (int i = 0; i < 3; ++i) AddLink(part, i);
}

void WhaleBones(Draft& model) {
  Part& part = model.Add("Bones", "hull");
  Vec3 before{0, 0.06f, 0.75f};
  for (int i = 0; i < 16; ++i) {
    Vec3 at{0.1f * std::sin(static_cast<float>(i) * 0.25f),
            0.06f + 0.03f * std::sin(static_cast<float>(i) * 0.4f), 0.65f - 0.13f * static_cast<float>(i)};
    // Each piece starts a little thicker than the one before it ended, 0.0337 after 0.03 for the
    // second, which makes the joints of the spine show.
    part.Pole(before, at, 0.035f - 0.0013f * static_cast<float>(i), 0.03f - 0.0013f * static_cast<float>(i),
              5, bone);
    if (i > 0 && i < 11) {
      // The ribs grow and shrink along the chest: 0.57 at the first, 1 at the fifth and 0.35 at
      // the tenth.
      float size = std::sin((static_cast<float>(i) + 1.5f) / 13 * Pi);
      for (float side : {1.0f, -1.0f}) {
        Vec3 rib[] = {at, at + Vec3{side * 0.22f, 0.2f, 0} * size,
                      at + Vec3{side * 0.3f, 0.42f, 0.02f} * size,
                      at + Vec3{side * 0.2f, 0.62f, 0.05f} * size};
        for (int k = 0; k < 3; ++k)
          part.Pole(rib[k], rib[k + 1], 0.02f - 0.005f * static_cast<float>(k),
                    0.016f - 0.005f * static_cast<float>(k), 5, bone);
      }
    }
    before = at;
  }
  // The skull: a high brow, a long beak with teeth, and the lower jaw.
  struct Cut {
    // `height` is that of the middle, while `width` and `thick` are measured from there to the
    // side and upwards.
    float ahead, height, width, thick;
  };
  std::vector<std::vector<Vec3>> rings;
  for (const Cut& cut : {Cut{0.7f, 0.24f, 0.1f, 0.1f},
                         {0.8f, 0.3f, 0.22f, 0.2f},
                         {0.98f, 0.33f, 0.25f, 0.21f},
                         {1.16f, 0.3f, 0.19f, 0.15f},
                         {1.36f, 0.26f, 0.12f, 0.08f},
                         {1.66f, 0.22f, 0.07f, 0.05f},
                         {1.8f, 0.19f, 0.03f, 0.03f}}) {
    rings.emplace_back();
    // Ring lies flat, so its z is taken for the height to stand the cut upright. With a radius of
    // 1 it can be scaled apart in width and thickness.
    for (Vec3 out : Ring({}, 1, 8, Pi / 8))
      rings.back().push_back({out.x * cut.width, cut.height + out.z * cut.thick, cut.ahead});
  }
  part.Loft(rings, bone);
  for (float side : {1.0f, -1.0f}) {
    Vec3 socket{side * 0.21f, 0.36f, 0.98f};
    part.Pole(socket, socket + Vec3{side * 0.022f, 0.01f, 0.01f}, 0.08f, 0.07f, 8, iron);
    Vec3 jaw[] = {
        {side * 0.2f, 0.16f, 0.84f}, {side * 0.18f, 0.01f, 1.1f}, {side * 0.1f, 0, 1.45f}, {0, 0.03f, 1.74f}};
    for (int k = 0; k < 3; ++k) part.Pole(jaw[k], jaw[k + 1], 0.045f, 0.036f, 5, Darker(bone, 0.92f));
    for (float ahead = 1.18f; ahead < 1.7f; ahead += 0.1f) {
      // The teeth draw together with the beak, from 0.135 beside the middle at 1.18 to 0.065 at
      // 1.68.
      Vec3 root{side * (0.3f - 0.14f * ahead), 0.22f, ahead};
      part.Pole(root, root - Up * 0.11f, 0.022f, 0.002f, 4, white);
    }
  }
}

// An arch of jaws, and pots in which blubber is boiled.
void TryWorks(Draft& model) {
  Part &part = model.Add("TryWorks", "hull"), fire;
  // The glow reaches from -0.095 to -0.085, just ahead of the oven's front at -0.1, and sits below
  // the two pots at the same x.
  for (float x : {-0.22f, 0.02f}) fire.Box({x, 0.06f, -0.09f}, {0.08f, 0.05f, 0.01f}, ember);
  fire.Kindle();
  part.Join(fire);
  part.Box({-0.1f, -0.06f, -0.25f}, {0.56f, 0.36f, 0.3f}, {0.55f, 0.28f, 0.20f});
  for (float x : {-0.22f, 0.02f})
    part.Loft({Ring({x, 0.1f, -0.25f}, 0.07f, 8), Ring({x, 0.2f, -0.25f}, 0.1f, 8)}, iron);
  for (float side : {1.0f, -1.0f}) {
    Vec3 jaw[] = {{side * 0.3f, -0.1f, 0.25f},
                  {side * 0.34f, 0.4f, 0.25f},
                  {side * 0.2f, 0.76f, 0.25f},
                  {0, 0.92f, 0.25f}};
    JawBone(part, jaw, 0.045f);
    for (Vec3 out : Ring(jaw[0] + Up * 0.06f, 0.065f, 6))
      Knob(part, out, Vec3{0.04f, 0.08f, 0.035f}, Darker(stone, 0.8f + 2 * out.x * out.x), 7);
  }
  // Six barrels stand below in two rows of three, and the last three stand on the row at -0.3, as
  // i / 6 is then 1 and i / 3 % 2 is 0.
  for (int i = 0; i < 9; ++i)
    part.Pole({0.35f + 0.08f * static_cast<float>(i % 3), -0.06f + 0.075f * static_cast<float>(i / 6),
               -0.3f + 0.08f * static_cast<float>(i / 3 % 2)},
              {0.35f + 0.08f * static_cast<float>(i % 3), 0.05f + 0.075f * static_cast<float>(i / 6),
               -0.3f + 0.08f * static_cast<float>(i / 3 % 2)},
              0.033f, 0.033f, 7, timber);
}

}  // namespace

static const PropList props{
    {"windmill", Windmill},  {"chapel", Chapel},
    {"graves", Graves},      {"gallows", Gallows},
    {"beacon", Beacon},      {"watchtower", Watchtower},
    {"palisade", Palisade},  {"mine-shaft", Mine},
    {"totems", Totems},      {"carved-posts", CarvedPosts},
    {"stones", Stones},      {"pyramid", Pyramid},
    {"temple", Temple},      {"hand", Hand},
    {"left-hand", LeftHand}, {"water-gate", WaterGate},
    {"anchor", Anchor},      {"whale-bones", WhaleBones},
    {"try-works", TryWorks},
};
