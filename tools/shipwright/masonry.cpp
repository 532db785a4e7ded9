/*
 * Builds houses, stairs, towers, plants and other small things ashore out of simple solids. A
 * house rests on ForEachWindow, which alone decides where windows are: the panes, frames, shutters
 * and flowers all go through it and so agree, near and far. Build and BuildFar make the same house
 * in two grains from the same measures. The free functions add to the Part they are given, and
 * where a finish such as LayStones or Kindle must not reach the rest, the piece is made in a Part
 * of its own and joined afterwards.
 */
#include "tools/shipwright/masonry.h"

#include <algorithm>
#include <tuple>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace {

const Color glass{0.20f, 0.24f, 0.30f}, frame{0.95f, 0.92f, 0.85f}, plinth{0.52f, 0.50f, 0.47f},
    door{0.30f, 0.19f, 0.12f};

// Both slopes and both gables over a ridge along x.
void Saddle(Part& part, float length, float span, float rise, Color walls, Color tiles) {
  constexpr float over = 0.025f, thick = 0.014f;
  // The slope goes on beyond the wall at the same pitch, so the eaves end below the wall's top.
  // With span 0.3 and rise 0.2 the drop is 0.2 * 0.025 * 2 / 0.3 = 0.033, and the roof's underside
  // still meets the wall's top edge at height 0.
  float drop = rise * over * 2 / span;
  for (float side : {1.0f, -1.0f}) {
    Vec3 low{0, -drop, side * (span / 2 + over)}, top{0, rise, 0}, along{length / 2 + over, 0, 0},
        up = Up * thick;
    part.Loft({{low - along, low + along, top + along, top - along},
               {low - along + up, low + along + up, top + along + up, top - along + up}},
              side > 0 ? tiles : Darker(tiles, 0.94f));
    Vec3 end{side * length / 2, 0, 0}, across{0, 0, span / 2};
    // The gable stands flush with the wall, while the slopes reach `over` beyond it.
    part.Face({end - across, end + across, end + Up * rise}, end, walls);
  }
}

// The roof's corners reach up.
std::vector<Vec3> Eaves(float height, float width, float depth, float lift) {
  std::vector<Vec3> ring;
  for (int i = 0; i < 8; ++i) {
    constexpr float xs[] = {1, 1, 1, 0, -1, -1, -1, 0}, zs[] = {1, 0, -1, -1, -1, 0, 1, 1};
    // Even points are corners and get the lift, odd ones are the middles of the sides and stay
    // low. All rings have these eight points in the same order, so they can be lofted onto one
    // another.
    ring.push_back({xs[i] * width / 2, height + (i % 2 ? 0 : lift), zs[i] * depth / 2});
  }
  return ring;
}

}  // namespace

// The corners go round in a fixed order, starting at +x +z. Lofts between two oblongs rely on this
// to join like corners.
std::vector<Vec3> Oblong(Vec3 center, float width, float depth) {
  Vec3 x{width / 2, 0, 0}, z{0, 0, depth / 2};
  return {center + x + z, center + x - z, center - x - z, center - x + z};
}

void Rail(Part& part, std::span<const Vec3> line, float radius, Color color) {
  // Written as i + 1 < size, because size - 1 would wrap around for an empty line. Fewer than two
  // points give no rail.
  for (size_t i = 0; i + 1 < line.size(); ++i) part.Pole(line[i], line[i + 1], radius, radius, 4, color);
}

void Hawser(Part& part, Vec3 from, Vec3 to, float radius, Color color) {
  constexpr int sides = 6;  // three strands, and a furrow beside each
  constexpr float twist = 0.6f;
  const float length = (to - from).Length();
  const Quat lie = Quat::FromTo(Up, to - from);
  // Rings lie about one radius apart, so the strands wind equally steeply on thick and thin ropes.
  // Length 0.51 and radius 0.02 give 2 + 25 = 27 rings. Two at least are needed, as the share
  // below divides by rings - 1. The radius must not be 0.
  const int rings = 2 + static_cast<int>(length / radius);
  part.Tube(rings, sides, [&](int ring, int side) {
    const bool isFurrow = side % 2;
    const float turn = twist * static_cast<float>(ring) - 2 * Pi * Share(side, sides),
                out = radius * (isFurrow ? 0.75f : 1.1f);
    const Vec3 place{std::sin(turn) * out, length * Share(ring, rings - 1), std::cos(turn) * out};
    return Part::Knot{{from + lie * place}, isFurrow ? Darker(color, 0.6f) : color};
  });
}

