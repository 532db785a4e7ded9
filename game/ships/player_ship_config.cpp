/*
 * Turns the player's fitted ship into a record that can be sent or saved as text, and judges
 * records that come back. FillFromCurrentShip takes the numbers from ShipState, FittedShip and
 * ShipParams, has CreateFromTovarIndex lay out empty slots for the hull, and then fills these from
 * the profile. The Fields methods name the stored members and their limits. FaultOf holds a record
 * against those limits and against the catalogue, and tells the first fault it meets.
 */
#include "game/ships/player_ship_config.h"

#include <cmath>

#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/log.h"
#include "game/loc/v_localization.h"
#include "game/save/captain_name.h"
#include "game/save/save_data_profile.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"

namespace {

using enum KOR_global::SlotType;

// Where the profile keeps the first of each three slots.
constexpr Array<int, 3> CanonPlaces{{36, 60, 39}};
// A main place is followed by its two small ones, so places go in steps of 3. Sails can use 0 to 8
// before the zoom at 9, the case 12 to 20 before the gun at 21, and artefacts 24 to 35 before the
// first Canon at 36. One slot more of such a kind would share places with its neighbour.
constexpr int ArtefactPlaces = 24, CasePlaces = 12, ZoomPlace = 9, GunPlace = 21;

// Lays out slots of one kind, with a place in the profile worked out from each index. The goods
// stay at their defaults until Fill looks them up.
template <class PlaceOf>
List<PlayerShipSlot> NewSlots(KOR_global::SlotType type, int count, PlaceOf place) {
  List<PlayerShipSlot> slots;
  for (int i = 0; i < count; ++i) slots.push_back({.slotType = type, .profileSlotIndex = place(i)});
  return slots;
}

// What is in such a place; none when nothing is.
const Tovar* EquippedAt(const SaveDataProfile& profile, int place) {
  // Goes in two steps: the place names a stack of the profile, and the stack names a position in
  // the catalogue. An index outside the stacks counts as an empty place. The pointer leads into
  // the catalogue and is not the caller's to delete.
  int stack = profile.allSlotsEqIndx[place];
  if (stack < 0 || stack >= profile.StackCount()) return nullptr;
  return &TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
}

// Reads the main place and the two after it. An empty small place becomes 0 here, not the -1 that
// a new slot starts with, so both values can turn up in a record.
void Fill(PlayerShipSlot& slot, const SaveDataProfile& profile) {
  auto numberAt = [&](int place) {
    const Tovar* goods = EquippedAt(profile, place);
    return goods ? goods->_UnvrsalSysIndex : 0;
  };
  slot._UnvrsalSysIndex = numberAt(slot.profileSlotIndex);
  slot.subSlot1SysIndex = numberAt(slot.profileSlotIndex + 1);
  slot.subSlot2SysIndex = numberAt(slot.profileSlotIndex + 2);
  const Tovar* goods = EquippedAt(profile, slot.profileSlotIndex);
  // The position tells apart goods that share a number; ArtefactIn uses it to find the very same
  // piece again.
  slot.goodsPosition = goods ? goods->_SysIndex : -1;
}

// What she does in a fight follows from her outfit; the rest is the same for all captains.
void TakeNumbers(PlayerShipConfig& config, const ShipState& ship) {
  // Needs ParamsLink to be set. The FittedShip values are shared statics, so they have to be those
  // of this same ship when this runs.
  const ShipParams& params = *ship.ParamsLink;
  config.Max_HP_case = ship.Max_HP_case;
  config.Max_HP_parus = ship.Max_HP_parus;
  config.Max_HP_team = ship.Max_HP_team;
  config.shootPrecission = ship.ShootPrecission_z;
  config.defenceCase = FittedShip::__Def_case;
  config.defenceParus = FittedShip::__Def_pars;
  config.defenceTeam = FittedShip::__Def_team;
  config.Base_Speed = FittedShip::__Speed;
  config.Base_Parus_Open = FittedShip::__ParusOpening;
  config.Base_Maneur = FittedShip::__Maneur;
  config.Base_Reload = FittedShip::__ReloadSpeed;
  config.Base_Precission = FittedShip::__ShootZone_Precis;
  config.Base_Width = params.Base_Width;
  config.Base_Shoot_count = config.zalpCnt = FittedShip::__CanonsShootCount;
  config.Base_Range = FittedShip::__distance_addon;
  config.Base_Abord_min = params.Base_Abord_min;
  config.Base_Abord_max = params.Base_Abord_max;
  config.Base_Abord_rel = params.Base_Abord_rel;
  config.Base_DefCase = params.Base_DefCase;
  config.Base_DefTeam = params.Base_DefTeam;
  config.Base_DefParu = params.Base_DefParu;
}

}  // namespace

