// Islands to sail among, and a fort. The shore of each lies about three units from its middle.

#include <algorithm>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"

namespace {

// Makes three islands out of hills, chance and a wavy shore, and puts a fort on one of them. An
// Isle computes heights in Ground(), from which it meshes the land, plants trees and places the
// points for palms, in that order. All of this draws from one Chance, so one more draw early on
// changes whatever follows. The fort is stacked from Rampart() rings over an island cut flat at
// Terrace.
constexpr float Shore = 3, Beach = 0.07f, Terrace = 0.42f;  // the last two are heights

const Color wetSand{0.76f, 0.68f, 0.48f}, sand{0.96f, 0.87f, 0.64f}, meadow{0.50f, 0.68f, 0.27f},
    forest{0.24f, 0.50f, 0.22f}, cliff{0.62f, 0.56f, 0.49f};
const Color masonry{0.86f, 0.78f, 0.63f}, paving{0.68f, 0.62f, 0.52f}, tiles{0.70f, 0.29f, 0.19f},
    shade{0.10f, 0.08f, 0.08f};

// `height` is reached at `place`; at a distance of `width` about a fifth of it is left.
struct Hill {
  Vec2 place;
  float width, height;
};

// A point on a circle around the origin; 0 degrees lies along +z.
Vec3 Around(float degrees, float radius) { return Quat::Yaw(degrees) * Forward * radius; }

// The land of one island. Ground() is the plain shape without chance, and what is built on it adds
// its own small shifts.
class Isle {
 public:
  Isle(unsigned seed, std::vector<Hill> hills, float highest = 10)
      : chance(seed), hills(std::move(hills)), highest(highest) {}

  // `woods` counts attempts, not trees, since PlantTree() gives up on unsuitable ground.
  void Build(Draft& model, int woods) {
    Part& land = model.Add("Land", "stone");
    BuildGround(land);
    for (int i = 0; i < woods; ++i) PlantTree(land);
    // Content puts the palms there.
    for (int i = 0; i < 9; ++i)
      model.AddPoint(Numbered("Palm", i), Ground(chance(0, 360), chance(0.74f, 0.86f)) - Up * 0.03f,
                     chance(0, 360));
  }

 private:
  // `out` is 1 on the shore.
  Vec3 Ground(float degrees, float out) const {
    float angle = degrees * DegToRad;
    // Two waves shift the shore by at most 11%, so it lies between 2.67 and 3.33 from the middle.
    // `bays` turns the slower wave differently for each island.
    Vec3 place =
        Around(degrees, out * Shore * (1 + 0.07f * std::sin(3 * angle + bays) + 0.04f * std::sin(5 * angle)));
    float height = 0;
    for (const Hill& hill : hills) {
      float away = (Vec2{place.x, place.z} - hill.place).Length() / hill.width;
      // Hills that overlap do not add up; the highest one counts.
      height = std::max(height, hill.height * std::exp(-1.6f * away * std::sqrt(away)));
    }
    // Both pieces give 0.07 at 0.9, so the beach has no step. Beyond that it falls to 0 at the
    // shore and to about -0.37 at 1.15, which keeps the rim under water.
    float beach = out < 0.9f ? Beach * (2.8f - 2 * out) : Beach - (out - 0.9f) * (out - 0.9f) * 7;
    // Hills count in full up to 0.67 and fade to nothing at 0.92, leaving the beach flat. The cap
    // is what makes a terrace.
    return place + Up * std::min(beach + height * Clamp01((0.92f - out) * 4), highest);
  }

  Color GroundColor(const Vec3& a, const Vec3& b, const Vec3& c) {
    float height = (a.y + b.y + c.y) / 3, level = std::fabs(Cross(b - a, c - a).Normalized().y);
    // The order matters: low ground is sand however steep it is, and only above 0.133 can a slope
    // of more than about 52 degrees become cliff.
    Color color = height < 0.02f          ? wetSand
                  : height < Beach * 1.9f ? sand
                  : level < 0.62f         ? cliff
                                          : Lerp(meadow, forest, Clamp01(height * 0.7f));
    return Darker(color, chance(0.92f, 1.04f));
  }

