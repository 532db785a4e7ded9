/*
 * Turns ships into messages for the other captains, and their messages back into ships. Describe
 * tells what seldom changes and PoseOf what changes all the time; on the other side Launch makes a
 * ship from a description, Dress renews her looks and armour, and Move her place and health.
 * Places travel in coordinates common to all games, into which PlaceOf converts and from which
 * AtSea converts back. Distances and the player's own description need B_Core::MyShip to be there.
 */
#include "game/online/ship_portrait.h"

#include <algorithm>

#include "engine/base/list.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/online/room_ships.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/world/new_global_map.h"

namespace {

// ---- what is told

// What a captain has fitted out belongs to no class of its own.
int ClassOf(const Ship& ship) {
  // The complement turns a negative MyArrayNumber into an index from 0 on: -1 gives 0 and -4 gives
  // 3. One of 0 or more gives a negative result, which Launch takes as "no class, build her by her
  // hull", just like the -1 here.
  return !ship.ParamsLink || ship.ParamsLink->ID == "SYS_network" ? -1 : ~ship.ParamsLink->MyArrayNumber;
}

int OpponentOf(const Ship& mine) {
  Ref<Ship> enemy = NewControlling::EnemyInAGR;
  // 0 stands for nobody. RoomShips compares this number with the UniqueID of each ship to write
  // over her who fights her.
  return enemy && !mine.DEFEATED ? enemy->UniqueID : 0;
}

// Overwrites what Describe has read from the ship object with what the player has fitted out.
// Herb, colour and the greatest health are not touched here and stay as the object has them.
void DescribeOutfit(ShipDescription& news) {
  news.isCaptains = true;
  news.hullIndex = FittedShip::__SHIP_FROM_LIST;
  news.FlagIndex = FittedShip::FlagIndex;
  news.FracIndex = FittedShip::FracIndex;
  // The receiver takes him for a friend by this alone, whatever the flags. In a town it is set
  // without regard to the setting.
  news.isFriendly = SavesManager::Instance->Settings().networkAllAlly || Now::Town();
  news.opponent = OpponentOf(*B_Core::MyShip);
  news.DecoInx_Nose = FittedShip::Decor_Index_Nose;
  news.DecoInx_Bort = FittedShip::Decor_Index_Bort;
  news.DecoInx_Aura = FittedShip::Decor_Index_Aura;
  news.DecoInx_Watr = FittedShip::Decor_Index_Watr;
  news.DecoInx_Path = FittedShip::Decor_Index_Patch;
  news.DefenceCase = FittedShip::__Def_case;
  news.DefenceParus = FittedShip::__Def_pars;
  news.DefenceTeam = FittedShip::__Def_team;
}

Array<int, ShipState::ArtefactSlots> ArtefactsOf(const Ship& ship) {
  Array<int, ShipState::ArtefactSlots> places;
  // An empty slot is told as -1, so an artefact that was taken off also shows up as a difference
  // when Move compares the two lists.
  std::ranges::transform(ship.ArtefactTovar, places.begin(),
                         [](const Tovar* goods) { return goods ? goods->_SysIndex : -1; });
  return places;
}

}  // namespace

// ---- places

int ShipPortrait::PresentSea() { return SavesManager::Profile()->map.currentMapNumber; }

// The reverse of PlaceOf, but with the offset of this game. If the sender has an OFFSET.x of 500
// and his ship stands at 20, he tells 520; where OFFSET.x is 300, she appears at 220.
Vec3 ShipPortrait::AtSea(const ShipPlace& where) { return where.place - NewGlobalMap::OFFSET; }

ShipPlace ShipPortrait::PlaceOf(const ShipState& ship) {
  // The place is never marked as on the chart here. For the player's own ship PlaceOfMine sets
  // that mark afterwards.
  return {PresentSea(), false, ship.Owner().Position() + NewGlobalMap::OFFSET,
          WrapDegrees(ship.Ship_RotationCurr360)};
}

// Height is left out, so only the way over the water counts. The sea is not compared either: ask
// IsOnMySea first, or a ship of another sea may seem near.
float ShipPortrait::DistanceTo(const ShipPlace& where) {
  Vec3 way = AtSea(where) - B_Core::MyShip->Owner().Position();
  return std::hypot(way.x, way.z);
}

bool ShipPortrait::IsAtSea() {
  // Whoever walks about on a deck is still at sea; only on foot elsewhere is he ashore.
  bool isAshore = Whereabouts::OnFoot() && !Whereabouts::OnDeck();
  return !Now::Map() && !isAshore && !Whereabouts::InLesson();
}

bool ShipPortrait::IsOnMySea(const ShipPlace& where) {
  return !where.isOnChart && where.sea == PresentSea() && IsAtSea();
}

// ---- what is told

