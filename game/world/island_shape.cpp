/*
 * Cuts the land around an island's middle into a grid of equal squares, and turns those that
 * aren't wholly deep into two meshes and a table of heights. Places are counted from the island's
 * middle, mesh corners from that of their square. Ground is woven before plants are added, for the
 * parts and the shading under palms rely on that order. Chance follows from the place, so both
 * meshes draw alike.
 */
#include "game/world/island_shape.h"

#include <algorithm>
#include <array>
#include <span>

#include "game/world/land.h"
#include "game/world/land_square.h"
#include "game/world/nursery.h"
#include "game/world/relief.h"

namespace {

class SquareMaker {
 public:
  SquareMaker(const Relief& relief, Vec2 middle) : relief(relief), middle(middle) {}

  bool IsDeep() const {
    // Points 0.8 apart, edges included; a single one above -1 keeps the square.
    constexpr int steps = 14;
    for (int row = 0; row <= steps; ++row)
      for (int column = 0; column <= steps; ++column)
        if (relief.HeightAt(PlaceOf(column, row, steps)) > -1) return false;
    return true;
  }

  Mesh Make(bool isFar) {
    Mesh mesh = WeaveGround(isFar);
    // All that is there before planting is ground, so the second part begins here; read later, the
    // size would count plants too.
    int trunks = static_cast<int>(mesh.triangles.size());
    PlantWoods(mesh, isFar);
    mesh.parts = {{{}, 0, trunks}, {{}, trunks, static_cast<int>(mesh.triangles.size()) - trunks}};
    mesh.Update();
    return mesh;
  }

  // Row by row, 23 by 23 values in hundredths: 1.23 becomes 123. They are of the bare ground,
  // without the crowns that raise the meshes.
  List<int> Heights() const {
    constexpr int steps = 22;
    List<int> heights;
    for (int row = 0; row <= steps; ++row)
      for (int column = 0; column <= steps; ++column)
        heights.push_back(RoundEven(relief.HeightAt(PlaceOf(column, row, steps)) * 100));
    return heights;
  }

 private:
  // Column 0 and column `steps` lie on opposite edges, 5.6 from the middle, so neighbouring
  // squares share the places along their border.
  Vec2 PlaceOf(int column, int row, int steps) const {
    Vec2 shares = Vec2{static_cast<float>(column), static_cast<float>(row)} / static_cast<float>(steps);
    return middle + (shares - Vec2{0.5f, 0.5f}) * IslandShape::Side;
  }

  // Crowns stand so close that they look like ground from above.
  float HeightAt(Vec2 place) const {
    return relief.HeightAt(place) + relief.WoodsAt(place) * (0.3f + 0.09f * Land::Rolling(place * 2.7f) +
                                                             0.06f * Land::Rolling(place * 0.8f));
  }
  // From afar a thin peak must not fall between two corners.
  float HeightAt(Vec2 place, float step, bool isFar) const {
    float height = HeightAt(place);
    // Steps from afar are 0.7 long, so it looks 0.28 to each side. Low ground is left as it is, or
    // the shore would swell.
    if (isFar && height > 0.5f)
      for (Vec2 aside : {Vec2{step, 0}, Vec2{-step, 0}, Vec2{0, step}, Vec2{0, -step}})
        height = std::max(height, 0.95f * HeightAt(place + aside * 0.4f));
    return height;
  }

  Mesh WeaveGround(bool isFar) const {
    LandSquare square{.side = IslandShape::Side, .steps = isFar ? 16 : 28, .rim = 1.5f, .isWoven = true};
    float step = square.side / static_cast<float>(square.steps);
    return square.Weave([&](Vec2 way) {
      MeshVertex corner{{way.x, HeightAt(middle + way, step, isFar), way.y}};
      corner.color[0] = static_cast<uint8_t>(255 * relief.WoodsAt(middle + way));
      corner.color[2] = 0;
      // A rise of 0.34 within 0.34 gives 0.707, thus 179. It is measured on bare ground, so bumpy
      // crowns don't count as steep.
      corner.color[3] = static_cast<uint8_t>(
          254 * Land::LevelAt(middle + way, [&](Vec2 at) { return relief.HeightAt(at); }));
      // For the shader of land: it has no coarser form, and shows all from nearby.
      if (!isFar) corner.picture = {0, 1};
      return corner;
    });
  }

