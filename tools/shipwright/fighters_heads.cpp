// Hair and hats of those who fight on foot. A head is 17 high and 14 wide, its middle 51 above the ground.

#include "tools/shipwright/fighters.h"

namespace Wardrobe {

using Hide::Sides;

static const Color black{0.10f, 0.08f, 0.09f};

// The piece runs after OnHead has returned, so carve is kept by copy; a reference would be left
// hanging. Carving goes straight into the fighter's own wood, and Follow comes after it.
Piece OnHead(const std::function<void(Part&)>& carve) {
  return [=](Fighter& f) {
    carve(f.wood);
    f.wood.Follow(f.head);
  };
}

// Like OnHead, but the carving goes into a blank part first, because a hat must be tilted as a
// whole before it is joined to the wood. Hats can so be shaped as if they sat upright.
Piece Worn(const std::function<void(Part&)>& carve) {
  return [=](Fighter& f) {
    Part hat = f.Blank();
    carve(hat);
    // The hat turns about this point. Moving it by crown - back * crown after the turn brings the
    // point back to where it was, so a hat tilts on the head without sliding off it.
    const Vec3 crown = Milli(0, 54, -2);
    // A rake of 0 still leans the hat back by about 12 degrees, as the arc tangent of 0.21 gives.
    // The rake is in degrees and tips it sideways, toward +x when it is positive.
    const Quat back = Quat::FromTo(Up, Vec3{std::sin(f.traits.rake * DegToRad), 1, -0.21f}.Normalized());
    f.wood.Join(hat, {crown - back * crown, back});
    f.wood.Follow(f.head);
  };
}

// ---- hair

// It ends above the brow and along the temples, where it goes under the skin at once.
static void EndAtBrow(Part::Knot& corner) {
  Vec3& place = corner.corner.position;
  // The angle is 0 at the face and 180 behind, the same on both sides. The hairline is at 56.8 in
  // front and at 47.8 at 70 degrees. At 90 it is already near 25, below all hair, so the sides and
  // the back are not cut.
  const float aside = std::atan2(std::fabs(place.x), place.z) * RadToDeg,
              end = 56.8f - 9 * std::pow(aside / 70, 5.0f);
  // Heights are compared in thousandths, hence the 1000. A knot above the line stays; one that is
  // 0.7 or more below it moves 1.6 inward, level with the ground, and those between move in part.
  place -= Vec3{place.x, 0, place.z}.Normalized() * (0.0016f * SmoothStep(0, 0.7f, end - place.y * 1000));
}

Piece Hair(Color color) {
  return OnHead([=](Part& part) {
    // The cuts go from the neck up to the top of the head. They run all the way around, the face
    // too, and it is EndAtBrow that takes the hair off the face.
    Comb(part,
         {Milli(0, 42.6f, -3, 1.6f, 1.6f), Milli(0, 44.6f, -3.5f, 3.9f, 3.1f),
          Milli(0, 46.8f, -2.9f, 6.1f, 5), Milli(0, 49.6f, -1.9f, 7.2f, 6), Milli(0, 54, -0.9f, 7.6f, 7.2f),
          Milli(0, 58, -0.3f, 6.5f, 6.8f), Milli(0, 60.4f, -0.6f, 3.4f, 3.6f)},
         color, 30, 0.035f, EndAtBrow);
    // Before the ears.
    for (float s : Sides)
      Comb(part,
           {Milli(s * 5.8f, 47.4f, 1.8f, 0.1f, 0.2f), Milli(s * 6.6f, 51, 1.6f, 0.8f, 1.8f),
            Milli(s * 5.9f, 54.2f, 2, 0.8f, 2)},
           color, 6);
  });
}

Piece Wig(Color color) {
  return [=](Fighter& f) {
    // Hair is a whole piece and is run here at once on the same fighter, its own Follow included.
    // The rolls are carved after that, and so Follow is called once more at the end.
    Hair(color)(f);
    // Two rolls lie over each ear.
    for (float s : Sides)
      for (float y : {47.4f, 50.6f})
        Carve(f.wood, {Milli(s * 7.2f, y, -3.4f, 1.3f, 1.4f), Milli(s * 7.4f, y, 2.2f, 1.4f, 1.5f)}, color,
              7);
    f.wood.Follow(f.head);
  };
}

Piece Mop(Color color) {
  return [=](Fighter& f) {
    Hair(color)(f);
    // Its tufts turn away from the crown, each as it likes, and leave the face free.
    const int tufts = f.wood.isSeenClose ? 44 : 16;
    // With fewer tufts each is 1.4 times as big, to cover the same head.
    const float full = f.wood.isSeenClose ? 0.001f : 0.0014f;
    for (int i = 0; i < tufts; ++i) {
      // Tufts start near the crown, at 0.96, and end a little below the middle, so 1 - up * up
      // stays above 0. The step of 2.4 radians is near the golden angle, which spreads them
      // without rows.
      const float up = 0.96f - 1.1f * Share(i, tufts), round = std::sqrt(1 - up * up),
                  around = static_cast<float>(i) * 2.4f, luck = std::sin(static_cast<float>(i) * 5.3f);
      // Both out and down have length 1 and stand square to each other: out leads away from the
      // head, down along it and away from the crown. The cross of the two leads sideways, and
      // luck, from -1 to 1, says which way and how far.
      const Vec3 out{std::sin(around) * round, up, std::cos(around) * round},
          down{std::sin(around) * up, -round, std::cos(around) * up}, aside = Cross(out, down) * luck;
      // Only low tufts in front are left out; those above 0.5 may hang over the brow.
      if (out.z > 0.3f && up < 0.5f) continue;
      // Roots lie on an egg 6.4 wide and 7.2 high around the middle of the head, under the surface
      // of the hair, so that no tuft shows its beginning.
      const Vec3 root = Milli(0, 52.6f, -0.6f) + Vec3{out.x * 0.0064f, out.y * 0.0072f, out.z * 0.0064f};
      // A tuft first rises, then runs down along the head, and its tip lifts away again: out goes
      // from 2.1 to 3.1 over the last joint. All steps are in units of full, so size and length
      // change together.
      Comb(f.wood,
           {{root, 1.3f * full},
            {root + (out * 1.4f + down * 1.4f + aside * 0.6f) * full, 1.6f * full},
            {root + (out * 1.9f + down * 3.4f + aside * 1.8f) * full, 1.5f * full},
            {root + (out * 2.1f + down * 5.2f + aside * 1.4f) * full, 1.1f * full},
            {root + (out * 3.1f + down * 6.2f + aside * 0.4f) * full, 0.3f * full}},
           Dimmed(color, 0.96f + 0.08f * luck), 6, 0.1f);
    }
    f.wood.Follow(f.head);
  };
}

Piece Locks(Color color) {
  return OnHead([=](Part& part) {
    // From before one ear around the neck to the other one, each in waves and with a light of its own.
    // Behind, they lie closer, so that a plait has room on them.
    const int locks = part.isOneOfMany ? 13 : 19, steps = part.isOneOfMany ? 7 : 11;
    const float full = part.isOneOfMany ? 1.8f : 1.5f;
    for (int i = 0; i < locks; ++i) {
      // Share over locks - 1 puts the first lock at 64 degrees and the last at 296, which is 64 on
      // the other side, so 128 degrees are left free for the face. Here behind is 0 at both of
      // these and 1 at the nape.
      const float aside = Share(i, locks - 1), turn = (64 + 232 * aside) * DegToRad,
                  luck = std::sin(static_cast<float>(i) * 2.4f),
                  behind = 0.5f - 0.5f * std::cos(2 * Pi * aside), tip = 37.2f + 1.3f * luck;
      std::vector<Joint> lock;
      for (int step = steps; step >= 0; --step) {
        // The wave is multiplied by down, so that roots stand still and tips swing most. A lock
        // starts at 5, inside the hair, and is out at 7.2 after the first 0.28 of its way. The
        // sine for its thickness runs from 0.1 to 0.995 of Pi and never falls below 0, which the
        // root needs.
        const float down = Share(step, steps), wave = 0.5f * std::sin(down * 7 + luck * 3) * down,
                    out = 5 + 2.2f * SmoothStep(0, 0.28f, down) - 1.1f * behind * down + 0.3f * luck * down -
                          0.9f * std::pow(down, 5.0f),
                    thick = full * std::sqrt(std::sin(Pi * (0.1f + 0.895f * down)));
        // The pair sin, cos leads away from the neck and cos, -sin around it, so out and wave stay
        // square to each other at any turn.
        lock.push_back(Milli(std::sin(turn) * out + std::cos(turn) * wave, Lerp(55.0f, tip, down),
                             std::cos(turn) * out - std::sin(turn) * wave - 0.7f, thick, thick));
      }
      Comb(part, lock, Dimmed(color, 0.96f + 0.06f * luck), 6, 0.11f);
    }
  });
}

Piece Plait(Color color, Color ribbon, float length) {
  return [=](Fighter& f) {
    // It lies on the back, and so leaves the neck.
    auto at = [](float along, float aside, float out, float thick) {
      // Larger values of along are lower. The plait leans back by 0.2 for each unit down to 9, and
      // from there hangs straight.
      return Milli(aside, 46.4f - along, -7.4f - std::min(along, 9.0f) * 0.2f - out, thick, thick);
    };
    // Each of three strands runs to and fro, before one of the others and behind the next.
    const bool isClose = f.wood.isSeenClose;
    // The strands are built apart and joined to the wood as one.
    Part strands;
    for (float first : {0.0f, 1.0f, 2.0f}) {
      std::vector<Joint> strand;
      for (float along = -0.6f; along < length + 0.4f; along += isClose ? 0.7f : 1.5f) {
        // The strands are a third of a turn apart. Each gets 3 in 100 thinner per unit, so a
        // length near 33 would leave nothing of it.
        const float turn = along * 0.95f + first * 2 * Pi / 3, slim = 1 - along * 0.03f;
        // Going in and out twice for each time it goes to and fro, a strand draws a figure of
        // eight. This is what lets it pass over one and under the next; with the same turn for
        // both, the strands would only wind around each other.
        strand.push_back(
            at(along, 1.25f * slim * std::sin(turn), 0.6f * slim * std::sin(turn * 2), 1.15f * slim));
      }
      Carve(strands, strand, Dimmed(color, 0.92f + 0.12f * first), isClose ? 7 : 4);
    }
    f.wood.Join(strands);
    // The strands stop short of length + 0.4 and the tuft begins at length + 0.6. The ribbon
    // reaches from length - 0.6 to length + 1 and hides both ends.
    Carve(f.wood, {at(length + 1, 0, 0, 1.3f), at(length - 0.6f, 0, 0, 1.5f)}, ribbon, 6);
    Comb(f.wood,
         {at(length + 5, 0, 0.4f, 0.1f), at(length + 3.4f, 0, 0.2f, 1.1f), at(length + 2, 0, 0, 1.5f),
          at(length + 0.6f, 0, 0, 1)},
         color, 6, 0.2f);
    if (isClose)
      for (float s : Sides) {
        // The ribbon's loops and ends.
        Carve(f.wood,
              {at(length, 0, 1.4f, 0.3f), at(length - 0.9f, s * 1.7f, 1.7f, 0.9f),
               at(length - 0.6f, s * 3, 1.5f, 0.5f)},
              ribbon, 6);
        Carve(f.wood, {at(length, 0, 1.4f, 0.3f), at(length + 3, s * 1.6f, 1.6f, 0.6f)},
              Dimmed(ribbon, 0.85f), 5);
      }
    // Everything above follows the plait and not the head, unlike the other hair here.
    f.wood.Follow(f.plait);
  };
}

// Its tips are twirled up, or hang into a beard.
static void Twirl(Part& part, Color color, float hanging) {
  // At 0 for hanging a tip ends at 48.7, above its root at 47. At 1 it ends at 43.3 and nearer to
  // the middle. Both halves begin at the same joint under the nose, so there is no gap.
  for (float s : Sides)
    Comb(part,
         {Milli(0, 47, 7.7f, 0.8f, 0.8f), Milli(s * 1.4f, 46.8f, 7.9f, 1.3f, 1.1f),
          Milli(s * 3.2f, 46.5f - 0.3f * hanging, 7.7f, 1.2f, 1),
          Milli(s * (4.8f - 0.3f * hanging), 47.2f - 2 * hanging, 7, 0.7f + 0.2f * hanging, 0.6f),
          Milli(s * (5.9f - 0.9f * hanging), 48.7f - 5.4f * hanging, 6.2f, 0.1f, 0.1f)},
         color, 9, 0.12f);
}

Piece Moustache(Color color) {
  return OnHead([=](Part& part) { Twirl(part, color, 0); });
}

Piece Beard(Color color, float length) {
  return OnHead([=](Part& part) {
    // The cuts must rise from the tip to the ears, as the search below relies on it. Only the
    // lower three change with length: at 4 the tip is at 36.
    const std::vector<Joint> cuts{Milli(0, 40.2f - length * 1.05f, 6.2f, 0.2f, 0.2f),
                                  Milli(0, 41.6f - length * 0.9f, 5.6f, 1.9f, 1.3f),
                                  Milli(0, 42.2f - length * 0.5f, 4.6f, 4, 2.7f),
                                  Milli(0, 44.4f, 3, 6, 5.3f),
                                  Milli(0, 46.6f, 2.2f, 7.1f, 4.8f),
                                  Milli(0, 49, 0.5f, 7.25f, 2.6f),
                                  Milli(0, 51.6f, 0.4f, 6.8f, 1.4f)};
    // Seen close, this is the dark ground between the locks. From afar no locks follow, and it has
    // to show the full color.
    Comb(part, cuts, Dimmed(color, part.isSeenClose ? 0.86f : 1), 24, 0.05f);
    // A beard up to 2 long leaves the moustache twirled up, one of 4 or more pulls it down fully,
    // and 3 is halfway. It comes before the return, so that it is there from afar too.
    Twirl(part, color, Clamp01((length - 2) / 2));
    if (!part.isSeenClose) return;
    // Locks lie on it in two layers, each in waves of its own from cheeks and chin to a tip that curls away.
    auto at = [&](float height, float degrees, float aside, float out, float thick) {
      // This finds the two cuts around a height. It stops at the uppermost pair, and the share is
      // clamped, so a height beyond either end lands on the last cut there.
      size_t i = 1;
      while (i + 1 < cuts.size() && cuts[i].place.y < height * 0.001f) ++i;
      const Joint &low = cuts[i - 1], &high = cuts[i];
      const float share = Clamp01((height * 0.001f - low.place.y) / (high.place.y - low.place.y));
      const Vec3 place = OnCut({Lerp(low.place, high.place, share), Lerp(low.wide, high.wide, share),
                                Lerp(low.deep, high.deep, share)},
                               degrees);
      const float turn = degrees * DegToRad;
      // The place on the beard is moved sideways along its surface by aside and away from it by
      // out. At 0 degrees, in front, these are simply x and z.
      return Joint{place + Milli(aside * std::cos(turn) + out * std::sin(turn), 0,
                                 out * std::cos(turn) - aside * std::sin(turn)),
                   thick * 0.001f};
    };
    const float full = 1.25f + 0.03f * length, wave = 0.45f + 0.05f * length;
    // The under layer has 11 locks, from -5 to 5, and the upper one 9. The upper ones end 0.34 of
    // the way nearer to their roots and lie 0.17 further out, so the tips beneath show.
    for (const auto& [locks, shorter] : {std::pair{6, 0.0f}, std::pair{5, 0.34f}})
      for (int i = 1 - locks; i < locks; ++i) {
        // Here aside is 0 at the chin and 5/6 for the last lock of the long layer, which stands at
        // 75 degrees. Roots climb toward the cheeks, from 44.4 to about 48, while tips are drawn
        // toward 43.4, so the beard comes to a point in the middle.
        const float aside = Share(std::abs(i), locks),
                    luck = 0.5f + 0.5f * std::sin(static_cast<float>(i) * 2.4f + shorter * 9),
                    root = 44.4f + 5.4f * aside * aside, end = 40.6f - length * 1.05f - 0.8f * luck,
                    tip = Lerp(Lerp(end, root, shorter), 43.4f, std::pow(aside, 1.5f));
        std::vector<Joint> lock;
        constexpr int steps = 9;
        for (int step = 0; step <= steps; ++step) {
          const float down = Share(step, steps), curl = down * down;
          // Waves and curl grow with the square of the way down, so a lock lies flat at its root
          // and lifts by 0.5 at its tip. The sine under the root stays above 0, as it ends at
          // 0.995 of Pi.
          lock.push_back(at(Lerp(root, tip, down), static_cast<float>(i) * 90 / static_cast<float>(locks),
                            wave * std::sin(down * (4 + length * 0.25f) + luck * 6) * (0.4f + curl),
                            0.5f * shorter + 0.5f * curl,
                            full * (1 - 0.45f * aside) * std::sqrt(std::sin(Pi * (0.04f + 0.955f * down)))));
        }
        Comb(part, lock, Dimmed(color, 0.92f + 0.12f * luck), 7, 0.09f);
      }
  });
}

Piece Eyepatch() {
  return OnHead([](Part& part) {
    Carve(part,
          {Milli(2.8f, 49.2f, 6.9f, 1.4f, 1), Milli(2.8f, 51.4f, 7.1f, 2.4f, 1),
           Milli(2.8f, 53, 6.8f, 2.1f, 0.9f)},
          black, 6);
    Outline low, high;
    // The band slants: it dips on the side of the patch, by up to 1.5 at these corners, and rises
    // as much on the other. Each corner gives one point to either outline, 0.8 apart.
    for (int i = 0; i < 10; ++i) {
      Vec3 place = OnCut(Milli(0, 53, 0, 7.2f, 7.1f), static_cast<float>(i) * 36) +
                   Up * (std::sin(static_cast<float>(i) * 36 * DegToRad) * -0.0016f);
      low.push_back(place - Up * 0.0004f);
      high.push_back(place + Up * 0.0004f);
    }
    Wrap(part, {low, high}, black);
  });
}

Piece Earring() {
  return OnHead([](Part& part) { Knob(part, Milli(-7.1f, 47.4f, -0.4f), Milli(0.8f, 1.1f, 0.8f), gold, 5); });
}

// ---- hats

Piece Cap(Color wool, Color edge) {
  return Worn([=](Part& part) {
    Carve(part,
          {Milli(0, 55, -0.4f, 7.6f, 7.6f), Milli(0, 57.2f, -0.2f, 7.5f, 7.7f),
           Milli(0, 59.4f, -0.3f, 6.7f, 7), Milli(0, 61.2f, -0.6f, 5.1f, 5.4f),
           Milli(0, 62.3f, -0.9f, 3.2f, 3.4f), Milli(0, 62.8f, -1, 1.2f, 1.3f)},
          wool, 10);
    // The edge is wider than the wool, 8 against 7.6, and so lies around it without sharing a
    // surface.
    Carve(part,
          {Milli(0, 53.6f, -0.4f, 7.5f, 7.5f), Milli(0, 54.6f, -0.4f, 8, 8), Milli(0, 56.2f, -0.5f, 8, 8),
           Milli(0, 57, -0.5f, 7.2f, 7.2f)},
          edge, 10);
    Knob(part, Milli(0, 63.4f, -1.6f), Milli(1.9f, 1.9f, 1.9f), edge);
  });
}

// A knot with two ends, behind the head.
static void Knot(Part& part, Color cloth) {
  Knob(part, Milli(2, 53.4f, -8.4f), Milli(1.7f, 1.5f, 1.4f), cloth);
  // The side also enters the heights, so the two ends do not match: one goes down to 44.4, the
  // other to 46.4.
  for (float s : Sides)
    Carve(part,
          {Milli(2, 53.4f, -8.6f, 0.6f, 0.5f), Milli(2 + s * 1.1f, 51.6f, -10.3f, 1.1f, 0.5f),
           Milli(2 + s * 1.7f, 49.2f, -10.3f, 1.4f, 0.4f),
           Milli(2 + s * 1.8f, 47.2f - s * 0.6f, -10.6f, 1.2f, 0.4f),
           Milli(2 + s * 2.4f, 45.4f - s, -10.1f, 1.5f, 0.3f)},
          cloth, 5);
}

Piece Headband(Color cloth) {
  return Worn([=](Part& part) {
    Carve(part, {Milli(0, 54, -0.3f, 7.7f, 7.6f), Milli(0, 55, -0.3f, 8, 8), Milli(0, 57, -0.4f, 7.3f, 7.4f)},
          cloth, 10);
    Knot(part, Dimmed(cloth, 0.85f));
  });
}

// Drawn tight over the brow, and gathered in folds toward its knot.
Piece Kerchief(Color cloth) {
  return Worn([=](Part& part) {
    Comb(part,
         {Milli(0, 54, -0.4f, 7.8f, 7.9f), Milli(0, 56.2f, -0.5f, 8, 8.1f),
          Milli(0, 58.8f, -0.7f, 7.3f, 7.6f), Milli(0, 60.9f, -1, 5.4f, 5.8f),
          Milli(0, 62.1f, -1.3f, 2.9f, 3.2f), Milli(0, 62.4f, -1.4f, 0.6f, 0.7f)},
         cloth, 14, 0.03f);
    // A hem, a little wider than the cloth above it, covers the lower edge of that.
    Carve(part,
          {Milli(0, 53.2f, -0.4f, 7.7f, 7.8f), Milli(0, 53.8f, -0.4f, 8.1f, 8.2f),
           Milli(0, 55, -0.4f, 8.2f, 8.3f), Milli(0, 55.6f, -0.4f, 7.9f, 8)},
          Dimmed(cloth, 0.88f), 10);
    Knot(part, Dimmed(cloth, 0.82f));
  });
}

// A brim around the head, as far out and as high as it is told at each of its corners.
static void Brim(Part& part, const std::function<Vec2(float angle)>& edgeAt, Color color, const Color* lace) {
  // What edgeAt gives is how far out and how high, in full units and not in thousandths: 0.0104
  // there is 10.4 in Milli. The angle is 0 in front and grows toward +x.
  const int corners = part.isSeenClose ? 40 : 16;
  Outline inner, root, low, high, bend, top, outside;
  for (int i = 0; i < corners; ++i) {
    float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(corners);
    Vec3 out{std::sin(angle), 0, std::cos(angle)};
    Vec2 edge = edgeAt(angle);
    Vec3 rim = out * edge.x + Up * edge.y;
    // It turns up outside the crown, not through it.
    const Vec3 around = out * std::min(0.0083f, edge.x) + Up * 0.0552f;
    // Each corner adds one point to all seven outlines, so that equal indices belong together when
    // they are wrapped. The inner ones, at 6.6, are hidden within the crown.
    inner.push_back(out * 0.0066f + Up * 0.0552f);
    root.push_back(around);
    bend.push_back(around + Up * 0.0014f);
    low.push_back(rim);
    outside.push_back(rim + out * 0.0007f + Up * 0.0006f);
    high.push_back(rim + Up * 0.0014f);
    top.push_back(out * 0.0066f + Up * 0.0566f);
  }
  // The three wraps go out beneath, up around the edge and back in above. They meet in low and
  // high, so no gap opens, and being apart they let the edge have a color of its own. Without lace
  // it takes that of the brim.
  Wrap(part, {inner, root, low}, color);
  Wrap(part, {low, outside, high}, lace ? *lace : color);
  Wrap(part, {high, bend, top}, color);
}

// Its band lies around the hair, of which no lock comes through.
static void Crown(Part& part, float height, float wide, Color color) {
  // Only the upper two cuts depend on height and wide; the lower ones fit the head. A height of 6
  // ends at 61.4. Below 1.25 the fourth cut would sink beneath the third.
  Carve(part,
        {Milli(0, 53.7f, -0.7f, 8.1f, 8.5f), Milli(0, 55, -0.6f, 8, 8.2f), Milli(0, 56.4f, -0.4f, 7.7f, 7.8f),
         Milli(0, 55.4f + height * 0.8f, -0.4f, wide, wide),
         Milli(0, 55.4f + height, -0.4f, wide * 0.7f, wide * 0.7f)},
        color, 10);
}

Piece TarredHat(Color crown) {
  return Worn([=](Part& part) {
    // The rim is as high as the root of the brim, 55.2, so this brim is flat and round.
    auto edgeAt = [](float) { return Vec2{0.0104f, 0.0552f}; };
    Crown(part, 6.4f, 6.8f, crown);
    Brim(part, edgeAt, felt, nullptr);
    Carve(part, {Milli(0, 56, -0.3f, 8, 8.1f), Milli(0, 57.6f, -0.3f, 7.8f, 7.9f)}, felt, 10);
    // The ends of its ribbon.
    for (float s : {0.0f, 1.0f})
      Carve(part,
            {Milli(-3.4f - s, 57, -7.6f, 1, 0.4f), Milli(-4 - s * 2.4f, 53, -11, 1.3f, 0.4f),
             Milli(-4 - s * 3.2f, 48.6f - s, -11, 1.3f, 0.3f)},
            Dimmed(crown, 0.85f), 4);
  });
}

Piece WideHat(Color brim, Color crown) {
  return Worn([=](Part& part) {
    // Turned up on the left.
    auto edgeAt = [](float angle) {
      // Only the half where the sine is negative turns up; squared, it begins softly. It is
      // strongest near 247 degrees, toward -x and a little behind, where the rim goes in from 12.7
      // to 9.7 and up by 8.2.
      float turned = std::pow(std::fmax(0.0f, -std::sin(angle + 0.4f)), 2.0f);
      return Vec2{0.0127f - turned * 0.003f, 0.0548f + turned * 0.0082f + 0.0008f * std::cos(angle * 2)};
    };
    Crown(part, 7, 6.4f, crown);
    Brim(part, edgeAt, brim, nullptr);
    Carve(part, {Milli(0, 56.2f, -0.3f, 8, 8.1f), Milli(0, 57.8f, -0.3f, 7.7f, 7.8f)}, Dimmed(brim, 0.7f),
          10);
  });
}

Piece StrawHat(Color ribbon) {
  return Worn([=](Part& part) {
    const Color straw{0.93f, 0.77f, 0.42f};
    // It droops a little, and has lost a piece at the back.
    auto edgeAt = [](float angle) {
      // The eighth power keeps the gap narrow: 2 deep near 209 degrees, it is down to a third of
      // that 30 degrees further on. The sine lets the rim rise and fall three times by 0.9.
      return Vec2{0.0152f - 0.002f * std::pow(std::fmax(0.0f, -std::cos(angle - 0.5f)), 8.0f),
                  0.0546f + 0.0009f * std::sin(angle * 3)};
    };
    Crown(part, 6, 6.2f, straw);
    Brim(part, edgeAt, straw, nullptr);
    Carve(part, {Milli(0, 56.4f, -0.3f, 7.9f, 8), Milli(0, 58, -0.3f, 7.5f, 7.6f)}, ribbon, 10);
  });
}

Piece Tricorne(Color felt, Color lace) {
  // Here felt is the parameter and hides the color of the same name that TarredHat uses. The lace
  // is passed by address, and that is of the copy this piece holds, so it lives as long as the
  // call.
  return Worn([=](Part& part) {
    auto edgeAt = [](float angle) {
      // There are corners at 0, 120 and 240 degrees, one of them in front. At each the rim is 15
      // out and 56.4 high; halfway between, it is 8.6 out and stands up to 61.6.
      float corner = 0.5f + 0.5f * std::cos(angle * 3);
      return Vec2{0.0086f + 0.0064f * corner * corner, 0.0616f - 0.0052f * corner};
    };
    Crown(part, 6, 6.4f, felt);
    Brim(part, edgeAt, felt, &lace);
  });
}

Piece Bicorne(Color felt, Color lace, Color crown) {
  return Worn([=](Part& part) {
    // Two flaps that stand up, before and behind, with a corner over each shoulder.
    auto edgeAt = [](float angle) {
      // Without fabs the back would have a negative base for the power 0.7, which gives no number.
      // Over the shoulders the rim is 15.4 out and 57.2 high, before and behind 7.6 out and 65.8
      // high. There it is narrower than 8.3, so Brim draws its root in as well.
      float aside = std::fabs(std::sin(angle)), peak = std::fabs(std::cos(angle));
      return Vec2{0.0076f + 0.0078f * std::pow(aside, 3.0f), 0.0572f + 0.0086f * std::pow(peak, 0.7f)};
    };
    Crown(part, 6, 6.2f, crown);
    // Of that one sees only what is within the flaps.
    Carve(part,
          {Milli(0, 53.9f, -0.4f, 7.9f, 8), Milli(0, 56.6f, -0.4f, 7.9f, 8),
           Milli(0, 60.2f, -0.4f, 6.6f, 6.6f)},
          felt, 10);
    Brim(part, edgeAt, felt, &lace);
    // These sit at 9 and beyond, before the front flap, which is only 7.6 out.
    Knob(part, Milli(0, 61, 9), Milli(2, 2, 0.8f), crown, 8);
    Knob(part, Milli(0, 61, 9.6f), Milli(0.9f, 0.9f, 0.7f), gold, 6);
  });
}

Piece Helmet(Color metal, Color edge, Color crown) {
  return Worn([=](Part& part) {
    // The brim rises to a point before and behind.
    auto edgeAt = [](float angle) {
      // The third power of a negative cosine would pull the back down, hence fabs. The points are
      // 13.2 out and 59 high; at the sides the rim is at 53.8, below the root of the brim, and so
      // slopes down.
      float peak = std::pow(std::fabs(std::cos(angle)), 3.0f);
      return Vec2{0.0092f + 0.004f * peak, 0.0538f + 0.0052f * peak};
    };
    Crown(part, 7.4f, 6.6f, crown);
    Brim(part, edgeAt, metal, &edge);
    // A comb from the brow to the neck.
    Carve(part,
          {Milli(0, 58, -8, 0.8f, 0.8f), Milli(0, 63.6f, -5.4f, 1, 1.8f), Milli(0, 66, -0.4f, 1.1f, 2.6f),
           Milli(0, 63.6f, 4.6f, 1, 1.8f), Milli(0, 58.4f, 7, 0.8f, 0.8f)},
          metal, 6);
  });
}

void Plume(Part& part, const std::array<Vec3, 4>& bow, float width, Color color) {
  // A cubic Bezier curve: the plume starts at the first place and ends at the last, while the two
  // between only pull it toward them.
  auto at = [&](float t) {
    const float left = 1 - t;
    return bow[0] * (left * left * left) + bow[1] * (3 * left * left * t) + bow[2] * (3 * left * t * t) +
           bow[3] * (t * t * t);
  };
  // Its barbs lean to the tip, and their ends hang down. Each has its own light, and only a few have parted.
  constexpr int barbs = 60, corners = 12;
  constexpr float thick = 0.21f;
  std::vector<Outline> outlines;
  std::vector<Joint> shaft;
  for (int i = 0; i <= barbs; ++i) {
    // The plume is widest about 0.38 of the way along, and narrow but not closed at both ends.
    // What goes into the sine stays between 0 and Pi, so the power 0.6 has no negative base.
    const float t = Share(i, barbs), full = std::pow(std::sin(Pi * std::pow(0.03f + 0.96f * t, 0.75f)), 0.6f),
                wide = width * full * (1 - 0.02f * std::sin(static_cast<float>(i) * 2.4f));
    // The direction comes from two places close by; at the ends these lie just outside 0 to 1,
    // where the curve simply runs on. A bow must not run straight along Right, for then the cross
    // has no length and no up can be found.
    const Vec3 way = (at(t + 0.01f) - at(t - 0.01f)).Normalized(), up = Cross(Right, way).Normalized(),
               aside = Cross(way, up);
    Outline& outline = outlines.emplace_back();
    for (int corner = 0; corner < corners; ++corner) {
      // Here out is 0 on the shaft and 1 at the edges. The power of 150 leaves almost nothing
      // unless the sine is very near 1 or -1: 0.98 gives 0.05. So each side is notched in a few
      // places only, by up to 0.22 of its width, and the differing phases keep the two sides from
      // parting together.
      const float angle = 2 * Pi * Share(corner, corners), out = std::fabs(std::sin(angle)),
                  gap = std::sin(t * 9 + (angle < Pi ? 0.4f : 1.9f)),
                  parted = 1 - out * 0.22f * std::pow(std::fabs(gap), 150.0f);
      // The edges drop by 0.35 of the width and lean toward the tip by 0.7 of it. With the square
      // the drop begins gently, with the plain value the lean is even.
      outline.push_back(at(t) + aside * (std::sin(angle) * wide * parted) +
                        up * (std::cos(angle) * width * thick * parted - out * out * wide * 0.35f) +
                        way * (out * wide * 0.7f));
    }
    // The shaft lies on their backs, from the quill to where it is as thin as they are.
    if (i % 4 == 0 && t < 0.9f) shaft.push_back({at(t) + up * (width * thick), width * 0.09f * (1 - t)});
  }
  // This counts the knots as Wrap hands them over. Divided by 12 it is the number of the outline,
  // so one barb has one shade from edge to edge. It depends on the knots coming outline by
  // outline, 12 for each.
  int corner = 0;
  Wrap(part, outlines, color, [&](Part::Knot& knot) {
    knot.color = Dimmed(color, 0.96f + 0.04f * std::sin(static_cast<float>(corner++ / corners) * 2.4f));
  });
  Carve(part, shaft, Dimmed(color, 0.92f), 6);
}

Piece Feather(Color color) {
  // Being worn, it is tilted about the same point as the hats, and so keeps its place on one. The
  // width is in full units, 4.6 in thousandths.
  return Worn([=](Part& part) {
    // From the right side of a hat it sweeps up, back over the brim and down.
    Plume(part, {Milli(7, 57, 4), Milli(8, 72, 2), Milli(10.5f, 70, -16), Milli(14.5f, 58, -12)}, 0.0046f,
          color);
  });
}

}  // namespace Wardrobe
