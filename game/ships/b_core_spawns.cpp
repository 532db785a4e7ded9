// How a description becomes a ship. Each completes itself in its first run, in the next frame.

#include <climits>

#include "engine/base/text.h"
#include "engine/picture/ahead.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/crew_morale.h"
#include "game/ships/expected_ship.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/telegraph.h"

namespace {

// For ships that come without a colour of their own: those launched by hull number, and previews.
constexpr int DefaultPaint = 2;

// None when there is no such model: its number may have come from another player.
Ref<Ship> Build(int hullIndex, const Pose& place) {
  // LoadShip gives an empty asset for an unknown number. The refusal is logged here, so callers
  // only have to pass the empty result on.
  Asset<Template> model = B_Core::LoadShip(hullIndex);
  if (model) return World::Copy(*model, place)->Get<Ship>();
  Log::OutError("Ship refused: there is no hull model " + ToText(hullIndex));
  return {};
}

// What stands at a place has its id from there, and so the same one in all games of a room.
int DrawId() { return Chance::identities.Range(1, INT_MAX); }

// The second coordinate of a launch is the z of the world; the ship itself starts at height 0.
Pose OnWater(float x, float z, float angle) { return {{x, 0, z}, Quat::Yaw(angle)}; }

// That of all captains' ships.
const ShipParams& CaptainsClass() {
  // Without this class no captain's ship can be described, so its absence throws instead of giving
  // null. Ships keep a pointer to it, and ClassOf works on a copy.
  const ShipParams* params = ShipListLoader::Find("SYS_network");
  if (!params) ThrowNullReference();
  return *params;
}

// The template's zones are the player's lanes; all others aim in cones, and are still loading.
void ArmStranger(Ship& ship) {
  for (Broadside* side : {&ship.left, &ship.right}) {
    // The old zone goes at once, before its place is taken by the new one. A model without a zone
    // on this side is fine. B_Core::MySelf must be set by now, as the new zone is copied from its
    // template.
    if (side->Telegraph_) World::DestroyNow(Ref<Object>(side->Telegraph_->Owner()));
    side->Telegraph_ = B_Core::MySelf->NewAimZone();
    // Each side draws its own value, so the two broadsides, and ships launched together, are not
    // in step.
    side->AUTO_reload = Chance::captains.Range(1.0f, 15.0f);
  }
}

// The share of its strength at which a ship gives up.
float SurrenderShare(const ShipLaunch& launch) {
  constexpr int returned = 1, traders = 4;
  // Tested before any draw, and on the flag as launched, before InitShipAsPlayer may add 100 to
  // it. A quest's ship gets 0 even under the traders' flag.
  if (launch.Flag == returned || launch.isqwest) return 0;
  return launch.Flag == traders ? Chance::captains.Range(0.7f, 0.9f) : Chance::captains.Range(0.0f, 0.4f);
}

// The part that both InitShipAsPlayer overloads share. What differs between them, such as flags,
// colour, full HP and surrender, is left to the caller. The ship keeps a pointer to `params`,
// which must therefore outlive it.
Ref<Ship> Launch(int hullIndex, const ShipParams& params, const ShipLaunch& launch) {
  Pose place = OnWater(launch.SpounX, launch.SpounY, launch.Angle);
  // LastSpounedShip is written even when the model is refused. It is then empty, and does not
  // still name the ship before.
  Ref<Ship> ship = B_Core::LastSpounedShip = Build(hullIndex, place);
  if (!ship) return {};
  ship->ParamsLink = &params;
  ship->UniqueID = launch.UniqueID != 0 ? launch.UniqueID : DrawId();
  ship->is_Me = launch.isMy;
  ship->is_AI = launch.isAI;
  ship->IsQwest = launch.isqwest;
  ship->LootLink = launch.Loot_Index ? launch.Loot_Index : params.ShipLoot;
  // Present and previous place start out equal, as do the headings below, so there is no way
  // between them to be covered at the start.
  ship->MustBeHere = ship->PrevMustBeHere = place.position;
  ship->MustBeRotation = ship->PrevMustBeRotation = launch.Angle;
  // Whoever replaces it before its first run asks for its heading.
  ship->Ship_RotationCurr360 = WrapDegrees(launch.Angle);
  // She starts at her target speed and does not have to gather way first.
  ship->Ship_TargetSpeed = ship->Ship_CurrentSpeed = launch.TargetSpped;
  if (!launch.isMy) ArmStranger(*ship);
  return ship;
}

// The great merchants sail hulls of the line, whatever their class says.
int HullOf(const ShipParams& params) {
  constexpr int shipOfTheLine = 9;
  for (const char* id :
       {"DТорговец_4", "DТорговец_5", "Торговец_4", "Торговец_5", "Торговец_6", "Торговец_7"})
    if (params.ID == id) return shipOfTheLine;
  return params.hullIndex();
}

// ---- the player's ship

// Until its outfit has given the real maxima, it has room for any stored hull and sails.
void TakeStoredHP(Ship& ship) {
  constexpr int room = 100000;
  const SaveDataProfile& profile = *SavesManager::Profile();
  // The room has to be made before the stored points are put in. Hull and sails are stored for
  // each hull model, so hullIndex must already be right; the crew is not read from the profile and
  // starts at 1000.
  ship.SetFullHP(room, room, room);
  ship.case_HP = profile.shipCaseHP[ship.hullIndex()].Get();
  ship.parus_HP = profile.shipSailsHP[ship.hullIndex()].Get();
  ship.team_HP = 1000;
}

// ---- the ships of other players

void FitOut(Ship& ship, const PlayerShipConfig& config) {
  // The ship owns this class through ownParams, and ParamsLink only points into it. Both have to
  // change together, or the link would outlive what it points to.
  ship.ownParams = std::make_shared<const ShipParams>(B_Core::ClassOf(config));
  const ShipParams& params = *(ship.ParamsLink = ship.ownParams.get());
  ship.MultiplayerName = config.playerName;
  ship.SetFullHP(params.Base_MaxHP_Case, params.Base_MaxHP_Paru, params.Base_MaxHP_Team);

  // The flag that is shown and the faction are two settings: `false` sets the first, and `true`,
  // further down, the second. Another player's ship may show a flag that is not its faction's.
  ship.SetFlag(config.flagIndex, false);
  ship.SetHerb(config.herbIndex);
  ship.SetAllDecor(config.decorIndexNose, config.decorIndexBort, config.decorIndexAura,
                   config.decorIndexWater, config.decorIndexPatch);
  ship.SetCaseColor(config.caseColorIndex);

  ship.SetFlag(config.fracIndex, true);
  // These come straight from the configuration and lie on the ship itself, beside the base values
  // that ClassOf has put into her class.
  ship.ShootPrecission_z = config.shootPrecission;
  ship.DefenceCase = config.defenceCase;
  ship.DefenceTeam = config.defenceTeam;
  ship.DefenceParus = config.defenceParus;
  ship.ZalpCnt = config.zalpCnt;
  for (int slot = 0; slot < config.artefactSlots.Count(); ++slot)
    ship.FitArtefact(slot, ArtefactIn(config.artefactSlots[slot]));
  // Comes after the loop, when all slots are filled.
  ship.ResetMyArtefacts();
}

}  // namespace

