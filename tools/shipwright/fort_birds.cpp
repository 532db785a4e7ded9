// The birds that forts are named after. Each sits over the gate of its own, and is as tall as a house.

#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace {

const Color black{0.13f, 0.14f, 0.17f}, white{0.96f, 0.95f, 0.92f}, grey{0.56f, 0.62f, 0.68f},
    brown{0.40f, 0.29f, 0.20f}, orange{0.96f, 0.46f, 0.10f}, yellow{0.95f, 0.74f, 0.28f},
    red{0.78f, 0.16f, 0.12f}, blue{0.10f, 0.46f, 0.66f};

// legs is the room under the belly and stout the body's radius at the hip, while beak is measured
// from 0.08 ahead of the middle of the head. Whether a wing is folded depends on wings alone: with
// 0 there, lift is not read.
struct Bird {
  float legs, neck, stout;  // how long, and how thick
  float beak, beakHeight;
  float wings, lift;  // how far they are spread, and raised; 0 are folded
  Color back, front, head, bill;
};

void Wing(Part& part, const Bird& bird, Vec3 shoulder, float side) {
  if (bird.wings == 0) {
    Limb{{{shoulder + Vec3{side * 0.02f, 0, -0.02f}, 0.05f, 0.07f},
          {shoulder + Vec3{side * 0.05f, -0.12f, -0.2f}, 0.035f, 0.12f},
          {shoulder + Vec3{-side * 0.05f, -0.26f, -0.5f}, 0.01f, 0.03f}}}
        .Build(part, 6, 6, Darker(bird.back, 0.85f));
    return;
  }
  // Feathers hang from the arm, the longest of them near the tip.
  constexpr int feathers = 8;
  // along goes from 0 at the shoulder to 1 at the tip. The sine is highest at 0.83, so the arm
  // comes down a little at its end, and the square draws the tip back by 0.12.
  auto onArm = [&](float along) {
    return shoulder +
           Vec3{side * bird.wings * along, bird.lift * std::sin(along * Pi * 0.6f), -0.12f * along * along};
  };
  // At the shoulder a feather hangs 0.3 * 0.7 = 0.21 down, at the tip 0.3 * 1.2 = 0.36.
  auto tipBelow = [&](float along) {
    return onArm(along) + Vec3{side * 0.1f * along, -0.3f, -0.16f} * (0.7f + 0.5f * along);
  };
  for (int i = 0; i < feathers; ++i) {
    float in = Share(i, feathers), out = Share(i + 1, feathers);
    // Two corners on the arm, two below them, and a point between those, 0.06 lower. The out of
    // one feather is the in of the next, so no gap opens between them.
    Vec3 feather[] = {onArm(in), onArm(out), tipBelow(out), tipBelow((in + out) / 2) - Up * 0.06f,
                      tipBelow(in)};
    Color color = Darker(i == feathers - 1 ? black : bird.back, i % 2 ? 1.15f : 0.9f);
    for (float facing : {1.0f, -1.0f}) part.Face(feather, Forward * facing, color);
    part.Pole(feather[0], feather[1], 0.045f - 0.03f * in, 0.045f - 0.03f * out, 5, bird.back);
  }
}

