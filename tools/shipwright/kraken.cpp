// The kraken's head, and the arm of which it has twelve and an octopus eight. Both wear the shader `mottled`:
// a colour without alpha is the hide, and the first of a corner's two more numbers makes it shine.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace {

// Builds the kraken's head and one of its arms, and lists them by name at the end. Flesh is a tube
// drawn around a Limb, while suckers, barnacles, eyeballs and the maw are outlines turned about an
// axis. Places on a limb are given as two shares from 0 to 1, along it and around it, where 0
// around is the back and 0.5 the belly. The skin is filled in batches, and Follow ties a batch to
// its bones, so geometry must go in before the Follow that is meant for it.
constexpr Color Hide{0.9f, 0.56f, 0.48f, 0}, Belly{0.86f, 0.5f, 0.42f}, Rim{1, 0.82f, 0.64f};
constexpr Color Raw{0.62f, 0.13f, 0.2f}, Gullet{0.12f, 0.01f, 0.04f}, Ivory{0.96f, 0.9f, 0.74f};
constexpr Color Horn{0.13f, 0.09f, 0.12f}, Shell{0.74f, 0.76f, 0.68f}, Ash{0.66f, 0.5f, 0.32f};

using Hide::OnSide;

// Measured a quarter of the way round, on the flank. Where a rib is wider than it is deep, as in
// Skull, this is the width alone.
float RadiusAt(const Limb& limb, float along) {
  return (limb.Surface(along, 0.25f) - limb.Middle(along)).Length();
}

// The way from the middle line, which on a tapering limb is not quite square to the skin. Where
// the girth is nothing there is no direction to take, so callers stay short of such tips.
Vec3 Outwards(const Limb& limb, float along, float around) {
  return (limb.Surface(along, around) - limb.Middle(along)).Normalized();
}

// ---- shapes

struct Flesh {
  // Spaces, not rings: AddFlesh asks for one ring more, so that 38 gives shares from 0/38 to
  // 38/38.
  int rings, sides;
  float belly = 0;  // the share of its girth that is pale
  float spots = 1;  // how closely they lie
  int ridges = 0;   // along it
};

// A limb's spots are alike on both flanks, and grow smaller as it grows thinner.
void AddFlesh(Part& part, const Limb& limb, const Flesh& flesh) {
  // The least radius that `way` is divided by. A tip has next to no girth, and without this the
  // spots' coordinate would leap from ring to ring there.
  float way = 0, thinnest = 0.3f * RadiusAt(limb, 0.3f);
  part.Tube(flesh.rings + 1, flesh.sides, [&](int ring, int side) {
    float along = Share(ring, flesh.rings), around = Share(side, flesh.sides);
    // Length is counted in radii, as the angle beside it is, so that spots keep their proportions
    // as the limb thins. The sum grows once for each ring, which needs the rings to come in order.
    if (side == 0)
      way += (limb.Middle(along) - limb.Middle(Share(ring - 1, flesh.rings))).Length() /
             std::max(RadiusAt(limb, along), thinnest);
    // 0 at the back and 1 at the belly: 0.25 and 0.75 around both give 0.5. The pattern therefore
    // also meets itself where the tube closes.
    float fromBack = 1 - std::fabs(2 * around - 1);
    // Lies between -0.045 and 0 and is subtracted below, so it pushes the skin outwards by up to
    // 4.5 percent. Without ridges the cosine is 1 and nothing moves.
    float swell = 0.045f * (std::fabs(std::cos(Pi * static_cast<float>(flesh.ridges) * around)) - 1);
    Vec3 place = limb.Surface(along, around);
    // A belly of 0.3 makes corners pale where fromBack is above 0.7, which is from 0.35 to 0.65
    // around. A belly of 0 makes none pale, as fromBack does not exceed 1.
    return Part::Knot{{place - (place - limb.Middle(along)) * swell, Vec2{way, Pi * fromBack} * flesh.spots},
                      fromBack > 1 - flesh.belly ? Belly : Hide};
  });
}

struct Turn {
  // Both are multiplied by the `size` given to AddTurned. A negative height sinks the foot into
  // the flesh, and a radius of 0 closes the form.
  float radius, height;
  Color color;
  float shine = 0;
};

