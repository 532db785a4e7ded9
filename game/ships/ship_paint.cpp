// The colour of a ship's hull, and of its sails with the coat of arms on them.

#include <iterator>

#include "engine/base/text.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/object.h"
#include "game/ships/b_core.h"
#include "game/ships/sail_dye.h"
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
    const Color dye = canvas->OwnLook().GetColor("_Dye");
    if (material) canvas->Wear(material);
    canvas->OwnLook().Set("_DetailAlbedoMap", texture);
    canvas->OwnLook().Set("_Dye", dye);
  }
  canvasShows = {};
}

void DyeSails(const Ship& ship, int cloth) {
  constexpr Color dyes[] = {{0, 0, 0, 0},           {1.06f, 1.12f, 1.25f, 1}, {0.72f, 0.3f, 0.25f, 1},
                            {0.6f, 0.42f, 0.8f, 1}, {0.26f, 0.56f, 0.54f, 1}, {0.84f, 0.27f, 0.18f, 1}};
  if (!ship.ParusesModel || cloth < 0 || cloth >= std::ssize(dyes)) return;
  for (const Ref<MeshRenderer>& canvas : ship.ParusesModel->Owner().GetAllBelow<MeshRenderer>(Among::All))
    canvas->OwnLook().Set("_Dye", dyes[cloth]);
}
