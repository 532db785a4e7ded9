// The order to fire, the choice of ammunition, and what the panel of the guns shows of them.

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/layout.h"
#include "engine/scene/later.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/save/achievement.h"
#include "game/save/ammunition.h"
#include "game/save/saves_manager.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/gunnery.h"
#include "game/ships/prize.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/hud_panels.h"
#include "game/ui/v_notify.h"

namespace {

// Slots of the outfit.
constexpr int MainGunsSlot = 36, SpyglassSlot = 9;

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// None for an empty slot.
Asset<Sprite> IconOfSlot(int slot) {
  int stack = Profile().allSlotsEqIndx[slot];
  if (stack < 0 || stack >= Profile().StackCount() || Profile().itemProduct[stack] < 0) return {};
  return GoodsPictures::GetIconTovar(&TowarListLoad::singletone->Tovars[Profile().itemProduct[stack]]);
}

// What else takes the sails of his prize, and spares her hull; -1 when nothing aboard does, or he fights for
// none.
int StackForPrize() {
  const Ship* prize = HelmState::Opponent.Get();
  if (!prize || !Prize::IsWanted(*prize)) return -1;
  List<int> stacks = AmmunitionStacks(Profile());
  std::erase_if(stacks,
                [prize](int stack) { return !Prize::IsTakenWith(*AmmunitionIn(Profile(), stack), *prize); });
  auto best = std::ranges::max_element(stacks, {}, [](int stack) {
    const Tovar& shot = *AmmunitionIn(Profile(), stack);
    return shot._damage_parus - shot._damage_case;
  });
  return best == stacks.end() ? -1 : *best;
}

// What goes on with the fight when a kind is used up. Chain and grapeshot have a purpose: the captain loads
// them himself.
int StackThatSinks() {
  List<int> stacks = AmmunitionStacks(Profile());
  std::erase_if(stacks, [](int stack) { return !Aim::SinksShips(*AmmunitionIn(Profile(), stack)); });
  auto largest =
      std::ranges::max_element(stacks, {}, [](int stack) { return Profile().itemCount[stack].Get(); });
  return largest == stacks.end() ? -1 : *largest;
}

bool FireByCommand(Ship& ship, Broadside& side) {
  constexpr int quickHandsTotem = 1;
  constexpr float headStart = 2;
  if (!ship.FireSelectedAmunition(side, NewControlling::AimFactorOf(side))) return false;
  if (Profile().totemBuffs[quickHandsTotem] > 0) side.AUTO_reload += headStart;
  return true;
}

const Broadside& SideToward(const Ship& ship, const Ship& enemy) {
  return ship.Owner().ToLocal(enemy.Owner().Position()).x > 0 ? ship.left : ship.right;
}

// To the side on which she sees open water, as the mate would have her turned.
const char* HowToBear(const Ship& ship, const Ship& enemy) {
  constexpr float least = 45;
  const Vec3 way = ship.Owner().ToLocal(enemy.Owner().Position());
  const float bearing = std::atan2(-way.x, -way.z) * RadToDeg;
  const bool isLeft = Aim::BearsByLeftTurn(bearing);
  const float turn = std::max(std::abs(std::abs(bearing) - 90), least);
  if (Aim::IsInLine(bearing) || !IsWayClear(ship, isLeft ? -turn : turn, RoomToTurnAway(ship)))
    return "guns_not_abeam";
  return isLeft ? "guns_turn_left" : "guns_turn_right";
}

// Why they have no shot at this enemy. At the very end of their reach she is gone before he has turned.
const char* WhatKeepsGunsSilent(const Ship& ship, const Ship& enemy) {
  const Broadside& side = SideToward(ship, enemy);
  if (side.AUTO_reload <= Ship::PlayersReloadTime()) return "guns_loading";
  if (!enemy.canBeTargeted) return "guns_hidden";
  constexpr float veryEnd = 0.95f;
  float away = (enemy.Owner().Position() - ship.Owner().Position()).Length();
  return away > veryEnd * Aim::ReachOf(ship) ? "guns_too_far" : HowToBear(ship, enemy);
}

bool ShowsSideTo(const Ship& ship, const Ship& enemy) {
  constexpr float offBeam = 0.4f;
  const Vec3 way = ship.Owner().ToLocal(enemy.Owner().Position());
  return std::abs(way.z) < offBeam * std::abs(way.x);
}

// Whoever fires without a mark means the one whom he has chosen, or who is right beside him.
Ref<Ship> WhomHeMeans(const Ship& ship) {
  if (HelmState::Opponent && ShowsSideTo(ship, *HelmState::Opponent)) return HelmState::Opponent;
  Ref<Ship> meant;
  for (const Ref<Ship>& enemy : {HelmState::Opponent, HelmState::EnemyInAGR, ship.NearestEnemyShip}) {
    if (!enemy) continue;
    if ((enemy->Owner().Position() - ship.Owner().Position()).Length() < Aim::ReachOf(ship)) return enemy;
    if (!meant) meant = enemy;
  }
  return meant;
}

// In a fight a press that fires nothing would else look lost.
void ExplainSilence(const Ship& ship) {
  Ref<Ship> enemy = WhomHeMeans(ship);
  const char* reason = !NewControlling::HasAmunition() ? "guns_empty"
                       : enemy                         ? WhatKeepsGunsSilent(ship, *enemy)
                                                       : "guns_no_target";
  V_Notify::AddNotify({.view = NewControlling::singletone->CANON_SHOOT_BUTTON_ICON->GetSprite(),
                       .HideTime = 2.5f,
                       .ReplaceSame = true,
                       .text = reason,
                       .ColorRed = true});
}

float SecondsToLoad(const Broadside& side) {
  return (Ship::PlayersReloadTime() - side.AUTO_reload) / side.Pace();
}

// As long as their dial says half a second.
bool IsNearlyLoaded(const Broadside& side) {
  constexpr float half = 0.55f;
  const float seconds = SecondsToLoad(side);
  return seconds >= 0 && seconds < half;
}

// Without a range they keep theirs.
void LayOutLanes(std::optional<float> range) {
  if (!B_Core::MyShip) return;
  for (const Broadside* side : {&B_Core::MyShip->left, &B_Core::MyShip->right}) {
    if (!NewControlling::SelectedAmunition)
      side->ShowZone(false);
    else if (side->Telegraph_)
      side->Telegraph_->SetParams_Line(range.value_or(side->Telegraph_->Radius), NewControlling::WIDE);
  }
}

ReloadDial::Reading ReadingOf(const Broadside& side) {
  using enum ReloadDial::State;
  if (!NewControlling::SelectedAmunition) return {Empty};
  float period = Ship::PlayersReloadTime(), remaining = Clamp(period - side.AUTO_reload, 0, 100);
  if (remaining > 0)
    return {.state = Loading,
            .number = remaining / side.Pace(),
            .loaded = period > 0 ? 1 - remaining / period : 0,
            .isOrdered = NewControlling::singletone->AwaitsGuns() && IsNearlyLoaded(side)};
  if (!side.AimedAt()) return {Loaded};
  return {Aiming, static_cast<float>(Aim::HitChance(side)), 1, B_Core::MyShip->BlindTimer > 0};
}

}  // namespace

