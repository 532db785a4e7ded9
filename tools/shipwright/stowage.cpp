/*
 * Builds cargo and provisions out of rings and faces, all added to a part that the caller hands
 * in. AddRound is the shared means: it stacks rings of given width and darkness over a foot, and
 * the hoops of a cask, a sack and a bottle are lists of girths passed to it. A cask lays its
 * staves itself, a crate is built apart and then joined, and a fish basket takes its scatter from
 * the caller's Chance.
 */
#include "tools/shipwright/stowage.h"

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"

// Heights and widths in the girths are lengths, not shares, so callers multiply by height and
// radius first. `flat` shortens only the direction ahead: 0.84 makes a ring 16 percent less deep
// than wide.
void AddRound(Part& part, Vec3 foot, std::span<const Girth> girths, int sides, Color color, float flat,
              float yaw) {
  const Vec3 aside = Quat::Yaw(yaw) * Right, ahead = Quat::Yaw(yaw) * Forward * flat;
  part.Tube(static_cast<int>(girths.size()), sides, [&](int ring, int side) {
    const Girth& girth = girths[static_cast<size_t>(ring)];
    float angle = -2 * Pi * Share(side, sides);
    Vec3 out = (aside * std::sin(angle) + ahead * std::cos(angle)) * girth.wide;
    return Part::Knot{{foot + out + Up * girth.up}, Darker(color, girth.dark)};
  });
}

void AddCask(Part& part, Vec3 foot, float radius, float height, Color staves, Color hoops, int sides) {
  // The girth at a share of the height. At either end the sine is about 0.25, which gives 0.835 of
  // `radius`; half way up it is 1 and gives all of it. `grown` adds a further share of the radius,
  // by which hoops stand out.
  auto at = [&](float up, float grown = 0) {
    return Girth{up * height, radius * (0.78f + 0.22f * std::sin(Pi * (0.08f + 0.84f * up)) + grown)};
  };
  constexpr float levels[] = {0, 0.25f, 0.5f, 0.75f, 1};
  for (int stave = 0; stave < sides; ++stave) {
    std::vector<Part::Knot> knots;
    std::vector<uint32_t> triangles;
    Color wood = Darker(staves, stave % 2 ? 0.88f : stave % 3 ? 1 : 1.08f);
    for (float up : levels) {
      Girth girth = at(up);
      for (int edge : {stave, stave + 1})
        knots.push_back(
            {{foot + Quat::Yaw(360 * Share(edge, sides)) * Forward * girth.wide + Up * girth.up}, wood});
    }
    for (uint32_t i = 0; i + 2 < knots.size(); i += 2)
      triangles.insert(triangles.end(), {i, i + 1, i + 2, i + 1, i + 3, i + 2});
    part.Skin(knots, triangles);
  }
  // Its head lies a little lower than the ends of the staves.
  const std::vector<Vec3> rim = Ring(foot + Up * height, at(1).wide, sides),
                          head = Ring(foot + Up * (height * 0.95f), at(1).wide * 0.84f, sides);
  for (size_t i = 0, next = 1; i < rim.size(); ++i, next = (i + 1) % rim.size())
    part.Face({rim[i], rim[next], head[next], head[i]}, Up, Darker(staves, 0.72f));
  part.Face(head, Up, Darker(staves, 0.92f));
  part.Face(Ring(foot, at(0).wide, sides), -Up, Darker(staves, 0.72f));
  // The third girth of a hoop falls back to the staves and closes its upper edge. With the same
  // `sides`, its corners lie over the edges of the staves.
  for (Vec2 hoop : {Vec2{0.09f, 0.18f}, Vec2{0.3f, 0.37f}, Vec2{0.63f, 0.7f}, Vec2{0.82f, 0.91f}}) {
    constexpr float thick = 0.035f;
    const Girth band[] = {at(hoop.x, thick), at(hoop.y, thick), at(hoop.y + 0.008f)};
    AddRound(part, foot, band, sides, hoops);
  }
}