  void BuildGround(Part& land) {
    constexpr size_t spokes = 36;
    constexpr float step = 360.0f / spokes;
    // The first ring is the middle repeated, so the loop below needs no special case for it.
    std::vector<Vec3> inner(spokes, Ground(0, 0));
    for (float out : {0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.68f, 0.76f, 0.84f, 0.92f, 1.0f, 1.15f}) {
      std::vector<Vec3> outer;
      for (size_t i = 0; i < spokes; ++i) {
        // Shifts of 3 degrees on spokes 10 apart, and of 0.025 on rings at least 0.08 apart,
        // cannot make neighbours change places.
        Vec3 point =
            Ground(step * (static_cast<float>(i) + chance(-0.3f, 0.3f)), out + chance(-0.025f, 0.025f));
        // Points at the cap are left alone, so that a terrace stays level.
        if (point.y < highest) point.y *= chance(0.9f, 1.1f);
        outer.push_back(point);
      }
      for (size_t i = 0; i < spokes; ++i) {
        size_t next = (i + 1) % spokes;
        land.Face({inner[i], outer[i], outer[next]}, Up, GroundColor(inner[i], outer[i], outer[next]));
        land.Face({inner[i], outer[next], inner[next]}, Up, GroundColor(inner[i], outer[next], inner[next]));
      }
      inner = outer;
    }
  }

  // Neither on a cliff nor on what has been levelled.
  void PlantTree(Part& land) {
    float degrees = chance(0, 360), out = chance(0.25f, 0.78f), size = chance(0.09f, 0.18f);
    Vec3 foot = Ground(degrees, out);
    // A step of 0.05 is roughly 0.15 units, so a rise of 0.17 means a slope near 49 degrees.
    if (foot.y >= highest || std::fabs(Ground(degrees, out - 0.05f).y - foot.y) > 0.17f) return;
    std::vector<std::vector<Vec3>> crown;
    // The lowest ring is half a size under the foot, because the meshed land may lie a little
    // lower than Ground() says.
    for (Vec2 ring : {Vec2{0.6f, -0.5f}, Vec2{1, 0.5f}, Vec2{0.75f, 1.15f}, Vec2{0.2f, 1.5f}}) {
      crown.emplace_back();
      for (float turn = 0; turn < 360; turn += 60)
        crown.back().push_back(foot + Around(turn + degrees, ring.x * size * chance(0.85f, 1.15f)) +
                               Up * (ring.y * size));
    }
    land.Loft(crown, Darker(Lerp(forest, meadow, chance(0, 0.6f)), chance(0.8f, 1)));
  }

