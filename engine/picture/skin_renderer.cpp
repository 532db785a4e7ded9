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

void SkinRenderer::TakeMesh() const {
  if (bent.path == mesh->path) return;
  bent = *mesh;
  moves.clear();
  reaches.assign(mesh->toBones.size(), 0);
  for (size_t i = 0; i < mesh->vertices.size(); ++i)
    for (const auto& [bone, share] : mesh->grips[i]) {
      if (share == 0) continue;
      Vec3 away = mesh->toBones[static_cast<size_t>(bone)].Point(mesh->vertices[i].position);
      reaches[bone] = std::max(reaches[bone], away.Length());
    }
}

Bounds SkinRenderer::WorldBounds() const {
  if (!mesh || mesh->toBones.empty()) return MeshRenderer::WorldBounds();
  TakeMesh();
  std::optional<Bounds> all;
  for (int i = 0; i < reaches.Count() && i < bones.Count(); ++i) {
    if (!bones[i] || reaches[i] == 0) continue;
    Vec3 scale = bones[i]->Scale();
    Bounds ball{bones[i]->Position(), Vec3{1, 1, 1} * (reaches[i] * std::max({scale.x, scale.y, scale.z}))};
    all = all ? AroundBoth(*all, ball) : ball;
  }
  return all.value_or(Bounds{Owner().Position(), {}});
}

bool SkinRenderer::ReadBones() const {
  bool hasMoved = false;
  Mat4 toOwn = Owner().WorldMatrix().Inverse();
  moves.resize(mesh->toBones.size());
  for (int i = 0; i < moves.Count() && i < bones.Count(); ++i) {
    if (!bones[i]) continue;
    Mat4 move = toOwn * bones[i]->WorldMatrix() * mesh->toBones[static_cast<size_t>(i)];
    hasMoved |= !std::ranges::equal(move.m, moves[i].m);
    moves[i] = move;
  }
  return hasMoved;
}

const Mesh* SkinRenderer::Shown() const {
  if (!mesh || mesh->toBones.empty()) return mesh.Get();
  TakeMesh();
  if (!ReadBones()) return &bent;
  const Mesh& rest = mesh->Whole();
  for (size_t i = 0; i < bent.vertices.size(); ++i) {
    const MeshVertex& straight = rest.vertices[i];
    Vec3 position, normal;
    for (const auto& [bone, share] : rest.grips[i]) {
      if (share == 0) continue;
      position += moves[bone].Point(straight.position) * share;
      normal += moves[bone].Direction(straight.normal) * share;
    }
    bent.vertices[i].position = position;
    bent.vertices[i].normal = normal.Normalized();
  }
  bent.Update();
  return &bent;
}
