/*
 * Builds the fittings of a deck from poles, boxes, ropes and turned rounds, each around an origin
 * of its own. The helpers at the top make one piece at a time and count places around a circle in
 * the same way, which serves the wheel and the dial alike. `Grain` picks between a full shape and
 * a cheap one, and from afar the post takes the wheel into itself. At the end the near shapes go
 * into a draft under their names.
 */
#include "tools/shipwright/deck_gear.h"

#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color oak{0.50f, 0.30f, 0.15f}, darkOak{0.32f, 0.19f, 0.11f}, brass{0.92f, 0.72f, 0.30f},
    iron{0.21f, 0.22f, 0.25f}, ivory{0.97f, 0.93f, 0.80f}, ink{0.20f, 0.16f, 0.14f}, red{0.72f, 0.13f, 0.10f};

// As parts/helm.xml has them.
const Pose Hub{{0, 0.036f, -0.005f}, Quat::FromEuler({-90, 0, 0})};
const Pose Dial{{-0.038f, 0.046f, 0.012f}, Quat::FromEuler({28, 0, 0})};

// In the plane of x and z, or of x and y.
Vec3 Around(int i, int count) {
  // Place 0 is Forward, and `count` comes round to it again, so a loop may ask for i + 1 at its
  // last step and close the circle. Of 8 places, number 2 is turned by 90 degrees.
  return Quat::Yaw(360.0f * static_cast<float>(i) / static_cast<float>(count)) * Forward;
}
// Sets the circle upright: Forward becomes +y, so place 0 is the top of a dial.
Vec3 OnDial(int i, int count) { return {Around(i, count).x, Around(i, count).z, 0}; }

// It turns about y.
Part Wheel(Grain grain) {
  constexpr float radius = 0.017f;
  bool isNear = grain == Grain::Near;
  int pieces = isNear ? 24 : 8;
  Part part;
  for (int i = 0; i < pieces; ++i) {
    // Near pieces run past both ends by 6 percent of their length, so that straight poles overlap
    // where they meet at an angle and leave no notch.
    Vec3 from = Around(i, pieces) * radius, to = Around(i + 1, pieces) * radius, more = (to - from) * 0.06f;
    if (isNear) part.Pole(from - more, to + more, 0.0018f, 0.0018f, 6, oak);
    if (!isNear) part.Rope(from, to, 0.002f, oak);
  }
  for (int i = 0; i < 8; ++i) {
    Vec3 out = Around(i, 8) * radius;
    if (!isNear) {
      // One rope makes two opposite spokes, so the first four places are enough. It reaches 1.4 *
      // 0.017 = 0.0238 to either side.
      if (i < 4) part.Rope(out * -1.4f, out * 1.4f, 0.0013f, brass);
      continue;
    }
    // Were all handles alike, a turn of 45 degrees would look like none.
    const Color& handle = i == 0 ? brass : darkOak;
    part.Pole({}, out * 0.55f, 0.0006f, 0.0012f, 6, darkOak);
    part.Pole(out * 0.55f, out, 0.0012f, 0.0007f, 6, darkOak);
    part.Pole(out, out * 1.32f, 0.0006f, 0.0012f, 6, handle);
    part.Pole(out * 1.32f, out * 1.42f, 0.0012f, 0.0006f, 6, handle);
    // The rim is 0.0018 thick from its middle, so a stud of 0.0021 stands out by 0.0003. A thicker
    // rim would swallow it.
    part.Pole(out, out + Up * 0.0021f, 0.0009f, 0.0007f, 6, brass);
  }
  if (isNear) part.Pole(Up * -0.002f, Up * 0.003f, 0.0042f, 0.0028f, 10, brass);
  return part;
}

