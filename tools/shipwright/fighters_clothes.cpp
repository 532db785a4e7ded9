// What those who fight on foot wear over their bodies.

#include "tools/shipwright/fighters.h"

namespace Wardrobe {

using Hide::Sides;

// Wraps carving that knows just a part into a piece for a fighter, and binds the result to hips
// and chest by height. The carving is copied into the piece and runs later, so what it captures
// must be held by value. Pieces that also follow a leg, an arm or the hips alone cannot use this
// and call Follow themselves, once for each batch they carve.
Piece OnTrunk(const std::function<void(Part&)>& carve) {
  return [=](Fighter& f) {
    carve(f.wood);
    f.FollowTrunk();
  };
}

Piece Stripes(Color color) {
  // Each stripe is 1.8 high and they start 3.6 apart, so the gaps are as broad as the stripes. The
  // room keeps them clear of the shirt.
  return OnTrunk([=](Part& part) {
    for (float y : {26.4f, 30.0f, 33.6f, 37.2f})
      Carve(part, {Around(y, 0.25f), Around(y + 0.9f, 0.4f), Around(y + 1.8f, 0.25f)}, color);
  });
}

// Gives thin cloth an inside. The outlines must not be empty, and no place may coincide with the
// middle of its outline, since the way inward is normalized.
void Torn(Part& part, const std::vector<Outline>& outside, float thick, Color cloth) {
  // The lining starts at the last outline of the outside, runs back through shrunken copies and
  // ends at the first. Sharing both edges closes the cloth, and the reversed order turns its faces
  // inward. Two outlines, low and high, become high, inner high, inner low, low.
  std::vector<Outline> lining{outside.back()};
  for (size_t i = outside.size(); i-- > 0;) {
    Vec3 middle;
    for (const Vec3& place : outside[i]) middle += place * (1 / static_cast<float>(outside[i].size()));
    Outline& inner = lining.emplace_back(outside[i]);
    for (Vec3& place : inner) place -= (place - middle).Normalized() * (thick * 0.001f);
  }
  lining.push_back(outside.front());
  Wrap(part, outside, cloth);
  Wrap(part, lining, Dimmed(cloth, 0.6f));
}

// Takes radians and stays between 0 and 1. Both waves fit a whole number of times into a turn, so
// the edge meets itself without a step.
float TornAt(float around) { return 0.5f + 0.3f * std::sin(around * 3 + 1) + 0.2f * std::sin(around * 7); }

Piece Rags(Color cloth) {
  return OnTrunk([=](Part& part) {
    Outline high, low;
    for (int i = 0; i < 24; ++i) {
      // Both outlines use the same 24 angles, so their corners pair up. OnCut wants degrees,
      // unlike TornAt.
      float around = static_cast<float>(i) * 15;
      high.push_back(OnCut(Around(22, 0.5f), around));
      low.push_back(OnCut(Around(17 + 3 * TornAt(around * DegToRad), 0.9f), around));
    }
    Torn(part, {low, high}, 0.7f, cloth);
  });
}

Piece Patch(Color cloth) {
  return OnTrunk([=](Part& part) {
    auto cutAt = [](float height) { return Around(height); };
    // Angles run from 0 in front over 90 on the right to 180 behind, so this patch is on the belly
    // and the next on the back.
    Lay(part, cutAt, {28.4f, 31.8f}, {6, 42}, 0.35f, cloth);
    Lay(part, cutAt, {31, 35}, {178, 212}, 0.35f, cloth);
  });
}

// So far from the middle a vest is open.
constexpr float openVest = 24;

Piece Front(Color shirt) {
  return OnTrunk([=](Part& part) {
    // The shirt reaches 3 degrees past the opening on either side, and Lapels cover its edges.
    Lay(
        part, [](float height) { return Around(height); }, {23, 41.4f}, {-openVest - 3, openVest + 3}, 0.7f,
        shirt);
    // A strap behind draws it together.
    Lay(
        part, [](float height) { return Around(height); }, {26.8f, 28.4f}, {140, 220}, 0.6f, darkPaint);
    part.Box(Milli(0, 27.6f, -5.6f), Milli(1.8f, 2.2f, 0.6f), gold);
  });
}

Piece Lapels(Color cloth) {
  return OnTrunk([=](Part& part) {
    for (float s : Sides) {
      std::vector<Joint> edge;
      for (float height = 23; height < 41.5f; height += 1.3f) {
        // The lapel broadens from 24 to 34 and narrows again between 40 and 43. At 29 it is half
        // broad, which puts its middle at 29.5 degrees and makes its half width 1.2.
        const float broad = Clamp01((height - 24) / 10) * Clamp01((43 - height) / 3);
        // These sizes go straight into the joint without Milli, hence the small numbers.
        edge.push_back(
            {OnCut(Around(height, 0.9f), s * (openVest + 4 + 3 * broad)), 0.0007f + 0.001f * broad, 0.0006f});
      }
      Carve(part, edge, cloth, 6);
    }
  });
}

Piece Collar(Color cloth) {
  return OnTrunk([=](Part& part) {
    Carve(part,
          {Milli(0, 39.6f, -0.4f, 5.6f, 4.6f), Milli(0, 41.6f, -0.8f, 5.2f, 5),
           Milli(0, 43.4f, -1.2f, 5.6f, 5.2f)},
          cloth);
  });
}

namespace {

// A coat at one height: how wide and deep, and up to how many degrees from the front it is open.
struct Hoop {
  Joint cut;
  float open;
};

// It lies on the trunk, and flares below the belt.
const std::vector<Hoop>& Hoops() {
  // The list is made at the first call and not at the start of the program. Around reads the
  // trunk's cuts, which live in another source file and might not be built yet at that time. These
  // hoops run from top to bottom, the other way round than the trunk.
  static const std::vector<Hoop> hoops{{Around(41.4f, 0.5f), 62},
                                       {Around(39, 0.8f), 46},
                                       {Around(35, 0.8f), 34},
                                       {Around(30, 0.7f), 24},
                                       {Around(25, 0.6f), 19},
                                       {Around(22, 0.5f), 19},
                                       {Milli(0, 20.4f, -0.2f, 8.2f, 6.4f), 22},
                                       {Milli(0, 18.4f, -0.3f, 9.1f, 7.1f), 28},
                                       {Milli(0, 16.2f, -0.5f, 10, 7.9f), 36},
                                       {Milli(0, 13.6f, -0.8f, 10.8f, 8.8f), 45}};
  return hoops;
}

Hoop HoopAt(float height) {
  const std::vector<Hoop>& hoops = Hoops();
  // The search goes downward, so the comparison is the reverse of that in Around. At 19.4 it
  // blends the hoops at 20.4 and 18.4 evenly: 8.65 wide and open up to 25 degrees. Above the first
  // and below the last hoop the nearest one is used.
  size_t i = 1;
  while (i + 1 < hoops.size() && hoops[i].cut.place.y > height * 0.001f) ++i;
  const Hoop &high = hoops[i - 1], &low = hoops[i];
  const float share = Clamp01((high.cut.place.y - height * 0.001f) / (high.cut.place.y - low.cut.place.y));
  return {{Lerp(high.cut.place, low.cut.place, share), Lerp(high.cut.wide, low.cut.wide, share),
           Lerp(high.cut.deep, low.cut.deep, share)},
          Lerp(high.open, low.open, share)};
}

constexpr float waist = 22, hem = 14;

// It falls in folds below the belt, and is drawn together above it: from -1 in a hollow to 1.
float FoldAt(float height, float around) {
  // The hanging folds grow from nothing at 22 to full depth at 16. The gathers peak at 30 and end
  // at 25 and 35. The two ranges do not meet, so the result stays within -1 and 1, and the cloth
  // is plain where a belt goes around it.
  const float hanging = Clamp01((waist - height) / 6), drawn = Clamp01(1 - std::fabs(height - 30) / 5);
  return hanging * std::cos(around * DegToRad * 9) +
         drawn * 0.5f * std::sin(around * DegToRad * 8 + height * 0.5f);
}

// So far around the opening, and out from the cloth.
Vec3 OnCoat(float height, float around, float out) {
  Joint cut = HoopAt(height).cut;
  // A fold changes the width and depth by up to 4 hundredths. Drape, seams, buttons and edges all
  // get their places here, so trimmings ride on the folds instead of sinking into them.
  const float fold = 0.04f * FoldAt(height, around);
  cut.wide = cut.wide * (1 + fold) + out * 0.001f;
  cut.deep = cut.deep * (1 + fold) + out * 0.001f;
  return OnCut(cut, around);
}

// Below the belt it is cut in two: the left tail (-1) lies over the right one (1).
constexpr float whole = 0, lap = 10;

// A strip of it, seen from both sides, between two heights and from one side of the opening around to the
// other, or to the cut behind.
void Drape(Part& part, float tail, float low, float high, float thick, Color color) {
  // A tail goes about half as far around as the whole coat, so it gets half the steps.
  const int steps = (part.isSeenClose ? 36 : 12) / (tail == whole ? 1 : 2);
  const float rise = part.isSeenClose ? 2.2f : 4.5f;
  // At least one level, so that a narrow strip such as the trim still has two full outlines.
  const int levels = std::max(1, static_cast<int>(std::round((high - low) / rise)));
  std::vector<Outline> outlines;
  auto add = [&](float height, float outer, float inner) {
    // The whole coat runs from one side of the opening behind the back to the other. The right
    // tail stops at 180, the left one starts at 170, and so they overlap by 10 degrees.
    const float open = HoopAt(height).open, from = tail < 0 ? 180 - lap : open,
                to = tail > 0 ? 180 : 360 - open;
    Outline& outline = outlines.emplace_back();
    auto at = [&](int i, float out) {
      // The left tail is lifted by up to 0.6 where it overlaps, fading out between 185 and 205
      // degrees. The lift also needs height to come in: none at the waist, all of it from 19 down,
      // so both tails start from one line at the belt.
      const float around = Lerp(from, to, Share(i, steps)),
                  over = tail < 0 ? Clamp01((205 - around) / 20) : 0;
      return OnCoat(height, around, out + 0.6f * over * Clamp01((waist - height) / 3));
    };
    // Out along the outer side and back along the inner one, which makes one closed loop with the
    // same number of corners at every level.
    for (int i = 0; i <= steps; ++i) outline.push_back(at(i, outer));
    for (int i = steps; i >= 0; --i) outline.push_back(at(i, inner));
  };
  // Both ends are closed.
  add(low, -0.25f, -0.25f);
  // Whatever the thickness, -0.25 is midway between the outer and the inner side, so the end
  // outlines fold shut there. A trim of 0.4 reaches beyond the cloth on both sides and clasps it.
  for (int i = 0; i <= levels; ++i) add(Lerp(low, high, Share(i, levels)), thick, -0.5f - thick);
  add(high, -0.25f, -0.25f);
  Wrap(part, outlines, color, [&](Part::Knot& corner) {
    const Vec3& place = corner.corner.position;
    // The angle may come out negative here, where OnCoat was given up to 360. Both waves repeat
    // after a full turn, so the shade still matches the fold.
    const float fold = FoldAt(place.y * 1000, std::atan2(place.x, place.z) * RadToDeg);
    corner.color = Dimmed(color, 0.93f + 0.13f * fold);
    corner.corner.picture = woven;
  });
}

// Along places of a height and an angle each.
void Seam(Part& part, const std::vector<Vec2>& way, float thick, float out, Color color) {
  std::vector<Joint> cuts;
  // In each pair x is the height and y the angle in degrees.
  for (const Vec2& at : way) cuts.push_back({OnCoat(at.x, at.y, out), thick * 0.001f});
  Carve(part, cuts, color, 4);
}

}  // namespace

// All of it that lies below a height.
static Piece CoatUpTo(float top, Color cloth, Color trim) {
  return [=](Fighter& f) {
    const Color thread = Dimmed(cloth, 0.55f);
    // The upper part reaches 0.4 below the waist, where the tails begin, so no slit shows at the
    // belt.
    Drape(f.wood, whole, waist - 0.4f, top, 0, cloth);
    if (f.wood.isSeenClose && top > 40) {
      Seam(f.wood, {{41, 180}, {34, 180}, {28, 180}, {22, 180}}, 0.28f, 0, thread);
      for (float s : Sides)
        Seam(f.wood, {{37, 180 + s * 58}, {34.5f, 180 + s * 43}, {30, 180 + s * 31}, {22, 180 + s * 24}},
             0.28f, 0, thread);
    }
    // The upper part must be bound before the tails are carved, because they follow other bones.
    f.FollowTrunk();
    for (const Fighter::Limbs& l : f.limbs) {
      const float s = l.side;
      Drape(f.wood, s, hem + 0.6f, waist, 0, cloth);
      Drape(f.wood, s, hem, hem + 1.5f, 0.4f, trim);
      std::vector<Joint> edge;
      for (float height : {15.0f, 17.0f, 20.0f, 23.0f, 27.0f, 31.0f, 35.0f, 38.6f, 41.0f}) {
        // The heights rise, so the first one above the top ends the edge. CoatSkirts, with a top
        // of 24, keeps 15, 17, 20 and 23.
        if (height > top) break;
        const float lapel = Clamp01((height - 26) / 8) * Clamp01((42.5f - height) / 3);
        const Vec3 place = OnCoat(height, s * (HoopAt(height).open + 2 + 5 * lapel), 0.3f);
        edge.push_back({place, 0.0006f + 0.0011f * lapel, 0.0006f});
      }
      Carve(f.wood, edge, trim, 6);
      // A pleat falls from a button on each hip.
      const float hip = 180 - s * 40;
      if (f.wood.isSeenClose) Seam(f.wood, {{21, hip}, {18, hip}, {15.4f, hip}}, 0.3f, 0, thread);
      Knob(f.wood, OnCoat(20.6f, hip, 0.5f), Milli(0.8f, 0.8f, 0.6f), trim, 5);
      // The left tail lies on top, so its cut edge is the one that shows and gets a trim, a degree
      // inside the border at 170.
      if (s < 0) Seam(f.wood, {{21.6f, 181 - lap}, {18, 181 - lap}, {15, 181 - lap}}, 0.5f, 0.5f, trim);
      // Its front follows the leg. Its back hangs free, and where one tail lies on the other they move as
      // one.
      f.wood.Follow([&](Vec3 place) {
        const float height = place.y * 1000, down = Clamp01((22.4f - height) / 5);
        // Edges and lapels of this batch reach above the waist. There they take the same blend as
        // FollowTrunk, to stay on the upper part of the coat.
        if (down <= 0) return Part::Hold{f.hips, f.chest, Clamp01((height - 22) / 6)};
        // Seen from its own side, a tail that reaches past the middle of the back would jump from
        // 180 to -180. Adding a turn lets the angle run on, so a place 10 degrees past the middle
        // counts as 190.
        const float aside = std::atan2(s * place.x, place.z) * RadToDeg,
                    around = aside < -90 ? aside + 360 : std::fabs(aside);
        // Where they overlap, one place counts as 170 for the right tail and 190 for the left. The
        // blend is symmetric about 180, so both get the same mix of the two tail bones and neither
        // cuts through the other.
        if (around > 150)
          return Part::Hold{l.tail, (s > 0 ? f.Left() : f.Right()).tail, SmoothStep(150, 210, around)};
        if (around > 100) return Part::Hold{f.hips, l.tail, SmoothStep(100, 150, around)};
        // The leg has at most three quarters, in front up to 55 degrees and from 17.4 down. Its
        // share is gone at 100, where the tail bone begins to take over from the hips.
        return Part::Hold{f.hips, l.leg, down * 0.75f * Clamp01((100 - around) / 45)};
      });
    }
  };
}

Piece Frock(Color cloth, Color trim) { return CoatUpTo(41.4f, cloth, trim); }
Piece CoatSkirts(Color cloth, Color trim) { return CoatUpTo(24, cloth, trim); }

// Below the belt it ends in two flaps.
Piece Vest(Color cloth) {
  return [=](Fighter& f) {
    // Trunk binds its own carving, so the flaps after it can follow the hips and the buttons the
    // trunk again.
    Trunk(cloth)(f);
    auto cutAt = [](float height) { return Milli(0, height, 0.1f, 7.2f, 6); };
    Lay(f.wood, cutAt, {18.6f, 22.1f}, {2, 46}, 0.2f, cloth);
    Lay(f.wood, cutAt, {18.6f, 22.1f}, {-46, -2}, 0.2f, cloth);
    f.wood.Follow(f.hips);
    for (float y : {24.9f, 27.4f, 29.9f, 32.4f})
      Knob(f.wood, OnCut(Around(y, 0.15f), 0), Milli(0.65f, 0.65f, 0.45f), gold, 5);
    f.FollowTrunk();
  };
}

// Tied around the neck, with frills that fall on the breast.
Piece Cravat(Color linen) {
  return OnTrunk([=](Part& part) {
    Carve(part, {Around(39.8f, 0.5f), Around(40.6f, 0.9f), Around(41.8f, 1.1f), Milli(0, 43, -0.5f, 3.9f, 4)},
          linen, 10);
    // Two frills, the shorter and brighter one in front of the longer. The knot hides where both
    // begin.
    Comb(part,
         {Milli(0, 32.8f, 6.3f, 2, 0.3f), Milli(0, 33.6f, 6.5f, 2.6f, 0.9f),
          Milli(0, 36.4f, 6.2f, 1.7f, 0.9f), Milli(0, 40, 4.6f, 0.9f, 0.8f)},
         Dimmed(linen, 0.94f), 9, 0.24f);
    Comb(part,
         {Milli(0, 36, 6.9f, 1.6f, 0.3f), Milli(0, 36.7f, 6.9f, 2.1f, 0.9f), Milli(0, 38.6f, 6, 1.3f, 0.9f),
          Milli(0, 40.2f, 4.7f, 0.8f, 0.7f)},
         linen, 8, 0.24f);
    Knob(part, Milli(0, 40.2f, 4.5f), Milli(1.3f, 1, 0.9f), linen);
  });
}

Chisel Folds(float from, float to) {
  return [=](Part::Knot& corner) {
    Vec3& place = corner.corner.position;
    // The folds deepen from the first height to the second, which may be the lower one. With 33
    // and 25 they are at half depth at 29, where a ridge stands out by 0.25 and a hollow is dimmed
    // by 6 hundredths. Places on the upright axis have no direction outward and must not occur.
    const float deep = SmoothStep(from, to, place.y * 1000),
                out = 0.5f + 0.5f * std::cos(std::atan2(place.x, place.z) * 15);
    place += Vec3{place.x, 0, place.z}.Normalized() * (0.0005f * deep * out);
    corner.color = Dimmed(corner.color, 1 - 0.12f * deep * (1 - out));
  };
}

void Flatten(Fighter& f, float top) {
  // Presses in what already lies on the front of the body, such as buttons, so that it does not
  // poke through cloth laid over it. It must run after those things are bound, since it asks for
  // their bone, and before the new cloth is carved, which it would flatten as well.
  f.wood.Reshape([&](int bone, Vec3 place) {
    const float height = place.y * 1000, aside = std::fabs(place.x) * 1000;
    if ((bone != f.hips.number && bone != f.chest.number) || place.z < 0 || aside > 4.6f ||
        height > (aside < 0.9f ? top : 40))
      return place;
    // In the middle they leave room for hands that press on the cloth.
    const Joint cut = Around(height, 0.2f - SmoothStep(3.8f, 2.8f, aside) * SmoothStep(33.5f, 32, height));
    const Vec3 out = place - cut.place;
    // More than 1 means outside the cut, and such a place is drawn back onto it. At a height of 31
    // in the middle the room is -0.8, so the cut reaches 0.4 + 4.7 = 5.1 to the front, and a
    // button at 6.5 ends up there.
    const float far = std::hypot(out.x / cut.wide, out.z / cut.deep);
    return far > 1 ? cut.place + out * (1 / far) : place;
  });
}

// It hangs from the neck by two straps, and a little through between them.
Piece Bib(Color cloth) {
  return [=](Fighter& f) {
    // In the very middle the pressing stops at 34.4, just under the sagging edge of the bib at
    // 34.6, so a knot or frill above it keeps its shape.
    Flatten(f, 34.4f);
    auto cutAt = [](float height) { return Around(height); };
    for (float s : Sides) Lay(f.wood, cutAt, {35, 40.9f}, {s * 18 - 6, s * 18 + 6}, 0.9f, cloth);
    Lay(f.wood, cutAt, {23.2f, 36}, {-27, 27}, 1.1f, cloth, [gather = Folds(33, 25)](Part::Knot& corner) {
      // The folds come first, as they go by the height that the sag below changes.
      gather(corner);
      Vec3& place = corner.corner.position;
      // The lower end is drawn in by up to 0.7, so that it vanishes behind the band.
      place -= Vec3{place.x, 0, place.z}.Normalized() * (0.0007f * SmoothStep(25.8f, 24.2f, place.y * 1000));
      // The upper edge sags most in the middle, from 36 to 34.6, and not at all beyond 4.4 to
      // either side, where the straps hold it.
      place.y -= 0.0014f * SmoothStep(31, 36, place.y * 1000) * SmoothStep(0.0044f, 0, std::fabs(place.x));
    });
    auto bandAt = [](float height, float room) {
      Joint cut = Around(height, room);
      // Extra depth alone, so the band clears the bib in front without growing wider at the hips.
      cut.deep += 0.0009f;
      return cut;
    };
    Carve(f.wood, {bandAt(22.6f, 0), bandAt(22.9f, 0.4f), bandAt(24.2f, 0.5f), bandAt(24.5f, 0.1f)},
          Dimmed(cloth, 0.9f));
    f.FollowTrunk();
  };
}

Piece Apron(Color cloth) {
  return [=](Fighter& f) {
    Bib(cloth)(f);
    auto cutAt = [](float height) {
      // The lower the cut, the wider: 6.88 at 23.2 and 7.94 at 12.6. The upper edge starts behind
      // the band of the bib.
      return Milli(0, height, 0, 9.2f - 0.1f * height, 7.6f - 0.09f * height);
    };
    Lay(f.wood, cutAt, {12.6f, 23.2f}, {-48, 48}, 0.4f, cloth, Folds(24, 14));
    f.wood.Follow(f.hips);
  };
}

// Here hem is a colour and hides the height of the same name above.
Piece Skirt(Color cloth, Color hem, Color apron) {
  return [=](Fighter& f) {
    auto cut = [](float height) {
      return Milli(0, height, -0.2f, 10.6f - 0.165f * height, 9.8f - 0.175f * height);
    };
    Carve(f.wood, {cut(9), cut(15), cut(21), cut(24)}, cloth, 12);
    Carve(f.wood, {cut(7.6f), cut(9.4f)}, hem, 12);
    Lay(f.wood, cut, {10.6f, 23.4f}, {-42, 42}, 1.4f, apron);
    // It swings with both thighs, the more the lower, and hangs between them.
    f.wood.Follow([&](Vec3 place) {
      // The share of a leg is nothing in the middle, so the change from one leg to the other at x
      // = 0 leaves no tear. At a height of 14.5 and 3 aside it is 0.75 * 0.5 * 0.5, about 0.19.
      return Part::Hold{f.hips, place.x > 0 ? f.Right().leg : f.Left().leg,
                        0.75f * Clamp01((0.021f - place.y) / 0.013f) * Clamp01(std::fabs(place.x) / 0.006f)};
    });
  };
}

Piece Cuffs(Color cloth, Color lace) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float y, float wide, float deep) { return Milli(l.side * 10.2f, y, 0, wide, deep); };
      Carve(f.wood, {at(27.6f, 2.7f, 2.8f), at(27.2f, 3.3f, 3.4f), at(23.8f, 2.7f, 2.9f), at(23.4f, 2, 2.2f)},
            cloth);
      Carve(f.wood, {at(28.2f, 2.9f, 3), at(27.9f, 3.5f, 3.6f), at(27, 3.5f, 3.6f), at(26.7f, 3.2f, 3.3f)},
            lace);
      f.wood.Follow(l.forearm);
      // The frill of his shirt bends with the wrist, and is open toward the hand.
      const Vec3 way = l.grasp == Fighter::Grasp::Showing ? Vec3{0, -0.6f, 0.8f} : -Up;
      auto frill = [&](float out, float wide, float deep) {
        return Joint{l.hand.place + way * (out * 0.001f), wide * 0.001f, deep * 0.001f};
      };
      Comb(f.wood,
           {frill(-1.3f, 2.3f, 2.5f), frill(0.1f, 3, 3.2f), frill(1.3f, 3.2f, 3.4f), frill(1.6f, 3, 3.2f),
            frill(1.2f, 2.6f, 2.8f), frill(-0.1f, 1.4f, 1.6f)},
           linen, 15, 0.1f);
      f.wood.Follow([&](Vec3) {
        return Part::Hold{l.forearm, l.hand, l.grasp == Fighter::Grasp::Showing ? 1 : 0.5f};
      });
    }
  };
}

