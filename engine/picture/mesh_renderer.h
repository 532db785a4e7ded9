#pragma once

#include <memory>

#include "engine/base/list.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh.h"
#include "engine/picture/renderer.h"

struct View;

// Shows a mesh at its object's place.
class MeshRenderer : public Renderer {
 public:
  Asset<Mesh> mesh;
  // One for each part of the mesh; what is not given is as the mesh says.
  List<WornMaterial> materials;
  // Where a pixel covers more of the world than `farGrain`, the coarse mesh is shown instead, or nothing if
  // there is none. It has the same parts, and it throws the shadow at any distance. At 0 there is only
  // `mesh`.
  float farGrain = 0;
  Asset<Mesh> farMesh;

  static void Fields(FieldList& f);

  const Material& LookOf(int part = 0) const;
  // To be written: from the first call on this renderer's own copy.
  Material& OwnLook(int part = 0);
  void Wear(Asset<Material> material, int part = 0);
  // A mesh of its own, at first a copy of the shown one, for code to change; call Update on it then. Copies
  // of the object begin with `mesh` again.
  Mesh& OwnMesh();

  Bounds WorldBounds() const override;
  // What stands in the sun's way, as the sun sees it.
  void DrawShadow(Brush& brush) const;

 protected:
  // What that view shows of it.
  virtual const Mesh* SeenIn(const View& view) const;

 private:
  virtual const Mesh* Shown() const { return own ? own.get() : mesh.Get(); }
  virtual const Mesh* ShownFar() const { return farMesh.Get(); }
  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;

  std::unique_ptr<Mesh> own;
};