// Seen from -z, with north at +y. It is lit from within.
Part Card() {
  constexpr float radius = 0.0105f;
  Part part;
  part.Pole({}, Forward * 0.0005f, radius, radius, 24, ivory);
  // Marks only what is there already: the disc shines, and the points laid on it afterwards do
  // not.
  part.Kindle();
  for (int i = 0; i < 8; ++i) {
    // The disc's face is at z = 0. Points lie just before it, at two depths, so that those that
    // overlap near the middle do not flicker in one plane.
    Vec3 lift = Forward * (i % 2 ? -0.0001f : -0.0002f),
         tip = lift + OnDial(i, 8) * (radius * (i % 2 ? 0.7f : 0.46f));
    // Each point is two triangles that meet along its middle, one dark and one of brass, but for
    // the first, which is red on both halves.
    for (int half : {-1, 1})
      part.Face({lift, tip, lift + OnDial(i + half, 8) * (radius * 0.15f)}, -Forward,
                i == 0     ? red
                : half > 0 ? ink
                           : Darker(brass, 0.8f));
  }
  return part;
}

// As large as the seas are on it, and a margin.
Part Chart() {
  constexpr float wide = 0.0096f, high = 0.0052f;
  Part part;
  Corner sheet[] = {{{-wide, -high, 0}, {0, 0}},
                    {{wide, -high, 0}, {1, 0}},
                    {{wide, high, 0}, {1, 1}},
                    {{-wide, high, 0}, {0, 1}}};
  part.Face(sheet, -Forward, Color{});
  return part;
}

Part ChartRollers() {
  Part part;
  for (float side : BothSides) {
    // A roller covers x from about 0.0093 to 0.0103 and so hides the sheet's edge at 0.0096. It
    // has to move along if the chart's breadth changes.
    Vec3 middle{side * 0.0098f, 0, 0};
    part.Pole(middle - Up * 0.0054f, middle + Up * 0.0054f, 0.0005f, 0.0005f, 10, Color{0.86f, 0.74f, 0.52f});
    part.Pole(middle - Up * 0.0061f, middle + Up * 0.0061f, 0.00025f, 0.00025f, 8, darkOak);
  }
  return part;
}

// The ship on the chart, heading along +y.
Part ChartMark() {
  constexpr float size = 0.00065f;
  Part part;
  // The halves share a middle line that rises toward the viewer at its lower end, and the darker
  // one makes that fold visible even in flat light.
  for (float side : BothSides)
    part.Face({Up * size, Vec3{side * 0.6f, -0.7f, 0} * size, Vec3{0, -0.3f, -0.2f} * size}, -Forward,
              side > 0 ? red : Darker(red, 0.7f));
  return part;
}

// Three boards on which men step over to another ship: of length 1, and trodden on their upper side. Battens
// across them keep a foot from slipping.
Part Plank() {
  constexpr float board = 0.008f, gap = 0.0009f, thick = 0.003f;
  const Color oiled{0.58f, 0.42f, 0.26f};
  Part part;
  // What is seen between them.
  part.Box({0, -thick, 0.5f}, {3 * board, 0.001f, 1}, Darker(oiled, 0.35f));
  // Their upper sides are at y = 0. Each is narrower than its place by the gap, through which the
  // dark board below shows.
  for (auto [place, dark] : {std::pair{-1.0f, 0.92f}, {0.0f, 1.06f}, {1.0f, 1.0f}})
    part.Box({place * board, -thick / 2, 0.5f}, {board - gap, thick, 1}, Darker(oiled, dark));
  constexpr int battens = 4;
  // Spread evenly, at 1/8, 3/8, 5/8 and 7/8 of the length, and 0.001 higher than the boards.
  for (int i = 0; i < battens; ++i)
    part.Box({0, 0.0003f, Share(2 * i + 1, 2 * battens)}, {3 * board, 0.0014f, 0.035f}, Darker(oiled, 0.86f));
  return part;
}

}  // namespace

