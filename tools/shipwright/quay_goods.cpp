// What lies about on quays: heaps of what each sea sells, so long that three of them lie side by side. The
// middle of each is its foot.

#include <algorithm>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, hemp{0.76f, 0.66f, 0.46f},
    crate{0.72f, 0.54f, 0.33f}, silver{0.72f, 0.80f, 0.84f}, white{0.96f, 0.94f, 0.88f},
    blue{0.18f, 0.36f, 0.66f}, scarlet{0.72f, 0.13f, 0.13f}, clay{0.78f, 0.40f, 0.24f},
    maize{0.95f, 0.74f, 0.24f}, snow{0.93f, 0.96f, 1.0f}, coal{0.21f, 0.21f, 0.25f},
    bamboo{0.74f, 0.72f, 0.38f}, gold{1.0f, 0.78f, 0.28f};

// ---- things

void Barrel(Part& part, Vec3 foot) {
  AddCask(part, foot, 0.024f, 0.056f, Darker(timber, 1.35f), darkTimber, 10);
}

// The turn comes in radians and goes on in degrees, so callers draw it from 0 to 6, nearly a full
// circle. Pot and Barrow take their yaw in degrees.
void Sack(Part& part, Vec3 foot, float turn) {
  AddSack(part, foot, 0.026f, 0.05f, {0.80f, 0.68f, 0.48f}, turn * RadToDeg);
}

void Crates(Part& part, Chance& chance, Vec3 foot, int count) {
  for (int i = 0; i < count; ++i) {
    float size = chance(0.04f, 0.056f);
    Vec3 place = foot + Vec3{0.062f * static_cast<float>(i % 3), i >= 3 ? 0.05f : 0, chance(-0.01f, 0.01f)};
    Color boards = Darker(crate, chance(0.8f, 1.1f));
    AddCrate(part, place, {size, size, size}, boards, chance(-12, 12));
  }
}

// Wicker, and no way out for a lobster.
void Pot(Part& part, Vec3 foot, float yaw) {
  // Both ends are the same arch of five points, from the floor over a ridge 0.032 high and down
  // again. The points keep one order at both ends, so that the loft joins each to its twin.
  Vec3 along = Quat::Yaw(yaw) * Forward * 0.028f, aside = Quat::Yaw(yaw) * Right * 0.02f;
  std::vector<std::vector<Vec3>> ends;
  for (float end : {-1.0f, 1.0f})
    ends.push_back({foot + along * end - aside, foot + along * end - aside * 0.8f + Up * 0.024f,
                    foot + along * end + Up * 0.032f, foot + along * end + aside * 0.8f + Up * 0.024f,
                    foot + along * end + aside});
  part.Loft(ends, {0.60f, 0.46f, 0.28f});
}

void Barrow(Part& part, Vec3 foot, float yaw) {
  // Built around the origin with its handles towards -z, then turned and set down in one go by
  // Join. All numbers here are those of a barrow that has not been turned.
  Part barrow;
  barrow.Box({0, 0.035f, 0}, {0.06f, 0.012f, 0.1f}, timber);
  for (float s : {1.0f, -1.0f}) {
    barrow.Box({s * 0.03f, 0.048f, 0}, {0.005f, 0.022f, 0.1f}, Darker(timber, 1.2f));
    barrow.Rope({s * 0.025f, 0.035f, -0.04f}, {s * 0.025f, 0.045f, -0.12f}, 0.004f, darkTimber);
    // The axle is as high as the wheel's radius, 0.022, so the wheels just touch the ground.
    // Change both together.
    barrow.Pole({s * 0.036f, 0.022f, 0.02f}, {s * 0.042f, 0.022f, 0.02f}, 0.022f, 0.022f, 9, darkTimber);
  }
  part.Join(barrow, {foot, Quat::Yaw(yaw)});
}

