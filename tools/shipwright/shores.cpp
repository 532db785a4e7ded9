// What sea, fire and ice have made.

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color wild{0, 1, 0, 1}, bare{0, 1, 1, 1};  // of the material `land`
const Color sinter{0.95f, 0.90f, 0.78f}, shallows{0.62f, 0.80f, 0.78f}, pool{0.28f, 0.54f, 0.60f};
const Color ice{0.80f, 0.92f, 0.97f}, blueIce{0.42f, 0.72f, 0.88f}, snow{0.96f, 0.98f, 1.0f};

// Corners that no two stones share.
std::vector<Vec3> Rough(Chance& chance, Vec3 center, float radius, int sides, float by) {
  // Each corner is pulled in or out on its own: with radius 0.3 and `by` 0.24 it ends between
  // 0.228 and 0.372 from the center, and up to 0.029 higher or lower.
  std::vector<Vec3> ring = Ring(center, radius, sides, chance(0, 1));
  for (Vec3& point : ring) {
    point = center + (point - center) * chance(1 - by, 1 + by);
    point.y += chance(-by, by) * radius * 0.4f;
  }
  return ring;
}

// Rock whose beds stand out one by one, between rings from its foot upward. Something grows where it looks
// up.
void Crag(Part& part, const std::vector<std::vector<Vec3>>& rings) {
  // Height alone decides here: a face whose center lies above this is `wild`, any lower one
  // `bare`, whichever way it points.
  constexpr float dry = 0.3f;
  // All rings need the same number of corners, since corner by corner they are joined to the next
  // ring.
  for (size_t i = 0; i + 1 < rings.size(); ++i) {
    const std::vector<Vec3>&low = rings[i], &high = rings[i + 1];
    // The mean of both rings lies inside the bed, so the way from it to a face points outward. A
    // single middle for the whole rock would fail for the arch, which bends around open air.
    Vec3 middle;
    for (size_t side = 0; side < low.size(); ++side)
      middle += (low[side] + high[side]) * (0.5f / static_cast<float>(low.size()));
    for (size_t side = 0; side < low.size(); ++side) {
      size_t next = (side + 1) % low.size();
      // Two triangles, because the four corners were moved separately and seldom lie in one plane.
      for (const std::array<Vec3, 3>& face :
           {std::array{low[side], low[next], high[next]}, std::array{low[side], high[next], high[side]}}) {
        Vec3 center = (face[0] + face[1] + face[2]) * (1 / 3.0f);
        part.Face(face, center - middle, center.y > dry ? wild : bare);
      }
    }
  }
}

// What has fallen off lies in the surf.
void Fallen(Part& part, Chance& chance, Vec3 foot, float radius, int count) {
  // Each stone has its own sector and strays at most 0.7 of it: of five, each gets 72 degrees and
  // moves up to 50, so they keep their order around the foot.
  for (int i = 0; i < count; ++i) {
    float size = radius * chance(0.16f, 0.36f);
    Vec3 way =
        Quat::Yaw(360 * (static_cast<float>(i) + chance(0, 0.7f)) / static_cast<float>(count)) * Forward;
    // The stones lie close to the edge of the radius and are sunk by 0.3 of their size, so that
    // they do not seem to stand on the water.
    Cobble(part, chance, foot + way * (radius * chance(0.95f, 1.15f)) - Up * (size * 0.3f),
           {size, size * chance(0.7f, 1), size * chance(0.7f, 1.2f)}, bare);
  }
}

