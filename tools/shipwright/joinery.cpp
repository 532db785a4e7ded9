/*
 * Builds the fittings of a ship, from stern galleries down to coils of rope, as coloured shapes
 * appended to the Part that the caller hands in. Places come from the hull by a share u of her
 * length, 0 at the bow and 1 at the stern, so the shapes follow her lines; z grows toward the
 * stern, and y counts up from the water. Outside, Aboard, Gear, Gratings and Trifles change
 * nothing in the Joinery, so they need no order among themselves. Stairs, casks, guns and lanterns
 * are worked out by shared methods, which keeps every form of them in one place.
 */
#include "tools/shipwright/joinery.h"

#include <algorithm>

#include "tools/shipwright/deck_gear.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color glazing{0.20f, 0.34f, 0.46f}, iron{0.15f, 0.15f, 0.17f}, gloom{0.05f, 0.04f, 0.04f},
    bone{0.85f, 0.8f, 0.68f}, hemp{0.70f, 0.58f, 0.38f};

// Lengths in the ship's space, not shares of her length: they are divided by m.length wherever the
// hull is asked for a place along it.
constexpr float WindowHeight = 0.028f, Storey = 0.056f, Crest = 0.014f, BayLength = 0.085f, Tread = 0.01f;

// From 0 to 1: the middle of one of so many equal parts.
float Middle(int i, int count) { return (static_cast<float>(i) + 0.5f) / static_cast<float>(count); }

// From afar.
void Cask(Part& part, Vec3 foot, const Color& wood) {
  // Two cones meet at the belly, 0.011 up, where both are 0.009 wide, so no step shows between
  // them.
  part.Pole(foot, foot + Up * 0.011f, 0.007f, 0.009f, 7, wood);
  part.Pole(foot + Up * 0.011f, foot + Up * 0.022f, 0.009f, 0.007f, 7, wood);
}

}  // namespace

// ---- the stern

// The outline of a row of cabins, which stands out astern and reaches around both corners.
std::vector<Vec3> Joinery::Bay(float height, float grow) const {
  // Takes back as a distance from the stern and turns it into a share of the length; out then
  // shifts the point sideways, away from the middle line on either side.
  auto point = [&](float side, float back, float out) {
    Vec3 place = hull.OnSide(1 - back / m.length, height, side);
    return place + Right * (side * out);
  };
  auto astern = [&](float side) { return point(side * 0.66f, 0, 0) + Forward * (0.016f + grow); };
  // The eight points run from one side around the stern to the other. Gallery relies on that order
  // to find which way is out, and on equal counts to join two outlines. The first and last are
  // sunk 0.004 into the planks and ignore grow, so the ends stay closed.
  return {point(1, BayLength, -0.004f),
          point(1, 0.05f, 0.009f + grow),
          point(1, 0, 0.009f + grow) + Forward * grow,
          astern(1),
          astern(-1),
          point(-1, 0, 0.009f + grow) + Forward * grow,
          point(-1, 0.05f, 0.009f + grow),
          point(-1, BayLength, -0.004f)};
}

