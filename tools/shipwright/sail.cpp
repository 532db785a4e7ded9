#include "tools/shipwright/sail.h"

#include <algorithm>

namespace {

constexpr float StripWidth = 0.036f;

}  // namespace

void Carry(Part& pole, const Edge& ends, const Edge& ways) {
  pole.Furl(
      [&](Vec3 point) { return ways.At(Dot(point - ends.from, ends.Way()) / ends.Way().LengthSquared()); });
}

Vec3 Sail::At(float across, float down) const {
  float wide = std::sin(across * Pi), tall = std::sin(down * Pi);
  auto flat = [&](float reach) { return Lerp(spar.At(across), far.At(across), reach); };
  switch (cut) {
    case Cut::Square:
      return flat(down * (1 - Arch * wide * down)) +
             belly * (wide * std::sin(down * Pi * 0.62f) * 0.8f + tall * 0.1f);
    case Cut::Triangle:
      return flat(down) + belly * (tall * (0.45f + 0.55f * wide));
    case Cut::Gaff:
      return flat(down) + belly * (tall * std::sin(across * Pi * 0.8f));
    case Cut::Panel:
      break;
  }
  return flat(down) + belly * (tall * (0.4f + 0.6f * wide));
}

Pose Sail::Frame() const {
  Vec3 along = spar.Way().Normalized(), away = far.At(0.5f) - spar.At(0.5f);
  away = away - along * Dot(away, along);
  return {spar.At(0.5f), Quat::LookRotation(away, Cross(away, along))};
}

Part Sail::Sew(const Measures& m, int number) const {
  Pose frame = Frame();
  Vec3 away = frame.rotation * Forward, along = bundle.Way().Normalized();
  // Its sides when it is furled: what has looked to one side still does.
  Vec3 aside = Cross(spar.Way(), away);
  aside = (aside - along * Dot(aside, along)).Normalized();
  Vec3 top = Cross(along, aside);
  // Along a mast it lies on the side of its canvas.
  if (Dot(top, Up + away * 0.3f) < 0) top = -top;
  // As somebody sees it who looks at its front.
  Vec3 right = Cross(Up, Cross(away, spar.Way())).Normalized();
  float strips = std::max(std::round(spar.Way().Length() / StripWidth), 1.0f);
  // A short one is thin as well, or it would be a lens.
  float roll = std::min(
      {0.004f + (far.At(0.5f) - frame.position).Length() * 0.03f, bundle.Way().Length() * 0.025f, 0.015f});

  auto corner = [&](float across, float down) {
    // A gaff sail hangs from its gaff, and not from its boom: so it is torn at its foot.
    float hung = cut == Cut::Gaff ? 1 - down : down;
    // The joints of a triangle run side by side to its foot, and not all into its corner.
    const float seam = cut == Cut::Triangle ? Lerp(across, 1.0f, down) : across;
    Corner corner{At(across, down), {-1, -1}, {static_cast<float>(1 + 40 * number) + seam * strips, hung}};
    if (arms) {
      Vec3 off = (corner.position - arms->middle) / arms->size;
      corner.picture = {0.5f + Dot(off, right), 0.5f + off.y};
    }
    // A roll that is fattest in the middle. It hangs below a yard, and lies on all else; the shader lights
    // it.
    float fat = roll * (0.4f + 0.6f * std::sin(across * Pi)), turn = hung * 2 * Pi;
    Vec3 around = top * (std::cos(turn) + (cut == Cut::Square ? -1 : 1)) + aside * std::sin(turn);
    if (cut != Cut::Panel) corner.furl = bundle.At(across) + around * fat - corner.position;
    return corner;
  };
  // Neighbours are of different canvas, or they would look like one sail with a ragged foot.
  Color canvas = Darker(m.sail, 1 - 0.11f * static_cast<float>(number % 3)).WithAlpha(atHalf);
  Part part;
  if (cut == Cut::Panel) {
    part.Cloth(4, 3, corner, canvas);
    return part;
  }
  part.Cloth(6, 5, corner, canvas);
  // A rope is sewn to each side.
  float thick = 0.008f / spar.Way().Length();
  Color rope = Lerp(canvas, RopeColor, 0.7f).WithAlpha(atHalf);
  for (float from : {-thick, 1.0f})
    part.Cloth(
        1, 5, [&](float across, float down) { return corner(from + across * thick, down); }, rope);
  if (cut != Cut::Gaff) return part;

  Part gaff;
  gaff.Pole(far.from, far.At(1.06f), 0.005f, 0.003f, 5, m.Timber().WithAlpha(atHalf));
  Vec3 rest = away * (2 * roll);
  Carry(gaff, far, {bundle.from + rest - far.from, bundle.At(0.8f) + rest - far.to});
  part.Join(gaff);
  return part;
}

Part Sail::Sheets() const {
  Part part;
  for (size_t end = 0; end < cleats.size(); ++end) {
    auto across = static_cast<float>(end);
    Part rope;
    rope.Rope(far.At(across), cleats[end], 0.001f, RopeColor.WithAlpha(atHalf));
    Carry(rope, {far.At(across), cleats[end]}, {bundle.At(across) - far.At(across), {}});
    part.Join(rope);
  }
  return part;
}