// It lies flat, on its stock and one fluke.
void Anchor(Part& part, Vec3 foot, float yaw) {
  Part anchor;
  const Color rust{0.36f, 0.31f, 0.32f};
  const Vec3 crown{0, 0.008f, -0.07f}, ring{0, 0.014f, 0.075f};
  anchor.Pole(crown, ring, 0.008f, 0.006f, 6, rust);
  anchor.Pole(ring - Right * 0.045f, ring + Right * 0.045f, 0.008f, 0.008f, 6, timber);
  for (float side : {-1.0f, 1.0f}) {
    Vec3 elbow{side * 0.042f, 0.008f, -0.054f}, tip{side * 0.068f, 0.008f, -0.018f};
    anchor.Pole(crown, elbow, 0.008f, 0.007f, 6, rust);
    anchor.Pole(elbow, tip, 0.007f, 0.003f, 6, rust);
    // The arm runs 0.026 aside and 0.036 along, which is about 36 degrees, so a box turned by 35
    // lies square across it. The sign of the side mirrors it for the other arm.
    anchor.Box(Lerp(elbow, tip, 0.6f), {0.03f, 0.009f, 0.022f}, rust, side * 35);
  }
  part.Join(anchor, {foot, Quat::Yaw(yaw)});
}

// Round, from its foot to its lip: how wide and how high each ring is.
void Jar(Part& part, Vec3 foot, float size, Color color, Color band) {
  // Both rows are in units of `size`, which is the radius at the shoulder, the third ring. A jar
  // of size 0.03 is 0.06 wide there and 0.057 high.
  constexpr float wide[] = {0.5f, 0.9f, 1, 0.55f, 0.6f}, high[] = {0, 0.5f, 1.1f, 1.7f, 1.9f};
  // The rings climb while the angle runs backwards. In Tea's parasol the rings go down and the
  // angle runs forwards, which winds the faces the same way. Turning round only one of the two
  // would make the faces look inwards.
  part.Tube(5, 8, [&](int ring, int side) {
    float angle = -2 * Pi * Share(side, 8), out = wide[ring] * size;
    return Part::Knot{{foot + Vec3{std::sin(angle) * out, high[ring] * size, std::cos(angle) * out}},
                      ring == 2 ? band : color};
  });
  // A dark disc a little below the lip, and narrower than it, passes for the hollow inside.
  part.Face(Ring(foot + Up * (1.88f * size), 0.5f * size, 8), Up, Darker(color, 0.3f));
}

// Cloth that is seen from both sides.
void Hang(Part& part, std::vector<Corner> outline, Color color) {
  // The outline is a copy, so reversing it leaves the caller's corners alone. The same corners in
  // the opposite order make a sheet that faces the other way.
  part.Sheet(outline, color);
  std::ranges::reverse(outline);
  part.Sheet(outline, color);
}

// A square of cloth on four poles, with stripes.
void Awning(Part& part, Vec3 foot, Vec2 size, Color one, Color other) {
  constexpr int stripes = 6;
  // The cloth slopes down towards +z, the side from which the heaps are seen: the hem hangs there,
  // and Tea's labels are there too.
  float front = 0.15f, back = 0.2f;
  for (float x : {-1.0f, 1.0f})
    for (float z : {-1.0f, 1.0f}) {
      Vec3 place = foot + Vec3{x * size.x / 2, 0, z * size.y / 2};
      part.Rope(place, place + Up * (z > 0 ? front : back), 0.005f, timber);
    }
  for (int i = 0; i < stripes; ++i) {
    // One stripe's right edge is computed just as the next one's left edge, so no gap opens
    // between them. With a width of 0.32 the first runs from -0.16 to about -0.107.
    float left = size.x * (Share(i, stripes) - 0.5f), right = size.x * (Share(i + 1, stripes) - 0.5f);
    std::vector<Corner> cloth{{foot + Vec3{left, back, -size.y / 2}},
                              {foot + Vec3{right, back, -size.y / 2}},
                              {foot + Vec3{right, front, size.y / 2}},
                              {foot + Vec3{left, front, size.y / 2}}};
    Hang(part, cloth, i % 2 ? one : other);
    // Each stripe ends in a pointed flap of its own colour, which hangs 0.025 below the front edge
    // and slightly before it.
    std::vector<Corner> hem{{foot + Vec3{left, front, size.y / 2}},
                            {foot + Vec3{right, front, size.y / 2}},
                            {foot + Vec3{(left + right) / 2, front - 0.025f, size.y / 2 + 0.004f}}};
    Hang(part, hem, i % 2 ? one : other);
  }
}

