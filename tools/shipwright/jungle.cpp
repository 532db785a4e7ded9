// What grows on the islands that captains explore. Each tree has a coarse form for the middle distance, a
// coarser one behind that, and lianas that only show from nearby.

#include <cmath>
#include <span>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"
#include "tools/shipwright/greenery.h"
#include "tools/shipwright/props.h"

namespace {

const Color paleBark{0.56f, 0.47f, 0.36f, 1}, stone{0.50f, 0.50f, 0.46f, 1};

// One clump of leaves. Its luck is kept with it, so that the fine, coarse and far crowns made from
// it are given the same number.
struct Cloud {
  Vec3 place, size;
  float luck;
};

// The plan from which all forms of one tree are built, so that they stand alike when one takes the
// place of another. AddTree reads trunk points by index and needs at least three clouds.
struct Tree {
  std::vector<Vec3> trunk;  // from its foot up
  float low, high;          // how thick it is there
  // Counted in thicknesses of the foot: 2.7 with a foot of 0.036 is about 0.097.
  float roots;              // how far they stand out
  Color color;
  std::vector<Cloud> clouds;

  Vec3 Top() const { return trunk.back(); }
};

// Draws up a tree without building anything. The clouds stand in a ring around the top, and one
// more is put above them, last in the list; AddTree counts on that place. Of spread, x is both how
// far out the clouds stand and their width, and y is their height.
Tree Grow(Chance& chance, float high, float thick, float roots, Color color, int clouds, Vec2 spread) {
  Vec3 top{chance(-0.05f, 0.05f), high, chance(-0.05f, 0.05f)};
  Vec3 bend{chance(-0.02f, 0.02f), 0, chance(-0.02f, 0.02f)};
  // The bend works fully at 0.4 of the height, by half at 0.75 and not at all at the ends, so the
  // trunk bows but still reaches its top.
  Tree tree{
      {Vec3{}, top * 0.4f + bend, top * 0.75f + bend * 0.5f, top}, thick, thick * 0.55f, roots, color, {}};
  float turn = chance(0, 360);
  for (int i = 0; i < clouds; ++i) {
    float size = chance(0.85f, 1.15f);
    // Even parts of a turn, each moved by up to 18 degrees: four clouds stand about 90 degrees
    // apart, so chance cannot heap them on one side.
    Vec3 out = Quat::Yaw(turn + 360 * Share(i, clouds) + chance(-18, 18)) * Forward *
               (spread.x * chance(0.8f, 1.1f));
    tree.clouds.push_back({top + out + Up * chance(-0.01f, 0.05f),
                           Vec3{spread.x * 1.15f, spread.y, spread.x * 1.15f} * size, chance(0, 1)});
  }
  tree.clouds.push_back(
      {top + Up * (spread.y * 0.4f), {spread.x * 1.25f, spread.y * 1.15f, spread.x * 1.25f}, chance(0, 1)});
  return tree;
}

// It hangs down in a bow, with a leaf here and there.
void AddLiana(Part& part, Vec3 from, Vec3 to, float sag, Chance& chance) {
  constexpr int pieces = 5;
  Vec3 aside = Cross(Up, to - from).Normalized();
  // If it hangs straight down, the cross product is zero and shows no side; without this the tube
  // would be flat.
  if (aside == Vec3{}) aside = Right;
  // The factor 4 makes the bow as deep as sag in the middle: share * (1 - share) is 0.25 there,
  // and zero at both ends.
  auto at = [&](float share) { return Lerp(from, to, share) - Up * (sag * 4 * share * (1 - share)); };
  // It is round, or nobody would see it from the side, and its leaves would hang in the air.
  part.Tube(pieces + 1, 3, [&](int piece, int side) {
    float share = Share(piece, pieces), angle = 2 * Pi * Share(side, 3);
    Vec3 out = (aside * std::sin(angle) + Up * std::cos(angle)) * 0.0022f;
    // The second value is how far it sways. It is 0 at both ends, which must stay on the tree, and
    // 0.5 in the middle.
    return Part::Knot{Loose(at(share) + out, share * (1 - share) * 2), moss * 0.8f};
  });
  // One leaf at each inner joint, four in all, where the tube has its bends.
  for (int i = 1; i < pieces; ++i)
    AddBlade(part, at(Share(i, pieces)), chance(0, 360), {0.026f, 0.014f, -20, 60, 1, 0.3f, 0.5f},
             chance(0, 1), 0.5f);
}

// Grass hides where it leaves the ground, and grows on between its roots. It stands in tufts, and is hardly
// higher than that of a meadow.
void AddTufts(Part& part, float thick, float roots) {
  constexpr int tufts = 9, blades = 3;
  // A sequence of its own gives each tree the same pattern of grass, and leaves the one that
  // shapes the trees untouched.
  Chance chance(97);
  for (int i = 0; i < tufts; ++i) {
    // Tufts 0, 3 and 6 go out among the roots, from 0.2 to 0.9 of the way between 1.6 and the
    // reach of the roots; the other six hug the trunk. For a foot of 0.036 and roots of 2.7 the
    // farthest stands about 0.093 from the middle.
    float out = thick * (i % 3 ? chance(1.55f, 1.7f) : Lerp(1.6f, roots, chance(0.2f, 0.9f)));
    Part tuft;
    for (int blade = 0; blade < blades; ++blade) AddGrass(tuft, chance);
    part.Join(tuft, {Quat::Yaw(17 + 360 * Share(i, tufts)) * Forward * out - Up * 0.005f, {}}, 0.9f);
  }
}

// Writes four models for one plan, told apart by the word before the name: none for the fine one,
// then Lianas, Coarse and Far. Their crowns draw on the same chance as the trees that follow, so
// another draw here would change those too.
void AddTree(Draft& model, const char* name, int number, const Tree& tree, Chance& chance) {
  auto add = [&](const char* form) -> Part& {
    return model.Add(Numbered((std::string(form) + name).c_str(), number), "jungle");
  };
  Part& fine = add("");
  Trunk(fine, tree.trunk, tree.low, tree.high, 12, tree.color, tree.roots, 0.7f);
  AddTufts(fine, tree.low, tree.roots);
  for (const Cloud& cloud : tree.clouds) Crown(fine, cloud.place, cloud.size, chance, cloud.luck);
  // Branches start three quarters up the trunk and end in the clouds of the ring. The last cloud
  // gets none, as it sits on the trunk itself.
  for (size_t i = 0; i + 1 < tree.clouds.size(); ++i)
    fine.Rope(tree.trunk[2], tree.clouds[i].place, tree.high * 0.45f, Darker(tree.color, 0.6f));

  Part& lianas = add("Lianas");
  // The first liana joins clouds 0 and 1, the second goes from cloud 1 toward cloud 2. This is why
  // a tree must have three clouds; the slim ones, with two in the ring and one on top, have just
  // that.
  for (int i = 0; i < 2; ++i) {
    const Cloud &one = tree.clouds[static_cast<size_t>(i)], &other = tree.clouds[static_cast<size_t>(i) + 1];
    // From leaves to leaves, or to a branch.
    Vec3 from = one.place - Up * (one.size.y * 0.4f),
         to = i ? Lerp(other.place, tree.trunk[2], 0.7f) : other.place - Up * (other.size.y * 0.4f);
    AddLiana(lianas, from, to, chance(0.03f, 0.08f), chance);
  }

  Part& coarse = add("Coarse");
  CoarseTrunk(coarse, tree.trunk[1], tree.Top(), tree.low, tree.high, tree.color, tree.roots);
  // Every second cloud, as wide as two.
  Part& far = add("Far");
  // Its foot too is as dark as the ground.
  far.Tube(2, 3, [&](int ring, int side) {
    Vec3 middle = ring ? tree.Top() + Up * (0.5f * tree.clouds.back().size.y) : Up * -RootDepth;
    return Part::Knot{Loose(middle + Quat::Yaw(-120 * static_cast<float>(side)) * Forward * tree.low, 0),
                      Darker(tree.color, ring ? 1.15f : 0.2f)};
  });
  // The start is chosen so that the last cloud, the one on top, is taken: of five clouds 0, 2 and
  // 4, of four 1 and 3, of three 0 and 2.
  for (size_t i = (tree.clouds.size() + 1) % 2; i < tree.clouds.size(); i += 2) {
    const auto& [place, size, luck] = tree.clouds[i];
    // Its sprays lean against each other like a tent. What shows below them is hardly darker, or it would be
    // a row of black diamonds.
    Crown(coarse, place - Up * (0.28f * size.y), size * 0.85f, chance, luck, {4, 6, 0, 0.6f, 0.35f});
    FarCrown(coarse, place, size * 1.15f, chance, luck);
    FarCrown(far, place, size * 1.2f, chance, luck);
  }
}

void Trees(Draft& model) {
  Chance chance(61);
  for (int i = 0; i < 2; ++i)
    AddTree(model, "Giant", i,
            Grow(chance, 0.50f + 0.08f * static_cast<float>(i), 0.036f, 2.7f, Darker(darkBark, 1.15f), 4,
                 {0.155f, 0.105f}),
            chance);
  for (int i = 0; i < 3; ++i)
    AddTree(model, "Tree", i,
            Grow(chance, chance(0.30f, 0.36f), 0.02f, 1.9f, i == 1 ? paleBark : bark, 3, {0.12f, 0.092f}),
            chance);
  for (int i = 0; i < 2; ++i)
    AddTree(model, "Slim", i, Grow(chance, chance(0.34f, 0.42f), 0.011f, 1.9f, paleBark, 2, {0.078f, 0.072f}),
            chance);
}

// From afar all that is low is a star of leaves, which bend at their widest. None of them lies level, or it
// would vanish before whoever sees it from its side.
struct Star {
  int leaves;
  Vec2 bend, tip;  // out from the root, and up
};
// Each leaf is two triangles, from the shared root to a wide bend and on to the tip.
void AddStar(Part& part, Vec3 root, const Star& star, Chance& chance) {
  // Half the distance between two neighbours at the bend, so that leaves of even spacing just meet
  // there. Seven leaves with a bend 0.055 out are about 0.024 wide to each side.
  const float half = star.bend.x * std::sin(Pi / static_cast<float>(star.leaves));
  std::vector<Part::Knot> knots{{Loose(root, 0), Leaf(0.05f, 0.5f, 0.5f)}};
  std::vector<uint32_t> triangles;
  for (int i = 0; i < star.leaves; ++i) {
    // Up to 0.03 of a turn either way, about 11 degrees.
    Quat turn = Quat::Yaw(360 * (Share(i, star.leaves) + chance(-0.03f, 0.03f)));
    float size = chance(0.8f, 1.15f), luck = chance(0, 1);
    auto at = [&](Vec2 place) { return root + (turn * Forward * place.x + Up * place.y) * size; };
    // Every leaf is tilted about its own length, to one side or the other by turns.
    Vec3 aside = (turn * Right + Up * (i % 2 ? 0.5f : -0.5f)) * half;
    auto first = static_cast<uint32_t>(knots.size());
    knots.push_back({Loose(at(star.bend) - aside, 0.2f), Leaf(0.45f, luck, 0.5f)});
    knots.push_back({Loose(at(star.bend) + aside, 0.2f), Leaf(0.45f, luck, 0.5f)});
    knots.push_back({Loose(at(star.tip), 0.7f), Leaf(0.85f, luck, 0.5f)});
    // Knot 0 is the root of all leaves, and first the start of this leaf's own three. Both
    // triangles go around the same way, or half the leaf would face down.
    triangles.insert(triangles.end(), {0, first, first + 1, first, first + 2, first + 1});
  }
  part.Skin(knots, triangles);
}

void AddTreeFern(Draft& model, int number, Chance& chance) {
  // The three numbers give heights of 0.10, 0.15 and 0.20. Both forms share the same top, so the
  // crown does not jump when they are exchanged.
  float high = 0.10f + 0.05f * static_cast<float>(number);
  Vec3 top{chance(-0.012f, 0.012f), high, chance(-0.012f, 0.012f)};
  Part &fern = model.Add(Numbered("TreeFern", number), "jungle"),
       &coarse = model.Add(Numbered("CoarseTreeFern", number), "jungle");
  Trunk(fern, {Vec3{}, top * 0.5f, top}, 0.009f, 0.0065f, 6, darkBark);
  AddRosette(fern, top, 9, {0.13f, 0.042f, 48, 88, 8, 0.15f, 0.4f, 0.5f}, chance, 0.8f);
  coarse.Rope(Up * -RootDepth, top, 0.008f, darkBark);
  // The star bends at 0.03 above the top and its tips sink to 0.01, so it droops as the fronds do.
  AddStar(coarse, top, {7, {0.055f, 0.03f}, {0.115f, 0.01f}}, chance);
}

void AddPalm(Draft& model, int number, Chance& chance) {
  float high = 0.24f + 0.06f * static_cast<float>(number), lean = chance(0.05f, 0.12f);
  std::vector<Vec3> line;
  for (int knot = 0; knot < 5; ++knot) {
    float up = Share(knot, 4);
    // The lean grows with the square of the height, so the trunk starts upright and curves more
    // and more. The sine takes it sideways and nearly back, since 3 is just short of half a turn.
    line.push_back({lean * up * up, high * up - 0.015f, lean * 0.25f * std::sin(up * 3)});
  }
  // The first knot would lie 0.015 below the ground; the trunk is made to start at the origin. For
  // the lowest palm the knots are then at 0, 0.045, 0.105, 0.165 and 0.225.
  line.front() = {};
  Part &palm = model.Add(Numbered("Palm", number), "jungle"),
       &coarse = model.Add(Numbered("CoarsePalm", number), "jungle");
  Trunk(palm, line, 0.011f, 0.007f, 8, paleBark, 1.6f);
  AddRosette(palm, line.back(), 9, {0.16f, 0.056f, 44, 105, 8, 0.2f, 0.4f, 0.5f}, chance, 0.8f);
  AddNuts(palm, line.back());
  // The lowest piece starts below the ground in place of the first knot, so no gap opens on uneven
  // land; the loop goes on from the second.
  coarse.Rope(Up * -RootDepth, line[1], 0.011f, paleBark);
  for (size_t i = 1; i + 1 < line.size(); ++i) coarse.Rope(line[i], line[i + 1], 0.009f, paleBark);
  AddRosette(coarse, line.back(), 8, {0.16f, 0.055f, 44, 105, 2, 0.3f, 0.4f}, chance, 0.8f);
}

// A few crowns on a hill far away.
void AddGrove(Part& part, Chance& chance) {
  Crown(part, Up * 0.2f, {0.44f, 0.46f, 0.44f}, chance, chance(0.2f, 0.8f), {4, 6, 0, 0.9f});
}

// Seen from any side, it is a blade of grass, with its tip at the root.
void AddStem(Part& part, Vec3 root, Vec3 top, float sway, float luck) {
  // Two slivers crossed at a right angle. The root is held still and the top moves by sway, so
  // what is fixed there should be given about the same sway, or it would part from its stem in the
  // wind.
  for (Vec3 aside : {Right, Forward})
    part.Skin({{Loose(root, 0), Leaf(0.3f, luck)},
               {Loose(top + aside * 0.0007f, sway), Leaf(0.8f, luck)},
               {Loose(top - aside * 0.0007f, sway), Leaf(0.8f, luck)}},
              {0, 1, 2});
}

// Open above, with a keel below, as a small boat.
void AddCup(Part& part, Vec3 root, Vec3 way, float length, Color cup, Color edge) {
  // Needs a level way of length 1: the cross product then gives a full sideways step, and the cup
  // keeps its shape at any length.
  Vec3 aside = Cross(Up, way) * (0.28f * length), keel = root + (way * 0.5f + Up * 0.1f) * length,
       rim = root + (way * 0.42f + Up * 0.5f) * length, tip = root + (way + Up * 0.62f) * length;
  // Root, keel, tip and the two rims, in the order that the triangles below refer to. Two
  // triangles go on each side of the keel, and nothing closes the top.
  part.Skin({{Loose(root - Up * (0.2f * length), 0.5f), Darker(cup, 0.8f)},
             {Loose(keel, 0.6f), cup},
             {Loose(tip, 0.7f), edge},
             {Loose(rim + aside, 0.6f), Lerp(cup, edge, 0.5f)},
             {Loose(rim - aside, 0.6f), Lerp(cup, edge, 0.5f)}},
            {0, 1, 3, 1, 2, 3, 0, 4, 1, 1, 4, 2});
}

// Tall leaves around a stem of bright cups, which are smaller the higher they sit.
void AddHeliconia(Part& part, Chance& chance, Color cup, Color edge) {
  AddRosette(part, Up * -0.012f, 5, {0.095f, 0.026f, 76, 40, 4, 0.3f, 0.5f}, chance);
  for (int stem = 0; stem < 2; ++stem) {
    Vec3 foot = Quat::Yaw(chance(0, 360)) * Forward * 0.006f, out = Quat::Yaw(chance(0, 360)) * Forward;
    AddStem(part, foot, foot + Up * 0.083f, 0.5f, 0.5f);
    constexpr int cups = 6;
    // The cups sit from 0.044 to 0.0815, just under the top of the stem at 0.083, and turn to
    // opposite sides by turns. Dividing by cups - 1 lets the last one reach the smallest length,
    // 0.008.
    for (int i = 0; i < cups; ++i)
      AddCup(part, foot + Up * (0.044f + 0.0075f * static_cast<float>(i)), i % 2 ? -out : out,
             Lerp(0.017f, 0.008f, Share(i, cups - 1)), cup, edge);
  }
}

void AddFern(Part& part, int fronds, Chance& chance) {
  AddRosette(part, Up * -0.01f, fronds, {0.082f, 0.032f, 62, 92, 7, 0.3f, 0.38f, 0.6f}, chance);
}

// As a bush of the landings, with fewer leaves.
void AddShrub(Part& part, Chance& chance, Color berry) {
  // Three tiers of five, four and three leaves, each 0.0085 higher and narrower than the one
  // below.
  for (int tier = 0; tier < 3; ++tier) {
    float up = static_cast<float>(tier);
    AddRosette(part, Up * (-0.003f + 0.0085f * up), 5 - tier,
               {0.040f - 0.006f * up, 0.030f, 26 + 26 * up, 50, 3, 0.25f, 0.45f}, chance);
  }
  // One berry in each quarter, up to 25 degrees off. Its stem starts at the root of the bush and
  // has the same sway of 0.3 as the berry.
  for (int i = 0; i < 4; ++i) {
    Vec3 place = Quat::Yaw(90 * static_cast<float>(i) + chance(-25, 25)) * Forward * chance(0.006f, 0.02f) +
                 Up * chance(0.028f, 0.042f);
    AddStem(part, {}, place, 0.3f, 0.5f);
    constexpr float levels[] = {-1, -0.45f, 0.45f, 1}, wide[] = {0.05f, 0.9f, 0.9f, 0.05f};
    part.Tube(4, 5, [&](int ring, int side) {
      // Each ring is turned by a tenth, half of one of the five sides, so the corners stand in the
      // gaps of the ring below and so few sides still look round.
      float angle = -2 * Pi * (Share(side, 5) + 0.1f * static_cast<float>(ring));
      Vec3 out{std::sin(angle) * wide[ring], levels[ring], std::cos(angle) * wide[ring]};
      return Part::Knot{Loose(place + out * 0.0026f, 0.3f),
                        Darker(berry, 0.7f + 0.1f * static_cast<float>(ring))};
    });
  }
}

// What only light makes: its shaders draw it out.
void Lights(Draft& model) {
  // The knots of each row lie on one and the same point and differ only in the pair of numbers,
  // which tells how far to move them apart. Undrawn by its shader, such a skin has no area.
  std::vector<Part::Knot> beam, speck;
  for (float high : {0.0f, 0.34f})
    for (float side : {-1.0f, 0.0f, 1.0f}) beam.push_back({{Up * high, {}, {side, 0}}, {1, 1, 1, 1}});
  // Knots 0 to 2 are the lower row and 3 to 5 the upper one, so the order of the two loops above
  // must stay.
  model.Add("Sunbeam", "sunbeam").Skin(beam, {0, 3, 1, 1, 3, 4, 1, 4, 2, 2, 4, 5});
  for (Vec2 corner : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, 1}, Vec2{1, -1}})
    speck.push_back({{Up * 0.075f, {}, corner}, {1, 1, 1, 1}});
  model.Add("Firefly", "firefly").Skin(speck, {0, 1, 2, 0, 2, 3});
}

