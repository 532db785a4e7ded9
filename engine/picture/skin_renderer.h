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
  struct Bent {
    Mesh mesh;
    List<Mat4> moves;  // by bone: from where the straight mesh has a vertex to where it is now
  };

  const Mesh* Shown() const override { return Bend(mesh, near); }
  const Mesh* ShownFar() const override { return Bend(farMesh, far); }
  const Mesh* Bend(const Asset<Mesh>& straight, Bent& bent) const;
  void TakeReaches() const;
  // Tells whether the bones stand otherwise than at the last time.
  bool ReadBones(const Mesh& straight, List<Mat4>& moves) const;

  mutable Bent near, far;
  mutable std::string reached;  // the path of the mesh that these belong to
  mutable List<float> reaches;  // by bone: how far from it the furthest of its vertices lies
};
