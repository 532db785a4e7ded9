/*
 * Builds what stands above a hull: masts, yards and ropes as shapes, and sails as descriptions of
 * their edges, belly, furled place and sheets. The constructor does it all, mast by mast from the
 * bow: poles first, then the sails of the mast's rig, then shrouds and a stay to the mast before
 * it; spanker, jibs and the masthead lantern follow. Fixed spars go into a detailed and a coarse
 * shape at once, while yards and booms that change sides are kept apart in braced and swinging.
 * Ropes find their lower ends through Cleat, which follows the rail.
 */
#include "tools/shipwright/rigging.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <utility>

#include "tools/shipwright/deck_gear.h"

namespace {

// The side that the wind blows to, and how yards are braced and booms swing out.
constexpr float Lee = -1;
// Sails, booms and sheets take their side from Lee, so its sign turns the whole rig over. It has
// to be 1 or -1, as it also serves as a length along x and as a side of the hull.
const Vec3 Leeward = Right * Lee;
const Quat Brace = Quat::Yaw(-26 * Lee), Swing = Quat::Yaw(17 * Lee);
// Where a mast's parts meet, as shares of its height.
constexpr float Top = 0.43f, Cap = 0.74f;
constexpr float LanternArm = 0.022f;

// As such shares too, from the lowest yard up.
std::span<const float> YardsOf(const Mast& mast) {
  // Row n holds the heights for n + 1 yards and is filled up with zeros, which the span leaves
  // out. Numbers outside 1 to 4 are clamped, so 0 sails still give one yard at 0.62. The table is
  // static because the span points into it.
  static constexpr float heights[][4] = {
      {0.62f}, {0.48f, 0.84f}, {0.41f, 0.70f, 0.91f}, {0.38f, 0.62f, 0.80f, 0.93f}};
  auto count = static_cast<size_t>(std::clamp(mast.sails, 1, 4));
  return {heights[count - 1], count};
}

}  // namespace

Rigging::Rigging(const Hull& hull) : hull(hull), m(hull.m) {
  for (const Mast& mast : m.masts) {
    Step(mast);
    if (mast.rig == Rig::Square) SquareSails(mast);
    if (mast.rig == Rig::Gaff) GaffSail(mast, 0.66f, mast.yard);
    if (mast.rig == Rig::Lateen) LateenSail(mast);
    if (mast.rig == Rig::Junk) JunkSail(mast);
    // A junk's mast stands without shrouds and stays, so the rest of the round is skipped.
    if (mast.rig == Rig::Junk) continue;
    Shrouds(mast);
    // The mast before is found by its address, so the loop must go over the masts themselves and
    // not over copies, and they must lie side by side in memory.
    if (&mast != &m.masts.front()) Stays(mast, *(&mast - 1));
  }
  // Its gaff sits at 0.39, below the joint at Top, so that it stays under the top of a square
  // mast.
  if (m.spanker) GaffSail(m.masts.back(), 0.39f, m.masts.back().yard * 0.72f);
  if (m.bowsprit > 0) Jibs();
  // The lantern hangs off the mast to windward, and this short arm leads back to it. Both use
  // LanternArm, so they meet.
  const Vec3 hook = MastheadLantern() + Up * 0.02f;
  near.Rope(hook + Leeward * LanternArm, hook, 0.002f, m.trim);
  near.Join(DeckGear::Lantern(0.01f, m.gold), {MastheadLantern(), {}});
  // Sails that set themselves know one side.
  if (m.cursed)
    for (Part* moved : {&swinging, &braced}) near.Join(std::exchange(*moved, Part()));
}

// There must be at least one mast. Of several equally high ones the first is taken, so that a
// single mast is the answer to the comparison in JunkSail.
const Mast& Rigging::Highest() const { return *std::ranges::max_element(m.masts, {}, &Mast::height); }

Vec3 Rigging::MastheadLantern() const { return At(Highest(), 0.945f) - Leeward * LanternArm; }

// Turns z into a share of the length, 0 at the bow and 1 at the stern, and takes the rail there.
// On a ship 2 long, z = 0.5 gives 0.75. A point beyond the stern is held at 0.99, so a sheet
// always ends on the hull.
Vec3 Rigging::Cleat(float z, float side) const {
  float u = Clamp(z / m.length + 0.5f, 0.03f, 0.99f);
  return hull.OnSide(u, hull.Rail(u), side);
}

