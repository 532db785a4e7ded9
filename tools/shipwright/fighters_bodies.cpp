// The skeleton that all fighters share, and what is on it below the neck.

#include "tools/shipwright/fighters.h"
#include "tools/shipwright/hide.h"

using Hide::OnSide;

Fighter::Fighter(Draft& model) : model(model), wood(model.Add("Figure", "carved")) {
  hips = model.AddBone("Hips", Milli(0, 20, 0));
  chest = model.AddBone("Chest", Milli(0, 26, 0), hips);
  head = model.AddBone("Head", Milli(0, 42.5f, 0), chest);
  plait = model.AddBone("Plait", Milli(0, 47, -6.6f), head);
  for (float s : Hide::Sides) {
    auto add = [&](const char* name, float x, float y, float z, const Bone& parent) {
      return model.AddBone(OnSide(s, name), Milli(s * x, y, z), parent);
    };
    Limbs& l = limbs.emplace_back(Limbs{.side = s});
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
  wood.Follow([this](Vec3 place) { return Part::Hold{hips, chest, Clamp01((place.y - 0.022f) / 0.006f)}; });
}

namespace Wardrobe {

static const std::vector<Joint> trunk{Milli(0, 15.8f, 0, 4.6f, 4.2f), Milli(0, 18, 0, 6.9f, 5.4f),
                                      Milli(0, 22, 0, 7.1f, 5.4f),    Milli(0, 25.5f, 0, 6.5f, 5),
                                      Milli(0, 31, 0.3f, 7.7f, 5.6f), Milli(0, 36.5f, 0.2f, 8.7f, 5.4f),
                                      Milli(0, 39.8f, 0, 7.2f, 4.3f), Milli(0, 42, 0, 3.6f, 3.4f)};

Joint Around(float height, float room) {
  size_t i = 1;
  while (i + 1 < trunk.size() && trunk[i].place.y < height * 0.001f) ++i;
  const Joint &low = trunk[i - 1], &high = trunk[i];
  float share = Clamp01((height * 0.001f - low.place.y) / (high.place.y - low.place.y));
  return {Lerp(low.place, high.place, share), Lerp(low.wide, high.wide, share) + room * 0.001f,
          Lerp(low.deep, high.deep, share) + room * 0.001f};
}

Piece Trunk(Color cloth) {
  return [=](Fighter& f) {
    Carve(f.wood, trunk, cloth);
    f.FollowTrunk();
  };
}

Piece Arms(Color upper, Color lower, Color hand) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float x, float y, float wide, float deep) { return Milli(l.side * x, y, 0, wide, deep); };
      Carve(f.wood,
            {at(9.2f, 40.6f, 2, 2.2f), at(9.9f, 38.8f, 3.4f, 3.5f), at(10.3f, 34.5f, 3.3f, 3.4f),
             at(10.3f, 30.5f, 2.9f, 3), at(10.3f, 28.6f, 1.7f, 1.8f)},
            upper);
      f.wood.Follow(l.arm);
      Carve(f.wood,
            {at(10.2f, 32.3f, 1.8f, 1.9f), at(10.2f, 30.5f, 2.7f, 2.8f), at(10.2f, 28, 2.9f, 3),
             at(10.2f, 23.6f, 2.3f, 2.5f)},
            lower);
      f.wood.Follow(l.forearm);
      Carve(f.wood,
            {at(10.2f, 24.4f, 1.8f, 2), at(10.2f, 22, 3, 3.6f), at(10.2f, 18.4f, 3.3f, 4.1f),
             at(10.2f, 15.8f, 2.3f, 3)},
            hand);
      // The thumb closes the fist.
      Carve(f.wood,
            {Milli(l.side * 7.6f, 22.4f, 1.2f, 0.9f, 1.1f), Milli(l.side * 7.2f, 20, 2.8f, 1.3f, 1.3f),
             Milli(l.side * 8.6f, 18, 4.4f, 1, 1)},
            hand, 6);
      f.wood.Follow(l.hand);
    }
  };
}

Piece Legs(Color thigh) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float x, float y, float wide, float deep) { return Milli(l.side * x, y, 0, wide, deep); };
      Carve(f.wood,
            {at(3.8f, 21.5f, 2.8f, 3.6f), at(4.2f, 17.5f, 4, 4.4f), at(4.4f, 11.8f, 3.3f, 3.6f),
             at(4.4f, 9.8f, 2, 2.2f)},
            thigh);
      f.wood.Follow(l.leg);
    }
  };
}

Piece Boots(Color leather) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float y, float wide, float deep) { return Milli(l.side * 4.4f, y, -0.2f, wide, deep); };
      Carve(f.wood, {at(1.6f, 2.2f, 2.6f), at(4, 2.7f, 3), at(8, 2.7f, 3), at(12, 3.2f, 3.4f)}, leather);
      Carve(f.wood, {at(9.6f, 3.4f, 3.7f), at(12.8f, 4.1f, 4.4f)}, Darker(leather, 1.25f));
      f.wood.Follow(l.shin);
      auto ahead = [&](float z, float x, float wide, float high) {
        return Milli(l.side * x, high * 0.95f, z, wide, high);
      };
      Carve(f.wood,
            {ahead(-4, 4.2f, 2.2f, 1.8f), ahead(-1.6f, 4.3f, 2.9f, 2.7f), ahead(4, 4.9f, 3.2f, 2.4f),
             ahead(8.6f, 5.5f, 3, 1.9f), ahead(10.6f, 5.7f, 1.8f, 1.2f)},
            Darker(leather, 0.85f));
      f.wood.Follow(l.foot);
    }
  };
}

}  // namespace Wardrobe