  Chance chance;
  std::vector<Hill> hills;
  float highest;
  // Must stay below `chance`: members are initialized in the order they are declared, and this one
  // draws from it.
  float bays = chance(0, 2 * Pi);
};

// ---- the fort

// Leaning walls with battlements around a platform.
void Rampart(Part& part, const std::vector<Vec3>& outline, Vec3 middle, float top) {
  // The foot is 1.2 times as wide as the outline, and the crest juts out a little over the band.
  // `top` is measured from `middle`.
  std::vector<Vec3> foot, band, crest;
  for (const Vec3& corner : outline) {
    foot.push_back(middle + corner * 1.2f);
    band.push_back(middle + corner + Up * (top - 0.07f));
    crest.push_back(middle + corner * 1.03f + Up * top);
  }
  part.Loft({foot, band}, masonry, false);
  part.Loft({band, crest}, Darker(masonry, 0.78f), false);
  part.Face(crest, Up, paving);
  for (size_t i = 0; i < crest.size(); ++i) {
    Vec3 from = crest[i], wall = crest[(i + 1) % crest.size()] - from;
    // Merlons stand about 0.16 apart, rounded to a whole number per wall. A wall of 1.24 gets 8,
    // each in the middle of its share, which keeps the corners free.
    float merlons = std::round(wall.Length() / 0.16f), yaw = std::atan2(wall.x, wall.z) * RadToDeg;
    for (float at = 0.5f; at < merlons; ++at)
      part.Box(from + wall * (at / merlons) + Up * 0.03f, {0.05f, 0.07f, 0.1f}, masonry, yaw);
  }
}

std::vector<Vec3> Polygon(int corners, float radius, float turn) {
  std::vector<Vec3> outline;
  for (int i = 0; i < corners; ++i)
    outline.push_back(Around(turn + 360 * static_cast<float>(i) / static_cast<float>(corners), radius));
  return outline;
}

void Keep(Part& part) {
  constexpr float top = 1.65f;
  // Turned by 45 degrees, the square has its walls, not its corners, toward 0, 90, 180 and 270,
  // where the windows are set.
  Rampart(part, Polygon(4, 0.85f, 45), {}, 1.25f);
  Rampart(part, Polygon(8, 0.33f, 22.5f), {}, top);
  part.Pole(Up * top, Up * (top + 0.16f), 0.2f, 0.2f, 8, masonry);
  part.Pole(Up * (top + 0.15f), Up * (top + 0.5f), 0.27f, 0.005f, 8, tiles);
  Part windows;
  for (float side = 0; side < 360; side += 90)
    for (float aside : {-0.35f, 0.0f, 0.35f})
      windows.Box(Around(side, 0.61f) + Around(side + 90, aside) + Up * 1.05f, {0.06f, 0.11f, 0.03f}, shade,
                  side);
  windows.Kindle();
  part.Join(windows);
}

// Its gate looks along +z.
void Fort(Draft& model) {
  constexpr float wall = 0.82f, corner = 1.75f;
  // The hill would rise to 1.4, but the cap cuts it to a level place for the fort.
  Isle(5, {{{}, 2.6f, 1.4f}}, Terrace).Build(model, 60);
  Part& part = model.Add("Fort", "hull");
  Rampart(part, Polygon(4, corner, 45), {}, wall);
  for (float side = 45; side < 360; side += 90) {
    Rampart(part, Polygon(5, 0.48f, side), Around(side, corner), wall + 0.1f);
    for (float aside : {-0.5f, 0.0f, 0.5f}) {
      // Corners lie at 45 degrees and so on, so the wall between two of them faces side + 45;
      // `aside` runs along it. The muzzle ends at 1.4, beyond the crest.
      Vec3 gun = Around(side + 45, 1.2f) + Around(side + 135, aside) + Up * (wall + 0.04f);
      part.Pole(gun, gun + Around(side + 45, 0.2f) + Up * 0.02f, 0.03f, 0.022f, 6, shade);
    }
  }
  part.Box({0, Terrace + 0.1f, 1.3f}, {0.38f, 0.42f, 0.2f}, Darker(masonry, 0.85f));
  // Stands 0.01 in front of the gatehouse, so that the opening is not swallowed by it.
  part.Box({0, Terrace + 0.07f, 1.31f}, {0.2f, 0.3f, 0.2f}, shade);
  Keep(part);
}

}  // namespace

static const PropList props{
    {"isle-peak",
     [](Draft& model) {
       Isle(1, {{{-0.3f, 0}, 1.2f, 2.3f}, {{1, 0.4f}, 1, 1.1f}}).Build(model, 150);
     }},
    {"isle-hills",
     [](Draft& model) {
       Isle(2, {{{-1, 0.2f}, 1.3f, 0.9f}, {{0.8f, -0.5f}, 1.1f, 1.2f}, {{0.4f, 1.1f}, 1, 0.5f}})
           .Build(model, 170);
     }},
    {"isle-fort", Fort},
};