void Cross(Part& part, Vec3 foot, float height, Color color) {
  float thick = height * 0.12f;
  part.Box(foot + Up * (height / 2), {thick, height, thick}, color);
  part.Box(foot + Up * (height * 0.68f), {height * 0.6f, thick, thick}, color);
}

// On all four sides, in as many storeys as there is room for. The door takes one of these places.
void House::ForEachWindow(const std::function<void(Vec3, Vec3, Vec3)>& add) const {
  constexpr float storey = 0.13f, bay = 0.105f;
  // A further storey is counted once 0.7 of it fits. Height 0.23 gives 1.77 + 0.3, so 2 storeys;
  // height 0.2 gives 1.54 + 0.3, so 1.
  int storeys = std::max(1, static_cast<int>(height / storey + 0.3f));
  for (int side = 0; side < 4; ++side) {
    // Side 0 is the front, towards +z. Odd sides run along the depth and stand half the width away
    // from the middle.
    Vec3 out = Quat::Yaw(static_cast<float>(side) * 90) * Forward, along = Quat::Yaw(90) * out;
    float length = side % 2 ? depth : width, away = (side % 2 ? width : depth) / 2;
    int bays = std::max(1, static_cast<int>(length / bay));
    for (int floor = 0; floor < storeys; ++floor)
      for (int i = 0; i < bays; ++i) {
        // The windows spread over the true height: with 0.3 and 2 storeys they are at 0.084 and
        // 0.234. In the same way a front 0.4 wide has 3 bays, with middles at -0.133, 0 and 0.133.
        float up = height * (static_cast<float>(floor) + 0.56f) / static_cast<float>(storeys);
        // On the front nothing is placed below the height of the porch, and the ground floor
        // leaves out bay bays / 2, which is 1 of 0 to 2 for three bays.
        if (side == 0 && (up < porch || (floor == 0 && i == bays / 2))) continue;
        add(out * away + along * (length * (Share(2 * i + 1, 2 * bays) - 0.5f)) + Up * up, along, out);
      }
  }
}

void House::AddPanes(Part& part, Vec2 size, float outward, Color color) const {
  // Behind some of them everybody sleeps.
  Part dark;
  // The seed comes from the house's measures alone, and each window takes one draw in the same
  // order. So Build and BuildFar leave the same windows dark, and the lights do not change when
  // one model gives way to the other. An extra draw in only one of them would break this.
  Chance chance(static_cast<unsigned>((width + depth + height) * 1000));
  ForEachWindow([&](Vec3 middle, Vec3 along, Vec3 out) {
    Vec3 right = along * (size.x / 2), up = Up * (size.y / 2);
    middle += out * outward;
    Part& panes = chance(0, 1) < 0.4f ? dark : part;
    panes.Face({middle - right - up, middle + right - up, middle + right + up, middle - right + up}, out,
               color);
  });
  // Kindle works on what the part holds by now, so callers hand in an empty part, and the dark
  // panes join only afterwards.
  part.Kindle();
  part.Join(dark);
}

