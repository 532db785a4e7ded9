// The sea dragon, reared out of the water. It looks along +z, and the sea stands at 0.

#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace {

using namespace Hide;

// The lower the alpha, the more a colour glows.
const Color soot{0.24f, 0.10f, 0.15f}, wine{0.45f, 0.09f, 0.14f}, crimson{0.72f, 0.14f, 0.13f};
const Color gold{0.94f, 0.62f, 0.30f, 0.95f}, amber{0.95f, 0.45f, 0.13f, 0.88f},
    ivory{0.97f, 0.90f, 0.74f, 0.96f};
const Color horn{0.46f, 0.28f, 0.2f}, gums{0.42f, 0.05f, 0.08f}, ember{1, 0.36f, 0.05f, 0.3f},
    eye{1, 0.76f, 0.14f, 0.1f};

// What a dragon is made of, while it is built.
struct Beast {
  // Model must stay the first member, because the two below are initialised from it. The whole
  // animal is one part: each builder adds its faces and then calls Follow with the bones they hang
  // on, before faces for other bones are added. DraftFile throws if the number of grips differs
  // from that of the positions.
  Draft& model;
  Part& hide = model.Add("Hide", "beast");
  Bone body = model.AddBone("Trunk", {0, -0.1f, -0.2f});
};

// Dark on the back, bright on the flanks.
Color Coat(float, float around) {
  // Around runs once round the limb, with 0 and 1 on the back and 0.5 on the belly, so down goes
  // from 0 on the back to 1 below. At 0.1 it is 0.2, which is wine.
  float down = 1 - std::abs(2 * around - 1);
  return down < 0.15f ? soot : down < 0.4f ? wine : crimson;
}

// Plates across the belly, each over the one below it, with fire in the seams.
void Belly(Part& part, const Limb& limb, int plates) {
  // A line across the belly from flank to flank. Out stretches it away from the limb's middle, so
  // 1.08 lies 8 percent outside the skin, and the centre point stands out a little more to form a
  // keel.
  auto arc = [&](float along, float out) {
    Outline line;
    for (float around : {0.33f, 0.41f, 0.5f, 0.59f, 0.67f})
      line.push_back(
          Lerp(limb.Middle(along), limb.Surface(along, around), around == 0.5f ? out + 0.06f : out));
    return line;
  };
  float step = 1.0f / static_cast<float>(plates);
  for (int i = 0; i < plates; ++i) {
    float along = step * static_cast<float>(i);
    // Along the limb a plate covers 0.86 of a step and the glowing seam the other 0.14. The seam
    // of the next plate starts at the same place and the same 1.08 where this plate ends, so no
    // gap opens between them.
    Outline seam = arc(along - step * 0.14f, 1.08f), low = arc(along, 1.17f),
            high = arc(along + step * 0.86f, 1.08f);
    for (size_t at = 0; at + 1 < low.size(); ++at) {
      // From the limb's middle to the middle of the edge: tells Face which way is outward.
      Vec3 out = Lerp(low[at], low[at + 1], 0.5f) - limb.Middle(along);
      // Of the four strips of a plate, the outer two (0 and 3) are darkened and the inner two keep
      // the full gold.
      part.Face({low[at], low[at + 1], high[at + 1], high[at]}, out,
                Mottled(Darker(gold, at % 3 ? 1 : 0.82f), low[at], 0.07f));
      part.Face({seam[at], seam[at + 1], low[at + 1], low[at]}, out, Darker(ember, 0.7f));
    }
  }
}