// Round, and a little hollow.
void AddPetal(Part& part, Vec3 root, float yaw, float length, Color color) {
  Vec3 out = Quat::Yaw(yaw) * Forward * length, side = Quat::Yaw(yaw) * Right * length;
  // A point on the petal in parts of its length, so a larger petal has the same form.
  auto at = [&](float along, float aside, float up, float light) {
    return Part::Knot{Loose(root + out * along + side * aside + Up * (up * length), 0.6f),
                      Darker(color, light)};
  };
  // The second knot is the middle, and six triangles fan around it. It lies at 0.16 while the rim
  // rises to between 0.34 and 0.42, which makes the hollow; the root is yellow in every flower.
  part.Skin({{Loose(root, 0.6f), {1, 0.75f, 0.2f, 1}},
             at(0.55f, 0, 0.16f, 0.9f),
             at(0.5f, -0.32f, 0.34f, 0.95f),
             at(0.85f, -0.3f, 0.42f, 1),
             at(1.05f, 0, 0.34f, 1),
             at(0.85f, 0.3f, 0.42f, 1),
             at(0.5f, 0.32f, 0.34f, 0.95f)},
            {0, 2, 1, 2, 3, 1, 3, 4, 1, 4, 5, 1, 5, 6, 1, 6, 0, 1});
}