// It gets thinner from bed to bed, and has broken off at a slant.
void Stack(Part& part, Chance& chance, Vec3 foot, float radius, float height) {
  // First the share of the radius, then that of the height. The width goes in and out by turns,
  // which makes the ledges, and the last cut draws everything together in one point.
  constexpr Vec2 profile[] = {{1.4f, -0.3f},  {1.22f, 0.01f}, {1, 0.07f},     {0.94f, 0.18f}, {1.02f, 0.21f},
                              {0.84f, 0.38f}, {0.92f, 0.42f}, {0.7f, 0.6f},   {0.78f, 0.64f}, {0.6f, 0.8f},
                              {0.64f, 0.84f}, {0.5f, 0.95f},  {0.26f, 0.99f}, {0, 1}};
  constexpr int sides = 11;
  std::array<float, sides> ribs;
  // One factor for each side, kept through all rings, so that ridges and hollows run from foot to
  // top. The draw for each corner further down adds only 5 percent either way.
  for (float& rib : ribs) rib = chance(0.78f, 1.16f);
  Vec3 lean = Vec3{chance(-1, 1), 0, chance(-1, 1)} * (radius * 0.6f),
       slant = Quat::Yaw(chance(0, 360)) * Forward;
  std::vector<std::vector<Vec3>> rings;
  for (Vec2 cut : profile) {
    // Below the water there is no lean and no slant, so the foot stays where it was put.
    float up = std::max(cut.y, 0.0f);
    // The lowest cut goes to a fixed depth. As a share of the height, a stack 0.2 high would reach
    // down only 0.06.
    Vec3 middle = foot + Up * (cut.y < 0 ? -0.45f : height * cut.y) + lean * up;
    rings.push_back(Ring(middle, radius * cut.x, sides));
    for (size_t side = 0; side < sides; ++side) {
      Vec3 out = (rings.back()[side] - middle) * (ribs[side] * chance(0.95f, 1.05f));
      // The slant grows with the square of the height: halfway up it is a quarter of that at the
      // top, so the lower beds stay nearly level. The side toward `slant` rises, the other sinks.
      rings.back()[side] =
          middle + out + Up * (Dot(out, slant) * up * up + cut.x * radius * chance(-0.06f, 0.06f));
    }
  }
  Crag(part, rings);
  Fallen(part, chance, foot, radius, 5);
}

void Stacks(Draft& model) {
  Part& part = model.Add("Stacks", "land");
  // The stacks draw from it one after another, so a change in the draws of one reshapes all that
  // follow.
  Chance chance(31);
  Stack(part, chance, {}, 0.3f, 1.5f);
  Stack(part, chance, {0.75f, 0, 0.35f}, 0.2f, 0.95f);
  Stack(part, chance, {-0.65f, 0, 0.45f}, 0.16f, 0.62f);
  Stack(part, chance, {0.3f, 0, -0.75f}, 0.22f, 0.4f);
}

// Low ones, which every sea washes over.
void Skerries(Draft& model) {
  Part& part = model.Add("Skerries", "land");
  Chance chance(12);
  // These heights stay below the 0.3 at which Crag turns to `wild`, though a slanted rim may rise
  // past it.
  Stack(part, chance, {}, 0.36f, 0.2f);
  Stack(part, chance, {0.42f, 0, 0.2f}, 0.2f, 0.27f);
  Stack(part, chance, {-0.35f, 0, 0.3f}, 0.17f, 0.16f);
}