void House::Dress(Part& part) const {
  const Color blossoms[] = {{0.86f, 0.24f, 0.26f}, {0.95f, 0.72f, 0.26f}, {0.90f, 0.52f, 0.66f}};
  // The width stands in for chance: 0.25 gives 250, and 250 % 4 picks shutter 2. The same number
  // then counts on through the front windows, and one in three gets no flowers.
  int number = static_cast<int>(width * 1000);
  const Color shutters[] = {
      {0.40f, 0.56f, 0.60f}, {0.44f, 0.56f, 0.40f}, {0.58f, 0.38f, 0.25f}, {0.82f, 0.76f, 0.64f}};
  Color shutter = shutters[number % 4];
  ForEachWindow([&](Vec3 middle, Vec3 right, Vec3 out) {
    // `out` has length 1 and lies along an axis, so only the front passes.
    if (out.z < 0.5f) return;
    for (float side : {1.0f, -1.0f}) {
      // The shutters begin at 0.025, just beyond the frame's edge at 0.024.
      Vec3 hinge = middle + right * (side * 0.025f) + out * 0.009f, wing = right * (side * 0.017f),
           up = Up * 0.031f;
      part.Face({hinge - up, hinge + wing - up, hinge + wing + up, hinge + up}, out, shutter);
    }
    if (++number % 3 == 0) return;
    // The flowers reach a little over the lower edge of the pane, which lies 0.011 out, so they
    // must stand further out than that.
    Vec3 sill = middle - Up * 0.034f + out * 0.0115f, half = right * 0.024f, leaves = Up * 0.011f;
    part.Face({sill - half, sill + half, sill + half + leaves, sill - half + leaves}, out,
              blossoms[number % 3]);
  });
}

// A street has its own stairs.
void House::AddSteps(Part& part) const {
  // A dressed house passes depth 0: 0.012 / 0.024 is cut to 0 steps, and only the landing before
  // the door is left. Otherwise the stairs go down as deep as the footing.
  StairsAlong(part, {0, 0.012f, depth / 2}, landing, 0.06f, 1, isDressed ? 0 : footing,
              Darker(plinth, 1.25f));
}

void House::AddRoof(Part& part) const {
  Part top;
  // A gable roof has its ridge from front to back, so it spans the width and not the depth.
  float span = roof == Roof::Gable ? width : depth, rise = span / 2 * pitch;
  switch (roof) {
    case Roof::Eaves:
      Saddle(top, width, depth, rise, walls, tiles);
      break;
    case Roof::Gable: {
      Part turned;
      // Built with depth and width exchanged, and then turned by a quarter, so that a gable looks
      // to the front.
      Saddle(turned, depth, width, rise, walls, tiles);
      top.Join(turned, {{}, Quat::Yaw(90)});
      break;
    }
    case Roof::Hip:
      // The ridge is as long as the width exceeds the depth. A square house, or one deeper than
      // wide, keeps 0.01 and so gets nearly a point.
      top.Loft({Oblong({}, width + 0.05f, depth + 0.05f),
                Oblong(Up * rise, std::max(width - depth, 0.01f), 0.01f)},
               tiles);
      break;
    case Roof::Curved:
      top.Loft({Eaves(-0.01f, width * 1.4f, depth * 1.4f, rise * 0.3f),
                Eaves(rise * 0.4f, width * 0.85f, depth * 0.8f, rise * 0.06f),
                Eaves(rise, width * 0.55f, 0.012f, 0)},
               tiles);
      top.Box(Up * rise, {width * 0.62f, 0.016f, 0.02f}, Darker(tiles, 0.65f));
      break;
    case Roof::Flat:
      top.Box(Up * 0.012f, {width * 1.02f, 0.03f, depth * 1.02f}, walls);
      top.Face(Oblong(Up * 0.029f, width * 0.9f, depth * 0.9f), Up, Darker(walls, 0.72f));
      // Five beams, from -0.4 to 0.4. The limit lies between two steps, so rounding in the sum
      // cannot add or lose one.
      for (float x = -0.4f; x < 0.45f; x += 0.2f)
        top.Pole({x * width, -0.025f, 0}, {x * width, -0.025f, depth / 2 + 0.03f}, 0.007f, 0.007f, 5, door);
      break;
  }
  // Every roof above is built with height 0 at the top of the walls and is lifted only here.
  part.Join(top, {Up * height, {}});
  if (!chimney || roof == Roof::Curved || roof == Roof::Flat) return;
  // The box is placed by its middle, so it goes from 0.45 to 1.35 of the rise above the walls. On
  // a gable roof the slope there is at 0.52 of the rise, so the chimney's foot stays hidden.
  part.Box({width * 0.24f, height + rise * 0.9f, 0}, {0.035f, rise * 0.9f, 0.035f}, Darker(plinth, 0.8f));
}

