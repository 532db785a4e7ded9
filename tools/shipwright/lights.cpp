// What shows a captain the way along a shore by night: a lighthouse, its beams, and the lamps of a quay.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"

namespace {

const Color white{0.95f, 0.93f, 0.86f}, red{0.72f, 0.16f, 0.12f}, granite{0.50f, 0.49f, 0.47f},
    slate{0.24f, 0.26f, 0.30f}, iron{0.15f, 0.15f, 0.18f}, brass{0.88f, 0.66f, 0.28f},
    timber{0.34f, 0.22f, 0.13f}, leather{0.45f, 0.28f, 0.16f}, shade{0.10f, 0.08f, 0.08f};
const Color flame{1.0f, 0.74f, 0.34f};

constexpr int Sides = 12;
constexpr float Foot = 0.12f, Gallery = 1.62f, Lantern = 1.8f;  // heights of the lighthouse

// The lighthouse grows narrower faster below than above.
float WidthAt(float height) {
  float up = (height - Foot) / (Gallery - Foot);
  return 0.17f + 0.13f * (1 - up) * (1 - up);
}

Vec3 Around(float degrees, float radius, float height) {
  return Quat::Yaw(degrees) * Forward * radius + Up * height;
}

void Rocks(Part& part) {
  Chance chance(21);
  part.Loft({Ring(Up * -0.4f, 0.62f, 9, 0.2f), Ring(Up * 0.04f, 0.46f, 9), Ring(Up * Foot, 0.38f, 9, 0.15f)},
            granite);
  for (int i = 0; i < 11; ++i) {
    Vec3 place = Around(static_cast<float>(i) * 33, chance(0.42f, 0.52f), 0);
    float size = chance(0.07f, 0.13f), turn = chance(0, 1);
    if (i == 0) continue;  // the door
    part.Loft({Ring(place - Up * 0.35f, size * 1.6f, 5, turn), Ring(place + Up * size, size, 5, turn + 0.3f),
               Ring(place + Up * (size * 1.7f), size * 0.4f, 5, turn + 0.6f)},
              Darker(granite, chance(0.75f, 1.1f)));
  }
  for (int i = 0; i < 5; ++i) {
    float top = Foot - 0.03f * static_cast<float>(i);
    part.Box({0, (top - 0.3f) / 2, 0.36f + 0.05f * static_cast<float>(i)}, {0.16f, top + 0.3f, 0.05f},
             Darker(granite, i % 2 ? 1.05f : 1.2f));
  }
}

void Shaft(Part& part) {
  constexpr int courses = 10;
  for (int i = 0; i < courses; ++i) {
    float low = Lerp(Foot, Gallery, Share(i, courses)), high = Lerp(Foot, Gallery, Share(i + 1, courses));
    part.Loft({Ring(Up * low, WidthAt(low), Sides), Ring(Up * high, WidthAt(high), Sides)},
              i / 2 % 2 ? red : white, false);
  }
  part.Box(Up * 0.24f + Forward * 0.28f, {0.11f, 0.2f, 0.06f}, timber);
  part.Box(Up * 0.36f + Forward * 0.28f, {0.15f, 0.04f, 0.09f}, granite);
  part.Box(Up * 0.13f + Forward * 0.33f, {0.16f, 0.03f, 0.1f}, granite);
  Part windows;
  for (auto [degrees, height] : {Vec2{0, 0.72f}, {120, 0.9f}, {240, 1.08f}, {0, 1.26f}, {150, 0.45f}}) {
    Vec3 place = Around(degrees, WidthAt(height) - 0.004f, height);
    part.Box(place - Up * 0.045f, {0.075f, 0.014f, 0.03f}, granite, degrees);
    windows.Box(place, {0.045f, 0.075f, 0.02f}, shade, degrees);
  }
  windows.Kindle();
  part.Join(windows);
}

// The gallery, and the room of the lamp with its roof.
void Crown(Part& part) {
  part.Loft({Ring(Up * (Gallery - 0.05f), 0.18f, Sides), Ring(Up * Gallery, 0.27f, Sides),
             Ring(Up * (Gallery + 0.03f), 0.27f, Sides)},
            slate);
  for (int i = 0; i < Sides; ++i) {
    float degrees = 360 * Share(i, Sides), next = 360 * Share(i + 1, Sides);
    part.Pole(Around(degrees, 0.255f, Gallery + 0.03f), Around(degrees, 0.255f, Gallery + 0.12f), 0.005f,
              0.005f, 4, iron);
    for (float up : {0.075f, 0.12f})
      part.Rope(Around(degrees, 0.255f, Gallery + up), Around(next, 0.255f, Gallery + up), 0.004f, iron);
  }
  part.Loft({Ring(Up * (Gallery + 0.03f), 0.15f, 8), Ring(Up * (Gallery + 0.09f), 0.15f, 8)}, red);
  for (int i = 0; i < 8; ++i)
    part.Pole(Around(45.0f * static_cast<float>(i), 0.143f, Gallery + 0.08f),
              Around(45.0f * static_cast<float>(i), 0.143f, Lantern + 0.1f), 0.007f, 0.007f, 4, iron);
  part.Loft({Ring(Up * (Lantern + 0.09f), 0.185f, 8), Ring(Up * (Lantern + 0.15f), 0.12f, 8),
             Ring(Up * (Lantern + 0.24f), 0.02f, 8)},
            red);
  part.Pole(Up * (Lantern + 0.23f), Up * (Lantern + 0.27f), 0.018f, 0.018f, 6, brass);
  part.Pole(Up * (Lantern + 0.26f), Up * (Lantern + 0.4f), 0.006f, 0.002f, 4, brass);
}

// Its door looks along +z.
void Lighthouse(Draft& model) {
  Part& part = model.Add("Tower", "walls");
  Rocks(part);
  Shaft(part);
  Crown(part);
  model.Add("Glass", "lantern").Pole(Up * (Gallery + 0.09f), Up * (Lantern + 0.09f), 0.1f, 0.1f, 8, flame);
  model.AddPoint("LampRoom", Up * (Lantern - 0.01f));
}

// A cone of light along +z. Its picture goes from the lamp to where it is lost in the dark.
void Beam(Draft& model) {
  constexpr int sides = 10;
  model.Add("Beam", "light-beam").Tube(2, sides, [](int ring, int side) {
    auto along = static_cast<float>(ring);
    float angle = 2 * Pi * Share(side, sides), radius = Lerp(0.07f, 0.75f, along);
    Vec3 place{std::sin(angle) * radius, std::cos(angle) * radius, along * 9};
    return Part::Knot{{place, {0, along}}, Color{}};
  });
}

// The glare around a lamp, of radius 1.
void Halo(Draft& model) {
  constexpr int rings = 8, sides = 14;
  model.Add("Halo", "light-halo").Tube(rings + 1, sides, [](int ring, int side) {
    float up = Pi * Share(ring, rings), angle = 2 * Pi * Share(side, sides);
    Vec3 place{std::sin(up) * std::sin(angle), -std::cos(up), std::sin(up) * std::cos(angle)};
    return Part::Knot{{place}, Color{}};
  });
}

// What stands in the air far away: a sheet 2 wide and 1 high. Its picture goes from -1 to 1, and from the
// water up.
void Curtain(Draft& model) {
  const Corner corners[] = {
      {{-1, 0, 0}, {-1, 0}}, {{1, 0, 0}, {1, 0}}, {{1, 1, 0}, {1, 1}}, {{-1, 1, 0}, {-1, 1}}};
  model.Add("Curtain", "veil").Sheet(corners, {});
}

// The same, but its hem leans forward to the water. There its picture goes down to -1.
void Mist(Draft& model) {
  constexpr float wide = 3.4f, high = 0.14f;
  const Corner hem[] = {{{-1, 0, wide}, {-1, -1}},
                        {{1, 0, wide}, {1, -1}},
                        {{1, high, 0}, {1, high}},
                        {{-1, high, 0}, {-1, high}}},
               above[] = {hem[3], hem[2], {{1, 1, 0}, {1, 1}}, {{-1, 1, 0}, {-1, 1}}};
  Part& mist = model.Add("Mist", "veil");
  mist.Sheet(hem, {});
  mist.Sheet(above, {});
}

// A ribbon of light over a ship that is 1 long. Its picture goes along it, and up.
void NorthernLights(Draft& model) {
  model.Add("Lights", "northern-lights")
      .Cloth(28, 4,
             [](float along, float up) {
               float bend = 0.36f * std::sin(along * 7.5f) + 0.06f * std::sin(along * 17);
               return Corner{
                   {bend * (1 + up * 0.3f), up * 0.5f + 0.05f * std::sin(along * 5), along * 1.2f - 0.6f},
                   {along, up}};
             },
             {});
}

// ---- lamps

// It hangs by its handle from a hook at the origin.
void HangingLamp(Draft& model) {
  Part& part = model.Add("Frame");
  const Vec3 top = Up * -0.022f, low = Up * -0.05f;
  for (float side : {1.0f, -1.0f}) {
    const Vec3 bow{side * 0.011f, -0.007f, 0};
    part.Pole({side * 0.001f, 0, 0}, bow, 0.0013f, 0.0013f, 4, iron);
    part.Pole(bow, top + Right * side * 0.0145f, 0.0013f, 0.0013f, 4, iron);
  }
  part.Pole(top - Up * 0.002f, top + Up * 0.009f, 0.017f, 0.002f, 6, iron);
  part.Pole(low - Up * 0.006f, low, 0.009f, 0.013f, 6, iron);
  for (float degrees = 0; degrees < 360; degrees += 60)
    part.Pole(low + Around(degrees, 0.012f, 0), top + Around(degrees, 0.015f, 0), 0.0011f, 0.0011f, 4, brass);
  Part& glass = model.Add("Glass", "lantern");
  glass.Pole(low, top, 0.0105f, 0.0135f, 6, Color{1.0f, 0.58f, 0.22f});
  glass.Kindle();
}

// Sewn to a belt, which is to its left. What hangs from it hangs from the origin.
void BeltHook(Draft& model) {
  Part& part = model.Add("Hook", "carved");
  const Vec3 way[] = {{-0.018f, 0.003f, 0},
                      {-0.011f, -0.003f, 0},
                      {-0.001f, -0.003f, 0},
                      {0.004f, 0.001f, 0},
                      {0.004f, 0.006f, 0}};
  for (size_t i = 0; i + 1 < std::size(way); ++i) part.Pole(way[i], way[i + 1], 0.0022f, 0.0022f, 6, brass);
  part.Box({-0.021f, -0.001f, 0}, {0.008f, 0.024f, 0.015f}, leather);
}

// Its arm leads along +x to the hook.
void Gallows(Draft& model) {
  Part& part = model.Add("Post");
  constexpr float height = 0.2f, arm = 0.06f;
  part.Pole(Up * -0.05f, Up * height, 0.0075f, 0.006f, 6, timber);
  part.Pole({-0.012f, height - 0.014f, 0}, {arm + 0.006f, height - 0.01f, 0}, 0.005f, 0.004f, 5, timber);
  part.Pole({0, height - 0.055f, 0}, {arm * 0.6f, height - 0.012f, 0}, 0.0035f, 0.0035f, 4,
            Darker(timber, 0.8f));
  part.Loft({Ring(Up * -0.03f, 0.018f, 6), Ring(Up * 0.014f, 0.012f, 6)}, granite);
  model.AddPoint("Hook", {arm, height - 0.014f, 0});
}

const PropList props{{"lighthouse", Lighthouse},
                     {"light-beam", Beam},
                     {"light-halo", Halo},
                     {"curtain", Curtain},
                     {"mist", Mist},
                     {"hanging-lamp", HangingLamp},
                     {"belt-hook", BeltHook},
                     {"lamp-gallows", Gallows},
                     {"northern-lights", NorthernLights}};

}  // namespace