// The bird stands on the origin, and looks along +z.
void Build(Draft& model, const Bird& bird) {
  Part& part = model.Add("Bird", "hull");
  // Added up from the feet, so longer legs lift all the rest. The gannet has its hip at 0.1 + 0.15
  // = 0.25, its chest at 0.37, its throat at 0.51 and its head at 0.69.
  const Vec3 hip = Up * (bird.legs + bird.stout), chest = hip + Vec3{0, 0.12f, 0.1f},
             throat = chest + Vec3{0, 0.14f, 0.07f}, head = throat + Vec3{0, bird.neck, 0.05f};
  auto plumage = [&](float, float around) {
    return std::fabs(around - 0.5f) < 0.2f ? bird.front : bird.back;
  };
  Limb{{{hip + Vec3{0, -0.06f, -0.5f}, 0.07f, 0.015f},
        {hip + Vec3{0, 0, -0.22f}, bird.stout * 0.7f},
        {hip, bird.stout},
        {chest, bird.stout * 0.95f},
        {throat, bird.stout * 0.5f}}}
      .Build(part, 10, 9, plumage);
  // The longer it is, the more it bends.
  float bend = bird.neck * 0.3f;
  // The first rib lies within the body and is as thick as the throat, which hides the seam. Then
  // it bends in an S: a neck of 0.5 goes 0.15 ahead of the throat, 0.06 behind it, and ends 0.05
  // ahead.
  Limb{{{throat - Up * 0.05f, bird.stout * 0.5f},
        {throat + Vec3{0, bird.neck * 0.35f, bend}, 0.055f},
        {throat + Vec3{0, bird.neck * 0.75f, -bend * 0.4f}, 0.05f},
        {head, 0.06f}},
       Forward}
      .Build(part, 9, 7, bird.front);
  Limb{{{head + Vec3{0, -0.01f, -0.1f}, 0.03f},
        {head - Forward * 0.04f, 0.08f},
        {head + Forward * 0.05f, 0.075f},
        {head + Vec3{0, -0.01f, 0.11f}, 0.04f}}}
      .Build(part, 7, 8, bird.head);
  // It begins 0.08 ahead, inside a head that reaches to 0.11, so the two hold together.
  Limb{{{head + Forward * 0.08f, bird.beakHeight * 0.6f, bird.beakHeight},
        {head + Vec3{0, -0.01f, 0.08f + bird.beak * 0.6f}, bird.beakHeight * 0.35f, bird.beakHeight * 0.7f},
        {head + Vec3{0, -0.03f - bird.beakHeight * 0.3f, 0.08f + bird.beak}, 0.004f}}}
      .Build(part, 5, 6, bird.bill);
  for (float side : {1.0f, -1.0f}) {
    Vec3 eye = head + Vec3{side * 0.062f, 0.025f, 0.04f};
    // A black eye would vanish on a black head. The test is for exactly that colour: a head of
    // another dark shade still gets a black eye.
    part.Pole(eye, eye + Right * (side * 0.014f), 0.02f, 0.014f, 6, bird.head == black ? white : black);
    Vec3 foot{side * 0.06f, 0, 0.02f};
    part.Pole(foot, {side * 0.07f, hip.y, 0}, 0.02f, 0.026f, 5, bird.bill);
    part.Loft({{foot, foot + Vec3{0.07f, 0, 0.14f}, foot + Vec3{-0.07f, 0, 0.14f}},
               {foot + Up * 0.03f, foot + Vec3{0.07f, 0.015f, 0.14f}, foot + Vec3{-0.07f, 0.015f, 0.14f}}},
              bird.bill);
    Wing(part, bird, chest + Vec3{side * bird.stout * 0.75f, 0.08f, 0}, side);
  }
}

// The bird is captured by value, because the one passed in is a temporary that is gone before the
// model is built.
Prop Sitting(const char* name, const Bird& bird) {
  return {name, [bird](Draft& model) { Build(model, bird); }};
}

}  // namespace

static const PropList props{
    Sitting("gannet", {0.1f, 0.18f, 0.15f, 0.24f, 0.03f, 0.7f, 0.45f, white, white, yellow, grey}),
    Sitting("cormorant",
            {0.08f, 0.36f, 0.15f, 0.17f, 0.026f, 0.72f, 0.1f, black, {0.10f, 0.24f, 0.24f}, black, yellow}),
    Sitting("white-crane", {0.55f, 0.5f, 0.15f, 0.2f, 0.026f, 0.6f, 0.5f, white, white, red, grey}),
    Sitting("kingfisher", {0.03f, 0.05f, 0.19f, 0.34f, 0.045f, 0, 0, blue, orange, blue, black}),
    Sitting("skua",
            {0.1f, 0.1f, 0.2f, 0.13f, 0.035f, 0.75f, 0.7f, brown, {0.52f, 0.40f, 0.28f}, brown, black}),
    Sitting("puffin", {0.07f, 0.06f, 0.22f, 0.16f, 0.08f, 0, 0, black, white, white, orange}),
    Sitting("condor",
            {0.1f, 0.3f, 0.19f, 0.13f, 0.035f, 1.25f, 0.3f, black, black, {0.86f, 0.50f, 0.42f}, white}),
};
