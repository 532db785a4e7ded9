// How the Returned live: in ships that have turned over, and at a table to which nobody comes.

#include <algorithm>

#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color plank{0.54f, 0.45f, 0.37f}, darkPlank{0.31f, 0.26f, 0.22f}, drift{0.66f, 0.61f, 0.54f},
    weed{0.28f, 0.36f, 0.28f}, snow{0.93f, 0.95f, 0.98f}, pale{0.55f, 0.95f, 0.82f},
    linen{0.95f, 0.95f, 0.93f}, silver{0.72f, 0.76f, 0.82f}, wine{0.36f, 0.08f, 0.12f};

// Along x, with its door to the front. What drowned with her still shines behind the panes.
void KeelHouse(Draft& model) {
  constexpr int cuts = 9, strakes = 8;
  // The panes are a part of their own because Kindle works on a whole part: they are lit first and
  // then joined to walls that stay unlit.
  Part &part = model.Add("House", "walls"), panes;
  for (float x : {-0.42f, -0.2f, 0.2f, 0.42f}) panes.Box({x, 0.09f, 0.222f}, {0.07f, 0.07f, 0.02f}, pale);
  panes.Kindle();
  part.Join(panes);
  // Middle and height both reckon with Footing, so the walls reach from -Footing up to 0.16.
  part.Box({0, (0.16f - Footing) / 2, 0}, {1.16f, 0.16f + Footing, 0.43f}, darkPlank);
  for (float x : {-0.42f, -0.2f, 0.2f, 0.42f}) {
    // Layer by layer toward the front: the frame ends at z 0.229, the pane at 0.232, the bar
    // across it at 0.234 and the sill at 0.242. With its front behind 0.229 the pane would vanish
    // in the frame.
    part.Box({x, 0.09f, 0.219f}, {0.09f, 0.09f, 0.02f}, drift);
    part.Box({x, 0.09f, 0.224f}, {0.008f, 0.07f, 0.02f}, drift);
    part.Box({x, 0.047f, 0.227f}, {0.1f, 0.012f, 0.03f}, snow);
  }
  for (float x : {-0.56f, -0.31f, -0.1f, 0.1f, 0.31f, 0.56f})
    part.Box({x, (0.155f - Footing) / 2, 0.218f}, {0.022f, 0.155f + Footing, 0.024f}, plank);
  part.Box({0, 0.077f, 0.222f}, {0.11f, 0.154f, 0.02f}, drift);
  part.Box({0, 0.07f, 0.225f}, {0.09f, 0.14f, 0.02f}, wine);
  part.Box({0, -Footing / 2, 0.235f}, {0.11f, Footing, 0.05f}, darkPlank);

  // From one gunwale over the keel to the other.
  auto onHull = [](int cut, int strake) {
    // Strakes go from the gunwale at +z over the keel to the one at -z. Midships the hull reaches
    // 0.315 to either side and its keel is at 0.47; at the ends it narrows to 0.015 and the keel
    // rises to 0.54. The max is needed because the sine of Pi may round to just below zero, and a
    // broken power of that is NaN.
    float along = Share(cut, cuts - 1) * 2 - 1, around = Pi * Share(strake, strakes);
    float wide = 0.3f * std::pow(1 - std::pow(std::fabs(along), 3.0f), 0.6f) + 0.015f;
    return Vec3{along * 0.8f,
                0.13f + 0.07f * along * along + 0.34f * std::pow(std::max(std::sin(around), 0.0f), 0.7f),
                std::cos(around) * wide};
  };
  for (int cut = 0; cut + 1 < cuts; ++cut)
    for (int strake = 0; strake < strakes; ++strake) {
      Vec3 face[] = {onHull(cut, strake), onHull(cut + 1, strake), onHull(cut + 1, strake + 1),
                     onHull(cut, strake + 1)};
      // The way out from a line at height 0.1 inside the hull, which tells Face the outer side.
      // The gunwales lie at 0.13 or higher, so it points upward for each face.
      Vec3 middle = (face[0] + face[2]) * 0.5f;
      // Strakes 3 and 4 touch the keel, and 2 and 5 lie next to them. These numbers hold for eight
      // strakes and must change with `strakes`.
      bool isTop = strake == 3 || strake == 4, isWaterline = strake == 2 || strake == 5;
      part.Face(face, middle - Vec3{middle.x * 0.8f, 0.1f, 0},
                isTop         ? snow
                : isWaterline ? weed
                              : Darker(plank, strake % 2 ? 1.15f : 0.9f));
    }
  for (int cut = 0; cut + 1 < cuts; ++cut) {
    part.Pole(onHull(cut, strakes / 2) + Up * 0.015f, onHull(cut + 1, strakes / 2) + Up * 0.015f, 0.02f,
              0.02f, 4, darkPlank);
    for (int gunwale : {0, strakes})
      part.Pole(onHull(cut, gunwale), onHull(cut + 1, gunwale), 0.014f, 0.014f, 4, drift);
  }
  part.Box({-0.79f, 0.36f, 0}, {0.12f, 0.3f, 0.025f}, darkPlank);
  // Bow and stern stand out over the ground, each on a trestle.
  for (float end : {-0.68f, 0.68f})
    for (float side : {0.15f, -0.15f})
      part.Pole({end * 1.05f, -Footing, side * 1.3f}, {end, 0.2f, side}, 0.022f, 0.018f, 5, darkPlank);
  // Starts inside the hull, whose skin is at about 0.47 here, so that no gap shows.
  part.Pole({0.3f, 0.4f, -0.1f}, {0.3f, 0.72f, -0.1f}, 0.03f, 0.03f, 6, darkPlank);
  part.Pole({0.3f, 0.7f, -0.1f}, {0.3f, 0.76f, -0.1f}, 0.05f, 0.01f, 6, darkPlank);
}