// As on a lathe, in measures of `size`.
void AddTurned(Part& part, Vec3 foot, Vec3 axis, float size, int sides, const std::vector<Turn>& outline) {
  axis = axis.Normalized();
  // The cross product with Right shrinks to nothing as the axis nears x, so Up takes its place
  // there.
  Vec3 top = Cross(axis, std::fabs(axis.x) < 0.9f ? Right : Up).Normalized();
  part.Tube(static_cast<int>(outline.size()), sides, [&](int ring, int side) {
    const Turn& turn = outline[static_cast<size_t>(ring)];
    float angle = 2 * Pi * Share(side, sides);
    Vec3 out = top * std::cos(angle) + Cross(top, axis) * std::sin(angle);
    return Part::Knot{{foot + (out * turn.radius + axis * turn.height) * size,
                       Vec2{out.x, out.y + out.z} * turn.radius,
                       {turn.shine, 0}},
                      turn.color};
  });
}

void AddThorn(Part& part, Vec3 foot, Vec3 way, Vec3 bend, float radius) {
  Limb thorn{{{foot - way * 0.15f, radius * 1.2f}, {foot + way * 0.5f, radius * 0.6f}, {foot + way + bend}},
             Right};
  thorn.Build(part, 3, 5, [](float along, float) { return along < 0.3f ? Ash : Ivory; });
}

// Two rows along the belly, each sucker as large as the limb is thick there.
void AddSuckers(Part& part, const Limb& limb, float from, float to) {
  // The sign turns at each step, so suckers alternate between 0.585 and 0.415 around instead of
  // standing in pairs.
  float flank = 0.085f;
  for (float along = from; along < to; flank = -flank) {
    float size = 0.44f * RadiusAt(limb, along);
    AddTurned(part, limb.Surface(along, 0.5f + flank), Outwards(limb, along, 0.5f + flank), size, 6,
              {{0.9f, -0.25f, Belly}, {1, 0.5f, Rim}, {0.6f, 0.58f, Rim}, {0, 0.15f, Gullet}});
    // Turns a distance of 1.3 sizes into a share of the limb. If 0.01 of the limb measures 0.03, a
    // sucker of 0.05 moves on by 1.3 * 0.05 * 0.01 / 0.03, about 0.022. Steps shrink with the
    // girth, so `to` must stay short of the tip.
    along += 1.3f * size * 0.01f / (limb.Middle(along + 0.01f) - limb.Middle(along)).Length();
  }
}

// ---- the arm: straight up, with its suckers towards +z. Its links grow shorter, so that it curls into a
// spiral.

void Tentacle(Draft& model) {
  auto joints = [](std::initializer_list<float> heights) {
    std::vector<Vec3> places;
    for (float height : heights) places.push_back(Up * height);
    return places;
  };
  std::vector<Bone> chain = model.AddChain("Arm", joints({-0.3f, 0.05f, 0.38f, 0.68f, 0.95f, 1.19f}));
  // The second chain hangs from the last bone of the first, and its links are appended so that
  // Follow gets one row of bones from foot to tip.
  for (const Bone& link : model.AddChain(
           "Tip", joints({1.41f, 1.6f, 1.77f, 1.92f, 2.05f, 2.16f, 2.26f, 2.34f, 2.41f}), chain.back()))
    chain.push_back(link);

  Limb arm{{{Up * -0.7f, 0.21f},
            {Up * 0.1f, 0.18f},
            {Up * 0.85f, 0.135f},
            {Up * 1.45f, 0.095f},
            {Up * 1.9f, 0.062f},
            {Up * 2.25f, 0.034f},
            {Up * 2.5f, 0.004f}},
           -Forward};
  Part& skin = model.Add("Skin", "kraken");
  AddFlesh(skin, arm, {.rings = 38, .sides = 10, .belly = 0.3f, .spots = 1.1f});
  AddSuckers(skin, arm, 0.14f, 0.83f);
  skin.Follow(chain);
}

// ---- the head: it looks along +z, and the water stands at 0

