#include "tools/drive/landsman.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/cage_opening.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_arena.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/fire_support.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/islands/terrian_initer_det.h"
#include "game/onfoot/land_shoot.h"
#include "game/onfoot/skeleton.h"
#include "game/save/saves_manager.h"
#include "game/ui/in_front.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"

namespace {

Vec3 Here() { return Hero::figure->Position(); }
float WayTo(const Skeleton& unit) { return (unit.Owner().Position() - Here()).Length(); }

// Whoever hunts him, or stands where he would wake him anyway; nobody with whom he still talks.
Ref<Skeleton> NearestFoe() {
  constexpr float near = 0.25f;
  Ref<Skeleton> nearest;
  const Ref<AbstractExploreLogic>& landing = Explore::Singletone->exploreLogic;
  if (landing && landing->IsTruce()) return nearest;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || unit->Allay || !unit->IsAlive() || WayTo(*unit) > near) continue;
    if (!nearest || WayTo(*unit) < WayTo(*nearest)) nearest = unit;
  }
  return nearest;
}

bool IsBlowComing() {
  constexpr float noticed = 1.25f;
  return std::ranges::any_of(Explore::AllEnemOrAllay, [](const Ref<Skeleton>& unit) {
    return unit && !unit->Allay && unit->IsAlive() && unit->NearestTargArg == Hero::figure &&
           unit->Attack > noticed && WayTo(*unit) < (unit->IsCrabe ? 0.15f : 0.09f);
  });
}

Ref<HealHero> NearestFire() {
  Ref<HealHero> nearest;
  auto wayTo = [](const HealHero& fire) { return (fire.Owner().Position() - Here()).Length(); };
  for (HealHero& fire : World::All<HealHero>())
    if (fire.IsEnabled() && (!nearest || wayTo(fire) < wayTo(*nearest))) nearest = fire;
  return nearest;
}

bool IsAtPyre() {
  constexpr float near = 0.2f;
  Ref<Object> pyre = Explore::Singletone->exploreLogic->Goal();
  return pyre && (pyre->Position() - Here()).Length() < near;
}

std::optional<Vec3> StopBefore(const Object& thing, float away) {
  if ((thing.Position() - Here()).Length() < away) return {};
  return thing.Position();
}

// He sees where they are about to strike.
std::optional<Vec3> FromShells() {
  constexpr float near = 0.09f, away = 0.15f;
  for (const LandShoot& shell : World::All<LandShoot>()) {
    Vec3 way = Here() - shell.Owner().Position();
    if (way.Length() < near) return Here() + (way + Vec3{0.001f, 0, 0}).Normalized() * away;
  }
  return {};
}

// Shells make no difference between friend and foe.
bool WouldHitFriends() {
  constexpr float near = 0.3f;
  return std::ranges::any_of(Explore::AllEnemOrAllay, [](const Ref<Skeleton>& unit) {
    return unit && unit->Allay && unit->IsAlive() && WayTo(*unit) < near;
  });
}

// Against walls, a crab, or more than he can deal with.
bool NeedsGuns() {
  constexpr float near = 0.4f;
  if (!FireSupport::IsOffered() || FireSupport::Reload() < 1) return false;
  if (Explore::Level_Type == ExploreLevelName::TheSecretFort) return true;
  if (Explore::Level_Type == ExploreLevelName::TheFieryPaths) return IsAtPyre();
  if (WouldHitFriends()) return false;
  int foes = 0;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && !unit->Allay && unit->IsAlive() && WayTo(*unit) < near) foes += unit->IsCrabe ? 3 : 1;
  return foes > 2;
}

bool IsAtBrambles() {
  constexpr float reach = 0.07f;
  for (const FoliageDestr& bush : World::All<FoliageDestr>())
    if ((bush.Owner().Position() - Here()).Length() < reach) return true;
  return false;
}

// Whoever still fights there, and then the chests.
std::optional<Vec3> NextOnDeck() {
  Ref<Skeleton> nearest;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && !unit->Allay && unit->IsAlive() && (!nearest || WayTo(*unit) < WayTo(*nearest)))
      nearest = unit;
  if (nearest) return nearest->Owner().Position();
  Ref<Object> goal = Explore::Singletone->NextGoal();
  return goal ? std::optional(goal->Position()) : std::nullopt;
}

}  // namespace

