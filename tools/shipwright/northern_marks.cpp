// What the harbours of the Ghostly Seas are known by.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/hearth.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, iron{0.17f, 0.16f, 0.18f},
    gold{1.0f, 0.78f, 0.28f}, vermilion{0.76f, 0.16f, 0.10f}, snow{0.93f, 0.95f, 0.98f};

// A bar across the seam of two plates, and its rivets, on a wall that looks `out`.
void Strap(Part& part, Vec3 from, Vec3 to, Vec3 out, Color color) {
  part.Pole(from, to, 0.025f, 0.025f, 4, color);
  int count = static_cast<int>((to - from).Length() / 0.07f);
  for (int i = 0; i < count; ++i) {
    Vec3 place = Lerp(from, to, (static_cast<float>(i) + 0.5f) / static_cast<float>(count));
    part.Pole(place + out * 0.016f, place + out * 0.027f, 0.012f, 0.006f, 6, Darker(color, 1.3f));
  }
}

// As large as a house, with a kettle on it. Smoke and steam rise at its points.
void TownStove(Draft& model) {
  const Color plate{0.33f, 0.34f, 0.39f}, edge{0.25f, 0.25f, 0.29f};
  constexpr float low = 0.17f, high = 0.69f, side = 0.45f, front = 0.33f;
  Part& part = model.Add("Stove", "walls");
  for (float x : {-0.215f, 0.215f}) part.Join(FireHole(vermilion), {{x, 0.22f, front}}, 1.75f);
  for (Vec3 corner : Oblong(Up * 0.2f, 0.74f, 0.54f))
    part.Pole({corner.x * 1.15f, -Footing, corner.z * 1.15f}, corner, 0.05f, 0.07f, 8, iron);
  // No two plates have seen the same fire.
  Chance chance(5);
  for (Vec3 middle : Oblong(Up * ((low + high) / 2), side, front))
    part.Box(middle, {side, high - low, front}, Darker(plate, chance(0.86f, 1.1f)));
  for (float way : {1.0f, -1.0f}) {
    const Vec3 ahead = Forward * way, aside = Right * way;
    for (float up : {low, high - 0.03f}) {
      Strap(part, ahead * front + Vec3{-side, up, 0}, ahead * front + Vec3{side, up, 0}, ahead, edge);
      Strap(part, aside * side + Vec3{0, up, -front}, aside * side + Vec3{0, up, front}, aside, edge);
    }
    for (float x : {-side, 0.0f, side})
      Strap(part, ahead * front + Vec3{x, low, 0}, ahead * front + Vec3{x, high, 0}, ahead, edge);
    for (float z : {-front, 0.0f, front})
      Strap(part, aside * side + Vec3{0, low, z}, aside * side + Vec3{0, high, z}, aside, edge);
  }
  // Snow stays on the rim; further in it is too hot.
  part.Loft(
      {Oblong(Up * high, 1.0f, 0.76f), Oblong(Up * 0.72f, 1.04f, 0.8f), Oblong(Up * 0.76f, 0.92f, 0.68f)},
      edge);
  part.Pole({-0.46f, 0.61f, 0.42f}, {0.46f, 0.61f, 0.42f}, 0.014f, 0.014f, 8, gold);
  for (float x : {-0.4f, 0.4f}) part.Pole({x, 0.61f, front}, {x, 0.61f, 0.42f}, 0.012f, 0.012f, 6, gold);

  const Vec3 pipe{-0.28f, 0.75f, -0.14f}, top = pipe + Up * 1.67f;
  part.Pole(pipe, top, 0.1f, 0.1f, 16, plate);
  for (float up : {0.0f, 0.53f, 1.08f, 1.58f})
    part.Pole(pipe + Up * up, pipe + Up * (up + 0.05f), 0.118f, 0.118f, 16, gold);
  for (Vec3 corner : Oblong(top, 0.12f, 0.12f))
    part.Pole(corner, corner + Up * 0.14f, 0.012f, 0.012f, 4, iron);
  part.Pole(top + Up * 0.12f, top + Up * 0.3f, 0.2f, 0.01f, 16, vermilion);

  const Vec3 kettle{0.16f, 0.76f, 0.04f};
  constexpr float size = 0.5f;
  part.Join(CopperKettle(), {kettle}, size);
  model.AddPoint("Smoke", top + Up * 0.16f);
  model.AddPoint("Steam", kettle + KettleSpout * size);
}