void Joinery::Gallery(Part& part, float height) const {
  // Lays the whole outline at one height. The same outline can then serve at several heights,
  // which makes the wall between low and high upright although the hull curves.
  auto at = [](std::vector<Vec3> ring, float y) {
    for (Vec3& point : ring) point.y = y;
    return ring;
  };
  std::vector<Vec3> wall = Bay(height, 0), sill = Bay(height, 0.004f);
  float low = height - WindowHeight * 0.7f, high = height + WindowHeight * 0.7f;
  // Below the windows the wall draws in: its lowest ring is taken with a grow of -0.015, so the
  // cabins seem to rest on a tapering foot.
  part.Loft({at(Bay(low - 0.016f, -0.015f), low - 0.016f), at(wall, low), at(wall, high)}, m.top, false);
  for (float y : {low - 0.002f, high}) part.Loft({at(sill, y), at(sill, y + 0.003f)}, m.gold, false);
  // These close the two mouldings from above. The lower one starts at low - 0.002 and is 0.003
  // high, so its lid must lie at low + 0.001; change both together.
  for (float y : {low + 0.001f, high + 0.003f}) part.Face(at(sill, y), Up, m.Timber());

  Part glass;
  // The first and last stretches are left out, since they run into the planks. Eight points give
  // seven stretches, of which five get windows.
  for (size_t i = 1; i + 2 < wall.size(); ++i) {
    // Up crossed with the way along the outline points away from the ship, because the outline
    // starts on the positive side and goes astern. Reversing Bay would turn every window inward.
    Vec3 along = wall[i + 1] - wall[i], out = Cross(Up, along).Normalized(), up = Up * (WindowHeight / 2);
    int count = std::max(1, RoundEven(along.Length() / 0.025f));
    Vec3 half = along * (0.5f / static_cast<float>(count));
    for (int window = 0; window < count; ++window) {
      // The frame lies 0.0007 before the wall and the glass as much again before the frame.
      // Without these gaps the flat faces would share a plane and flicker.
      Vec3 frame = wall[i] + along * Middle(window, count) + out * 0.0007f, middle = frame + out * 0.0007f;
      Vec3 wide = half * 0.84f, narrow = half * 0.64f, tall = up * 0.8f;
      part.Face({frame - wide - up, frame + wide - up, frame + wide + up, frame - wide + up}, out, m.gold);
      glass.Face(
          {middle - narrow - tall, middle + narrow - tall, middle + narrow + tall, middle - narrow + tall},
          out, glazing);
    }
  }
  // The glass is gathered in a Part of its own because Kindle works on a whole Part; wall and
  // frames must be left out of it.
  glass.Kindle();
  part.Join(glass);
}

// An arched board over the stern, with a gilded edge and a sun.
void Joinery::Taffrail(Part& part) const {
  constexpr int pieces = 8;
  float rail = hull.Rail(1), half = hull.HalfBreadth(1, rail);
  std::vector<Vec3> arch;
  std::vector<std::vector<Vec3>> edge;
  for (int i = 0; i <= pieces; ++i) {
    float x = static_cast<float>(i) / pieces * 2 - 1;
    // The arch is a parabola over x from -1 to 1: the full Crest of 0.014 in the middle, 0.0105
    // halfway out, and nothing at the ends, where it meets the rail.
    arch.push_back({x * half, rail + Crest * (1 - x * x), hull.Z(1)});
    Vec3 top = arch.back() + Up * 0.004f, deep = Forward * 0.003f;
    // One cross-section of the gilded edge, 0.006 deep and 0.004 high, sitting on the arch. Its
    // corners keep the same order at each step, as the loft joins them one to one.
    edge.push_back({arch.back() - deep, top - deep, top + deep, arch.back() + deep});
  }
  part.Loft(edge, m.gold);
  // The board has no thickness, so it is laid once for those astern and once for those on deck.
  for (Vec3 facing : {Forward, -Forward}) part.Face(arch, facing, m.top);
  Vec3 sun{0, rail + Crest * 0.2f, hull.Z(1) + 0.001f};
  part.Pole(sun, sun + Forward * 0.004f, 0.013f, 0.008f, 8, m.gold);
}

