// What the later legends are known by.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/writing.h"

namespace {

const Color snow{0.94f, 0.96f, 1.0f}, ice{0.60f, 0.78f, 0.90f}, pale{0.74f, 0.80f, 0.86f},
    felt{0.14f, 0.14f, 0.18f}, navy{0.16f, 0.24f, 0.38f}, rust{0.44f, 0.20f, 0.16f};
const Color sand{0.88f, 0.76f, 0.52f}, damp{0.50f, 0.38f, 0.25f}, timber{0.50f, 0.35f, 0.21f},
    iron{0.24f, 0.25f, 0.28f}, paint{0.95f, 0.91f, 0.80f};
const Color leaf{0.42f, 0.64f, 0.26f}, darkLeaf{0.22f, 0.44f, 0.20f}, heart{0.88f, 0.93f, 0.68f},
    cane{0.82f, 0.66f, 0.34f};

// ---- a crew that waits for the end of an order

constexpr float IceTop = 0.1f;

// Lofts of six sides, none of which starts above the end of the one below it, so that no gap
// shows. The lowest sinks 0.01 into the ground, and the top is at 0.122.
void Sailor(Part& part, Vec3 foot, Color coat) {
  auto ring = [&](float height, float radius) { return Ring(foot + Up * height, radius, 6); };
  part.Loft({ring(-0.01f, 0.012f), ring(0.04f, 0.014f)}, felt);
  part.Loft({ring(0.035f, 0.023f), ring(0.062f, 0.016f), ring(0.08f, 0.02f), ring(0.087f, 0.006f)}, coat);
  part.Loft({ring(0.084f, 0.008f), ring(0.094f, 0.012f), ring(0.104f, 0.011f)}, pale);
  part.Loft({ring(0.101f, 0.021f), ring(0.106f, 0.02f)}, felt);
  part.Loft({ring(0.106f, 0.019f), ring(0.117f, 0.012f), ring(0.122f, 0.003f)}, snow);
}

// Three rows, and before them the captain, who has just begun to speak.
void FrozenCrew(Draft& model) {
  Part& part = model.Add("Crew", "hull");
  Chance chance(31);
  std::vector<Vec3> low = Ring({}, 1, 17), top = low;
  for (size_t i = 0; i < low.size(); ++i) {
    // Taken before `low[i]` is overwritten. Both rings come from the same jagged shore, so that
    // each corner of the top belongs to the corner of the same number below.
    Vec3 shore = low[i] * Vec3{chance(1.15f, 1.3f), 0, chance(0.55f, 0.68f)};
    low[i] = shore * 0.9f - Up * 0.4f;
    top[i] = shore + Up * IceTop;
  }
  part.Loft({low, top}, ice, false);
  part.Face(top, Up, snow);
  // Twenty to a row, from x -0.912 to 0.912. Each third coat is rust, and as 3 does not divide 20,
  // the pattern moves by one place from row to row.
  for (int man = 0; man < 60; ++man) {
    float column = static_cast<float>(man % 20) - 9.5f, row = static_cast<float>(man / 20);
    Sailor(part, {column * 0.096f, IceTop, -0.32f + row * 0.15f}, man % 3 ? navy : rust);
  }
  const Vec3 captain{0, IceTop, 0.3f};
  Sailor(part, captain, ice);
  part.Pole(captain + Vec3{0.018f, 0.076f, 0}, captain + Vec3{0.05f, 0.115f, -0.02f}, 0.008f, 0.006f, 5, ice);
}

// ---- a hole out of which somebody has fetched something, and a board that says so

void EmptyHole(Draft& model) {
  Part& part = model.Add("Hole", "hull");
  auto ring = [](float height, float radius) { return Ring(Up * height, radius, 11); };
  // The bottom lies at 0.03, still above the ground: the hole is a dent in a mound 0.065 high, so
  // no ground has to be cut open.
  const std::vector<Vec3> rim = ring(0.065f, 0.2f), bottom = ring(0.03f, 0.12f);
  part.Loft({ring(-0.1f, 0.6f), ring(0.055f, 0.28f), rim}, sand, false);
  for (size_t i = 0; i < rim.size(); ++i) {
    size_t next = (i + 1) % rim.size();
    part.Face({rim[i], rim[next], bottom[next], bottom[i]}, Up, damp);
  }
  part.Face(bottom, Up, Darker(damp, 0.45f));

  part.Pole({0.28f, 0.05f, 0.1f}, {0.34f, 0.42f, 0.06f}, 0.012f, 0.012f, 5, timber);
  part.Box({0.273f, 0.07f, 0.105f}, {0.08f, 0.12f, 0.014f}, iron);

  const Vec3 board{-0.06f, 0.42f, -0.3f};
  for (float x : {-0.14f, 0.14f})
    part.Pole(board + Vec3{x, -0.55f, -0.02f}, board + Vec3{x, 0.13f, -0.02f}, 0.018f, 0.016f, 5, timber);
  part.Box(board, {0.46f, 0.2f, 0.02f}, paint);
  // The face of the board is 0.01 before its middle. The letters stand another 0.0025 out, as in
  // the same plane they would flicker.
  Write(part, board + Vec3{0, 0, 0.0125f}, {0.42f, 0.19f}, 4, iron);
}

// ---- what an island swims after

void CabbageHead(Part& part, Vec3 place) {
  auto ring = [&](float height, float radius, float turn = 0) {
    return Ring(place + Up * height, radius, 8, turn);
  };
  part.Loft({ring(-0.07f, 0.035f), ring(-0.04f, 0.075f), ring(0.01f, 0.09f), ring(0.055f, 0.07f),
             ring(0.085f, 0.02f)},
            leaf);
  // Turned against the head, so that the corners of these outer leaves are not in line with its
  // own.
  part.Loft({ring(-0.075f, 0.05f, 0.4f), ring(-0.03f, 0.095f, 0.4f), ring(0.012f, 0.115f, 0.4f)}, darkLeaf,
            false);
  // Something has bitten into it.
  Vec3 bite = place + Vec3{0.045f, 0.045f, 0.02f};
  // Nothing is cut away: a pale plug is sunk into the head and shows where it sticks out.
  part.Loft({Ring(bite - Up * 0.03f, 0.04f, 6), Ring(bite + Up * 0.012f, 0.045f, 6)}, heart);
}

void Cabbage(Draft& model) { CabbageHead(model.Add("Cabbage", "hull"), {}); }

// It is held at the origin, and leads ahead.
void CabbageRod(Draft& model) {
  Part& part = model.Add("Rod", "hull");
  // Both poles meet at `middle` with the same thickness of 0.011, so the bend has no step. The
  // bait hangs right below the tip, and the rope, 0.52 long, ends inside the cabbage.
  const Vec3 middle{0, 0.55f, 0.8f}, tip{0, 0.72f, 1.7f}, bait{0, 0.2f, 1.7f};
  part.Pole({0, -0.08f, -0.1f}, middle, 0.014f, 0.011f, 5, cane);
  part.Pole(middle, tip, 0.011f, 0.006f, 5, cane);
  part.Rope(tip, bait, 0.004f, paint);
  CabbageHead(part, bait);
}

const PropList props{{"frozen-crew", FrozenCrew},
                     {"empty-hole", EmptyHole},
                     {"cabbage", Cabbage},
                     {"cabbage-rod", CabbageRod}};

}  // namespace