// One foot broad, the other worn thin, and a green back between them.
void Arch(Draft& model) {
  Part& part = model.Add("Arch", "land");
  Chance chance(5);
  constexpr int sides = 11, steps = 3;
  struct Cut {
    Vec3 middle;
    float thick;
  };
  // Along the arch from one foot to the other, both ends well under water. The last cut is only
  // approached: the rings stop two thirds of the way to it, at about -0.33, where the open end is
  // still below the surface.
  constexpr Cut cuts[] = {
      {{-1.3f, -0.5f, 0}, 0.72f},  {{-1.2f, 0.02f, 0}, 0.55f},  {{-1.1f, 0.3f, 0.04f}, 0.44f},
      {{-1, 0.74f, 0.02f}, 0.42f}, {{-0.72f, 1.08f, 0}, 0.36f}, {{-0.2f, 1.2f, -0.03f}, 0.25f},
      {{0.34f, 1.17f, 0}, 0.21f},  {{0.78f, 1, 0.03f}, 0.26f},  {{0.98f, 0.6f, 0.03f}, 0.2f},
      {{1.02f, 0.26f, 0}, 0.25f},  {{1.08f, 0.02f, 0}, 0.36f},  {{1.16f, -0.5f, 0}, 0.5f}};
  std::array<float, sides> ribs;
  for (float& rib : ribs) rib = chance(0.8f, 1.16f);
  std::vector<std::vector<Vec3>> rings;
  for (size_t i = 0; i + 1 < std::size(cuts); ++i)
    for (int step = 0; step < steps; ++step) {
      // Of the three rings for each piece the middle one is thicker, 1.07 against 0.97, so the
      // beds go on around the bend.
      float on = Share(step, steps), bed = step == 1 ? 1.07f : 0.97f;
      // `out` points away from a place 0.25 above the origin, under the arch. Together with
      // Forward it spans the ring, which therefore stands across the arch: upright at the top,
      // flatter at the feet.
      Vec3 middle = Lerp(cuts[i].middle, cuts[i + 1].middle, on), out = (middle - Up * 0.25f).Normalized();
      std::vector<Vec3> ring;
      for (int side = 0; side < sides; ++side) {
        float turn = 2 * Pi * Share(side, sides),
              thick = Lerp(cuts[i].thick, cuts[i + 1].thick, on) * bed * ribs[static_cast<size_t>(side)];
        ring.push_back(middle +
                       (out * std::cos(turn) + Forward * std::sin(turn)) * (thick * chance(0.94f, 1.06f)));
      }
      rings.push_back(ring);
    }
  Crag(part, rings);
  Fallen(part, chance, {-1.2f, 0, 0}, 0.5f, 9);
  Fallen(part, chance, {1.08f, 0, 0}, 0.34f, 5);
}

// Basins of pale stone, one below the other, as hot water builds them: it has run down over their rims in
// folds and left its rust there. They lean a little to the front, or nobody would see the water from a deck.
void Springs(Draft& model) {
  // `up` is the share of the height, while `out` is that of the radius.
  struct Cut {
    float out, up;  // as a share of its height
    Color color;
  };
  const Color rust{0.66f, 0.50f, 0.34f};
  constexpr int sides = 36;
  Part& part = model.Add("Springs", "masonry");
  Chance chance(8);
  auto basin = [&](Vec3 place, float radius, float height) {
    // From the outside in: up the wall, over the rim, down to the water at 0.9 of the height, and
    // along its surface to the center.
    const Cut cuts[] = {{1.3f, 0, Darker(rust, 0.7f)},
                        {1.2f, 0, rust},
                        {1.1f, 0.5f, Lerp(rust, sinter, 0.55f)},
                        {1.06f, 0.82f, sinter},
                        {1.03f, 1, snow},
                        {0.96f, 1, snow},
                        {0.92f, 0.9f, Lerp(sinter, shallows, 0.5f)},
                        {0.8f, 0.9f, shallows},
                        {0.45f, 0.9f, pool},
                        {0, 0.9f, Darker(pool, 0.8f)}};
    // Shifts the bulges, so that no two basins have to share an outline.
    float bends = chance(0, 6);
    part.Tube(std::size(cuts), sides, [&](int ring, int side) {
      const Cut& cut = cuts[ring];
      // Neighboring sides fold out and in by turns. `sides` must be even, or two alike would meet
      // where the ring closes.
      float turn = -2 * Pi * Share(side, sides), fold = side % 2 ? 1.0f : -1.0f,
            outside = ring < 4 ? 1.0f : 0.0f,
            out = radius * cut.out *
                  (1 + 0.09f * std::sin(2 * turn + bends) + 0.05f * std::sin(5 * turn - bends) +
                   0.025f * fold * outside);
      Vec3 way{std::sin(turn) * out, 0, std::cos(turn) * out};
      // The first ring goes straight down to -0.45. All others, water too, sink by 0.12 of their
      // way to the front: 0.3 forward lies 0.036 lower.
      return Part::Knot{{place + way + Up * (ring ? height * cut.up - way.z * 0.12f : -0.45f)},
                        Darker(cut.color, 1 + 0.08f * (fold - 1) * outside)};
    });
  };
  basin({0, 0, -0.32f}, 0.42f, 0.34f);
  basin({-0.36f, 0, -0.05f}, 0.34f, 0.24f);
  basin({0.36f, 0, 0}, 0.36f, 0.2f);
  basin({0.03f, 0, 0.2f}, 0.32f, 0.14f);
  basin({-0.42f, 0, 0.4f}, 0.26f, 0.08f);
  basin({0.42f, 0, 0.44f}, 0.28f, 0.06f);
}