// On a square mast the stay's head moves to the nearest height between two neighbouring yards, or
// to 0.99 if that is nearer. With a single yard there is no such gap, and 0.99 is the answer.
// Other rigs get the height they ask for.
float Rigging::StayHead(const Mast& mast, float about) {
  if (mast.rig != Rig::Square) return about;
  float nearest = 0.99f;
  const std::span<const float> yards = YardsOf(mast);
  for (size_t above = 1; above < yards.size(); ++above) {
    float head = Lerp(yards[above - 1], yards[above], Sail::Arch);
    if (std::fabs(head - about) < std::fabs(nearest - about)) nearest = head;
  }
  return nearest;
}

void Rigging::Spar(Vec3 from, Vec3 to, float fromRadius, float toRadius, int sides) {
  near.Pole(from, to, fromRadius, toRadius, sides, m.Timber());
  // One thickness has to do for the far shape: a tenth more than the mean of the two radii, so
  // 0.011 and 0.004 give 0.00825.
  far.Rope(from, to, (fromRadius + toRadius) * 0.55f, m.Timber());
}

// ---- what stands

std::array<Rigging::Pole, 3> Rigging::PolesOf(const Mast& mast) {
  // Each pole starts below the end of the one before, 0.43 against 0.47 and 0.74 against 0.76, so
  // that no gap opens at the joints. The lowest begins under the mast's foot for the same reason.
  float thick = Thickness(mast);
  return {{{-0.02f, Top + 0.04f, thick, thick * 0.8f, 14},
           {Top, Cap + 0.02f, thick * 0.68f, thick * 0.5f, 6},
           {Cap, 1, thick * 0.42f, thick * 0.2f, 5}}};
}

void Rigging::Step(const Mast& mast) {
  float thick = Thickness(mast);
  for (const Pole& pole : PolesOf(mast))
    Spar(At(mast, pole.from), At(mast, pole.to), pole.fromRadius, pole.toRadius, pole.sides);
  tips.push_back(At(mast, 1));
  for (float share : {0.012f, 0.1f, 0.2f, 0.3f})
    near.Pole(At(mast, share), At(mast, share) + Up * 0.005f, thick * 1.06f, thick * 1.06f, 14, m.trim);
  if (mast.rig != Rig::Square) return;
  // The top, where the lookout stands, and the cap at the next joint.
  near.Pole(At(mast, Top), At(mast, Top) + Up * 0.014f, thick * 1.8f, thick * 2.9f, 8, m.top);
  near.Box(At(mast, Cap), {thick * 3, thick * 0.5f, thick * 2}, m.trim);
}

// The bare masts for another part, without hoops and tops. They come from PolesOf, as in Step, so
// the two cannot drift apart.
void Rigging::Poles(Part& part) const {
  for (const Mast& mast : m.masts)
    for (const Pole& pole : PolesOf(mast))
      part.Pole(At(mast, pole.from), At(mast, pole.to), pole.fromRadius, pole.toRadius, pole.sides,
                m.Timber());
}

// Two places along z, not a point: the first shroud's foot and that of the stay behind them, which
// counts as number ShroudCount + 1.
Vec2 Rigging::ShroudsOf(const Mast& mast) const {
  float first = hull.Z(mast.place) + 0.01f;
  return {first, first + ShroudSpread(mast) * (ShroudCount + 1)};
}

void Rigging::Shrouds(const Mast& mast) {
  constexpr int count = ShroudCount;
  for (float side : BothSides) {
    auto foot = [&](float i) {
      return Cleat(ShroudsOf(mast).x + ShroudSpread(mast) * i, side) + Vec3{side * 0.004f, -0.004f, 0};
    };
    // The head stands off to the side by the mast's thickness, so the ropes end at its surface and
    // not in its middle.
    Vec3 head = At(mast, Top) + Right * (side * Thickness(mast));
    for (int i = 0; i < count; ++i) Rope(foot(static_cast<float>(i)), head);
    // Ratlines go from the first shroud to the last at equal shares of the height. With 14 steps
    // there are twelve, at 1/14 to 12/14; the top is left free, where the shrouds run together.
    int steps = RoundEven(mast.height * 13);
    for (int step = 1; step < steps - 1; ++step) {
      float up = static_cast<float>(step) / static_cast<float>(steps);
      Rope(Lerp(foot(0), head, up), Lerp(foot(count - 1), head, up), 0.0008f);
    }
    Rope(foot(count + 1), At(mast, Cap), 0.001f);
  }
}