void PlayerShipConfig::FillFromCurrentShip(bool ally) {
  Ref<ShipState> ship = ::MyShip();
  // Without a ship the record stays as it was, and the caller learns of it only from the log.
  if (!ship) return Log::OutError("PlayerShipConfig::FillFromCurrentShip  B_Core.MyShip is null!");
  const SaveDataProfile& profile = FittedShip::Profile();
  // Cleaned first and tested afterwards, because a name may have nothing left after cleaning. An
  // empty or default name gives way to a localized one.
  playerName = CaptainName::Clean(profile.playerName);
  if (playerName.empty() || playerName == SaveDataProfile::Nameless)
    playerName = V_Localization::GetTextLang(ally ? "captain_kind" : "captain_grim");
  playerID = OwnID;
  TakeNumbers(*this, *ship);

  // Has to come before the filling: it makes the slots with their places in the profile, and gives
  // zoomSlot and gunSlot the values that are dereferenced below.
  CreateFromTovarIndex(ship->hullIndex(), ship->ArtefactsLimit);
  for (List<PlayerShipSlot>* slots : {&parusSlots, &caseSlots, &canonSlots, &artefactSlots})
    for (PlayerShipSlot& slot : *slots) Fill(slot, profile);
  Fill(*zoomSlot, profile);
  Fill(*gunSlot, profile);

  flagIndex = FittedShip::FlagIndex;
  // A foe of faction 7 becomes 107. Without the maximum, a faction of -1 would become 99 and no
  // longer reach the hostile range that starts at 100.
  fracIndex = ally ? FittedShip::FracIndex : std::max(FittedShip::FracIndex, 0) + HostileFaction;
  herbIndex = FittedShip::HerbIndex;
  caseColorIndex = FittedShip::CaseColorIndex;
  decorIndexNose = FittedShip::Decor_Index_Nose;
  decorIndexBort = FittedShip::Decor_Index_Bort;
  decorIndexAura = FittedShip::Decor_Index_Aura;
  decorIndexWater = FittedShip::Decor_Index_Watr;
  decorIndexPatch = FittedShip::Decor_Index_Patch;
}

void PlayerShipConfig::CreateFromTovarIndex(int model, int artefactLimit) {
  const Tovar* hull = TowarListLoad::singletone->Find(SHIP, model);
  // An unknown model becomes hull 1, without sail, case, Canon or artefact slots; the zoom and the
  // gun are there all the same.
  shipTovarIndex = hull ? model : 1;
  if (!hull) artefactLimit = 0;
  // Only a negative limit loads the ship to count her places. The limit of an unknown model has
  // been set to 0 above, so such a model is never loaded here.
  if (artefactLimit < 0) artefactLimit = StateOf(B_Core::LoadShip(model)->Root())->ArtefactSlotCount();
  parusSlots = NewSlots(Parus, hull ? hull->_SlotParus : 0, [](int i) { return 3 * i; });
  caseSlots = NewSlots(Case, hull ? hull->_SlotCase : 0, [](int i) { return CasePlaces + 3 * i; });
  // The table has three entries, so no hull may have more Canon slots than that.
  canonSlots = NewSlots(Canon, hull ? hull->_SlotCanon : 0, [](int i) { return CanonPlaces[i]; });
  artefactSlots = NewSlots(Artefact, artefactLimit, [](int i) { return ArtefactPlaces + 3 * i; });
  zoomSlot = {.slotType = Zoom, .profileSlotIndex = ZoomPlace};
  gunSlot = {.slotType = Guns, .profileSlotIndex = GunPlace};
}