// It hangs on a post, which the planks leave free where they rise to the stern.
void Joinery::Rudder(Part& part) const {
  constexpr float half = 0.005f;
  float keel = -m.draught, post = hull.Z(1);
  // A flat slab's outline at one height, as thick as the rudder, reaching from one z to another.
  // Rudder post and blade are both lofted from such rings.
  auto level = [&](float height, float from, float to) {
    return std::vector<Vec3>{
        {half, height, from}, {half, height, to}, {-half, height, to}, {-half, height, from}};
  };
  // Fills the gap between the keel line and the rising planks. Its top goes 0.006 above the lowest
  // line of the hull, into the planks, so that no light shows between them.
  std::vector<std::vector<Vec3>> deadwood;
  for (float u : {0.86f, 0.9f, 0.94f, 0.97f, 1.0f}) {
    float top = hull.Height(u, -1) + 0.006f, z = hull.Z(u);
    deadwood.push_back({{half, keel, z}, {half, top, z}, {-half, top, z}, {-half, keel, z}});
  }
  part.Loft(deadwood, Darker(m.bottom, 0.85f));
  part.Loft(
      {level(keel, post - 0.002f, post + 0.005f), level(m.freeboard * 0.7f, post - 0.002f, post + 0.005f)},
      m.Timber());
  float wide = m.draught * 0.5f, from = post + 0.006f, head = m.draught * 0.5f;
  // Where the two colours meet, a little above the water. Its width 0.625 is halfway between 0.85
  // at the water and 0.4 at the head, as its height is halfway too, so the after edge stays
  // straight. Both lofts use this same ring and cannot part.
  const std::vector<Vec3> wet = level(head * 0.5f, from, from + wide * 0.625f);
  part.Loft({level(keel * 0.95f, from, from + wide), level(0, from, from + wide * 0.85f), wet},
            Darker(m.bottom, 0.5f));
  part.Loft(
      {wet, level(head, from, from + wide * 0.4f), level(m.freeboard * 0.75f, from, from + wide * 0.3f)},
      m.bottom);
  // The straps are 0.014 thick against the blade's 0.01, so they stand out on both faces, and they
  // start slightly before its front edge to reach over the gap to the post.
  for (float height : {keel * 0.6f, head * 0.35f})
    part.Box({0, height, from + wide * 0.3f}, {0.014f, 0.005f, wide * 0.7f}, iron);
}

std::vector<Vec3> Joinery::Lanterns() const {
  // This one must stay first and exactly at x = 0: HangLanterns tells the great lantern from the
  // lesser ones by that alone.
  std::vector<Vec3> lanterns = {{0, hull.Rail(1) + Crest + 0.022f, hull.Z(1) + 0.03f}};
  if (m.lanterns == 1) return lanterns;
  for (float side : BothSides)
    lanterns.push_back(hull.OnSide(1, hull.Rail(1), side * 0.85f) + Vec3{0, 0.035f, 0.018f});
  return lanterns;
}

void Joinery::HangLanterns(Part& part) const {
  for (const Vec3& middle : Lanterns()) {
    float size = middle.x == 0 ? 0.013f : 0.01f;
    // On a gilded arm, stout enough to be seen by night from the captain's usual distance.
    const Vec3 foot = middle - Up * (1.15f * size), rail{middle.x, foot.y - 0.018f, hull.Z(1) - 0.002f};
    part.Rope(rail, foot, 0.0045f, m.gold);
    part.Rope(rail + Up * 0.014f, foot, 0.003f, m.gold);
    part.Join(DeckGear::Lantern(size, m.gold), {middle, {}});
  }
}

// ---- the bow

