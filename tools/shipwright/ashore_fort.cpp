// The secret fort above the gate, and what the ship's guns leave of it. It looks along +z.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/flesh.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stonework.h"

namespace {

using namespace Stonework;

// Builds one fort in two states from a single plan: a curtain wall between two bastions, with a
// third bastion above and behind. Build lays the walls first, then gives the whole fort a solid
// core, guns, fires and banners, or the ruined one beams and fallen stones. Positions are in
// thousandths, and are scaled by 0.001 or Milli wherever geometry goes straight into a Part, while
// Block takes them as they are. All steps draw from the one Chance, so their order is part of the
// result.
const Color timber{0.42f, 0.28f, 0.17f}, iron{0.17f, 0.18f, 0.21f}, brass{0.80f, 0.58f, 0.24f},
    crimson{0.70f, 0.13f, 0.13f}, black{0.12f, 0.11f, 0.13f}, gold{0.95f, 0.72f, 0.26f},
    ember{1.0f, 0.60f, 0.20f}, charred{0.14f, 0.12f, 0.12f};

// The order of the members matters: stone and gear are made from model, and the seed is chosen by
// isRuined, so both must be declared before them. The struct is filled from its first two members
// alone.
struct Fort {
  Draft& model;
  bool isRuined;
  Part& stone = Add(model);
  Part& gear = model.Add("Gear", "hull");
  Chance chance{isRuined ? 41u : 40u};

  // In courses, each half a stone beside the one below, and with battlements while it is whole. All in
  // thousandths.
  void Wall(Vec3 from, Vec3 to, float height, float thick) {
    constexpr float course = 80, length = 130, foot = 120;
    Vec3 way = to - from;
    Quat turn = Quat::Yaw(std::atan2(way.x, way.z) * RadToDeg);
    // A height of 330 gives 4 courses of 82.5 each, and a way of 680 gives 5 stones, or 10 halves
    // of 68. At least one stone is kept, so that the division below never meets a zero.
    int courses = static_cast<int>(height / course),
        halves = 2 * std::max(1, static_cast<int>(way.Length() / length + 0.5f));
    float half = way.Length() / static_cast<float>(halves);
    // Nobody could have built what the guns have left.
    std::vector<float> left;
    // A ruined half keeps at most 0.86 of the height, so the top course is always gone. The lowest
    // course ignores this and stays.
    for (int i = 0; i < halves; ++i) left.push_back(isRuined ? height * chance(0.28f, 0.86f) : height);
    for (int row = 0; row < courses; ++row)
      for (int i = -(row % 2); i < halves; i += 2) {
        // Odd rows start at -1, and the clipping turns their first and last stones into halves:
        // with 10 halves, an even row has 5 stones and an odd one 6.
        int first = std::max(i, 0), last = std::min(i + 2, halves);
        float low = row ? height * Share(row, courses) : -foot, high = height * Share(row + 1, courses);
        if (row && high > left[static_cast<size_t>(first)]) continue;
        Block(stone, chance, from + way * Share(first + last, 2 * halves) + Up * low,
              {thick + (row ? chance(0, 5) : 16), high - low, half * static_cast<float>(last - first) + 1},
              row == 0              ? rough
              : chance(0, 1) < 0.5f ? worn
                                    : hewn,
              turn);
      }
    if (isRuined) return;
    Block(stone, chance, from + way * 0.5f + Up * (height - 10), {thick + 14, 14, way.Length() + 1}, hewn,
          turn);
    // A merlon on every second half, 5 for 10 halves, moved off the middle of the wall by 0.3 of
    // its thickness.
    for (int i = 0; i < halves; i += 2)
      Block(stone, chance,
            from + way * Share(2 * i + 1, 2 * halves) + Up * height - turn * Right * (thick * 0.3f),
            {thick * 0.5f, 28, half}, worn, turn);
  }

  void Bastion(Vec3 middle, float radius, float height) {
    // The turn of Pi / 8 sets a flat side, not a corner, towards the front, where the ports are.
    std::vector<Vec3> corners = Ring(middle, radius, 8, Pi / 8);
    for (size_t i = 0; i < corners.size(); ++i)
      Wall(corners[i], corners[(i + 1) % corners.size()], height, 30);
    // Scaled here already, since Face takes it as it is; the corners above stay in thousandths for
    // Wall.
    std::vector<Vec3> floor =
        Ring((middle + Up * (isRuined ? height * 0.3f : height - 8)) * 0.001f, radius * 0.001f, 8, Pi / 8);
    stone.Face(floor, Up, rough);
  }

  void Gun(Vec3 place) {
    Part gun;
    gun.Box(Milli(0, 9, -8), Milli(26, 12, 46), timber);
    for (float side : Hide::Sides)
      for (float z : {-24.0f, 10.0f})
        gun.Pole(Milli(side * 13, 7, z), Milli(side * 19, 7, z), 0.0085f, 0.0085f, 8, black);
    gun.Pole(Milli(0, 20, -34), Milli(0, 23, 62), 0.0125f, 0.0085f, 9, iron);
    gun.Pole(Milli(0, 23, 56), Milli(0, 23.2f, 66), 0.0115f, 0.0115f, 9, brass);
    gear.Join(gun, {place * 0.001f, {}});
  }