// Between two square masts a sail rides on the stay. It ends well ahead of the bellies behind it.
void Rigging::Stays(const Mast& mast, const Mast& before) {
  Edge stay{At(before, Top + 0.02f), At(mast, StayHead(mast, 0.7f))};
  Rope(stay.from, stay.to);
  Rope(At(before, Cap), At(mast, StayHead(mast, 0.96f)), 0.001f);
  if (mast.rig != Rig::Square) return;
  // The free corner lies about half-way to the mast and a little to leeward. Both ends of the far
  // edge are this point, which makes the sail a triangle.
  Vec3 clew = Lerp(stay.from, At(mast, Top - 0.04f), 0.53f) + Leeward * 0.04f;
  sails.push_back({.cut = Sail::Cut::Triangle,
                   .spar = {stay.At(0.08f), stay.At(0.66f)},
                   .far = {clew, clew},
                   .belly = Leeward * 0.025f,
                   .atHalf = 0,
                   .bundle = {stay.At(0.06f), stay.At(0.3f)},
                   .isBetweenMasts = true});
}

// ---- sails

void Rigging::SquareSails(const Mast& mast) {
  static constexpr float lengths[] = {1.06f, 0.84f, 0.62f, 0.44f};
  // Half sail is what a ship fights under: her topsails.
  static constexpr float atHalf[] = {0, 1, 0.4f, 0};
  const std::span<const float> heights = YardsOf(mast);
  auto count = static_cast<int>(heights.size());
  float thick = Thickness(mast);
  // The yard lies before the mast, towards the bow, because Forward points to the stern here. Its
  // from end is the one to +x, and the cleats below rely on that.
  auto yardAt = [&](float share, float length) {
    Vec3 middle = At(mast, share) - Forward * (thick * 1.5f), half = Brace * Right * (length / 2);
    return Edge{middle + half, middle - half};
  };
  // No such yard is drawn: it only gives the lowest sail a foot to end at.
  Edge below = yardAt(0.14f, mast.yard);
  for (int i = 0; i < count; ++i) {
    float share = heights[static_cast<size_t>(i)];
    Edge yard = yardAt(share, mast.yard * lengths[i]);
    for (Vec3 arm : {yard.from, yard.to}) {
      // Each yard is two poles from its middle outwards, so it grows thinner to both ends.
      braced.Pole(yard.At(0.5f), arm, thick * 0.46f, thick * 0.2f, 5, m.Timber());
      // Half-way between its places on the two tacks.
      if (i % 2 == 0) tips.push_back({arm.x, arm.y, yard.At(0.5f).z});
      braced.Rope(arm, At(mast, std::min(share + 0.09f, 0.99f)), 0.0008f, RopeColor);
    }
    // One sees between a sail and the next yard: from the side all would be one ribbon.
    float drop = yard.from.y - below.from.y;
    // The foot stays 0.13 of the drop above the yard below. If yard and foot line are 0.48 apart,
    // the gap is about 0.06.
    Vec3 gap = Up * (drop * 0.13f);
    Sail sail{.cut = Sail::Cut::Square,
              .spar = {yard.At(0.04f), yard.At(0.96f)},
              .far = {below.At(0.04f) + gap, below.At(0.96f) + gap},
              .belly = -Forward * (drop * 0.26f),
              .atHalf = count == 1 ? 0.5f : atHalf[i],
              .cleats = {below.from, below.to}};
    // The lowest sail has no yard beneath it, so its sheets lead aft to the rail on both sides.
    if (i == 0) sail.cleats = {Cleat(below.from.z + 0.12f, 1), Cleat(below.to.z + 0.12f, -1)};
    // The arms go on the second sail from below, or on the one there is.
    if (i == std::min(1, count - 1)) sail.arms = {sail.At(0.5f, 0.5f), drop * 0.66f};
    sails.push_back(sail);
    // Has to come last, since drop, foot and cleats above still need the yard before.
    below = yard;
  }
}