// A smooth mound of three rings, 0.65 of its radius high, with loose lumps strewn over it. With no
// stones the bare mound is left, which Fruit uses for its crates.
void Heap(Part& part, Chance& chance, Vec3 foot, float size, Color color, int stones) {
  part.Loft({Ring(foot, size, 8, chance(0, 1)), Ring(foot + Up * (size * 0.45f), size * 0.55f, 8),
             Ring(foot + Up * (size * 0.65f), size * 0.12f, 8)},
            color);
  for (int i = 0; i < stones; ++i) {
    Vec3 out = Quat::Yaw(chance(0, 360)) * Forward * chance(0.4f, 1.1f) * size;
    float lump = chance(0.1f, 0.18f) * size;
    // Lumps sink into the slope and do not float above it. In a heap of size 0.11, one that lies
    // 0.08 from the middle has its underside at 0.6 * 0.03 = 0.018, where the mound is about 0.03
    // high. Beyond the rim the height would turn negative, so it is held at 0 and the lump lies on
    // the ground.
    part.Box(foot + out + Up * (lump * 0.5f + std::max(0.0f, 0.6f * (size - out.Length()))),
             {lump, lump, lump}, Darker(color, chance(0.8f, 1.5f)), chance(0, 90));
  }
}

// ---- heaps

void Fishing(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  // The helpers take this by reference and draw from it in turn, so the order of the calls settles
  // which draw goes to which thing. Each heap has one of its own.
  Chance chance(14);
  DryingNet(part, {-0.36f, 0, -0.06f}, 0.36f);
  for (Vec2 at : {Vec2{0.12f, -0.02f}, {0.18f, 0.02f}, {0.15f, -0.07f}})
    Pot(part, {at.x, 0, at.y}, chance(0, 180));
  // A fourth pot lies on top, over the middle of the other three. They are 0.032 high, so at 0.031
  // it sits on them without a gap.
  Pot(part, {0.15f, 0.031f, -0.02f}, 30);
  AddFishBasket(part, chance, {-0.08f, 0, 0.08f});
  AddFishBasket(part, chance, {0, 0, 0.1f});
  Barrel(part, {0.3f, 0, 0});
}

void Cargo(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(15);
  Crates(part, chance, {-0.34f, 0, 0.02f}, 5);
  for (Vec2 at : {Vec2{-0.06f, 0}, {0, 0.01f}, {-0.03f, 0.06f}}) Barrel(part, {at.x, 0, at.y});
  Barrow(part, {0.2f, 0, -0.02f}, 60);
  // It lies on the barrow, whose bed ends at 0.035 + 0.006 = 0.041. The turn of 1 is in radians,
  // about 57 degrees, and so nearly follows the barrow's 60.
  Sack(part, {0.2f, 0.042f, -0.02f}, 1);
}

void Grain(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(16);
  // Five sacks below and three above. The upper ones are moved by half a step, so each lies over
  // the gap between two: the sixth is at -0.278, between -0.3 and -0.256.
  for (int i = 0; i < 8; ++i)
    Sack(part,
         {-0.3f + 0.044f * static_cast<float>(i % 5) + (i > 4 ? 0.022f : 0), i > 4 ? 0.024f : 0,
          chance(-0.01f, 0.01f)},
         chance(0, 6));
  Crates(part, chance, {0.02f, 0, 0.04f}, 2);
  Anchor(part, {0.26f, 0, 0}, 65);
}

// Chests with labels, weighed below a parasol.
void Tea(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(21);
  const Color labels[] = {scarlet, {0.16f, 0.44f, 0.34f}, gold, blue};
  for (int i = 0; i < 7; ++i) {
    // Four chests below, three above. For the upper row `i - 4 * row` counts from 0 again, and the
    // half step puts the fifth chest at -0.305, between the first two.
    int row = i > 3;
    Vec3 foot{-0.34f + 0.07f * (static_cast<float>(i - 4 * row) + 0.5f * static_cast<float>(row)),
              0.002f + 0.058f * static_cast<float>(row), chance(-0.008f, 0.008f)};
    AddCrate(part, foot, {0.062f, 0.056f, 0.056f}, Darker(crate, chance(0.75f, 1)));
    // The label's middle lies in the chest's front face, half of 0.056 from its centre, so half of
    // its thickness stands out.
    part.Box(foot + Vec3{0, 0.028f, 0.028f}, {0.034f, 0.03f, 0.006f}, labels[i % 4]);
  }
  Vec3 foot{0.1f, 0, 0}, top = foot + Up * 0.24f;
  part.Rope(foot, top, 0.005f, bamboo);
  // The first ring has no width and makes the tip. The others are 0.062 and 0.124 wide and 0.02
  // and 0.04 lower.
  part.Tube(3, 10, [&](int ring, int side) {
    float angle = 2 * Pi * Share(side, 10), out = ring * 0.062f;
    return Part::Knot{
        {top + Vec3{std::sin(angle) * out, -0.02f * static_cast<float>(ring), std::cos(angle) * out}},
        side % 2 ? scarlet : Darker(scarlet, 1.25f)};
  });
  // Closes the parasol from below, just inside and under its rim, for whoever looks up at it.
  part.Face(Ring(top - Up * 0.041f, 0.122f, 10), -Up, Darker(scarlet, 0.6f));
  part.Box(foot + Vec3{0.08f, 0.035f, 0}, {0.12f, 0.008f, 0.07f}, timber);
  // The legs reach 0.032, a little into the board above them. The board ends at 0.039, where the
  // jars stand.
  for (float x : {0.03f, 0.13f}) part.Box(foot + Vec3{x, 0.016f, 0}, {0.008f, 0.032f, 0.06f}, darkTimber);
  for (float x : {0.05f, 0.11f}) Jar(part, foot + Vec3{x, 0.039f, 0}, 0.011f, white, blue);
}