// The computer sails it at half its strength.
ShipParams B_Core::ClassOf(const PlayerShipConfig& config) {
  // A copy, because the captains' class is shared by other ships. Whatever is not overwritten
  // below keeps the value it has there.
  ShipParams params = CaptainsClass().Copy();
  params.NameLang = config.playerName;
  // Only the three HP maxima are halved; speed, guns and defence stay whole. Whole-number division
  // makes 150 of 301 and 0 of 1, so the lower bound of 1 keeps a ship from starting with nothing.
  params.Base_MaxHP_Case = std::max(config.Max_HP_case / 2, 1);
  params.Base_MaxHP_Paru = std::max(config.Max_HP_parus / 2, 1);
  params.Base_MaxHP_Team = std::max(config.Max_HP_team / 2, 1);
  params.Base_Speed = config.Base_Speed;
  params.Base_Parus_Open = config.Base_Parus_Open;
  params.Base_Maneur = config.Base_Maneur;
  params.Base_Reload = config.Base_Reload;
  params.Base_Precission = config.Base_Precission;
  params.Base_Width = config.Base_Width;
  params.Base_Shoot_count = config.Base_Shoot_count;
  params.Base_Abord_min = config.Base_Abord_min;
  params.Base_Abord_max = config.Base_Abord_max;
  params.Base_Abord_rel = config.Base_Abord_rel;
  params.Base_Range = config.Base_Range;
  params.Base_DefCase = config.Base_DefCase;
  params.Base_DefTeam = config.Base_DefTeam;
  params.Base_DefParu = config.Base_DefParu;
  for (int slot = 0; slot < config.artefactSlots.Count(); ++slot)
    params.ArtefactOnBoard[slot] = ArtefactIn(config.artefactSlots[slot]);
  return params;
}