const Limb Skull{{{{0, -0.7f, 0.12f}, 1, 0.9f},
                  {{0, -0.08f, 0.12f}, 0.76f, 0.66f},
                  {{0, 0.32f, 0.08f}, 0.6f, 0.54f},
                  {{0, 0.66f, 0.03f}, 0.62f, 0.53f},
                  {{0, 0.95f, -0.1f}, 0.6f, 0.52f},
                  {{0, 1.12f, -0.42f}, 0.78f, 0.62f},
                  {{0, 1.16f, -0.92f}, 0.86f, 0.68f},
                  {{0, 1.04f, -1.42f}, 0.66f, 0.54f},
                  {{0, 0.9f, -1.74f}, 0, 0}},
                 -Forward};

// Three rows of thorns from the brow over the mantle.
void AddCrest(Part& part) {
  for (float around : {0.385f, 0.5f, 0.615f})
    for (int i = 0; i < 6; ++i) {
      // The middle row starts 0.03 earlier, about half a step of 0.058, so its thorns stand
      // between those of the side rows.
      float along = (around == 0.5f ? 0.52f : 0.55f) + 0.058f * static_cast<float>(i);
      // The sine goes from 0.71 at the brow through 1 at the third thorn to 0.38 at the last, so
      // the middle row has thorns of 0.21, 0.3 and 0.11 there.
      float size = (around == 0.5f ? 0.3f : 0.2f) * std::sin(Pi * Share(i + 2, 8));
      AddThorn(part, Skull.Surface(along, around), Outwards(Skull, along, around) * size,
               Forward * (-0.5f * size), 0.26f * size);
    }
}

// The kraken is old: barnacles have settled on it, and whalers have lost their irons in it.
void AddAge(Part& part) {
  Chance chance(3);
  // Each pair is a place on the skull, along and around. The irons below draw from the same
  // Chance, so a draw more or less in this loop changes them too.
  for (Vec2 colony : {Vec2{0.62f, 0.29f}, Vec2{0.75f, 0.7f}, Vec2{0.24f, 0.76f}, Vec2{0.22f, 0.16f}})
    for (int i = 0; i < 8; ++i) {
      float along = colony.x + chance(-0.04f, 0.04f);
      float around = colony.y + chance(-0.04f, 0.04f);
      AddTurned(
          part, Skull.Surface(along, around), Outwards(Skull, along, around), chance(0.03f, 0.06f), 6,
          {{1.2f, -0.2f, Darker(Shell, 0.6f)}, {0.6f, 1.2f, Shell}, {0.4f, 1.2f, Shell}, {0, 0.6f, Gullet}});
    }
  for (Vec2 wound : {Vec2{0.6f, 0.66f}, Vec2{0.72f, 0.7f}, Vec2{0.8f, 0.42f}}) {
    Vec3 foot = Skull.Surface(wound.x, wound.y),
         way = Outwards(Skull, wound.x, wound.y) + Up * chance(-0.3f, 0.7f);
    part.Pole(foot - way * 0.05f, foot + way * 0.16f, 0.009f, 0.012f, 4, Horn);
    part.Pole(foot + way * 0.16f, foot + way * chance(0.24f, 0.36f), 0.02f, 0.018f, 5, Ash);
  }
}