  void PlantWoods(Mesh& mesh, bool isFar) {
    constexpr float between = 0.5f;  // plants inland
    // 22.4 is cut to 22, which makes cells 0.509 wide: a plant moved by less than 0.5 stays within
    // its own.
    constexpr auto steps = static_cast<int>(IslandShape::Side / between);
    const size_t ground = mesh.vertices.size();
    int count = 0;
    for (int row = 0; row < steps; ++row)
      for (int column = 0; column < steps; ++column) {
        Vec2 corner = PlaceOf(column, row, steps);
        // Each number is a draw of its own, 7919 apart in x. The seed is the place on the island,
        // not the order of planting, so a plant has the same luck, kind and turn in both meshes.
        auto chance = [&, x = RoundEven(corner.x * 50), y = RoundEven(corner.y * 50)](int number) {
          return Land::ChanceAt(x + 7919 * number, y);
        };
        float luck = chance(0), size = Lerp(0.34f, 0.6f, chance(1));
        auto kind = static_cast<uint8_t>(255 * chance(2)), tint = static_cast<uint8_t>(255 * chance(3));
        Vec2 place = corner + Vec2{chance(4), chance(5)} * between;
        float woods = relief.WoodsAt(place);
        bool isInland = woods > luck;
        float height = relief.HeightAt(place);
        bool isOnBeach = !isInland && height > 0.04f && height < 0.16f && luck > 0.9f;
        if (!isInland && !isOnBeach) continue;
        // On a wall of rock its crown would hang in the air.
        constexpr float steepest = 0.5f;
        if (Land::LevelAt(place, [&](Vec2 at) { return relief.HeightAt(at); }) < steepest) continue;
        // Bushes grow along the edge of the woods, or crowns would jut over the beach.
        if (isInland) size *= Lerp(0.55f, 1.0f, woods);
        // From afar every other one stands for its neighbour too.
        if (isFar && isInland) {
          // The first is left out, the second kept, and so on; palms on the beach aren't thinned.
          if (++count % 2) continue;
          size *= 1.15f;
        }
        constexpr float palmsInland = 0.06f;
        bool isPalm = isOnBeach || (!isFar && chance(6) < palmsInland);
        MeshVertex plant{{place.x - middle.x, FootAt(place), place.y - middle.y}, Up};
        std::ranges::copy(std::array<uint8_t, 4>{kind, tint, 0, isPalm ? uint8_t{255} : uint8_t{0}},
                          plant.color);
        plant.picture.y = size;
        float turn = 2 * Pi * chance(7);
        plant.cloth = {std::sin(turn), std::cos(turn)};
        Grow(mesh, plant, isFar);
        if (isOnBeach) Shade(std::span(mesh.vertices).first(ground), plant.position);
      }
  }
  static void Shade(std::span<MeshVertex> ground, Vec3 foot) {
    constexpr float reach = 0.5f;
    for (MeshVertex& corner : ground) {
      Vec3 way = corner.position - foot;
      // Only the way along the ground counts: 0.25 from the foot gives 1 - 0.0625 / 0.25 = 0.75,
      // thus 191. The larger value stays, so palms close together don't add up.
      float shade = Clamp01(1 - (way.x * way.x + way.z * way.z) / (reach * reach));
      corner.color[0] = std::max(corner.color[0], static_cast<uint8_t>(255 * shade));
    }
  }
  // On a slope it stands on its lower side, and among others only its crown is seen.
  float FootAt(Vec2 place) const {
    constexpr float wide = 0.14f, trunk = 0.14f;
    float lowest = HeightAt(place);
    for (Vec2 aside : {Vec2{wide, 0}, Vec2{-wide, 0}, Vec2{0, wide}, Vec2{0, -wide}})
      lowest = std::min(lowest, HeightAt(place + aside));
    // Level woods at 1.3 over ground at 1 give 1.16. On bare sand at 0.1 the foot would sink to
    // -0.04, so it stops at 0.07.
    return std::max(lowest - trunk, relief.HeightAt(place) - 0.03f);
  }

  static void Grow(Mesh& mesh, const MeshVertex& plant, bool isFar) {
    Nursery nursery(mesh);
    bool isPalm = plant.color[3] > 0;
    if (isFar && isPalm) return nursery.AddTube(plant, {0, 1, 2, 2.5f, 3}, 14, true);
    if (isFar) return nursery.AddTube(plant, {0, 2.45f, 3}, 5, false);
    if (isPalm) return nursery.AddPalm(plant, 6, 3);
    Vec3 aside{plant.cloth.x, 0, plant.cloth.y};
    nursery.AddClump(plant, aside * -0.35f, 0.95f, 0, true);
    nursery.AddClump(plant, aside * 0.6f - Up * 0.12f, 0.78f, 1, true);
  }

  const Relief& relief;
  Vec2 middle;
};

}  // namespace

IslandShape::IslandShape(const Relief& relief) {
  // A reach of 20 gives 40 / 11.2, rounded up to 4 squares a side, with middles from -16.8 to
  // 16.8; rounded down, they would miss the outer shallows.
  int count = static_cast<int>(std::ceil(2 * relief.Reach() / Side));
  float first = -0.5f * Side * static_cast<float>(count - 1);
  for (int row = 0; row < count; ++row)
    for (int column = 0; column < count; ++column) {
      Vec2 middle = Vec2{first, first} + Vec2{static_cast<float>(column), static_cast<float>(row)} * Side;
      SquareMaker maker(relief, middle);
      if (!maker.IsDeep()) squares.push_back({middle, maker.Make(false), maker.Make(true), maker.Heights()});
    }
}
