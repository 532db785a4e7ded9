// When a ship or a tower is beaten, who gets the credit, and how the wreck ends.

#include <algorithm>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/world.h"
#include "game/core/analytics.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/loc/v_localization.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/boosters_at_work.h"
#include "game/ships/buoyancy.h"
#include "game/ships/crew_morale.h"
#include "game/ships/room_calls.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_report.h"
#include "game/ships/ship_rules.h"
#include "game/ships/spoils.h"
#include "game/ships/telegraph.h"
#include "game/ships/wreck.h"
#include "game/ui/v_notify.h"

namespace {

// How `sinkin` grows in a second, and from where on the wrecks of others are gone.
constexpr float SinkingPace = 0.02f, Gone = 0.85f, OddHullGone = 2.85f;
// Must not be 0: CheckForDestroing_TOWER takes any other value as the sign that the fall has
// already been dealt with.
constexpr float Fallen = -0.05f;  // the `sinkin` of a tower's ruin

// ---- the credit

bool IsPlayersKill(const Ship& ship) { return ship.lastHitedBy && ship.lastHitedBy == B_Core::MyShip; }

// The plain index and the same index raised by 100 or 200 count as one faction. A captain of
// faction 3 finds his own in 3, 103 and 203, but not in 303.
bool IsOfPlayersFaction(const Ship& ship) {
  int own = B_Core::MyShip->FracIndex;
  return ship.FracIndex == own || ship.FracIndex == own + 100 || ship.FracIndex == own + 200;
}

void Tally(int_z SaveDataStatistics::*deeds) {
  int_z& count = SavesManager::Profile()->statistics.*deeds;
  count = CappedSum(count, 1);
}

void ShareExperience(const Ship& ship) {
  if (ship.ParamsLink->XP_and_POP > 0) RoomCalls::GainXP_call(ship.ParamsLink->XP_and_POP);
}

// ---- the frame in which a ship is beaten

bool HasLostCrew(const Ship& ship) { return ship.team_HP < 1 && ship.Max_HP_team > 0; }

// Without a crew a mended hull would not help her.
bool IsBeaten(Ship& ship) {
  if (HasLostCrew(ship) && Now::Fight()) return true;
  // The order of the tests matters: TryHoldForSecondChance is called only for the captain's own
  // ship, and only once her hull is gone. If it holds her, she is not DEFEATED and is asked about
  // again in the next frame.
  return ship.case_HP < 1 && !(ship.is_Me && BoostersAtWork::TryHoldForSecondChance(ship));
}

void FallAsPlayer(Ship& ship) {
  // What they warn of is past, and he shall see his ship go down.
  V_Notify::HideNotify = {};
  ShipNews::CaptainDefeated.Raise();
  for (const Ref<Ship>& other : Ship::ShipsArray)
    if (other && other->MyMarker) other->MyMarker->SetActive(false);
  if (std::ranges::any_of(Ship::ShipsArray,
                          [](const Ref<Ship>& other) { return other && other->is_PlayerAI; }))
    ship.isLostBattleWithGhost = true;
  // With her crew lost she goes down without the boom. Hull points that are left do not keep her
  // up, as GoDown sinks the captain's ship whatever her case_HP.
  ship.SinkShip(!HasLostCrew(ship));
  Ship::PlayerRespawn();
  SeaMonsters::ConcedeHunt();
}

void TellOf(const Ship& ship, const char* icon, const char* words, bool isBad) {
  std::string news = FillPlaceholder(V_Localization::GetTextLang(words), 0, ShipReport::NameOf(ship));
  V_Notify::AddNotify(
      {.view = Assets::Load<Sprite>(icon), .ReplaceSame = true, .text = news, .ColorRed = isBad});
}

// One that has only lost its crew stays afloat.
void FallAsStranger(Ship& ship) {
  if (ship.IsCaptains() && IsPlayersKill(ship))
    SavesManager::Profile()->achievements.UpdateAchievement(static_cast<int>(Achievement::Multiplayer), 1);
  // If crew and hull are both gone, nothing sinks her here: GoDown starts it in the next frame.
  if (!HasLostCrew(ship)) ship.SinkShip(true);
  bool liesThere = HasLostCrew(ship) && ship.case_HP > 0;
  if (liesThere && IsPlayersKill(ship) && !ship.BoardedOnce)
    TellOf(ship, "icons/crew", "notf_no_crew", false);
  if (!ship.IsEnemy()) TellOf(ship, "icons/shipwreck", "notf_friend_lost", true);
  ship.CountItQuest(true, true, false);
  Spoils::Drop(ship);
  ShipNews::Fallen.Raise(ship);
}

// ---- the frames after it

void GoDown(Ship& ship) {
  if (ship.case_HP < 1 || ship.is_Me) {
    // An empty ship whose hull is gone too goes down quietly.
    Ref<Buoyancy> buoyancy = ship.Get<Buoyancy>();
    // SinkShip adds this frame's step to `sinkin` itself, so returning here keeps the step from
    // being taken twice.
    if (!ship.is_Me && buoyancy && !buoyancy->sink) return ship.SinkShip(false);
    // At 0.02 a second, a wreck that starts from 0 reaches 0.85 after some 42 seconds and 2.85
    // after some 142.
    ship.sinkin += SinkingPace * Time::Frame();
  }
  if (ship.is_Me) {
    // This can be raised frame after frame while she stays DEFEATED, so whoever listens must bear
    // repeats.
    if (ship.sinkin > ShipRules::Rescued) ShipNews::CaptainRescued.Raise();
  } else if (ship.sinkin > (ship.ParamsLink->hullIndex() == ShipRules::OddHull ? OddHullGone : Gone)) {
    World::Destroy(Ref<Object>(ship.Owner()));
  }
}

// ---- towers, and the hosts of monsters

void CreditMonster(const Ship& host, bool isHunted) {
  if (isHunted) SeaMonsters::RewardKill(host);
  Tally(&SaveDataStatistics::monstersKilled);
  CrewMorale::ChangeMorale(40, 36, 32);
}

void CreditFort(const Ship& tower) {
  Tally(&SaveDataStatistics::towersDestroyed);
  CrewMorale::ChangeMorale(7, 5, 3);
  if (tower.FracIndex < 0) return;
  bool isOwn = IsOfPlayersFaction(tower);
  // CreditTower has turned away towers with the captain's exact index, so `isOwn` here means one
  // raised by 100 or 200. For a captain of faction 3, tower 103 is booked on faction 3 as his own,
  // and tower 5 on faction 5.
  Spoils::ChangeReputation(isOwn ? B_Core::MyShip->FracIndex : tower.FracIndex, isOwn);
}

void CreditTower(const Ship& tower) {
  ShipNews::Destroyed.Raise(tower);
  bool isHunted = SeaMonsters::IsHunted(tower), isPlayers = IsPlayersKill(tower);
  if (isPlayers && !isHunted) Spoils::Plunder(tower);
  if (tower.FracIndex == B_Core::MyShip->FracIndex) return;
  // A tower without guns is taken for the host of a monster and credited whoever struck last,
  // while a fort counts only if the captain did.
  if (!tower.HasGuns())
    CreditMonster(tower, isHunted);
  else if (isPlayers)
    CreditFort(tower);
  if (isPlayers && !isHunted) ShareExperience(tower);
}

void ShowRuin(Ship& tower) {
  constexpr float burningSeconds = 20;
  Ref<MeshRenderer> walls =
      tower.DestructibleHolder ? tower.DestructibleHolder->Get<MeshRenderer>() : nullptr;
  if (walls && tower.Damaged_Tower) walls->mesh = tower.Damaged_Tower;
  if (walls) walls->OwnLook().Set("_Lit", 0);
  if (walls) walls->Owner().DestroyChildren();
  if (tower.MyFirePFX) {
    B_Core::MySelf->PutEpicBoom(tower.MyFirePFX->Owner().Position());
    tower.CatchFire(burningSeconds);
    // The platform on which it burnt lies below now.
    constexpr float fallen = 0.38f;
    // The shift is relative to where the platform stands, so a second call would lower it again.
    // The check of `sinkin` in CheckForDestroing_TOWER keeps it to one.
    Object& troubles = *tower.MyFirePFX->Owner().Parent();
    if (tower.Damaged_Tower) troubles.SetLocalPosition(troubles.LocalPosition() - Up * fallen);
  }
  // The roof that they stood on has fallen in.
  for (Ref<Object>& artefact : tower.ArtefactGO) World::Destroy(std::exchange(artefact, nullptr));
  // For a tower this changes only the smoke: with no hull left `hurt` is 1, which gives the
  // darkest colour and the highest rate, 22.
  tower.RefreshShipDamageView();
  tower.ShowColours(false);
  for (const Ref<ParticleSystem>& magic :
       {tower.DecorativeMagicTowerFX1, tower.DecorativeMagicTowerFX2, tower.DecorativeMagicTowerFX3})
    if (magic) magic->emits = false;
  if (tower.left.Telegraph_) tower.left.Telegraph_->AllowShow(false);
}

}  // namespace

