/*
 * Chooses the mesh and the materials that an object shows, and hands them on part by part. SeenIn
 * picks the fine or the coarse mesh for a view, and LookOf finds the material by part number
 * alone, so both meshes must number their parts alike. Copies for this renderer alone are made
 * when OwnLook or OwnMesh is first called.
 */
#include "engine/picture/mesh_renderer.h"

#include "engine/picture/draw_list.h"
#include "engine/picture/material_fields.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"

static const ComponentClass<MeshRenderer, Renderer> registered("MeshRenderer");

void MeshRenderer::Fields(FieldList& f) {
  Renderer::Fields(f);
  f.Content("mesh", &MeshRenderer::mesh).Optional();
  f.Content("materials", &MeshRenderer::materials).Optional();
  f.Content("farGrain", &MeshRenderer::farGrain);
  f.Content("farMesh", &MeshRenderer::farMesh).Optional();
}

const Material& MeshRenderer::LookOf(int part) const {
  if (part < materials.Count() && materials[part]) return *materials[part];
  // Asks the near mesh even while the coarse one is drawn.
  const Mesh* shown = Shown();
  auto place = static_cast<size_t>(part);
  return shown && place < shown->parts.size() ? *shown->parts[place].material : *Material::Standard();
}

void MeshRenderer::Wear(Asset<Material> material, int part) {
  if (part >= materials.Count()) materials.resize(static_cast<size_t>(part) + 1);
  materials[part] = WornMaterial(material);
}

Material& MeshRenderer::OwnLook(int part) {
  // The look so far is put on as a shared one first, so that Own has something to copy.
  if (part >= materials.Count() || !materials[part]) Wear(Asset<Material>(&LookOf(part)), part);
  return materials[part].Own();
}

Mesh& MeshRenderer::OwnMesh() {
  // Copying a mesh of content brings its vertices, so the first call may have to read the file.
  if (!own) own = std::make_unique<Mesh>(mesh ? *mesh : Mesh());
  return *own;
}

Bounds MeshRenderer::WorldBounds() const {
  const Mesh* shown = Shown();
  Bounds box = shown ? shown->Box() : Bounds{};
  // A turned box needs a larger upright one.
  Mat4 pose = Owner().WorldMatrix();
  // Sums what each side of the box adds along one world axis. Extents 2 and 1 in x and y, turned
  // by 45 degrees about z, reach 0.71 * 2 + 0.71 * 1, about 2.1, in both.
  auto reach = [&](int axis) {
    return std::fabs(pose.m[axis]) * box.extents.x + std::fabs(pose.m[4 + axis]) * box.extents.y +
           std::fabs(pose.m[8 + axis]) * box.extents.z;
  };
  return {pose.Point(box.center), {reach(0), reach(1), reach(2)}};
}

const Mesh* MeshRenderer::SeenIn(const View& view) const {
  return farGrain > 0 && view.PixelAt(Owner().Position()) > farGrain ? ShownFar() : Shown();
}

void MeshRenderer::ListParts(DrawList& list) const {
  const Mesh* shown = SeenIn(list.Looking());
  if (!shown) return;
  Mat4 pose = Owner().WorldMatrix();
  for (int part = 0; part < static_cast<int>(shown->parts.size()); ++part)
    list.AddMesh(*this, *shown, part, LookOf(part), pose);
}

void MeshRenderer::DrawTransparent(Brush& brush, int part) const {
  // Not tested for null: ListParts lists nothing when no mesh is seen, so the brush must look with
  // the same view as the list did.
  const Mesh& shown = *SeenIn(brush.Looking());
  brush.DrawMesh(shown, shown.parts[static_cast<size_t>(part)], LookOf(part), Owner().WorldMatrix());
}

void MeshRenderer::DrawShadow(Brush& brush) const {
  const Mesh* shown = farGrain > 0 && farMesh ? ShownFar() : SeenIn(brush.Looking());
  if (!shown) return;
  for (int part = 0; part < static_cast<int>(shown->parts.size()); ++part) {
    const Material& look = LookOf(part);
    if (look.castsShadow && !look.transparent && !look.additive)
      brush.DrawMesh(*shown, shown->parts[static_cast<size_t>(part)], look, Owner().WorldMatrix(),
                     ShaderUse::Casting);
  }
}