Piece Neckerchief(Color cloth) {
  return OnTrunk([=](Part& part) {
    Carve(part,
          {Milli(0, 39, 0.3f, 7.4f, 5.2f), Milli(0, 41, 0.2f, 6.4f, 5.2f), Milli(0, 42.8f, 0.2f, 4.6f, 4.6f)},
          cloth);
    Knob(part, Milli(0, 38.6f, 5.8f), Milli(1.3f, 1.3f, 1.1f), Dimmed(cloth, 0.85f));
    for (float s : Sides)
      Comb(part,
           {Milli(s * 0.4f, 38.4f, 5.8f, 0.6f, 0.5f), Milli(s * 1.6f, 35.8f, 6.3f, 1.4f, 0.7f),
            Milli(s * 2.4f, 34.2f, 6.3f, 1.1f, 0.4f), Milli(s * 2.8f, 33.4f, 6.2f, 0.2f, 0.2f)},
           Dimmed(cloth, 0.9f), 5, 0.16f);
  });
}

Piece Sash(Color cloth) {
  return [=](Fighter& f) {
    // The band around the body is bound first, because the ends below follow the leg in part.
    Carve(f.wood, {Around(21, 0.4f), Around(21.8f, 1.1f), Around(24, 1.1f), Around(25, 0.4f)}, cloth);
    f.FollowTrunk();
    // Its ends hang from a knot on the left hip, half on the leg.
    const Fighter::Limbs& left = f.Left();
    Color dim = Dimmed(cloth, 0.85f);
    Knob(f.wood, Milli(-5.8f, 22.4f, 4.8f), Milli(1.7f, 1.6f, 1.4f), dim);
    Carve(f.wood,
          {Milli(-6, 22, 5.2f, 0.8f, 0.6f), Milli(-6.8f, 17, 6, 1.6f, 0.6f),
           Milli(-7, 12.4f, 5.6f, 1.9f, 0.4f)},
          dim, 5);
    Carve(f.wood,
          {Milli(-6.4f, 22, 4.6f, 0.8f, 0.6f), Milli(-8.4f, 18, 4, 0.7f, 1.4f),
           Milli(-8.8f, 14.6f, 3.4f, 0.4f, 1.7f)},
          dim, 5);
    f.wood.Follow([&](Vec3 place) {
      // The share of the leg grows from none at 22 to 0.8 at 14, so the ends stay fast at the knot
      // while their tips swing.
      return Part::Hold{f.hips, left.leg, Clamp01((0.022f - place.y) / 0.008f) * 0.8f};
    });
  };
}

