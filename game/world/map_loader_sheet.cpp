// What the captain sees of a sea that has been loaded: its sheet, the names on it, and what lies beside it.

#include "engine/base/text.h"
#include "engine/picture/ahead.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/object.h"
#include "game/save/saves_manager.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"

void MapLoader::LoadMapTexture() {
  int sea = SavesManager::Profile()->map.currentMapNumber;
  MapBG->Wear(Assets::Find<Material>("chart/" + ToText(sea)));
  Ahead::Ask(MapBG->Owner());
  // The fog is of the colours that the chart has.
  if (Ref<MeshRenderer> fog = FogOfWarSystem::Instance->Get<MeshRenderer>())
    for (const char* part : {"_Paper", "_Ink"}) fog->OwnLook().Set(part, MapBG->LookOf().GetColor(part));
}

void MapLoader::ShowSideMaps() const {
  using enum MapTypes;
  auto sea = static_cast<MapTypes>(SavesManager::Profile()->map.currentMapNumber);
  bool isSeen[] = {sea == CalmWaters, sea == CalmWaters || sea == NewWorld, sea == GhostlySeas,
                   sea == CalmWaters || sea == EasternWaters};
  // Too little shows of them to tell that they have the coasts of this sea, and the picture of another one is
  // large.
  Asset<Texture> coasts =
      Assets::Find<Material>("chart/" + ToText(static_cast<int>(sea)))->GetTexture("_Coasts");
  for (int i = 0; i < SideMaps.Count(); ++i) {
    SideMaps[i]->SetActive(isSeen[i]);
    SideMaps[i]->Get<MeshRenderer>()->OwnLook().Set("_Coasts", coasts);
  }
}

void MapLoader::ShowSignatures() {
  int sea = SavesManager::Profile()->map.currentMapNumber;
  const List<Ref<Object>>& names = NewGlobalMap::singletone->MapSignatures;
  for (int i = 0; i < names.Count(); ++i) names[i]->SetActive(i == sea);
}