Part House::Build() const {
  Part part, fronts;
  // The panes come first, so that nothing else shines by night.
  AddPanes(fronts, {0.034f, 0.05f}, 0.011f, glass);
  // Whoever stands beside a wall sees how thick they are.
  ForEachWindow([&](Vec3 middle, Vec3 along, Vec3 out) {
    // The frame reaches 0.007 beyond the pane on each side and lies 0.004 behind it, so it shows
    // as a rim.
    Vec3 right = along * 0.024f, up = Up * 0.032f, front = middle + out * 0.007f;
    fronts.Face({front - right - up, front + right - up, front + right + up, front - right + up}, out, frame);
    for (auto [edge, aside] : {std::pair{right, up}, {-right, up}, {up, right}, {-up, right}})
      part.Face({middle + edge - aside, middle + edge + aside, front + edge + aside, front + edge - aside},
                edge, walls);
  });
  if (isDressed) Dress(fronts);
  fronts.Sink(0.03f);
  part.Join(fronts);
  Part foot;
  // From -footing up to 0.02, and 0.01 wider than the walls on each side.
  foot.Box(Up * ((0.02f - footing) / 2), {width + 0.02f, footing + 0.02f, depth + 0.02f}, plinth);
  foot.LayStones();
  part.Join(foot);
  part.Box(Up * (height / 2), {width, height, depth}, walls);
  // Or white pillars would not be seen before a white wall.
  if (porch > 0) part.Box({0, porch / 2, depth / 2}, {width * 0.96f, porch, 0.004f}, Darker(walls, 0.62f));
  Vec3 sill{0, 0, depth / 2}, half{0.021f, 0, 0}, post{0.029f, 0, 0}, lintel = Up * 0.084f;
  // The frame is a whole plate behind the door. It shows only where it is larger, by 0.008 at both
  // sides and at the top.
  for (auto [aside, up, out, color] :
       {std::tuple{post, lintel + Up * 0.008f, 0.006f, frame}, {half, lintel, 0.01f, door}}) {
    Vec3 foot = sill + Forward * out;
    part.Face({foot - aside, foot + aside, foot + aside + up, foot - aside + up}, Forward, color);
  }
  AddSteps(part);
  AddRoof(part);
  return part;
}

// It also throws the shadow of the near one, so it lies within that.
Part House::BuildFar() const {
  constexpr float within = 0.008f;
  // The panes below still go by the full width and depth, so they stand 0.009 before these smaller
  // walls.
  float wide = width - 2 * within, deep = depth - 2 * within;
  Part part;
  AddPanes(part, {0.04f, 0.056f}, 0.001f, glass);
  std::vector<Vec3> foot = Oblong({}, wide, deep), top = Oblong(Up * height, wide, deep);
  part.Loft({Oblong(Up * -footing, wide, deep), foot}, plinth, false);
  part.Loft({foot, top}, walls, false);
  if (roof == Roof::Flat) {
    part.Face(top, Up, Darker(walls, 0.8f));
    return part;
  }
  float over = roof == Roof::Curved ? 1.25f : 1,
        rise = (roof == Roof::Gable ? width : depth) / 2 * pitch - within;
  // Only the gable roof has its ridge along z. The others have it along x, and for hip and curved
  // roofs it is shortened as in AddRoof.
  Vec2 ridge = roof == Roof::Gable   ? Vec2{0.01f, deep}
               : roof == Roof::Eaves ? Vec2{wide, 0.01f}
                                     : Vec2{std::max(wide - deep, 0.01f), 0.01f};
  part.Loft({Oblong(Up * height, wide * over, deep * over), Oblong(Up * (height + rise), ridge.x, ridge.y)},
            tiles, false);
  return part;
}