Piece Rope() {
  return OnTrunk([](Part& part) {
    const Color hemp{0.80f, 0.68f, 0.44f};
    // The ends of the rope reach below 22, where the trunk's blend leaves them to the hips alone,
    // so they do not swing with a leg.
    Carve(part, {Around(21.6f, 0.4f), Around(22.4f, 1), Around(23.2f, 0.4f)}, hemp);
    Knob(part, Milli(1.6f, 22.3f, 6), Milli(1.2f, 1.1f, 0.9f), hemp);
    for (float x : {1.0f, 2.6f})
      Carve(part, {Milli(x, 18, 6.3f, 0.6f, 0.5f), Milli(1.6f, 22, 6, 0.5f, 0.5f)}, hemp, 5);
  });
}

// Above where a coat begins to flare.
Piece Belt(Color leather, Color buckle) {
  return OnTrunk([=](Part& part) {
    // With a room of about 1 the belt lies over a coat, whose hoops stay at 0.5 to 0.7 here.
    Carve(part, {Around(21.8f, 0.5f), Around(22.1f, 1.05f), Around(24.3f, 1), Around(24.8f, 0.6f)}, leather);
    part.Box(Milli(0, 23.2f, 6.1f), Milli(3.8f, 3.4f, 0.8f), buckle);
    part.Box(Milli(0, 23.2f, 6.4f), Milli(1.9f, 1.6f, 0.5f), Dimmed(leather, 0.7f));
  });
}

