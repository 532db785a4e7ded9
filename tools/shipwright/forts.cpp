// Forts as engineers draw them: leaning walls with a bastion at each corner, a gun in each gap, and a gate.

#include <algorithm>

#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color stone{0.80f, 0.72f, 0.58f}, pale{0.93f, 0.87f, 0.74f}, paving{0.66f, 0.60f, 0.50f},
    tiles{0.70f, 0.29f, 0.19f}, plaster{0.94f, 0.88f, 0.76f}, iron{0.17f, 0.16f, 0.18f},
    oak{0.36f, 0.22f, 0.13f}, glass{0.20f, 0.24f, 0.30f}, gold{1.0f, 0.78f, 0.28f};

// Walls reach Deep below the ground, so that no gap shows under them on a slope. Height is that of
// the main wall; its paving lies 0.02 higher, and what stands on it starts there.
constexpr float Deep = 0.6f, Height = 0.32f;
constexpr Vec2 Block{0.13f, 0.055f};

using Outline = std::vector<Vec3>;

// The same, each side so much further out, at that height.
Outline Grown(const Outline& outline, float by, float height) {
  // The mean of the corners tells inside from outside, so an outline may run either way round. It
  // has to be convex, or a side could be taken for one that looks inwards.
  Vec3 middle;
  for (Vec3 corner : outline) middle += corner / static_cast<float>(outline.size());
  auto out = [&](Vec3 from, Vec3 to) {
    Vec3 way = Cross(Up, to - from).Normalized();
    return Dot(way, from - middle) < 0 ? -way : way;
  };
  Outline grown;
  for (size_t i = 0, count = outline.size(); i < count; ++i) {
    Vec3 corner = outline[i], before = out(outline[(i + count - 1) % count], corner),
         after = out(corner, outline[(i + 1) % count]);
    // Moves the corner so that both of its sides shift by exactly that much. At a right angle the
    // dot product is 0, and 0.06 moves it 0.06 along each of the two normals; at a blunter corner
    // the divisor grows and the step gets shorter. Sides that fold straight back would divide by
    // zero.
    corner += (before + after) * (by / (1 + Dot(before, after)));
    // The height replaces the corner's own, it is not added to it.
    grown.push_back({corner.x, height, corner.z});
  }
  return grown;
}

// A polygon that ends in a round arch, on a wall that looks along `out`.
Outline Arch(Vec3 sill, float width, float height, Vec3 out) {
  // The sill is the middle of the lower edge. The arc runs from right to left and ends at the full
  // height: a door 0.19 wide and 0.25 high is straight up to 0.155 and round above. The height
  // must be at least half the width.
  constexpr int pieces = 6;
  Vec3 right = Cross(Up, out);
  Outline arch{sill - right * (width / 2), sill + right * (width / 2)};
  for (int i = 0; i <= pieces; ++i) {
    float angle = Pi * Share(i, pieces);
    arch.push_back(sill + right * (std::cos(angle) * width / 2) +
                   Up * (height - width / 2 + std::sin(angle) * width / 2));
  }
  return arch;
}

// Sorts its faces into three parts by what is done to them at the end: walls get courses of
// stones, lights are kindled, and rest stays as it is. With isFar the same outlines are built with
// far fewer faces.
struct Fort {
  bool isFar;
  Part walls{}, rest{}, lights{};

  // It leans against the ground behind it, up to a round ledge.
  void Wall(const Outline& outline, float height) {
    walls.Loft({Grown(outline, 0.17f, -Deep), Grown(outline, 0.06f, 0.03f)}, Darker(stone, 0.8f), false);
    // Starts from the very ring on which the slope below ends, so the two meet without a crack.
    walls.Loft({Grown(outline, 0.06f, 0.03f), Grown(outline, 0, height)}, stone, false);
    rest.Face(Grown(outline, 0, height + 0.02f), Up, paving);
    if (isFar) return;
    rest.Loft({Grown(outline, 0, height - 0.012f), Grown(outline, 0.02f, height),
               Grown(outline, 0.02f, height + 0.014f), Grown(outline, 0, height + 0.022f)},
              pale, false);
  }

