/*
 * Turns the measures of a sea creature into skin: a body bent around the z axis, jaws with teeth,
 * eyes and fins, all added to the caller's part. BentBody and Jaw each have a Surface function
 * that maps two coordinates to a point, and rings, scales, facets and teeth take their corners
 * from there. Jaws are reckoned for the side of +z and mirrored by OnSide. Nothing is kept between
 * calls, but the measures must be filled in before anything is built.
 */
#include "tools/shipwright/swimmer.h"

#include <algorithm>

#include "tools/shipwright/draft.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"

namespace {

// A jaw in section, from the lip to the crown: shares of its width and its height.
constexpr Vec2 JawSection[] = {{0.92f, 0},     {1.04f, 0.16f}, {0.95f, 0.55f},
                               {0.62f, 0.95f}, {0.3f, 0.88f},  {0, 1}};
// Jaw::Build has one colour for each of these five bands, so a further corner in the section needs
// a further colour there.
constexpr int JawBands = std::size(JawSection) - 1;

// Between the entries of a list.
template <class T, class Read>
auto Between(const T& list, float place, Read read) {
  // Held to the last pair, so that a place right at the end still has a successor: with six
  // corners, place 5 gives pair 4 and a share of 1. The list needs two entries or more, and the
  // place must not be negative.
  size_t before = std::min(static_cast<size_t>(place), std::size(list) - 2);
  return Lerp(read(list[before]), read(list[before + 1]), place - static_cast<float>(before));
}

// A plate as two facets, on both sides of the head. Its last two corners lie in the shade of the next one.
void Facets(Part& part, const Vec3 (&corners)[4], const Vec3& facing, Color color) {
  for (float side : BothSides)
    for (int half : {1, 3}) {
      Color lit = Hide::Mottled(color, corners[half], 0.16f), shaded = Darker(lit, 0.5f);
      std::vector<Part::Knot> knots{{{OnSide(corners[0], side)}, lit},
                                    {{OnSide(corners[half], side)}, half == 1 ? lit : shaded},
                                    {{OnSide(corners[2], side)}, shaded}};
      Vec3 root = knots[0].corner.position;
      Vec3 normal = Cross(knots[1].corner.position - root, knots[2].corner.position - root);
      // Mirroring turns the winding round, so the order of the corners is set by measuring the
      // normal against `facing`, which is mirrored too.
      if (Dot(normal, OnSide(facing, side)) < 0) std::swap(knots[1], knots[2]);
      part.Skin(knots, {0, 1, 2});
    }
}

}  // namespace

// ---- the body

Pose BentBody::PoseAt(float degrees) const {
  // The heading comes from two middles one degree apart, so it follows a bend that changes along
  // the body and not only a circle. On a circle, 0 degrees looks along +x and 90 degrees straight
  // down.
  auto middle = [&](float at) { return Quat::AxisAngle(Forward, -at) * Up * girthAt(at).bend; };
  Vec3 way = middle(degrees + 0.5f) - middle(degrees - 0.5f);
  return {middle(degrees), Quat::AxisAngle(Forward, std::atan2(way.y, way.x) * RadToDeg)};
}

Vec3 BentBody::Surface(float degrees, float around, float lift) const {
  Girth girth = girthAt(degrees);
  // `around` 0 is up by `height`, 0.5 is toward +z by `width`, and -1 and 1 meet below. Both
  // measures are thus taken from the middle, not from edge to edge.
  Vec3 out{0, girth.height * std::cos(around * Pi), girth.width * std::sin(around * Pi)};
  return (PoseAt(degrees) * Pose{out * (1 + lift)}).position;
}

void BentBody::Skin(Part& part, int firstRing, int lastRing, const Paint& paint) const {
  for (int ring = firstRing; ring < lastRing; ++ring) {
    // Each ring laps over the one behind it, and lies in the shade of the one before.
    constexpr float lap = 0.04f;
    // The front runs an eighth of a step too far, under the lifted rear of the next ring. With a
    // step of 8, ring 2 covers 16 to 25 and ring 3 begins at 24.
    float rear = DegreesOf(ring), front = rear + step * 1.125f;
    std::vector<Part::Knot> knots;
    std::vector<uint32_t> triangles;
    for (int side = 0; side <= sides; ++side) {
      float around = 2 * Share(side, sides) - 1;
      Color color = paint(ring, around);
      auto next = static_cast<uint32_t>(knots.size());
      knots.push_back({{Surface(rear, around, lap)}, color});
      knots.push_back({{Surface(front, around)}, Darker(color, 0.45f)});
      if (side < sides)
        triangles.insert(triangles.end(), {next, next + 2, next + 3, next, next + 3, next + 1});
    }
    part.Skin(knots, triangles);
  }
}

void BentBody::Scale(Part& part, float degrees, float around, Vec2 size, float lift, Color color,
                     Color rim) const {
  // The 0.04 equals `lap` in Skin, so the low edge of a scale is level with the lifted rear of a
  // ring. `size.x` is in degrees, `size.y` in the units of `around`.
  auto knot = [&](float along, float across, float high, const Color& paint) {
    return Part::Knot{{Surface(degrees + along * size.x, around + across * size.y, 0.04f + high * lift)},
                      paint};
  };
  // Its root lies in the shade of those before it.
  Color shade = Darker(color, 0.3f), edge = Lerp(color, rim, 0.5f);
  part.Skin({knot(-0.4f, 0, 1, color), knot(1, 0, 0, shade), knot(0.6f, -0.85f, 0, shade),
             knot(-0.3f, -1, 0.35f, edge), knot(-1, 0, 0.85f, rim), knot(-0.3f, 1, 0.35f, edge),
             knot(0.6f, 0.85f, 0, shade)},
            {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 1});
}