void AddEye(Draft& model, Part& part, const Bone& neck, float side) {
  constexpr float size = 0.2f;
  constexpr Color ember{0.85f, 0.16f, 0.02f}, amber{1, 0.62f, 0.06f}, blaze{1, 0.95f, 0.45f}, black{0, 0, 0};
  Vec3 middle = OnSide(side, {0.37f, 0.72f, 0.39f}), gaze = OnSide(side, {0.36f, 0.04f, 0.9f}).Normalized();
  // The outline keeps to a ball: 0.7 and 0.72, for one, lie 1.0 from its middle. That is why onEye
  // can lay the slit on it at a distance of `size`.
  AddTurned(part, middle, gaze, size, 14,
            {{1, 0.1f, ember, 1},
             {0.9f, 0.44f, ember, 1},
             {0.7f, 0.72f, amber, 1},
             {0.36f, 0.93f, blaze, 1},
             {0, 1, blaze, 1}});
  auto onEye = [&](float up) { return middle + (gaze + Up * up).Normalized() * size; };
  Limb slit{{{onEye(-0.85f)},
             {onEye(-0.4f), 0.022f, 0.008f},
             {onEye(0), 0.032f, 0.01f},
             {onEye(0.4f), 0.022f, 0.008f},
             {onEye(0.85f)}},
            gaze};
  slit.Build(part, 8, 4, black);
  // Ball and slit are tied to the eye's own bone before the folds are made. The folds go to the
  // neck at the end, so the eye can turn while they stay.
  part.Follow(model.AddBone(side < 0 ? "Eye_0" : "Eye_1", middle - gaze * 0.05f, neck));

  auto rib = [&](Vec3 place, float radius) { return Limb::Rib{OnSide(side, place), radius}; };
  Limb brow{{rib({0.04f, 0.64f, 0.54f}, 0.03f), rib({0.22f, 0.76f, 0.58f}, 0.085f),
             rib({0.44f, 0.885f, 0.52f}, 0.105f), rib({0.61f, 0.93f, 0.28f}, 0.1f),
             rib({0.6f, 0.88f, -0.05f}, 0.04f)}};
  Limb cheek{{rib({0.12f, 0.68f, 0.52f}, 0.03f), rib({0.3f, 0.58f, 0.54f}, 0.055f),
              rib({0.5f, 0.59f, 0.45f}, 0.07f), rib({0.6f, 0.72f, 0.28f}, 0.065f),
              rib({0.58f, 0.9f, 0.2f}, 0.04f)}};
  for (const Limb& fold : {brow, cheek}) AddFlesh(part, fold, {.rings = 12, .sides = 8, .spots = 0.5f});
  for (float along : {0.42f, 0.56f, 0.7f})
    AddThorn(part, brow.Middle(along), OnSide(side, {0.45f * along, 0.62f * along, 0.05f}),
             Vec3{-0.1f * side, 0.1f, -0.25f} * along, 0.1f * along);
  part.Follow(neck);
}

// A beak in a ring of teeth.
void AddMaw(Draft& model, Part& part, const Bone& neck) {
  constexpr int teeth = 16;
  const Vec3 middle{0, 0.27f, 0.6f};
  AddTurned(part, middle, Forward, 0.25f, 16,
            {{1.35f, -0.4f, Hide},
             {1.25f, 0.3f, Hide},
             {1.1f, 0.56f, Hide},
             {0.9f, 0.5f, Raw},
             {0.7f, 0.36f, Gullet},
             {0.3f, 0.34f, {0.8f, 0.14f, 0.03f}, 0.6f},
             {0, 0.34f, {1, 0.4f, 0.05f}, 1}});
  for (int i = 0; i < teeth; ++i) {
    // Odd shares put each tooth in the middle of its sixteenth, the first at 11.25 degrees, so
    // none stands right at the top or the bottom.
    float angle = 2 * Pi * Share(2 * i + 1, 2 * teeth);
    Vec3 out{std::sin(angle), std::cos(angle), 0}, root = middle + out * 0.235f + Forward * 0.11f;
    part.Pole(root, root + (Forward - out * 0.55f) * (i % 2 ? 0.11f : 0.18f), 0.034f, 0, 4, Ivory);
  }
  part.Follow(neck);

  auto paint = [](float along, float) { return along < 0.55f ? Horn : along < 0.8f ? Ash : Ivory; };
  auto rib = [&](float y, float z, float width, float height) {
    return Limb::Rib{middle + Vec3{0, y, z}, width, height};
  };
  Limb upper{{rib(0.09f, 0.04f, 0.13f, 0.08f), rib(0.1f, 0.2f, 0.105f, 0.075f),
              rib(0.04f, 0.33f, 0.055f, 0.05f), rib(-0.1f, 0.38f, 0, 0)}};
  Limb lower{{rib(-0.09f, 0.04f, 0.12f, 0.07f), rib(-0.11f, 0.17f, 0.09f, 0.055f),
              rib(-0.08f, 0.27f, 0.045f, 0.035f), rib(0, 0.31f, 0, 0)}};
  upper.Build(part, 7, 6, paint);
  // This has to come before the lower half is built, or both halves would hang on one bone.
  part.Follow(model.AddBone("Beak", upper.Middle(0), neck));
  lower.Build(part, 7, 6, paint);
  part.Follow(model.AddBone("Jaw", lower.Middle(0), neck));
}