// Spines along the back, swept toward the limb's start, with a fin between them.
void Crest(Part& part, const Limb& limb, float from, float to, int spines, float height) {
  float step = (to - from) / static_cast<float>(spines);
  for (int i = 0; i < spines; ++i) {
    // The first spine stands one step after from, and the last one exactly at to.
    float along = from + step * static_cast<float>(i + 1);
    // A little more than one step back, so each fin reaches past the root of the spine before it
    // and the row has no holes.
    Vec3 root = limb.Surface(along, 0), behind = limb.Surface(along - step * 1.1f, 0);
    // Every second spine has only 0.8 of the height, which makes the row uneven.
    Vec3 out = (root - limb.Middle(along)).Normalized() * (height * (i % 2 ? 0.8f : 1));
    Vec3 tip = root + out + (behind - root) * 0.7f;
    Horn(part, {root - out * 0.1f, Lerp(root, tip, 0.5f) + out * 0.1f, tip}, height * 0.13f, soot, horn);
    Web(part, root, {Lerp(root, tip, 0.9f), behind + out * 0.3f, behind}, crimson, amber);
  }
}

// Ribs that spread from a place, and the skin between them.
void Fan(Part& part, const Vec3& root, const Outline& tips, float thickness) {
  Web(part, root, tips, wine, amber);
  for (const Vec3& tip : tips) {
    // The ribs run 12 percent past the tips, so their points stick out beyond the edge of the
    // skin.
    Vec3 end = Lerp(root, tip, 1.12f);
    Horn(part, {root, Lerp(root, end, 0.5f), end}, thickness, wine, soot);
  }
}

// ---- the head, around the place where it sits on the neck

// A cut through skull or jaw: from the line of the lips to the ridge, which is above or below it.
struct Cut {
  // Width is measured from the midline, so the whole cut is twice as wide.
  float z, width, lips, ridge;
};

void Muzzle(Part& part, std::initializer_list<Cut> cuts, const Color& ridge) {
  std::vector<Outline> rings;
  for (const auto& [z, width, lips, top] : cuts) {
    Outline& ring = rings.emplace_back();
    // One half of the cut: x as a share of the width, y from the lips (0) to the ridge (1). The
    // last point is the middle of the mouth's inner face, raised slightly toward the ridge.
    const Vec2 shape[] = {{0, 1}, {0.55f, 0.92f}, {0.95f, 0.45f}, {1, 0}, {0, 0.1f}};
    for (int i = 0; i < 8; ++i) {
      // Corners 0 to 4 go down one side, and 5 to 7 come back up the other through points 3, 2 and
      // 1 with x negated. The two points on the midline are thus used once each.
      Vec2 at = shape[i <= 4 ? i : 8 - i];
      ring.push_back({at.x * width * (i <= 4 ? 1.0f : -1.0f), Lerp(lips, top, at.y), z});
    }
  }
  const Color bands[] = {ridge, crimson, crimson, gums};
  // Sides 0 and 7 take the ridge colour, 3 and 4 the gums, and those between are crimson, alike on
  // both halves.
  Facets(part, rings, [&](int, int side) { return bands[std::min(side, 7 - side)]; });
}

// From the corner of the mouth to its front, with a fang last but one.
void Teeth(Part& part, const Vec3& from, const Vec3& to, float length) {
  const float sizes[] = {0.6f, 0.8f, 0.7f, 1, 0.75f, 0.9f, 1.8f, 0.8f};
  for (int i = 0; i < 8; ++i) {
    Vec3 root = Lerp(from, to, static_cast<float>(i) / 7);
    // A negative length makes the teeth hang, as the skull's do, and a positive one makes them
    // stand. The thickness uses the absolute size: the skull's fang is 1.8 * -0.07 = -0.126 long
    // and about 0.028 thick.
    float size = sizes[i] * length;
    Horn(part, {root, root + Vec3{root.x * 0.06f, size, -0.012f}}, 0.012f + std::abs(size) * 0.13f, ivory,
         ivory);
  }
}

