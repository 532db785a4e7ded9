// Faces of those who fight on foot, and of all others who are seen close.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/fighters.h"

// Gives a fighter a face drawn from his name and his features. Traits::Of turns the name into
// proportions, the same ones for the same name and build, and Traits::Shaped bends places to them.
// Face holds the cuts of the skull and tells where its skin lies; mouth, nose, brows and painted
// eyes ask it, so that they sit on one surface. Head settles f.isWoman and f.traits first, then
// carves skull and features for the head bone, and at last the neck for the trunk. Part flags for
// close view and crowds choose the detail.
Traits Traits::Of(const std::string& name, bool isStout) {
  static const Traits slim[] = {
      // As an egg, long as a horse's, and pointed as a heart.
      {.jaw = 1, .brow = 1, .tall = 1.02f, .noseWide = 1.05f, .noseLong = 0.3f, .hook = 0.3f},
      {.jaw = 0.96f, .brow = 0.92f, .tall = 1.08f, .cheeks = 1.5f, .chin = 1.7f, .noseLong = 1, .hook = 1},
      {.jaw = 0.94f,
       .brow = 1.04f,
       .tall = 1,
       .cheeks = 1.7f,
       .chin = 1.2f,
       .noseWide = 0.85f,
       .hook = -0.5f}};
  static const Traits stout[] = {
      // As an apple, a chest and a pear.
      {.jaw = 1.12f,
       .brow = 1.04f,
       .tall = 0.95f,
       .cheeks = 2,
       .chin = 0.6f,
       .noseWide = 1.3f,
       .noseLong = -0.5f},
      {.jaw = 1.15f, .brow = 1, .tall = 1.01f, .cheeks = 0.6f, .chin = 2.2f, .noseWide = 1.35f, .hook = 0.6f},
      {.jaw = 1.2f,
       .brow = 0.94f,
       .tall = 1.04f,
       .cheeks = 1.2f,
       .chin = 0.9f,
       .noseWide = 1.25f,
       .noseLong = 0.9f}};
  // Letters are mixed in by order, and overflow simply wraps because the seed is unsigned. "Al"
  // gives 7 * 31 + 65 = 282, then 282 * 31 + 108 = 8850. An empty name keeps 7.
  unsigned seed = 7;
  // The cast keeps letters beyond ASCII from being negative where char is signed, so a name gives
  // the same seed on all platforms.
  for (char letter : name) seed = seed * 31 + static_cast<unsigned char>(letter);
  Chance chance(seed);
  // The upper bound stays below 3, so that cutting off the fraction gives 0, 1 or 2 and never an
  // index past the table.
  const auto kind = static_cast<size_t>(chance(0, 2.99f));
  Traits own = (isStout ? stout : slim)[kind];
  // The draws below come from one sequence. A draw added or moved between them changes all later
  // traits of every name, so new ones belong at the end.
  own.jaw *= chance(0.97f, 1.04f);
  own.tall *= chance(0.985f, 1.015f);
  own.noseWide *= chance(0.9f, 1.12f);
  own.raised = chance(-1, 1);
  own.rake = chance(3, 7);
  // The size was drawn between 3 and 7, and the sign is drawn apart from it, so that nothing sits
  // almost straight.
  if (chance(0, 1) < 0.5f) own.rake = -own.rake;
  return own;
}

Vec3 Traits::Shaped(const Vec3& place) const {
  constexpr float chinAt = 0.043f, browAt = 0.057f;
  // The width passes from jaw to brow along a smooth curve, and stays constant below the chin and
  // above the brows. Halfway, at 0.05, it is the mean of both.
  const float up = Clamp01((place.y - chinAt) / (browAt - chinAt)),
              wide = Lerp(jaw, brow, up * up * (3 - 2 * up));
  // What is above the brows grows half as much.
  const float face = std::min(place.y, browAt) - chinAt, above = std::max(place.y - browAt, 0.0f);
  // A neck is seen below it.
  constexpr float neck = 0.0028f;
  // With tall = 1.08 a place at the brows, 0.057, moves to 0.0458 + 0.014 * 1.08 = 0.06092. What
  // lies below the chin has a negative face share and is stretched downwards. Depth takes 0.4 of
  // the change in width: a width of 1.2 gives a depth of 1.08.
  return {place.x * wide, chinAt + neck + face * tall + above * (1 + tall) / 2,
          place.z * (1 + (wide - 1) * 0.4f)};
}