// Either side wears down the other's hull with her own volleys.
float PlayerShipConfig::StrengthNextTo(const PlayerShipConfig& other) const {
  auto power = [](const PlayerShipConfig& ship) {
    // At least one shot is counted, so that a ship without any does not bring the power to 0 and
    // the other side to a division by it.
    return static_cast<float>(ship.Max_HP_case) * static_cast<float>(std::max(ship.Base_Shoot_count, 1));
  };
  // The root brings the product back to the scale of one factor: twice the hull and twice the
  // shots give 2, twice the hull alone about 1.41. So a ship whose hull points and shots are both
  // scaled by 0.75 comes out near 0.75.
  return std::sqrt(power(*this) / power(other));
}

// ---- her text

PlayerShipConfig PlayerShipConfig::CreateFromJson(std::string_view jsonString) {
  PlayerShipConfig config;
  FromJson(config, Json::Parse(jsonString));
  return config;
}

std::string PlayerShipConfig::SaveToJsonString() const { return ToJson(*this); }

void PlayerShipConfig::SaveToJsonFile(const std::string& fileName) const {
  try {
    // An empty name means OwnFile, the same path from which OtherCaptains reads the former ship.
    // Only an IoError is caught here; other errors go on to the caller.
    Files::Replace(Application::DataFolder() + (fileName.empty() ? OwnFile : fileName), SaveToJsonString());
  } catch (const IoError& error) {
    Log::OutError(error.what());
  }
}

void PlayerShipSlot::Fields(FieldList& f) {
  f.Game("slotType", &PlayerShipSlot::slotType);
  f.Game("profileSlotIndex", &PlayerShipSlot::profileSlotIndex);
  f.Game("_UnvrsalSysIndex", &PlayerShipSlot::_UnvrsalSysIndex);
  f.Game("subSlot1SysIndex", &PlayerShipSlot::subSlot1SysIndex);
  f.Game("subSlot2SysIndex", &PlayerShipSlot::subSlot2SysIndex);
  f.Game("goodsPosition", &PlayerShipSlot::goodsPosition);
}

