/*
 * Bends a mesh on the processor when it is asked for, and only if a bone has moved since the last
 * time. Bend lets ReadBones refresh one matrix per bone, then blends each vertex from the straight
 * mesh by its shares. Bounds come from the bones alone, with reaches measured once per mesh path.
 */
#include "engine/picture/skin_renderer.h"

#include <algorithm>
#include <optional>

#include "engine/scene/fields.h"

static const ComponentClass<SkinRenderer, MeshRenderer> registered("SkinRenderer");

static Bounds AroundBoth(const Bounds& a, const Bounds& b) {
  Vec3 low = a.Min(), high = a.Max();
  for (auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
    low.*axis = std::min(low.*axis, b.Min().*axis);
    high.*axis = std::max(high.*axis, b.Max().*axis);
  }
  return {(low + high) / 2, (high - low) / 2};
}

void SkinRenderer::Fields(FieldList& f) {
  MeshRenderer::Fields(f);
  f.Content("bones", &SkinRenderer::bones);
}

// Measures in the bone's own space, where the distance stays the same however the bone turns or
// moves.
void SkinRenderer::TakeReaches() const {
  if (reached == mesh->path) return;
  reached = mesh->path;
  reaches.assign(mesh->toBones.size(), 0);
  const Mesh& straight = mesh->Whole();
  for (size_t i = 0; i < straight.vertices.size(); ++i)
    for (const auto& [bone, share] : straight.grips[i]) {
      if (share == 0) continue;
      Vec3 away = straight.toBones[static_cast<size_t>(bone)].Point(straight.vertices[i].position);
      reaches[bone] = std::max(reaches[bone], away.Length());
    }
}

Bounds SkinRenderer::WorldBounds() const {
  if (!mesh || mesh->toBones.empty()) return MeshRenderer::WorldBounds();
  TakeReaches();
  std::optional<Bounds> all;
  for (int i = 0; i < reaches.Count() && i < bones.Count(); ++i) {
    if (!bones[i] || reaches[i] == 0) continue;
    Vec3 scale = bones[i]->Scale();
    // A ball grows with the largest scale. A vertex blended from several bones lies between their
    // balls, so the box around them holds it.
    Bounds ball{bones[i]->Position(), Vec3{1, 1, 1} * (reaches[i] * std::max({scale.x, scale.y, scale.z}))};
    all = all ? AroundBoth(*all, ball) : ball;
  }
  return all.value_or(Bounds{Owner().Position(), {}});
}

bool SkinRenderer::ReadBones(const Mesh& straight, List<Mat4>& moves) const {
  bool hasMoved = false;
  Mat4 toOwn = Owner().WorldMatrix().Inverse();
  moves.resize(straight.toBones.size());
  for (int i = 0; i < moves.Count() && i < bones.Count(); ++i) {
    if (!bones[i]) continue;
    // Read from right to left: from the straight mesh to the bone, out to the world, back into
    // this object's space. A missing bone keeps its former matrix.
    Mat4 move = toOwn * bones[i]->WorldMatrix() * straight.toBones[static_cast<size_t>(i)];
    hasMoved |= !std::ranges::equal(move.m, moves[i].m);
    moves[i] = move;
  }
  return hasMoved;
}

const Mesh* SkinRenderer::Bend(const Asset<Mesh>& straight, Bent& bent) const {
  if (!straight || straight->toBones.empty()) return straight.Get();
  if (bent.mesh.path != straight->path) {
    bent.mesh = *straight;
    bent.moves.clear();
  }
  if (!ReadBones(*straight, bent.moves)) return &bent.mesh;
  const Mesh& rest = straight->Whole();
  // Starts from the straight vertices, or one bend would add to the next.
  for (size_t i = 0; i < bent.mesh.vertices.size(); ++i) {
    const MeshVertex& from = rest.vertices[i];
    Vec3 position, normal;
    for (const auto& [bone, share] : rest.grips[i]) {
      if (share == 0) continue;
      position += bent.moves[bone].Point(from.position) * share;
      normal += bent.moves[bone].Direction(from.normal) * share;
    }
    bent.mesh.vertices[i].position = position;
    // A blend of directions that differ is shorter than 1.
    bent.mesh.vertices[i].normal = normal.Normalized();
  }
  bent.mesh.Update();
  return &bent.mesh;
}