namespace Wardrobe {

using Hide::Sides;

static const Color white{0.96f, 0.94f, 0.88f}, black{0.10f, 0.08f, 0.09f};

// A skull is a rounded box. Where it is seen close, eyes lie in it, and cheeks and chin stand out.
class Face {
 public:
  Face(const Features& features, const Traits& traits, bool isSeenClose)
      : isSeenClose(isSeenClose), isWoman(features.isWoman), traits(traits) {
    // From the chin the jaw rises to the ears, and leaves the neck.
    const float jaw = isWoman ? 0.9f : 1;
    // Cuts must go from bottom to top, since At searches them by rising height. The narrower jaw
    // of a woman touches just the second to fourth cut.
    skull = {Milli(0, 41.5f, 2.2f, 1.8f, 1.4f),  Milli(0, 41.9f, 2.3f, 3.4f * jaw, 2.3f),
             Milli(0, 43, 2, 4.9f * jaw, 3.9f),  Milli(0, 45.4f, 0.9f, 6.3f * jaw, 5.9f),
             Milli(0, 47.4f, 0.5f, 6.8f, 6.5f),  Milli(0, 50, 0.2f, 7, 6.9f),
             Milli(0, 54.6f, -0.2f, 6.9f, 6.8f), Milli(0, 57.8f, -0.4f, 5.6f, 5.7f),
             Milli(0, 59.7f, -0.5f, 3, 3.2f)};
  }

  const std::vector<Joint>& Skull() const { return skull; }

  // Moves a place in or out by a sum of soft bumps, measured in thousandths: hollows for eyes,
  // temples and the line below the lip, rises for brows, cheeks, chin and mouth. In the middle of
  // an eye it is about -1.1.
  Vec3 Chiselled(const Vec3& place) const {
    if (place.z < 0) return place;
    auto near = [&](float x, float y, float wide, float high) { return Near(place, x, y, wide, high); };
    const float soft = isWoman ? 0.6f : 1;
    float out = -1.1f * near(2.8f, 51, 1.9f, 1.9f) + 0.75f * soft * near(2.4f, 54, 2.6f, 0.9f) -
                0.5f * near(6.4f, 53.6f, 1.6f, 2.4f) + 0.6f * traits.cheeks * near(4.4f, 48.6f, 1.8f, 1.3f) -
                0.4f * near(4.6f, 45.6f, 1.2f, 1.3f) +
                0.75f * soft * traits.chin * near(0, 43.3f, 1.9f, 1.1f) - 0.5f * near(0, 44.7f, 2, 0.5f) +
                0.5f * near(0, 46.2f, 2.4f, 1.2f);
    // The push is level, so heights stay as they were. It grows from nothing at z = 0 to its full
    // size at 0.0033, otherwise a step would show where the untouched back of the head begins.
    return place + Vec3{place.x, 0, place.z}.Normalized() * (out * 0.001f * Clamp01(place.z * 300));
  }

  // Blood shines through the cheeks.
  static Color Flushed(const Color& skin, const Vec3& place) {
    // The larger of the two spots counts, not their sum, so the skin between nose and cheek does
    // not turn too red. At the middle of a cheek green and blue lose 13 percent.
    const float red =
        place.z > 0 ? std::max(Near(place, 4.2f, 48, 2.6f, 1.9f), 0.6f * Near(place, 0, 48.4f, 2.2f, 1.8f))
                    : 0;
    return {skin.r, skin.g * (1 - 0.13f * red), skin.b * (1 - 0.13f * red), skin.a};
  }

  // So far aside of the middle and above the ground, and so far out from the skin.
  Vec3 At(float x, float y, float out = 0) const {
    // Finds the cuts below and above y. For y = 48.5 these are 47.4 and 50, with a share of 1.1 /
    // 2.6 = 0.42. Heights beyond the skull use the shape of its first or last cut.
    size_t i = 1;
    while (i + 1 < skull.size() && skull[i].place.y < y * 0.001f) ++i;
    const Joint &low = skull[i - 1], &high = skull[i];
    float share = Clamp01((y * 0.001f - low.place.y) / (high.place.y - low.place.y));
    // The corners of a cut lie on such a curve.
    constexpr float bend = 2.44f;
    // Held at 1, because beyond the edge the root below would be taken of a negative number. Such
    // a place gets no depth ahead of the cut's middle.
    float aside = std::fmin(std::fabs(x) * 0.001f / Lerp(low.wide, high.wide, share), 1.0f);
    float ahead = Lerp(low.deep, high.deep, share) * std::pow(1 - std::pow(aside, bend), 1 / bend);
    Vec3 place{x * 0.001f, y * 0.001f, Lerp(low.place.z, high.place.z, share) + ahead};
    if (isSeenClose) place = Chiselled(place);
    // The way out counts x by half, so that things laid on the skin stand out more to the front
    // than to the side.
    return place + Vec3{place.x * 0.5f, 0, place.z}.Normalized() * (out * 0.001f);
  }
  Joint At(float x, float y, float out, float wide, float deep) const {
    return {At(x, y, out), wide * 0.001f, deep * 0.001f};
  }