void Ship::Fall() {
  // Set before the news goes out, so that whoever hears of the fall finds it set. It also sends
  // the next frame to GoDown and not here again.
  DEFEATED = true;
  HideBoardingAreas();
  RefreshShipDamageView();
  if (Ref<Wreck> wreck = Get<Wreck>()) wreck->SetEnabled(true);
  is_Me ? FallAsPlayer(*this) : FallAsStranger(*this);
}

// The fall happens once, in the game that drives the ship and only during Main_Gameplay; from the
// next frame on GoDown takes over. Swim runs in either case, for wrecks too.
void Ship::CheckForDestroing_And_SWIM() {
  if (DEFEATED)
    GoDown(*this);
  else if (IsDrivenHere() && V_Core::Main_Gameplay && IsBeaten(*this))
    Fall();
  Swim();
  if (DEFEATED) World::Destroy(std::exchange(MyMarker, nullptr));
}

void Ship::CheckForDestroing_TOWER() {
  if (case_HP > 0 || sinkin != 0) return;
  DEFEATED = true;
  sinkin = Fallen;
  World::Destroy(std::exchange(MyMarker, nullptr));
  CreditTower(*this);
  ShowRuin(*this);
  ShipNews::Fallen.Raise(*this);
}

void Ship::SinkShip(bool EpicBoom) {
  sinkin += SinkingPace * Time::Frame();
  Vec3 place = Owner().Position();
  B_Core::MySelf->PutSinkin(place);
  if (EpicBoom) B_Core::MySelf->PutEpicBoom(place + Up * 0.1f);
  if (Ref<Buoyancy> buoyancy = Get<Buoyancy>()) buoyancy->Sink(true);
}

void Ship::CountItQuest(bool AddXp, bool AddFracRate, bool asBoarding) {
  // The first call sets the flag whatever its arguments, so a ship counted when she was boarded
  // brings no second experience or reputation when she falls later.
  if (std::exchange(wasCountedInQuests, true)) return;
  if (AddXp && IsPlayersKill(*this)) {
    Spoils::CountKill();
    ShareExperience(*this);
  }
  if (AddFracRate && IsEnemy() && IsPlayersKill(*this))
    Spoils::ChangeReputation(ParamsLink->Fraction, IsOfPlayersFaction(*this));
  ShipNews::Destroyed.Raise(*this);
  if (asBoarding) ShipNews::Boarded.Raise(*this);
}