void AddCrate(Part& part, Vec3 foot, Vec3 size, Color boards, float yaw) {
  const float post = 0.13f * size.x, board = size.y / 4;
  Part crate;
  // A seam lies half a board above each whole number.
  const Vec3 middle = Up * (size.y / 2 + board / 2);
  crate.Box(middle, {size.x - 0.4f * post, size.y * 0.97f, size.z - 0.4f * post}, boards);
  crate.LayStones({1, board});
  for (float x : {-1.0f, 1.0f})
    for (float z : {-1.0f, 1.0f})
      crate.Box(middle + Vec3{x * (size.x - post) / 2, 0, z * (size.z - post) / 2}, {post, size.y, post},
                Darker(boards, 0.72f));
  // The crate was built half a board too high, so that with a height of 1 the seams at 0.125,
  // 0.375 and so on bound four whole boards. Joining it lower by as much puts it back on its foot.
  part.Join(crate, {foot - Up * (board / 2), Quat::Yaw(yaw)});
}

void AddSack(Part& part, Vec3 foot, float radius, float height, Color cloth, float yaw) {
  const Girth belly[] = {{0, 0.8f * radius, 0.7f},
                         {0.16f * height, radius, 0.9f},
                         {0.42f * height, 0.97f * radius},
                         {0.65f * height, 0.7f * radius},
                         {0.79f * height, 0.26f * radius, 0.72f}};
  // Starts with the last girth of the belly, widens, then turns down inside to a width of 0, which
  // makes a hollow funnel. The cord covers the joint between 12 sides and 8.
  const Girth mouth[] = {
      {0.79f * height, 0.26f * radius, 0.72f}, {height, 0.46f * radius, 1.05f}, {0.86f * height, 0, 0.5f}};
  AddRound(part, foot, belly, 12, cloth, 0.84f, yaw);
  AddRound(part, foot, mouth, 8, cloth, 0.84f, yaw);
  const Girth cord[] = {
      {0.76f * height, 0.3f * radius}, {0.79f * height, 0.34f * radius}, {0.82f * height, 0.3f * radius}};
  AddRound(part, foot, cord, 8, Darker(cloth, 0.5f), 0.84f, yaw);
}

void AddBottle(Part& part, Vec3 foot, float height, Color glass) {
  const float wide = 0.2f * height;
  const Girth shape[] = {{0, wide, 0.7f},
                         {0.5f * height, wide},
                         {0.62f * height, 0.86f * wide, 1.25f},
                         {0.74f * height, 0.38f * wide},
                         {0.95f * height, 0.34f * wide}};
  AddRound(part, foot, shape, 9, glass);
  const Girth cork[] = {{0.93f * height, 0.46f * wide}, {height, 0.42f * wide}, {height, 0}};
  AddRound(part, foot, cork, 7, {0.74f, 0.56f, 0.36f});
}

void AddFishBasket(Part& part, Chance& chance, Vec3 foot) {
  constexpr Color wicker{0.72f, 0.54f, 0.33f}, silver{0.72f, 0.80f, 0.84f};
  part.Tube(2, 8, [&](int ring, int side) {
    float angle = -2 * Pi * Share(side, 8), wide = ring ? 0.026f : 0.019f;
    return Part::Knot{{foot + Vec3{std::sin(angle) * wide, ring ? 0.02f : 0, std::cos(angle) * wide}},
                      Darker(wicker, ring ? 1 : 0.7f)};
  });
  for (int i = 0; i < 5; ++i) {
    // Each fish lies 0.001 above the one before, so that crossing ones do not share a plane. Half
    // a turn is enough, as the diamond looks the same from both ends.
    Vec3 middle = foot +
                  Vec3{chance(-0.01f, 0.01f), 0.019f + 0.001f * static_cast<float>(i), chance(-0.01f, 0.01f)},
         along = Quat::Yaw(chance(0, 180)) * Forward * 0.014f, side = Cross(Up, along) * 0.3f;
    part.Face({middle - along, middle + side, middle + along, middle - side}, Up,
              Darker(silver, chance(0.8f, 1.1f)));
  }
}