// Built around the origin, which Head moves to the end of the neck. The cuts go from the nape at z
// -0.14 to the snout at 0.80, where the last one is almost a point and droops below the others.
Part Skull() {
  Part part;
  Muzzle(part,
         {{-0.14f, 0.12f, -0.10f, 0.11f},
          {0.02f, 0.20f, -0.08f, 0.18f},
          {0.18f, 0.205f, -0.04f, 0.185f},
          {0.33f, 0.14f, -0.025f, 0.11f},
          {0.50f, 0.105f, -0.04f, 0.07f},
          {0.63f, 0.12f, -0.035f, 0.095f},
          {0.73f, 0.085f, -0.045f, 0.055f},
          {0.80f, 0.015f, -0.10f, -0.03f}},
         wine);
  Horn(part, {{0, 0.06f, 0.64f}, {0, 0.16f, 0.65f}, {0, 0.25f, 0.58f}}, 0.042f, horn, ivory);
  // The spikes grow toward the nape: the one at z 0.46 rises by 0.088, the one at 0.1 by 0.16.
  // Each leans back by 0.12.
  for (float z : {0.46f, 0.34f, 0.22f, 0.1f})
    Horn(part, {{0, 0.19f - z * 0.3f, z}, {0, 0.37f - z * 0.5f, z - 0.12f}}, 0.04f, soot, soot);
  for (float s : Sides) {
    Teeth(part, {s * 0.17f, -0.03f, 0.22f}, {s * 0.07f, -0.03f, 0.71f}, -0.07f);
    // The great horns, a lesser pair, the brows, and thorns on the cheeks.
    Horn(part,
         {{s * 0.11f, 0.12f, 0.1f},
          {s * 0.2f, 0.25f, -0.1f},
          {s * 0.29f, 0.28f, -0.34f},
          {s * 0.31f, 0.37f, -0.54f},
          {s * 0.25f, 0.52f, -0.64f}},
         0.075f, horn, ivory);
    Horn(part, {{s * 0.16f, 0.06f, 0.04f}, {s * 0.29f, 0.1f, -0.13f}, {s * 0.39f, 0.18f, -0.27f}}, 0.048f,
         horn, ivory);
    Horn(part, {{s * 0.075f, 0.095f, 0.39f}, {s * 0.175f, 0.17f, 0.24f}, {s * 0.25f, 0.25f, 0.06f}}, 0.042f,
         soot, soot);
    Horn(part, {{s * 0.17f, 0, 0.2f}, {s * 0.3f, -0.02f, 0.02f}}, 0.04f, wine, wine);
    Horn(part, {{s * 0.06f, 0.055f, 0.72f}, {s * 0.125f, 0.115f, 0.56f}}, 0.032f, soot, soot);
  }
  return part;
}

// The ridges lie below the lips here, so Muzzle gives the same form upside down. The jaw is a part
// apart from the skull because it follows a bone of its own.
Part Jaw() {
  Part part;
  Muzzle(part,
         {{-0.06f, 0.13f, -0.05f, -0.16f},
          {0.1f, 0.185f, -0.06f, -0.21f},
          {0.32f, 0.125f, -0.065f, -0.16f},
          {0.52f, 0.09f, -0.075f, -0.14f},
          {0.65f, 0.09f, -0.07f, -0.165f},
          {0.72f, 0.04f, -0.06f, -0.12f}},
         gold);
  Horn(part, {{0, -0.14f, 0.63f}, {0, -0.23f, 0.58f}, {0, -0.29f, 0.46f}}, 0.035f, horn, ivory);
  // The tongue, from the throat to just behind the front teeth.
  Horn(part, {{0, -0.07f, 0.15f}, {0, -0.045f, 0.36f}, {0, -0.065f, 0.5f}, {0, -0.03f, 0.63f}}, 0.045f, gums,
       amber);
  for (float s : Sides) {
    Teeth(part, {s * 0.135f, -0.075f, 0.25f}, {s * 0.05f, -0.075f, 0.68f}, 0.055f);
    for (float z : {0.12f, 0.26f, 0.4f})
      Horn(part,
           {{s * (0.17f - z * 0.25f), -0.13f, z}, {s * (0.28f - z * 0.35f), -0.27f + z * 0.15f, z - 0.16f}},
           0.03f, horn, ivory);
  }
  return part;
}

