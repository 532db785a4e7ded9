/*
 * Dresses the models below its owner for the sea they lie in, part by part, by swapping certain
 * plain materials for those with the sea's number in their name.
 */
#include "game/world/land_look.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/sea/shoals.h"
#include "game/save/saves_manager.h"

static const ComponentClass<LandLook> registered("LandLook");

void LandLook::Fields(FieldList& f) { f.Content("sea", &LandLook::sea); }

static bool Changes(const std::string& name) {
  static constexpr const char* changing[] = {"land", "woods", "landing", "plants", "trees"};
  return std::ranges::find(changing, name) != std::end(changing);
}

void LandLook::OnCreated() {
  if (sea < 0 && SavesManager::Profile()) sea = SavesManager::Profile()->map.currentMapNumber;
  // This comes before the return, so the sand gets its colour without a numbered sea too, then
  // from plain "land".
  Shoals::sand = LookOf("land")->GetColor("_Sand");
  if (sea <= 0) return;
  for (const Ref<MeshRenderer>& shown : Owner().GetAllBelow<MeshRenderer>(Among::All))
    for (int part = 0; shown->mesh && part < std::ssize(shown->mesh->parts); ++part)
      if (const std::string& name = shown->LookOf(part).path; Changes(name)) shown->Wear(LookOf(name), part);
}

Asset<Material> LandLook::LookOf(const std::string& name) const {
  // With sea 3 "woods" becomes "woods-3"; with 0 it stays "woods".
  return Assets::Load<Material>(sea > 0 && Changes(name) ? name + "-" + ToText(sea) : name);
}
