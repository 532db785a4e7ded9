/*
 * Sets which bridges of a treasure landing are whole, and answers whether a whole one lies at a
 * place. DrawBridges settles numbers 0 to 6: the side ways are 0 with 2 and 1 with 6, and 3 to 5
 * lead straight on. The result is kept only in the active state of the bridge objects, which
 * HasBridgeAt reads.
 */
#include "game/onfoot/totems_mission_additional_data.h"

#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/events/landings.h"
#include "game/onfoot/landing_ground.h"

static const ComponentClass<TotemsMissionAdditionalData> registered("TotemsMissionAdditionalData");

void TotemsMissionAdditionalData::Fields(FieldList& f) {
  using T = TotemsMissionAdditionalData;
  f.Content("CentralBG", &T::CentralBG);
  f.Content("LevelTYPE", &T::LevelTYPE);
  f.Content("Bridges", &T::Bridges);
  f.Content("BridgesBroken", &T::BridgesBroken);
  f.Content("BridgesColiders", &T::BridgesColiders);
  f.Content("FortDestr", &T::FortDestr);
  f.Content("FortUnDestr", &T::FortUnDestr);
  f.Content("AtTreasure", &T::AtTreasure);
  f.Content("TreasureCam", &T::TreasureCam);
  f.Operation("DrawBridges", &T::DrawBridges);
}

void TotemsMissionAdditionalData::SetBridgeEnabled(int index, bool isEnabled) {
  Bridges[index]->SetActive(isEnabled);
  BridgesColiders[index]->SetActive(!isEnabled);
  if (BridgesBroken[index]) BridgesBroken[index]->SetActive(!isEnabled);
}

bool TotemsMissionAdditionalData::HasBridgeAt(const Vec3& place) const {
  // The areas of LandingGround and the Bridges share their numbers, so both must keep the same
  // order. The first area that contains the place decides.
  for (int i = 0; i < Bridges.Count(); ++i)
    if (LandingGround::Bridges()[static_cast<size_t>(i)].Contains({place.x, place.z}))
      return Bridges[i]->IsActive();
  return false;
}

void TotemsMissionAdditionalData::DrawBridges(int levelType) {
  auto isLucky = [] { return Chance::land.Range(0.0f, 1.0f) > 0.5f; };
  // Two ways lead around: over a height at the side, and from there to the middle. The attackers of a
  // besieged town come by these last bridges.
  constexpr int fiery = static_cast<int>(ExploreLevelName::TheFieryPaths),
                besieged = static_cast<int>(ExploreLevelName::TheBesiegedTown);
  bool isAround = false;
  for (auto [outwards, back] : {std::pair{0, 2}, std::pair{1, 6}}) {
    bool leadsOut = levelType == fiery || levelType == besieged || isLucky();
    // If the way out is broken, the way back is whole without a draw, so at least one bridge of
    // each pair stands. On the fiery paths the way out is certain and the way back is drawn; in
    // the besieged town both are whole.
    bool leadsBack = !leadsOut || isLucky() || levelType == besieged;
    SetBridgeEnabled(outwards, leadsOut);
    SetBridgeEnabled(back, leadsBack);
    isAround = isAround || (leadsOut && leadsBack);
  }
  // And three straight on.
  List<int> straight{3, 4, 5};
  // From 0 to 3 of them are whole, but at least one if neither side way leads all the way around.
  for (int whole = Chance::land.Range(isAround ? 0 : 1, 4); whole > 0; --whole) {
    // Whatever is drawn leaves the list, so no bridge comes up twice. With two to draw, 0 takes
    // bridge 3, then 1 takes bridge 5 from {4, 5}, and 4 is left to be broken.
    int drawn = Chance::land.Range(0, straight.Count());
    SetBridgeEnabled(straight[drawn], true);
    straight.erase(straight.begin() + drawn);
  }
  for (int broken : straight) SetBridgeEnabled(broken, false);
}