Part DeckGear::Helm(Grain grain) {
  Part part;
  part.Box({0, 0.014f, 0.002f}, {0.009f, 0.05f, 0.009f}, darkOak);
  // `back` leads away from whoever reads the dial. The housing ends 0.005 behind the dial's face,
  // inside the bowl.
  Vec3 back = Dial.rotation * Forward, housing = Dial.position + back * 0.005f;
  const int sides = grain == Grain::Near ? 24 : 6;
  part.Pole({housing.x, -0.01f, housing.z}, housing, 0.008f, 0.005f, sides, darkOak);
  Part bowl;
  const Girth turned[] = {
      {0.0006f, 0.0118f}, {0.0026f, 0.0122f}, {0.0055f, 0.0108f}, {0.009f, 0.007f}, {0.009f, 0}};
  AddRound(bowl, {}, turned, sides, oak);
  const Girth rim[] = {{0.0004f, 0.0116f}, {0.0008f, 0.0126f}, {0.0022f, 0.0126f}, {0.0026f, 0.0118f}};
  AddRound(bowl, {}, rim, sides, brass);
  // The bowl and its rim are turned about +y, with the open side at the bottom. This lays +y along
  // `back`, so that their heights become depths behind the dial.
  part.Join(bowl, {Dial.position, Quat::FromTo(Up, back)});
  // The wheel is fixed here, since it need not turn from afar, and the bezel with its 24 poles is
  // left out.
  if (grain == Grain::Far) {
    part.Join(Wheel(grain), Hub);
    return part;
  }
  Part bezel;
  for (int i = 0; i < 24; ++i)
    bezel.Pole(OnDial(i, 24) * 0.0113f, OnDial(i + 1, 24) * 0.0113f, 0.001f, 0.001f, 5, brass);
  // Where the bow points.
  bezel.Face({{0, 0.0092f, -0.0012f}, {0.0012f, 0.0124f, -0.0012f}, {-0.0012f, 0.0124f, -0.0012f}}, -Forward,
             red);
  part.Join(bezel, Dial);
  return part;
}

void DeckGear::AddBarrel(Part& part, Vec3 breech, Vec3 muzzle) {
  const float length = (muzzle - breech).Length();
  // Cast upright, from the knob behind its breech to the bore.
  constexpr int sides = 14;
  Part cast;
  // Heights and radii are shares of the barrel's length. After the lip at 1.02 the outline goes
  // back inward to 0.98, which hollows out the muzzle.
  const Girth body[] = {{-0.135f, 0},         {-0.125f, 0.032f},     {-0.1f, 0.045f}, {-0.075f, 0.03f},
                        {-0.05f, 0.055f},     {-0.02f, 0.103f},      {0.02f, 0.116f}, {0.45f, 0.097f},
                        {0.9f, 0.07f},        {0.97f, 0.084f},       {1.01f, 0.086f}, {1.02f, 0.075f},
                        {1.02f, 0.05f, 0.5f}, {0.98f, 0.046f, 0.2f}, {0.98f, 0, 0.2f}};
  AddRound(cast, {}, body, sides, iron);
  // A band's edges are drawn in to 0.9 of its radius. For the first that is 0.1116, less than the
  // 0.116 of the iron beside it, so its edges sink in.
  for (Vec2 ring : {Vec2{0.02f, 0.124f}, Vec2{0.444f, 0.106f}, Vec2{0.93f, 0.088f}}) {
    const Girth band[] = {{ring.x, ring.y * 0.9f},
                          {ring.x + 0.006f, ring.y},
                          {ring.x + 0.031f, ring.y},
                          {ring.x + 0.037f, ring.y * 0.9f}};
    AddRound(cast, {}, band, sides, brass);
  }
  // Scales the unit barrel in all directions, so a longer gun is a thicker one too. For the deck
  // gun the length is about 0.054, and the breech's radius becomes 0.116 * 0.054 = 0.0063.
  part.Join(cast, {breech, Quat::FromTo(Up, muzzle - breech)}, length);
}