  // Thick stones on its edge, all equally high, or two that meet at a corner would cut into each other. In
  // each gap stands a gun.
  void Parapet(Vec3 from, Vec3 to, Vec3 out) {
    constexpr float thick = 0.08f, high = 0.075f, gap = 0.07f, pace = 0.29f;
    Vec3 way = (to - from).Normalized();
    float length = (to - from).Length();
    // One gun for each full pace, but at least one. A wall of 1.2 gets 1.2 / 0.29, so 4 guns, at
    // 0.15, 0.45, 0.75 and 1.05, with five stones around them. From afar there is no gun, and one
    // stone runs the whole length.
    int guns = isFar ? 0 : std::max(1, static_cast<int>(length / pace));
    float begin = 0;
    for (int i = 0; i <= guns; ++i) {
      // After the last gun comes one that is only reckoned, half a gap beyond the end, so that the
      // last stone ends exactly at the corner.
      float gun = i < guns ? length * Share(2 * i + 1, 2 * guns) : length + gap / 2;
      Vec3 left = from + way * begin, right = from + way * (gun - gap / 2), in = -out * thick;
      Outline foot{left, right, right + in, left + in}, top = foot;
      for (Vec3& corner : top) corner += Up * high;
      rest.Loft({foot, top}, stone, false);
      rest.Face(top, Up, pale);
      begin = gun + gap / 2;
      if (i == guns) break;
      // The breech is 0.125 behind the edge and the gun is 0.17 long, so its muzzle stands out by
      // 0.045.
      Vec3 breech = from + way * gun - out * 0.125f + Up * 0.03f;
      rest.Pole(breech, breech + out * 0.17f + Up * 0.008f, 0.021f, 0.014f, 7, iron);
    }
  }

  // An arrow that looks along `out`, with a little turret for the sentry at its tip.
  void Bastion(Vec3 corner, Vec3 out) {
    // A bastion overlaps the main wall. Being 0.05 higher keeps their floors, at 0.39 and 0.34,
    // out of one plane, where they would flicker.
    constexpr float height = Height + 0.05f;
    Vec3 aside = Cross(Up, out);
    Outline outline{corner + out * 0.4f, corner + out * 0.03f + aside * 0.37f,
                    corner - out * 0.3f + aside * 0.2f, corner - out * 0.3f - aside * 0.2f,
                    corner + out * 0.03f - aside * 0.37f};
    Wall(outline, height);
    Outline edge = Grown(outline, 0, height + 0.02f);
    // A side is named by its first corner. Left out is 2, the one at the back that looks into the
    // fort.
    for (size_t i : {4u, 0u, 1u, 3u}) {
      Vec3 from = edge[i], to = edge[(i + 1) % edge.size()], way = Cross(Up, to - from).Normalized();
      Parapet(from, to, Dot(way, from - corner) < 0 ? -way : way);
    }
    Vec3 tip = edge[0] - out * 0.02f;
    int sides = isFar ? 5 : 8;
    // It hangs on the tip of the wall: from nearly a point it widens to 0.055 just below the
    // floor.
    rest.Loft({Ring(tip - Up * 0.13f, 0.008f, sides), Ring(tip - Up * 0.02f, 0.055f, sides),
               Ring(tip + Up * 0.12f, 0.05f, sides)},
              pale, false);
    rest.Loft({Ring(tip + Up * 0.12f, 0.063f, sides), Ring(tip + Up * 0.165f, 0.045f, sides),
               Ring(tip + Up * 0.2f, 0.006f, sides)},
              tiles);
    if (!isFar) rest.Box(tip + out * 0.046f + Up * 0.07f, {0.018f, 0.045f, 0.014f}, iron, YawOf(out));
  }

  // Yaw 0 looks along +z, so x comes first: a way along +x gives 90 degrees.
  static float YawOf(Vec3 way) { return std::atan2(way.x, way.z) * RadToDeg; }