void Rigging::GaffSail(const Mast& mast, float top, float reach) {
  float thick = Thickness(mast);
  Vec3 aft = Swing * Forward;
  // The boom passes over the heads of those at the stern.
  Vec3 tack = At(mast, 0.14f) + aft * thick, throat = At(mast, top) + aft * thick;
  Vec3 clew = tack + aft * reach, peak = throat + (aft * 0.74f + Up * 0.42f) * reach;
  // The boom rises a little aft, and its end is kept at least 0.1 above the deck at the stern.
  clew.y = std::max(clew.y + reach * 0.06f, hull.Deck(1) + 0.1f);
  Sail sail{.cut = Sail::Cut::Gaff,
            .spar = {tack, clew},
            .far = {throat, peak},
            .belly = Swing * Leeward * (reach * 0.14f),
            .atHalf = m.cursed ? 1 : 0.62f};
  // Furled, it lies amidships, with its boom. One that sets itself knows one side.
  if (!m.cursed) sail.bundle = {tack, tack + Swing.Inverse() * (clew - tack)};
  // How far the boom's end moves when the sail is furled. It is taken after the clew has its final
  // height, or boom and sheet would part.
  const Vec3 home = sail.bundle.to - clew, cleat = Cleat(clew.z, Lee),
             head = At(mast, std::min(top + 0.3f, 0.98f));
  // Three parts, because each is carried by its own two ends: the boom stays at the mast and moves
  // at the clew, while sheet and lift move at the clew and stay at rail and mast. Their alpha
  // holds the sail's atHalf.
  Part boom, sheet, lift;
  boom.Pole(tack, clew + aft * (reach * 0.05f), thick * 0.45f, thick * 0.3f, 5,
            m.Timber().WithAlpha(sail.atHalf));
  sheet.Rope(clew, cleat, 0.001f, RopeColor.WithAlpha(sail.atHalf));
  lift.Rope(clew, head, 0.0008f, RopeColor.WithAlpha(sail.atHalf));
  Carry(boom, sail.spar, {{}, home});
  Carry(sheet, {clew, cleat}, {home, {}});
  Carry(lift, {clew, head}, {home, {}});
  for (const Part* part : {&boom, &sheet, &lift}) swinging.Join(*part);
  if (mast.rig == Rig::Gaff) sail.arms = {sail.At(0.52f, 0.45f), reach * 0.56f};
  sails.push_back(sail);
  // A spanker on a mast of another rig ends here, without arms or topsail.
  if (mast.rig != Rig::Gaff) return;

  // A topsail fills the corner between gaff and mast, below the lantern. It is furled to the mast: on its way
  // to the boom it would pass through the sail below.
  Vec3 corner = Lerp(throat, peak, 0.96f) + Up * 0.012f;
  Edge luff{throat + Up * 0.02f, At(mast, 0.9f) + aft * (thick * 0.3f)};
  sails.push_back({.cut = Sail::Cut::Triangle,
                   .spar = luff,
                   .far = {corner, corner},
                   .belly = sail.belly * 0.35f,
                   .atHalf = 0,
                   .bundle = {luff.At(0.03f), luff.At(0.95f)}});
}

void Rigging::LateenSail(const Mast& mast) {
  float thick = Thickness(mast), reach = mast.yard;
  // Places are given as a share of the mast's height and as a share of the yard aft of it, on the
  // lee side of the mast. Shares above 1 reach beyond the masthead.
  auto at = [&](float share, float aft) {
    return At(mast, share) + Swing * Vec3{Lee * thick * 1.5f, 0, reach * aft};
  };
  Edge yard{at(0.27f, -0.5f), at(1.04f, 0.44f)};
  for (float end : {-0.03f, 1.03f})
    swinging.Pole(yard.At(0.45f), yard.At(end), thick * 0.55f, thick * 0.22f, 5, m.Timber());
  Vec3 clew = at(0.17f, 0.58f);
  // Kept 0.06 above the lee rail, or on a high hull the sail's corner would hang inside it.
  clew.y = std::max(clew.y, Cleat(clew.z, Lee).y + 0.06f);
  swinging.Rope(yard.from, Cleat(yard.from.z, -Lee), 0.001f, RopeColor);
  Sail sail{.cut = Sail::Cut::Triangle,
            .spar = yard,
            .far = {clew, clew},
            .belly = Swing * Leeward * (reach * 0.13f),
            .atHalf = 0.55f,
            .cleats = {Cleat(clew.z + 0.03f, Lee)}};
  sail.arms = {sail.At(0.5f, 0.36f), reach * 0.4f};
  sails.push_back(sail);
}

