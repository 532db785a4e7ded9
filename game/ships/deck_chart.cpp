/*
 * Puts the material for the current sea on the ship's map. The map keeps what it wears if the
 * sea's number is outside 0 to 3 or its material is not set.
 */
#include "game/ships/deck_chart.h"

#include "engine/picture/mesh_renderer.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

void ShowSeaOnDeck(const Ship& ship) {
  if (!ship.MapFP) return;
  const B_Core& core = *B_Core::MySelf;
  const Array<Asset<Material>, 4> charts{{core.MapSmall0, core.MapSmall1, core.MapSmall2, core.MapSmall3}};
  int sea = SavesManager::Profile()->map.currentMapNumber;
  Ref<MeshRenderer> paper = ship.MapFP->Get<MeshRenderer>();
  if (paper && sea >= 0 && sea < charts.Count() && charts[sea]) paper->Wear(charts[sea]);
}