Piece Pouch(Color leather) {
  return [=](Fighter& f) {
    Carve(f.wood,
          {Milli(8.9f, 19, -0.4f, 1.2f, 1.7f), Milli(9.1f, 19.8f, -0.4f, 1.9f, 2.6f),
           Milli(8.8f, 22.4f, -0.4f, 1.7f, 2.3f)},
          leather);
    Carve(f.wood, {Milli(9.2f, 21, -0.4f, 2.1f, 2.7f), Milli(8.6f, 24, -0.4f, 1.5f, 2.2f)},
          Dimmed(leather, 1.3f));
    Knob(f.wood, Milli(11.2f, 21.6f, -0.4f), Milli(0.5f, 0.7f, 0.7f), gold, 5);
    f.wood.Follow(f.hips);
  };
}

// A strap falls evenly from one shoulder to where the belt hides it. This is how high it is, seen from above.
static float StrapAt(float degrees, float shoulder) {
  constexpr float middle = 30;
  float height = middle;
  // The height depends on how far aside the body reaches, and that depends on the height, so the
  // answer is approached step by step. Going 0.4 of the way damps it: near the shoulder the body
  // narrows so fast that full steps would swing to and fro. In front and behind x is 0 and the
  // height 30; at the right side, with a shoulder of 1, it settles near 38.7.
  for (int step = 0; step < 16; ++step) {
    // The limits keep the strap behind the belt below and on the shoulder above.
    float aim = std::clamp(middle + OnCut(Around(height), degrees).x * shoulder * 1100, 22.7f, 40.2f);
    height = Lerp(height, aim, 0.4f);
  }
  return height;
}

