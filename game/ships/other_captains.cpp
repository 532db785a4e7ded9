/*
 * Makes up rival captains from the ship that the player has fitted now. Make reads that ship once;
 * for each rival Draw copies it, puts it on another hull of the catalogue, scales its numbers by a
 * strength and lets Dress pick new looks. FormerShip may then put the saved text of an earlier
 * ship in the place of one of them. What Make returns maps a player's ID to the JSON text of his
 * ship.
 */
#include "game/ships/other_captains.h"

#include <cmath>
#include <iterator>

#include "engine/app/application.h"
#include "engine/data/files.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/ships/nick_name_generator.h"
#include "game/ships/player_ship_config.h"

namespace {

using enum KOR_global::SlotType;
using Chance::servers;

constexpr float Strengths[] = {0.75f, 1, 1.25f};  // next to the player's ship

// Picks one number at random among all goods of this kind. The catalogue has to hold at least one
// of them, for an empty list has nothing to draw from.
int DrawOf(KOR_global::SlotType kind) {
  List<int> numbers;
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._Type == kind) numbers.push_back(goods._UnvrsalSysIndex);
  return numbers[servers.Range(0, numbers.Count())];
}

// Not everybody has one.
int DrawOrnament(KOR_global::SlotType kind) { return servers.Range(0, 3) == 0 ? DrawOf(kind) : -1; }

// On a tie the earlier hull in the catalogue stays: for 900 points, hulls of 800 and 1000 are
// equally near. There has to be at least one ship.
const Tovar& HullWith(float points) {
  const Tovar* nearest = nullptr;
  auto apart = [points](const Tovar& hull) { return std::fabs(static_cast<float>(hull._CaseHP) - points); };
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._Type == SHIP && (!nearest || apart(goods) < apart(*nearest))) nearest = &goods;
  return *nearest;
}

void Dress(PlayerShipConfig& ship) {
  ship.flagIndex = DrawOf(Flag);
  ship.fracIndex = DrawOf(Fraction);
  ship.herbIndex = DrawOf(Herb);
  ship.caseColorIndex = DrawOf(Case_color);
  ship.decorIndexNose = DrawOrnament(decor_nose);
  ship.decorIndexBort = DrawOrnament(decor_bort);
  ship.decorIndexAura = DrawOrnament(decor_aura);
  ship.decorIndexWater = DrawOrnament(decor_water);
  ship.decorIndexPatch = DrawOrnament(decor_patch);
}

// The same equipment on another hull.
PlayerShipConfig Draw(const PlayerShipConfig& own, float strength) {
  const Tovar& ownHull = *TowarListLoad::singletone->Find(SHIP, own.shipTovarIndex);
  // With an own hull of 1000 points and a strength of 0.75, the search aims between 637.5 and
  // 862.5.
  const Tovar& hull = HullWith(static_cast<float>(ownHull._CaseHP) * strength * servers.Range(0.85f, 1.15f));
  PlayerShipConfig ship = own;
  // This replaces the copied slots by empty ones, so it has to come before the artefacts are
  // drawn.
  ship.CreateFromTovarIndex(hull._UnvrsalSysIndex, own.artefactSlots.Count());
  for (PlayerShipSlot& slot : ship.artefactSlots) slot._UnvrsalSysIndex = DrawOf(Artefact);
  for (int* number : {&ship.Max_HP_case, &ship.Max_HP_parus, &ship.Max_HP_team, &ship.Base_Shoot_count})
    *number = RoundEven(static_cast<float>(*number) * strength);
  // Only the hull's share is exchanged: a speed of 14 on a hull of 10 becomes 16 on a hull of 12.
  ship.Base_Speed += hull._Speed - ownHull._Speed;
  ship.Base_Maneur += hull._Maneur - ownHull._Maneur;
  ship.Base_Parus_Open += hull._ParusOpening - ownHull._ParusOpening;
  Dress(ship);
  return ship;
}

// Now and then somebody has bought the ship that the player has given up. With one that a single ball would
// sink nobody comes.
std::string FormerShip(const PlayerShipConfig& own) {
  // Half the hull points with half the shots come to exactly 0.5, which still passes.
  constexpr float weakest = 0.5f;
  std::string path = Application::DataFolder() + PlayerShipConfig::OwnFile;
  if (servers.Range(0, 3) != 0 || !Files::Exists(path)) return "";
  try {
    std::string former = Files::Read(path);
    return PlayerShipConfig::CreateFromJson(former).StrengthNextTo(own) < weakest ? "" : former;
  } catch (const GameError& error) {
    Log::OutError(error.what());
    return "";
  }
}

}  // namespace

VDSClient::Captains OtherCaptains::Make(int count) {
  VDSClient::Captains captains;
  PlayerShipConfig own;
  own.FillFromCurrentShip(false);
  NickNameGenerator names = NickNameGenerator::CreateDefault();
  for (int i = 0; i < count; ++i) {
    PlayerShipConfig ship = Draw(own, Strengths[i % std::size(Strengths)]);
    // The name is also the key, so two captains of one name would share an entry.
    ship.playerID = ship.playerName = names.GetNextName();
    captains[ship.playerID] = ship.SaveToJsonString();
  }
  if (std::string former = FormerShip(own); !former.empty()) {
    // One drawn captain makes room, so that the former ship replaces a rival and does not add one.
    captains.erase(captains.begin());
    captains[PlayerShipConfig::OwnID] = former;
  }
  return captains;
}