// ---- the head

Vec3 Jaw::Surface(float along, float around) const {
  // Width and height of the rib multiply the shares of the section, and `up` turns the result
  // over: at `around` 1 the lower jaw lies a full height below the lip, at z 0.
  Vec2 place = Between(ribs, along, [](const Rib& rib) { return Vec2{rib.x, rib.lip}; });
  Vec2 size = Between(ribs, along, [](const Rib& rib) { return Vec2{rib.width, rib.height}; });
  Vec2 share = Between(JawSection, around * JawBands, [](Vec2 corner) { return corner; });
  return {place.x, place.y + up * size.y * share.y, size.x * share.x};
}

void Jaw::Build(Part& part) const {
  const Color bands[] = {lips, cheek, crown, Darker(crown, 0.8f), crown};
  for (size_t rib = 0; rib + 1 < ribs.size(); ++rib) {
    float rear = static_cast<float>(rib), front = rear + 1;
    auto axis = [&](float along) { return OnSide(Surface(along, 0.3f), 0); };
    for (int band = 0; band < JawBands; ++band) {
      float low = Share(band, JawBands), high = Share(band + 1, JawBands);
      Facets(part, {Surface(rear, low), Surface(rear, high), Surface(front, high), Surface(front, low)},
             Surface(rear + 0.5f, (low + high) / 2) - axis(rear + 0.5f), bands[band]);
    }
    // Inside it is hollow, and glows toward the throat.
    auto ridge = [&](float along) { return OnSide(Surface(along, 0), 0.7f); };
    // From the throat at the hinge to the gums at the tip; with five ribs the shares are 0, 0.58,
    // 0.82 and 1. Two ribs would divide 0 by 0, so a jaw needs at least three.
    Color inside = Lerp(throat, gums, std::sqrt(rear / static_cast<float>(ribs.size() - 2)));
    Facets(part, {Surface(rear, 0), ridge(rear), ridge(front), Surface(front, 0)}, Up * -up, gums);
    float fold = rear + 0.7f;
    Facets(part, {ridge(rear), axis(rear), axis(fold), ridge(fold)}, Up * -up, inside);
    Facets(part, {ridge(fold), axis(fold), axis(front), ridge(front)}, Up * -up, Darker(inside, 0.7f));
  }
}

void Jaw::Teeth(Part& part, Vec2 stretch, int count, const std::vector<float>& lengths, Color color) const {
  // `count` must be 2 or more for the row to be spread, and `lengths` must not be empty, since the
  // index is a remainder of its size.
  for (int i = 0; i < count; ++i)
    for (float side : BothSides) {
      float length = lengths[static_cast<size_t>(i) % lengths.size()];
      Vec3 root = OnSide(Surface(Lerp(stretch.x, stretch.y, Share(i, count - 1)), 0.05f), 0.88f * side);
      Vec3 way = Vec3{0.12f, -up, 0.1f * side} * length;
      Hide::Horn(part, {root, root + way * 0.55f, root + way - Right * (0.25f * length)}, 0.2f * length,
                 Darker(color, 0.85f), color);
    }
}

void Eye(Part& part, const Vec3& place, float size, float side, Color color) {
  auto at = [&](Vec3 offset) { return OnSide(place + offset * size, side); };
  Vec3 bulge = at({0.15f, 0, 0.6f});
  const Vec3 lids[] = {at({1.3f, -0.4f, -0.3f}), at({0.2f, 0.55f, 0}), at({-1.3f, 0.6f, 0}),
                       at({-0.2f, -0.65f, 0})};
  for (int i = 0; i < 4; ++i) part.Face({lids[i], lids[(i + 1) % 4], bulge}, Forward * side, Glowing(color));
  for (const Vec3& lid : {lids[1], lids[3]})
    part.Pole(bulge, Lerp(bulge, lid, 0.9f), 0.14f * size, 0.02f * size, 4, {0.05f, 0.02f, 0.02f});
}

// ---- horns and fins

void Fin(Part& part, const std::vector<Spine>& spines, float thickness, const FinColors& colors) {
  auto at = [](const Spine& spine, float share) { return Lerp(spine.root, spine.tip, share); };
  for (const Spine& spine : spines) part.Pole(spine.root, at(spine, 1.1f), thickness, 0, 3, colors.spine);
  // Dark between the roots, and bright along a hollow edge.
  const Color root = Darker(colors.inner, 0.5f), middle = Lerp(colors.inner, colors.outer, 0.4f);
  for (size_t i = 0; i + 1 < spines.size(); ++i) {
    const Spine &one = spines[i], &next = spines[i + 1];
    // Lies at 0.72 of both spines, short of the line between their tips, which hollows the outer
    // edge.
    Vec3 notch = Lerp(at(one, 0.72f), at(next, 0.72f), 0.5f);
    const std::vector<Part::Knot> knots{{{one.root}, root},        {{next.root}, root},
                                        {{at(one, 0.5f)}, middle}, {{at(next, 0.5f)}, middle},
                                        {{notch}, colors.outer},   {{one.tip}, colors.outer},
                                        {{next.tip}, colors.outer}};
    std::vector<uint32_t> triangles{0, 1, 3, 0, 3, 2, 2, 3, 4, 2, 4, 5, 4, 3, 6};
    part.Skin(knots, triangles);
    // Read backward, each triangle keeps its corners but turns its winding, so the second skin
    // faces the other way.
    std::reverse(triangles.begin(), triangles.end());
    part.Skin(knots, triangles);
  }
}

std::vector<Spine> Fan(const Vec3& root, const std::vector<Vec3>& ways, float side) {
  std::vector<Spine> spines;
  for (const Vec3& way : ways) spines.push_back({OnSide(root, side), OnSide(root + way, side)});
  return spines;
}
