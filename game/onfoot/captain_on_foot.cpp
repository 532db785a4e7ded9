/*
 * Makes a fresh captain for each landing and runs him frame by frame. Come clears what the last
 * one left, copies the template and dresses him; from then on OnFrame turns him, decides on his
 * sword and calls CharacterControlls. There the orders of the frame become a blow, a block or a
 * turn, and Act picks the one thing that he is busy with. The steps share Attack, BlockAction and
 * DamageAction, so their order decides what breaks off what.
 */
#include "game/onfoot/captain_on_foot.h"

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/picture/material.h"
#include "engine/picture/skin_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/ships/lamps.h"
#include "game/ships/ship_state.h"

static const ComponentClass<CaptainOnFoot> registered("CaptainOnFoot");
static const ComponentClass<HeldArms> registeredArms("HeldArms");

void HeldArms::Fields(FieldList& f) {
  f.Content("Rapire", &HeldArms::Rapire);
  f.Content("Pistol", &HeldArms::Pistol);
  f.Content("Hilt", &HeldArms::Hilt);
  f.Content("Fonar", &HeldArms::Fonar);
}

void CaptainOnFoot::Fields(FieldList& f) {
  f.Shared("WOMAN_PERS", &WOMAN_PERS);
  f.Shared("health", &Hero::health);
  f.Shared("isStaggered", &Hero::isStaggered);
  f.Content("PersonagueSubRot", &CaptainOnFoot::PersonagueSubRot);
  f.Content("PersMen", &CaptainOnFoot::PersMen);
  f.Content("PersWoman", &CaptainOnFoot::PersWoman);
  f.Content("MySwordDamageGroup", &CaptainOnFoot::MySwordDamageGroup);
  f.Content("zombieCaptainMat", &CaptainOnFoot::zombieCaptainMat);
  f.Game("Rot", &CaptainOnFoot::Rot);
  f.Game("Attack", &CaptainOnFoot::Attack);
  f.Game("DamageAction", &CaptainOnFoot::DamageAction);
  f.Game("BlockAction", &CaptainOnFoot::BlockAction);
  f.Game("Weapon", &CaptainOnFoot::Weapon);
  f.Game("Block", &CaptainOnFoot::Block);
  f.Game("LockForChest", &CaptainOnFoot::LockForChest);
  f.Game("AIM", &CaptainOnFoot::AIM);
  f.Game("told", &CaptainOnFoot::told);
}

CaptainOnFoot& CaptainOnFoot::Come(const Vec3& place, float yaw) {
  Leave();
  Ref<Object> figure = World::Copy(*Assets::Load<Template>("People/hero"), Pose{place, Quat::Yaw(yaw)});
  Hero::figure = figure;
  Hero::health = Hero::Hale;
  Singletone = figure->Get<CaptainOnFoot>();
  Singletone->Rot = Singletone->SmoothRot = yaw;
  Singletone->SwitchCaptainAppereance();
  return *Singletone;
}

// Health, stagger and the button signals belong to no figure and would outlive this one, so each
// is put back by hand.
void CaptainOnFoot::Leave() {
  World::DestroyNow(Hero::figure);
  Hero::health = Hero::Hale;
  Hero::isStaggered = false;
  HeroOrders::PimpaOffset = {};
  HeroOrders::backLeadsOn = false;
  HeroOrders::UIBTN_SignalAttakc = HeroOrders::holdsStrike = false;
  HeroOrders::UIBTN_SignalBlock = HeroOrders::UIBTN_SignalShoot = false;
}

void CaptainOnFoot::OnCreated() {
  PersonagueRig = Get<Body>();
  Hero::Hit.Add(this, [this](float value, bool isShoot, bool ouch) { DamagePlayer(value, isShoot, ouch); });
}

void CaptainOnFoot::SwitchCaptainAppereance() {
  PersMen->Owner().SetActive(!WOMAN_PERS);
  PersWoman->Owner().SetActive(WOMAN_PERS);
  MySwordDamageGroup->SetParent(Arms().Rapire, Keep::Local);
  ShowWeapons();
  Arms().Fonar->SetActive(AreLampsLit());
  if (MyShip() && MyShip()->isZombieCrew) Pers().Owner().GetBelow<SkinRenderer>()->Wear(zombieCaptainMat);
  // The body now shown may not have played the last move. With the name forgotten, the next Tell
  // starts it there even if the move is the same.
  told.clear();
}

HeldArms& CaptainOnFoot::Arms() const { return *Pers().Get<HeldArms>(); }

void CaptainOnFoot::OnFrame() {
  // In a pause whatever begins would begin anew in each frame.
  if (Time::Frame() == 0) return;
  if (!PlayerDied()) {
    TurnWithView();
    DecideOnWeapon();
  }
  CharacterControlls();
  Hero::isStaggered = DamageAction > 0 || BlockAction > 0;
  Explore::SetZcoord(Owner(), 0, true);
}

void CaptainOnFoot::CharacterControlls() {
  if (PlayerDied()) {
    PersonagueRig->velocity = {};
    Fall();
  } else {
    HeroOrders orders = HeroOrders::Now();
    HearOfBlow(orders.strikes);
    // After HearOfBlow, so that a block ordered in the same frame takes back a blow that has only
    // just begun.
    HoldBlock(orders.blocks);
    TurnBody(orders);
    Act(orders);
  }
  // Only once the orders of this frame are taken: a tap ends here, while a held button keeps the
  // signal up.
  HeroOrders::UIBTN_SignalAttakc = HeroOrders::holdsStrike;
  GoOnDrawing();
  // The two weights don't add up beyond one: he aims only while showRapire is 0, and sheathing the
  // sword zeroes showAimWeight through BreakAim.
  Pers().ShowArms(showRapireWeight + showAimWeight);
  ArmBlade();
}

// He stands still, unless he does something that moves him.
void CaptainOnFoot::Act(const HeroOrders& orders) {
  PersonagueRig->velocity = {};
  // The first that applies wins: a reel hides a parry, and both go before a held block. Walking is
  // left for when nothing else goes on.
  if (LockForChest) return Tell("Chest");
  if (DamageAction > 0) return GoOnReeling();
  if (BlockAction > 0) return GoOnParrying();
  if (Block) return Tell("Block");
  if (Attack > 0) return GoOnStriking();
  orders.Moves() ? Walk(orders) : StandAndTurn();
}

bool CaptainOnFoot::MayWalk() const {
  return Attack == 0 && DamageAction == 0 && BlockAction == 0 && !Block && !LockForChest;
}

void CaptainOnFoot::BendOver(const Ref<Camera>& watcher) {
  // Has to come first. If AIM were still set once LockForChest forbids aiming, the pistol would
  // take that for letting go, and fire.
  BreakAim();
  LockForChest = true;
  V_camera::ChangeCamera(watcher);
}

// ---- his body

void CaptainOnFoot::Tell(const std::string& move) {
  if (told != move) Begin(move);
}

// Starts the move even if it is the last one told. Two blows running may draw the same clip, and
// Tell would skip the second.
void CaptainOnFoot::Begin(const std::string& move) {
  told = move;
  Pers().Play(move);
}

bool CaptainOnFoot::IsShown(float share) const { return Pers().Progress() > share; }

void CaptainOnFoot::Push(float speed) { PersonagueRig->velocity = PersonagueSubRot->ForwardAxis() * speed; }