// It has broken off in planes, some of them cracked, and leans to that side. The sea has hollowed it,
// and snow lies on its back and hangs over the edge.
void Berg(Part& part, Chance& chance, Vec3 foot, float radius, float height, float lean) {
  // `top` is measured from `foot`, and `hollow` and `waist` are shares of its height. `out` is how
  // far the waist reaches, as a share of the way to the rib. Unless given, `root` equals `top`,
  // and the rib stands upright.
  struct Rib {
    Vec3 top;
    float hollow, waist, out;
    Vec3 root = top;  // it leans from there
    float deep = 0;   // in a crack
    Vec3 bend{};      // no crack is straight
  };
  // Small ones get fewer corners and no cracks.
  const bool isLarge = radius > 0.3f;
  const int corners = isLarge ? 12 : 7;
  std::vector<Rib> ribs;
  for (int corner = 0; corner < corners; ++corner) {
    // A corner strays by at most 0.12 either way, far less than the 0.52 between two of twelve, so
    // they cannot change places.
    float angle = -2 * Pi * Share(corner, corners) + chance(-0.12f, 0.12f),
          reach = radius * chance(0.84f, 1.08f),
          up = 0.76f + 0.24f * std::cos(angle - lean * DegToRad) * reach / radius,
          high = height * up * chance(0.95f, 1.03f);
    Rib next{{std::sin(angle) * reach, high, std::cos(angle) * reach},
             chance(0.12f, 0.2f),
             chance(0.5f, 0.7f),
             chance(0.84f, 1)};
    // With twelve corners this picks 1, 6 and 11. It must not pick 0, which has no rib before it.
    if (isLarge && corner % 5 == 1) {
      // A copy, because `push_back` may move the ribs while it is still being read.
      Rib before = ribs.back();
      float root = chance(0.25f, 0.75f), wide = chance(0.03f, 0.06f);
      // Three ribs make a crack: two edges and between them its bottom, drawn in by 0.14. At the
      // root the edges stand at a tenth of their distance, so it closes downward, and `root` lets
      // it run askew.
      for (float aside : {-wide, 0.0f, wide}) {
        float deep = aside == 0 ? 1.0f : 0.0f, in = 1 - 0.14f * deep;
        auto between = [&](auto Rib::*measure, float along) {
          return Lerp(before.*measure, next.*measure, along);
        };
        ribs.push_back({between(&Rib::top, 0.5f + aside) * Vec3{in, 1, in}, between(&Rib::hollow, 0.5f),
                        between(&Rib::waist, 0.5f), between(&Rib::out, 0.5f),
                        between(&Rib::top, root + aside * 0.1f), deep, (next.top - before.top) * 0.07f});
      }
    }
    ribs.push_back(next);
  }
  const int sides = static_cast<int>(ribs.size());
  Vec3 middle;
  for (const Rib& rib : ribs) middle += rib.top * (1.0f / static_cast<float>(sides));
  auto onTop = [&](const Rib& rib, float out) { return foot + Lerp(middle, rib.top, out); };
  // One ring for each call of `add` below. The calls for a rib go from ring to ring by themselves,
  // so their number must match the size given here, and their order must run from foot to top.
  std::vector<std::vector<Part::Knot>> rings(7);
  for (const Rib& rib : ribs) {
    auto add = [&, ring = rings.begin()](Vec3 place, Color color) mutable {
      // The bottom of a crack turns bluer the higher it is, from nothing at the water to 0.7 at
      // the top.
      float open = rib.deep * Clamp01((place.y - foot.y) / rib.top.y);
      ring++->push_back({{place}, Lerp(color, Darker(blueIce, 0.9f), 0.7f * open)});
    };
    auto at = [&](float out, float up) {
      // On the way up a rib goes over from its root to its top, and the sine makes a crack waver.
      // Only the sideways part is used; the height comes from `up` alone.
      Vec3 way = (Lerp(rib.root, rib.top, up) + rib.bend * std::sin(up * 9)) * out;
      return foot + Vec3{way.x, rib.top.y * up, way.z};
    };
    // Half a unit under water, so that the open underside stays out of sight.
    add(at(1.12f, 0) - Up * 0.5f, Darker(blueIce, 0.8f));
    add(at(1.04f, 0.02f), blueIce);
    add(at(1.02f, rib.hollow), Lerp(blueIce, ice, 0.35f));
    add(at(Lerp(1.02f, rib.out, 0.6f), (rib.hollow + rib.waist) / 2), Lerp(blueIce, ice, 0.55f));
    add(at(rib.out, rib.waist), Lerp(blueIce, ice, chance(0.5f, 0.9f)));
    add(at((rib.out + 1) / 2, chance(0.84f, 0.93f)), Lerp(ice, snow, chance(0, 1)));
    add(onTop(rib, 0.9f), snow);
  }
  // Each plane bends softly on its way up.
  for (size_t side = 0; side < ribs.size(); ++side) {
    std::vector<Part::Knot> plane;
    std::vector<uint32_t> triangles;
    for (const std::vector<Part::Knot>& ring : rings) {
      // Each ring adds two corners, so `low` is 0, 2, 4 and so on, and the next ring begins at
      // `low + 2`. The last ring has none above it.
      auto low = static_cast<uint32_t>(plane.size());
      plane.insert(plane.end(), {ring[side], ring[(side + 1) % ring.size()]});
      if (&ring != &rings.back())
        triangles.insert(triangles.end(), {low, low + 2, low + 3, low, low + 3, low + 1});
    }
    part.Skin(plane, triangles);
  }
  // Begins at 0.9, exactly where the last ring of the sides ended, so no gap opens. It rises to
  // 0.1 in the middle, scaled by the radius but by no more than 0.5.
  constexpr Vec2 cap[] = {{0.9f, 0}, {0.85f, 0.035f}, {0.72f, 0.06f}, {0.4f, 0.09f}, {0, 0.1f}};
  part.Tube(std::size(cap), sides, [&](int ring, int side) {
    return Part::Knot{
        {onTop(ribs[static_cast<size_t>(side)], cap[ring].x) + Up * (cap[ring].y * std::min(radius, 0.5f))},
        snow};
  });
}