 private:
  // From 1 at that place of both halves down to 0.
  static float Near(const Vec3& place, float x, float y, float wide, float high) {
    // The absolute x makes one spot serve both halves. One width or one height away from its
    // middle the value is down to 0.37.
    float aside = (std::fabs(place.x) * 1000 - x) / wide, up = (place.y * 1000 - y) / high;
    return std::exp(-aside * aside - up * up);
  }

  bool isSeenClose, isWoman;
  // Kept by reference, so the traits must outlive the Face. Head and ClosedLids pass those of the
  // fighter.
  const Traits& traits;
  std::vector<Joint> skull;
};

// The part of a ball between two angles from the way it looks, the wider one first.
static void Zone(Part& part, const Vec3& middle, float radius, const Vec3& way, float from, float to,
                 Color color) {
  constexpr int corners = 16;
  const Quat turn = Quat::FromTo(Up, way.Normalized());
  // Rings are at most 22 degrees apart: a lid from 90 to 20 takes 4 steps, the rim of an iris from
  // 39 to 35 takes one. The first angle must be greater than the second, or there would be no step
  // to divide by.
  const int steps = static_cast<int>(std::ceil((from - to) / 22));
  std::vector<Outline> outlines(static_cast<size_t>(steps) + 1);
  for (size_t i = 0; i < outlines.size(); ++i) {
    float open = Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)) * DegToRad;
    for (int corner = 0; corner < corners; ++corner) {
      float angle = 2 * Pi * static_cast<float>(corner) / corners;
      Vec3 out{std::sin(angle) * std::sin(open), std::cos(open), std::cos(angle) * std::sin(open)};
      outlines[i].push_back(middle + turn * out * radius);
    }
  }
  Wrap(part, outlines, color);
}

static bool IsOld(const Features& features) {
  // Old means light and almost gray: brows of 0.8, 0.8, 0.78 count as old, while a blond 0.8, 0.6,
  // 0.3 does not.
  return features.brows.r > 0.55f && features.brows.r - features.brows.b < 0.1f;
}

// Whoever is fair has pale eyes.
static Color IrisOf(const Features& features) {
  // The bound lies below that of IsOld, so old people have pale eyes too.
  return features.brows.r > 0.5f ? Color{0.20f, 0.40f, 0.52f} : Color{0.34f, 0.19f, 0.09f};
}

// They follow the edge of the upper lid, and are thickest where they sweep out.
static void Lashes(Part& part, const Vec3& middle, const Vec3& above, float side, const Features& features) {
  // The edge of the upper lid is the circle at right angles to the lid's axis. These two
  // directions span it, and the side turns positive degrees away from the nose on both eyes.
  const Vec3 up = above.Normalized(), ahead = (Forward - up * Dot(Forward, up)).Normalized(),
             aside = Cross(up, ahead) * side;
  const float full = (features.isWoman ? 1 : 0.7f) * (IsOld(features) ? 0.7f : 1);
  auto at = [&](float degrees, float out, float thick) {
    const Vec3 way = ahead * std::cos(degrees * DegToRad) + aside * std::sin(degrees * DegToRad);
    return Joint{middle + way * (EyeRadius + out * 0.001f), thick * full * 0.001f};
  };
  std::vector<Joint> edge{at(-64, 0.1f, 0.05f), at(-35, 0.2f, 0.14f), at(0, 0.24f, 0.2f),
                          at(35, 0.24f, 0.25f), at(62, 0.26f, 0.22f)};
  if (features.isWoman) {
    // A woman's lashes get one more point beyond the corner, lifted a little, so that they end in
    // a sweep.
    edge.push_back(at(75, 0.35f, 0.05f));
    edge.back().place += Up * 0.0003f;
  }
  Carve(part, edge, Lerp(features.skin, black, features.isWoman ? 0.85f : 0.5f), 6);
}

