#include "engine/picture/skin_renderer.h"

#include <algorithm>

#include "engine/scene/fields.h"

static const ComponentClass<SkinRenderer, MeshRenderer> registered("SkinRenderer");

void SkinRenderer::Fields(FieldList& f) {
  MeshRenderer::Fields(f);
  f.Content("bones", &SkinRenderer::bones);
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
  if (bent.path != mesh->path) {
    bent = *mesh;
    moves.clear();
  }
  if (!ReadBones()) return &bent;
  for (size_t i = 0; i < bent.vertices.size(); ++i) {
    const MeshVertex& straight = mesh->vertices[i];
    Vec3 position, normal;
    for (const auto& [bone, share] : mesh->grips[i]) {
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