  // In the middle of the wall ahead, between two pillars, with the arms of its lord above.
  void Gate(float wall) {
    const float front = wall + 0.1f;
    constexpr float top = 0.42f;
    // From -Deep up to top: the middle is at (0.42 - 0.6) / 2 = -0.09 and the height is 1.02. It
    // is 0.2 thick around the wall's line, which puts its face at front.
    walls.Box({0, (top - Deep) / 2, wall}, {0.46f, top + Deep, 0.2f}, Darker(stone, 1.06f));
    // The way up to it.
    walls.Box({0, -Deep / 2, front + 0.14f}, {0.24f, Deep + 0.02f, 0.3f}, Darker(stone, 0.85f));
    rest.Box({0, top + 0.012f, wall}, {0.5f, 0.024f, 0.24f}, pale);
    Outline gable{{-0.23f, top + 0.024f, front}, {0.23f, top + 0.024f, front}, {0, top + 0.12f, front}},
        back = gable;
    for (Vec3& corner : back) corner.z -= 0.2f;
    rest.Loft({back, gable}, pale);
    // The door lies 0.002 ahead of the wall, since two faces in one plane would flicker. The arms,
    // pillars and single stones below are not built from afar.
    if (isFar) return rest.Face(Arch({0, 0.01f, front + 0.002f}, 0.19f, 0.25f, Forward), Forward, oak);
    for (float side : {1.0f, -1.0f}) {
      rest.Box({side * 0.185f, top / 2 - 0.1f, front + 0.008f}, {0.045f, top + 0.2f, 0.03f}, pale);
      rest.Box({side * 0.185f, 0.05f, front + 0.01f}, {0.06f, 0.08f, 0.045f}, pale);
    }
    // Around the door each stone of the arch shows.
    Outline inner = Arch({0, 0.01f, front}, 0.19f, 0.25f, Forward),
            outer = Arch({0, 0.01f, front}, 0.27f, 0.29f, Forward);
    // Both arches have nine corners in the same order, so equal numbers face each other. The count
    // starts at 1 because side 0 is the sill; the last stone, the left post, closes back to corner
    // 0.
    for (size_t i = 1; i < inner.size(); ++i) {
      size_t next = (i + 1) % inner.size();
      Outline face{inner[i], outer[i], outer[next], inner[next]}, ahead = face;
      // Every other stone stands out further, and has another shade, so the joints can be seen.
      for (Vec3& corner : ahead) corner.z += i % 2 ? 0.022f : 0.016f;
      rest.Loft({face, ahead}, Darker(pale, i % 2 ? 1.04f : 0.88f));
    }
    rest.Face(Arch({0, 0.01f, front + 0.003f}, 0.19f, 0.25f, Forward), Forward, oak);
    for (float y : {0.06f, 0.16f}) rest.Box({0, y, front + 0.005f}, {0.175f, 0.012f, 0.006f}, iron);
    rest.Box({0, 0.125f, front + 0.004f}, {0.006f, 0.23f, 0.006f}, iron);
    // The shield fits between the stones of the arch, which end at 0.30, and the top of the
    // gatehouse at 0.42.
    rest.Face({{-0.035f, 0.385f, front + 0.004f},
               {0.035f, 0.385f, front + 0.004f},
               {0.035f, 0.34f, front + 0.004f},
               {0, 0.31f, front + 0.004f},
               {-0.035f, 0.34f, front + 0.004f}},
              Forward, gold);
  }