void StairsAlong(Part& part, Vec3 sill, float width, float out, float way, float deep, Color color) {
  constexpr float rise = 0.024f, tread = 0.028f;
  // Cut down, so the last step ends less than one rise above -deep. A sill at 0.012 and a depth of
  // 0.1 give 4 steps; the lowest is at -0.084.
  int steps = static_cast<int>((deep + sill.y) / rise);
  Part stairs;
  for (int i = 0; i <= steps; ++i) {
    // Step 0 is the landing, `width` wide around the sill. The treads follow from its edge towards
    // `way`, which is 1 or -1.
    float step = static_cast<float>(i), from = i ? width / 2 + tread * (step - 1) : -width / 2,
          to = i ? from + tread : width / 2;
    Vec3 near = sill + Vec3{way * from, -rise * step, 0}, far = sill + Vec3{way * to, -rise * step, 0},
         ahead = Forward * out, foot = Up * (-deep - near.y), down = Up * -rise;
    stairs.Face({near, far, far + ahead, near + ahead}, Up, Darker(color, i % 2 ? 0.92f : 1));
    stairs.Face({near + ahead, far + ahead, far + ahead + foot, near + ahead + foot}, Forward,
                Darker(color, 0.9f));
    stairs.Face({far, far + ahead, far + ahead + down, far + down}, Right * way, Darker(color, 0.74f));
    if (i == 0)
      stairs.Face({near, near + ahead, near + ahead + foot, near + foot}, Right * -way, Darker(color, 0.8f));
  }
  stairs.LayStones();
  part.Join(stairs);
}

void Shrub(Part& part, Vec3 foot, float width, float height, Color leaves, float stem) {
  constexpr int sides = 6;
  constexpr Vec2 rings[] = {{0.35f, 0}, {1, 0.3f}, {0.8f, 0.7f}, {0.05f, 1}};
  if (stem > 0) part.Rope(foot - Up * 0.03f, foot + Up * (stem + 0.01f), 0.006f, door);
  part.Tube(4, sides, [&](int ring, int side) {
    // Each ring is turned half a radian further, and every second side is drawn in, which keeps
    // the outline uneven. The shade goes from 0.6 at the foot to 1.05 at the top.
    float angle = -2 * Pi * Share(side, sides) + static_cast<float>(ring) * 0.5f,
          wide = width / 2 * rings[ring].x * (side % 2 ? 0.86f : 1.06f);
    Vec3 place = foot + Vec3{std::sin(angle) * wide, stem + height * rings[ring].y, std::cos(angle) * wide};
    return Part::Knot{{place}, Darker(leaves, 0.6f + 0.45f * rings[ring].y)};
  });
}

void RoundTower(Part& part, Vec3 foot, float low, float high, float height, int sides, Color color) {
  // The courses share the height evenly: 0.5 gives 5 of 0.1 each. Neighbours take the same radius
  // where they meet, so the wall has no ledges.
  int courses = std::max(2, static_cast<int>(height / 0.09f));
  part.Loft({Ring(foot - Up * Footing, low * 1.05f, sides), Ring(foot, low, sides)}, Darker(color, 0.7f),
            false);
  for (int i = 0; i < courses; ++i) {
    float from = Share(i, courses), to = Share(i + 1, courses);
    part.Loft({Ring(foot + Up * (height * from), Lerp(low, high, from), sides),
               Ring(foot + Up * (height * to), Lerp(low, high, to), sides)},
              Darker(color, i % 2 ? 0.93f : 1), i == courses - 1);
  }
}

// Takes 29 draws from the caller's chance, one for the turn and one for each of 4 * 7 corners.
// Other numbers of rings or sides would also change whatever the caller draws next. The lowest
// ring lies below the foot, so that the stone sits in uneven ground.
void Cobble(Part& part, Chance& chance, Vec3 foot, Vec3 size, Color color) {
  constexpr int sides = 7;
  float turn = chance(0, 360);
  std::vector<std::vector<Vec3>> rings;
  for (Vec2 ring : {Vec2{0.8f, -0.2f}, Vec2{1, 0.3f}, Vec2{0.85f, 0.75f}, Vec2{0.45f, 1}}) {
    rings.emplace_back();
    for (int side = 0; side < sides; ++side) {
      Vec3 out = Quat::Yaw(turn + 360 * Share(side, sides)) * Forward * (ring.x * chance(0.9f, 1.08f));
      rings.back().push_back(foot + Vec3{out.x, ring.y, out.z} * size);
    }
  }
  part.Loft(rings, color);
}

