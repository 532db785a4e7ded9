#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/world/land.h"

// Two streets of one kind need not look alike: its place at its harbour decides which of two meshes it shows.
class OneOfMeshes : public MeshRenderer {
 public:
  Asset<Mesh> otherMesh, otherFarMesh;

  static void Fields(FieldList& f) {
    MeshRenderer::Fields(f);
    f.Content("otherMesh", &OneOfMeshes::otherMesh);
    f.Content("otherFarMesh", &OneOfMeshes::otherFarMesh).Optional();
  }

  void OnCreated() override {
    Vec3 place = Owner().LocalPosition() * 50;
    if (Land::ChanceAt(RoundEven(place.x), RoundEven(place.z)) < 0.5f) return;
    mesh = otherMesh;
    farMesh = otherFarMesh;
  }
};

static const ComponentClass<OneOfMeshes, MeshRenderer> registered("OneOfMeshes");