// Knees that carry a scroll below the bowsprit, and rails that sweep from there around the bows into the
// planks.
void Joinery::Head(Part& part) const {
  float y = hull.Deck(0), thick = m.beam * 0.035f, size = m.beam * 0.05f;
  Vec3 tip = hull.Figurehead();
  constexpr int steps = 12;
  for (float side : BothSides) {
    // One of two flat knees, a triangle from the bow planks to the tip. They stand apart by twice
    // thick at the hull and close together toward the figurehead.
    part.Face({{side * thick, y - m.freeboard * 0.7f, hull.Z(0.04f)},
               {side * thick, hull.Deck(0.02f) - 0.003f, hull.Z(0.02f)},
               tip},
              {side, 0, -0.2f}, m.trim);
    for (float drop : {0.0f, m.freeboard * 0.3f}) {
      auto at = [&](int step) {
        // Goes from the tip, at 0, to the planks behind the bow, at 1. Since z may lie ahead of
        // the hull, u may be negative here.
        float along = Share(step, steps), z = Lerp(tip.z, hull.Z(0.075f), along), u = z / m.length + 0.5f;
        float above = 1 - along, onKnee = 1.7f * thick * along;
        // The square makes the rail sweep: halfway along, only a quarter of the height comes from
        // the tip and three quarters from the deck. Ahead of the bow the deck is read at u = 0,
        // the last place where there is one.
        float height = Lerp(hull.Deck(std::max(u, 0.0f)) + 0.004f - drop, tip.y, above * above);
        // Ahead of the bow there are no planks to follow, so the rail spreads with the knees. This
        // must come before the hull is asked for its breadth at u.
        if (u < 0) return Vec3{side * onKnee, height, z};
        // Close on the planks, and its end is let into them.
        constexpr float piece = 0.005f;
        // The slope of the side, taken from two breadths a small piece apart, gives the direction
        // straight out from the planks. Where the hull widens quickly, the rail therefore moves
        // forward as well as sideways.
        float half = hull.HalfBreadth(u, height),
              bend = (hull.HalfBreadth(u + piece, height) - half) / (piece * m.length);
        Vec3 out = Vec3{1, 0, -bend}.Normalized() * (step == steps ? -0.002f : 0.002f);
        // The larger of the two keeps the rail outside the knee where the hull is still narrower
        // than that.
        return Vec3{side * std::max(onKnee, half + out.x), height, z + out.z};
      };
      for (int step = 0; step < steps; ++step) part.Rope(at(step), at(step + 1), 0.0026f, m.gold);
    }
  }
  part.Pole(tip - Right * (size * 0.4f), tip + Right * (size * 0.4f), size * 0.7f, size * 0.7f, 7, m.gold);
}

void Joinery::Terrors(Part& part) const {
  if (m.ram)
    part.Pole({0, 0, hull.Z(0.1f)}, {0, m.freeboard * 0.1f, hull.Z(0) - m.length * 0.1f}, m.beam * 0.09f,
              0.002f, 6, iron);
  if (!m.horns) return;
  for (float side : BothSides) {
    // Each horn is two poles that share the point bend and the thickness there, beam * 0.035:
    // first outward and forward, then steeply up and a little inward to a point.
    Vec3 root{side * m.beam * 0.1f, hull.Deck(0.05f), hull.Z(0.05f)},
        bend = root + Vec3{side * m.beam * 0.3f, m.freeboard * 0.4f, -m.length * 0.05f};
    part.Pole(root, bend, m.beam * 0.05f, m.beam * 0.035f, 6, bone);
    part.Pole(bend, bend + Vec3{-side * m.beam * 0.05f, m.freeboard * 0.8f, -m.length * 0.06f},
              m.beam * 0.035f, 0.002f, 6, bone);
  }
}

void Joinery::Anchors(Part& part) const {
  constexpr float u = 0.14f;
  float size = m.beam * 0.16f;
  for (float side : BothSides) {
    // The ring hangs 0.012 clear of the side, so that shank and arms do not cut into the planks.
    Vec3 ring = hull.OnSide(u, hull.Rail(u), side) + Right * (side * 0.012f), crown = ring - Up * size;
    // The beam that carries it reaches from 0.022 inside the ring to 0.002 outside, so its inner
    // end is buried in the ship.
    part.Box(ring + Vec3{side * -0.01f, 0.003f, 0}, {0.024f, 0.007f, 0.007f}, m.Timber());
    part.Rope(ring, crown, 0.003f, iron);
    // The arms spread fore and aft, flat along the side. With 0.3 up and 0.4 along, each is half
    // as long as the shank.
    for (float way : BothSides) part.Rope(crown, crown + Vec3{0, 0.3f, way * 0.4f} * size, 0.003f, iron);
  }
}

// ---- the sides