void Porcelain(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(22);
  // Every third jar is brown, the others white with a blue band. None is wider than 0.062, so with
  // steps of 0.068 neighbours in a row do not touch.
  for (int i = 0; i < 6; ++i)
    Jar(part, {-0.34f + 0.068f * static_cast<float>(i % 4), 0, i > 3 ? 0.07f : chance(-0.01f, 0.01f)},
        chance(0.024f, 0.031f), i % 3 ? white : Color{0.34f, 0.20f, 0.13f},
        i % 3 ? blue : Color{0.44f, 0.27f, 0.16f});
  // Silk in bales, each tied up with a cord.
  const Color silks[] = {
      {0.80f, 0.26f, 0.42f}, {0.30f, 0.56f, 0.60f}, gold, {0.52f, 0.30f, 0.60f}, {0.90f, 0.52f, 0.24f}};
  for (int i = 0; i < 5; ++i) {
    Vec3 middle{0.06f + 0.1f * (static_cast<float>(i % 3) + (i > 2 ? 0.5f : 0)), i > 2 ? 0.062f : 0.02f, 0};
    part.Box(middle, {0.092f, 0.04f, 0.058f}, silks[i], chance(-5, 5));
    // The cord is a thin box 0.003 higher and deeper than the bale, so it shows 0.0015 on each
    // side.
    part.Box(middle, {0.007f, 0.043f, 0.061f}, hemp);
  }
}

// Fruit and fish dry on trays in the sun.
void Trays(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(23);
  const Color dried[] = {{0.90f, 0.46f, 0.16f}, maize, {0.76f, 0.24f, 0.22f}, silver};
  for (int i = 0; i < 7; ++i) {
    Vec3 middle{-0.32f + 0.1f * static_cast<float>(i % 4), 0.05f, i > 3 ? 0.09f : -0.02f};
    // The three trays in front stand before the gaps of the four behind.
    if (i > 3) middle.x += 0.05f;
    part.Pole(middle, middle + Up * 0.008f, 0.044f, 0.048f, 9, bamboo);
    // What dries lies 0.001 above the tray's top, so that the two faces do not share a plane.
    part.Face(Ring(middle + Up * 0.009f, 0.041f, 9), Up, Darker(dried[i % 4], chance(0.9f, 1.1f)));
    part.Rope(middle - Up * 0.05f, middle, 0.005f, Darker(bamboo, 0.7f));
  }
  for (int i = 0; i < 7; ++i) {
    float x = 0.2f + 0.016f * static_cast<float>(i);
    part.Rope({x, 0, 0.03f + chance(-0.01f, 0.01f)}, {x + 0.05f, chance(0.2f, 0.27f), -0.06f}, 0.006f,
              Darker(bamboo, chance(0.8f, 1.1f)));
  }
  // The cord passes where the leaning poles are at a height of 0.12, about halfway up and near z =
  // -0.016, and runs on past the first and the last.
  part.Rope({0.19f, 0.12f, -0.01f}, {0.36f, 0.12f, -0.02f}, 0.005f, hemp);
}