// The limits are what the greatest ships reach with the best of everything, and some more.
void PlayerShipConfig::Fields(FieldList& f) {
  using R = PlayerShipConfig;
  f.Game("playerID", &R::playerID);
  f.Game("playerName", &R::playerName);
  f.Game("shipTovarIndex", &R::shipTovarIndex);
  f.Game("parusSlots", &R::parusSlots);
  f.Game("caseSlots", &R::caseSlots);
  f.Game("canonSlots", &R::canonSlots);
  f.Game("artefactSlots", &R::artefactSlots);
  f.Game("zoomSlot", &R::zoomSlot);
  f.Game("gunSlot", &R::gunSlot);
  f.Game("flagIndex", &R::flagIndex);
  // Room for -1, which is no faction, and for numbers raised by HostileFaction.
  f.Game("fracIndex", &R::fracIndex).Within(-1, 299);
  f.Game("herbIndex", &R::herbIndex);
  f.Game("caseColorIndex", &R::caseColorIndex);
  f.Game("decorIndexNose", &R::decorIndexNose);
  f.Game("decorIndexBort", &R::decorIndexBort);
  f.Game("decorIndexAura", &R::decorIndexAura);
  f.Game("decorIndexWater", &R::decorIndexWater);
  f.Game("decorIndexPatch", &R::decorIndexPatch);
  f.Game("defenceCase", &R::defenceCase).Within(-30, 30);
  f.Game("defenceTeam", &R::defenceTeam).Within(-30, 30);
  f.Game("defenceParus", &R::defenceParus).Within(-30, 30);
  f.Game("zalpCnt", &R::zalpCnt).Within(0, 80);
  f.Game("shootPrecission", &R::shootPrecission).Within(0, 200);
  f.Game("Base_Speed", &R::Base_Speed).Within(0, 50);
  f.Game("Base_Parus_Open", &R::Base_Parus_Open).Within(0, 130);
  f.Game("Base_Maneur", &R::Base_Maneur).Within(0, 80);
  // The lower limit is above the default of 0, so a record needs a real value here.
  f.Game("Base_Reload", &R::Base_Reload).Within(3, 60);
  f.Game("Base_Precission", &R::Base_Precission).Within(0, 200);
  f.Game("Base_Width", &R::Base_Width).Within(0, 120);
  f.Game("Base_Shoot_count", &R::Base_Shoot_count).Within(0, 80);
  f.Game("Base_Abord_min", &R::Base_Abord_min).Within(0, 100);
  f.Game("Base_Abord_max", &R::Base_Abord_max).Within(0, 100);
  f.Game("Base_Abord_rel", &R::Base_Abord_rel).Within(0, 100);
  f.Game("Base_Range", &R::Base_Range).Within(0, 30);
  f.Game("Base_DefCase", &R::Base_DefCase).Within(-30, 30);
  f.Game("Base_DefTeam", &R::Base_DefTeam).Within(-30, 30);
  f.Game("Base_DefParu", &R::Base_DefParu).Within(-30, 30);
  // At least 1, as StrengthNextTo divides by a power that has the hull points as a factor.
  f.Game("Max_HP_case", &R::Max_HP_case).Within(1, 30'000);
  f.Game("Max_HP_parus", &R::Max_HP_parus).Within(1, 20'000);
  f.Game("Max_HP_team", &R::Max_HP_team).Within(1, 20'000);
}

// ---- what no player can have

namespace {

bool IsWithinReach(const PlayerShipConfig& config) {
  // Mends a copy by the limits in Fields and compares: any difference means that some number lay
  // outside. A limit added there is thus checked here too, without a second list to keep.
  PlayerShipConfig mended = config;
  MendRecord(RecordFields<PlayerShipConfig>(), &mended);
  return ValueTypeOf<PlayerShipConfig>().IsEqual(&config, &mended);
}

}  // namespace

// Checks in turn and stops at the first fault. The texts are literals, so nobody has to free them;
// a null pointer means that no fault was found.
const char* FaultOf(const PlayerShipConfig& config) {
  auto exists = [](KOR_global::SlotType kind, int number) {
    return TowarListLoad::singletone->Find(kind, number);
  };
  if (!CaptainName::IsClean(config.playerName)) return "an impossible name";
  if (!exists(SHIP, config.shipTovarIndex)) return "an unknown hull";
  if (!IsWithinReach(config)) return "numbers beyond those of any ship";
  // The remainder takes the hostile mark off again: 107 is looked up as faction 7. Negative
  // numbers mean no faction and are passed over.
  if (config.fracIndex >= 0 && !exists(Fraction, config.fracIndex % HostileFaction))
    return "an unknown faction";
  if (config.artefactSlots.Count() > ShipState::ArtefactSlots) return "too many artefacts";
  // Empty slots are fine. A number counts as known when ArtefactIn finds goods for it, by position
  // or by number.
  for (const PlayerShipSlot& slot : config.artefactSlots)
    if (slot._UnvrsalSysIndex != 0 && !ArtefactIn(slot)) return "an unknown artefact";
  std::pair<KOR_global::SlotType, int> looks[] = {
      {Case_color, config.caseColorIndex},   {decor_nose, config.decorIndexNose},
      {decor_bort, config.decorIndexBort},   {decor_aura, config.decorIndexAura},
      {decor_water, config.decorIndexWater}, {decor_patch, config.decorIndexPatch}};
  // A negative number stands for no ornament, so only the others have to be in the catalogue.
  for (auto [kind, number] : looks)
    if (number >= 0 && !exists(kind, number)) return "unknown paint or ornaments";
  return nullptr;
}

const Tovar* ArtefactIn(const PlayerShipSlot& slot) {
  if (slot._UnvrsalSysIndex == 0) return nullptr;
  const Tovar* named = TowarListLoad::singletone->At(slot.goodsPosition, Artefact);
  // A position counts only if the goods there bear the slot's own number. So a text whose position
  // does not fit the catalogue still finds its artefact by number, and the result is null only
  // when that search fails too.
  bool isOfThisNumber = named && named->_UnvrsalSysIndex == slot._UnvrsalSysIndex;
  return isOfThisNumber ? named : TowarListLoad::singletone->Find(Artefact, slot._UnvrsalSysIndex);
}
