// What the harbours in the west of the first sea are known by.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color timber{0.46f, 0.32f, 0.20f}, darkTimber{0.27f, 0.18f, 0.12f}, tar{0.20f, 0.17f, 0.16f},
    stone{0.70f, 0.67f, 0.61f}, scorched{0.24f, 0.21f, 0.20f}, iron{0.17f, 0.16f, 0.18f},
    hemp{0.76f, 0.66f, 0.46f}, glass{0.20f, 0.24f, 0.30f};
const Color white{0.96f, 0.94f, 0.88f}, slate{0.30f, 0.34f, 0.40f}, ember{1.0f, 0.52f, 0.16f},
    gold{1.0f, 0.76f, 0.26f}, teal{0.20f, 0.46f, 0.50f}, vermilion{0.78f, 0.24f, 0.16f},
    ochre{0.92f, 0.68f, 0.28f}, water{0.30f, 0.58f, 0.66f};

// ---- Thimble: more boats than houses

// Keel up, with its bow along +x and a door in its side.
Part Upturned(Color paint) {
  constexpr int frames = 9;
  constexpr float length = 0.68f, beam = 0.15f, height = 0.21f;
  Part part;
  auto wideAt = [](float ahead) { return beam * (1 - 0.97f * std::pow(ahead, 3.5f)); };
  // Her side turns in toward the bow, and a window with it.
  for (auto [x, yaw] : {Vec2{-0.21f, 0}, Vec2{0.08f, 13}})
    part.Box({x, 0.07f, wideAt(x / length + 0.5f) * 0.96f}, {0.045f, 0.04f, 0.02f}, glass, yaw);
  part.Kindle();
  std::vector<std::vector<Vec3>> wall, planks, bottom;
  for (int i = 0; i < frames; ++i) {
    float ahead = Share(i, frames - 1), wide = wideAt(ahead),
          keel = height * (1 - 0.55f * std::pow(ahead, 5.0f)), x = length * (ahead - 0.5f);
    Vec3 front{x, keel * 0.56f, wide * 0.93f}, back{x, keel * 0.56f, -wide * 0.93f};
    wall.push_back({{x, -Footing, wide}, {x, 0, wide}, {x, 0, -wide}, {x, -Footing, -wide}});
    planks.push_back({{x, 0, wide}, front, back, {x, 0, -wide}});
    bottom.push_back(
        {front, {x, keel * 0.86f, wide * 0.55f}, {x, keel, 0}, {x, keel * 0.86f, -wide * 0.55f}, back});
  }
  // However steep the shore is, she lies on a wall.
  Part below;
  below.Loft(wall, stone);
  below.LayStones();
  part.Join(below);
  part.Loft(planks, paint);
  part.Loft(bottom, tar);
  // Keel and rudder are still on her.
  part.Box({-0.06f, height, 0}, {length * 0.82f, 0.022f, 0.016f}, timber);
  part.Box({-length / 2 - 0.03f, 0.04f, 0}, {0.06f, 0.29f, 0.014f}, timber);
  part.Box({-0.06f, 0.02f, beam * 0.98f}, {0.05f, 0.145f, 0.02f}, darkTimber);
  // Its pipe comes out of her on both sides of the keel.
  part.Pole({0.02f, height * 0.8f, 0}, {0.02f, height + 0.03f, 0}, 0.026f, 0.015f, 6, iron);
  part.Pole({0.02f, height, 0}, {0.02f, height + 0.1f, 0}, 0.012f, 0.012f, 5, iron);
  part.Pole({0.02f, height + 0.095f, 0}, {0.02f, height + 0.115f, 0}, 0.02f, 0.004f, 5, iron);
  return part;
}

void BoatHouses(Draft& model) {
  Part& part = model.Add("Boats", "hull");
  part.Join(Upturned(teal), {{-0.42f, 0, 0.08f}, Quat::Yaw(-10)});
  part.Join(Upturned(vermilion), {{0.42f, 0, 0.1f}, Quat::Yaw(10)});
  part.Join(Upturned(ochre), {{0.08f, 0, -0.36f}, Quat::Yaw(180)});
  // Nets hang before them to dry.
  for (float x : {-0.28f, 0.02f})
    part.Pole({x, -Footing, 0.36f}, {x, 0.04f, 0.36f}, 0.008f, 0.007f, 5, timber);
  DryingNet(part, {-0.28f, 0.03f, 0.36f}, 0.3f);
}

