// The colour of a ship's hull, and the coat of arms on its sails.

#include "engine/base/text.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/object.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

void Ship::SetCaseColor(int index) {
  if (index < 0 || index == CaseColor) return;
  const B_Core& core = *B_Core::MySelf;
  // The number may come from another player, who has paints that we don't know.
  if (index >= core.Ship_Cases_Mtrl.Count()) return;
  CaseColor = index;
  for (const Ref<MeshRenderer>& part : PaintParts)
    if (part) part->Wear(core.Ship_Cases_Mtrl[index]);
  if (Deck) Deck->Wear(core.Ship_Deck_Mtrl[index]);
}

void Ship::SetHerb(int index) {
  if (index < 0 || index == HerbIndex) return;
  HerbIndex = index;
  SetSailsTextureAndMaterial(GetHerbTexture(), {});
}

Asset<Texture> Ship::GetHerbTexture() const {
  Asset<Texture> arms = Assets::Find<Texture>("Herbs/Herb" + ToText(CappedSum(HerbIndex, 1)));
  return arms ? arms : Assets::Load<Texture>("Herbs/Herb1");
}

void Ship::SetSailsTextureAndMaterial(Asset<Texture> texture, Asset<Material> material) {
  if (!ParusesModel) return;
  // The panels of a junk and the single sails of the black ship stand below it.
  for (const Ref<MeshRenderer>& canvas : ParusesModel->Owner().GetAllBelow<MeshRenderer>(Among::All)) {
    if (material) canvas->Wear(material);
    canvas->OwnLook().Set("_DetailAlbedoMap", texture);
  }
  canvasShows = {};
}