void Rigging::JunkSail(const Mast& mast) {
  constexpr int count = 6;
  float thick = Thickness(mast);
  // Seven battens bound six panels, each turned by Swing twice, 34 degrees. Their length first
  // grows and then shrinks: 1 at the boom, about 1.04 half-way and 0.65 at the top, in shares of
  // the yard. About a quarter lies before the mast.
  auto batten = [&](int i) {
    // Battens rise aft and shorten to the top.
    float up = static_cast<float>(i) / count, length = mast.yard * (1 + 0.5f * up - 0.85f * up * up);
    Vec3 middle = At(mast, 0.15f + 0.7f * up) + Leeward * (thick * 1.3f),
         way = Swing * Swing * Vec3{0, 0.05f + 0.5f * up * up, 1} * length;
    return Edge{middle - way * 0.26f, middle + way * 0.74f};
  };
  Edge boom = batten(0);
  Spar(boom.from, boom.to, thick * 0.4f, thick * 0.3f);
  Rope(boom.to, Cleat(boom.to.z, Lee), 0.001f);
  for (float end : {0.05f, 0.9f}) Rope(boom.At(end), At(mast, 0.97f), 0.0008f);
  Vec3 lee = Swing * Swing * Leeward;
  for (int i = 0; i < count; ++i) {
    Sail sail{.cut = Sail::Cut::Panel,
              .spar = batten(i + 1),
              .far = batten(i),
              .belly = lee * (mast.height * 0.022f)};
    if (&mast == &Highest()) sail.arms = {batten(3).At(0.55f), mast.yard * 0.6f};
    // Lowered, they lie folded on the boom, all as long as it is.
    constexpr float flat = 0.1f;
    // Folding turns a panel along the boom, stretches it to 0.96 of the boom's length and presses
    // it to a tenth of its height. Each lies 0.0045 above the one before, so they stack and do not
    // fall into one.
    Quat turn = Quat::FromTo(sail.spar.Way(), boom.Way());
    float height = (sail.spar.At(0.5f) - sail.far.At(0.5f)).Length() * flat;
    Vec3 middle = boom.At(0.5f) + Up * (height + 0.0045f * static_cast<float>(i));
    panels.push_back({sail,
                      {middle, turn * sail.Frame().rotation},
                      {boom.Way().Length() / sail.spar.Way().Length() * 0.96f, 0.6f, flat}});
  }
}

void Rigging::Jibs() {
  const Mast& fore = m.masts.front();
  Edge bowsprit{hull.BowspritFoot(), hull.BowspritTip()};
  Spar(bowsprit.from, bowsprit.to, 0.011f, 0.004f, 6);
  tips.push_back(bowsprit.to);
  Rope(bowsprit.At(0.8f), {0, m.freeboard * 0.2f, hull.Z(0.04f)});
  for (int i = 0; i < m.jibs; ++i) {
    auto inner = static_cast<float>(i);
    // Each stay starts 0.3 of the bowsprit farther in and asks for a head 0.24 lower than the
    // last: 0.97 and 0.95, then 0.67 and 0.71, then 0.37 and 0.47. StayHead may move the upper
    // end.
    Edge stay{bowsprit.At(0.97f - 0.3f * inner), At(fore, StayHead(fore, 0.95f - 0.24f * inner))};
    Rope(stay.from, stay.to);
    // Each is sheeted farther out than the next one, and so passes it to leeward. It ends near the next stay,
    // or all would meet in one point.
    auto outer = static_cast<float>(m.jibs - 1 - i);
    // With three jibs the outermost is 0.11 to leeward with a reach of 0.31, and the innermost
    // 0.05 with 0.45.
    float out = 0.05f + 0.03f * outer, reach = 0.45f - 0.07f * outer;
    Vec3 clew =
        Lerp(stay.from, At(fore, 0.17f), reach) + Vec3{Lee * out, fore.height * (0.12f - 0.05f * inner), 0};
    // At half sail just the innermost jib stays. Furled, each lies on its own stretch of the
    // bowsprit, a quarter of its length.
    sails.push_back({.cut = Sail::Cut::Triangle,
                     .spar = {stay.At(0.04f), stay.At(0.72f - 0.05f * inner)},
                     .far = {clew, clew},
                     .belly = Leeward * ((clew - stay.from).Length() * 0.12f),
                     .atHalf = i == m.jibs - 1 ? 1.0f : 0,
                     .bundle = {bowsprit.At(0.95f - 0.3f * inner), bowsprit.At(0.7f - 0.3f * inner)},
                     .cleats = {Cleat(clew.z + 0.15f, Lee)}});
  }
}