// ---- Emberwell: what burns in its well has never gone out

void EmberWell(Draft& model) {
  Part &part = model.Add("Well", "masonry"), glow;
  glow.Face(Ring(Up * 0.225f, 0.25f, 12), Up, ember);
  part.Loft({Ring(Up * -Footing, 0.74f, 24), Ring(Up * 0.012f, 0.7f, 24)}, scorched);
  RoundTower(part, {}, 0.35f, 0.32f, 0.22f, 12, Darker(stone, 0.5f));
  part.LayStones();
  // Through holes at its foot it draws breath.
  for (float yaw = 15; yaw < 360; yaw += 60) {
    Vec3 out = Quat::Yaw(yaw) * Forward, aside = Quat::Yaw(yaw) * Right * 0.042f;
    glow.Box(out * 0.328f + Up * 0.055f, {0.066f, 0.07f, 0.02f}, ember, yaw);
    part.Box(out * 0.332f + Up * 0.1f, {0.12f, 0.028f, 0.05f}, Darker(stone, 0.62f), yaw);
    for (float side : {1.0f, -1.0f})
      part.Box(out * 0.335f + aside * side + Up * 0.045f, {0.024f, 0.09f, 0.045f}, Darker(stone, 0.56f), yaw);
  }
  glow.Kindle();
  part.Join(glow);

  // The well's roof is the eleventh.
  for (Vec3 corner : Oblong({}, 0.86f, 0.7f))
    part.Pole(corner - Up * 0.1f, corner * 0.86f + Up * 0.86f, 0.03f, 0.026f, 5, tar);
  part.Loft({Oblong(Up * 0.84f, 1, 0.84f), Oblong(Up * 1.12f, 0.62f, 0.44f)}, scorched);
  part.Loft({Oblong(Up * 1.16f, 0.68f, 0.5f), Oblong(Up * 1.36f, 0.3f, 0.02f)}, Darker(scorched, 1.3f));
  for (Vec3 corner : Oblong(Up * 1.1f, 0.5f, 0.34f))
    part.Pole(corner, corner + Up * 0.1f, 0.016f, 0.016f, 4, tar);
  part.Pole({-0.42f, 0.62f, 0}, {0.42f, 0.62f, 0}, 0.035f, 0.035f, 7, darkTimber);
  part.Rope({0.05f, 0.6f, 0}, {0.05f, 0.4f, 0}, 0.006f, iron);
}

// Full buckets go up to the well, empty ones come back.
void BucketChain(Draft& model) {
  constexpr float half = 0.66f, height = 0.27f;
  Part& part = model.Add("Buckets", "hull");
  for (float z = -half; z < half + 0.1f; z += half / 2) {
    for (float side : {1.0f, -1.0f})
      part.Pole({side * 0.11f, -0.26f, z}, {side * 0.02f, height + 0.03f, z}, 0.012f, 0.01f, 4, darkTimber);
    part.Pole({-0.09f, height, z}, {0.09f, height, z}, 0.01f, 0.01f, 5, timber);
  }
  for (float side : {1.0f, -1.0f}) {
    part.Rope({side * 0.07f, height + 0.01f, -half}, {side * 0.07f, height + 0.01f, half}, 0.004f, hemp);
    for (float z = -half + 0.07f; z < half; z += 0.13f) {
      Vec3 rim{side * 0.07f, height - 0.035f, z}, foot = rim - Up * 0.05f;
      part.Pole(foot, rim, 0.02f, 0.028f, 7, side > 0 ? timber : Darker(timber, 0.7f));
      part.Face(Ring(rim + Up * 0.001f, 0.023f, 7), Up, side > 0 ? water : tar);
      part.Rope(rim, rim + Up * 0.045f, 0.003f, iron);
    }
  }
}

// ---- Plumbline: all in one straight line

