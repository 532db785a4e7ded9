// The skeleton that all fighters share, and what is on it below the neck.

#include <array>

#include "tools/shipwright/fighters.h"

using Hide::OnSide;

// Bones are laid from the hips outward, because AddBone takes a parent that must exist before its
// children. Their places are heights in the whole standing figure, not offsets from the parent,
// and the pieces below compare them directly with the heights of corners. The arm hangs from the
// chest and not from the shoulder bone, though both start at the same place, so turning the arm
// does not carry the shoulder along.
Fighter::Fighter(Draft& model) : model(model), wood(model.Add("Carving", "carved")) {
  hips = model.AddBone("Hips", Milli(0, 20, 0));
  chest = model.AddBone("Chest", Milli(0, 26, 0), hips);
  head = model.AddBone("Head", Milli(0, 42.5f, 0), chest);
  plait = model.AddBone("Plait", Milli(0, 47, -6.6f), head);
  for (float s : Hide::Sides) {
    auto add = [&](const char* name, float x, float y, float z, const Bone& parent) {
      return model.AddBone(OnSide(s, name), Milli(s * x, y, z), parent);
    };
    Limbs& l = limbs.emplace_back(Limbs{.side = s});
    l.shoulder = add("Shoulder", 10.2f, 38.6f, 0, chest);
    l.arm = add("Arm", 10.2f, 38.6f, 0, chest);
    l.forearm = add("Forearm", 10.2f, 30.5f, 0, l.arm);
    l.hand = add("Hand", 10.2f, 23.5f, 0, l.forearm);
    l.grip = add("Grip", 10.2f, 19, 0.5f, l.hand);
    l.leg = add("Leg", 4.3f, 19.5f, 0, hips);
    l.shin = add("Shin", 4.3f, 11.5f, 0, l.leg);
    l.foot = add("Foot", 4.3f, 3, 0, l.shin);
    l.tail = add("Tail", 4, 23, -3, hips);
  }
}

void Fighter::FollowTrunk() {
  // The share is that of the chest: 0 up to a height of 22, 1 from 28 on, and half at 25. Whatever
  // lies close on the trunk must use this same blend, or it would slide through the shirt when the
  // chest turns.
  wood.Follow([this](Vec3 place) { return Part::Hold{hips, chest, Clamp01((place.y - 0.022f) / 0.006f)}; });
}

void Fighter::ShapeHead() {
  // This asks which bone a corner follows, so it has to come after the head and the plait have
  // been carved and bound. Corners on other bones come back as they were.
  wood.Reshape([this](int bone, Vec3 place) {
    return bone == head.number || bone == plait.number ? traits.Shaped(place) : place;
  });
}

// A loose part that belongs neither to the model nor to what is held. It takes over both flags so
// that carving on it picks the same fineness as on the wood.
Part Fighter::Blank() const {
  Part part;
  part.isSeenClose = wood.isSeenClose;
  part.isOneOfMany = wood.isOneOfMany;
  return part;
}

Part& Fighter::AddHeld(const std::string& name, const Bone& bone) {
  Part& part = model.Add(name, "carved");
  part.holder = bone;
  // Just a starting place: a caller may set another pose afterwards, as Scabbard does.
  part.pose.position = bone.place;
  part.isSeenClose = wood.isSeenClose;
  part.isOneOfMany = wood.isOneOfMany;
  // The address is kept, so the part must not move in memory while this list is in use.
  held.push_back(&part);
  return part;
}

