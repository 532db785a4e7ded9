/*
 * Turns rows of cuts or outlines into the skins of rounded things. Carve, Comb and Knob hand their
 * cuts to Cover, which sets corners around each cut, joins them in a Skin, lets a worker change
 * them and closes both ends; Lay makes its own outlines and goes through Wrap, which leaves the
 * ends open. For what is seen close, Carve and Comb first put more cuts between the given ones.
 * Timber, logs and embers are made as parts of their own and then joined to the part.
 */
#include "tools/shipwright/carving.h"

#include <algorithm>
#include <array>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/greenery.h"
#include "tools/shipwright/masonry.h"

namespace {

// A point of a cut by its axes.
Vec3 OnCut(const Joint& cut, float angle, const Vec3& aside, const Vec3& front) {
  constexpr float squareness = 0.82f;
  // A fractional power of a negative number is not a number, so the sign is put back afterwards.
  // At 45 degrees 0.71 becomes 0.75, which pushes the outline out toward its corners.
  auto out = [](float along) { return std::copysign(std::pow(std::fabs(along), squareness), along); };
  return cut.place + aside * (out(std::sin(angle)) * cut.wide) + front * (out(std::cos(angle)) * cut.deep);
}

// Each cut faces as the one before it, or what is between them would be twisted.
Outline Corners(const Joint& cut, const Vec3& way, int sides, Vec3& before) {
  Vec3 front = Cross(Right, way).Normalized();
  // Where the way runs nearly along Right, the cross product shrinks toward nothing. The front of
  // the cut before is taken instead, less its share along the way, so that it stays at right
  // angles to it.
  if (std::fabs(way.x) > 0.7f) {
    front = before == Vec3{} ? Forward : before;
    front = (front - way * Dot(front, way)).Normalized();
  }
  if (Dot(front, before) < 0) front = -front;
  before = front;
  Vec3 aside = Cross(way, front);
  Outline corners;
  // The half step puts a plane ahead and not a corner: with eight sides the first corners are at
  // 22.5 and 67.5 degrees.
  for (int side = 0; side < sides; ++side)
    corners.push_back(
        OnCut(cut, 2 * Pi * (static_cast<float>(side) + 0.5f) / static_cast<float>(sides), aside, front));
  return corners;
}

// Nobody who stands before it sees the corners of a curve that is so near to round.
float Unseen(const Part& part) { return part.isOneOfMany ? 0.0003f : 0.0001f; }

int SidesSeenClose(const std::vector<Joint>& cuts, int sides, float unseen) {
  float radius = 0;
  for (const Joint& cut : cuts) radius = std::max(radius, std::max(cut.wide, cut.deep));
  // So thin a thing keeps the sides it was given. A radius of 0 would divide by zero below, and
  // one under half of unseen would leave the range of acos.
  if (radius <= 2 * unseen) return sides;
  // The middle of a side lies radius * (1 - cos(Pi / sides)) inside the true circle, and that may
  // be unseen at most. For a radius of 0.01 and 0.0001 unseen, acos(0.99) is 0.1415, the quotient
  // 11.1, and so there are 24 sides. The number is even unless more sides were asked for.
  return std::max(sides, 2 * static_cast<int>(std::ceil(Pi / 2 / std::acos(1 - unseen / radius))));
}

// How steeply a curve runs through the middle one of three values, so that it never leaves what is between
// them.
float Slope(float before, float after) {
  // The harmonic mean stays below twice the smaller step: 1 and 3 give 1.5. At a peak, a hollow or
  // a level stretch it is 0, and the curve runs flat there.
  return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

// With a cut more between each two that would show an edge, or between all.
std::vector<Joint> Rounded(const std::vector<Joint>& cuts, float unseen, bool everywhere = false) {
  using Numbers = std::array<float, 5>;
  auto numbers = [&](size_t i) {
    const Joint& cut = cuts[i];
    return Numbers{cut.place.x, cut.place.y, cut.place.z, cut.wide, cut.deep};
  };
  std::vector<Joint> rounded{cuts.front()};
  for (size_t i = 1; i < cuts.size(); ++i) {
    Numbers from = numbers(i - 1), to = numbers(i), middle{};
    float bow = 0;
    for (size_t n = 0; n < middle.size(); ++n) {
      float step = to[n] - from[n];
      // The first and the last cut have no neighbour beyond them, so the step itself serves as the
      // slope. Two cuts alone therefore have no bow.
      float start = i > 1 ? Slope(from[n] - numbers(i - 2)[n], step) : step;
      float end = i + 1 < cuts.size() ? Slope(step, numbers(i + 1)[n] - to[n]) : step;
      // The middle of a cubic curve with these slopes. Widths of 0, 1 and 1 give a start of 1 and
      // an end of 0 between the first two, so the middle is 0.5 + 0.125.
      middle[n] = (from[n] + to[n]) / 2 + (start - end) / 8;
      bow = std::max(bow, std::fabs(start - end) / 8);
    }
    if (everywhere || bow > unseen)
      rounded.push_back({{middle[0], middle[1], middle[2]}, middle[3], middle[4]});
    rounded.push_back(cuts[i]);
  }
  return rounded;
}

std::vector<Joint> SeenClose(const Part& part, const std::vector<Joint>& cuts, bool isWorked) {
  const float unseen = Unseen(part);
  const std::vector<Joint> once = Rounded(cuts, unseen, isWorked);
  // The second pass halves the stretches again, along the curve that the first one found. Worked
  // all over, five cuts become nine and then seventeen.
  return part.isOneOfMany ? once : Rounded(once, unseen, isWorked);
}

struct Skin {
  std::vector<Part::Knot> knots;
  std::vector<uint32_t> triangles;

  uint32_t Add(const Vec3& place, Color color) {
    knots.push_back({{.position = place}, color});
    return static_cast<uint32_t>(knots.size() - 1);
  }
  // Outlines must all have as many corners as the first, and the skin must still be empty: corner
  // n of outline k is found again as knot k * around + n.
  void Wrap(const std::vector<Outline>& outlines, Color color) {
    const auto around = static_cast<uint32_t>(outlines.front().size());
    for (const Outline& outline : outlines)
      for (const Vec3& corner : outline) Add(corner, color);
    for (uint32_t first = 0; first + around < knots.size(); first += around)
      for (uint32_t side = 0; side < around; ++side) {
        // The remainder leads from the last side back to corner 0 and closes the ring.
        uint32_t a = first + side, b = first + (side + 1) % around;
        triangles.insert(triangles.end(), {a, b + around, a + around, a, b, b + around});
      }
  }
};

}  // namespace

Vec3 OnCut(const Joint& cut, float degrees) { return OnCut(cut, degrees * DegToRad, Right, Forward); }

// Works on a corner, which has a number on its cut.
using Worker = std::function<void(Part::Knot& corner, const Joint& cut, size_t number)>;

static void Cover(Part& part, const std::vector<Joint>& cuts, Color color, int sides, const Worker& work) {
  std::vector<Outline> outlines;
  Vec3 firstWay, way, front;
  for (size_t i = 0; i < cuts.size(); ++i) {
    // An inner cut faces along the line from the cut before it to the one after, so that it halves
    // the bend; an end has just its one neighbour to go by.
    way = (cuts[std::min(i + 1, cuts.size() - 1)].place - cuts[i ? i - 1 : 0].place).Normalized();
    if (i == 0) firstWay = way;
    outlines.push_back(Corners(cuts[i], way, sides, front));
  }
  Skin skin;
  skin.Wrap(outlines, color);
  const auto around = static_cast<uint32_t>(sides), last = static_cast<uint32_t>(skin.knots.size()) - around;
  // The worker runs before the two end points are added. They belong to no outline, and i / around
  // would run past the cuts.
  for (size_t i = 0; work && i < skin.knots.size(); ++i) work(skin.knots[i], cuts[i / around], i % around);
  // Each end is a little rounded.
  auto end = [&](const Joint& cut, const Vec3& out) {
    return skin.Add(cut.place + out * (0.2f * std::min(cut.wide, cut.deep)), color);
  };
  const uint32_t low = end(cuts.front(), -firstWay), high = end(cuts.back(), way);
  for (uint32_t side = 0; side < around; ++side) {
    uint32_t next = (side + 1) % around;
    // The two ends go round in opposite directions, so that both look outward.
    skin.triangles.insert(skin.triangles.end(), {low, next, side, high, last + side, last + next});
  }
  part.Skin(skin.knots, skin.triangles);
}

void Carve(Part& part, const std::vector<Joint>& cuts, Color color, int sides, const Chisel& chisel) {
  if (!part.isSeenClose) return Cover(part, cuts, color, sides, {});
  // With a chisel there are new cuts everywhere, even on straight stretches, or it would find no
  // corners there to move.
  const std::vector<Joint> rounded = SeenClose(part, cuts, !!chisel);
  Worker work;
  if (chisel) work = [&](Part::Knot& corner, const Joint&, size_t) { chisel(corner); };
  Cover(part, rounded, color, SidesSeenClose(rounded, sides, Unseen(part)), work);
}

void Comb(Part& part, const std::vector<Joint>& cuts, Color color, int strands, float deep,
          const Chisel& chisel) {
  // No strand is quite like the next one.
  auto own = [](size_t strand) { return 0.5f + 0.5f * std::sin(static_cast<float>(strand) * 2.4f); };
  // From afar a strand is a single corner with a shade of its own, ten of them at most, and the
  // chisel is not called.
  if (!part.isSeenClose)
    return Cover(part, cuts, color, std::min(strands, 10),
                 [&](Part::Knot& corner, const Joint&, size_t number) {
                   corner.color = Dimmed(color, 0.84f + 0.16f * own(number));
                 });
  const size_t corners = part.isOneOfMany ? 2 : 3;
  Cover(part, SeenClose(part, cuts, !!chisel), color, strands * static_cast<int>(corners),
        [&](Part::Knot& corner, const Joint& cut, size_t number) {
          // Corners of one strand share their luck: with three to a strand, numbers 3, 4 and 5 all
          // belong to strand 1.
          const float luck = own(number / corners);
          corner.color = Dimmed(color, number % corners ? 0.9f + 0.2f * luck : 0.86f - 0.14f * luck);
          Vec3& place = corner.corner.position;
          // The first corner of each strand is its furrow, drawn toward the middle of the cut.
          // With a depth of 0.07 it goes in by 0.028 to 0.098 of the way.
          if (number % corners == 0) place = Lerp(place, cut.place, deep * (0.4f + luck));
          if (chisel) chisel(corner);
        });
}

void AddTimber(Part& part, Vec3 from, Vec3 to, float thick, Color color) {
  Part timber;
  // Both ends are bevelled: they begin at 0.7 of the thickness and reach all of it after 0.15. The
  // beam must be longer than both bevels together, or the cuts would pass each other.
  const float length = (to - from).Length(), edge = 0.15f * thick;
  auto cut = [&](float up, float inward) { return Oblong(Up * up, thick - 2 * inward, thick - 2 * inward); };
  timber.Loft({cut(0, edge), cut(edge, 0), cut(length - edge, 0), cut(length, edge)}, color);
  timber.Grain();
  // It was built upright from the origin, so one turn from Up and one shift lay it between its
  // ends.
  part.Join(timber, {from, Quat::FromTo(Up, to - from)});
}

void AddLog(Part& part, Chance& chance, Vec3 from, Vec3 to, float thick) {
  // The bark goes in around both ends, up to the wood.
  constexpr float places[] = {0, 0, 0.16f, 0.34f, 0.5f, 0.68f, 0.84f, 1, 1};
  // Each third side is a furrow, which makes nine of them around the trunk.
  constexpr int rings = std::size(places), sides = 27;
  const float length = (to - from).Length();
  Part trunk;
  trunk.Tube(rings, sides, [&](int ring, int side) {
    bool isEnd = ring == 0 || ring == rings - 1;
    // Furrows run along it, narrow and dark, and none is equally deep everywhere.
    float furrow = side % 3 ? 0 : chance(0.25f, 1), turned = chance(-3, 3),
          wide = thick * (isEnd ? 0.7f : 1.02f - 0.1f * furrow);
    Vec3 place =
        Up * (length * places[ring]) + Quat::Yaw(turned - 360 * Share(side % sides, sides)) * Forward * wide;
    return Part::Knot{{place}, Darker(bark, (1 - 0.55f * furrow) * chance(0.88f, 1.08f))};
  });
  constexpr Color wood{0.80f, 0.62f, 0.40f}, heart{0.66f, 0.46f, 0.28f};
  for (float end : {-1.0f, 1.0f}) {
    Vec3 cut = Up * (end < 0 ? 0 : length), out = Up * (end * thick * 0.05f);
    // The bark leaves a hole of 0.7 of the thickness, and its deepest furrow is still 0.92 wide. A
    // disc of 0.88 covers the one and stays inside the other. The narrower discs after it stand
    // out further, or they would be hidden in it.
    trunk.Pole(cut - out, cut + out, thick * 0.88f, thick * 0.86f, 10, wood);
    trunk.Pole(cut, cut + out * 1.4f, thick * 0.5f, thick * 0.48f, 9, heart);
    trunk.Pole(cut, cut + out * 1.8f, thick * 0.36f, thick * 0.34f, 8, wood);
  }
  trunk.Grain();
  part.Join(trunk, {from, Quat::FromTo(Up, to - from)});
}

void Knob(Part& part, Vec3 middle, Vec3 size, Color color, int sides) {
  std::vector<float> heights{-0.8f, 0, 0.8f};
  if (part.isSeenClose) heights = {-0.98f, -0.8f, -0.42f, 0, 0.42f, 0.8f, 0.98f};
  std::vector<Joint> cuts;
  for (float up : heights) {
    // On a round body a cut at 0.8 of the half height is 0.6 as wide. No height is 1, where the
    // cut would shrink to a point; Cover closes what is left.
    float out = std::sqrt(1 - up * up);
    cuts.push_back({middle + Up * (up * size.y), size.x * out, size.z * out});
  }
  Cover(part, cuts, color, part.isSeenClose ? SidesSeenClose(cuts, sides, Unseen(part)) : sides, {});
}

void Wrap(Part& part, const std::vector<Outline>& outlines, Color color, const Chisel& chisel) {
  Skin skin;
  skin.Wrap(outlines, color);
  if (chisel) std::ranges::for_each(skin.knots, chisel);
  part.Skin(skin.knots, skin.triangles);
}

void Lay(Part& part, const std::function<Joint(float)>& cutAt, Vec2 heights, Vec2 degrees, float thick,
         Color color, const Chisel& chisel) {
  const bool isWorked = chisel && part.isSeenClose;
  // Steps are a third as long for the chisel and twice as long from afar. A height of 11 has 5
  // rows, 15 when worked, and 3 from afar, since parts of a row are rounded up.
  const float fine = isWorked ? 3 : part.isSeenClose ? 1 : 0.5f;
  auto stepsOf = [&](const Vec2& range, float step) {
    return std::max(1, static_cast<int>(std::ceil((range.y - range.x) / step * fine)));
  };
  const int rows = stepsOf(heights, 2.2f), columns = stepsOf(degrees, 11);
  std::vector<Outline> outlines;
  auto add = [&](float height, float out) {
    const Joint cut = cutAt(height);
    auto at = [&](int column, float room) {
      // Thickness is given in thousandths of the unit that the cuts are measured in.
      room *= 0.001f;
      return OnCut({cut.place, cut.wide + room, cut.deep + room},
                   Lerp(degrees.x, degrees.y, Share(column, columns)));
    };
    Outline& outline = outlines.emplace_back();
    for (int column = 0; column <= columns; ++column)
      outline.push_back(at(column, isWorked && column % columns == 0 ? out * 0.4f : out));
    // Back along the inside, a little within the body, so that the outline is closed and no gap
    // shows beneath the cloth. Degrees must rise for it to run clockwise.
    for (int column = columns; column >= 0; --column) outline.push_back(at(column, -0.3f));
  };
  // Its hems are sewn down.
  add(heights.x - 0.1f, 0);
  for (int row = 0; row <= rows; ++row) add(Lerp(heights.x, heights.y, Share(row, rows)), thick);
  add(heights.y + 0.1f, 0);
  Wrap(part, outlines, color, [&](Part::Knot& corner) {
    if (isWorked) chisel(corner);
    // Comes after the chisel, so whatever picture that has set is replaced.
    corner.corner.picture = woven;
  });
}

void Disc(Part& part, Vec3 middle, float wide, float high, Color color) {
  Outline outline;
  const int corners = part.isSeenClose ? 16 : 12;
  for (int corner = 0; corner < corners; ++corner) {
    float angle = 2 * Pi * (static_cast<float>(corner) + 0.5f) / static_cast<float>(corners);
    outline.push_back(middle + Vec3{std::sin(angle) * wide, std::cos(angle) * high, 0});
  }
  part.Face(outline, Forward, color);
}

void Ember(Part& part, Vec3 middle, float wide, float high, Color color) {
  Part ember;
  // Must be known before Disc is called, which chooses its number of corners by it.
  ember.isSeenClose = part.isSeenClose;
  Disc(ember, middle, wide, high, color);
  ember.Kindle();
  part.Join(ember);
}
