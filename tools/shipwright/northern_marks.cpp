// What the harbours of the Ghostly Seas are known by.

#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, iron{0.17f, 0.16f, 0.18f},
    gold{1.0f, 0.78f, 0.28f}, copper{0.84f, 0.44f, 0.24f}, ember{1.0f, 0.55f, 0.20f},
    vermilion{0.76f, 0.16f, 0.10f}, snow{0.93f, 0.95f, 0.98f};

// As large as a house, with a kettle on it. Smoke and steam rise at its points.
void TownStove(Draft& model) {
  const Color plate{0.24f, 0.23f, 0.26f};
  Part &part = model.Add("Stove", "walls"), glow;
  for (float x : {-0.18f, 0.18f}) glow.Box({x, 0.4f, 0.35f}, {0.22f, 0.2f, 0.02f}, ember);
  glow.Kindle();
  part.Join(glow);
  for (Vec3 corner : Oblong(Up * 0.2f, 0.74f, 0.54f))
    part.Pole({corner.x * 1.15f, -Footing, corner.z * 1.15f}, corner, 0.05f, 0.07f, 5, iron);
  part.Box(Up * 0.42f, {0.9f, 0.5f, 0.66f}, plate);
  part.Box(Up * 0.7f, {1.02f, 0.06f, 0.78f}, iron);
  for (float x : {-0.18f, 0.18f}) part.Box({x, 0.4f, 0.335f}, {0.3f, 0.28f, 0.02f}, vermilion);
  part.Pole({-0.46f, 0.62f, 0.42f}, {0.46f, 0.62f, 0.42f}, 0.018f, 0.018f, 5, gold);

  const Vec3 pipe{-0.24f, 0.72f, -0.12f}, top = pipe + Up * 1.7f;
  part.Pole(pipe, top, 0.1f, 0.1f, 8, plate);
  for (float up : {0.02f, 0.55f, 1.1f, 1.6f})
    part.Pole(pipe + Up * up, pipe + Up * (up + 0.06f), 0.13f, 0.13f, 8, gold);
  for (Vec3 corner : Oblong(top, 0.12f, 0.12f))
    part.Pole(corner, corner + Up * 0.14f, 0.012f, 0.012f, 4, iron);
  part.Pole(top + Up * 0.12f, top + Up * 0.3f, 0.2f, 0.01f, 8, vermilion);

  const Vec3 kettle{0.22f, 0.73f, 0.04f};
  part.Loft({Ring(kettle, 0.14f, 9), Ring(kettle + Up * 0.09f, 0.18f, 9), Ring(kettle + Up * 0.22f, 0.1f, 9),
             Ring(kettle + Up * 0.26f, 0.02f, 9)},
            copper);
  part.Pole(kettle + Vec3{0.14f, 0.08f, 0}, kettle + Vec3{0.32f, 0.24f, 0}, 0.045f, 0.02f, 6, copper);
  model.AddPoint("Smoke", top + Up * 0.16f);
  model.AddPoint("Steam", kettle + Vec3{0.33f, 0.26f, 0});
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