// A doll's eye: a painted ball, and lids that turn around it.
static void DollsEye(Part& part, const Features& features, float side) {
  // Both eyes turn a little to the nose, else they would seem to look past the viewer.
  const Vec3 middle = EyeAt(side), gaze{side * -0.07f, 0, 1};
  const float large = features.isWoman ? 1.1f : 1;
  const Color iris = IrisOf(features), lid = Dimmed(features.skin, 0.92f);
  // The rings share their borders, 84, 39, 35 and 20 degrees, so no two colors lie in the same
  // place. Whoever changes one angle must change it in both calls. The last ends at 0.3 because a
  // ring of no width would have all its corners in one point.
  Zone(part, middle, EyeRadius, gaze, 84, 39 * large, white);
  Zone(part, middle, EyeRadius, gaze, 39 * large, 35 * large, Dimmed(iris, 0.55f));
  Zone(part, middle, EyeRadius, gaze, 35 * large, 20 * large, iris);
  Zone(part, middle, EyeRadius, gaze, 20 * large, 0.3f, black);
  // Kind ones are wide open, and smile from below. Stern ones sink to the nose.
  const float open = (features.isWoman  ? 34
                      : features.isKind ? 27
                                        : 18) -
                     (IsOld(features) ? 6 : 0),
              slant = features.isKind ? 0.02f : -0.2f;
  // The light in them comes from the same side, and is below the lid.
  Vec3 shine = Vec3{-0.24f, std::sin(open * DegToRad) - 0.18f, 0.9f}.Normalized();
  Disc(part, middle + shine * (EyeRadius * 1.06f), 0.00036f, 0.00036f, {1, 1, 1});
  // The lid's axis leans back by the opening, so its edge, 90 degrees from the axis, lies just
  // that far above the way ahead. A negative slant leans the axis to the nose and lowers the edge
  // there.
  auto above = [&](float degrees) {
    return Vec3{side * slant, std::cos(degrees * DegToRad), -std::sin(degrees * DegToRad)};
  };
  Zone(part, middle, EyeRadius + 0.00025f, above(open), 90, 20, lid);
  Lashes(part, middle, above(open), side, features);
  // A smaller angle raises the lower lid, and that makes the smile.
  const float below = (features.isKind ? 32 : 38) * DegToRad;
  Zone(part, middle, EyeRadius + 0.00012f, {side * 0.1f, -std::cos(below), -std::sin(below)}, 90, 50,
       features.skin);
  // They meet before the temple: white would stand out beyond the cheek of whoever is seen from behind.
  Zone(part, middle, EyeRadius + 0.00016f, {side, 0, -0.1f}, 42, 0.3f, features.skin);
}

static void PaintedEye(Part& part, const Features& features, const Face& face, float side) {
  const float large = features.isWoman ? 1.14f : 1;
  // Dead eyes have fixed places and do not ask the face for its skin.
  if (features.isDead) {
    Disc(part, Milli(side * 2.7f, 51, 6.85f), 0.0018f, 0.0018f, black);
    return Ember(part, Milli(side * 2.6f, 51, 6.95f), 0.0009f, 0.001f, {0.80f, 1, 0.35f});
  }
  auto disc = [&](float x, float ahead, float wide, float high, Color color) {
    Disc(part, face.At(side * x, 51.1f, ahead), wide * large * 0.001f, high * large * 0.001f, color);
  };
  // White, iris, pupil and light lie one before another at 0.32, 0.65, 0.9 and 1.1 thousandths, so
  // that the later ones cover the earlier.
  disc(2.75f, 0.32f, 1.6f, 1.45f, white);
  disc(2.6f, 0.65f, 1.15f, 1.2f, IrisOf(features));
  disc(2.6f, 0.9f, 0.75f, 0.85f, black);
  Disc(part, face.At(side * 2.6f - 0.45f, 51.6f, 1.1f), 0.00032f, 0.00032f, {1, 1, 1});
  // Lids cover the upper third.
  const float thick = features.isWoman ? 0.35f : 0.7f;
  Carve(part,
        {face.At(side * 1.1f, 51.7f, 0.3f, 0.2f, 0.6f), face.At(side * 2, 52.4f, 0.4f, thick, 0.9f),
         face.At(side * 3.4f, 52.3f, 0.4f, thick, 0.9f), face.At(side * 4.7f, 51.5f, 0.2f, 0.2f, 0.5f)},
        features.isWoman ? black : Dimmed(features.skin, 0.8f), 5);
}

