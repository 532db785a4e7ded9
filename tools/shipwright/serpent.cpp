// The sea serpent: wheels that are seen only from about 76 degrees before their top to as many behind it. At
// a leap one takes the place of another, so all that is above the water then looks the same in each of them.

#include "tools/shipwright/hide.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/swimmer.h"

namespace {

constexpr Color Jade{0.06f, 0.48f, 0.37f}, DeepGreen{0.03f, 0.25f, 0.26f}, Lime{0.42f, 0.7f, 0.36f};
constexpr Color Gold{1, 0.8f, 0.38f, 0.94f}, Ivory{1, 0.96f, 0.84f, 0.88f}, Amber{1, 0.8f, 0.15f};
constexpr Color Lamp{0.2f, 0.85f, 0.72f};
const FinColors Coral{{0.55f, 0.06f, 0.15f, 0.93f}, Glowing({0.9f, 0.3f, 0.12f}, 0.16f), Gold};

constexpr float Bend = 0.98f, Thickness = 0.215f;
// Forty-eight steps of 7.5 degrees close the circle, and 48 is a multiple of RingsOfPattern, so
// stripes and crest meet where the coil's ends do. Whoever changes one of these numbers must keep
// both true.
constexpr float Step = 7.5f;
constexpr int Rings = 48, RingsOfPattern = 6, Sides = 16;

// The rings at which the head begins and the tail ends, and how many of them a whole and a half wheel have.
constexpr int Nape = 7, TailEnd = 17, Whole = 42, Half = 18;

// From 1 at that ring to 0 half a wheel away.
float Nearness(float degrees, int ring) {
  // Farther off than 18 rings, or 135 degrees, it stays 0, and neck and tail there have the girth
  // of the plain coil. For ring 7 at 0 degrees it is 1 - 7 / 18, about 0.61.
  return Clamp01(1 - std::abs(degrees / Step - static_cast<float>(ring)) / Half);
}

BentBody::Girth GirthOfCoil(float) { return {Bend, Thickness, Thickness}; }

BentBody::Girth GirthOfNeck(float degrees) {
  // Past the nape the degrees are held at 52.5, so nothing swells further. The cubic is level at
  // both ends: the neck leaves the coil's circle without a kink, while its bend grows from 0.98 to
  // 1.34.
  float near = Nearness(std::min(degrees, Nape * Step), Nape), rear = near * near * (3 - 2 * near);
  return {Bend + 0.36f * rear, Thickness, Thickness * (1 + 0.08f * rear)};
}

BentBody::Girth GirthOfTail(float degrees) {
  // Held from the other side, at 127.5 degrees, as the tail's rings count upwards from its end.
  // There the thickness is down to 0.22 of the coil's, about 0.047, and the bend is up to 1.23.
  float near = Nearness(std::max(degrees, TailEnd * Step), TailEnd),
        thickness = Thickness * (1 - 0.78f * near * near);
  return {Bend + 0.25f * near * near, thickness, thickness};
}

// The neck has rings as low as -35, and % would keep their sign. The added wheel keeps this a
// valid index into the crest's heights, for rings down to -48.
int PlaceInPattern(int ring) { return (ring + Rings) % RingsOfPattern; }

// Dark on the back, and striped. The tips of some along its sides are lamps.
void AddScales(Part& part, const BentBody& body, int ring) {
  constexpr float breadth = 0.064f;
  // Two staggered rows to a ring: nine scales at even places, then eight at odd ones, half a step
  // further on.
  for (int half : {0, 1})
    for (int row = half - 8; row <= 8; row += 2) {
      float degrees = body.DegreesOf(ring) + Step / 2 * static_cast<float>(half),
            around = breadth * static_cast<float>(row), down = Share(std::abs(row), 8);
      // `down` is 0 on the back and 1 at the outermost scales. A stripe returns every 45 degrees,
      // and 3 * down shifts it by almost half of that on its way to the sides, so it runs aslant.
      float stripe = 0.5f + 0.5f * std::cos(2 * Pi * degrees / (Step * RingsOfPattern) + 3 * down);
      Color color = Lerp(Lerp(DeepGreen, Jade, Clamp01(2 * down)), Lime, Clamp01(2 * down - 1) * 0.6f);
      color = Hide::Mottled(Darker(color, 1 - 0.55f * stripe * (1 - 0.6f * down)),
                            body.Surface(degrees, around), 0.15f);
      // Every other ring has a pair of lamps. As the pattern has an even number of rings, they go
      // on alternating from one pattern to the next.
      bool isLamp = half == 1 && std::abs(row) == 5 && PlaceInPattern(ring) % 2 == 0;
      body.Scale(part, degrees, around, {Step * 0.62f, breadth * 1.1f}, 0.14f, color,
                 isLamp ? Glowing(Lamp, 0.8f) : Lerp(color, Lime, 0.35f));
    }
}

void AddCrest(Part& part, const BentBody& body, int first, int last) {
  constexpr float heights[RingsOfPattern] = {0.6f, 0.85f, 1.15f, 1.5f, 1.9f, 0.5f};
  std::vector<Spine> spines;
  // The last ring has a spine too: on the full coil, ring 48 gets the height of ring 0, and the
  // fin closes.
  for (int ring = first; ring <= last; ++ring) {
    float degrees = body.DegreesOf(ring), height = heights[PlaceInPattern(ring)];
    // The taller a spine, the more it leans away from the head: at 1.9 its tip is 9.5 degrees
    // back, more than a ring.
    spines.push_back({body.Surface(degrees, 0), body.Surface(degrees - 5 * height, 0, height)});
  }
  Fin(part, spines, 0.016f, Coral);
}

void AddBody(Part& part, const BentBody& body, int first, int last) {
  // Dark beneath the scales, whose outermost middles lie at 0.512, and gold on the bare belly
  // beyond.
  body.Skin(part, first, last,
            [](int, float around) { return std::abs(around) < 0.55f ? Darker(DeepGreen, 0.4f) : Gold; });
  // No scales at the last ring: on the coil they would lie upon those of ring 0.
  for (int ring = first; ring < last; ++ring) AddScales(part, body, ring);
  AddCrest(part, body, first, last);
}

// ---- the head

const Color Gums{0.62f, 0.1f, 0.17f, 0.9f}, Throat = Glowing({0.95f, 0.25f, 0.15f}, 0.35f);

// Wound like a narwhal's.
void AddHorn(Part& part, const Vec3& root, const Vec3& way) {
  constexpr int turns = 9;
  // Each piece ends at 0.8 of the radius its taper has there, and the next starts at the full one.
  // The first joint goes from 0.053 to 0.067, and such ledges make the winding.
  for (int turn = 0; turn < turns; ++turn) {
    float from = static_cast<float>(turn) / turns, to = from + 1.0f / turns, radius = 0.075f * (1 - from);
    part.Pole(root + way * from, root + way * to, radius, 0.8f * 0.075f * (1 - to), 6,
              Glowing(Darker(Ivory, turn % 2 == 0 ? 1 : 0.7f), 0.1f + 0.3f * from));
  }
}

Part Skull() {
  const Jaw skull{.ribs = {{-0.2f, -0.04f, 0.12f, 0.16f},
                           {-0.04f, -0.05f, 0.26f, 0.31f},
                           {0.2f, -0.03f, 0.27f, 0.33f},
                           {0.42f, 0.01f, 0.18f, 0.19f},
                           {0.66f, 0, 0.135f, 0.13f},
                           {0.82f, -0.02f, 0.145f, 0.17f},
                           {0.94f, -0.03f, 0.08f, 0.11f},
                           {0.99f, -0.07f, 0, 0}},
                  .up = 1,
                  .crown = Jade,
                  .cheek = Lerp(Jade, DeepGreen, 0.6f),
                  .lips = Gold,
                  .gums = Gums,
                  .throat = Throat};
  Part part;
  skull.Build(part);
  skull.Teeth(part, {5.3f, 2.2f}, 7, {0.24f, 0.1f, 0.11f, 0.15f, 0.1f, 0.1f, 0.08f}, Ivory);
  AddHorn(part, {0.3f, 0.19f, 0}, {0.72f, 0.62f, 0});
  for (float side : BothSides) {
    auto at = [&](float x, float y, float z) { return Vec3{x, y, z * side}; };
    Eye(part, {0.3f, 0.15f, 0.218f}, 0.092f, side, Amber);
    // A brow, which passes above the eye.
    Hide::Horn(part, {at(0.44f, 0.16f, 0.13f), at(0.26f, 0.245f, 0.22f), at(0.02f, 0.36f, 0.32f)}, 0.05f,
               DeepGreen, DeepGreen);
    Hide::Horn(
        part,
        {at(0.12f, 0.24f, 0.13f), at(-0.1f, 0.41f, 0.2f), at(-0.36f, 0.47f, 0.26f), at(-0.58f, 0.62f, 0.24f)},
        0.07f, Gold, Ivory);
    // A feeler, from the snout outwards and back.
    Hide::Horn(
        part,
        {at(0.84f, 0.07f, 0.12f), at(0.7f, 0.1f, 0.3f), at(0.42f, 0.02f, 0.42f), at(0.12f, 0.06f, 0.56f)},
        0.018f, Gold, Glowing(Lamp, 0.6f));
    Fin(part,
        Fan({0.04f, 0.03f, 0.22f},
            {{-0.36f, 0.36f, 0.22f},
             {-0.44f, 0.15f, 0.4f},
             {-0.42f, -0.1f, 0.42f},
             {-0.34f, -0.3f, 0.28f},
             {-0.24f, -0.36f, 0.08f}},
            side),
        0.02f, Coral);
  }
  return part;
}

Part LowerJaw() {
  const Jaw jaw{.ribs = {{-0.16f, 0, 0.1f, 0.1f},
                         {0, 0, 0.23f, 0.19f},
                         {0.26f, -0.01f, 0.2f, 0.16f},
                         {0.52f, -0.01f, 0.125f, 0.085f},
                         {0.76f, 0.01f, 0.11f, 0.1f},
                         {0.88f, 0.04f, 0, 0}},
                .up = -1,
                .crown = Gold,
                .cheek = Jade,
                .lips = DeepGreen,
                .gums = Gums,
                .throat = Throat};
  Part part;
  jaw.Build(part);
  jaw.Teeth(part, {4.1f, 1.9f}, 6, {0.18f, 0.09f, 0.1f, 0.12f, 0.09f, 0.08f}, Ivory);
  // A forked tongue: both halves share their first two points, and part only from the third.
  for (float side : BothSides)
    Hide::Horn(part,
               {{0.1f, 0, 0}, {0.45f, 0.07f, 0}, {0.7f, 0.08f, 0.01f * side}, {0.92f, 0.2f, 0.06f * side}},
               0.045f, Throat, Throat);
  Fin(part, Fan({0.62f, -0.07f, 0}, {{-0.04f, -0.2f, 0}, {-0.2f, -0.2f, 0}, {-0.3f, -0.1f, 0}}), 0.012f,
      Coral);
  return part;
}

void AddHead(Part& part, int rings) {
  const BentBody neck{GirthOfNeck, Step, Sides};
  // Counted back from the nape, so the short and the long neck agree in all the rings they share.
  // With fewer than Half, the neck would start before it has the coil's girth.
  AddBody(part, neck, Nape - rings, Nape);
  Pose nape = neck.PoseAt(Nape * Step);
  constexpr float size = 1.25f;
  // The jaws turn about nearly the same point, one by 6 degrees and the other by -34, so the mouth
  // stands 40 degrees open.
  part.Join(Skull(), nape * Pose{{0.04f, 0.02f, 0}, Quat::AxisAngle(Forward, 6)}, size);
  part.Join(LowerJaw(), nape * Pose{{0.04f, -0.04f, 0}, Quat::AxisAngle(Forward, -34)}, size);
}

void AddTail(Part& part, int rings) {
  const BentBody tail{GirthOfTail, Step, Sides};
  AddBody(part, tail, TailEnd, TailEnd + rings);
  // Three blades, so that it is a fan from any side.
  Part blade;
  Fin(blade, Fan({0.14f, 0, 0}, {{-0.5f, 0, 0}, {-0.6f, 0.17f, 0}, {-0.68f, 0.38f, 0}, {-0.62f, 0.6f, 0}}),
      0.02f, Coral);
  for (float degrees : {0.0f, 115.0f, -115.0f})
    part.Join(blade, tail.PoseAt(TailEnd * Step) * Pose{{}, Quat::AxisAngle(Right, degrees)});
}

void BuildSerpent(Draft& model) {
  AddHead(model.Add("Head", "wet-hide"), Half);
  AddHead(model.Add("HeadAndCoil", "wet-hide"), Whole);
  // The only closed wheel; the long head and tail leave 45 degrees of theirs open.
  AddBody(model.Add("Coil", "wet-hide"), {GirthOfCoil, Step, Sides}, 0, Rings);
  AddTail(model.Add("TailAndCoil", "wet-hide"), Whole);
  AddTail(model.Add("Tail", "wet-hide"), Half);
}

}  // namespace

static const PropList props{{"sea-serpent", BuildSerpent}};