// Two legs over the town hall, and between them a bob of brass that hangs over its ridge.
void Plumb(Draft& model) {
  Part& part = model.Add("Plumb", "masonry");
  House hall{0.56f, 0.34f, 0.3f, white, slate, Roof::Eaves, 0.7f, false};
  part.Join(hall.Build());
  const Vec3 top{0, 1.78f, 0};
  for (float side : {1.0f, -1.0f}) {
    Vec3 foot{side * 0.72f, 0, 0};
    part.Box(foot - Up * 0.08f, {0.24f, 0.34f, 0.24f}, stone);
    part.Pole(foot, top + Right * (side * 0.03f), 0.062f, 0.045f, 4, white);
  }
  part.Box({0, 0.86f, -0.03f}, {0.76f, 0.07f, 0.05f}, white);
  for (int mark = -4; mark <= 4; ++mark)
    part.Box({0.07f * static_cast<float>(mark), 0.86f, 0}, {0.01f, mark ? 0.035f : 0.07f, 0.02f}, tar);
  part.Loft({Ring(top - Up * 0.06f, 0.085f, 8), Ring(top + Up * 0.06f, 0.085f, 8)}, gold);
  part.Rope(top, {0, 0.86f, 0.05f}, 0.007f, iron);
  std::vector<std::vector<Vec3>> bob;
  for (Vec2 cut :
       {Vec2{0.02f, 0.9f}, Vec2{0.09f, 0.84f}, Vec2{0.1f, 0.76f}, Vec2{0.07f, 0.66f}, Vec2{0.004f, 0.5f}})
    bob.push_back(Ring({0, cut.y, 0.05f}, cut.x, 10));
  part.Loft(bob, gold);
}

// A little more than two long, so that several make one line. Every pillar has a number.
void BoundaryWall(Draft& model) {
  constexpr float deep = 0.8f;
  Part& part = model.Add("Wall", "masonry");
  part.Box({0, (0.22f - deep) / 2, 0}, {2.24f, 0.22f + deep, 0.07f}, stone);
  part.LayStones();
  part.Box({0, 0.235f, 0}, {2.24f, 0.035f, 0.11f}, slate);
  for (float x = -0.75f; x < 0.8f; x += 0.5f) {
    part.Box({x, (0.31f - deep) / 2, 0}, {0.12f, 0.31f + deep, 0.13f}, white);
    part.Loft({Oblong({x, 0.31f, 0}, 0.16f, 0.17f), Oblong({x, 0.38f, 0}, 0.01f, 0.01f)}, slate);
    part.Box({x, 0.19f, 0.068f}, {0.05f, 0.06f, 0.006f}, tar);
  }
}

// ---- Fort Heron: it stands on one leg and looks into the water

void Lookout(Draft& model) {
  Part& part = model.Add("Lookout", "masonry");
  const Color feathers{0.60f, 0.66f, 0.72f};
  const Vec3 belly = Up * 1.2f, head{0, 1.78f, 0.3f};
  House cabin{0.32f, 0.5f, 0.19f, feathers, slate, Roof::Hip, 0.8f, false, 0};
  part.Join(cabin.Build(), {belly, {}});
  RoundTower(part, {}, 0.14f, 0.07f, 1.08f, 8, stone);
  part.Loft({Ring(Up * 1.06f, 0.07f, 8), Ring(belly, 0.17f, 8)}, feathers);
  // The other leg is drawn up.
  part.Pole({0.06f, 1.16f, 0.02f}, {0.09f, 0.86f, 0.2f}, 0.018f, 0.014f, 5, ochre);
  part.Pole({0.09f, 0.86f, 0.2f}, {0.08f, 0.98f, -0.04f}, 0.014f, 0.01f, 5, ochre);
  // A turret at the end of a stair, and the spyglass in it.
  part.Pole({0, 1.34f, 0.2f}, head, 0.07f, 0.05f, 7, white);
  part.Loft({Ring(head - Up * 0.05f, 0.06f, 8), Ring(head, 0.085f, 8), Ring(head + Up * 0.07f, 0.02f, 8)},
            white);
  part.Pole(head, head + Vec3{0, -0.13f, 0.52f}, 0.034f, 0.018f, 7, gold);
  part.Pole(head + Up * 0.05f, head + Vec3{0, 0.02f, -0.34f}, 0.02f, 0.004f, 4, tar);
}

}  // namespace

static const PropList props{
    {"boat-houses", BoatHouses},     {"ember-well", EmberWell},
    {"bucket-chain", BucketChain},   {"plumb", Plumb},
    {"boundary-wall", BoundaryWall}, {"lookout", Lookout},
};