void Flowers(Draft& model) {
  Chance chance(67);
  const Color cups[] = {{0.93f, 0.22f, 0.13f, 1}, {0.98f, 0.55f, 0.12f, 1}, {0.95f, 0.35f, 0.55f, 1}},
              edges[] = {{1, 0.80f, 0.20f, 1}, {1, 0.90f, 0.45f, 1}, {1, 0.85f, 0.90f, 1}};
  for (int i = 0; i < 3; ++i)
    AddHeliconia(model.Add(Numbered("Heliconia", i), "jungle"), chance, cups[i], edges[i]);
  // Small ones that stand together.
  const Color petals[] = {{0.98f, 0.97f, 0.92f, 1}, {0.66f, 0.50f, 0.95f, 1}, {1, 0.82f, 0.25f, 1}};
  for (int i = 0; i < 3; ++i) {
    Part& flowers = model.Add(Numbered("Flowers", i), "jungle");
    // Five flowers, each on a stem that rises from straight below it. Its petals stand 72 degrees
    // apart and share one size, so that each flower is regular while no two need be alike.
    for (int flower = 0; flower < 5; ++flower) {
      Vec3 place = Quat::Yaw(chance(0, 360)) * Forward * chance(0.002f, 0.018f) + Up * chance(0.012f, 0.022f);
      float turn = chance(0, 120), wide = chance(0.0042f, 0.006f), luck = chance(0, 1);
      AddStem(flowers, {place.x, 0, place.z}, place, 0.6f, luck);
      for (int petal = 0; petal < 5; ++petal)
        AddPetal(flowers, place, turn + 72 * static_cast<float>(petal), wide, petals[i]);
    }
  }
}