// Kind ones are arched, stern ones sink to the nose, and sad ones away from it.
static void Brows(Part& part, const Features& features, const Face& face, float raised) {
  const float heavy = features.isWoman ? 0.55f : 1, lift = features.isWoman ? 0.3f : 0;
  const float kind[] = {54, 54.6f, 54.5f, 53.5f}, stern[] = {52.9f, 53.6f, 54.1f, 53.8f},
              sad[] = {55.1f, 54.8f, 53.9f, 52.8f};
  // Sadness wins over kindness when both are set.
  const float* high = features.isSad ? sad : features.isKind ? kind : stern;
  const float thick[] = {0.15f, 0.85f, 0.65f, 0.05f};
  // Skin shows between their hairs where one sees it.
  const Color color = part.isSeenClose ? Lerp(features.brows, features.skin, 0.15f) : features.brows;
  const int steps = part.isSeenClose ? 9 : 3;
  for (float s : Sides) {
    // Just the brow on the side that raised points to goes up; the other stays. With 0.5 one rises
    // by 0.4, and a little less than that at its inner half.
    const float up = std::fmax(0.0f, raised * s) * 0.8f + lift;
    std::vector<Joint> brow;
    for (int i = 0; i <= steps; ++i) {
      const float along = 3 * Share(i, steps);
      // Held at 2 so that from + 1 stays inside the four heights. At the outer end along is 3,
      // which gives from = 2 and a share of 1.
      const int from = std::min(static_cast<int>(along), 2);
      const float share = along - static_cast<float>(from),
                  full = Lerp(thick[from], thick[from + 1], SmoothStep(0, 1, share));
      brow.push_back(face.At(
          s * (0.9f + 1.4f * along), Lerp(high[from], high[from + 1], share) + up * (0.5f + 0.15f * along),
          part.isSeenClose ? 0.25f : 0.5f, full * heavy, part.isSeenClose ? 0.45f * std::sqrt(full) : 0.6f));
    }
    Comb(part, brow, color, 7, 0.16f);
  }
}

// It grows out of the skin: a bridge, a round tip, and wings beside it.
static void Nose(Part& part, const Features& features, const Face& face, const Traits& traits) {
  // Widths and lengths come from the traits, but a woman's nose takes smaller shares of them.
  const float soft = features.isWoman ? 0.72f : 1, wide = traits.noseWide * (features.isWoman ? 0.85f : 1),
              tip = (features.isWoman ? 48.7f : 48.3f) - traits.noseLong * soft,
              hook = traits.hook * (features.isWoman ? 0.3f : 1);
  constexpr float root = 54;
  // How far the nose stands out from the skin at this place, in thousandths. A bridge that grows
  // towards the tip, a round tip and two wings are added up, and the last term draws the borders
  // below the skin. For a man without a hook the tip comes to about 1.8 + 1.28 - 0.15 = 2.9.
  auto out = [&](float x, float y) {
    auto near = [&](float aside, float up, float broad, float high) {
      const float across = (std::fabs(x) - aside * wide) / (broad * wide), along = (y - up) / high;
      return std::exp(-across * across - along * along);
    };
    const float down = Clamp01((root - y) / (root - tip)),
                below = std::max(tip + 0.25f * x * x / (wide * wide) - y, 0.0f),
                under = std::exp(-std::pow(below / 0.75f, 2.0f)),
                bridge = 0.3f + (1.5f * soft + 0.5f * hook * std::sin(Pi * down)) * down * down;
    return under * bridge * std::exp(-std::pow(x / (wide * (0.72f + 0.55f * down)), 2.0f)) *
               SmoothStep(0, 0.2f, down) +
           1.3f * soft * near(0, tip + 0.1f, 1.15f, 0.85f) + 0.95f * near(1.5f, tip - 0.1f, 0.6f, 0.8f) -
           std::max({Lerp(0.6f, 0.15f, SmoothStep(0, 0.3f, down)),
                     0.7f * SmoothStep(1.4f, 2.8f, std::fabs(x) / wide), 0.7f * SmoothStep(0.5f, 2, below)});
  };
  // A crowd is tested first, so a part that is both one of many and seen close gets the coarser of
  // the two fine grids.
  const int columns = part.isOneOfMany   ? 14
                      : part.isSeenClose ? 28
                                         : 6,
            rows = part.isOneOfMany   ? 15
                   : part.isSeenClose ? 30
                                      : 6;
  std::vector<Part::Knot> knots;
  std::vector<uint32_t> triangles;
  for (int row = 0; row <= rows; ++row)
    for (int column = 0; column <= columns; ++column) {
      const float x = Lerp(-3.2f, 3.2f, Share(column, columns)) * wide,
                  y = Lerp(tip - 2.3f, root, Share(row, rows));
      // Its edge lies below the skin.
      const bool isEdge = row == 0 || row == rows || column == 0 || column == columns;
      // The sunken border hides the seam between this patch and the skull.
      const Vec3 place = face.At(x, y, isEdge ? -0.9f : out(x, y));
      knots.push_back(
          {{.position = place}, features.isDead ? features.skin : Face::Flushed(features.skin, place)});
      // The last row and column have knots but begin no square. With 6 columns a row holds 7
      // knots, so row 1, column 2 has a = 9 and b = 16, and its triangles are 9, 17, 16 and 9, 10,
      // 17.
      if (row == rows || column == columns) continue;
      const auto a = static_cast<uint32_t>(row * (columns + 1) + column),
                 b = a + static_cast<uint32_t>(columns) + 1;
      triangles.insert(triangles.end(), {a, b + 1, b, a, a + 1, b + 1});
    }
  part.Skin(knots, triangles);
}