Piece Baldric(Color leather, float shoulder, float room) {
  return OnTrunk([=](Part& part) {
    // Four lines along the strap, each an offset in height and a room. The two middle ones stand
    // out farther, which gives the leather its thickness.
    const Vec2 edges[] = {{-1.4f, 0.1f}, {-1.1f, 0.6f}, {1.1f, 0.6f}, {1.4f, 0.1f}};
    const int corners = part.isSeenClose ? 40 : 16;
    std::vector<Outline> outlines(std::size(edges));
    for (int i = 0; i < corners; ++i) {
      float around = static_cast<float>(i) * 360 / static_cast<float>(corners),
            height = StrapAt(around, shoulder);
      for (size_t edge = 0; edge < outlines.size(); ++edge) {
        // The extra room lets the strap pass over thicker clothes. It shrinks to nothing at 23.8,
        // so the strap slips under the belt, and again toward 37.5, so it lies close on the
        // shoulder.
        const float at = height + edges[edge].x,
                    over = room * Clamp01((at - 23.8f) / 0.8f) * Clamp01((37.5f - height) / 2);
        outlines[edge].push_back(OnCut(Around(at, edges[edge].y + over), around));
      }
    }
    Wrap(part, outlines, leather);
  });
}

Piece Flasks() {
  return OnTrunk([](Part& part) {
    for (float around : {-40.0f, -14.0f, 14.0f, 40.0f}) {
      // The flasks follow the same curve as a Baldric whose shoulder is 1, and hang on its outer
      // side. With another shoulder they would leave the strap.
      Vec3 place = OnCut(Around(StrapAt(around, 1), 1.4f), around);
      Carve(part, {{place - Milli(0, 3, 0), 0.0013f}, {place, 0.0014f}, {place + Milli(0, 0.8f, 0), 0.0007f}},
            oak, 6);
    }
  });
}