void Joinery::Ports(Part& part, Grain grain) const {
  float half = hull.PortSize() / 2;
  for (float side : BothSides)
    for (const Vec3& port : hull.GunPorts(side)) {
      // Steps of half a port from its middle, aft and up, are looked up on the hull again, so a
      // port bends with the planks instead of standing off them at a curved bow.
      auto corner = [&](float aft, float up, float out) {
        return hull.OnSide((port.z + aft * half) / m.length + 0.5f, port.y + up * half, side) +
               Right * (side * out);
      };
      Vec3 out{side, 0, 0};
      part.Face({corner(-1, -1, 0.001f), corner(1, -1, 0.001f), corner(1, 1, 0.001f), corner(-1, 1, 0.001f)},
                out, gloom);
      // From afar a dark patch is enough; lid and barrel are left out for each port.
      if (grain == Grain::Far) continue;
      // The open lid is hinged on the upper edge and slants outward and up. It is a mere sheet,
      // hence one face for above and one for below.
      for (Vec3 facing : {Up, -Up})
        part.Face(
            {corner(-1, 1, 0), corner(1, 1, 0), corner(1, 1.7f, half * 1.5f), corner(-1, 1.7f, half * 1.5f)},
            facing, m.top);
      part.Pole(port, port + out * (half * 2.2f), half * 0.6f, half * 0.48f, 5, iron);
    }
}

// Longer than the guns of the broadsides, and ringed with brass.
void Joinery::Chasers(Part& part, bool atBow) const {
  float size = hull.PortSize();
  Part gun;
  DeckGear::AddBarrel(gun, Forward * (-3.4f * size), {});
  // It turns in a fork on a post.
  auto at = [&](float x, float y) { return Vec3{x, y, -2.5f} * size; };
  gun.Pole(at(0, -2.2f), at(0, -0.6f), size * 0.42f, size * 0.3f, 10, m.Timber());
  gun.Box(at(0, -0.56f), Vec3{1.1f, 0.16f, 0.5f} * size, iron);
  for (float side : BothSides) gun.Box(at(side * 0.48f, -0.18f), Vec3{0.14f, 0.7f, 0.4f} * size, iron);
  // The gun is built once around the origin and then set down in the pose the hull gives for each
  // side.
  for (float side : BothSides) part.Join(gun, hull.Chaser(atBow, side));
}

// The wall of a raised deck has a gilded moulding, and small windows above it.
void Joinery::Castle(Part& part, float fore, float aft, float raised) const {
  // About one window for every 0.07 of wall. A very short wall may get none, and then no moulding
  // either, as both are made in the same loop.
  int count = RoundEven((aft - fore) * m.length / 0.07f);
  Part glass;
  for (float side : BothSides) {
    auto at = [&](float u, float up) { return hull.OnSide(u, hull.Sheer(u) + raised + up, side); };
    for (int i = 0; i < count; ++i) {
      float u = Lerp(fore, aft, Middle(i, count)), half = (aft - fore) / 2 / static_cast<float>(count);
      // Each piece of moulding spans one window's share, and its end is the start of the next, so
      // together they follow the sheer as one line.
      part.Rope(at(u - half, -0.006f), at(u + half, -0.006f), 0.003f, m.gold);
      // A diamond around a point 0.013 above the edge. Its width is divided by m.length because
      // at() takes shares along the ship but plain heights.
      auto pane = [&](Part& into, float size, float out, const Color& color) {
        float wide = size / m.length, high = 0.013f;
        Vec3 lift = Right * (side * out);
        into.Face({at(u - wide, high) + lift, at(u, high - size) + lift, at(u + wide, high) + lift,
                   at(u, high + size) + lift},
                  Right * side, color);
      };
      pane(part, 0.012f, 0.0015f, m.gold);
      pane(glass, 0.008f, 0.0025f, glazing);
    }
  }
  glass.Kindle();
  part.Join(glass);
}

