/*
 * Builds a chest with its lid, and separately the gold to fill it. Add makes box and lid around
 * the same origin, turns the lid about the hinge, and joins both to the part at the given pose;
 * AddGold uses the same measures, so it fits the box when it is placed alike. The front is toward
 * positive z, and the lid begins at the height High, where the planks end. Straps, lock, lining
 * and arches are all placed by the shared Wide, High, Deep and Thick.
 */
#include "tools/shipwright/chest.h"

#include <cmath>
#include <utility>

#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace Chest {

static const Color oak{0.46f, 0.31f, 0.19f}, bleached{0.62f, 0.49f, 0.35f}, lining{0.46f, 0.13f, 0.14f},
    hemp{0.80f, 0.69f, 0.47f}, rust{0.38f, 0.24f, 0.17f}, iron{0.22f, 0.22f, 0.25f},
    brass{0.92f, 0.70f, 0.28f}, silver{0.80f, 0.82f, 0.84f};

// Around the planks of its box, which is open above.
static void AddStrap(Part& part, float x) {
  for (float side : {1.0f, -1.0f}) {
    const float out = side * Deep / 2;
    // Its middle lies on the face of the planks, so half its thickness stands out, 0.0007.
    part.Box({x, High / 2, out}, {0.0042f, High + 0.0004f, 0.0014f}, rust);
    for (float y : {0.0035f, 0.0105f, 0.0175f})
      part.Pole({x, y, out}, {x, y, out + side * 0.0013f}, 0.001f, 0.0006f, 7, iron);
  }
}

// A brass plate on its front, with a keyhole.
static void AddLock(Part& part) {
  const Vec3 middle{0, 0.0142f, Deep / 2};
  auto shield = [&](float out, float grow) {
    std::vector<Vec3> outline;
    for (Vec2 corner : {Vec2{-1, 1}, Vec2{1, 1}, Vec2{1.1f, 0}, Vec2{0.75f, -0.75f}, Vec2{0, -1.25f},
                        Vec2{-0.75f, -0.75f}, Vec2{-1.1f, 0}})
      outline.push_back(middle + Vec3{corner.x * 0.0045f * grow, corner.y * 0.0048f * grow, out});
    return outline;
  };
  // The last outline is smaller than the one before it, which gives the plate a slanting edge.
  part.Loft({shield(0, 1), shield(0.0007f, 1), shield(0.0011f, 0.86f)}, Darker(brass, 0.8f));
  for (Vec2 corner : {Vec2{-0.003f, 0.0033f}, Vec2{0.003f, 0.0033f}, Vec2{0, -0.0042f}})
    part.Pole(middle + Vec3{corner.x, corner.y, 0}, middle + Vec3{corner.x, corner.y, 0.0016f}, 0.0006f,
              0.0004f, 6, iron);
  // Begins inside the plate, which is 0.0011 thick, and ends at 0.0013, just proud of it. The slot
  // below it ends at the same depth.
  const Vec3 hole = middle + Vec3{0, -0.0004f, 0.0008f};
  part.Pole(hole, hole + Forward * 0.0005f, 0.001f, 0.001f, 8, iron);
  part.Box(hole + Vec3{0, -0.0014f, 0.0002f}, {0.0009f, 0.0024f, 0.0006f}, iron);
}

// Half round: staves of a lid, each of them bent, or a strap around so much of them.
constexpr int Bends = 3, Arch = 7 * Bends;
// Runs from the front edge, where i is 0, over the top to the back. Three pieces in a row share a
// colour and make one stave, so there are seven staves, and the first and last look alike. A lower
// end stops the arch on its way: the tongue of the lid has 5 of 21 pieces, about 43 degrees.
static void AddArch(Part& part, Vec2 across, float inner, float outer, const Color (&colors)[2],
                    int end = Arch) {
  auto at = [](float x, float grow, int i) {
    float angle = Pi * Share(i, Arch);
    // To grow widens the half ellipse in height and depth alike; a negative value lies inside the
    // boards.
    return Vec3{x, High + std::sin(angle) * (0.012f + grow), std::cos(angle) * (Deep / 2 + grow)};
  };
  for (int i = 0; i < end; ++i) {
    auto cut = [&](float x) {
      return std::vector<Vec3>{at(x, outer, i), at(x, outer, i + 1), at(x, inner, i + 1), at(x, inner, i)};
    };
    part.Loft({cut(across.x), cut(across.y)}, colors[i / Bends % 2]);
  }
}