bool Landsman::Play() {
  if (!Explore::ExploreMode) return false;
  if (AnswersWindow() || !CaptainOnFoot::Singletone) return true;
  if (CaptainOnFoot::PlayerDied()) return false;
  // At sea the same keys set her sails.
  if (!V_blackScreen::IsClear()) {
    LetGo();
    return true;
  }
  Put(Command::Block, Blocks());
  Put(Command::Strike, false);
  bool wantsGuns = NeedsGuns(), isTurning = wantsGuns && !PointsAtTarget();
  // Among several foes another one is the nearest each moment: then he fights without his guns.
  constexpr int patience = 180;  // frames
  turnsFor = isTurning ? turnsFor + 1 : 0;
  if (turnsFor > patience) wantsGuns = isTurning = false;
  Put(Command::CallGuns, wantsGuns && !isTurning && !held[Command::CallGuns]);
  if (isTurning) Put(Command::StepAhead, false);
  if (isTurning || held[Command::Block]) return true;
  if (std::optional<Vec3> refuge = FromShells())
    GoTo(*refuge);
  else if (std::optional<Vec3> retreat = FromCrowd())
    GoTo(*retreat);
  else if (Ref<Skeleton> foe = NearestFoe())
    Fight(*foe);
  else if (std::optional<Vec3> place = NextPlace())
    GoTo(*place);
  else {
    Put(Command::StepAhead, false);
    return wish != Wish::Place || isResting;
  }
  return true;
}

// He empties the chests that he finds there. Whoever needs rest has a fire at most places.
std::optional<Vec3> Landsman::NextOnIsland() const {
  constexpr float here = 1.2f, there = 0.3f;
  const IslLocation& wanted = *TerrianIniterDet::current->AllIslLocationComplex[place - 1];
  Vec3 middle = wanted.Owner().Position();
  for (const ChestOpening& chest : World::All<ChestOpening>())
    if (chest.IsFull() && (chest.Owner().Position() - middle).Length() < here)
      return chest.OpenArea->Position();
  if (!wanted.ProcIt) return StopBefore(wanted.Owner(), there);
  // What a task wants: nobody on guard, and nobody in a cage.
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && unit->IsAlive() && (unit->Owner().Position() - middle).Length() < here)
      return unit->Owner().Position();
  for (const CageOpening& cage : World::All<CageOpening>())
    if (!cage.IsOpened() && (cage.Owner().Position() - middle).Length() < here)
      return cage.OpenArea->Position();
  return middle;
}

// They fire where he points. So he turns to the pyre, or to whoever comes, before he calls them.
bool Landsman::PointsAtTarget() {
  constexpr float enough = 20;
  Ref<Skeleton> foe = NearestFoe();
  bool isForPyre = Explore::Level_Type == ExploreLevelName::TheFieryPaths;
  if (!foe && !isForPyre) return true;
  Vec3 way = (isForPyre ? *Explore::Singletone->exploreLogic->Goal() : foe->Owner()).Position() - Here();
  float yaw = std::atan2(way.x, way.z) * RadToDeg;
  LookTowards(yaw);
  return std::abs(SignedDegrees(yaw - CaptainOnFoot::Singletone->SmoothRot)) < enough;
}

// To the fire when he is hurt, and not away from it before he is hale again.
std::optional<Vec3> Landsman::NextPlace() {
  constexpr float hurt = 75, hale = 95;
  if (Ref<HealHero> fire = NearestFire(); fire && wish != Wish::Home) {
    isResting = Hero::health < (isResting ? hale : hurt);
    if (isResting) return StopBefore(fire->Owner(), 0.07f);
  }
  if (Explore::AbordageMode) return NextOnDeck();
  if (wish == Wish::Place) return NextOnIsland();
  const AbstractExploreLogic& landing = *Explore::Singletone->exploreLogic;
  Ref<Object> goal = wish == Wish::Home ? landing.escaper : landing.Goal();
  if (!goal) return {};
  // He goes to no crab before his guns are loaded.
  Ref<Skeleton> unit = goal->Get<Skeleton>();
  if (unit && unit->IsCrabe && FireSupport::Reload() < 1) return {};
  // Fort and pyres are for his guns.
  bool isForGuns = !ExploreLandingTotems::Winner && wish == Wish::Task &&
                   (Explore::Level_Type == ExploreLevelName::TheSecretFort ||
                    Explore::Level_Type == ExploreLevelName::TheFieryPaths);
  return StopBefore(*goal, isForGuns ? 0.18f : 0);
}