Asset<Template> B_Core::LoadShip(int index) {
  // Added as a long long, since the index may come from another player: at the largest int, a
  // plain + 1 would overflow. Index 0 gives Rank1.
  std::string name = "Rank" + ToText(index + 1LL);
  if (Log::needDebugLogged(Log::Lvl::std)) Log::OutDebug("Loading ship: " + name);
  return Assets::Load<Template>("Ships/" + name);
}

// Asks for the model ahead of the launch, by the same choice of hull that InitShipAsPlayer makes.
void ExpectShip(const ShipParams& params) { Ahead::Ask(B_Core::LoadShip(HullOf(params))); }

Ref<Telegraph> B_Core::NewAimZone() const { return World::Copy(*_Telegraph)->Get<Telegraph>(); }

// Sets LastSpounedShip through Launch, but leaves MyShip alone even when isMy is set. `Config` is
// linked and not copied, so it has to live as long as the ship does.
Ref<Ship> B_Core::InitShipAsPlayer(const ShipParams& Config, const ShipLaunch& launch) {
  Ref<Ship> ship = Launch(HullOf(Config), Config, launch);
  if (!ship) return {};
  ship->InitialFracIndex = launch.Frac;
  float surrender = SurrenderShare(launch);
  // One draw serves both thresholds, so hull and crew give up at the same share. A trader that
  // draws 0.8 with a hull of 200 gives up at 160.
  ship->AI_surrender_value = surrender * static_cast<float>(Config.Base_MaxHP_Case);
  ship->AI_surrender_value_team = surrender * static_cast<float>(Config.Base_MaxHP_Team);

  if (!launch.isMy) ship->SetHerb(Config.Herb);
  ship->SetCaseColor(Config.CaseColor);
  // Flag 3 becomes 103, and both the shown flag and the faction take it. Both marks are needed:
  // isQwestChangeTeam does nothing for a ship that belongs to no quest.
  int flag = launch.isQwestChangeTeam && launch.isqwest ? launch.Flag + 100 : launch.Flag;
  ship->SetFlag(flag, false);
  ship->SetFlag(flag, true);
  ship->SetAllDecor(Config.dcr_nose, Config.dcr_bort, Config.dcr_aura, Config.dcr_watr, Config.dcr_ptch);
  ship->SetFullHP(Config.Base_MaxHP_Case, Config.Base_MaxHP_Paru, Config.Base_MaxHP_Team);

  // The new ship's armour will be measured against the player's.
  FittedShip::CalculateShipParametrs(true, true);
  Log::Out(Log::Lvl::GamePlayEvent, "InitShipAsPlayer(shipparams) Ship spawned.");
  return ship;
}