static void Mouth(Part& part, const Features& features, const Face& face, float raised) {
  const Color& skin = features.skin;
  const bool isRed = features.isWoman && !IsOld(features);
  const Color lips = isRed ? Color{skin.r * 0.84f, skin.g * 0.5f, skin.b * 0.56f}
                           : Color{skin.r * 0.9f, skin.g * 0.74f, skin.b * 0.74f};
  const float wide = features.isWoman  ? 2.0f
                     : features.isKind ? 2.6f
                                       : 2.1f,
              corner = features.isSad    ? 44.5f
                       : features.isKind ? 46
                                         : 45.1f;
  const float full = isRed ? 0.62f : 0.36f, middle = features.isWoman ? 45.3f : 44.9f;
  // As with the brows, raised lifts one corner alone, by up to 0.6, and gives a crooked smile.
  auto cornerAt = [&](float side, float further) {
    return Vec2{side * (wide + further), corner + std::fmax(0.0f, raised * side) * 0.6f + further * 0.3f};
  };
  const int steps = part.isSeenClose ? 5 : 2;
  auto curve = [&](float further, float up, float out, float thick, float deep, Color color) {
    std::vector<Joint> cuts;
    for (int i = -steps; i <= steps; ++i) {
      // The height follows the square of the way to the corner, which makes a curve. At the third
      // of 5 steps along is 0.6 and bent 0.36, so the lips still have 0.8 of their thickness. The
      // lower bound of 0.12 keeps the corners from vanishing.
      const float along = Share(std::abs(i), steps), bent = along * along;
      const Vec2 end = cornerAt(i < 0 ? -1.0f : 1.0f, further);
      cuts.push_back(face.At(end.x * along, Lerp(middle - 0.1f + up, end.y, bent), out * (1 - bent),
                             std::max(thick * std::sqrt(1 - bent), 0.12f), deep * (1 - 0.8f * bent)));
    }
    Carve(part, cuts, color, part.isSeenClose ? 8 : 5);
  };
  // From afar a single strip is enough, and the finer lips below are skipped.
  if (!part.isSeenClose) return curve(0, 0, 0.3f, full, 0.6f, lips);
  // They hardly stand out from the side, and the line between them ends in dimples.
  curve(0, full * 0.75f, 0, full * 0.5f, 0.5f, Dimmed(lips, 0.92f));
  curve(0, 0, -0.05f, full * 0.75f, 0.5f, lips);
  // Runs 0.2 further than the lips, so its ends show beyond them.
  curve(0.2f, full * 0.45f, 0.15f, 0.14f, 0.4f, Dimmed(lips, 0.62f));
}