// The eyes, and the fire in its throat.
Part Glare() {
  Part part;
  for (float s : Sides) {
    // The pupil: a thin dark pole that stands upright before the eye.
    part.Pole({s * 0.192f, 0.07f, 0.298f}, {s * 0.186f, 0.135f, 0.278f}, 0.008f, 0.012f, 4, soot);
    Boss(part,
         {{s * 0.108f, 0.06f, 0.37f},
          {s * 0.14f, 0.14f, 0.25f},
          {s * 0.195f, 0.125f, 0.17f},
          {s * 0.175f, 0.055f, 0.26f}},
         {s * 0.04f, 0.01f, 0.025f}, eye);
  }
  part.Pole({0, -0.07f, 0.02f}, {0, -0.065f, 0.24f}, 0.1f, 0.035f, 6, ember);
  return part;
}

void Head(Beast& beast, const Vec3& place, const Bone& neck) {
  const Pose pose{place, {}};
  // The game turns Gaze, and the clips turn Head.
  Bone head = beast.model.AddBone("Head", place, beast.model.AddBone("Gaze", place, neck));
  // Skull and glare must be in the hide before it follows the head bone, and the jaw only after
  // that, or the mouth could not open by itself. The jaw's bone sits at the hinge, a little below
  // and before the head's place.
  beast.hide.Join(Skull(), pose);
  beast.hide.Join(Glare(), pose);
  beast.hide.Follow(head);
  beast.hide.Join(Jaw(), pose);
  beast.hide.Follow(beast.model.AddBone("Jaw", place + Vec3{0, -0.07f, 0.04f}, head));
  for (float s : Sides) {
    Vec3 root = place + Vec3{s * 0.14f, -0.03f, -0.02f};
    Outline tips;
    for (Vec3 way :
         {Vec3{0.24f, 0.2f, -0.3f}, {0.38f, 0.04f, -0.27f}, {0.36f, -0.16f, -0.22f}, {0.2f, -0.3f, -0.17f}})
      tips.push_back(root + OnSide(s, way));
    // Each frill opens from behind the cheek and gets its own bone, so the two can spread apart
    // from the head's motion.
    Fan(beast.hide, root, tips, 0.02f);
    beast.hide.Follow(beast.model.AddBone(OnSide(s, "Frill"), root, head));
  }
}

// ---- the body

void TrunkAndNeck(Beast& beast) {
  const Limb limb{{{{0, -0.55f, -0.62f}, 0.42f},
                   {{0, -0.18f, -0.28f}, 0.46f, 0.44f},
                   {{0, 0.16f, -0.04f}, 0.47f, 0.44f},
                   {{0, 0.48f, 0.06f}, 0.40f, 0.37f},
                   {{0, 0.76f, 0.0f}, 0.25f, 0.26f},
                   {{0, 1.02f, -0.08f}, 0.19f, 0.2f},
                   {{0, 1.27f, -0.02f}, 0.16f, 0.17f},
                   {{0, 1.42f, 0.18f}, 0.15f, 0.155f},
                   {{0, 1.42f, 0.44f}, 0.14f}},
                  {0, 1, -1}};
  // The first four joints belong to the trunk, so only the later ones become neck bones. The body
  // bone is then put at the front of the chain, so the lower skin hangs on the trunk and passes
  // smoothly into the neck.
  std::vector<Vec3> joints = limb.Joints(8);
  std::vector<Bone> chain = beast.model.AddChain("Neck", {joints.begin() + 4, joints.end()}, beast.body);
  Bone last = chain.back();
  chain.insert(chain.begin(), beast.body);
  Scales(beast.hide, limb, 24, 14, Coat);
  Belly(beast.hide, limb, 24);
  Crest(beast.hide, limb, 0.1f, 0.92f, 11, 0.27f);
  beast.hide.Follow(chain);
  Head(beast, limb.Middle(1), last);
}

