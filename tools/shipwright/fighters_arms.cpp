// What those who fight on foot hold. It points ahead, along +z, from a grip at the origin.

#include "tools/shipwright/fighters.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace Wardrobe {

// An edge that has just been sharpened.
static const Color ground{0.90f, 0.93f, 0.96f};

// Turns a carving function into a Piece that hangs its result on the right grip. All weapons get
// the same part name, so whoever looks for "Weapon" need not know which one it is, and a fighter
// can have just one.
static Piece InRightHand(const std::function<void(Part&)>& carve) {
  // Copies `carve`, because the Piece is called long after this function has returned and its
  // argument is gone.
  return [=](Fighter& f) { carve(f.AddHeld("Weapon", f.Right().grip)); };
}

// Reaches from -4.4 to 4.4 around the origin, so the fist closes on its middle. Guards start at
// 4.2 and blades at 5, which leaves no gap before the hand.
static void Hilt(Part& part, Color grip) {
  Carve(part, {Milli(0, 0, -4.4f, 1, 1.1f), Milli(0, 0, 4.4f, 1, 1.1f)}, grip, 6);
  Knob(part, Milli(0, 0, -5), Milli(1.4f, 1.4f, 1.2f), gold);
}

// Its edge is ground bright, and looks down. Above it a ridge runs along both sides.
static void Blade(Part& part, const std::vector<Joint>& cuts) {
  // The cuts become ribs of a limb, which can be asked for its shape anywhere between them. So a
  // few cuts are enough for a smooth bow.
  Limb line;
  for (const Joint& cut : cuts) line.ribs.push_back({cut.place, cut.wide, cut.deep});
  const Color back = Dimmed(steel, 0.8f);
  // Corners as shares of a rib's width and height, counterclockwise as seen from the tip. On a rib
  // 0.5 wide and 1.7 high, {0.75, -0.45} lies 0.375 to the side and 0.765 down. A strip takes the
  // color of its first corner; the first point is repeated at the end to close the seventh strip.
  const std::pair<Vec2, Color> around[] = {
      {{0, -1}, ground},   {{0.75f, -0.45f}, steel}, {{1, 0.2f}, steel},         {{0.6f, 1}, back},
      {{-0.6f, 1}, steel}, {{-1, 0.2f}, steel},      {{-0.75f, -0.45f}, ground}, {{0, -1}, ground}};
  constexpr int steps = 9;
  for (size_t side = 0; side + 1 < std::size(around); ++side) {
    // Strips do not share knots, even where they touch. Each keeps its own color up to the ridge,
    // and the bright edge does not blur into the steel.
    std::vector<Part::Knot> knots;
    std::vector<uint32_t> triangles;
    for (int step = 0; step <= steps; ++step) {
      const Limb::Rib rib = line.RibAt(Share(step, steps));
      for (size_t corner : {side, side + 1}) {
        const Vec2 out = around[corner].first;
        knots.push_back({{rib.place + Vec3{out.x * rib.width, out.y * rib.height, 0}}, around[side].second});
      }
      if (step == steps) continue;
      // Each step adds two knots, so its pair starts at 2 * step and the next pair at a + 2. The
      // last step has no next one and adds knots but no triangles.
      const auto a = static_cast<uint32_t>(2 * step);
      triangles.insert(triangles.end(), {a, a + 1, a + 2, a + 1, a + 3, a + 2});
    }
    part.Skin(knots, triangles);
  }
}

Piece Cutlass() {
  return InRightHand([](Part& part) {
    Hilt(part, darkLeather);
    // A shell before the fist, and a bow around it.
    Carve(part, {Milli(0, -0.6f, 4.2f, 2.6f, 3.6f), Milli(0, -0.6f, 5.2f, 2.9f, 4)}, gold);
    Carve(
        part,
        {Milli(0, -3.8f, 4.6f, 0.7f, 0.5f), Milli(0, -5, 0, 0.9f, 0.5f), Milli(0, -0.8f, -5.2f, 0.6f, 0.5f)},
        gold, 4);
    // Broad, and bent upward, with its edge below. A longer one would come out behind whom it strikes.
    Blade(part, {Milli(0, 0, 5, 0.5f, 1.7f), Milli(0, 0.2f, 12, 0.5f, 2.1f), Milli(0, 1.2f, 19, 0.45f, 2.5f),
                 Milli(0, 3.4f, 25, 0.1f, 0.3f)});
  });
}

