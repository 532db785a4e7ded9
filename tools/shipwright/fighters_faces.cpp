// Faces of those who fight on foot, and of all others who are seen close.

#include "tools/shipwright/fighters.h"

namespace Wardrobe {

using Hide::Sides;

static const Color white{0.96f, 0.94f, 0.88f}, black{0.10f, 0.08f, 0.09f};

// A skull is a rounded box. Where it is seen close, eyes lie in it, and cheeks and chin stand out.
class Face {
 public:
  Face(const Features& features, const Traits& traits, bool isSeenClose)
      : isSeenClose(isSeenClose), jaw((features.isWoman ? 0.83f : 1) * traits.jaw), cheeks(traits.cheeks) {
    skull = {Milli(0, 40, 0, 3, 3),
             Milli(0, 42.6f, 1.1f, 4.1f * jaw, 4.3f),
             Milli(0, 45.4f, 0.7f, 6.2f * jaw, 6.1f),
             Milli(0, 50, 0.2f, 7, 6.9f),
             Milli(0, 54.6f, -0.2f, 6.9f, 6.8f),
             Milli(0, 57.8f, -0.4f, 5.6f, 5.7f),
             Milli(0, 59.7f, -0.5f, 3, 3.2f)};
  }

  const std::vector<Joint>& Skull() const { return skull; }

  Vec3 Chiselled(const Vec3& place) const {
    if (place.z < 0) return place;
    auto near = [&](float x, float y, float wide, float high) { return Near(place, x, y, wide, high); };
    float out = -1.3f * near(2.8f, 51, 1.9f, 1.9f) + 0.45f * near(2.4f, 54.2f, 2.6f, 1) +
                0.75f * cheeks * near(4.3f, 47.7f, 1.9f, 1.5f) + 0.8f * near(0, 43.4f, 1.9f, 1.2f) -
                0.5f * near(0, 44.7f, 2, 0.5f) + 0.45f * near(0, 46.2f, 2.4f, 1.2f);
    return place + Vec3{place.x, 0, place.z}.Normalized() * (out * 0.001f * Clamp01(place.z * 300));
  }

  // Blood shines through the cheeks.
  static Color Flushed(const Color& skin, const Vec3& place) {
    const float red = place.z > 0 ? Near(place, 4.4f, 48, 1.9f, 1.5f) : 0;
    return {skin.r, skin.g * (1 - 0.2f * red), skin.b * (1 - 0.2f * red), skin.a};
  }

  // So far aside of the middle and above the ground, and so far out from the skin.
  Vec3 At(float x, float y, float out = 0) const {
    size_t i = 1;
    while (i + 1 < skull.size() && skull[i].place.y < y * 0.001f) ++i;
    const Joint &low = skull[i - 1], &high = skull[i];
    float share = Clamp01((y * 0.001f - low.place.y) / (high.place.y - low.place.y));
    // The corners of a cut lie on such a curve.
    constexpr float bend = 2.44f;
    float aside = std::fmin(std::fabs(x) * 0.001f / Lerp(low.wide, high.wide, share), 1.0f);
    float ahead = Lerp(low.deep, high.deep, share) * std::pow(1 - std::pow(aside, bend), 1 / bend);
    Vec3 place{x * 0.001f, y * 0.001f, Lerp(low.place.z, high.place.z, share) + ahead};
    if (isSeenClose) place = Chiselled(place);
    return place + Vec3{place.x * 0.5f, 0, place.z}.Normalized() * (out * 0.001f);
  }
  Joint At(float x, float y, float out, float wide, float deep) const {
    return {At(x, y, out), wide * 0.001f, deep * 0.001f};
  }

 private:
  // From 1 at that place of both halves down to 0.
  static float Near(const Vec3& place, float x, float y, float wide, float high) {
    float aside = (std::fabs(place.x) * 1000 - x) / wide, up = (place.y * 1000 - y) / high;
    return std::exp(-aside * aside - up * up);
  }