Piece Scabbard(Color leather, Color fittings) {
  return [=](Fighter& f) {
    // From the mouth at 0 to the tip at 1. The fittings go on to 1.03 and the hilt back to -0.29,
    // so this relies on Lerp running past both ends.
    auto at = [](float along) { return Lerp(Milli(-9, 22, -3), Milli(-13.2f, 8.2f, -10.8f), along); };
    Carve(f.wood, {{at(0), 0.0009f, 0.0016f}, {at(1), 0.0007f, 0.0011f}}, leather, 6);
    // It hangs from the belt by two straps.
    for (float along : {0.15f, 0.5f})
      Carve(f.wood, {{OnCut(Around(22.8f, 0.6f), -112 - 50 * along), 0.0004f}, {at(along), 0.0005f}}, leather,
            5);
    for (float along : {0.0f, 0.93f})
      Carve(f.wood, {{at(along), 0.0012f, 0.002f}, {at(along + 0.1f), 0.0012f, 0.0019f}}, fittings, 6);
    f.wood.Follow(f.hips);
    Part& hilt = f.AddHeld("Hilt", f.hips);
    SabreHilt(hilt);
    // This replaces the place at the hips that AddHeld gave. The hilt is carved around its own
    // origin, then set above the mouth and turned so that its forward axis runs down the scabbard.
    // It is a part of its own, and needs no Follow.
    hilt.pose = {at(-0.29f), Quat::FromTo(Forward, at(1) - at(0))};
  };
}