// What the years have drawn: on the brow, and from the nose to the mouth.
static void Wrinkles(Part& part, const Face& face, Color skin) {
  auto line = [&](float side, const std::vector<Vec2>& places, float thick) {
    std::vector<Joint> cuts;
    for (const Vec2& place : places) {
      // Ends are recognized by their address, so the loop must go through the places by reference;
      // copies would never match.
      const bool isEnd = &place == &places.front() || &place == &places.back();
      cuts.push_back(face.At(side * place.x, place.y, 0, isEnd ? 0.05f : thick * 1.3f, 0.07f));
    }
    Carve(part, cuts, Dimmed(skin, 0.95f), 5);
  };
  line(1, {{-3.4f, 56}, {-1.6f, 56.4f}, {0, 56.2f}, {1.6f, 56.4f}, {3.4f, 56}}, 0.16f);
  line(1, {{-2.6f, 57.2f}, {-1.2f, 57.5f}, {0, 57.4f}, {1.2f, 57.5f}, {2.6f, 57.2f}}, 0.14f);
  // The lines of the brow list both halves themselves, while these are mirrored by the side.
  for (float s : Sides) line(s, {{2.1f, 48.2f}, {2.9f, 47.3f}, {3.5f, 46.2f}}, 0.13f);
}

static void Scar(Part& part, const Face& face) {
  Carve(part,
        {face.At(3.2f, 45.8f, -0.1f, 0.2f, 0.3f), face.At(4.1f, 47.8f, 0, 0.45f, 0.4f),
         face.At(4.8f, 49.4f, -0.1f, 0.2f, 0.3f)},
        {0.72f, 0.30f, 0.26f}, 4);
}

static void Ears(Part& part, Color skin) {
  for (float s : Sides) {
    Knob(part, Milli(s * 6.9f, 49.8f, -0.4f), Milli(1.1f, 2.1f, 1.4f), Dimmed(skin, 0.95f));
    if (part.isSeenClose) Knob(part, Milli(s * 7.5f, 50, 0.1f), Milli(0.6f, 1.2f, 0.8f), Dimmed(skin, 0.82f));
  }
}

// DollsEye sets the ball here and ClosedLids lays its skin around the same point, so both move
// together. PaintedEye has its own places.
Vec3 EyeAt(float side) { return Milli(side * 2.8f, 51.1f, 5.1f); }

// Skin that lies over the eyes, and runs out into brow and cheek.
void ClosedLids(Part& part, const Fighter& f, Color skin) {
  // Takes the sex from f.isWoman, which Head sets, so Head must have run before.
  const Features features{.skin = skin, .isWoman = f.isWoman};
  const Face face(features, f.traits, true);
  // Half a thousandth more than the eye, so that the ball does not break through the lid. Both the
  // measures and the formula below count in thousandths.
  constexpr float wide = 3.1f, high = 2.9f, round = (EyeRadius + 0.0005f) * 1000;
  for (float s : Sides) {
    const Vec3 eye = EyeAt(s) * 1000;
    // So far from the eye's middle.
    auto at = [&](float x, float y, float out = 0) {
      const Vec3 onSkin = face.At(eye.x + x, eye.y + y) * 1000;
      // Outside the ball the root would be negative, so it is held at 0 and the skin takes over.
      const float ball = eye.z + std::sqrt(std::max(round * round - x * x - y * y, 0.0f)),
                  edge = std::max(std::fabs(x) / wide, std::fabs(y) / high),
                  soft = 0.5f * std::log(std::exp(2 * ball) + std::exp(2 * (onSkin.z - 0.3f)));
      // The outer 14 percent of the patch sink to half a thousandth below the skin and hide its
      // border.
      return Milli(eye.x + x, eye.y + y, Lerp(soft, onSkin.z - 0.5f, SmoothStep(0.86f, 1, edge)) + out);
    };
    constexpr int steps = 20;
    std::vector<Part::Knot> knots;
    std::vector<uint32_t> triangles;
    for (int row = 0; row <= steps; ++row)
      for (int column = 0; column <= steps; ++column) {
        const Vec3 place = at(Lerp(-wide, wide, Share(column, steps)), Lerp(-high, high, Share(row, steps)));
        knots.push_back({{.position = place}, Face::Flushed(skin, place)});
        if (row == steps || column == steps) continue;
        const auto a = static_cast<uint32_t>(row * (steps + 1) + column), b = a + steps + 1;
        triangles.insert(triangles.end(), {a, b + 1, b, a, a + 1, b + 1});
      }
    part.Skin(knots, triangles);
    std::vector<Joint> lashes;
    // The lashes hang in an arc: -1.3 in the middle, and about -0.82 at 2.3 aside, where they are
    // also thinnest.
    for (float x : {-2.3f, -1.6f, -0.8f, 0.0f, 0.8f, 1.6f, 2.3f})
      lashes.push_back({at(x, 0.09f * x * x - 1.3f), 0.0002f * (1.1f - std::fabs(x) / 2.6f)});
    Carve(part, lashes, Lerp(skin, black, f.isWoman ? 0.85f : 0.6f), 6);
  }
}

