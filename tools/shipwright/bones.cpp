// The bones of a model, and how its parts hang on them.

#include <algorithm>

#include "tools/shipwright/draft.h"

// Builds a skeleton of numbered bones, ties each corner of a part to two of them, and then poses,
// reshapes or cuts the part by those ties. A bone's number is its index in bones when it is added,
// and the grips hold such numbers, not the bones. So corners come first, then Follow, and then
// Stand, Reshape and Cut, which look up grips without asking whether there are any.
Bone Draft::AddBone(std::string name, Vec3 place, const Bone& parent) {
  bones.push_back({std::move(name), place, static_cast<int>(bones.size()), parent.number});
  return bones.back();
}

std::vector<Bone> Draft::AddChain(const char* name, const std::vector<Vec3>& places, const Bone& parent) {
  std::vector<Bone> chain;
  for (const Vec3& place : places)
    chain.push_back(AddBone(Numbered(name, static_cast<int>(chain.size())), place,
                            chain.empty() ? parent : chain.back()));
  return chain;
}

// How far along the chain its nearest point is: 1.5 lies between the second bone and the third.
static float WayAlong(const std::vector<Bone>& chain, const Vec3& point) {
  float way = 0, least = std::numeric_limits<float>::max();
  for (size_t i = 0; i + 1 < chain.size(); ++i) {
    Vec3 from = chain[i].place, stretch = chain[i + 1].place - from;
    float reach = i + 2 == chain.size() ? 2 : 1;  // the last bone has a stretch of its own
    // In a chain of three, i is at most 1 and the share at most 2, so the way ends at 3.
    float share = Clamp(Dot(point - from, stretch) / stretch.LengthSquared(), 0, reach);
    float distance = (from + stretch * share - point).LengthSquared();
    if (distance >= least) continue;
    least = distance;
    way = static_cast<float>(i) + share;
  }
  return way;
}

void Part::Follow(const std::vector<Bone>& chain) {
  Follow([&](Vec3 point) {
    // The middle of a stretch belongs to its bone alone, a joint to both.
    float way = Clamp(WayAlong(chain, point) - 0.5f, 0, static_cast<float>(chain.size() - 1));
    // A way of 1.5 has become 1 here, which is bone 1 alone; a joint at 2 has become 1.5, half
    // bone 1 and half bone 2.
    auto link = static_cast<size_t>(way);
    return Hold{chain[link], chain[std::min(link + 1, chain.size() - 1)], way - static_cast<float>(link)};
  });
}

void Part::Follow(const Bone& bone) {
  Follow([&](Vec3) { return Hold{bone, bone}; });
}

void Part::Follow(const std::function<Hold(Vec3)>& holdAt) {
  // Corners that are held already keep their grips, so a call takes what was added since the last
  // one.
  for (size_t i = grips.size(); i < positions.size(); ++i) {
    Hold hold = holdAt(positions[i]);
    grips.push_back({hold.bone.number, hold.other.number, hold.share});
  }
}

void Part::Stand(const std::function<Pose(int)>& poseOf) {
  for (size_t i = 0; i < positions.size(); ++i) {
    Pose pose = poseOf(grips[i].bone), other = poseOf(grips[i].other);
    Vec3 place = positions[i], normal = normals[i];
    // Each bone moves the whole corner, and the share blends the two results. They replace the
    // corner, so a second call starts from the posed shape.
    positions[i] =
        Lerp(pose.position + pose.rotation * place, other.position + other.rotation * place, grips[i].share);
    normals[i] = Lerp(pose.rotation * normal, other.rotation * normal, grips[i].share).Normalized();
  }
}

void Part::Reshape(const std::function<Vec3(int, Vec3)>& to) {
  for (size_t i = 0; i < positions.size(); ++i) positions[i] = to(grips[i].bone, positions[i]);
}

Part Part::Cut(const std::function<bool(int)>& isWanted) const {
  constexpr uint32_t none = ~0u;
  Part cut(name, material);
  std::vector<uint32_t> moved(positions.size(), none);
  for (size_t i = 0; i < indices.size(); ++i) {
    uint32_t corner = indices[i];
    // The first corner of a triangle decides for all three, so that none is torn: for i = 7 it is
    // indices[6].
    if (!isWanted(grips[indices[i - i % 3]].bone)) continue;
    if (moved[corner] == none)
      moved[corner] = cut.Add({positions[corner], pictures[corner], sails[corner], furls[corner]},
                              normals[corner], colors[corner]);
    cut.indices.push_back(moved[corner]);
  }
  return cut;
}
