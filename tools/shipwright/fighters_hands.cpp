// The hands of all who fight on foot, and of those who are seen close.

#include "tools/shipwright/fighters.h"
#include "tools/shipwright/moulding.h"

namespace Wardrobe {

namespace {

// The joints of a hand, as they are on the right. It grows from the wrist.
auto JointsOf(float side, float size) {
  return [=](float x, float y, float z, float wide) {
    const Vec2 wrist{10.2f, 24};
    return Milli(side * Lerp(wrist.x, x, size), Lerp(wrist.y, y, size), z * size, wide * size, wide * size);
  };
}

struct Finger {
  std::vector<Joint> joints;  // from the wrist and the knuckle to the tip
  Vec3 back;                  // where its nail is

  // Of what is beyond the knuckle.
  float FarFrom(const Vec3& place) const {
    float far = 1;
    for (size_t i = 2; i < joints.size(); ++i) far = std::min(far, FarFrom(place, i));
    return far;
  }
  float FarFrom(const Vec3& place, size_t bone) const {
    const Joint &from = joints[bone - 1], &to = joints[bone];
    const Vec3 way = to.place - from.place;
    const float along = Clamp01(Dot(place - from.place, way) / Dot(way, way));
    return (place - from.place - way * along).Length() - Lerp(from.wide, to.wide, along);
  }
  // Blood shines through at its joints and its tip. The nail is pale.
  Color ColorAt(const Vec3& place, Color skin) const {
    const Color flushed{skin.r * 0.97f, skin.g * 0.84f, skin.b * 0.82f, skin.a},
        nail = Lerp(skin, {1, 0.88f, 0.81f}, 0.5f);
    const size_t last = joints.size() - 1;
    float near = 0;
    for (size_t i = last - 3; i <= last; ++i) {
      const float far = (place - joints[i].place).Length() / joints[i].wide;
      near = std::max(near, std::exp(-far * far / 1.5f) * 1.5f);
    }
    const Joint& end = joints[last];
    const Vec3 way = (end.place - joints[last - 1].place).Normalized(),
               out = (back - way * Dot(back, way)).Normalized(), from = (place - end.place) * (1 / end.wide);
    const Vec2 onNail{Dot(from, Cross(way, out)) / 0.75f, (Dot(from, way) - 0.1f) / 0.85f};
    const float beside = Dot(from, out) > 0.2f ? SmoothStep(0.8f, 1.1f, onNail.Length()) : 1;
    return Lerp(nail, Lerp(skin, flushed, Clamp01(near)), beside);
  }
};

// One skin over all fingers, and over what else is in the hand. It is dark between two that touch.
void Cover(Part& part, const std::vector<Finger>& fingers, const std::vector<Joint>& palm, Color skin) {
  constexpr float soft = 0.00024f;
  const float step = part.isOneOfMany ? 0.00056f : 0.00024f;
  std::vector<Finger> all = fingers;
  all.push_back({palm, {}});
  auto farAt = [&](const Vec3& place) {
    float sum = 1e-30f;
    for (const Finger& finger : all)
      for (size_t i = 1; i < finger.joints.size(); ++i) sum += std::exp(-finger.FarFrom(place, i) / soft);
    return -soft * std::log(sum);
  };
  auto paint = [&](const Vec3& place) {
    const Finger* nearest = nullptr;
    float first = 1, second = 1;
    for (const Finger& finger : fingers) {
      const float far = finger.FarFrom(place);
      second = std::min(second, std::max(first, far));
      if (far < first) nearest = &finger;
      first = std::min(first, far);
    }
    const float between =
        (1 - SmoothStep(0, 0.0005f, second - first)) * (1 - SmoothStep(0.0002f, 0.0005f, first));
    return Dimmed(nearest->ColorAt(place, skin), 1 - 0.3f * between);
  };
  Vec3 low{1, 1, 1}, high{-1, -1, -1};
  for (const Finger& finger : all)
    for (const Joint& joint : finger.joints)
      for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        low.*axis = std::min(low.*axis, joint.place.*axis - joint.wide * 2);
        high.*axis = std::max(high.*axis, joint.place.*axis + joint.wide * 2);
      }
  Mould(part, low, high, step, farAt, paint);
}

// Four fingers around whatever it holds, and the thumb across them.
void Fist(Part& part, float side, Color skin) {
  const auto at = JointsOf(side, 0.74f);
  std::vector<Finger> fingers;
  // The middle ones reach furthest, the little one is thin.
  for (float z : {-2.7f, -0.95f, 0.85f, 2.6f}) {
    const float far = 0.35f - 0.09f * (z - 0.4f) * (z - 0.4f), thick = z < -2 ? 0.88f : 1;
    fingers.push_back(
        {{at(10.2f, 24, z * 0.3f, 1.6f), at(12.1f + far, 20, z, 1.25f * thick),
          at(12.5f + far, 16.8f - far, z, 1.12f * thick), at(10.8f, 14.9f - far, z * 0.96f, 1.05f * thick),
          at(8.6f, 15.5f - far, z * 0.94f, 0.95f), at(8, 16.8f, z * 0.94f, 0.8f)},
         {-side, -1, 0}});
  }
  fingers.push_back({{at(10, 23.6f, 1, 1.5f), at(8, 20.8f, 2.9f, 1.5f), at(7.3f, 17.6f, 3.2f, 1.15f),
                      at(8.4f, 14.6f, 2.5f, 1.05f), at(10.4f, 13.4f, 1.6f, 0.85f)},
                     -Up});
  Cover(part, fingers, {at(10.3f, 20, -1.6f, 2.2f), at(10.3f, 20, 1.6f, 2.2f), at(10.3f, 17.6f, 0, 2)}, skin);
}

// It holds nothing, and so rests: its fingers bend a little more toward their tips, and toward the little
// one.
void OpenHand(Part& part, float side, Color skin) {
  const auto at = JointsOf(side, 0.78f);
  struct Ray {
    float aside, knuckle, length, thick, bend;
  };
  std::vector<Finger> fingers;
  for (const auto& [z, knuckle, length, thick, bend] :
       {Ray{-2.75f, 19.4f, 4.6f, 0.86f, 17}, Ray{-0.95f, 18.7f, 5.7f, 0.97f, 15},
        Ray{0.95f, 18.4f, 6.1f, 1, 13}, Ray{2.8f, 18.7f, 5.5f, 0.98f, 10}}) {
    Finger& finger = fingers.emplace_back(Finger{{at(10.2f, 24, z * 0.35f, 1.5f)}, Right * side});
    Vec2 place{10.9f, knuckle};
    float down = length, turn = bend * 0.3f;
    for (const auto& [share, wide] :
         {Vec2{0.46f, 1.2f}, Vec2{0.3f, 1.06f}, Vec2{0.24f, 0.96f}, Vec2{0, 0.72f}}) {
      finger.joints.push_back(at(place.x, place.y, z * (1 + 0.02f * (knuckle - place.y)), wide * thick));
      turn += bend;
      place = place - Vec2{std::sin(turn * DegToRad), std::cos(turn * DegToRad)} * (down * share);
    }
  }
  fingers.push_back({{at(10, 23.4f, 0.9f, 1.2f), at(9.4f, 20.8f, 3.2f, 1.35f), at(9.1f, 18.9f, 5.2f, 1.08f),
                      at(9, 17.3f, 6, 0.96f), at(8.9f, 16, 6.2f, 0.74f)},
                     {side, 0, 0.5f}});
  Cover(part, fingers, {at(9.7f, 22.4f, -1.4f, 1.5f), at(9.9f, 20, -1.6f, 1.3f), at(10, 19.8f, 1.4f, 1.3f)},
        skin);
}

// It rises from the wrist with its palm ahead once the arm is raised. Two fingers lie behind what it shows,
// two are folded below, and the thumb is before it.
void ShowingHand(Part& part, float side, Color skin) {
  auto at = [side](float aside, float up, float ahead, float wide) {
    return Milli(side * (10.2f + aside), 23.5f - ahead, up, wide, wide);
  };
  std::vector<Finger> fingers;
  for (float aside : {-2.5f, -0.8f})
    fingers.push_back(
        {{at(aside * 0.4f, -0.6f, -0.2f, 1.3f), at(aside, 5, -0.1f, 1.1f), at(aside, 7.6f, 0.7f, 0.95f),
          at(aside, 9.6f, 1.5f, 0.85f), at(aside, 11, 1.9f, 0.66f)},
         Up});
  for (float aside : {0.95f, 2.6f})
    fingers.push_back({{at(aside * 0.4f, -0.6f, -0.2f, 1.3f), at(aside, 5, -0.1f, 1.1f),
                        at(aside, 7, 1, 0.95f), at(aside, 6.2f, 2.6f, 0.88f), at(aside, 4.6f, 2.6f, 0.74f)},
                       -Up});
  fingers.push_back({{at(-0.8f, -0.2f, 0, 1.3f), at(-2.9f, 2.8f, 1.6f, 1.35f), at(-3.1f, 5.4f, 3.4f, 1.05f),
                      at(-2.3f, 7.6f, 4.1f, 0.92f), at(-1.7f, 9, 4.1f, 0.7f)},
                     -Up});
  Cover(part, fingers, {at(0, -1.6f, -0.4f, 1.4f), at(0, 1.6f, 0.2f, 1.6f), at(1.6f, 3.4f, 0.4f, 1.3f)},
        skin);
}

// From afar it is a block, and four fingers that close around it.
void BlockHand(Part& part, float side, Color skin) {
  auto at = [joint = JointsOf(side, 0.7f)](float x, float y, float z, float wide, float deep) {
    Joint cut = joint(x, y, z, wide);
    cut.deep *= deep / wide;
    return cut;
  };
  Carve(part,
        {at(10.2f, 24.4f, 0, 1.8f, 2), at(10.3f, 22, 0, 2.8f, 3.4f), at(10.4f, 18.4f, 0, 3, 3.8f),
         at(10.2f, 16, 0, 2, 2.8f)},
        skin);
  for (float z : {-2.85f, -0.95f, 0.95f, 2.85f})
    Carve(part,
          {at(12.2f, 20.8f, z, 0.7f, 1), at(12.9f, 18, z, 1.1f, 1.15f), at(11.6f, 15.4f, z, 1.1f, 1.15f),
           at(8.4f, 15.8f, z, 0.8f, 1)},
          skin, 5);
  Carve(part, {at(7.8f, 22.6f, 1.4f, 0.9f, 1.1f), at(7, 19.6f, 3, 1.3f, 1.3f), at(8.2f, 16.6f, 4.4f, 1, 1)},
        skin, 6);
}

}  // namespace

void Hand(Part& part, const Fighter::Limbs& limbs, Color skin) {
  if (!part.isSeenClose) return BlockHand(part, limbs.side, skin);
  switch (limbs.grasp) {
    case Fighter::Grasp::Fist:
      return Fist(part, limbs.side, skin);
    case Fighter::Grasp::Open:
      return OpenHand(part, limbs.side, skin);
    case Fighter::Grasp::Showing:
      return ShowingHand(part, limbs.side, skin);
  }
}

}  // namespace Wardrobe