// A slab with another on its back, and a smaller one beside it.
void Iceberg(Draft& model) {
  Part& part = model.Add("Iceberg", "ice");
  Chance chance(26);
  Berg(part, chance, {-0.25f, 0, 0}, 0.8f, 0.62f, -80);
  Berg(part, chance, {-0.42f, 0, -0.04f}, 0.5f, 1.3f, -60);
  Berg(part, chance, {0.68f, 0, 0.1f}, 0.45f, 0.5f, 100);
}

// What has fallen off one, and drifts beside it.
void Growler(Draft& model, unsigned seed) {
  Chance chance(seed);
  Berg(model.Add("Growler", "ice"), chance, {}, 0.14f, 0.12f, 70);
}

// Snow on blue ice, with a worn rim.
void Plate(Part& part, Chance& chance, std::vector<Vec3> edge, float high) {
  // Taken by value, because the edge is changed here. Only its outline counts: the heights it came
  // with are replaced for all three rings.
  Vec3 middle;
  for (const Vec3& point : edge) middle += point * (1 / static_cast<float>(edge.size()));
  std::vector<Vec3> foot = edge, rim = edge;
  for (size_t i = 0; i < edge.size(); ++i) {
    foot[i].y = -0.12f;
    edge[i].y = high * chance(0.8f, 1);
    // The rim lies 7 to 14 percent further in and 0.02 higher, which leaves a slope of ice around
    // the snow.
    rim[i] = Lerp(middle, edge[i], chance(0.86f, 0.93f));
    rim[i].y = edge[i].y + 0.02f;
  }
  part.Loft({foot, edge}, blueIce, false);
  part.Loft({edge, rim}, ice, false);
  part.Face(rim, Up, snow);
}