// Their caps shine at night: that is told by the second number of their sway.
void AddMushroom(Part& part, Vec3 foot, float high, float wide, Color cap) {
  // One ring of a mushroom: its height, its radius and how much it shines.
  struct Level {
    float up, out, shines;
    Color color;
  };
  const Color pale{0.95f, 0.91f, 0.80f, 1};
  // The fixed 0.0006 keeps the stems of small ones from getting too thin: a cap 0.003 wide stands
  // on 0.0013, not 0.0007.
  const float stem = 0.24f * wide + 0.0006f;
  auto add = [&](std::span<const Level> levels, int sides) {
    part.Tube(static_cast<int>(levels.size()), sides, [&](int ring, int side) {
      const Level& level = levels[static_cast<size_t>(ring)];
      float angle = -2 * Pi * Share(side, sides);
      return Part::Knot{{foot + Vec3{std::sin(angle) * level.out, level.up, std::cos(angle) * level.out},
                         {},
                         {0, level.shines}},
                        level.color};
    });
  };
  // Earth has come up on its foot.
  const Level stalk[] = {{-0.01f, 1.7f * stem, 0, Darker(moss, 0.4f)},
                         {0.12f * high, 1.35f * stem, 0, Darker(pale, 0.6f)},
                         {0.9f * high, 0.8f * stem, 0, pale}};
  // From the underside out to the brim, which hangs lower at 0.8, and then up over the cap. The
  // underside shines at 0.3, all above it fully and the stalk not at all.
  const Level dome[] = {{0.86f * high, 0.5f * wide, 0.3f, Darker(pale, 0.7f)},
                        {0.8f * high, wide, 1, Lerp(cap, pale, 0.35f)},
                        {0.8f * high + 0.42f * wide, 0.78f * wide, 1, cap},
                        {0.8f * high + 0.68f * wide, 0.04f * wide, 1, Darker(cap, 0.9f)}};
  add(stalk, 5);
  add(dome, 8);
}