// Cod on a frame.
void Stockfish(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(24);
  for (float x : {-0.36f, 0.1f}) {
    part.Rope({x, 0, -0.07f}, {x, 0.19f, 0}, 0.007f, timber);
    part.Rope({x, 0, 0.07f}, {x, 0.19f, 0}, 0.007f, timber);
  }
  for (float y : {0.18f, 0.11f}) {
    // The lower rail rests against the front legs, which are about 0.03 out at that height. The
    // upper fish end at 0.118 or higher, so they stay clear of it.
    float aside = y > 0.15f ? 0 : 0.035f;
    part.Rope({-0.39f, y, aside}, {0.13f, y, aside}, 0.005f, timber);
    for (int i = 0; i < 11; ++i) {
      Vec3 tail{-0.34f + 0.042f * static_cast<float>(i), y, aside}, head = tail - Up * chance(0.05f, 0.062f);
      part.Pole(head, tail, 0.011f, 0.002f, 4, Darker(silver, chance(0.75f, 1)));
    }
  }
  for (Vec2 at : {Vec2{0.24f, 0}, {0.3f, 0.02f}, {0.27f, -0.05f}}) {
    Barrel(part, {at.x, 0, at.y});
    // The white heap starts 0.002 below the barrel's height of 0.056, which leaves no gap at the
    // lid.
    part.Pole({at.x, 0.054f, at.y}, {at.x, 0.064f, at.y}, 0.021f, 0.01f, 7, snow);
  }
}

void Coal(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(25);
  Heap(part, chance, {-0.24f, 0, 0}, 0.11f, coal, 34);
  part.Rope({-0.12f, 0, 0.05f}, {-0.17f, 0.13f, 0}, 0.005f, timber);
  // A sledge, half unloaded.
  for (float z : {-0.04f, 0.04f}) {
    part.Rope({0, 0.006f, z}, {0.24f, 0.006f, z}, 0.006f, timber);
    part.Rope({0.24f, 0.006f, z}, {0.29f, 0.04f, z}, 0.006f, timber);
  }
  part.Box({0.12f, 0.022f, 0}, {0.22f, 0.01f, 0.1f}, Darker(timber, 1.3f));
  // The sacks stand on the bed's top, 0.022 + 0.005. They end well short of the front, where the
  // load is already gone.
  for (int i = 0; i < 3; ++i) Sack(part, {0.05f + 0.05f * static_cast<float>(i), 0.027f, 0}, chance(0, 6));
}

// Furs on a line, and ice for whoever has none.
void Furs(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(26);
  for (float x : {-0.36f, 0.04f}) part.Rope({x, 0, 0}, {x, 0.17f, 0}, 0.007f, timber);
  part.Rope({-0.36f, 0.165f, 0}, {0.04f, 0.165f, 0}, 0.004f, hemp);
  const Color furs[] = {{0.44f, 0.28f, 0.17f}, snow, {0.62f, 0.36f, 0.18f}, {0.34f, 0.34f, 0.38f}};
  for (int i = 0; i < 4; ++i) {
    float x = -0.31f + 0.095f * static_cast<float>(i);
    // The corners go once around the skin. The one at 0.068 is higher than its neighbours at 0.05
    // and cuts the notch between the hind legs.
    std::vector<Corner> skin{
        {{x - 0.03f, 0.163f, 0}},     {{x + 0.03f, 0.163f, 0}}, {{x + 0.04f, 0.1f, 0.008f}},
        {{x + 0.02f, 0.05f, 0.004f}}, {{x, 0.068f, 0}},         {{x - 0.02f, 0.05f, 0.004f}},
        {{x - 0.04f, 0.1f, 0.008f}}};
    Hang(part, skin, furs[i]);
  }
  for (int i = 0; i < 6; ++i) {
    int row = i > 3;
    part.Box({0.14f + 0.066f * (static_cast<float>(i - 4 * row) + 0.5f * static_cast<float>(row)),
              0.026f + 0.05f * static_cast<float>(row), 0},
             {0.06f, 0.048f, 0.06f}, Darker({0.66f, 0.86f, 0.95f}, chance(0.9f, 1.05f)), chance(-5, 5));
  }
}