// Short arms that grope about beside the maw, each a chain of its own.
void AddFeelers(Draft& model, Part& part, const Bone& neck) {
  struct {
    const char* name;
    float yaw, height, size;
  } feelers[] = {{"Palp", 36, 0.22f, 1}, {"Feeler", 72, 0.25f, 1.2f}, {"Whisker", 118, 0.2f, 1.1f}};
  for (const auto& [name, yaw, height, size] : feelers)
    for (float side : {-1.0f, 1.0f}) {
      Quat turn = Quat::Yaw(side * yaw);
      auto rib = [&](float out, float up, float radius) {
        return Limb::Rib{Vec3{0, height, 0.08f} + turn * (Forward * 0.45f + Vec3{0, up, out} * size),
                         radius * size};
      };
      Limb feeler{{rib(0, 0.08f, 0.15f), rib(0.3f, -0.08f, 0.125f), rib(0.6f, -0.12f, 0.1f),
                   rib(0.87f, 0.02f, 0.078f), rib(0.98f, 0.27f, 0.058f), rib(0.88f, 0.47f, 0.042f),
                   rib(0.72f, 0.47f, 0.028f), rib(0.68f, 0.35f, 0.016f), rib(0.76f, 0.31f, 0.003f)}};
      AddFlesh(part, feeler, {.rings = 28, .sides = 8, .belly = 0.3f});
      AddSuckers(part, feeler, 0.28f, 0.72f);
      part.Follow(
          model.AddChain((name + std::string(side < 0 ? "Left" : "Right")).c_str(), feeler.Joints(6), neck));
    }
}

// Where the long arms begin: they arch away from the body, and dive.
void AddRoots(Part& part) {
  // Nothing stands between -54 and 54 degrees, which leaves the front to the maw and the foremost
  // feelers.
  for (float yaw : {-150.0f, -96.0f, -54.0f, 54.0f, 96.0f, 150.0f, 180.0f}) {
    auto rib = [&](float out, float height, float radius) {
      return Limb::Rib{Quat::Yaw(yaw) * Vec3{0, height, out}, radius};
    };
    AddFlesh(part,
             {{rib(0.4f, 0.2f, 0.22f), rib(0.8f, -0.02f, 0.2f), rib(1.2f, 0.04f, 0.17f),
               rib(1.5f, -0.06f, 0.16f), rib(1.7f, -0.5f, 0.15f)}},
             {.rings = 10, .sides = 8});
  }
}

void Head(Draft& model) {
  Bone body = model.AddBone("Trunk", {}), neck = model.AddBone("Neck", {0, 0.1f, 0}, body);
  Bone mantle = model.AddBone("Mantle", Skull.Middle(0.6f), neck);
  Part& skin = model.Add("Skin", "kraken");
  AddRoots(skin);
  skin.Follow(body);

  // With 56 sides each of the 14 ridges has four, and the skin is lifted by 0, 1.3, 4.5 and 1.3
  // percent in turn. Other counts may miss the crests.
  AddFlesh(skin, Skull, {.rings = 40, .sides = 56, .spots = 3, .ridges = 14});
  AddCrest(skin);
  AddAge(skin);
  skin.Follow([&](Vec3 place) {
    // The number is the share of the second bone. It is 1 from -0.3 downwards and falls to 0 at
    // 0.2, where the line after this also gives the neck alone, so the skin does not tear.
    if (place.y < 0.2f) return Part::Hold{neck, body, Clamp01(0.4f - 2 * place.y)};
    return Part::Hold{neck, mantle, Clamp01((place.y - 0.7f * place.z - 0.85f) * 1.4f)};
  });

  for (float side : {-1.0f, 1.0f}) AddEye(model, skin, neck, side);
  AddMaw(model, skin, neck);
  // These get the trunk as their parent, so they do not turn with the neck.
  AddFeelers(model, skin, body);
}

}  // namespace

static const PropList props{{"kraken-head", Head}, {"tentacle", Tentacle}};