namespace Wardrobe {

// Cuts through the body from bottom to top, with half the width and half the depth of each. Around
// relies on the rising order, and divides by the difference of two neighbours, so no two may share
// a height.
static const std::vector<Joint> trunk{
    Milli(0, 19.8f, 0, 5, 4.2f),    Milli(0, 20.6f, 0, 6.5f, 5.1f),  Milli(0, 22, 0, 6.8f, 5.3f),
    Milli(0, 25.5f, 0, 6.3f, 4.9f), Milli(0, 31, 0.4f, 7.4f, 5.5f),  Milli(0, 36, 0.3f, 8.5f, 5.4f),
    Milli(0, 38.6f, 0, 8, 4.6f),    Milli(0, 40.6f, -0.3f, 5.6f, 4), Milli(0, 42.4f, -0.5f, 3.4f, 3.4f)};

Joint Around(float height, float room) {
  // Finds the first cut at or above the height and blends it with the one beneath. At 33.5 that is
  // halfway between 31 and 36: 7.95 wide and 5.45 deep, plus the room. Beyond either end the share
  // is clamped, so the place stays at the last cut too.
  size_t i = 1;
  while (i + 1 < trunk.size() && trunk[i].place.y < height * 0.001f) ++i;
  const Joint &low = trunk[i - 1], &high = trunk[i];
  float share = Clamp01((height * 0.001f - low.place.y) / (high.place.y - low.place.y));
  return {Lerp(low.place, high.place, share), Lerp(low.wide, high.wide, share) + room * 0.001f,
          Lerp(low.deep, high.deep, share) + room * 0.001f};
}

// A shirt is drawn together above the belt.
static void Gather(Part::Knot& corner) {
  Vec3& place = corner.corner.position;
  // The gathers are strongest at 26 and fade out at 20 and 32. The sign of x turns their slant
  // around, so that they lean in opposite ways on the two sides.
  const float height = place.y * 1000, near = Clamp01(1 - std::fabs(height - 26) / 6),
              hollow = 0.5f - 0.5f * std::sin(std::atan2(place.x, place.z) * 13 +
                                              std::copysign(height * 0.3f, place.x));
  // Height is left alone, since FollowTrunk chooses the bones by it.
  place = place - Vec3{place.x, 0, place.z} * (0.05f * near * hollow);
  corner.color = Dimmed(corner.color, 1 - 0.14f * near * hollow);
  corner.corner.picture = woven;
}

Piece Trunk(Color cloth) {
  // Nothing is carved until the piece is called with a fighter, so colours are captured by value.
  return [=](Fighter& f) {
    Carve(f.wood, trunk, cloth, 8, Gather);
    // Its neck is bound.
    Carve(f.wood, {Around(40.6f, 0.2f), Around(41.4f, 0.6f), Around(42.3f, 0.3f)}, Dimmed(cloth, 0.72f));
    f.FollowTrunk();
  };
}

// Folds fall askew from the shoulder, and gather within the elbow. Outside a sleeve is nearly smooth.
static void Crease(Part::Knot& corner) {
  Vec3& place = corner.corner.position;
  const float height = place.y * 1000;
  const Vec3 middle = Milli(std::copysign(10.2f, place.x), height, 0), out = place - middle;
  // The angle around the sleeve is 0 on the side away from the body, for both arms: the product of
  // the signs mirrors one of them. Thus the last factor of the hollow is 0.6 outside and 1 toward
  // the body.
  const float around = std::atan2(out.z, std::copysign(out.x, out.x * place.x)),
              wave = 0.5f + 0.5f * std::sin(around * 3 + height * 1.1f),
              hollow = std::pow(wave, 3.0f) * Clamp01((39 - height) / 4) * (0.8f - 0.2f * std::cos(around));
  // Raising the wave to the third power leaves narrow hollows between broad ridges. Above 39 there
  // are none, and from 35 down they have their full depth of about a quarter of the way to the
  // middle.
  place -= out * (0.26f * hollow);
  corner.color = Dimmed(corner.color, 1 - 0.3f * hollow);
  corner.corner.picture = woven;
}

// Sleeve or skin, an arm is one piece that bends at the shoulder and at the elbow.
static void FollowArm(Part& part, const Fighter::Limbs& l) {
  part.Follow([&l](Vec3 place) {
    const float down = (l.arm.place.y - place.y) * 1000, below = (l.forearm.place.y - place.y) * 1000;
    // Here the shoulder hands over to the arm, between heights 39.6 and 34.6. Where this case ends
    // the arm holds everything, and the next one begins with the arm alone, so the skin does not
    // tear between them. The elbow bends from 32.5 to 28.5.
    if (down < 4) return Part::Hold{l.shoulder, l.arm, SmoothStep(-1, 4, down)};
    return Part::Hold{l.arm, l.forearm, SmoothStep(-2, 2, below)};
  });
}

Piece Arms(Color upper, Color lower, Color hand) {
  return [=](Fighter& f) {
    // A lower arm in the colour of the hand under a sleeve of another colour means bare skin below
    // the elbow. Then the sleeve ends in a thick roll, and the forearm is carved apart.
    const bool isRolledUp = lower == hand && upper != hand;
    const Chisel chisel = upper == hand ? Chisel{} : Crease;
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float x, float y, float wide, float deep) { return Milli(l.side * x, y, 0, wide, deep); };
      std::vector<Joint> sleeve{at(8.8f, 39.3f, 0.8f, 1.3f), at(9.2f, 38.6f, 1.6f, 2.4f),
                                at(9.7f, 37.2f, 2.5f, 3),    at(10.1f, 35.2f, 2.8f, 3),
                                at(10.2f, 32, 2.65f, 2.8f),  at(10.2f, 30.5f, 2.6f, 2.8f),
                                at(10.2f, 29, 2.6f, 2.75f)};
      if (isRolledUp) {
        sleeve.insert(sleeve.end(),
                      {at(10.2f, 28.4f, 3, 3.1f), at(10.2f, 26.8f, 2.9f, 3), at(10.2f, 26.4f, 2, 2.1f)});
      } else {
        sleeve.insert(sleeve.end(), {at(10.2f, 27, 2.45f, 2.6f), at(10.2f, 23.4f, 1.8f, 2)});
      }
      // One of many is asked first, so it wins where both flags are set.
      Carve(f.wood, sleeve, upper, f.wood.isOneOfMany ? 16 : f.wood.isSeenClose ? 28 : 8, chisel);
      if (upper == hand) f.wood.Polish();
      FollowArm(f.wood, l);
      // The shoulder slopes from the neck into a raised arm, too. No gap opens there, nor at a bent elbow.
      // Once they show, no shade lies there.
      Carve(f.wood, {at(5.6f, 37.4f, 2, 1.7f), at(7.4f, 37, 2.1f, 1.9f), at(9, 36.6f, 2.1f, 2.3f)}, upper, 8);
      f.wood.Polish();
      f.wood.Follow(f.chest);
      Knob(f.wood, Milli(l.side * 10.2f, 30.5f, 0), Milli(1.9f, 2.2f, 2), upper, 8);
      f.wood.Polish();
      f.wood.Follow(l.forearm);
      if (isRolledUp) {
        // The skin starts at 28, inside the roll, which hides its upper end. That is already below
        // the bend of the sleeve, so it can follow the forearm alone.
        Carve(f.wood,
              {at(10.2f, 28, 2.3f, 2.4f), at(10.2f, 26.2f, 2.2f, 2.3f), at(10.2f, 25.2f, 2, 2.15f),
               at(10.2f, 24.2f, 1.8f, 1.95f), at(10.2f, 23.4f, 1.5f, 1.6f), at(10.2f, 22.6f, 1, 1)},
              hand);
        f.wood.Polish();
        f.wood.Follow(l.forearm);
      }
      Hand(f.wood, l, hand);
      f.wood.Polish();
      f.wood.Follow(l.hand);
    }
  };
}