// ---- firing

void NewControlling::Manual_Shoot() {
  if (isDisabledShooting || !B_Core::MyShip) return;
  Ship& ship = *B_Core::MyShip;
  if (FireLoadedGuns(ship) || !Now::Combat()) return;
  constexpr double late = 0.5, comesBack = 1;
  // She has just slipped out of the lane, and he has seen the button shine.
  if (Time::Game() - aimedAt < late && SecondsToLoad(isLeftAimed ? ship.left : ship.right) < 0)
    return void(firesUntil = Time::Game() + comesBack);
  Ref<Ship> enemy = WhomHeMeans(ship);
  if (!enemy || !HasAmunition() || !IsNearlyLoaded(SideToward(ship, *enemy))) return ExplainSilence(ship);
  constexpr float findsHerMark = 0.1f;
  firesUntil = Time::Game() + SecondsToLoad(SideToward(ship, *enemy)) + findsHerMark;
}

void NewControlling::FireAsOrdered() {
  Ship& ship = *B_Core::MyShip;
  if (ship.left.AimedAt() || ship.right.AimedAt()) {
    isLeftAimed = static_cast<bool>(ship.left.AimedAt());
    aimedAt = Time::Game();
  }
  if (!AwaitsGuns()) return;
  if (Now::Boarding() || isDisabledShooting) return void(firesUntil = 0);
  if (Time::Game() < firesUntil) return void(FireLoadedGuns(ship));
  firesUntil = 0;
  if (Now::Combat()) ExplainSilence(ship);
}