void Hand(Beast& beast, float s, const Vec3& wrist, const Bone& hand) {
  Vec3 knuckles = wrist + Vec3{0, 0, 0.22f};
  Scales(
      beast.hide,
      {{{wrist - Forward * 0.05f, 0.085f}, {wrist + Forward * 0.1f, 0.15f, 0.08f}, {knuckles, 0.17f, 0.06f}}},
      2, 8, Coat);
  beast.hide.Follow(hand);
  Outline tips;
  for (float spread : {-1.0f, -0.33f, 0.33f, 1.0f}) {
    // The outer fingers are turned by 36 degrees, the inner ones by about 12, each from a root set
    // off to the same side.
    Vec3 root = knuckles + Vec3{spread * 0.12f, 0, -0.04f}, way = Quat::Yaw(spread * 36) * Forward;
    Vec3 bend = root + way * 0.15f + Up * 0.04f, end = root + way * 0.27f - Up * 0.02f;
    Limb{{{root, 0.058f}, {bend, 0.052f}, {end, 0.044f}}}.Build(beast.hide, 3, 5, Coat);
    // The claw starts 0.02 inside the finger's end, so that no gap shows, and then hooks downward.
    Horn(beast.hide, {end - way * 0.02f, end + way * 0.1f - Up * 0.05f, end + way * 0.15f - Up * 0.18f},
         0.044f, horn, ivory);
    tips.push_back(end);
  }
  Web(beast.hide, knuckles - Forward * 0.05f, tips, wine, amber);
  beast.hide.Follow(beast.model.AddBone(OnSide(s, "Fingers"), knuckles, hand));
}

void Arm(Beast& beast, float s) {
  Vec3 shoulder{s * 0.36f, 0.48f, 0.12f}, elbow{s * 0.82f, 0.2f, 0.2f}, wrist{s * 0.72f, 0.42f, 0.8f};
  Bone upper = beast.model.AddBone(OnSide(s, "Arm"), shoulder, beast.body);
  // The upper arm starts inside the trunk and ends 12 percent past the elbow, while the forearm
  // begins 16 percent before it. Each follows a single bone, so without this overlap the elbow
  // would open when it bends.
  Limb arm{{{shoulder - OnSide(s, {0.14f, -0.04f, 0}), 0.17f},
            {Lerp(shoulder, elbow, 0.3f), 0.19f},
            {Lerp(shoulder, elbow, 0.7f), 0.135f},
            {Lerp(shoulder, elbow, 1.12f), 0.085f}}};
  Scales(beast.hide, arm, 6, 8, Coat);
  beast.hide.Follow(upper);

  Bone lower = beast.model.AddBone(OnSide(s, "Forearm"), elbow, upper);
  Limb forearm{{{Lerp(elbow, wrist, -0.16f), 0.04f},
                {Lerp(elbow, wrist, 0.12f), 0.14f},
                {Lerp(elbow, wrist, 0.55f), 0.115f},
                {wrist, 0.085f}}};
  Scales(beast.hide, forearm, 7, 8, Coat);
  Fan(beast.hide, Lerp(elbow, wrist, 0.4f),
      {elbow + OnSide(s, {0.06f, 0.06f, -0.26f}), elbow + OnSide(s, {0.28f, 0.14f, -0.08f}),
       elbow + OnSide(s, {0.24f, 0.2f, 0.18f})},
      0.025f);
  beast.hide.Follow(lower);
  Hand(beast, s, wrist, beast.model.AddBone(OnSide(s, "Hand"), wrist, lower));
}