// For seventeen, whose chairs all look out to sea. One of the chairs has been pushed back.
void LaidTable(Draft& model) {
  constexpr float half = 1.12f, top = 0.085f;
  Part &part = model.Add("Table", "hull"), flames;
  for (float x : {-0.9f, -0.45f, 0.0f, 0.45f, 0.9f}) {
    for (float aside : {-0.035f, 0.0f, 0.035f}) {
      Vec3 candle{x + aside, top + (aside == 0 ? 0.1f : 0.075f), -0.02f};
      flames.Pole(candle, candle + Up * 0.03f, 0.008f, 0.001f, 5, Color{1.0f, 0.80f, 0.40f});
      part.Pole(candle - Up * 0.035f, candle, 0.006f, 0.006f, 5, linen);
    }
    part.Pole({x, top, -0.02f}, {x, top + 0.05f, -0.02f}, 0.02f, 0.007f, 6, silver);
    part.Box({x, top + 0.045f, -0.02f}, {0.085f, 0.008f, 0.01f}, silver);
  }
  flames.Kindle();
  part.Join(flames);
  part.Box(Up * (top - 0.005f), {half * 2, 0.012f, 0.24f}, linen);
  // Lies lower than the cloth and is 0.003 larger on each side, so that it shows as a darker hem.
  part.Box(Up * (top - 0.014f), {half * 2 + 0.006f, 0.016f, 0.246f}, Darker(linen, 0.88f));
  for (int trestle = 0; trestle < 8; ++trestle) {
    float x = Lerp(-half + 0.05f, half - 0.05f, Share(trestle, 7));
    for (float side : {-1.0f, 1.0f})
      part.Pole({x, 0, side * 0.12f}, {x, top - 0.02f, side * 0.085f}, 0.011f, 0.011f, 5, plank);
    part.Box({x, 0.03f, 0}, {0.012f, 0.012f, 0.2f}, plank);
  }
  for (int seat = 0; seat < 17; ++seat) {
    // Seat 8 stands at x 0, and the outermost at 1.04 to either side. Seat 11 is the one pushed
    // back, by 0.12; each piece of a chair is placed from `back`, so this number alone moves it.
    float x = (static_cast<float>(seat) - 8) * 0.13f, back = seat == 11 ? -0.3f : -0.18f;
    part.Pole({x, top, 0.06f}, {x, top + 0.01f, 0.06f}, 0.036f, 0.042f, 9, seat % 2 ? silver : linen);
    part.Pole({x + 0.05f, top, 0.03f}, {x + 0.05f, top + 0.035f, 0.03f}, 0.007f, 0.013f, 5, wine);
    part.Box({x, 0.05f, back + 0.03f}, {0.08f, 0.012f, 0.08f}, plank);
    part.Box({x, 0.1f, back - 0.01f}, {0.08f, 0.17f, 0.012f}, darkPlank);
    part.Pole({x, 0.18f, back - 0.01f}, {x, 0.21f, back - 0.01f}, 0.04f, 0.005f, 4, darkPlank);
    for (float side : {-0.034f, 0.034f})
      part.Pole({x + side, 0, back + 0.06f}, {x + side, 0.05f, back + 0.06f}, 0.006f, 0.006f, 4, plank);
  }
}

// As tall as a mast, so that whoever is still out there sees that he is expected. It looks along +z.
void EmptyChair(Draft& model) {
  constexpr float half = 0.3f, seat = 0.72f, top = 1.9f;
  Part& part = model.Add("Chair", "hull");
  for (float x : {-half, half}) {
    part.Pole({x, -Footing, half}, {x, seat, half}, 0.045f, 0.055f, 6, plank);
    part.Pole({x, -Footing, -half}, {x, seat, -half}, 0.045f, 0.055f, 6, plank);
    part.Pole({x, seat, -half}, {x * 0.94f, top, -half - 0.14f}, 0.055f, 0.035f, 6, plank);
    part.Pole({x * 0.94f, top, -half - 0.14f}, {x * 0.94f, top + 0.12f, -half - 0.15f}, 0.06f, 0.01f, 6,
              plank);
    part.Pole({x, 0.3f, -half}, {x, 0.3f, half}, 0.025f, 0.025f, 5, darkPlank);
  }
  part.Box(Up * seat, {half * 2 + 0.14f, 0.07f, half * 2 + 0.14f}, plank);
  part.Box(Up * (seat + 0.05f), {half * 2, 0.05f, half * 2}, wine);
  // The slats follow the leaning posts, as `up` drives both the height and the shift to the rear.
  // At 0.62 a slat is 1.45 high and 0.087 behind the place where the posts begin.
  for (float up : {0.3f, 0.62f, 0.92f})
    part.Box({0, Lerp(seat, top, up), -half - 0.14f * up}, {half * 1.9f, 0.13f, 0.04f}, darkPlank);
  part.Box({0, top + 0.02f, -half - 0.14f}, {half * 1.9f, 0.05f, 0.1f}, snow);
}

}  // namespace

static const PropList props{
    {"keel-house", KeelHouse}, {"laid-table", LaidTable}, {"empty-chair", EmptyChair}};