void AddBox(Part& part) {
  constexpr int planks = 4;
  constexpr float height = High / planks;
  for (int plank = 0; plank < planks; ++plank) {
    const float up = height * (static_cast<float>(plank) + 0.5f);
    const Color color = Lerp(oak, bleached, plank % 2 ? 0.7f : 0.15f);
    for (float side : {1.0f, -1.0f}) {
      // Front and back run the full width, and the sides fit between them, so the planks don't
      // overlap at the corners. Each is 0.0005 lower than its share of the height, which leaves
      // the gaps.
      part.Box({0, up, side * (Deep - Thick) / 2}, {Wide, height - 0.0005f, Thick}, color);
      part.Box({side * (Wide - Thick) / 2, up, 0}, {Thick, height - 0.0005f, Deep - 2 * Thick},
               Darker(color, 0.9f));
    }
  }
  // Between its planks one sees the cloth that it is lined with.
  for (float side : {1.0f, -1.0f}) {
    part.Box({0, High / 2, side * (Deep / 2 - Thick)}, {Wide - 2 * Thick, High - 0.001f, 0.001f}, lining);
    part.Box({side * (Wide / 2 - Thick), High / 2, 0}, {0.001f, High - 0.001f, Deep - 2 * Thick}, lining);
  }
  part.Box({0, 0.002f, 0}, {Wide - 0.001f, 0.0025f, Deep - 0.001f}, Darker(lining, 0.8f));
  for (float x : {-0.016f, 0.016f}) AddStrap(part, x);
  AddLock(part);
  for (float side : {-1.0f, 1.0f}) {
    constexpr int pieces = 6;
    // Half a loop: both ends are at the wall, and the middle hangs 0.006 lower and stands 0.0015
    // further out.
    auto handle = [&](int i) {
      float angle = Pi * Share(i, pieces), down = std::sin(angle);
      return Vec3{side * (Wide / 2 + 0.0015f * down), 0.014f - 0.006f * down, 0.006f * std::cos(angle)};
    };
    for (int i = 0; i < pieces; ++i) part.Pole(handle(i), handle(i + 1), 0.0009f, 0.0009f, 5, hemp);
  }
  // The hinge closes what would gape behind an open lid.
  part.Pole({-Wide / 2, High, -Deep / 2}, {Wide / 2, High, -Deep / 2}, 0.0013f, 0.0013f, 6, rust);
}

void AddLid(Part& part) {
  const Color boards[] = {oak, Lerp(oak, bleached, 0.6f)}, inside[] = {lining, Darker(lining, 0.88f)},
              straps[] = {rust, rust};
  constexpr float end = Wide / 2;
  // The boards take the outer half of the thickness and the lining the inner half. The lining
  // stops short by Thick at both ends, where the end boards go.
  AddArch(part, {-end, end}, -Thick / 2, 0, boards);
  AddArch(part, {-end + Thick, end - Thick}, -Thick, -Thick / 2, inside);
  for (float x : {-0.016f, 0.016f}) {
    AddArch(part, {x - 0.0021f, x + 0.0021f}, 0, 0.0007f, straps);
    for (float degrees : {35.0f, 90.0f, 145.0f}) {
      Vec3 out{0, std::sin(degrees * DegToRad), std::cos(degrees * DegToRad)},
          nail{x, High + out.y * 0.0122f, out.z * (Deep / 2 + 0.0002f)};
      part.Pole(nail, nail + out * 0.0012f, 0.001f, 0.0006f, 7, iron);
    }
  }
  // Both its ends are boards.
  for (float side : {1.0f, -1.0f}) {
    // Two half ovals, one near the end of the lid and one further in by its thickness. Their curve
    // follows the middle of the arch, where boards and lining meet, so the rim of an end is hidden
    // between them.
    std::vector<std::vector<Vec3>> faces(2);
    for (int i = 0; i <= Arch; ++i) {
      float angle = Pi * Share(i, Arch);
      for (size_t face : {0u, 1u})
        faces[face].push_back({side * (end - (face ? Thick : 0.0002f)),
                               High + std::sin(angle) * (0.012f - Thick / 2),
                               std::cos(angle) * (Deep - Thick) / 2});
    }
    part.Loft(faces, Darker(oak, 0.9f));
  }
  // A tongue lies on it, and reaches down to the lock.
  AddArch(part, {-0.0017f, 0.0017f}, 0, 0.0009f, straps, Arch / 4);
  // As thick as the tongue, 0.0009, and reaching 0.00005 above the rim of the box, so that the two
  // meet without a gap.
  part.Box({0, High - 0.0009f, Deep / 2 + 0.00045f}, {0.0034f, 0.0019f, 0.0009f}, rust);
}

// A coin lies on its side, and has a rim.
static void AddCoin(Part& part, float size, Color color) {
  part.Pole({}, Up * 0.0006f, size, size, 10, color);
  // Narrower than the coin and just above it, so that a rim is left around it.
  part.Pole(Up * 0.0006f, Up * 0.0007f, size * 0.74f, size * 0.7f, 8, Darker(color, 0.9f));
}