Piece Head(const Features& features) {
  return [=](Fighter& f) {
    Part& part = f.wood;
    f.isWoman = features.isWoman;
    // This changes the fighter himself, so a second head on him would shorten it again.
    if (f.isWoman) f.traits.tall *= 0.95f;
    const Face face(features, f.traits, part.isSeenClose);
    Carve(part, face.Skull(), features.skin,
          part.isOneOfMany   ? 20
          : part.isSeenClose ? 32
                             : 8,
          [&](Part::Knot& corner) {
            Vec3& place = corner.corner.position;
            // The color is taken before the place is moved.
            if (!features.isDead) corner.color = Face::Flushed(features.skin, place);
            // Cuts lean with the jaw. Nose and mouth look for the skin at their own height.
            place = Lerp(face.Chiselled(place), face.At(place.x * 1000, place.y * 1000),
                         SmoothStep(0.001f, 0.004f, place.z) * SmoothStep(0.0425f, 0.0445f, place.y));
          });
    Nose(part, features, face, f.traits);
    Ears(part, features.skin);
    Mouth(part, features, face, f.traits.raised);
    for (float s : Sides) {
      // Dead fighters get painted eyes however close they are seen, because the glow is drawn
      // there.
      if (part.isSeenClose && !features.isDead) {
        DollsEye(part, features, s);
      } else {
        PaintedEye(part, features, face, s);
      }
    }
    Brows(part, features, face, f.traits.raised);
    if (part.isSeenClose && IsOld(features)) Wrinkles(part, face, features.skin);
    if (features.isScarred) Scar(part, face);
    part.Polish();
    // All that is carved above goes with the head, and the neck below with the trunk. The neck
    // reaches up to 48, inside the skull, so that no gap opens when the head turns.
    part.Follow(f.head);
    // Below the jaw it is dark.
    const float slim = features.isWoman ? 0.86f : 1;
    Carve(part,
          {Milli(0, 39.4f, -0.5f, 4 * slim, 3.5f), Milli(0, 42, -0.4f, 3.5f * slim, 3.3f * slim),
           Milli(0, 48, -0.8f, 3.7f * slim, 3.4f)},
          Dimmed(features.skin, 0.9f));
    part.Polish();
    f.FollowTrunk();
  };
}

// Its places are fixed and do not ask a Face. The dark mouth lies lowest, the teeth 0.4 further
// ahead at the middle, and the box in the color of the mouth covers one of them, so the order in
// depth matters.
Piece Grin() {
  return OnHead([](Part& part) {
    const Color within{0.40f, 0.14f, 0.12f};
    Carve(part,
          {Milli(-3.2f, 46.5f, 6.2f, 0.1f, 0.4f), Milli(-2.1f, 45.7f, 7.1f, 0.75f, 0.7f),
           Milli(0, 45.1f, 7.8f, 1.1f, 0.8f), Milli(2.1f, 45.7f, 7.1f, 0.75f, 0.7f),
           Milli(3.2f, 46.5f, 6.2f, 0.1f, 0.4f)},
          within, 8);
    Carve(part,
          {Milli(-2.6f, 46.3f, 6.9f, 0.1f, 0.4f), Milli(-1.6f, 45.95f, 7.6f, 0.4f, 0.5f),
           Milli(0, 45.7f, 8.2f, 0.5f, 0.6f), Milli(1.6f, 45.95f, 7.6f, 0.4f, 0.5f),
           Milli(2.6f, 46.3f, 6.9f, 0.1f, 0.4f)},
          white, 8);
    // One tooth is missing.
    part.Box(Milli(0.9f, 45.7f, 8.4f), Milli(0.6f, 1, 0.6f), within);
  });
}

}  // namespace Wardrobe