void Joinery::Outside(Part& part, Grain grain) const {
  Ports(part, grain);
  if (grain == Grain::Far) return;
  // Below the planks, which sink toward the bow.
  float highest = hull.Deck(1 - BayLength / m.length) - WindowHeight * 0.7f - 0.004f,
        room = highest - m.freeboard * 0.7f;
  // With a room of 0.12 this gives 0.12 / 0.056 = 2.1, so 2 + 1 = 3 galleries. A negative room
  // still gives one.
  int storeys = std::clamp(static_cast<int>(room / Storey) + 1, 1, 4);
  // They go down from the highest, whose upper moulding ends 0.001 below the deck. The spacing is
  // Storey until the limit of four is met; on a taller stern four galleries spread out over the
  // room, as 0.3 / 4 = 0.075.
  for (int i = 0; i < storeys; ++i)
    Gallery(part, highest - std::max(Storey, room / static_cast<float>(storeys)) * static_cast<float>(i));
  if (m.forecastle > 0.03f) Castle(part, 0.05f, Hull::ForecastleEnd, 0);
  // A castle begins one StepLength behind the edge of the deck, where its full height is reached.
  // The poop passes the quarterdeck's height too, for its wall stands upon it.
  if (m.quarterdeck > 0.03f) Castle(part, Hull::QuarterdeckStart + Hull::StepLength, 0.95f, 0);
  if (m.poop > 0.03f) Castle(part, Hull::PoopStart + Hull::StepLength, 0.95f, m.quarterdeck);
  Taffrail(part);
  Rudder(part);
  HangLanterns(part);
  Anchors(part);
  if (m.bowChasers) Chasers(part, true);
  if (m.sternChasers) Chasers(part, false);
  Terrors(part);
  if (m.bowsprit > 0) Head(part);
}

// ---- the deck

std::vector<Joinery::Stairs> Joinery::AllStairs() const {
  constexpr float riser = 0.012f;
  std::vector<Stairs> all;
  // Low and high are places along the ship on either side of a step. If the lower deck lies nearer
  // the bow, way is -1 and the stairs run forward from the edge. A deck that is not raised adds no
  // entry, so the list may be empty.
  auto add = [&](float raised, float low, float high) {
    if (raised <= 0) return;
    float rise = hull.Deck(high) - hull.Deck(low), way = low < high ? -1.0f : 1.0f;
    // A rise of 0.05 gives 4 steps, and with a Tread of 0.01 the foot stands 0.04 from the edge. A
    // very low deck still gets one step.
    int steps = std::max(1, static_cast<int>(rise / riser));
    all.push_back({.foot = hull.Z(high) + way * Tread * static_cast<float>(steps),
                   .top = hull.Z(high),
                   .inner = hull.OnDeck(high, 0.6f).x,
                   .outer = hull.OnDeck(low, 0.93f).x,
                   .low = hull.Deck(low),
                   .high = hull.Deck(high),
                   .steps = steps});
  };
  add(m.forecastle, Hull::ForecastleEnd + Hull::StepLength, Hull::ForecastleEnd);
  add(m.quarterdeck, Hull::QuarterdeckStart, Hull::QuarterdeckStart + Hull::StepLength);
  add(m.poop, Hull::PoopStart, Hull::PoopStart + Hull::StepLength);
  return all;
}

// A rail along the higher deck, a door below it, and stairs with a handrail on both sides.
void Joinery::Step(Part& part, const Stairs& stairs) const {
  constexpr int posts = 8;
  constexpr float height = 0.018f;
  // The names are bound by position and must follow the order of the fields in Stairs.
  auto [foot, top, inner, outer, low, high, steps] = stairs;
  float rise = high - low, way = foot < top ? -1.0f : 1.0f, half = inner * 0.95f;
  for (int i = 0; i < posts; ++i) {
    // The middles of eight parts reach only 7/8 of the way out; multiplying by 8/7 puts the outer
    // posts at the ends of the rail. It runs from left to right in floats: in brackets of its own,
    // posts / (posts - 1) would be a whole number, 1.
    Vec3 post{half * (Middle(i, posts) * 2 - 1) * posts / (posts - 1), high, top};
    part.Rope(post, post + Up * height, 0.0016f, m.gold);
  }
  part.Box({0, high + height, top}, {half * 2.04f, 0.0025f, 0.005f}, m.Timber());
  float door = top + way * Hull::StepLength * m.length;
  if (rise > 0.04f) part.Box({0, low + rise * 0.42f, door}, {0.024f, rise * 0.84f, 0.003f}, m.trim);
  for (float side : BothSides) {
    for (int i = 0; i < steps; ++i) {
      // The rise is shared by one more than the steps, because the last stride is onto the deck
      // itself: with 4 steps over 0.05 the highest is 0.04. Each block is solid down to the lower
      // deck.
      float level = rise * static_cast<float>(steps - i) / static_cast<float>(steps + 1);
      part.Box(
          {side * (inner + outer) / 2, low + level / 2, top + way * Tread * (static_cast<float>(i) + 0.5f)},
          {outer - inner, level, Tread}, Darker(m.deck, 0.85f));
    }
    // Stairs this short get no handrail.
    if (steps < 3) continue;
    Vec3 newel{side * inner, low, foot}, head{side * inner, high, top};
    part.Rope(newel, newel + Up * height, 0.0016f, m.gold);
    part.Rope(newel + Up * height, head + Up * height, 0.0016f, m.Timber());
  }
}