void Pottery(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(27);
  for (int i = 0; i < 9; ++i)
    Jar(part, {-0.35f + 0.07f * static_cast<float>(i % 5) + (i > 4 ? 0.035f : 0), 0, i > 4 ? 0.07f : 0},
        chance(0.022f, 0.032f), Darker(clay, chance(0.8f, 1.1f)), i % 2 ? white : Darker(clay, 0.55f));
  // Bricks of clay, in the sun.
  for (int i = 0; i < 9; ++i) {
    // Four to a row, each row half a brick further on. The ninth is alone in the third row at x =
    // 0.18, over the joint between 0.15 and 0.21.
    int row = i / 4;
    part.Box({0.12f + 0.06f * (static_cast<float>(i % 4) + 0.5f * static_cast<float>(row)),
              0.015f + 0.03f * static_cast<float>(row), 0},
             {0.055f, 0.027f, 0.07f}, Darker({0.74f, 0.50f, 0.34f}, chance(0.85f, 1.1f)));
  }
}

void Fruit(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(28);
  Awning(part, {-0.18f, 0, 0}, {0.32f, 0.16f}, white, {0.82f, 0.30f, 0.18f});
  const Color fruits[] = {{0.96f, 0.52f, 0.12f}, maize, {0.44f, 0.62f, 0.20f}, {0.80f, 0.16f, 0.14f}};
  for (int i = 0; i < 4; ++i) {
    Vec3 foot{-0.3f + 0.08f * static_cast<float>(i), 0.03f, 0.02f};
    AddCrate(part, foot - Up * 0.015f, {0.07f, 0.03f, 0.08f}, Darker(crate, 0.85f));
    // The mound starts 0.001 below the crate's rim and is 0.068 wide in a crate of 0.07, so it
    // seems to fill it.
    Heap(part, chance, foot + Up * 0.014f, 0.034f, fruits[i], 0);
  }
  for (float x : {0.1f, 0.17f}) Heap(part, chance, {x, 0, 0.02f}, 0.04f, maize, 5);
  Barrow(part, {0.29f, 0, 0}, -40);
}

// What the mines give, and what is left of whoever looks for more.
void Ore(Draft& model) {
  Part& part = model.Add("Goods", "hull");
  Chance chance(29);
  for (int i = 0; i < 3; ++i) {
    Vec3 middle{-0.3f + 0.1f * static_cast<float>(i), 0.025f, chance(-0.01f, 0.01f)};
    AddCrate(part, middle - Up * 0.025f, {0.085f, 0.05f, 0.07f}, Darker(timber, 1.2f), chance(-7, 7));
    Heap(part, chance, middle + Up * 0.022f, 0.034f, i == 1 ? gold : Color{0.62f, 0.34f, 0.24f}, 4);
  }
  for (float x : {0.06f, 0.3f}) {
    Vec3 foot{x, 0, 0};
    part.Pole(foot, foot + Up * 0.035f, 0.024f, 0.03f, 7, clay);
    // The stem starts inside the pot, 0.005 below its rim, so its lower end is hidden.
    part.Pole(foot + Up * 0.03f, foot + Up * 0.13f, 0.014f, 0.011f, 6, {0.32f, 0.54f, 0.28f});
    for (float s : {1.0f, -1.0f}) {
      Vec3 elbow = foot + Vec3{s * 0.03f, 0.075f, 0};
      part.Rope(foot + Up * 0.07f, elbow, 0.009f, {0.32f, 0.54f, 0.28f});
      part.Rope(elbow, elbow + Up * 0.035f, 0.009f, {0.36f, 0.58f, 0.30f});
    }
  }
  const Vec3 pan{0.18f, 0, 0.02f};
  part.Pole(pan, pan + Up * 0.014f, 0.036f, 0.046f, 12, darkTimber);
  part.Face(Ring(pan + Up * 0.0145f, 0.039f, 12), Up, Darker(crate, 0.8f));
  Heap(part, chance, pan + Up * 0.0145f, 0.018f, gold, 3);
}

// The builders are hidden in the unnamed namespace, so this list is the only way to reach them
// from outside. A new heap needs an entry here.
const PropList props{{"goods/west-1", Fishing},    {"goods/west-2", Cargo},     {"goods/west-3", Grain},
                     {"goods/east-1", Tea},        {"goods/east-2", Porcelain}, {"goods/east-3", Trays},
                     {"goods/north-1", Stockfish}, {"goods/north-2", Coal},     {"goods/north-3", Furs},
                     {"goods/south-1", Pottery},   {"goods/south-2", Fruit},    {"goods/south-3", Ore}};

}  // namespace