bool NewControlling::FireLoadedGuns(Ship& ship) {
  Ref<Ship> toLeft = ship.left.AimedAt(), toRight = ship.right.AimedAt();
  bool leftFired = FireByCommand(ship, ship.left), rightFired = FireByCommand(ship, ship.right);
  if (leftFired && rightFired)
    Profile().achievements.UpdateAchievement(static_cast<int>(Achievement::Manuevers), 1);
  if (leftFired != rightFired) MeanWhomHeHits(leftFired ? toLeft : toRight);
  if (leftFired || rightFired) firesUntil = aimedAt = 0;
  return leftFired || rightFired;
}

void NewControlling::SetPrecission() {
  if (Ref<Ship> ship = B_Core::MyShip) ship->left.PrecissionTime = ship->right.PrecissionTime = 0;
  PrecissionShootTime = Gunnery::WithCrew(static_cast<float>(FittedShip::__ShootZone_PrecisTime) * 0.1f,
                                          FittedShip::Efective_Case);
  LayOutLanes({});
}

// ---- ammunition

// Of what has been fired away the picture stays, faint.
constexpr float UsedUp = 0.35f;

void NewControlling::SetAmunition(int Int_Slot_link, bool Auto) {
  int stack =
      !Auto && AmmunitionIn(Profile(), Int_Slot_link) ? Int_Slot_link : LargestAmmunitionStack(Profile());
  if (stack >= 0) {
    SelectedAmunition = AmmunitionIn(Profile(), stack);
    Profile().selectedAmunition_index = stack;
  }
  UpdatemainPanel();
  if (SelectedAmunition)
    LayOutLanes(AdvCnfg::DistanceEtalon *
                static_cast<float>(FittedShip::__distance_addon + SelectedAmunition->_distance));
  SetPrecission();
}

void NewControlling::SetAmunitionIfEmpty() {
  if (SelectedAmunition) return;
  int forPrize = StackForPrize();
  SetAmunition(forPrize >= 0 ? forPrize : StackThatSinks(), false);
}

void NewControlling::ChooseAmunition(int stack) {
  // Whoever looks for one kind among many shall not read of all of them.
  V_Notify::TakeBack(SelectedAmunIcon->GetSprite());
  SetAmunition(stack, false);
  if (!SelectedAmunition) return;
  V_Notify::AddNotify({.view = SelectedAmunIcon->GetSprite(),
                       .HideTime = 3,
                       .ReplaceSame = true,
                       .text = SelectedAmunition->_Desc});
}

// Whoever goes on beyond the next kind looks for one, and sees them all until he has found it.
void NewControlling::ChangeAmmunition(bool isBack) {
  constexpr float moment = 1.5f;
  ListKinds();
  const int stack = NextAmmunitionStack(Profile(), kindsListed, SelectedAmunition, isBack);
  // The list tells him that there is no other.
  if (stack < 0) return OpenList();
  ChooseAmunition(stack);
  if (Time::Real() - std::exchange(changedAt, Time::Real()) > moment) return;
  ShowList();
  Later::Cancel(AmunList_group);
  Later::After(moment, {AmunList_group, [list = AmunList_group] { list->SetActive(false); }});
}

void NewControlling::ListKinds() {
  List<const Tovar*> aboard;
  for (int stack : AmmunitionStacks(Profile())) aboard.push_back(AmmunitionIn(Profile(), stack));
  if (!Now::Combat()) std::erase_if(kindsListed, [&](const Tovar* kind) { return !aboard.Contains(kind); });
  for (const Tovar* kind : aboard)
    if (!kindsListed.Contains(kind)) kindsListed.push_back(kind);
}

// As many kinds above each other as there is room for.
static void FitColumns(const Object& list) {
  GridGroup& grid = *list.Get<GridGroup>();
  GridOptions options = grid.Options();
  options.rows = std::max(Truncate(UiRect::Of(*list.Parent())->Height() / options.cell.y), 1);
  grid.SetOptions(options);
}

void NewControlling::OpenList() {
  Later::Cancel(AmunList_group);
  AmunList_group->IsActive() ? AmunList_group->SetActive(false) : ShowList();
}

