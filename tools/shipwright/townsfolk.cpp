/*
 * Builds costume pieces for figures: hair, headgear, garments, neckwear and things held in the
 * left hand. A piece is a function that takes a Fighter; making one only stores its colors, and
 * the shapes are made when it is called. Many hand a carving function to OnHead, Worn, OnTrunk or
 * InLeftHand, while gowns, aprons and the tabard add to f.wood themselves and then tell it what to
 * follow before more is added. Places and sizes mostly pass through Milli, in thousandths, and
 * angles around the body are in degrees, with 0 in front.
 */
#include "tools/shipwright/townsfolk.h"

namespace Wardrobe {

using Hide::Sides;

static const Color snow{0.96f, 0.94f, 0.88f}, ember{1.0f, 0.45f, 0.08f}, cork{0.87f, 0.77f, 0.60f},
    straw{0.93f, 0.77f, 0.42f}, wax{0.72f, 0.10f, 0.08f};

// The list is moved into the returned function, so the piece owns its parts and can outlive the
// caller's list. They run in the order given, and an empty list gives a piece that does nothing.
Piece Together(std::vector<Piece> pieces) {
  return [pieces = std::move(pieces)](Fighter& f) {
    for (const Piece& piece : pieces) piece(f);
  };
}

// ---- on the head

Piece Tonsure(Color hair) {
  return OnHead([=](Part& part) {
    Comb(part,
         {Milli(0, 46, -3, 4.6f, 3.6f), Milli(0, 49, -2.2f, 7.3f, 5.4f), Milli(0, 52.4f, -2, 7.6f, 6),
          Milli(0, 55.2f, -1.9f, 7.2f, 5.9f), Milli(0, 57, -1.7f, 5.4f, 4.8f)},
         hair, 26, 0.03f, [](Part::Knot& corner) {
           // It begins behind the temples and below the crown, and goes under the skin there.
           Vec3& place = corner.corner.position;
           // The angle is 0 in front and 180 behind, whichever side the corner is on. The first
           // step is 1 up to 74 degrees and fades to 0 at 98; the second rises from 0 to 1 between
           // heights 53 and 56. They add up, so a front corner at height 57 has bare = 2.
           const float aside = std::atan2(std::fabs(place.x), place.z) * RadToDeg,
                       bare = SmoothStep(98, 74, aside) + SmoothStep(53, 56, place.y * 1000);
           // The push goes inward on the level only, so heights stay as they were combed. With
           // bare = 2 a corner sinks by 0.0032; behind the ears and below the crown it does not
           // move.
           place -= Vec3{place.x, 0, place.z}.Normalized() * (0.0016f * bare);
         });
  });
}

// Wound up, with its strands around it.
static void Coil(Part& part, const Vec3& middle, float radius, Color hair) {
  // Rows and corners both drop for a distant figure, since each corner costs geometry. There is
  // one more outline than there are rows, as both ends are counted.
  const int corners = part.isSeenClose ? 60 : 10, rows = part.isSeenClose ? 18 : 5;
  std::vector<Outline> outlines;
  // The absolute sine repeats every half turn of its argument, so 4.5 gives nine strands around.
  // That number must stay a multiple of one half, or the strands would not meet where the angle
  // passes from a full turn back to 0. The part with up makes them wind as they climb.
  auto strand = [&](float angle, float up) { return std::fabs(std::sin(angle * 4.5f + up * 2.6f)); };
  for (int row = 0; row <= rows; ++row) {
    // The cosine spaces the rows evenly along the arc from bottom to top. Starting at 0.03 and
    // ending at 0.97 of the half turn keeps every outline wider than a point.
    const float up = -std::cos(Pi * (0.03f + 0.94f * Share(row, rows))), out = std::sqrt(1 - up * up);
    Outline& outline = outlines.emplace_back();
    for (int corner = 0; corner < corners; ++corner) {
      // The root makes strands broad and the grooves between them narrow. The radius runs from
      // 0.86 of the given one in a groove to 1.02 on a ridge.
      const float angle = 2 * Pi * Share(corner, corners),
                  full = radius * (0.86f + 0.16f * std::sqrt(strand(angle, up)));
      outline.push_back(middle + Vec3{std::sin(angle) * out, up * 0.86f, std::cos(angle) * out} * full);
    }
  }
  // The angle and height are worked back from the finished corner, so the dark color falls into
  // the same grooves as the shape. Dividing by the radius and by 0.86 undoes the flattening only
  // nearly, because the strand's own swelling stays in. An angle from atan2 may be a full turn
  // off, which the nine strands do not notice.
  Wrap(part, outlines, hair, [&](Part::Knot& corner) {
    const Vec3 way = corner.corner.position - middle;
    corner.color = Dimmed(hair, 0.72f + 0.32f * strand(std::atan2(way.x, way.z), way.y / radius / 0.86f));
  });
}

Piece Bun(Color hair) {
  return Together({Hair(hair), OnHead([=](Part& part) {
                     Coil(part, Milli(0, 62.4f, -3.4f), 0.0037f, hair);
                     // A darker band at the foot of the coil, which covers the place where it
                     // meets the hair.
                     Carve(part, {Milli(0, 59.6f, -2.8f, 2.6f, 2.6f), Milli(0, 60.8f, -3, 2.6f, 2.6f)},
                           Dimmed(hair, 0.6f), 8);
                   })});
}

// Locks that lie on the brow, swept to the left ear from a parting over the right one.
Piece Fringe(Color hair) {
  return OnHead([=](Part& part) {
    constexpr int locks = 5;
    for (int i = 0; i < locks; ++i) {
      // A fixed sine stands in for chance: each lock gets its own length and shade, yet the same
      // head comes out every time. It stays between 0 and 1, so the shade below runs from 0.94 to
      // 1.08.
      const float up = static_cast<float>(i), luck = 0.5f + 0.5f * std::sin(up * 2.4f);
      Comb(part,
           {Milli(-6.3f + 0.3f * up, 55.8f + 0.7f * up, 3.8f - 0.25f * up, 0.4f, 0.5f),
            Milli(-3.4f, 56.5f + 0.75f * up, 6.3f - 0.52f * up, 1, 0.8f),
            Milli(0.4f, 56.5f + 0.67f * up, 7.1f - 0.53f * up, 1, 0.9f),
            Milli(4 + 0.1f * up, 55.4f + 0.52f * up, 6.1f - 0.42f * up, 0.9f, 0.9f),
            Milli(7.1f, 51.4f + 0.9f * up + 0.5f * luck, 2.9f - 0.5f * up, 0.2f, 0.3f)},
           Dimmed(hair, 0.94f + 0.14f * luck), 5, 0.12f);
    }
  });
}

Piece HighHair(Color hair) {
  return Together({Hair(hair), OnHead([=](Part& part) {
                     // It rises from the brow, and is rolled up at its sides.
                     Comb(part,
                          {Milli(0, 55.6f, -1.6f, 6.9f, 6.4f), Milli(0, 58.4f, -1.2f, 7.9f, 7.7f),
                           Milli(0, 62, -1.8f, 8, 8.1f), Milli(0, 66, -3, 7, 7.2f),
                           Milli(0, 69, -4, 4.6f, 4.8f), Milli(0, 70, -4.2f, 2.4f, 2.6f)},
                          hair, 26, 0.04f);
                     // Four rolls are stacked on each side, 4 apart in height and 1.9 in radius,
                     // so that neighbors almost touch. Each runs from back to front and narrows at
                     // both ends.
                     for (float s : Sides)
                       for (const Vec3& roll : {Vec3{7.2f, 46, -2.6f}, Vec3{7.9f, 50, -2.4f},
                                                Vec3{8.1f, 54, -2}, Vec3{7.6f, 58, -2}})
                         Comb(part,
                              {Milli(s * roll.x, roll.y, roll.z - 3.4f, 1.2f, 1.2f),
                               Milli(s * roll.x, roll.y, roll.z - 2.4f, 1.9f, 1.9f),
                               Milli(s * roll.x, roll.y, roll.z + 2, 1.9f, 1.9f),
                               Milli(s * roll.x, roll.y, roll.z + 2.8f, 1.1f, 1.1f)},
                              hair, 9, 0.06f);
                     // The band's lower edge is about as wide as the hair there, near 7.9, and its
                     // middle swells to 8.4. So it seems to press into the hair, without a gap
                     // under its edge. Widening the hair above means widening this too.
                     Carve(part,
                           {Milli(0, 60.4f, -1.4f, 7.9f, 7.9f), Milli(0, 60.8f, -1.5f, 8.4f, 8.4f),
                            Milli(0, 61.4f, -1.6f, 8, 8)},
                           Dimmed(gold, 0.9f), 10);
                     Knob(part, Milli(0, 61, 6.8f), Milli(1.3f, 1.6f, 0.8f), gold, 8);
                   })});
}

Piece Whiskers(Color hair) {
  return OnHead([=](Part& part) {
    // Both ends of each whisker are thinner than its middle, so that it grows out of the cheek and
    // runs up into the hair before the ear.
    for (float s : Sides)
      Comb(part,
           {Milli(s * 4.8f, 43.6f, 4.6f, 0.1f, 0.2f), Milli(s * 6, 45, 3.6f, 0.9f, 1.5f),
            Milli(s * 6.7f, 47.4f, 2.6f, 1.2f, 2), Milli(s * 6.9f, 52, 1.8f, 0.7f, 1.5f)},
           hair, 9, 0.13f);
  });
}

Piece Spectacles(Color rim) {
  return OnHead([=](Part& part) {
    const int corners = part.isSeenClose ? 28 : 10;
    // Corner number i = corners falls on a full turn, the same place as corner 0, so the last pole
    // in the loop below closes the rim.
    auto edge = [=](float s, int i) {
      const float angle = 2 * Pi * Share(i, corners);
      return Milli(s * 2.8f + std::sin(angle) * 2.3f, 51 + std::cos(angle) * 2.2f, 8);
    };
    for (float s : Sides) {
      for (int i = 0; i < corners; ++i) part.Pole(edge(s, i), edge(s, i + 1), 0.00028f, 0.00028f, 5, rim);
      // Close along the temple, and under the hair.
      const Vec3 hinge = Milli(s * 5, 51.6f, 7.9f), bend = Milli(s * 5.6f, 51.7f, 5);
      part.Pole(hinge, bend, 0.00028f, 0.00025f, 5, rim);
      part.Pole(bend, Milli(s * 6.3f, 51.8f, 0.5f), 0.00025f, 0.00025f, 5, rim);
    }
    // At height 51.6 the inner side of each rim is about 0.59 from the middle, so the bridge just
    // reaches both. Moving or resizing the glasses means moving this and the hinges, which meet
    // the outer sides in the same way.
    part.Pole(Milli(0.6f, 51.6f, 8), Milli(-0.6f, 51.6f, 8), 0.00036f, 0.00036f, 4, rim);
  });
}

Piece Earrings() {
  return OnHead([](Part& part) {
    for (float s : Sides) Knob(part, Milli(s * 7.1f, 47.2f, -0.4f), Milli(0.9f, 1.3f, 0.9f), gold, 6);
  });
}

Piece EarTrumpet() {
  return OnHead([](Part& part) {
    Carve(part,
          {Milli(-7, 50, 0.8f, 0.9f, 0.9f), Milli(-9.4f, 52.6f, 2, 1.3f, 1.3f),
           Milli(-11.6f, 56, 3, 2.2f, 2.2f), Milli(-12.8f, 58.8f, 3.4f, 4.2f, 4.2f)},
          gold, 10);
    Carve(part, {Milli(-13, 59.2f, 3.5f, 3.4f, 3.4f), Milli(-13.3f, 59.9f, 3.6f, 3.4f, 3.4f)}, darkLeather,
          10);
  });
}

// Behind the ear, with its nib ahead; its vane sweeps up and aside.
Piece Quill() {
  return OnHead([](Part& part) {
    part.Pole(Milli(-6.9f, 51.2f, 2.2f), Milli(-8.1f, 53, -1), 0.0002f, 0.0004f, 5, straw);
    Plume(part, {Milli(-8, 52.6f, -0.5f), Milli(-9, 57, -4), Milli(-11, 62, -6), Milli(-15, 65, -7)}, 0.002f,
          snow);
  });
}

Piece Match() {
  return OnHead([](Part& part) {
    part.Pole(Milli(-7, 51, -3), Milli(-8.6f, 55, 8), 0.0007f, 0.0007f, 5, straw);
    Knob(part, Milli(-8.7f, 55.2f, 8.6f), Milli(1.1f, 1.1f, 1.1f), ember, 6);
    Ember(part, Milli(-8.7f, 55.2f, 9.8f), 0.0009f, 0.0009f, {1, 0.80f, 0.30f});
  });
}

Piece Bandage() {
  return Together({Worn([](Part& part) {
                     Carve(part,
                           {Milli(0.2f, 52.8f, -0.2f, 7.3f, 7.2f), Milli(0, 54.2f, -0.3f, 7.8f, 7.8f),
                            Milli(-0.2f, 58, -0.4f, 7.4f, 7.5f)},
                           snow, 10);
                     Knob(part, Milli(1.6f, 55.6f, 7.15f), Milli(1.8f, 1.1f, 0.5f), {0.74f, 0.16f, 0.13f});
                   }),
                   // One end goes under the chin.
                   OnHead([](Part& part) {
                     // Both halves start from the same joint under the chin, so they join there
                     // into one strip that runs up past the ears.
                     for (float s : Sides)
                       Carve(part,
                             {Milli(0, 42.2f, 1.6f, 1, 1.8f), Milli(s * 5.4f, 44.4f, 1.4f, 0.7f, 1.8f),
                              Milli(s * 7.2f, 49, 1, 0.7f, 1.8f), Milli(s * 7.4f, 54, 0.6f, 0.7f, 1.8f)},
                             Dimmed(snow, 0.94f), 5);
                   })});
}

Piece Feathers(Color one, Color other) {
  return Worn([=](Part& part) {
    const Color colors[] = {one, other, one};
    for (int i = 0; i < 3; ++i) {
      // Each feather stands further aside and ends lower than the one before: the tips are at
      // heights 66, 63.8 and 61.6. The factors on x below, 0.9 to 1.5, make them fan out from the
      // band.
      float x = -4.4f - static_cast<float>(i) * 1.6f, up = 66 - static_cast<float>(i) * 2.2f;
      Carve(part,
            {Milli(x * 0.9f, 56, -4.4f, 0.4f, 0.4f), Milli(x * 1.2f, 61, -5.4f, 1.5f, 0.5f),
             Milli(x * 1.5f, up, -6, 0.2f, 0.2f)},
            colors[i], 5);
    }
  });
}

Piece Beret(Color cloth) {
  return Worn([=](Part& part) {
    Carve(part, {Milli(0, 54, -0.3f, 8, 8.1f), Milli(0, 56.4f, -0.3f, 8.4f, 8.5f)}, Dimmed(cloth, 0.8f), 10);
    Carve(part,
          {Milli(0, 55.8f, -0.3f, 8.2f, 8.3f), Milli(0, 56.8f, -0.3f, 8.9f, 8.8f),
           Milli(-0.4f, 58.2f, -0.4f, 10.4f, 9.6f), Milli(-0.8f, 60, -0.6f, 10.6f, 9.6f),
           Milli(-1.2f, 61.6f, -0.8f, 8.4f, 7.6f), Milli(-1.4f, 62.4f, -1, 5, 4.6f)},
          cloth, 10);
  });
}

Piece CooksCap() {
  return Worn([](Part& part) {
    Carve(part, {Milli(0, 54.2f, -0.3f, 7.7f, 7.8f), Milli(0, 59.4f, -0.3f, 7.8f, 7.9f)}, Dimmed(snow, 0.92f),
          10);
    Carve(part,
          {Milli(0, 59, -0.3f, 8.2f, 8.2f), Milli(0, 62.6f, -0.6f, 10.8f, 10.2f),
           Milli(0.6f, 66.6f, -1, 9.6f, 9.2f), Milli(0.8f, 69, -1, 4.6f, 4.6f)},
          snow, 10);
  });
}

// Cloth around the face, from chin to brow. Its lining comes from behind the ears, and it is rolled over in
// front.
static void Cowl(Part& part, Color cloth, float size = 1) {
  // One ring around the face: how far ahead it lies, its half width and half height, and the
  // height of its center.
  struct Ring {
    float ahead, wide, high, middle;
  };
  auto wrap = [&](const std::vector<Ring>& rings, Color color) {
    const int corners = part.isSeenClose ? 64 : 12;
    std::vector<Outline> outlines;
    for (const auto& [ahead, wide, high, middle] : rings) {
      Outline& outline = outlines.emplace_back();
      for (int corner = 0; corner < corners; ++corner) {
        // The angle starts at the brow, where up is 1, and passes the chin at -1. Cloth is taut
        // from 3 ahead onward and fully loose from -6 back: at 0 ahead, loose is a third, and the
        // eight folds go in by 1.5 percent instead of 4.5. Where loose is 0, as at the rings that
        // two wraps share, the outline has no folds at all.
        const float angle = 2 * Pi * Share(corner, corners), up = std::cos(angle),
                    loose = Clamp01((3 - ahead) / 9),
                    fold = 1 - 0.045f * loose * std::fabs(std::sin(angle * 4 + ahead * 0.12f));
        // The size scales widths, heights and depth, but not the center's height, so a smaller
        // cowl stays around the same face. The last term leans the front edge, with the brow ahead
        // by 0.9 and the chin back by as much.
        outline.push_back(Milli(std::sin(angle) * wide * fold * size, middle + up * high * fold * size,
                                ahead * size + 0.9f * up * (1 - loose)));
      }
    }
    Wrap(part, outlines, color);
  };
  // The lining ends on the ring where the rolled edge begins, and that edge ends on the ring where
  // the outer cloth begins. Change such a ring in both places, or a gap opens between the colors.
  wrap({{-1, 7, 9.4f, 50.6f}, {2.6f, 7.8f, 10.1f, 50.7f}, {4.7f, 8, 10.4f, 50.8f}}, Dimmed(cloth, 0.6f));
  wrap({{4.7f, 8, 10.4f, 50.8f},
        {5.4f, 8.3f, 10.7f, 50.8f},
        {5.5f, 8.8f, 11.2f, 50.8f},
        {5, 9.2f, 11.6f, 50.8f},
        {4.2f, 9.2f, 11.6f, 50.8f},
        {3.5f, 8.8f, 11.2f, 50.8f}},
       Dimmed(cloth, 1.12f));
  wrap({{3.5f, 8.8f, 11.2f, 50.8f},
        {2.2f, 9.2f, 11.5f, 50.8f},
        {0, 9.7f, 11.8f, 50.8f},
        {-3, 9.9f, 11.7f, 50.8f},
        {-6.5f, 9.2f, 10.8f, 50.4f},
        {-9, 7.4f, 8.8f, 49.6f},
        {-10.6f, 4.6f, 5.6f, 48.6f},
        {-11.3f, 0, 0, 48}},
       cloth);
}

// It falls on the shoulders in folds, which lie still when the head turns.
Piece Hood(Color cloth) {
  return Together({OnHead([=](Part& part) { Cowl(part, cloth); }), OnTrunk([=](Part& part) {
                     Comb(part,
                          {Milli(0, 37.8f, -0.6f, 8.8f, 6.8f), Milli(0, 38.4f, -0.8f, 9.2f, 7.1f),
                           Milli(0, 40.8f, -1.4f, 8.8f, 6.9f), Milli(0, 43.4f, -2, 7.4f, 6)},
                          cloth, 13, 0.09f);
                   })});
}

Piece Veil(Color cloth) {
  return Together({OnHead([](Part& part) {
                     Carve(part,
                           {Milli(0, 54.6f, -0.2f, 7.9f, 7.7f), Milli(0, 56.2f, -0.3f, 7.9f, 7.8f),
                            Milli(0, 59.6f, -0.4f, 4.6f, 5)},
                           snow, 10);
                     // At 0.84 the white cowl lies inside the one that Hood makes at full size, so
                     // it shows as a border around the face.
                     Cowl(part, snow, 0.84f);
                   }),
                   Hood(cloth)});
}

// ---- on the body

// From the waist it bends with the hips down to the ground.
static Part::Hold HoldOfGown(const Fighter& f, const Vec3& place) {
  // The hips have their full share from 0.020 up and none from 0.004 down; a place at height 0.012
  // is held half by them. So the skirt swings at the waist while its hem stays on the ground.
  return {{}, f.hips, Clamp01((place.y - 0.004f) / 0.016f)};
}

// Gives the gown's cut at a height, and is shared by the skirt, its hem and whatever hangs before
// it, so that these fit each other. The room is added alike to width and depth, and a negative one
// goes inside the cloth.
static Joint GownAt(float height, float room = 0) {
  const std::pair<float, float> widths[] = {{0, 12},    {6, 11.4f},    {12, 10.6f},  {17, 9.5f},
                                            {20.4f, 8}, {22.6f, 6.6f}, {23.6f, 5.2f}};
  // It starts at 1 and stops at the last entry, so there is an entry below and the index stays
  // within the table. Height 14.5 falls between 12 and 17, halfway from 10.6 to 9.5, which gives a
  // width of 10.05 and a depth of about 8.84.
  size_t i = 1;
  while (i + 1 < std::size(widths) && widths[i].first < height) ++i;
  const auto& [low, lowWide] = widths[i - 1];
  const auto& [high, highWide] = widths[i];
  const float wide = Lerp(lowWide, highWide, (height - low) / (high - low));
  return Milli(0, height, -0.4f, wide + room, wide * 0.88f + room);
}

// What hangs before a gown, as wide as so many degrees.
static void HangBefore(Fighter& f, float low, float wide, Color cloth) {
  // The width is split evenly about the front, so 92 degrees cover -46 to 46. The cloth stops at
  // 23.4, just short of the gown's top at 23.6.
  Lay(
      f.wood, [](float height) { return GownAt(height); }, {low, 23.4f}, {-wide / 2, wide / 2}, 0.7f, cloth,
      Folds(24, 12));
  f.wood.Follow([&f](Vec3 place) { return HoldOfGown(f, place); });
}

Piece GownApron(Color cloth) {
  return [=](Fighter& f) {
    HangBefore(f, 6, 92, cloth);
    Bib(cloth)(f);
  };
}

Piece Gown(Color cloth, Color hem) {
  return [=](Fighter& f) {
    Comb(f.wood,
         {GownAt(0.6f), GownAt(6), GownAt(12), GownAt(17), GownAt(20.4f), GownAt(22.6f), GownAt(23.6f)},
         cloth, 13, 0.09f);
    // The hem starts and ends 0.6 inside the gown's cut and stands 0.4 outside it between, so its
    // edges are hidden. It covers the lower end of the cloth at 0.6. Both are combed with the same
    // 13 and 0.09; change these together, or the folds of the hem and the cloth part.
    Comb(f.wood, {GownAt(0, -0.6f), GownAt(0.2f, 0.4f), GownAt(1.9f, 0.4f), GownAt(2.2f, -0.6f)}, hem, 13,
         0.09f);
    f.wood.Follow([&f](Vec3 place) { return HoldOfGown(f, place); });
  };
}

Piece Bodice(Color cloth, Color trim) {
  return OnTrunk([=](Part& part) {
    auto cutAt = [](float height) { return Around(height); };
    Lay(part, cutAt, {24, 40}, {-11, 11}, 0.46f, Dimmed(cloth, 0.86f));
    // Its frill stands up around the neck.
    Comb(part,
         {Around(40.2f, 0.3f), Around(40.6f, 1), Around(41.6f, 1.4f), Around(42.4f, 1.3f),
          Around(42.5f, 0.6f)},
         linen, 18, 0.1f);
    for (float s : Sides)
      for (float around : {11.0f, 38.0f, 140.0f}) {
        // The foremost seam on each side runs along the edge of the front panel, which ends at 11
        // degrees. It is raised by 0.8 to stand above the panel's 0.46, while the other seams lie
        // almost flush.
        const bool isPiping = around < 20;
        std::vector<Joint> seam;
        // Seams lean outward as they rise, by 0.4 degrees for each unit of height: the first goes
        // from 11 degrees at the waist to about 17 at the top.
        for (float height = 24; height < 39.5f; height += 1.1f)
          seam.push_back(
              {OnCut(Around(height, isPiping ? 0.8f : 0.13f), s * (around + 0.4f * (height - 24))), 0.0003f});
        Carve(part, seam, isPiping ? trim : Dimmed(cloth, 0.76f), 4);
      }
    for (float y : {26.4f, 29.4f, 32.4f, 35.4f, 38.4f})
      Knob(part, OnCut(Around(y, 0.7f), 0), Milli(0.55f, 0.55f, 0.25f), trim, 5);
  });
}

Piece Buttons(Color metal, float spread) {
  return OnTrunk([=](Part& part) {
    // The lowest button sits at 47 degrees whatever the spread, which is in degrees for each unit
    // of height. A spread of 2 puts the top one, 6 higher, at 59.
    for (float s : Sides)
      for (float y : {30.2f, 33.2f, 36.2f})
        Knob(part, OnCut(Around(y, 0.9f), s * (47 + (y - 30.2f) * spread)), Milli(0.8f, 0.8f, 0.7f), metal,
             5);
  });
}

// The slope of the shawl's lower part, on a straight line between its cuts at 32.6 and 36. Height
// 34 is about 0.41 of the way. Patches are laid on the same slope, so a change here moves them as
// well.
static Joint ShawlAt(float height) {
  const Joint low = Milli(0, 32.6f, 0.3f, 15.1f, 8.5f), high = Milli(0, 36, 0.2f, 14.9f, 8.5f);
  const float share = (height - 32.6f) / 3.4f;
  return {Lerp(low.place, high.place, share), Lerp(low.wide, high.wide, share),
          Lerp(low.deep, high.deep, share)};
}

// Wrapped over shoulders and sleeves, folded at its edges, and pinned together in front. Hands rest below it.
Piece Shawl(Color cloth) {
  return OnTrunk([=](Part& part) {
    Comb(part,
         {ShawlAt(33), Milli(0, 35.8f, 0.2f, 14.9f, 8.6f), Milli(0, 39.4f, 0, 12.6f, 7.8f),
          Milli(0, 42.8f, -0.2f, 5.2f, 5)},
         cloth, 12, 0.04f);
    // The folded edge begins and ends close to the cloth and stands out between, so that it looks
    // like a thick roll.
    Comb(part,
         {Milli(0, 32.4f, 0.3f, 15.2f, 8.6f), Milli(0, 32.8f, 0.3f, 15.6f, 9), Milli(0, 34, 0.3f, 15.5f, 9),
          Milli(0, 34.4f, 0.3f, 15.1f, 8.6f)},
         Dimmed(cloth, 0.86f), 12, 0.04f);
    for (float s : Sides)
      Carve(part,
            {Milli(s * 0.3f, 35, 8.9f, 0.9f, 0.6f), Milli(s * 2.4f, 37, 8.5f, 1.3f, 0.7f),
             Milli(s * 4.4f, 40, 7.1f, 1.4f, 0.8f), Milli(s * 4.8f, 42.4f, 3.4f, 1, 1)},
            Dimmed(cloth, 0.78f), 6);
    Knob(part, Milli(0, 35.2f, 10.1f), Milli(1.1f, 1.1f, 0.6f), gold, 8);
  });
}

Piece Scarf(Color cloth) {
  return OnTrunk([=](Part& part) {
    // It goes around the neck twice, and one end falls on the breast in folds.
    for (const auto& [y, askew] : {Vec2{39.8f, 0.5f}, Vec2{42.2f, -0.4f}}) {
      // Seventeen joints in steps of 22.5 degrees bring the last one onto the first, which closes
      // the ring. The sine lifts one side and lowers the other, and the two turns tilt opposite
      // ways because their signs differ.
      std::vector<Joint> turn;
      for (int i = 0; i <= 16; ++i) {
        const float around = static_cast<float>(i) * 22.5f;
        turn.push_back(
            {OnCut(Milli(0, y + askew * std::sin(around * DegToRad), 0.2f, 5.4f, 4.8f), around), 0.0016f});
      }
      Carve(part, turn, cloth, 8);
    }
    Comb(part,
         {Milli(-3.9f, 27.6f, 6.4f, 2.2f, 0.5f), Milli(-3.8f, 29, 6.8f, 2.3f, 0.8f),
          Milli(-3.4f, 33.6f, 7.2f, 1.9f, 1), Milli(-2.8f, 37.4f, 7, 1.5f, 1.2f),
          Milli(-2.2f, 40.4f, 5.8f, 1.4f, 1.2f)},
         Dimmed(cloth, 0.95f), 8, 0.3f);
    // The tassels are too thin to matter from afar, so only a close figure gets them.
    if (part.isSeenClose)
      for (float x : {-5.5f, -4.7f, -3.9f, -3.1f, -2.3f})
        Carve(part, {Milli(x, 26.2f, 6.5f, 0.25f, 0.25f), Milli(x, 28, 6.6f, 0.4f, 0.4f)},
              Dimmed(cloth, 0.8f), 5);
  });
}

Piece LifeVest(Color belts) {
  return OnTrunk([=](Part& part) {
    constexpr int bars = 18;
    for (int i = 0; i < bars; ++i) {
      // A bar keeps one angle over its whole height, so it stands upright against the chest. With
      // 18 bars they are 20 degrees apart, and their ends are thinner to look rounded.
      auto at = [&](float y, float thick) {
        return Joint{OnCut(Around(y, 2.2f), Share(i, bars) * 360), thick * 0.001f};
      };
      Carve(part, {at(25.3f, 1.7f), at(25.6f, 2), at(31, 2.05f), at(36.9f, 2), at(37.2f, 1.7f)},
            i % 2 ? cork : Dimmed(cork, 0.9f));
    }
    for (float s : Sides)
      Lay(
          part, [](float height) { return Around(height); }, {35, 41.6f}, {s * 34 - 7, s * 34 + 7}, 1.6f,
          belts);
    // The bars are centered 2.2 out and up to 2.05 thick, so they reach 4.25. The belts at 4.4
    // just clear them; thicker bars need wider belts.
    for (float y : {27.4f, 32.6f}) Carve(part, {Around(y, 4.4f), Around(y + 1.4f, 4.4f)}, belts, 10);
  });
}

Piece Brooch() {
  return OnTrunk([](Part& part) {
    Knob(part, Milli(0, 37, 6.2f), Milli(2.3f, 2.3f, 1.9f), gold, 8);
    Carve(part,
          {Milli(0, 35.4f, 7.8f, 0.4f, 0.3f), Milli(0, 36.2f, 8, 1.1f, 0.5f), Milli(0, 37.4f, 8, 0.9f, 0.5f),
           Milli(0, 39.2f, 7.6f, 0.1f, 0.2f)},
          ember);
  });
}

Piece Chain() {
  return OnTrunk([](Part& part) {
    // The square makes the chain sag: the middle bead hangs at 33.8 and the outermost, at 52
    // degrees to either side, at 40.52. The links below stop one short, since each joins a bead to
    // the next.
    auto at = [](int i) {
      return OnCut(Around(33.8f + static_cast<float>(i * i) * 0.42f, 0.7f), static_cast<float>(i) * 13);
    };
    for (int i = -4; i <= 4; ++i) Knob(part, at(i), Milli(1, 1, 0.8f), gold, 6);
    for (int i = -4; i < 4; ++i) part.Pole(at(i), at(i + 1), 0.0004f, 0.0004f, 6, Dimmed(gold, 0.75f));
    Knob(part, OnCut(Around(32, 1), 0), Milli(1.9f, 1.9f, 0.8f), gold, 8);
  });
}

Piece Pearls() {
  return OnTrunk([](Part& part) {
    for (int i = -3; i <= 3; ++i)
      Knob(part,
           OnCut(Milli(0, 39.4f + static_cast<float>(i * i) * 0.2f, 0, 5.6f, 5.2f),
                 static_cast<float>(i) * 19),
           Milli(0.9f, 0.9f, 0.9f), snow, 6);
  });
}

Piece Tabard(Color cloth) {
  return [=](Fighter& f) {
    // The order matters here. The body is flattened before cloth is laid on it, and the breast
    // with its emblem is given to the trunk before HangBefore adds the skirt, which has a hold of
    // its own. The breast goes down to 22.4 and the skirt up to 23.4, so they overlap when the
    // waist bends.
    Flatten(f, 41);
    Lay(
        f.wood, [](float height) { return Around(height); }, {22.4f, 41}, {-32, 32}, 1.25f, cloth);
    Carve(f.wood,
          {Milli(0, 34.8f, 7, 2, 0.8f), Milli(0, 36.2f, 6.9f, 1.6f, 0.8f), Milli(0, 38.6f, 6.2f, 0.7f, 0.6f)},
          gold, 8);
    Knob(f.wood, Milli(0, 34, 7.2f), Milli(0.8f, 0.8f, 0.8f), gold, 5);
    f.FollowTrunk();
    HangBefore(f, 3, 56, cloth);
  };
}

Piece Patches() {
  return OnTrunk([](Part& part) {
    const Color patches[] = {
        {0.24f, 0.38f, 0.58f}, {0.84f, 0.66f, 0.34f}, {0.66f, 0.26f, 0.20f}, {0.34f, 0.50f, 0.30f}};
    const float around[] = {-58, -28, 32, 62};
    for (size_t i = 0; i < std::size(patches); ++i) {
      // Neighboring patches are set 0.8 higher and lower by turns, so they don't look like a row.
      // Each is 3 high and 20 degrees wide.
      const float low = i % 2 ? 34 : 34.8f;
      Lay(part, ShawlAt, {low, low + 3}, {around[i] - 10, around[i] + 10}, 0.35f, patches[i]);
    }
  });
}

Piece Whistle() {
  return OnTrunk([](Part& part) {
    for (float s : Sides)
      Carve(part,
            {Milli(s * 4, 41, 5, 0.4f, 0.4f), Milli(s * 2.4f, 37, 6.6f, 0.4f, 0.4f),
             Milli(0, 33, 7, 0.4f, 0.4f)},
            darkLeather, 4);
    part.Pole(Milli(-1.6f, 32.4f, 7.3f), Milli(2.4f, 32.4f, 7.3f), 0.0008f, 0.0008f, 6, steel);
    Knob(part, Milli(2.2f, 31.6f, 7.3f), Milli(1.2f, 1.3f, 1), steel, 6);
  });
}

// ---- in the left hand. It is raised, and then what points ahead here points up.

static Piece InLeftHand(const std::function<void(Part&)>& carve) {
  return [=](Fighter& f) {
    Part thing;
    // A new part is marked as close before carving, so shapes that choose their detail by it get
    // the fine one.
    thing.isSeenClose = true;
    carve(thing);
    f.wood.Join(thing, {Milli(-10.2f, 19, 0.5f), {}});
    f.wood.Follow(f.Left().hand);
  };
}

Piece Letter() {
  return InLeftHand([](Part& part) {
    // It has been folded in the middle, and its flap hangs open with the seal.
    auto edge = [](float up, float back) {
      return Outline{Milli(-3.7f, back, up), Milli(4.9f, back, up), Milli(4.9f, back + 0.4f, up),
                     Milli(-3.7f, back + 0.4f, up)};
    };
    // The three edges are 5.6 apart, and the middle one lies nearer the viewer than both ends,
    // which makes the crease.
    part.Loft({edge(5.7f, 1.2f), edge(11.3f, 0.7f), edge(16.9f, 1.9f)}, snow);
    // The flap hangs from the top edge, 0.1 before the sheet, and its tip is 0.2 before the
    // crease. That keeps it from sinking into the paper, and the seal sits over its tip.
    part.Face({Milli(-3.7f, 1.8f, 16.9f), Milli(4.9f, 1.8f, 16.9f), Milli(0.6f, 0.5f, 11.3f)}, -Up,
              Dimmed(snow, 0.86f));
    part.Pole(Milli(0.6f, 0.8f, 11.8f), Milli(0.6f, 0, 11.8f), 0.0014f, 0.0014f, 16, wax);
  });
}

Piece Ruler() {
  return InLeftHand([](Part& part) {
    part.Box(Milli(0, -0.6f, 7), Milli(2.8f, 0.7f, 27), straw);
    for (int i = 0; i < 7; ++i)
      part.Box(Milli(0.8f, -1, static_cast<float>(i) * 2.4f + 4.4f), Milli(1.2f, 0.2f, 0.5f), darkLeather);
  });
}

Piece Ladle() {
  return InLeftHand([](Part& part) {
    part.Pole(Milli(0, 0, -6), Milli(0, 0, 14), 0.0008f, 0.0008f, 6, steel);
    Carve(part,
          {Milli(0, 2, 16.4f, 0.8f, 0.8f), Milli(0, 1.2f, 16.4f, 2.4f, 2.4f),
           Milli(0, -0.2f, 16.4f, 3.3f, 3.3f), Milli(0, -1.4f, 16.4f, 3.5f, 3.5f)},
          steel, 10);
    // The dark disc reaches past the bowl's mouth at -1.4 and is narrower, 3 against 3.5, so a rim
    // of steel is left around what looks like a hollow.
    Carve(part, {Milli(0, -1.3f, 16.4f, 3, 3), Milli(0, -1.9f, 16.4f, 2.9f, 2.9f)}, Dimmed(steel, 0.55f), 10);
  });
}

// It hangs from a handle that the fist closes around.
Piece Lantern() {
  return InLeftHand([](Part& part) {
    part.Pole(Milli(0, 0, 4.6f), Milli(0, 0, -5), 0.0007f, 0.0007f, 8, iron);
    Knob(part, Milli(0, 0, 4.8f), Milli(1.2f, 1.2f, 1), iron);
    part.Pole(Milli(0, 0, -4.4f), Milli(0, 0, -7), 0.0008f, 0.0036f, 6, iron);
    part.Pole(Milli(0, 0, -7), Milli(0, 0, -13.6f), 0.003f, 0.0026f, 6, ember);
    // Six bars, 60 degrees apart, follow the narrowing glass at 0.0001 outside it. They point
    // toward -z, as the whole lamp does, and so hang below the fist once the hand is raised.
    for (int i = 0; i < 6; ++i) {
      const Vec3 out{std::sin(static_cast<float>(i) * Pi / 3), std::cos(static_cast<float>(i) * Pi / 3), 0};
      part.Pole(out * 0.0031f - Forward * 0.007f, out * 0.0027f - Forward * 0.0136f, 0.0003f, 0.0003f, 4,
                iron);
    }
    part.Pole(Milli(0, 0, -13.6f), Milli(0, 0, -15), 0.0036f, 0.0036f, 6, iron);
  });
}

Piece Coin() {
  return InLeftHand([](Part& part) {
    const Vec3 middle = Milli(0.8f, 1.2f, 10);
    auto disc = [&](float thick, float radius, Color color) {
      part.Pole(middle + Up * (thick / 2), middle - Up * (thick / 2), radius, radius, 40, color);
    };
    // The inner disc is thicker by 0.0001, so it stands 0.00005 above the rim on both sides. With
    // equal thickness the two faces would lie in one plane and flicker.
    disc(0.001f, 0.0036f, gold);
    // Within its rim each side shows a sun.
    disc(0.0011f, 0.003f, Dimmed(gold, 0.7f));
    Knob(part, middle, Milli(1.2f, 0.8f, 1.2f), gold, 12);
    // The rays lie in the coin's middle plane, and their radius of at least 0.0006 is more than
    // half its thickness, 0.00055. So one set of twelve breaks through both faces. They end at
    // 0.0026, within the dark field's 0.003.
    for (int i = 0; i < 12; ++i) {
      const Vec3 way = Quat::Yaw(30 * static_cast<float>(i)) * Forward;
      part.Pole(middle + way * 0.001f, middle + way * 0.0026f, 0.00075f, 0.0006f, 8, gold);
    }
  });
}

Piece Chart() {
  return InLeftHand([](Part& part) {
    // Its inner turns look out at both ends.
    auto at = [](float up, float radius) { return Milli(0.28f - 0.112f * up, 0, up, radius, radius); };
    auto turn = [&](float low, float high, float radius, Color color) {
      Carve(
          part,
          {at(low, radius - 0.2f), at(low + 0.1f, radius), at(high - 0.1f, radius), at(high, radius - 0.2f)},
          color);
    };
    // Each inner turn is thinner but longer than the one around it, so it shows as a darker step
    // at both ends. The wax band is 0.2 wider than the outermost turn, or it would vanish inside
    // the paper.
    turn(-6.4f, 16.4f, 1.9f, snow);
    turn(-7, 17, 1.3f, Dimmed(snow, 0.85f));
    turn(-7.4f, 17.4f, 0.7f, Dimmed(snow, 0.7f));
    turn(6, 7.6f, 2.1f, wax);
  });
}

}  // namespace Wardrobe