// Takes a bare Part and not a Fighter, so the same hilt can be carved where nobody holds it.
void SabreHilt(Part& part) {
  Hilt(part, darkLeather);
  Carve(part, {Milli(0, 0, 4.2f, 2.4f, 3), Milli(0, 0, 5, 2.6f, 3.4f)}, gold);
  Carve(part,
        {Milli(0, -3, 4.6f, 0.8f, 0.5f), Milli(0, -4.8f, 0, 1, 0.5f), Milli(0, -0.8f, -5.2f, 0.6f, 0.5f)},
        gold, 4);
}

Piece Sabre() {
  return InRightHand([](Part& part) {
    SabreHilt(part);
    Blade(part, {Milli(0, 0, 5, 0.45f, 1.3f), Milli(0, 0, 16, 0.45f, 1.4f), Milli(0, 1.6f, 27, 0.4f, 1.4f),
                 Milli(0, 4.8f, 36, 0.1f, 0.2f)});
  });
}

// Thick around its haft, and broad at a bowed edge that is ground bright.
static void AxeHead(Part& part) {
  // `down` runs from the haft toward the edge, `broad` is half the length along the haft, and
  // `thick` half the thickness.
  struct Cut {
    float down, broad, thick;
  };
  // The first and last cuts have no thickness, so there the two halves of the head meet and close
  // it.
  constexpr Cut cuts[] = {{-2.4f, 1.1f, 0},   {-1.8f, 1.5f, 1.2f}, {0, 1.9f, 1.5f}, {1.8f, 2, 1.2f},
                          {3.8f, 2.9f, 0.8f}, {5.8f, 4.2f, 0.5f},  {7, 5, 0.35f},   {8, 5.4f, 0}};
  constexpr float across[] = {-1, -0.85f, -0.45f, 0, 0.45f, 0.85f, 1};
  constexpr auto columns = static_cast<uint32_t>(std::size(across));
  for (float side : Hide::Sides) {
    std::vector<Part::Knot> knots;
    std::vector<uint32_t> triangles;
    for (const auto& [down, broad, thick] : cuts) {
      // Bows the edge outward below the haft: at 8 down it is 1.44, so the middle reaches 9.44
      // while the corners stay at 8.
      const float bow = 0.18f * std::max(down, 0.0f);
      for (float along : across)
        knots.push_back({{Milli(side * (std::fabs(along) < 1 ? thick : 0), -down - bow * (1 - along * along),
                                21.2f + along * broad)},
                         down > 6 ? ground : steel});
    }
    // Knots lie in rows of seven. The last of a row is skipped, or it would be joined to the first
    // of the next row.
    for (uint32_t a = 0; a + columns + 1 < knots.size(); ++a) {
      if (a % columns == columns - 1) continue;
      const uint32_t b = a + 1, c = a + columns, d = c + 1;
      // The halves mirror each other, so one needs its triangles turned round for both to face
      // outward.
      if (side > 0)
        triangles.insert(triangles.end(), {a, b, c, b, d, c});
      else
        triangles.insert(triangles.end(), {a, c, b, b, c, d});
    }
    part.Skin(knots, triangles);
  }
}

Piece Axe() {
  return InRightHand([](Part& part) {
    Carve(part, {Milli(0, 0, -7, 1, 1.2f), Milli(0, 0, 10, 0.9f, 1.1f), Milli(0, 0, 25, 1, 1.2f)}, oak, 6);
    // The edge looks down, the spike up.
    AxeHead(part);
    Carve(part, {Milli(0, 1, 21.4f, 0.9f, 1.4f), Milli(0, 6.4f, 21, 0.1f, 0.2f)}, iron, 5);
  });
}

