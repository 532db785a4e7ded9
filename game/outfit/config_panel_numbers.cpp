// From slots, hold and skills to the numbers of the player's ship.

#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/goods_numbers.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_notify.h"

namespace {

using KOR_global::SlotType;

constexpr int PrecisionTotem = 0, DefenceTotem = 4;
constexpr int CrewHPOfNoCrew = 20;

bool IsAbleCrew(const Tovar& goods) {
  return goods._Type >= SlotType::Team_Canon && goods._Type <= SlotType::Team_Abordage;
}

template <class Visit>
void ForEachInHold(const SaveDataProfile& profile, Visit visit) {
  const List<Tovar>& catalogue = TowarListLoad::singletone->Tovars;
  for (int stack = 0, stacks = profile.StackCount(); stack < stacks; ++stack) {
    int count = profile.itemCount[stack];
    if (count > 0 && profile.itemWhere[stack] == SaveDataProfile::Hold && profile.itemProduct[stack] >= 0)
      visit(catalogue[profile.itemProduct[stack]], count);
  }
}

// Of the men, and of the officers who lead them.
int ExperienceOf(SlotType men, SlotType officers) {
  int experience = ConfigPanel::Profile().GetTowarCountAsTeamXP(men, SaveDataProfile::Hold);
  for (const Ref<EquipSlot_new>& slot : ConfigPanel::Singleton->AllSlots_New)
    if (const Tovar* goods = slot->CountedTovar(); goods && goods->_Type == officers)
      experience = CappedSum(experience, goods->_TeamXP);
  return experience;
}

void AddTimes(int& total, int each, int count) {
  total = CappedInt(total + static_cast<long long>(each) * count);
}

}  // namespace

void FittedShip::CalculateShipParametrs(bool DeepRefresh, bool RedGreenMechanic) {
  if (B_Core::MyShip && ConfigPanel::Singleton) ConfigPanel::Singleton->FitOut(DeepRefresh, RedGreenMechanic);
}

void ConfigPanel::FitOut(bool DeepRefresh, bool RedGreenMechanic) {
  if (isDismissingCrew) return;
  // What is on board comes first, so that the hit points never meet maxima that do not last.
  TakeEquippedShip();

  ShipState& ship = *MyShip();
  int formerFaction = FracIndex;
  ShowLooks(*B_Core::MyShip);
  PlaceArtefacts(ship);
  SumUpEquipment();
  const Tovar* hull = GetMyShipTovar();
  // While the catalogue lacks his ship, the captain keeps what he has.
  if (hull && hull->_Type == SlotType::SHIP)
    Profile().currentArtefactPower = std::min(Profile().currentArtefactPower, __ArtefMagicMax);
  SettleHP(ship, SumUpMaxima());
  RecalcMass();

  if (DeepRefresh || Now::Map() || Events::InTown) {
    RateCrew();
    ShowNumbers(ship, RedGreenMechanic);
    RefreshAllSlotsIcons();
    ship.ResetMyArtefacts();
  }
  if (hull) SetIconTovar(hull, ConfigShipBtn_icon, false);
  ShowRepairOrNot();
  if (FracIndex != formerFaction) ChangeRelationships();
}

void ConfigPanel::SumUpEquipment() const {
  for (const GoodsNumber& number : GoodsNumber::All())
    if (number.ofShip) *number.ofShip = 0;
  __TrumExtension = 1;
  __ScanPARAMS = "000000";
  AddCaptainsShare();

  for (const Ref<EquipSlot_new>& slot : AllSlots_New) {
    const Tovar* goods = slot->CountedTovar();
    if (!goods) continue;
    for (const GoodsNumber& number : GoodsNumber::All())
      if (number.ofShip) *number.ofShip += number.value(*goods);
    if (goods->_ScanPARAMS.size() > 2) __ScanPARAMS = goods->_ScanPARAMS;
  }
  ScanParamCnt = static_cast<int>(std::ranges::count(__ScanPARAMS, '1'));
  __AbordReload = std::max(__AbordReload, 1);
  __ReloadSpeed = std::max(__ReloadSpeed, 1);
}

void ConfigPanel::AddCaptainsShare() const {
  const SaveDataSkills& skills = SavesManager::Skills();
  __Speed += skills.sailsSpeed;
  __Maneur += skills.sailsManeurity;
  __Def_team += skills.abordageDefence;
  __AbordDamage_max += skills.abordageDamage;
  __distance_addon += skills.shootDistance;
  __ShootZone_Precis += 4 * skills.shootPrecision;
  __ArtefMagicMax += 7 * Profile().skills.artefactEnergy;

  if (Profile().totemBuffs[PrecisionTotem] > 0) __ShootZone_Precis += 15;
  if (Profile().totemBuffs[DefenceTotem] > 0)
    for (int* defence : {&__Def_case, &__Def_pars, &__Def_team}) *defence += 2;
}

ConfigPanel::Maxima ConfigPanel::SumUpMaxima() const {
  Maxima most{.crew = CrewHPOfNoCrew};
  auto add = [&most](const Tovar& goods, int count) {
    AddTimes(most.hull, goods._CaseHP, count);
    AddTimes(most.sails, goods._ParuHP, count);
    AddTimes(most.crew, goods._TeamHP, count);
  };
  for (const Ref<EquipSlot_new>& slot : AllSlots_New)
    if (const Tovar* goods = slot->CountedTovar(); goods && !IsAbleCrew(*goods)) add(*goods, 1);
  ForEachInHold(Profile(), [&add](const Tovar& goods, int count) {
    if (IsAbleCrew(goods)) add(goods, count);
  });
  return most;
}

void ConfigPanel::RateCrew() const {
  __TeamXP_case = ExperienceOf(SlotType::Team_Canon, SlotType::Officer_Canon);
  __TeamXP_pars = ExperienceOf(SlotType::Team_Parus, SlotType::Officer_Parus);
  Efective_Case = Outfit::CrewEfficiency(__TeamXP_case, __ReqEffect_case);
  Efective_Parus = Outfit::CrewEfficiency(__TeamXP_pars, __ReqEffect_pars);
}

void FittedShip::RecalcMass() {
  __Mass = 0;
  ForEachInHold(Profile(), [](const Tovar& goods, int count) { AddTimes(__Mass, goods._Mass, count); });
  float mass = static_cast<float>(__Mass) * 0.01f;
  bool wasOverloaded = GRUZOPODJOMmul == 0;
  // In a lesson her hold is light, whatever lies in it.
  GRUZOPODJOMmul = Whereabouts::InLesson() ? 1 : Outfit::CargoSpeedFactor(mass, __TrumExtension);
  if (GRUZOPODJOMmul == 0)
    WarnOfOverload();
  else if (wasOverloaded && V_Notify::singletone)
    V_Notify::TakeBack(V_Notify::singletone->Overload);
  Analytics::EventShipOverload(static_cast<float>(__TrumExtension), mass);
}