// On the roof of the town hall, for a town where the real one comes up late. It is a part of its own, and
// turns around z.
void NightSun(Draft& model) {
  constexpr float roof = 0.5f, axis = 1.72f;
  Part& part = model.Add("Hall", "walls");
  House hall{0.68f, 0.5f, roof, {0.80f, 0.62f, 0.30f}, snow, Roof::Hip, 0.3f, false};
  part.Join(hall.Build());
  for (Vec3 corner : Oblong(Up * roof, 0.56f, 0.4f))
    part.Pole(corner, {corner.x * 0.2f, axis, 0}, 0.036f, 0.03f, 5, darkTimber);
  for (float up : {0.35f, 0.65f})
    part.Box(Up * Lerp(roof, axis, up), {0.56f * (1 - up * 0.8f) + 0.1f, 0.04f, 0.4f * (1 - up)}, timber);
  part.Pole({0, axis, -0.1f}, {0, axis, 0.14f}, 0.045f, 0.045f, 8, iron);

  Part& sun = model.Add("Sun", "lantern");
  sun.pose.position = {0, axis, 0.16f};
  const Color light{1.0f, 0.70f, 0.24f};
  sun.Pole(-Forward * 0.03f, Forward * 0.03f, 0.36f, 0.36f, 16, light);
  for (int i = 0; i < 12; ++i) {
    Vec3 out = Quat::AxisAngle(Forward, static_cast<float>(i) * 30) * Up;
    sun.Pole(out * 0.4f, out * (i % 2 ? 0.58f : 0.74f), 0.065f, 0.004f, 4, Darker(light, 0.9f));
  }
}

// All this iron guards a flame that is no larger than a hand, and a bucket stands beside it. The flame is put
// on its place by the template.
void SmallFlame(Draft& model) {
  const Color black{0.15f, 0.13f, 0.15f}, soot{0.25f, 0.22f, 0.23f};
  Part& part = model.Add("Guard", "hull");
  for (int step = 0; step < 3; ++step) {
    float low = static_cast<float>(step) * 0.12f, radius = 0.74f - 0.12f * static_cast<float>(step);
    part.Loft({Ring(Up * (step ? low : -Footing), radius, 10), Ring(Up * (low + 0.12f), radius - 0.02f, 10)},
              step % 2 ? black : soot);
  }
  for (int i = 0; i < 5; ++i) {
    Vec3 out = Quat::Yaw(static_cast<float>(i) * 72 + 36) * Forward;
    Limb{{{out * 0.42f + Up * 0.3f, 0.12f},
          {out * 0.62f + Up * 0.8f, 0.11f},
          {out * 0.6f + Up * 1.3f, 0.08f},
          {out * 0.36f + Up * 1.75f, 0.045f},
          {out * 0.04f + Up * 2.0f, 0.006f}}}
        .Build(part, 9, 6, black);
  }
  part.Pole(Up * 0.36f, Up * 0.78f, 0.07f, 0.05f, 6, soot);
  part.Pole(Up * 0.78f, Up * 0.84f, 0.05f, 0.13f, 8, gold);
  const Vec3 bucket{0.45f, 0.36f, 0.05f};
  part.Pole(bucket, bucket + Up * 0.2f, 0.08f, 0.11f, 9, timber);
  part.Pole(bucket + Up * 0.12f, bucket + Up * 0.15f, 0.105f, 0.11f, 9, iron);
  part.Face(Ring(bucket + Up * 0.203f, 0.09f, 9), Up, Color{0.16f, 0.46f, 0.54f});
}

}  // namespace

static const PropList props{{"town-stove", TownStove}, {"night-sun", NightSun}, {"small-flame", SmallFlame}};