// On chocks over the main hatch, and open, so that whoever looks down on it sees its thwarts.
void Joinery::Boat(Part& part) const {
  constexpr float chocks = 0.006f, depth = 0.017f, stern = 0.07f;
  std::vector<std::vector<Vec3>> rings;
  std::vector<Vec3> left, right, innerLeft, innerRight;
  for (auto [along, wide] : {std::pair{-0.086f, 0.002f},
                             {-0.055f, 0.017f},
                             {-0.012f, 0.0245f},
                             {0.035f, 0.023f},
                             {stern, 0.015f}}) {
    // Each ring is placed from the deck below it, so the boat follows the slope of the planks. It
    // sits around 0.38, the same place as the main hatch.
    Vec3 keel = hull.OnDeck(0.38f + along / m.length, 0) + Up * chocks, rim = keel + Up * depth;
    Vec3 half = Right * wide, inside = half * 0.78f + Up * 0.0012f;
    rings.push_back({rim - half, keel - half * 0.7f + Up * (depth * 0.35f), keel,
                     keel + half * 0.7f + Up * (depth * 0.35f), rim + half});
    left.push_back(rim + half + Up * 0.0006f);
    right.push_back(rim - half + Up * 0.0006f);
    innerLeft.push_back(rim + inside);
    // Takes off twice 0.78 of the half width, which mirrors the point while keeping its small
    // lift.
    innerRight.push_back(rim + inside - half * 1.56f);
  }
  part.Loft(rings, m.top);
  auto cover = [&](const std::vector<Vec3>& one, const std::vector<Vec3>& other, const Color& color) {
    for (size_t i = 1; i < one.size(); ++i)
      part.Face({one[i - 1], one[i], other[i], other[i - 1]}, Up, color);
  };
  Color planks = Darker(m.deck, 1.15f);
  // The pale sheet covers the full width, and the dark one, 0.0006 higher and 0.78 as wide, lies
  // on it. What stays pale is the gunwale, and the dark seems to be the hollow inside.
  cover(left, right, planks);
  cover(innerLeft, innerRight, Darker(m.deck, 0.4f));
  for (size_t i = 1; i + 1 < rings.size(); ++i)
    part.Box((left[i] + right[i]) / 2 + Up * 0.001f, {(left[i].x - right[i].x) * 0.9f, 0.002f, 0.009f},
             planks);
}

// So low that men walk over it, and no ring at their feet is hidden.
void Joinery::LayOnHatches(Part& part, const Part& cover) const {
  for (float u : {0.38f, 0.57f}) {
    // The deck a little before and behind gives its slope, so that the cover lies flat on it.
    Vec3 along = hull.OnDeck(u + 0.01f, 0) - hull.OnDeck(u - 0.01f, 0);
    part.Join(cover, {hull.OnDeck(u, 0), Quat::LookRotation(along)});
  }
}

void Joinery::Gratings(Part& part) const {
  Part grating;
  grating.Box({}, {0.052f, 0.0016f, 0.052f}, Darker(m.deck, 0.28f));
  for (float bar : {-0.0195f, -0.0065f, 0.0065f, 0.0195f}) {
    // Bars of the two directions differ in height, 0.0022 and 0.002, so their tops do not flicker
    // where they cross.
    grating.Box(Right * bar, {0.0045f, 0.0022f, 0.052f}, m.deck);
    grating.Box(Forward * bar, {0.052f, 0.002f, 0.0045f}, m.deck);
  }
  LayOnHatches(part, grating);
}