  // A gun looks out of the wall.
  void Port(Vec3 place, float yaw = 0) {
    Part port;
    port.Box({}, Milli(36, 32, 8), black);
    port.Pole(Milli(0, -3, 0), Milli(0, -3, 40), 0.0105f, 0.0088f, 9, iron);
    port.Pole(Milli(0, -3, 36), Milli(0, -3, 44), 0.0115f, 0.0115f, 9, brass);
    gear.Join(port, {place * 0.001f, Quat::Yaw(yaw)});
  }

  // Flames in iron baskets, by which it is seen at night too.
  void Basket(Part& fires, Vec3 place) {
    gear.Pole(place * 0.001f, (place + Up * 44) * 0.001f, 0.003f, 0.003f, 5, black);
    gear.Loft({Ring((place + Up * 42) * 0.001f, 0.006f, 7), Ring((place + Up * 56) * 0.001f, 0.014f, 7)},
              iron);
    fires.Loft({Ring((place + Up * 55) * 0.001f, 0.011f, 6), Ring((place + Up * 66) * 0.001f, 0.008f, 6),
                Ring((place + Up * 82) * 0.001f, 0.001f, 6)},
               ember);
  }

  void Banner(Vec3 foot, float height) {
    Vec3 top = (foot + Up * height) * 0.001f;
    gear.Pole(foot * 0.001f, top, 0.005f, 0.003f, 6, timber);
    gear.Loft({Ring(top, 0.006f, 7), Ring(top + Up * 0.009f, 0.001f, 7)}, gold);
    constexpr int strips = 6;
    // The wave grows from nothing at the pole, so the cloth stays fastened there.
    auto wave = [](float along) { return 0.014f * along * std::sin(along * 7); };
    for (int i = 0; i < strips; ++i) {
      float from = Share(i, strips), to = Share(i + 1, strips);
      auto at = [&](float along, float down) {
        return top + Vec3{along * 0.17f, -0.008f - down * 0.1f, wave(along)};
      };
      // Each band is laid twice, with opposite normals, to be seen from both sides. The test for
      // gold is exact because both numbers are the same literal.
      for (Vec2 band : {Vec2{0, 0.36f}, Vec2{0.36f, 0.64f}, Vec2{0.64f, 1}})
        for (float side : Hide::Sides)
          gear.Face({at(from, band.x), at(to, band.x), at(to, band.y), at(from, band.y)}, Forward * side,
                    band.x == 0.36f ? gold : crimson);
    }
  }

  void AddArms() {
    // The flames are gathered apart, so that Kindle touches them alone, and not the iron they are
    // joined to.
    Part fires;
    for (float side : Hide::Sides) Basket(fires, {side * 290, 330, -6});
    fires.Kindle();
    gear.Join(fires);
    for (float side : Hide::Sides) {
      // The floor of the bastion lies at 410 - 8 = 402, and the wheels reach 1.5 below the gun's
      // own zero, so 404 sets them just upon it.
      Gun({side * 440, 404, 55});
      for (float height : {180.0f, 300.0f}) Port({side * 440, height, 126});
      Port({side * 530, 300, 90}, side * 45);
      Port({side * 40, 540, -62});
      Banner({side * 440, 400, -40}, 190);
    }
    Gun({0, 624, -130});
    Banner({0, 620, -190}, 260);
  }

  // Burnt beams, and stones that have fallen before the walls.
  void AddRubble() {
    for (int i = 0; i < 14; ++i) {
      Vec3 root{chance(-420, 420), chance(60, 150), chance(-90, 0)},
          tip = root + Vec3{chance(-70, 70), chance(50, 130), chance(-10, 60)};
      gear.Pole(root * 0.001f, tip * 0.001f, 0.0065f, 0.005f, 5, i % 3 ? charred : timber);
    }
    for (int i = 0; i < 26; ++i) {
      float size = chance(18, 42);
      Block(stone, chance, {chance(-540, 540), chance(20, 70), chance(30, 120)}, {size * 1.3f, size, size},
            i % 2 ? rough : worn, Quat::FromEuler({chance(-25, 25), chance(0, 180), chance(-25, 25)}));
    }
  }

  void Build() {
    Wall({-340, 0, 0}, {340, 0, 0}, 330, 40);
    for (float side : Hide::Sides) Bastion({side * 440, 0, 0}, 122, 410);
    Bastion({0, 150, -190}, 132, 480);
    if (isRuined) {
      AddRubble();
    } else {
      // The core reaches up to 325, a little below the top of the wall at 330. A ruin goes without
      // it, for it would show behind the gaps.
      stone.Box(Milli(0, 155, -100), Milli(680, 340, 190), rough);
      AddArms();
    }
    Finish(gear);
    stone.Shade(0.06f, [](int) { return 0; });
  }
};

// The state is a template argument, so that each of the two becomes a plain function of a Draft,
// as the list below needs.
template <bool isRuined>
void BuildFort(Draft& model) {
  Fort{model, isRuined}.Build();
}

const PropList props{{"ashore/fort", BuildFort<false>}, {"ashore/fort-ruin", BuildFort<true>}};

}  // namespace