void Floe(Draft& model, unsigned seed) {
  Chance chance(seed);
  // Rough draws before anything in Plate does, as an argument is ready before the body runs.
  Plate(model.Add("Floe", "floe"), chance, Rough(chance, {}, 0.3f, 7, 0.24f), 0.04f);
}

// So broad that it carries a table: level under its snow, and hollowed by the sea.
void BroadFloe(Draft& model) {
  constexpr int sides = 26;
  struct Cut {
    float out, height;
    Color color;
  };
  // Heights here are absolute, not shares. From 0.8 inward all is at 0.1, which makes the level
  // top.
  const Cut cuts[] = {{0.9f, -0.4f, Darker(blueIce, 0.8f)},
                      {0.95f, 0, blueIce},
                      {1, 0.05f, Lerp(blueIce, ice, 0.5f)},
                      {0.99f, 0.075f, ice},
                      {0.95f, 0.097f, snow},
                      {0.8f, 0.1f, snow},
                      {0, 0.1f, snow}};
  Chance chance(44);
  std::array<float, sides> reach;
  // One value for each side, shared by all rings, so that the edge is the same at each height and
  // does not fray.
  for (float& side : reach) side = chance(0.93f, 1.03f);
  model.Add("Floe", "floe").Tube(std::size(cuts), sides, [&](int ring, int side) {
    const Cut& cut = cuts[ring];
    float turn = -2 * Pi * Share(side, sides), out = cut.out * reach[static_cast<size_t>(side)];
    // Stretched to 1.42 in `x`, so it is longer than it is broad.
    return Part::Knot{{{std::sin(turn) * out * 1.42f, cut.height, std::cos(turn) * out}}, cut.color};
  });
}

// So thick that no wave washes over it. It has cracked all around what it holds.
void PackIce(Draft& model) {
  Part& part = model.Add("PackIce", "floe");
  Chance chance(43);
  constexpr int plates = 7;
  for (int i = 0; i < plates; ++i) {
    std::vector<Vec3> edge;
    auto add = [&](float turn, float away) {
      // `turn` is a share of the plate's own sector, about 51 degrees for seven plates.
      edge.push_back(Quat::Yaw((static_cast<float>(i) + turn) * 360 / plates) * Forward * away);
    };
    float reach = chance(0.75f, 1.15f);
    // The six corners go once around the plate. They keep within 0.03 and 0.97 of the sector,
    // which leaves a crack of about 3 degrees to the next one, and the inner two stop at 0.12,
    // which leaves a hole in the middle.
    add(0.08f, 0.12f);
    add(0.03f, reach * chance(0.8f, 1));
    add(0.35f, reach * chance(1, 1.1f));
    add(0.7f, reach * chance(1, 1.1f));
    add(0.97f, reach * chance(0.8f, 1));
    add(0.92f, 0.12f);
    Plate(part, chance, edge, chance(0.13f, 0.2f));
  }
}

}  // namespace

// Variants differ only in the seed they are bound to, so each name needs its own number to get its
// own shape.
static const PropList props{{"stacks", Stacks},
                            {"skerries", Skerries},
                            {"arch", Arch},
                            {"springs", Springs},
                            {"iceberg", Iceberg},
                            {"growler-0", [](Draft& model) { Growler(model, 50); }},
                            {"growler-1", [](Draft& model) { Growler(model, 51); }},
                            {"pack-ice", PackIce},
                            {"broad-floe", BroadFloe},
                            {"floe-0", [](Draft& model) { Floe(model, 40); }},
                            {"floe-1", [](Draft& model) { Floe(model, 41); }},
                            {"floe-2", [](Draft& model) { Floe(model, 42); }}};
