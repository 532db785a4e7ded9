/*
 * Covers bodies with flat, slightly uneven faces. The callers give outlines, lines or a limb, and
 * these are cut into small faces, each with a direction to look in, so that the order of the
 * corners need not tell the outside. Shades come from a face's place and not from a random
 * sequence, so building in another order changes no colour. Horn leaves its faces to Limb, while
 * the others add their own.
 */
#include "tools/shipwright/hide.h"

#include <numeric>

#include "tools/shipwright/draft.h"
#include "tools/shipwright/limb.h"

namespace Hide {
namespace {

// The mean of the corners. It divides by their number, so an outline needs at least one.
Vec3 MiddleOf(const Outline& outline) {
  return std::accumulate(outline.begin(), outline.end(), Vec3{}) / static_cast<float>(outline.size());
}

void Triangle(Part& part, const Outline& corners, const Vec3& facing, const Color& color) {
  part.Face(corners, facing, Mottled(color, MiddleOf(corners)));
}

// A web is seen from both sides, so the same corners are added twice, facing opposite ways.
void BothSides(Part& part, const Outline& corners, const Color& color) {
  Vec3 normal = Cross(corners[1] - corners[0], corners[2] - corners[0]);
  for (const Vec3& facing : {normal, -normal}) Triangle(part, corners, facing, color);
}

}  // namespace

Color Mottled(const Color& color, const Vec3& place, float by) {
  // By whole numbers, which are the same on every machine.
  auto step = [](float length) { return static_cast<unsigned>(RoundEven(length * 200)); };
  // Unsigned numbers may overflow here; they wrap around. The top eight bits, 0 to 255, become -1
  // to just under 1, so with `by` at 0.09 the factor lies between 0.91 and about 1.09. Places that
  // round to the same 0.005 get the same shade.
  unsigned mixed = (step(place.x) * 7919 + step(place.y) * 104729 + step(place.z) * 1299709) * 2654435761u;
  return Darker(color, 1 + by * (Share(static_cast<int>(mixed >> 24), 128) - 1));
}

// The side count comes from the lower ring and also indexes the upper one, so rings must match in
// size. There have to be two rings or more, as the lids read the first and the last.
void Facets(Part& part, const std::vector<Outline>& rings, const std::function<Color(int, int)>& paint) {
  for (size_t ring = 0; ring + 1 < rings.size(); ++ring) {
    const Outline &from = rings[ring], &to = rings[ring + 1];
    for (size_t side = 0; side < from.size(); ++side) {
      size_t next = (side + 1) % from.size();
      Color color = paint(static_cast<int>(ring), static_cast<int>(side));
      // Outward is measured from a point midway between the middles of both rings.
      Vec3 inside = Lerp(MiddleOf(from), MiddleOf(to), 0.5f);
      Vec3 out = MiddleOf({from[side], from[next], to[next], to[side]}) - inside;
      Triangle(part, {from[side], from[next], to[next]}, out, color);
      Triangle(part, {from[side], to[next], to[side]}, out, color);
    }
  }
  Vec3 through = MiddleOf(rings.back()) - MiddleOf(rings.front());
  part.Face(rings.front(), -through, paint(0, 0));
  part.Face(rings.back(), through, paint(static_cast<int>(rings.size()) - 2, 0));
}

// One triangle for each edge, all meeting at the top. The base stays open.
void Boss(Part& part, const Outline& outline, const Vec3& out, const Color& color) {
  Vec3 middle = MiddleOf(outline), inside = middle + out * 0.01f;
  for (size_t i = 0; i < outline.size(); ++i) {
    Outline face{outline[i], outline[(i + 1) % outline.size()], middle + out};
    part.Face(face, MiddleOf(face) - inside, color);
  }
}

void Scales(Part& part, const Limb& limb, int rings, int sides,
            const std::function<Color(float, float)>& paint) {
  for (int ring = 0; ring < rings; ++ring)
    for (int side = 0; side < sides; ++side) {
      float from = Share(ring, rings), to = Share(ring + 1, rings), along = (from + to) / 2;
      float left = Share(side, sides), right = Share(side + 1, sides), around = (left + right) / 2;
      Outline outline{limb.Surface(from, left), limb.Surface(from, right), limb.Surface(to, right),
                      limb.Surface(to, left)};
      // `back` reaches from the middle to the edge nearest the limb's start, half a scale's
      // length. For a scale 0.2 long the top rises 0.05 and moves 0.08 toward the start.
      Vec3 middle = MiddleOf(outline), back = Lerp(outline[0], outline[1], 0.5f) - middle;
      Vec3 out = (middle - limb.Middle(along)).Normalized() * (back.Length() * 0.5f);
      Boss(part, outline, out + back * 0.8f, Mottled(paint(along, around), middle, 0.13f));
    }
}

// The line needs two points or more. Thickness falls faster toward the tip: 0.6 of the radius
// halfway, nothing at the end. The tip's colour is reached after two thirds.
void Horn(Part& part, const Outline& line, float radius, const Color& root, const Color& tip) {
  int stretches = static_cast<int>(line.size()) - 1;
  Limb horn{.back = Cross(line[1] - line[0], {0.9f, 0.1f, 0.3f})};
  for (const Vec3& place : line) {
    float along = Share(static_cast<int>(horn.ribs.size()), stretches);
    horn.ribs.push_back({place, radius * (1 - along * (0.6f + 0.4f * along))});
  }
  horn.Build(part, 2 * stretches - 1, stretches > 1 ? 5 : 4,
             [&](float along, float) { return Lerp(root, tip, Clamp01(along * 1.5f)); });
}

void Web(Part& part, const Vec3& root, const Outline& tips, const Color& inner, const Color& edge) {
  constexpr int steps = 4;
  constexpr float hollow = 0.3f, slack = 0.09f;  // shares of the way from tip to tip
  for (size_t i = 0; i + 1 < tips.size(); ++i) {
    float span = (tips[i + 1] - tips[i]).Length();
    auto at = [&](int row, int column) {
      // Rows are at 0, 0.5, 0.71, 0.87 and 1 of the way out. `bow` is 0 at both tips and 1 between
      // them, so neighbouring webs share their ribs exactly.
      float out = std::sqrt(Share(row, steps)), across = Share(column, steps),
            bow = 4 * across * (1 - across);
      Vec3 way = Lerp(tips[i], tips[i + 1], across) - root;
      return root + (way - (way.Normalized() * hollow + Forward * slack) * (span * bow)) * out;
    };
    for (int row = 0; row < steps; ++row)
      for (int column = 0; column < steps; ++column) {
        // Columns beside a rib keep a colour one step nearer to the root's.
        bool isAtRib = column == 0 || column == steps - 1;
        Color color = Lerp(inner, edge, Share(isAtRib ? row : row + 1, steps));
        BothSides(part, {at(row, column), at(row + 1, column), at(row + 1, column + 1)}, color);
        BothSides(part, {at(row, column), at(row + 1, column + 1), at(row, column + 1)}, color);
      }
  }
}

}  // namespace Hide
