// What the harbours in the east of the first sea are known by.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, stone{0.66f, 0.63f, 0.58f},
    darkStone{0.43f, 0.42f, 0.41f}, paleStone{0.86f, 0.80f, 0.68f}, iron{0.17f, 0.16f, 0.18f},
    white{0.96f, 0.94f, 0.88f}, hemp{0.76f, 0.66f, 0.46f}, gold{1.0f, 0.78f, 0.28f},
    bronze{0.56f, 0.36f, 0.18f}, slate{0.26f, 0.34f, 0.46f}, shade{0.10f, 0.09f, 0.10f};

// Slits in the walls of a square tower, one above the other on each side, which are lit by night.
void Slits(Part& part, float away, std::initializer_list<float> heights) {
  Part slits;
  for (float side : {0.0f, 90.0f, 180.0f, 270.0f})
    for (float height : heights)
      slits.Box(Quat::Yaw(side) * Forward * away + Up * height, {0.05f, 0.15f, 0.03f}, shade, side);
  slits.Kindle();
  part.Join(slits);
}

// Its foot reaches down into the rock, which was hardly large enough. The bell is a part of its own, and
// swings.
void BellTower(Draft& model) {
  constexpr float belfry = 1.5f, eaves = 2.12f;
  Part &part = model.Add("Tower", "masonry"), foot, shaft;
  Slits(part, 0.24f, {0.5f, 1.0f});
  foot.Loft({Oblong(Up * -0.7f, 0.84f, 0.84f), Oblong(Up * 0.06f, 0.62f, 0.62f)}, stone);
  foot.LayStones();
  part.Join(foot);
  RoundTower(shaft, Up * 0.05f, 0.37f, 0.33f, belfry - 0.05f, 4, paleStone);
  part.Join(shaft, {{}, Quat::Yaw(45)});
  part.Box(Up * belfry, {0.74f, 0.07f, 0.74f}, white);
  for (Vec3 corner : Oblong(Up * ((belfry + eaves) / 2), 0.56f, 0.56f))
    part.Box(corner, {0.09f, eaves - belfry, 0.09f}, paleStone);
  part.Box(Up * eaves, {0.76f, 0.07f, 0.76f}, white);
  part.Loft({Oblong(Up * (eaves + 0.03f), 0.7f, 0.7f), Oblong(Up * (eaves + 0.8f), 0.01f, 0.01f)}, slate);
  Cross(part, Up * (eaves + 0.77f), 0.22f, gold);

  Part& bell = model.Add("Bell", "hull");
  bell.pose.position = Up * (eaves - 0.03f);
  bell.Pole({-0.24f, 0, 0}, {0.24f, 0, 0}, 0.025f, 0.025f, 5, darkTimber);
  bell.Loft({Ring({}, 0.04f, 10), Ring(Up * -0.06f, 0.11f, 10), Ring(Up * -0.3f, 0.14f, 10),
             Ring(Up * -0.42f, 0.21f, 10), Ring(Up * -0.45f, 0.21f, 10)},
            gold);
  bell.Pole(Up * -0.44f, Up * -0.53f, 0.02f, 0.035f, 6, iron);
}

// Wares in one pan, gold in the other: beam and pans are parts of their own, and never come to rest.
void Scales(Draft& model) {
  constexpr float pivot = 1.7f, reach = 0.95f, hang = 1.0f;
  Part& stand = model.Add("Stand", "hull");
  stand.Loft({Ring(Up * -Footing, 0.46f, 8), Ring(Up * 0.06f, 0.44f, 8)}, darkStone);
  stand.Loft({Ring(Up * 0.06f, 0.32f, 8), Ring(Up * 0.14f, 0.29f, 8)}, stone);
  stand.Pole(Up * 0.14f, Up * (pivot + 0.1f), 0.08f, 0.055f, 8, Color{0.14f, 0.36f, 0.36f});
  for (float height : {0.2f, 0.95f, pivot})
    stand.Pole(Up * height, Up * (height + 0.07f), 0.11f, 0.1f, 8, gold);
  stand.Pole(Up * (pivot + 0.1f), Up * (pivot + 0.4f), 0.07f, 0.004f, 8, gold);

  Part& beam = model.Add("Beam", "hull");
  beam.pose.position = Up * pivot;
  for (int i = 0; i < 2; ++i) {
    Vec3 end{i ? -reach : reach, 0, 0};
    beam.Pole({}, end, 0.06f, 0.034f, 6, gold);
    Part& pan = model.Add(Numbered("Pan", i), "hull");
    pan.pose.position = Up * pivot + end;
    std::vector<Vec3> rim = Ring(Up * -hang, 0.38f, 12);
    for (size_t chain = 0; chain < rim.size(); chain += 3) pan.Rope({}, rim[chain], 0.012f, iron);
    pan.Loft({Ring(Up * (-hang - 0.1f), 0.18f, 12), rim}, bronze);
    // In layers, each on the one below.
    constexpr float tall = 0.13f;
    constexpr int layers[] = {7, 3, 1};
    Chance chance(7);
    for (int layer = 0; layer < 3; ++layer)
      for (Vec3 foot :
           Ring(Up * (tall * static_cast<float>(layer) - hang), 0.2f - 0.1f * static_cast<float>(layer),
                layers[layer], static_cast<float>(layer))) {
        float shade = chance(0.85f, 1.1f), turn = chance(0, 90);
        if (i)
          pan.Pole(foot, foot + Up * tall, 0.09f, 0.075f, 8, Darker(gold, shade));
        else
          pan.Box(foot + Up * (tall / 2), {0.15f, tall, 0.13f}, Darker(turn < 45 ? timber : hemp, shade),
                  turn);
      }
  }
}

}  // namespace

static const PropList props{{"bell-tower", BellTower}, {"scales", Scales}};