// Before too many he falls back. Some of them only walk, so those who come first are few.
std::optional<Vec3> Landsman::FromCrowd() {
  constexpr float near = 0.16f;
  constexpr int tooMany = 3;
  constexpr Vec3 refuges[] = {{0.1f, 0, 0.7f},  {-0.7f, 0, 0.9f}, {0.6f, 0, 1.1f}, {0.4f, 0, 1.7f},
                              {-0.4f, 0, 1.6f}, {0.6f, 0, 2.6f},  {-0.9f, 0, 2.5f}};
  if (TerrianIniter::currentIsland || Explore::AbordageMode) return {};
  std::vector<Vec3> foes;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && !unit->Allay && unit->IsAlive() && unit->NearestTargArg == Hero::figure)
      foes.push_back(unit->Owner().Position());
  auto crowd = std::ranges::count_if(foes, [](const Vec3& foe) { return (foe - Here()).Length() < near; });
  if (crowd < (refuge ? 1 : tooMany)) refuge.reset();
  if (crowd < tooMany && !refuge) return {};
  if (refuge && (*refuge - Here()).Length() > near) return refuge;
  float best = -INFINITY;
  for (const Vec3& place : refuges) {
    float away = INFINITY;
    for (const Vec3& foe : foes) away = std::min(away, (foe - place).Length());
    away -= (place - Here()).Length() / 2;
    if (away <= best) continue;
    best = away;
    refuge = place;
  }
  return refuge;
}

void Landsman::LetGo() {
  for (auto& [command, down] : held) Put(command, false);
  if (std::exchange(isConfirming, false)) hands->Confirm(false);
}

static bool AsksToFightOn() {
  const Ref<AbstractExploreLogic>& landing = Explore::Singletone->exploreLogic;
  return landing && landing->Get<ExploreLandingArena>() && V_Message::singletone->IsOpened();
}

bool Landsman::AnswersWindow() {
  if (AsksToFightOn() && ExploreLandingArena::waveNumber < waves) {
    V_Message::singletone->Btns[1]->Click();
    return true;
  }
  // In his boat, with nothing done.
  if (wish == Wish::Home && V_Message::singletone->IsOpened()) {
    V_Message::singletone->Btns[0]->Click();
    return true;
  }
  // He only passes the market.
  if (Now::Town() && Now::Back() && !Now::Result()) {
    OpenScreens::Call_BACK();
    return true;
  }
  if (!isConfirming && !InFront::Holds(InFront::Orders)) return false;
  bool isAsked = static_cast<bool>(V_input::singletone->Gamepad_Cursor->Under());
  if (isConfirming || !isAsked)
    LetGo();
  else
    hands->Confirm(isConfirming = true);
  return true;
}

// Whoever comes has to pass where his ship's shells are about to fall.
void Landsman::Fight(const Skeleton& foe) {
  constexpr float near = 0.1f;
  if (WayTo(foe) > near && World::First<LandShoot>()) return Put(Command::StepAhead, false);
  if (!foe.IsInReachOf(*Hero::figure)) return GoTo(foe.Owner().Position());
  Put(Command::StepAhead, false);
  Put(Command::Strike, CaptainOnFoot::Singletone->AreHandsFree());
}

void Landsman::GoTo(const Vec3& place) {
  constexpr float ahead = 40;
  constexpr float far = 0.6f;
  bool isFar = TerrianIniter::currentIsland && (place - Here()).Length() > far;
  Vec3 next = Explore::StepTowards(Here(), isFar ? paths.Ahead(Here(), place, far) : place);
  Vec3 way = next - Here();
  float yaw = std::atan2(way.x, way.z) * RadToDeg;
  LookTowards(yaw);
  Put(Command::Strike, IsAtBrambles() && CaptainOnFoot::Singletone->AreHandsFree());
  Put(Command::StepAhead, std::abs(SignedDegrees(yaw - CaptainOnFoot::Singletone->Rot)) < ahead);
}

// With the mouse, and no faster than a hand does it.
void Landsman::LookTowards(float yaw) {
  constexpr float most = 6;  // degrees in a frame
  const V_camera& rig = *V_camera::CurCamera;
  float off = Clamp(SignedDegrees(yaw - rig.Rot_Z), -most, most);
  float perPixel = V_input::DivMultiplayer * rig.Rot_Speed *
                   (SavesManager::Instance->Settings().mainCameraSensitivity + 0.7f);
  InputFeed::MouseMoved(Input::MousePosition(), {off / perPixel, 0});
}

// He makes up his mind once for each blow, as soon as he has had the time to notice it.
bool Landsman::Blocks() {
  bool isComing = IsBlowComing();
  if (isComing && !wasComing) willBlock = Chance::show.Range(0.0f, 1.0f) < 0.5f;
  wasComing = isComing;
  return isComing && willBlock;
}

void Landsman::Put(Command command, bool down) {
  if (std::exchange(held[command], down) != down) hands->Put(command, down);
}