void NewControlling::ShowList() {
  int entries = std::min(
      {AmunList.Count(), AmunList_icon.Count(), AmunList_text.Count(), Potencial_Amun_Index.Count()});
  ListKinds();
  int filled = std::min(entries, kindsListed.Count());
  FitColumns(*AmunList_group);
  bool hasOther = false;
  for (int i = 0; i < filled; ++i) {
    const Tovar* ammunition = kindsListed[i];
    int stack = Profile().FindStack(ammunition->_SysIndex, SaveDataProfile::Hold);
    bool isAboard = stack >= 0;
    hasOther |= isAboard && ammunition != SelectedAmunition;
    Potencial_Amun_Index[i] = stack;
    AmunList[i]->Child("Plate/Loaded")->SetActive(ammunition == SelectedAmunition);
    AmunList_icon[i]->SetSprite(GoodsPictures::GetIconTovar(ammunition));
    AmunList_icon[i]->color.a = AmunList_name[i]->color.a = isAboard ? 1 : UsedUp;
    AmunList_text[i]->SetText(isAboard ? Profile().itemCount[stack].ToString() : "0");
    V_Localization::ChangeLocaHolder(*AmunList_name[i], ammunition->_ID);
  }
  for (int i = 0; i < AmunList.Count(); ++i) AmunList[i]->SetActive(i < filled);
  AmunList_group->SetActive(hasOther);
  if (!hasOther)
    V_Notify::AddNotify({.view = SelectedAmunIcon->GetSprite(),
                         .HideTime = 1.5f,
                         .ReplaceSame = true,
                         .text = "no_other_ammunition"});
}

void NewControlling::SelectAmunitionSlot(int slot) {
  if (slot >= 0 && slot < Potencial_Amun_Index.Count()) {
    if (!AmmunitionIn(Profile(), Potencial_Amun_Index[slot])) return;
    ChooseAmunition(Potencial_Amun_Index[slot]);
  }
  AmunList_group->SetActive(false);
}

// ---- the panel

void NewControlling::UpdatemainPanel() {
  ListKinds();
  Asset<Sprite> guns = IconOfSlot(MainGunsSlot);
  CANON_SHOOT_BUTTON_ICON->SetSprite(guns ? guns : DefaultCanon);
  ICON_ZOOM->SetSprite(IconOfSlot(SpyglassSlot));

  // The choice of a game that has just been loaded stands until the ship comes to sea.
  int& stack = Profile().selectedAmunition_index;
  if (!AmmunitionIn(Profile(), stack)) stack = -1;
  if (!HasAmunition()) SelectedAmunition = nullptr;

  SelectedAmunIcon->color.a = SelectedAmunition ? 1 : UsedUp;
  SelectedAmunName->Owner().SetActive(SelectedAmunition);
  SelectedAmunText->SetText(SelectedAmunition ? Profile().itemCount[stack].ToString() : "0");
  if (!SelectedAmunition) return;
  SelectedAmunIcon->SetSprite(GoodsPictures::GetIconTovar(SelectedAmunition));
  V_Localization::ChangeLocaHolder(*SelectedAmunName, SelectedAmunition->_ID);
}

void NewControlling::ShowReloadAndAim() {
  const Ship& ship = *B_Core::MyShip;
  const HudPanels& hud = *HudPanels::Instance;
  ReloadDial::Reading left = ReadingOf(ship.left), right = ReadingOf(ship.right);
  leftDial.Show(left, *hud.ReloadTimeL, *hud.ReloadTimeL_img);
  rightDial.Show(right, *hud.ReloadTimeR, *hud.ReloadTimeR_img);
  auto isTimeToFire = [](const ReloadDial::Reading& reading, const Broadside& side) {
    return reading.state == ReloadDial::State::Aiming && Aim::IsWorthVolley(side);
  };
  FireCue->SetActive(!isDisabledShooting &&
                     (isTimeToFire(left, ship.left) || isTimeToFire(right, ship.right)));
  // It glows when a volley is worth its shot, but looks switched off only when a press would fire nothing.
  bool wouldFire = left.state == ReloadDial::State::Aiming || right.state == ReloadDial::State::Aiming;
  FireFace->alpha = !isDisabledShooting && (wouldFire || AwaitsGuns()) ? 1 : 0.55f;
}