  bool isSeenClose;
  float jaw, cheeks;
  std::vector<Joint> skull;
};

// The part of a ball between two angles from the way it looks, the wider one first.
static void Zone(Part& part, const Vec3& middle, float radius, const Vec3& way, float from, float to,
                 Color color) {
  constexpr int corners = 16;
  const Quat turn = Quat::FromTo(Up, way.Normalized());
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

// Whoever is fair has pale eyes.
static Color IrisOf(const Features& features) {
  return features.brows.r > 0.5f ? Color{0.20f, 0.40f, 0.52f} : Color{0.34f, 0.19f, 0.09f};
}

// A doll's eye: a painted ball, and lids that turn around it.
static void DollsEye(Part& part, const Features& features, float side) {
  const Vec3 middle = EyeAt(side), gaze{side * -0.07f, 0, 1};
  const float large = features.isWoman ? 1.1f : 1;
  const Color iris = IrisOf(features), lid = Dimmed(features.skin, 0.92f);
  Zone(part, middle, EyeRadius, gaze, 84, 34 * large, white);
  Zone(part, middle, EyeRadius, gaze, 34 * large, 30 * large, Dimmed(iris, 0.4f));
  Zone(part, middle, EyeRadius, gaze, 30 * large, 17 * large, iris);
  Zone(part, middle, EyeRadius, gaze, 17 * large, 0.3f, black);
  // The light in them comes from the same side.
  Vec3 shine = Vec3{-0.24f, 0.36f, 0.9f}.Normalized();
  Disc(part, middle + shine * (EyeRadius * 1.06f), 0.00036f, 0.00036f, {1, 1, 1});
  // Kind ones are wide open, and smile from below. Stern ones sink to the nose.
  const float open = features.isWoman  ? 33
                     : features.isKind ? 28
                                       : 20,
              slant = features.isKind ? 0.12f : -0.2f;
  auto above = [&](float degrees) {
    return Vec3{side * slant, std::cos(degrees * DegToRad), -std::sin(degrees * DegToRad)};
  };
  Zone(part, middle, EyeRadius + 0.00025f, above(open), 90, 20, lid);
  Zone(part, middle, EyeRadius + (features.isWoman ? 0.0006f : 0.0004f), above(open), 95, 85,
       features.isWoman ? black : Dimmed(features.skin, 0.6f));
  const float below = (features.isKind ? 40 : 46) * DegToRad;
  Zone(part, middle, EyeRadius + 0.00012f, {side * 0.1f, -std::cos(below), -std::sin(below)}, 90, 50,
       features.skin);
}

static void PaintedEye(Part& part, const Features& features, const Face& face, float side) {
  const float large = features.isWoman ? 1.14f : 1;
  if (features.isDead) {
    Disc(part, Milli(side * 2.7f, 51, 6.85f), 0.0018f, 0.0018f, black);
    return Ember(part, Milli(side * 2.6f, 51, 6.95f), 0.0009f, 0.001f, {0.80f, 1, 0.35f});
  }
  auto disc = [&](float x, float ahead, float wide, float high, Color color) {
    Disc(part, face.At(side * x, 51.1f, ahead), wide * large * 0.001f, high * large * 0.001f, color);
  };
  disc(2.75f, 0.32f, 1.6f, 1.6f, white);
  disc(2.6f, 0.65f, 1.1f, 1.2f, IrisOf(features));
  disc(2.6f, 0.9f, 0.7f, 0.8f, black);
  // Lids cover the upper third.
  const float thick = features.isWoman ? 0.3f : 0.45f;
  Carve(part,
        {face.At(side * 1.2f, 52, 0.2f, 0.2f, 0.5f), face.At(side * 2, 52.7f, 0.2f, thick, 0.7f),
         face.At(side * 3.4f, 52.7f, 0.2f, thick, 0.7f), face.At(side * 4.7f, 52, 0.2f, 0.2f, 0.5f)},
        features.isWoman ? black : Dimmed(features.skin, 0.8f), 4);
}

// Kind ones are arched.
static void Brows(Part& part, const Features& features, const Face& face) {
  const float heavy = features.isWoman ? 0.55f : 1;
  const float inner = features.isWoman || features.isKind ? 53.7f : 53,
              outer = features.isKind ? -0.3f : 0.7f;
  for (float s : Sides)
    Carve(part,
          {face.At(s * 0.9f, inner, 0.2f, 0.5f * heavy, 0.5f),
           face.At(s * 2, inner + 0.6f, 0.3f, 0.85f * heavy, 0.6f),
           face.At(s * 3.4f, inner + 0.8f, 0.3f, 0.75f * heavy, 0.6f),
           face.At(s * 5, inner + outer, 0.1f, 0.25f * heavy, 0.4f)},
          features.brows, 5);
}

static void Nose(Part& part, const Features& features, const Face& face, const Traits& traits) {
  const float wide = traits.nose * (features.isWoman ? 0.62f : 1),
              tip = (features.isWoman ? 48.9f : 48.4f) - traits.noseLength;
  const Color& skin = features.skin;
  const Color color = features.isDead ? skin : Color{skin.r, skin.g * 0.92f, skin.b * 0.92f};
  Carve(part,
        {face.At(0, 52, -0.3f, 0.8f, 0.7f), face.At(0, (52 + tip) / 2, 0.5f, 0.95f * wide, 1),
         face.At(0, tip, features.isWoman ? 0.8f : 1.1f, 1.45f * wide, 1.4f),
         face.At(0, tip - 1.2f, 0.5f, 0.9f * wide, 0.8f)},
        color, 6);
  for (float s : Sides)
    if (part.isSeenClose)
      Knob(part, face.At(s * 1.25f * wide, tip - 0.4f, 0.2f), Milli(0.8f * wide, 0.75f, 0.9f), color);
}

static void Mouth(Part& part, const Features& features, const Face& face) {
  const Color lips = features.isWoman ? Color{0.72f, 0.26f, 0.22f} : Dimmed(features.skin, 0.76f);
  const float wide = features.isWoman  ? 2.3f
                     : features.isKind ? 2.7f
                                       : 2.2f,
              corner = features.isKind ? 46.3f : 45.5f;
  const float full = features.isWoman ? 0.72f : 0.5f;
  Carve(part,
        {face.At(-wide, corner, 0, 0.15f, 0.3f), face.At(-wide / 2, 45.5f, 0.2f, full, 0.5f),
         face.At(0, 45.4f, 0.3f, full, 0.6f), face.At(wide / 2, 45.5f, 0.2f, full, 0.5f),
         face.At(wide, corner, 0, 0.15f, 0.3f)},
        lips, 5);
  if (!part.isSeenClose) return;
  // The line between them.
  Carve(part,
        {face.At(-wide - 0.3f, corner + 0.1f, 0.1f, 0.1f, 0.2f),
         face.At(-wide / 2, 45.8f, 0.55f, 0.17f, 0.3f), face.At(0, 45.6f, 0.7f, 0.17f, 0.35f),
         face.At(wide / 2, 45.8f, 0.55f, 0.17f, 0.3f), face.At(wide + 0.3f, corner + 0.1f, 0.1f, 0.1f, 0.2f)},
        Dimmed(lips, features.isWoman ? 0.62f : 0.5f), 5);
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
    if (part.isSeenClose) Knob(part, Milli(s * 7.5f, 50, 0.1f), Milli(0.6f, 1.2f, 0.8f), Dimmed(skin, 0.7f));
  }
}

Vec3 EyeAt(float side) { return Milli(side * 2.8f, 51.1f, 5.1f); }

void ClosedLids(Part& part, Color skin) {
  const Vec3 above{0, 0.76f, 0.64f};
  for (float s : Sides) {
    Zone(part, EyeAt(s), EyeRadius + 0.0005f, above, 90, 10, skin);
    Zone(part, EyeAt(s), EyeRadius + 0.0007f, above, 94, 87, Dimmed(skin, 0.5f));
  }
}

Piece Head(const Features& features) {
  return [=](Fighter& f) {
    Part& part = f.wood;
    const Face face(features, f.traits, part.isSeenClose);
    Carve(part, face.Skull(), features.skin, part.isSeenClose ? 32 : 8, [&](Part::Knot& corner) {
      Vec3& place = corner.corner.position;
      if (!features.isDead) corner.color = Face::Flushed(features.skin, place);
      place = face.Chiselled(place);
    });
    Nose(part, features, face, f.traits);
    Ears(part, features.skin);
    Mouth(part, features, face);
    for (float s : Sides) {
      if (part.isSeenClose && !features.isDead) {
        DollsEye(part, features, s);
      } else {
        PaintedEye(part, features, face, s);
      }
    }
    Brows(part, features, face);
    if (features.isScarred) Scar(part, face);
    part.Polish();
    part.Follow(f.head);
  };
}

Piece Grin() {
  return OnHead([](Part& part) {
    Carve(part,
          {Milli(-2.8f, 46.5f, 7, 0.3f, 0.6f), Milli(-1.4f, 45.7f, 7.7f, 1.1f, 0.6f),
           Milli(1.4f, 45.7f, 7.7f, 1.1f, 0.6f), Milli(2.8f, 46.5f, 7, 0.3f, 0.6f)},
          black, 6);
    // One tooth is missing.
    for (float x : {-1.7f, -0.6f, 1.6f}) part.Box(Milli(x, 46.1f, 8.2f), Milli(0.9f, 0.9f, 0.3f), white);
  });
}

}  // namespace Wardrobe