// A large one, and small ones around it.
void Mushrooms(Draft& model) {
  Chance chance(71);
  const Color caps[] = {{0.92f, 0.30f, 0.15f, 1}, {0.45f, 0.85f, 0.90f, 1}};
  for (int i = 0; i < 2; ++i) {
    Part& ring = model.Add(Numbered("Mushrooms", i), "jungle");
    const float wide = chance(0.0075f, 0.009f);
    AddMushroom(ring, {}, chance(0.014f, 0.017f), wide, caps[i]);
    // One in each third of a turn. Its distance is the sum of both widths and a little more or
    // less, so caps overlap by 0.001 at most or stand up to 0.005 clear.
    for (int small = 0; small < 3; ++small) {
      float own = wide * chance(0.4f, 0.65f);
      AddMushroom(ring,
                  Quat::Yaw(120 * static_cast<float>(small) + chance(-28, 28)) * Forward *
                      (wide + own + chance(-0.001f, 0.005f)),
                  own * chance(1.4f, 2.1f), own, caps[i]);
    }
  }
}

void Stones(Draft& model) {
  Chance chance(73);
  for (int i = 0; i < 3; ++i) {
    Part& rock = model.Add(Numbered("Stone", i), "jungle");
    float wide = 0.03f + 0.012f * static_cast<float>(i), high = wide * chance(0.7f, 1.0f);
    // The lowest ring lies 0.3 of the height below the ground, which buries the foot. The highest
    // is drawn in to 0.2 of the width, so the stone has a blunt top.
    constexpr float heights[] = {-0.3f, 0.35f, 0.8f, 1}, widths[] = {1.05f, 1, 0.7f, 0.2f};
    rock.Tube(4, 7, [&](int ring, int side) {
      float angle = -2 * Pi * Share(side, 7) + 0.3f * static_cast<float>(ring),
            out = widths[ring] * wide * chance(0.8f, 1.15f);
      // The two upper rings are mostly moss, the two lower ones mostly bare stone.
      return Part::Knot{Loose({std::sin(angle) * out, heights[ring] * high, std::cos(angle) * out}, 0),
                        Lerp(Darker(stone, chance(0.85f, 1.1f)), moss, ring > 1 ? 0.8f : 0.15f)};
    });
  }
}