Piece Club() {
  return InRightHand([](Part& part) {
    Carve(part,
          {Milli(0, 0, -5, 1.3f, 1.3f), Milli(0, 0, 3, 1.1f, 1.1f), Milli(0, 0, 12, 1.9f, 1.9f),
           Milli(0, 0, 20, 2.4f, 2.4f), Milli(0, 0, 22.4f, 1.4f, 1.4f)},
          oak, 7);
  });
}

Piece Pitchfork() {
  return InRightHand([](Part& part) {
    Carve(part, {Milli(0, 0, -17, 0.8f, 0.8f), Milli(0, 0, 25, 0.8f, 0.8f)}, oak, 6);
    part.Box(Milli(0, 0, 25.4f), Milli(9, 1.4f, 1.6f), iron);
    // The outer tines, 3.9 out and 0.6 thick, end flush with the bar, whose half is 4.5.
    for (float x : {-3.9f, 0.0f, 3.9f})
      Carve(part,
            {Milli(x, 0, 25.6f, 0.6f, 0.6f), Milli(x, 0.9f, 33, 0.5f, 0.5f), Milli(x, 2.4f, 39, 0.1f, 0.1f)},
            steel, 5);
  });
}

Piece Hammer() {
  return InRightHand([](Part& part) {
    Carve(part, {Milli(0, 0, -6, 1, 1.1f), Milli(0, 0, 22, 0.9f, 1)}, oak, 6);
    part.Box(Milli(0, 0, 21), Milli(4.6f, 12, 5), iron);
    // The steel face sits on the lower end, since blows fall downward, as with the axe.
    part.Box(Milli(0, -6.2f, 21), Milli(5.2f, 1.6f, 5.6f), steel);
  });
}

Piece Pistol() {
  return [](Fighter& f) {
    const Bone& grip = f.Left().grip;
    Part& part = f.AddHeld("Pistol", grip);
    Carve(part,
          {Milli(0, -3.4f, -2.2f, 1.3f, 1.5f), Milli(0, -0.5f, -0.6f, 1, 1.3f), Milli(0, 2, 1.4f, 1.1f, 1.4f),
           Milli(0, 2.4f, 9, 1, 1)},
          oak, 6);
    Carve(part,
          {Milli(0, 3.4f, 0.5f, 1, 1), Milli(0, 3.4f, 13.4f, 0.9f, 0.9f), Milli(0, 3.4f, 14.6f, 1.5f, 1.5f)},
          iron, 6);
    part.Box(Milli(0, 5, 0.4f), Milli(0.7f, 2.2f, 1.2f), steel);
    // Carves nothing and just marks a place on the axis of the barrel, a little beyond its end at
    // 14.6. It is added to the position, to keep what AddHeld has set there.
    f.AddHeld("Muzzle", grip).pose.position += Milli(0, 3.4f, 15);
  };
}

// In place of a weapon, for whoever paints a ship.
static void Brush(Draft& model) {
  // A prop by itself, with no fighter and no bone. Its handle lies around the origin like a hilt,
  // so it fits the same grip.
  Part& part = model.Add("Brush", "carved");
  Carve(part, {Milli(0, 0, -5, 0.7f, 0.7f), Milli(0, 0, 2, 1, 1), Milli(0, 0, 7, 0.8f, 0.8f)}, oak, 6);
  Carve(part, {Milli(0, 0, 6.4f, 2.2f, 0.9f), Milli(0, 0, 8.6f, 2.4f, 1)}, steel, 6);
  Carve(part, {Milli(0, 0, 8.4f, 2.2f, 0.8f), Milli(0, 0, 11, 2.5f, 0.9f), Milli(0, 0, 14, 1.9f, 0.3f)},
        {0.74f, 0.14f, 0.10f}, 6);
}

// Weapons are not listed, as they come into being with the fighter who holds them.
static const PropList props{{"ashore/brush", Brush}};

}  // namespace Wardrobe