ShipDescription ShipPortrait::Describe(const Ship& ship) {
  // The fields must stay in the order in which ShipDescription declares them, or this does not
  // compile. Only a ship with is_PlayerAI brings a name along, and HostileFaction on top of the
  // faction marks one with DetectEnemyExitFromTown.
  ShipDescription news{.UniqueID = ship.UniqueID,
                       .handovers = ship.handovers,
                       .classIndex = ClassOf(ship),
                       .hullIndex = ship.hullIndex(),
                       .name = ship.is_PlayerAI ? ship.MultiplayerName : "",
                       .isLeft = Now::Town(),
                       .where = ship.is_Me ? RoomShips::PlaceOfMine() : PlaceOf(ship),
                       .FlagIndex = ship.FlagIndex,
                       .FracIndex = ship.FracIndex + (ship.DetectEnemyExitFromTown ? HostileFaction : 0),
                       .HerbIndex = ship.HerbIndex,
                       .CaseColor = ship.CaseColor,
                       .DecoInx_Nose = ship.DecoInx_Nose,
                       .DecoInx_Bort = ship.DecoInx_Bort,
                       .DecoInx_Aura = ship.DecoInx_Aura,
                       .DecoInx_Watr = ship.DecoInx_Watr,
                       .DecoInx_Path = ship.DecoInx_Path,
                       .Max_HP_case = ship.Max_HP_case,
                       .Max_HP_parus = ship.Max_HP_parus,
                       .Max_HP_team = ship.Max_HP_team,
                       .DefenceCase = ship.DefenceCase,
                       .DefenceParus = ship.DefenceParus,
                       .DefenceTeam = ship.DefenceTeam,
                       .PoisonTimer = ship.PoisonTimer,
                       .BlindTimer = ship.BlindTimer,
                       .FireOnShip = ship.FireOnShip,
                       .ESC_SURREND = ship.ESC_SURREND};
  // Must come after the object has been read, since it replaces some of the same fields, among
  // them the faction with its hostile mark.
  if (ship.is_Me) DescribeOutfit(news);
  return news;
}

ShipPose ShipPortrait::PoseOf(const Ship& ship) {
  // For the player's own ship the place may be one on the chart; the receiver then moves only her
  // mark and takes the ship herself off his sea.
  return {.UniqueID = ship.UniqueID,
          .where = ship.is_Me ? RoomShips::PlaceOfMine() : PlaceOf(ship),
          .Ship_TargetSpeed = ship.Ship_TargetSpeed,
          .case_HP = ship.case_HP,
          .parus_HP = ship.parus_HP,
          .team_HP = ship.team_HP,
          .artefacts = ArtefactsOf(ship),
          .isBoarded = static_cast<bool>(ship.UnderAbordage)};
}

// ---- what is made of it

Ref<Ship> ShipPortrait::Launch(const ShipDescription& news, int side) {
  Vec3 place = AtSea(news.where);
  // A launch knows only the plane of the water: SpounY takes the z of the place, and its height is
  // dropped.
  ShipLaunch launch{.UniqueID = news.UniqueID,
                    .Flag = news.FlagIndex,
                    .Frac = side,
                    .SpounX = place.x,
                    .SpounY = place.z,
                    .Angle = news.where.heading,
                    .TargetSpped = 0.4f};
  // The sign chooses the way, as ClassOf has set it: below 0 the hull number counts, otherwise the
  // index into the list of classes. This index means the same ship in both games because V_Network
  // puts a mark of that list into the version.
  if (news.classIndex < 0) {
    B_Core::MySelf->InitShipAsPlayer(news.hullIndex, launch);
    return B_Core::LastSpounedShip;
  }
  return B_Core::MySelf->InitShipAsPlayer(ShipListLoader::SingletoneEnemy->ShipParams[news.classIndex],
                                          launch);
}

// Comes with each new description, and once more right after a captain's ship was boarded, so it
// must bear being repeated with the same values.
void ShipPortrait::Dress(Ship& ship, const ShipDescription& news, int side) {
  ship.PoisonTimer = news.PoisonTimer;
  ship.BlindTimer = news.BlindTimer;
  ship.FireOnShip = news.FireOnShip;
  ship.ESC_SURREND = news.ESC_SURREND;
  ship.Max_HP_case = news.Max_HP_case;
  ship.Max_HP_parus = news.Max_HP_parus;
  ship.Max_HP_team = news.Max_HP_team;
  ship.DefenceCase = news.DefenceCase;
  ship.DefenceParus = news.DefenceParus;
  ship.DefenceTeam = news.DefenceTeam;
  ship.SetFlag(news.FlagIndex, false);
  // Descriptions of a ship come about once a second; her side and its colours are set anew only
  // when the side differs from the one she has.
  if (side != ship.FracIndex) {
    ship.SetFlag(side, true);
    ship.SetAllayOrEnemyView();
  }
  // The rest is for captains' ships alone. One that was launched from a class does not take over
  // the told herb, colour and decor.
  if (news.classIndex >= 0) return;
  ship.SetHerb(news.HerbIndex);
  ship.SetCaseColor(news.CaseColor);
  ship.SetAllDecor(news.DecoInx_Nose, news.DecoInx_Bort, news.DecoInx_Aura, news.DecoInx_Watr,
                   news.DecoInx_Path);
}

// Runs several times a second for each captain in sight, so costly work belongs behind a
// comparison, as with the artefacts below.
void ShipPortrait::Move(Ship& ship, const ShipPose& news) {
  ship.ReceivePose(AtSea(news.where), news.where.heading);
  ship.Ship_TargetSpeed = news.Ship_TargetSpeed;
  ship.case_HP = news.case_HP;
  ship.parus_HP = news.parus_HP;
  ship.team_HP = news.team_HP;
  ship.isBoardedElsewhere = news.isBoarded;
  // Refits only on a difference. All slots are filled before ResetMyArtefacts is called, so that
  // it meets the complete new set and not a mixture.
  if (news.artefacts != ArtefactsOf(ship)) {
    for (int slot = 0; slot < ShipState::ArtefactSlots; ++slot)
      ship.FitArtefact(slot,
                       TowarListLoad::singletone->At(news.artefacts[slot], KOR_global::SlotType::Artefact));
    ship.ResetMyArtefacts();
  }
  // These two come last, when health and artefacts already have their new values.
  ship.RefreshDebuffs();
  ship.RefreshShipDamageView();
}