void B_Core::InitShipAsPlayer(int CaseView, const ShipLaunch& launch) {
  Ref<Ship> ship = Launch(CaseView, CaptainsClass(), launch);
  if (!ship) return;
  ship->AI_surrender_value = SurrenderShare(launch);
  ship->AI_surrender_value_team = ship->AI_surrender_value * 0.5f;
  ship->SetCaseColor(DefaultPaint);
  ship->SetFlag(launch.Flag, false);
  // Here the faction is taken from Frac as given, while the overload for a ship with a class takes
  // it from the flag.
  ship->SetFlag(launch.Frac, true);

  if (launch.isMy) {
    // MyShip and the stored HP must be in place before the outfit is calculated: that call is
    // handed no ship, and it may put another in this one's place. For the same reason nothing
    // below it in this branch touches `ship`, and the method returns none.
    MyShip = ship;
    ship->Owner().SetName("MyShip");
    TakeStoredHP(*ship);
    // From here on `ship` may be gone, and another one the player's.
    FittedShip::CalculateShipParametrs(true, false);
    CrewMorale::MoraleChanged.Raise();
  } else {
    ship->SetHerb(0);
    ship->SetFullHP(100, 100, 100);
  }
  Log::Out(Log::Lvl::GamePlayEvent, "InitShipAsPlayer(caseview) Ship spawned.");
}

// Needs a player's ship, whose class the preview borrows. LastSpounedShip is left as it was, so a
// look at the wares does not pass for a launch.
Ref<Ship> B_Core::InitShipAsPreview(const Tovar& shipTovar, Vec3 position, Quat rotation) {
  Ref<Ship> ship = Build(shipTovar._UnvrsalSysIndex, {position, rotation});
  if (!ship) return {};
  ship->is_Preview = true;
  ship->CaseIndex = shipTovar._UnvrsalSysIndex;
  ship->ParamsLink = MyShip->ParamsLink;
  // A preview does not aim, so its zones are removed and no others take their place.
  for (const Broadside* side : {&ship->left, &ship->right})
    if (side->Telegraph_) World::Destroy(Ref<Object>(side->Telegraph_->Owner()));
  ship->SetHerb(0);
  ship->SetCaseColor(DefaultPaint);
  ship->SetFlag(0, false);
  ship->SetFlag(0, true);
  ship->SetShipView(Ship::ViewType::Default);
  Log::Out(Log::Lvl::GamePlayEvent, "InitShipAsPreview Ship spawned.");
  return ship;
}

Ref<Ship> B_Core::SpawnPlayerShipFromConfig(const PlayerShipConfig* shipConfig, std::shared_ptr<NewEvent> eve,
                                            float spawnX, float spawnY, bool isQuest, float angle) {
  if (!shipConfig) return {};
  // Checked before anything is built, as the numbers come from another player: a faulty
  // configuration leaves no half-made ship behind. A null one is turned away above without a line
  // in the log.
  if (const char* fault = FaultOf(*shipConfig)) {
    Log::OutError(std::string("Ship refused: its configuration has ") + fault);
    return {};
  }
  Ref<Ship> ship = Build(shipConfig->shipTovarIndex, OnWater(spawnX, spawnY, angle));
  if (!ship) return {};
  // Written only once the ship exists, so here a refusal leaves the previous one in place, unlike
  // in Launch.
  LastSpounedShip = ship;
  ship->is_AI = ship->is_PlayerAI = true;
  ship->IsQwest = isQuest;
  ship->InitedFromHere = std::move(eve);
  // No share is drawn as in SurrenderShare: both thresholds are 0, as for a quest's ship.
  ship->AI_surrender_value = ship->AI_surrender_value_team = 0;
  ship->UniqueID = DrawId();
  ship->Ship_CurrentSpeed = ship->Ship_TargetSpeed = 1;
  ArmStranger(*ship);
  // Only this gives her a class. Build does not set ParamsLink, so nothing that reads it may be
  // put before this line.
  FitOut(*ship, *shipConfig);
  Log::Out(Log::Lvl::GamePlayEvent, "SpawnPlayerShipFromConfig Ship spawned." + ship->MultiplayerName);
  return ship;
}