void Joinery::Aboard(Part& part) const {
  // As dark as its grating is on the whole.
  Part hatch;
  hatch.Box({}, {0.062f, 0.0012f, 0.062f}, m.Timber());
  // Stands 0.0001 above the rim and below the grating, which can thus be laid over it.
  hatch.Box({}, {0.052f, 0.0014f, 0.052f}, Darker(m.deck, 0.7f));
  LayOnHatches(part, hatch);
  for (const Stairs& stairs : AllStairs()) Step(part, stairs);
}

std::vector<Vec3> Joinery::Casks() const {
  if (m.forecastle <= 0)
    return {hull.OnDeck(0.16f, 0.55f), hull.OnDeck(0.18f, 0.65f), hull.OnDeck(0.17f, -0.6f)};
  // Between the stairs.
  float u = Hull::ForecastleEnd + Hull::StepLength + 0.014f / m.length;
  return {hull.OnDeck(u, 0.28f), hull.OnDeck(u, 0.43f), hull.OnDeck(u, -0.35f)};
}

// Three on each side, the last one abreast of the helmsman.
std::vector<Pose> Joinery::DeckGuns(float side) const {
  bool isHelmAft = m.helm > 0.75f;
  std::vector<Pose> guns;
  // The first two guns move forward or aft depending on the helm, to leave its surroundings to the
  // third.
  for (float u : {isHelmAft ? 0.5f : 0.34f, isHelmAft ? 0.74f : 0.52f, m.helm + 0.06f / m.length})
    guns.push_back(
        {hull.OnDeck(u, side) - Right * (side * DeckGear::GunFromRail), Quat::Yaw(side > 0 ? 0 : 180)});
  return guns;
}

void Joinery::Gear(Part& part) const {
  part.Join(DeckGear::Helm(Grain::Far), Helm());
  for (float side : BothSides)
    for (const Pose& gun : DeckGuns(side)) part.Join(DeckGear::Gun(Grain::Far), gun);
  for (const Vec3& foot : Casks()) Cask(part, foot, Darker(m.Timber(), 1.25f));
  if (m.length > 1.25f) Boat(part);
}

void Joinery::Trifles(Part& part) const {
  Gratings(part);
  for (const Vec3& foot : Casks()) AddCask(part, foot, 0.0095f, 0.024f, Darker(m.Timber(), 1.25f), iron);
  for (float side : BothSides) {
    // The step is divided by the length, so the posts stand 0.045 apart on any ship.
    for (float u = 0.1f; u < 0.98f; u += 0.045f / m.length)
      part.Box(hull.OnDeck(u, side) + Vec3{-side * 0.008f, Hull::Bulwark / 2, 0},
               {0.004f, Hull::Bulwark, 0.004f}, m.Timber());
    for (const Pose& gun : DeckGuns(side)) {
      part.Join(DeckGear::Shot(), {gun.position - Forward * 0.028f, {}});
      Vec3 coil = gun.position + Vec3{side * 0.008f, 0, 0.03f};
      // Turn lies on turn, around a hole.
      const Girth turns[] = {{0, 0.0074f, 0.6f},       {0.001f, 0.0083f},        {0.0019f, 0.0076f, 0.6f},
                             {0.0028f, 0.0082f},       {0.0037f, 0.0075f, 0.6f}, {0.0046f, 0.0076f},
                             {0.0051f, 0.0066f, 1.1f}, {0.0047f, 0.0056f, 0.6f}, {0.0051f, 0.0046f, 1.1f},
                             {0.0045f, 0.0037f, 0.6f}, {0.001f, 0.0035f, 0.3f},  {0.001f, 0, 0.3f}};
      AddRound(part, coil, turns, 14, hemp);
    }
  }
}