void Jungle(Draft& model) {
  Trees(model);
  // Each group has a sequence with a number of its own, so a change to the flowers or stones
  // leaves the trees as they were.
  Chance chance(79);
  for (int i = 0; i < 3; ++i) {
    AddTreeFern(model, i, chance);
    AddPalm(model, i, chance);
    AddGrove(model.Add(Numbered("Grove", i), "jungle"), chance);
  }
  // In the place of ferns and bushes, and of broad leaves.
  for (int i = 0; i < 3; ++i) {
    // The number of fronds goes 6, 7, 6. The star that follows has its root at the same depth of
    // 0.01.
    AddFern(model.Add(Numbered("Fern", i), "jungle"), 6 + i % 2, chance);
    AddStar(model.Add(Numbered("CoarseFern", i), "jungle"), Up * -0.01f,
            {7, {0.034f, 0.038f}, {0.07f, 0.03f}}, chance);
    AddStar(model.Add(Numbered("CoarseBroad", i), "jungle"), Up * -0.02f,
            {6, {0.033f, 0.075f}, {0.07f, 0.11f}}, chance);
  }
  AddShrub(model.Add("Shrub_0", "jungle"), chance, {0.90f, 0.16f, 0.13f, 1});
  AddShrub(model.Add("Shrub_1", "jungle"), chance, {0.98f, 0.76f, 0.22f, 1});
  // One value shared by the three kinds of broad trees; palm, tree fern and low plants have their
  // own.
  constexpr float crowns = 0.42f;
  AddShade(model.Add("SlimShade", "shade-on-land"), 0.05f, 0.85f, {crowns, 0.48f});
  AddShade(model.Add("TreeShade", "shade-on-land"), 0.09f, 0.85f, {crowns, 0.45f});
  AddShade(model.Add("GiantShade", "shade-on-land"), 0.18f, 0.8f, {crowns, 0.7f});
  AddShade(model.Add("PalmShade", "shade-on-land"), 0.035f, 0.85f, {0.36f, 0.3f});
  AddShade(model.Add("TreeFernShade", "shade-on-land"), 0.035f, 0.85f, {0.17f, 0});
  AddShade(model.Add("LowShade", "shade-on-land"), 0.065f, 0.65f, {0.13f, 0});
  Lights(model);
  Flowers(model);
  Mushrooms(model);
  Stones(model);
}

// All the builders above are local, so this entry is how they are reached from outside.
const PropList props{{"ashore/jungle", Jungle}};

}  // namespace
