#include <algorithm>

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/save/saves_manager.h"

// All harbours have a quay, and no two quays look alike: the sea and the harbour's name decide what is shown.

namespace {

constexpr size_t Seas = 4;

// The same for all that belongs to a quay.
size_t HarbourLuck(const Object& thing) {
  size_t luck = 0;
  for (Ref<Object> above = thing.Parent(); above; above = above->Parent())
    for (char letter : above->Name()) luck = (luck ^ static_cast<unsigned char>(letter)) * 0x100000001B3u;
  return luck >> 24;
}

}  // namespace

// `meshes` are as many for each sea, or the same for all. Of those of its sea it shows one; `number` parts
// those that stand side by side.
class MeshOfHarbour : public MeshRenderer {
 public:
  List<Asset<Mesh>> meshes, farMeshes;
  int number = 0;

  static void Fields(FieldList& f) {
    MeshRenderer::Fields(f);
    f.Content("meshes", &MeshOfHarbour::meshes);
    f.Content("farMeshes", &MeshOfHarbour::farMeshes).Optional();
    f.Content("number", &MeshOfHarbour::number);
  }

  void OnCreated() override {
    mesh = OneOf(meshes);
    farMesh = OneOf(farMeshes);
  }

 private:
  Asset<Mesh> OneOf(const List<Asset<Mesh>>& all) const {
    if (all.empty()) return {};
    size_t each = std::max(all.size() / Seas, size_t{1}), first = 0;
    if (all.size() >= Seas && SavesManager::Profile())
      first = each * static_cast<size_t>(SavesManager::Profile()->map.currentMapNumber);
    // Neighbours follow each other to the right, or to the left.
    size_t luck = HarbourLuck(Owner()), step = luck % 2 ? 1 : each - 1;
    return all[first + (luck / 2 + static_cast<size_t>(number) * step) % each];
  }
};

// Somebody in clothes of one of these colours, up to `aside` to the right of his place or to its left.
class DressOfHarbour : public Component {
 public:
  List<Asset<Material>> colours;
  float aside = 0;

  static void Fields(FieldList& f) {
    f.Content("colours", &DressOfHarbour::colours);
    f.Content("aside", &DressOfHarbour::aside);
  }

  void OnCreated() override {
    size_t luck = HarbourLuck(Owner());
    for (const Ref<MeshRenderer>& shown : Owner().GetAllBelow<MeshRenderer>(Among::All))
      shown->Wear(colours[luck % colours.size()]);
    constexpr size_t places = 7;
    float share = static_cast<float>(luck / 8 % places) / (places - 1) * 2 - 1;
    Owner().SetLocalPosition(Owner().LocalPosition() + Right * (aside * share));
  }
};

static const ComponentClass<MeshOfHarbour, MeshRenderer> registeredMesh("MeshOfHarbour");
static const ComponentClass<DressOfHarbour> registeredDress("DressOfHarbour");