Piece Breeches(Color cloth) {
  return [=](Fighter& f) {
    Carve(f.wood, {Milli(0, 17.4f, 0, 3, 3.4f), Milli(0, 19.2f, 0, 6.6f, 5.1f), Around(22.4f, 0.3f)}, cloth);
    f.wood.Follow(f.hips);
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float x, float y, float wide, float deep) { return Milli(l.side * x, y, 0, wide, deep); };
      // The legs begin inside the seat, which stays with the hips, so no gap opens when a thigh
      // swings.
      Carve(f.wood,
            {at(3.4f, 22.4f, 2.6f, 3.8f), at(3.7f, 20, 3.6f, 4.9f), at(4, 16.6f, 3.9f, 4.8f),
             at(4.4f, 13, 3.5f, 4), at(4.4f, 11, 2.9f, 3.2f)},
            cloth);
      f.wood.Follow([&](Vec3 place) {
        return Part::Hold{l.leg, l.shin, SmoothStep(-3, 1.5f, (l.shin.place.y - place.y) * 1000)};
      });
    }
  };
}

// By how far ahead and aside of the ankle, and how wide and high it is there. Below it there may be a sole.
static void Foot(Fighter& f, const Fighter::Limbs& l, const std::vector<std::array<float, 4>>& cuts,
                 Color color, float sole = 0) {
  std::vector<Joint> joints;
  // The middle lies at a little less than half the height above the ground, so the foot sinks in
  // slightly: 1 high without a sole, it reaches down to -0.06. A sole lifts it by its own
  // thickness.
  for (const auto& [ahead, aside, wide, high] : cuts)
    joints.push_back(Milli(l.side * (4.3f + aside), high * 0.94f + sole, ahead, wide, high));
  Carve(f.wood, joints, color);
  f.wood.Follow(l.foot);
}

