#pragma once

#include "engine/picture/mesh_renderer.h"

// Shows a mesh that bends with its bones, which are objects like any others. It bends only when somebody
// looks. A model that has a skin brings all this along.
class SkinRenderer : public MeshRenderer {
 public:
  List<Ref<Object>> bones;  // in the order in which the mesh counts them

  static void Fields(FieldList& f);

  // Loosely, by its bones: nothing is bent for this.
  Bounds WorldBounds() const override;

 private:
  const Mesh* Shown() const override;
  void TakeMesh() const;
  // Tells whether the bones stand otherwise than at the last time.
  bool ReadBones() const;

  mutable Mesh bent;
  mutable List<Mat4> moves;     // by bone: from where the mesh has a vertex to where it is now
  mutable List<float> reaches;  // by bone: how far from it the furthest of its vertices lies
};
