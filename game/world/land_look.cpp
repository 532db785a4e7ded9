#include "game/world/land_look.h"

#include "engine/base/text.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/sea/shoals.h"
#include "game/save/saves_manager.h"

static const ComponentClass<LandLook> registered("LandLook");

void LandLook::Fields(FieldList& f) { f.Content("sea", &LandLook::sea); }

void LandLook::OnCreated() {
  if (sea < 0 && SavesManager::Profile()) sea = SavesManager::Profile()->map.currentMapNumber;
  auto lookOf = [this](const std::string& name) {
    return Assets::Load<Material>(sea > 0 ? name + "-" + ToText(sea) : name);
  };
  Shoals::sand = lookOf("land")->GetColor("_Sand");
  if (sea <= 0) return;
  for (const Ref<MeshRenderer>& shown : Owner().GetAllBelow<MeshRenderer>(Among::All))
    for (int part = 0; shown->mesh && part < std::ssize(shown->mesh->parts); ++part)
      if (const std::string& name = shown->LookOf(part).path; name == "land" || name == "woods")
        shown->Wear(lookOf(name), part);
}