static void AddCup(Part& part) {
  part.Pole({}, Up * 0.0008f, 0.0024f, 0.0007f, 9, brass);
  part.Pole(Up * 0.0008f, Up * 0.003f, 0.0006f, 0.0006f, 7, brass);
  part.Pole(Up * 0.003f, Up * 0.0045f, 0.0008f, 0.0026f, 9, brass);
  part.Pole(Up * 0.0045f, Up * 0.0074f, 0.0026f, 0.0029f, 9, Darker(brass, 1.06f));
  part.Pole(Up * 0.0074f, Up * 0.0075f, 0.0024f, 0.0024f, 9, Darker(brass, 0.4f));
}

static void AddGem(Part& part, Color color) {
  part.Pole({}, Up * 0.0014f, 0.0009f, 0.002f, 6, color);
  part.Pole(Up * 0.0014f, Up * 0.0023f, 0.002f, 0.0012f, 6, Darker(color, 1.25f));
}

void AddGold(Part& part) {
  constexpr float wide = Wide / 2 - Thick, deep = Deep / 2 - Thick;
  // By shares of its width and depth: it lies at the rim, and rises toward the middle.
  auto onHeap = [](float x, float z) {
    // At the edge the gold lies 0.002 below the top of the box, and in the middle 0.0045 above it,
    // which the hollow of the lid has room for.
    return Vec3{x * wide, High - 0.002f + 0.0065f * (1 - x * x) * (1 - z * z), z * deep};
  };
  std::vector<std::vector<Vec3>> cuts;
  // A plain body under the coins closes the gaps between them. Its height is taken at the corners
  // of each oblong, where the heap is lowest, and lowered a little more, so it stays beneath the
  // things that are laid on the heap.
  for (float out : {1.0f, 0.8f, 0.5f, 0.15f})
    cuts.push_back(Oblong(Up * (onHeap(out, out).y - 0.0006f), 2 * wide * out, 2 * deep * out));
  part.Loft(cuts, Darker(brass, 0.7f));

  Chance chance(4);
  auto lay = [&](const Part& thing, float x, float z, float tilt) {
    // Two short steps along the heap, to the front and to the right, span its slope. Their cross
    // product points up in this order, and down in the other.
    const Vec3 here = onHeap(x, z), facing = Cross(onHeap(x, z + 0.1f) - here, onHeap(x + 0.1f, z) - here);
    part.Join(thing, {here, Quat::FromTo(Up, facing) *
                                Quat::FromEuler({chance(-tilt, tilt), 0, chance(-tilt, tilt)})});
  };
  constexpr int coins = 130;
  for (int i = 0; i < coins; ++i) {
    Part coin;
    AddCoin(coin, chance(0.0019f, 0.0025f), i % 9 ? Darker(brass, chance(0.9f, 1.15f)) : silver);
    // Evenly, but in no rows.
    const float step = static_cast<float>(i);
    // Each coin goes on by a fixed fraction and wraps at 1, so places spread out without
    // repeating. Coin 1 lies at 0.46 and 0.12, as shares of half the width and depth. One in six
    // may tilt up to 55 degrees and stand on its edge.
    lay(coin, 1.8f * std::fmod(0.7549f * step, 1.0f) - 0.9f, 1.76f * std::fmod(0.5698f * step, 1.0f) - 0.88f,
        i % 6 ? 18.0f : 55.0f);
  }
  Part cup;
  AddCup(cup);
  lay(cup, 0.5f, -0.2f, 16);
  for (const auto& [place, color] : {std::pair{Vec2{-0.5f, 0.3f}, Color{0.80f, 0.08f, 0.14f}},
                                     std::pair{Vec2{0.15f, 0.45f}, Color{0.08f, 0.56f, 0.30f}},
                                     std::pair{Vec2{-0.1f, -0.3f}, Color{0.12f, 0.32f, 0.80f}}}) {
    Part gem;
    AddGem(gem, color);
    lay(gem, place.x, place.y, 20);
  }
  // A string of pearls.
  for (float along = 0; along < 1; along += 0.05f)
    Knob(part, onHeap(-0.85f + 0.8f * along, 0.1f + 0.5f * std::sin(along * 5)) + Up * 0.0009f,
         Vec3{0.0008f, 0.0008f, 0.0008f}, {0.95f, 0.92f, 0.86f}, 5);
}

void Add(Part& part, const Pose& there, float opened) {
  const Vec3 hinge{0, High, -Deep / 2};
  const Quat turn = Quat::AxisAngle(Right, -opened);
  Part chest, lid;
  AddBox(chest);
  AddLid(lid);
  // The shift undoes what the turn does to the hinge, so that the hinge stays where it is and the
  // rest of the lid swings about it. With opened at 0 there is neither turn nor shift, and the
  // chest is shut.
  chest.Join(lid, {hinge - turn * hinge, turn});
  part.Join(chest, there);
}

}  // namespace Chest