static void Shin(Fighter& f, const Fighter::Limbs& l, const std::vector<Vec3>& cuts, Color color) {
  std::vector<Joint> joints;
  // A cut is not a place here: x is its height, y its half width and z its half depth.
  for (const Vec3& cut : cuts) joints.push_back(Milli(l.side * 4.4f, cut.x, -0.2f, cut.y, cut.z));
  Carve(f.wood, joints, color);
  f.wood.Follow(l.shin);
}

Piece Boots(Color leather) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      Shin(f, l, {{1.6f, 2.2f, 2.6f}, {4, 2.7f, 3}, {8, 2.7f, 3}, {12.2f, 3.3f, 3.6f}}, leather);
      // The turned-down top is wider than the shaft and begins below the shaft's end, which it
      // hides.
      Shin(f, l, {{9.2f, 3.2f, 3.5f}, {9.8f, 4, 4.3f}, {13.4f, 4.6f, 5.1f}}, Dimmed(leather, 1.35f));
      Foot(f, l,
           {{-4, 0, 2.2f, 1.8f},
            {-1.6f, 0, 3, 2.7f},
            {4, 0.6f, 3.3f, 2.5f},
            {8.8f, 1.2f, 3.1f, 2},
            {10.8f, 1.3f, 1.9f, 1.2f}},
           Dimmed(leather, 0.8f), 0.4f);
      // Heel and sole.
      Foot(f, l, {{-4.4f, 0, 2.2f, 1}, {-0.8f, 0, 2.9f, 1}}, Dimmed(leather, 0.4f));
      Foot(f, l, {{-1, 0.1f, 3, 0.5f}, {4, 0.6f, 3.6f, 0.5f}, {9, 1.2f, 3.4f, 0.5f}, {11.2f, 1.3f, 2, 0.5f}},
           Dimmed(leather, 0.4f));
    }
  };
}

Piece Shoes(Color leather, Color stocking, bool isSkirted) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      std::vector<Vec3> shin{{2, 1.9f, 2.2f}, {4.5f, 1.9f, 2.2f}, {8.5f, 2.6f, 2.9f}};
      // Under a skirt the stocking may end at 8.5, because the lower edge of Skirt hangs at 7.6.
      // Otherwise it has to reach up into the breeches.
      if (!isSkirted) shin.push_back({12.4f, 2.4f, 2.6f});
      Shin(f, l, shin, stocking);
      Foot(f, l,
           {{-3.4f, 0, 2, 1.6f},
            {-1, 0, 2.7f, 2},
            {4, 0.5f, 3, 2.1f},
            {8, 1, 2.8f, 1.7f},
            {9.8f, 1.1f, 1.7f, 1}},
           leather);
      // The buckle sits at 4 because the shoe is about that high there: 2.1 times 1.94 makes 4.07.
      f.wood.Box(Milli(l.side * 4.8f, 4, 3.4f), Milli(2.6f, 0.8f, 2), gold);
      f.wood.Follow(l.foot);
    }
  };
}

Piece BareFeet(Color skin) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      Shin(f, l, {{1.6f, 1.8f, 2.2f}, {4, 1.8f, 2.1f}, {8.5f, 2.6f, 2.9f}, {12.4f, 2.5f, 2.7f}}, skin);
      Foot(f, l,
           {{-3.4f, 0, 1.9f, 1.5f},
            {-1, 0, 2.4f, 2},
            {4, 0.5f, 2.9f, 1.7f},
            {7.6f, 1, 3.2f, 1.3f},
            {9, 1, 2.4f, 0.9f}},
           skin);
      // The big toe.
      Knob(f.wood, Milli(l.side * 3.6f, 1.3f, 8.8f), Milli(1.2f, 1.2f, 1.6f), skin);
      f.wood.Polish();
      f.wood.Follow(l.foot);
    }
  };
}

}  // namespace Wardrobe