Part DeckGear::Gun(Grain grain) {
  constexpr float height = Hull::Bulwark + 0.005f;
  // A point on the barrel's axis. It rises by a tenth of the way, so the muzzle points up by
  // nearly 6 degrees.
  auto bore = [](float x) { return Vec3{x, height + x * 0.1f, 0}; };
  Part part;
  part.Box({-0.005f, height * 0.36f, 0}, {0.038f, height * 0.45f, 0.015f}, oak);
  if (grain == Grain::Far) {
    part.Pole(bore(-0.018f), bore(0.04f), 0.0065f, 0.004f, 5, iron);
    return part;
  }
  AddBarrel(part, bore(-0.016f), bore(0.038f));
  // Front ends stay flush at x = 0.013, while each step up begins 0.008 further forward at the
  // rear: at -0.019, -0.011 and -0.003.
  for (float side : BothSides) {
    // The carriage's cheeks rise in steps.
    for (float step : {0.0f, 1.0f, 2.0f})
      part.Box({step * 0.004f - 0.003f, 0.018f + step * 0.004f, side * 0.0072f},
               {0.032f - step * 0.008f, 0.004f, 0.003f}, oak);
    // The axles are as high as the wheels' radius, so these stand on the deck at y = 0.
    for (float x : {-0.017f, 0.008f})
      part.Pole({x, 0.006f, side * 0.007f}, {x, 0.006f, side * 0.0115f}, 0.006f, 0.006f, 12, darkOak);
  }
  return part;
}

Part DeckGear::Lantern(float size, Color cap) {
  const Color horn{0.98f, 0.88f, 0.60f};
  Vec3 high = Up * size;
  Part part;
  // Heights and breadths count in `size`, so one number scales the whole lantern.
  auto at = [&](float up, float wide) { return Ring(high * up, size * wide, 6); };
  part.Loft({at(-1, 0.55f), at(1, 0.86f)}, horn);
  // Has to come before the bars and the hood, or they would shine as well.
  part.Kindle();
  // Between bars, below a hood with a ring to carry it.
  const std::vector<Vec3> low = at(-1, 0.6f), top = at(1, 0.91f);
  // The bars' rings are wider than the pane's by 0.05, at both ends, so they show outside of it.
  for (size_t i = 0; i < low.size(); ++i) part.Rope(low[i], top[i], size * 0.07f, Darker(cap, 0.6f));
  part.Loft({at(-1.2f, 0.3f), at(-1.1f, 0.68f), at(-0.94f, 0.68f)}, Darker(cap, 0.8f));
  part.Loft({at(0.94f, 1.02f), at(1.08f, 1.08f), at(1.3f, 0.7f), at(1.55f, 0.42f), at(1.62f, 0.2f)}, cap);
  part.Loft({at(1.6f, 0.14f), at(1.76f, 0.24f), at(1.92f, 0.04f)}, Darker(cap, 0.8f));
  return part;
}

Part DeckGear::Shot() {
  constexpr float radius = 0.003f;
  Part part;
  // In radii of a ball: the lower three lie 1.15 * 1.73 = 1.99 apart and just touch, and the
  // fourth rests in the hollow between them.
  for (Vec3 at :
       {Around(0, 3) * 1.15f + Up, Around(1, 3) * 1.15f + Up, Around(2, 3) * 1.15f + Up, Up * 2.6f}) {
    std::vector<std::vector<Vec3>> rings;
    // Cuts through a ball of radius 1, whose breadth at height y is the root of 1 - y * y: 0.44 at
    // 0.9 and 0.94 at 0.35. The lids of the loft close it above and below.
    for (float y : {-0.9f, -0.35f, 0.35f, 0.9f}) {
      rings.emplace_back();
      for (int i = 0; i < 7; ++i)
        rings.back().push_back((at + Up * y + Around(i, 7) * std::sqrt(1 - y * y)) * radius);
    }
    part.Loft(rings, iron);
  }
  return part;
}

void DeckGear::Build(Draft& model) {
  model.Add("Helm", "hull").Join(Helm(Grain::Near));
  model.Add("Wheel", "hull").Join(Wheel(Grain::Near));
  model.Add("Card", "hull").Join(Card());
  model.Add("Gun", "hull").Join(Gun(Grain::Near));
  // It has a material of its own, since its corners carry places on a picture.
  model.Add("Chart", "chart").Join(Chart());
  model.Add("Rollers", "hull").Join(ChartRollers());
  model.Add("Mark", "hull").Join(ChartMark());
  model.Add("Plank", "hull").Join(Plank());
}