  // It stands in the middle, under a roof with a stone on top, where a bird has room.
  void Keep() {
    constexpr float foot = Height, ledge = 0.53f, eaves = 0.75f;
    // The keep narrows as it rises, from 0.32 to each side at its foot to 0.27 at the eaves.
    // Ledges and windows ask here too, so they stay on the leaning wall.
    auto half = [](float height) { return Lerp(0.32f, 0.27f, (height - foot) / (eaves - foot)); };
    auto square = [&](float height, float more) {
      float width = 2 * (half(height) + more);
      return Oblong(Up * height, width, width);
    };
    walls.Loft({square(foot, 0), square(eaves, 0)}, pale, false);
    for (float height : {ledge, eaves - 0.02f})
      if (!isFar)
        rest.Loft({square(height, 0), square(height + 0.008f, 0.022f), square(height + 0.02f, 0.022f),
                   square(height + 0.028f, 0)},
                  stone, false);
    // Each row of tiles is steeper than the one below.
    constexpr Vec2 rows[] = {{0.34f, 0.74f}, {0.265f, 0.79f}, {0.2f, 0.85f}, {0.135f, 0.925f}, {0.08f, 1.0f}};
    // The rows rise by 0.67, 0.92, 1.15 and 1.36 for each step inwards. The lowest begins at 0.74,
    // just under the top of the wall, and juts out beyond it.
    for (size_t i = 0; i + 1 < std::size(rows); ++i)
      rest.Loft({Oblong(Up * rows[i].y, 2 * rows[i].x, 2 * rows[i].x),
                 Oblong(Up * rows[i + 1].y, 2 * rows[i + 1].x, 2 * rows[i + 1].x)},
                Darker(tiles, i % 2 ? 0.88f : 1), false);
    rest.Box(Up * 1.005f, {0.19f, 0.03f, 0.19f}, pale);
    for (int side = 0; side < 4; ++side) {
      Vec3 out = Quat::Yaw(90 * static_cast<float>(side)) * Forward, right = Cross(Up, out);
      for (auto [sill, places] : {std::pair{0.395f, 2}, {0.595f, 3}})
        for (int i = 0; i < places; ++i) {
          // Spreads the windows evenly over 0.42: two stand at -0.105 and 0.105, three at -0.14, 0
          // and 0.14. The wall leans back from the sill upwards, so an upright window does not
          // sink into it.
          Vec3 middle =
              out * half(sill) + Up * sill + right * (0.42f * (Share(2 * i + 1, 2 * places) - 0.5f));
          if (!isFar) rest.Face(Arch(middle + out * 0.003f - Up * 0.01f, 0.07f, 0.115f, out), out, stone);
          lights.Face(Arch(middle + out * 0.006f, 0.045f, 0.09f, out), out, glass);
        }
    }
  }

  void Build(Part& part) {
    // The parapets end at flank, 0.6 from the middle. A bastion's side crosses the wall's line at
    // about 0.59, so they run just into it and leave no gap.
    constexpr float corner = 0.92f, flank = 0.6f;
    Wall(Oblong({}, 2 * corner, 2 * corner), Height);
    for (int side = 0; side < 4; ++side) {
      Quat turn = Quat::Yaw(90 * static_cast<float>(side));
      Bastion(turn * Vec3{corner, 0, corner}, turn * Vec3{1, 0, 1}.Normalized());
      auto at = [&](float x) { return turn * Vec3{x, Height + 0.02f, corner}; };
      // Side 0 looks along +z and has the gate: its parapet leaves out 0.23 to each side, half the
      // width of the gatehouse.
      if (side > 0) {
        Parapet(at(-flank), at(flank), turn * Forward);
      } else {
        Parapet(at(-flank), at(-0.23f), Forward);
        Parapet(at(0.23f), at(flank), Forward);
      }
    }
    Gate(corner);
    Keep();
    House barracks{0.62f, 0.2f, 0.13f, plaster, tiles, Roof::Hip, 1, false, 0.02f};
    for (float side : {1.0f, -1.0f})
      rest.Join(isFar ? barracks.BuildFar() : barracks.Build(),
                {{side * 0.6f, Height + 0.02f, -0.1f}, Quat::Yaw(-90 * side)});
    rest.Pole({0.5f, Height, 0.6f}, {0.5f, 1.12f, 0.6f}, 0.012f, 0.007f, 6, oak);
    rest.Pole({0.5f, 1.12f, 0.6f}, {0.5f, 1.15f, 0.6f}, 0.013f, 0.004f, 6, gold);
    // Has to come before the parts are joined, or tiles, doors and guns would get courses of stone
    // as well. The same holds for kindling the windows.
    walls.LayStones(Block);
    lights.Kindle();
    for (const Part& each : {walls, rest, lights}) part.Join(each);
  }
};

// As a template argument the choice makes two plain functions, which the list below can hold.
template <bool isFar>
void BuildFort(Draft& model) {
  Fort{isFar}.Build(model.Add("Fort", "masonry"));
}

const PropList props{{"fort", BuildFort<false>}, {"fort-far", BuildFort<true>}};

}  // namespace