void Gate(Part& part, Vec3 foot, float width, float height, Color color) {
  constexpr int boards = 6;
  const Vec3 up = Up * height;
  part.Box(foot + up / 2, {width, height, 0.008f}, Darker(color, 0.6f));
  for (int i = 0; i < boards; ++i) {
    const Vec3 left = foot + Vec3{width * (Share(i, boards) - 0.5f), 0, 0.0045f},
               right = left + Right * (0.9f * width / boards);
    part.Face({left, right, right + up, left + up}, Forward, Darker(color, i % 2 ? 1.05f : 0.92f));
  }
  for (float high : {0.2f, 0.8f})
    part.Box(foot + up * high + Forward * 0.006f, {width, 0.08f * height, 0.006f}, Darker(color, 0.8f));
}

void Forge(Part& part, const Limb& limb, int rings, int sides, Color color) {
  // One ring more than asked for, so that the shares go from 0 to 1 and both ends of the limb are
  // reached.
  part.Tube(rings + 1, sides, [&](int ring, int side) {
    Vec3 place = limb.Surface(Share(ring, rings), Share(side, sides));
    return Part::Knot{{place}, Hide::Mottled(color, place)};
  });
}

void Sculpt(Part& part, const Limb& limb, int rings, int sides) {
  const Color stone{0.66f, 0.63f, 0.58f}, weed{0.32f, 0.384f, 0.24f};
  part.Tube(rings + 1, sides, [&](int ring, int side) {
    Vec3 place = limb.Surface(Share(ring, rings), Share(side, sides));
    // Full weed up to a height of 0.033, none from 0.2 on; at 0.1 it is 0.6. This goes by the
    // height in the part, so the limb must be placed before it is sculpted.
    float wet = Clamp01((0.2f - place.y) * 6);
    return Part::Knot{{place}, Hide::Mottled(Lerp(stone, weed, wet), place)};
  });
}

void DryingNet(Part& part, Vec3 foot, float length) {
  const Color timber{0.42f, 0.28f, 0.17f}, hemp{0.76f, 0.66f, 0.46f}, net{0.34f, 0.44f, 0.42f},
      cork{0.86f, 0.46f, 0.22f};
  constexpr float high = 0.13f;
  for (float x : {0.0f, length})
    part.Pole(foot + Right * x, foot + Vec3{x, high + 0.01f, 0}, 0.007f, 0.005f, 5, timber);
  // Cut down, so 0.3 gives 8 meshes, each a little wider than 0.035. A shorter length than that
  // gives none, and only the two posts stand.
  int meshes = static_cast<int>(length / 0.035f);
  // Drop 0 is the upper rope, which sags by 0.03 in the middle; drop 1 would be 0.012 above the
  // foot. The net sways more the lower it hangs, and not at all at the rope. Both diagonals and
  // the hem use these same points, so the knots meet.
  auto edge = [&](int i, float drop) {
    float share = Share(i, meshes), sag = 0.03f * std::sin(share * Pi);
    return foot + Vec3{share * length, (high - sag) * (1 - drop) + 0.012f * drop,
                       0.035f * drop * std::sin(share * 9)};
  };
  for (int i = 0; i < meshes; ++i) {
    part.Rope(edge(i, 0), edge(i + 1, 0), 0.0028f, hemp);
    part.Rope(edge(i, 0), edge(i + 1, 0.9f), 0.0016f, net);
    part.Rope(edge(i + 1, 0), edge(i, 0.9f), 0.0016f, net);
    part.Rope(edge(i, 0.9f), edge(i + 1, 0.9f), 0.002f, net);
    if (i % 2) part.Box(edge(i, 0), {0.011f, 0.009f, 0.009f}, cork);
  }
}