Piece Epaulettes(Color color) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float x, float y, float wide, float deep) { return Milli(l.side * x, y, 0, wide, deep); };
      Comb(f.wood, {at(10.7f, 36.4f, 3.3f, 3.7f), at(10.6f, 38, 3.4f, 3.9f), at(10.3f, 39.6f, 3, 3.5f)},
           Dimmed(color, 0.86f), 22, 0.16f);
      // A flat board within a cord, and a button near the neck.
      Carve(f.wood,
            {at(10.3f, 38.9f, 3.2f, 3.7f), at(10.2f, 39.4f, 3.6f, 4.1f), at(10, 40.2f, 3.5f, 4),
             at(9.7f, 40.7f, 2.9f, 3.3f)},
            color, 10);
      Carve(f.wood, {at(9.7f, 40.3f, 2.8f, 3.2f), at(9.2f, 41.2f, 2.5f, 2.8f)}, Dimmed(color, 0.8f), 10);
      Knob(f.wood, at(8.2f, 41.4f, 0, 0).place, Milli(0.7f, 0.5f, 0.7f), color, 5);
      // They stay with the shoulder bone, so they lie still on the coat while the arm below them
      // is raised.
      f.wood.Follow(l.shoulder);
    }
  };
}

Piece Cuirass(Color metal) {
  return OnTrunk([=](Part& part) {
    // Breast and back have cuts of their own, 1.6 wider than the trunk at 31, to bulge over what
    // is worn beneath. Near the belt and the neck it keeps to the shape of the body.
    Carve(part,
          {Around(24, 1.4f), Around(25.6f, 1.3f), Milli(0, 31, 0.6f, 9, 7.1f),
           Milli(0, 36.4f, 0.4f, 9.7f, 6.9f), Around(39.6f, 1.4f), Around(40.6f, 0.8f)},
          metal, 12);
    // The golden rim stands out farther than the metal and covers its lower edge at 24.
    Carve(part, {Around(23.2f, 1.6f), Around(24.6f, 1.7f)}, gold, 12);
  });
}

}  // namespace Wardrobe