void Wing(Beast& beast, float s) {
  Vec3 root{s * 0.24f, 0.58f, -0.2f}, elbow{s * 0.78f, 0.84f, -0.5f}, wrist{s * 1.16f, 1.56f, -0.32f};
  Vec3 flank{s * 0.3f, 0.1f, -0.55f};
  Outline tips{{s * 2.5f, 1.42f, -0.55f},
               {s * 2.36f, 0.78f, -0.8f},
               {s * 1.85f, 0.38f, -0.92f},
               {s * 1.15f, 0.28f, -0.88f}};
  Limb{{{root, 0.13f},
        {Lerp(root, elbow, 0.5f), 0.1f},
        {elbow, 0.075f},
        {Lerp(elbow, wrist, 0.5f), 0.055f},
        {wrist, 0.065f}}}
      .Build(beast.hide, 8, 6, Coat);
  Horn(beast.hide, {wrist, wrist + Vec3{0, 0.15f, 0.04f}, wrist + Vec3{s * -0.08f, 0.25f, 0.14f}}, 0.055f,
       horn, ivory);
  Fan(beast.hide, wrist, tips, 0.045f);
  // Two more skins close the wing toward the body: one from the last tip to the flank, one between
  // elbow, flank and root.
  Web(beast.hide, wrist, {tips.back(), flank}, wine, amber);
  Web(beast.hide, elbow, {flank, root}, wine, crimson);
  Horn(beast.hide, {elbow, Lerp(elbow, flank, 0.5f), flank}, 0.06f, wine, soot);

  std::vector<Bone> chain = beast.model.AddChain(OnSide(s, "Wing").c_str(), {root, elbow, wrist}, beast.body);
  chain.insert(chain.begin(), beast.body);
  // By the way outward alone, so that the skin bends as evenly as the ribs.
  beast.hide.Follow([&](Vec3 place) {
    // With the body in front the chain has four bones, and the cap of 2.999 keeps link + 1 at 3 or
    // less. An x of 0.925 on either side gives 1.5: half the second bone, half the third.
    float way = Clamp((std::abs(place.x) - 0.25f) / 0.45f, 0, 2.999f);
    auto link = static_cast<size_t>(way);
    return Part::Hold{chain[link], chain[link + 1], way - static_cast<float>(link)};
  });
}

// A loop of its length that stands out of the sea behind it.
void Coil(Beast& beast, int number, const Vec3& place, float radius) {
  Limb limb{.back = -Forward};
  // The arch in radii, x along the sea and y above it. With a radius of 0.3 its crown lies at
  // 0.225 and its ends at -0.66, well under water. It thickens toward the head, from 0.82 to 0.98
  // of the radius.
  for (Vec2 at : {Vec2{-2, -2.2f}, {-1.5f, -0.3f}, {0, 0.75f}, {1.5f, -0.3f}, {2, -2.2f}})
    limb.ribs.push_back({place + Vec3{0, at.y, at.x} * radius, radius * (0.9f + at.x * 0.04f)});
  Scales(beast.hide, limb, 14, 10, Coat);
  Crest(beast.hide, limb, 0.18f, 0.82f, 6, radius * 0.85f);
  // No parent is named, so a coil can rise and sink apart from the trunk.
  beast.hide.Follow(beast.model.AddBone(Numbered("Coil", number), place));
}

void Tail(Beast& beast) {
  Vec3 tip{0, 0.62f, -3.72f};
  Limb limb{
      {{tip, 0.04f}, {{0, 0.38f, -3.68f}, 0.08f}, {{0, 0.08f, -3.52f}, 0.125f}, {{0, -0.4f, -3.2f}, 0.17f}},
      Forward};
  Scales(beast.hide, limb, 10, 8, Coat);
  Vec3 root = tip - Up * 0.12f;
  Fan(beast.hide, root,
      {root + Vec3{-0.48f, 0.16f, -0.1f}, root + Vec3{-0.28f, 0.42f, -0.14f}, root + Vec3{0, 0.58f, -0.12f},
       root + Vec3{0.28f, 0.42f, -0.14f}, root + Vec3{0.48f, 0.16f, -0.1f}},
      0.028f);
  // The limb is listed from the tip down, so the chain asks for its places in reverse and begins
  // at the thick end under water.
  beast.hide.Follow(beast.model.AddChain("Tail", {limb.Middle(1), limb.Middle(0.6f), limb.Middle(0.25f)}));
}

void Dragon(Draft& model) {
  Beast beast{model};
  TrunkAndNeck(beast);
  for (float s : Sides) {
    Arm(beast, s);
    Wing(beast, s);
  }
  Coil(beast, 0, {0, 0, -1.45f}, 0.3f);
  Coil(beast, 1, {0, 0, -2.62f}, 0.21f);
  Tail(beast);
}

}  // namespace

static const PropList props{{"dragon", Dragon}};
