// The panel of the nearest enemies, and which of them the camera keeps in view.

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/save/saves_manager.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"

namespace {

constexpr int Entries = 3;
// Seconds for which a beaten ship is watched: until the next one's turn, or until she has gone down.
constexpr double WorthALook = 1.8, WholeEnd = 5.5;
// Whoever only turns to bring the other broadside to bear does so sooner.
constexpr float LongRun = 5;

using Lineup = Array<Ref<Ship>, Entries>;

Ref<Ship> nearestAtGuns;                                // of those who trade shots with him
float atGunsFor = 0;                                    // seconds for which she has been that
int ballsBefore = 0;                                    // that he had fired a frame ago
float sinceVolley = std::numeric_limits<float>::max();  // seconds
const FreshStart freshGuns([] {
  nearestAtGuns = Auto_camera::lookedBackAt = nullptr;
  atGunsFor = 0;
  ballsBefore = HelmState::ballsFired;
  sinceVolley = std::numeric_limits<float>::max();
});

bool IsListed(const Ship& ship) { return ship.Owner().IsActive() && !ship.DEFEATED && ship.IsEnemy(); }

// 0 for a ship that fights on; towers and those who flee come behind.
int RankOf(const Ship& ship) { return ship.ESC_SURREND + ship.IsTower; }

float SquaredDistanceTo(const Ship& ship) {
  return (ship.Owner().Position() - B_Core::MyShip->Owner().Position()).LengthSquared();
}

// Whoever draws away sees her fade: once she is hardly there, the fight is over.
float Presence(const Ship& ship) {
  constexpr float least = 0.25f;
  float reach = Aim::ReachOf(*B_Core::MyShip), sight = std::sqrt(Ship::searchRadius());
  return Clamp((sight - std::sqrt(SquaredDistanceTo(ship))) / (sight - reach), least, 1);
}

// Whoever has been sent after him comes before a tower that he only sails past.
float RankAtFirst(const Ship& ship) {
  constexpr float anyDistance = 1e4f;
  return SquaredDistanceTo(ship) + (ship.InitedFromHere ? 0 : anyDistance);
}

// `Entries` for one that is not in it.
int PlaceIn(const Lineup& lineup, const Ship* ship) {
  return static_cast<int>(std::ranges::find(lineup, ship, &Ref<Ship>::Get) - lineup.begin());
}

// Lists enemies until each entry has one that fights, and lines up those with the lowest `order`. Also tells
// how many were listed. It runs in every frame of a fight.
template <class Order>
std::pair<Lineup, int> LineUp(Order order) {
  struct Candidate {
    std::pair<float, int> key{std::numeric_limits<float>::infinity(), 0};
    Ref<Ship> ship;
  };
  std::array<Candidate, Entries + 1> best;
  int listed = 0, fighting = 0;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!ship || !IsListed(*ship)) continue;
    best.back() = {{order(*ship), listed++}, ship};
    std::ranges::sort(best, {}, &Candidate::key);
    if (RankOf(*ship) == 0 && ++fighting == Entries) break;
  }
  return {{{best[0].ship, best[1].ship, best[2].ship}}, listed};
}

// Near enough to be fought.
bool IsFirstNear(const Lineup& lineup) {
  return lineup[0] && SquaredDistanceTo(*lineup[0]) < Ship::searchRadius();
}

// Beyond the guns, while another is within their reach.
bool HasLeft(const Ship& ship, const Ship& other) {
  constexpr float clearly = 1.4f;
  float reach = Aim::ReachOf(*B_Core::MyShip), beyond = reach * clearly;
  return SquaredDistanceTo(ship) > beyond * beyond && SquaredDistanceTo(other) < reach * reach;
}

// One of them lies before the other's guns.
bool TradesShots(const Ship& enemy, const Ship& mine) {
  return !enemy.DEFEATED && !enemy.ESC_SURREND && (Aim::IsOn(mine, enemy) || Aim::IsOn(enemy, mine));
}

// Whoever has been the nearest at the guns for a while, and another than the last one only when she is
// clearly nearer, so that the view doesn't swing between two.
Ref<Ship> FindForemost(const Lineup& lineup) {
  constexpr float longEnough = 2, clearly = 0.6f;
  Ref<Ship> nearest;
  auto distance = [](const Ship& ship) {
    return std::sqrt(SquaredDistanceTo(ship)) * (HelmState::Opponent == &ship ? clearly : 1);
  };
  for (const Ref<Ship>& ship : lineup)
    if (ship && TradesShots(*ship, *B_Core::MyShip) && (!nearest || distance(*ship) < distance(*nearest)))
      nearest = ship;
  atGunsFor = nearest == std::exchange(nearestAtGuns, nearest) ? atGunsFor + Time::Frame() : 0;
  return atGunsFor > longEnough ? nearest : nullptr;
}

// Pixels from the middle of the picture.
constexpr float OutOfEye = std::numeric_limits<float>::infinity();
float AsideOfEye(const Ref<Ship>& ship) {
  if (!ship || ship->DEFEATED || !StandsBeforeEye(*ship)) return OutOfEye;
  const Camera& eye = *Camera::Main();
  return std::abs(eye.WorldToScreen(ship->Owner().Position()).x - eye.PixelRect().Center().x);
}

// The one to whom the view has to turn least, of those who fight on nearby; of two alike the nearer one.
int NextInView(const Lineup& lineup) {
  auto wayTo = [](const Ref<Ship>& ship) {
    constexpr float degreesForDistance = 4;
    if (!ship || RankOf(*ship) > 0 || SquaredDistanceTo(*ship) > Ship::searchRadius()) return OutOfEye;
    Vec3 way = ship->Owner().Position() - B_Core::MyShip->Owner().Position();
    float turn = std::atan2(way.x, way.z) * RadToDeg - V_camera::CurCamera->Rot_Z;
    return std::abs(SignedDegrees(turn)) + way.Length() * degreesForDistance;
  };
  return static_cast<int>(std::ranges::min_element(lineup, {}, wayTo) - lineup.begin());
}

// The link stays with its ship. When that has left the panel or fallen back in it, the first one takes over.
int LinkAfter(int link, const Lineup& before, const Lineup& now) {
  if (link < 0) return link;
  int place = before[link] ? PlaceIn(now, before[link].Get()) : Entries;
  if (place > link && IsFirstNear(now)) return 0;
  return place < Entries ? place : -1;
}

// Whoever has her before his guns, loads, or comes about for the next broadside, still wants her before his
// eyes.
bool FightsOn(const Ship& ship, const Ship& enemy) {
  constexpr float toComeAbout = 10, clearly = 1.4f;
  bool hasFired = std::exchange(ballsBefore, HelmState::ballsFired) != HelmState::ballsFired;
  sinceVolley = hasFired ? 0 : sinceVolley + Time::Frame();
  float near = Aim::ReachOf(ship) * clearly;
  bool comesAbout = sinceVolley < Ship::PlayersReloadTime() + toComeAbout;
  return Aim::IsOn(ship, enemy) || (comesAbout && SquaredDistanceTo(enemy) < near * near);
}

// She has turned her own stern to him, or has had enough.
bool SailsAway(const Ship& enemy, const Ship& ship) {
  constexpr float crawl = 0.05f;
  bool isAstern = enemy.Owner().ToLocal(ship.Owner().Position()).z > 0;
  return enemy.ESC_SURREND || (enemy.Speed > crawl && isAstern);
}

}  // namespace

void NewControlling::OnLate() {
  if (IsAiming()) SetCamAligns();
  ChooseOpponent();
  LookAheadWhenRunning();
}

// While one lies before his guns, nobody who has run far away is worth his eyes, unless he has chosen her or
// may board her. Alongside whom his men haul him he sees first.
void NewControlling::ChooseOpponent() {
  if (!EnemyInAGR || EnemyInAGR->DEFEATED) {
    Opponent = nullptr;
    return;
  }
  Ref<Ship> seen = InView();
  if (seen && !seen->DEFEATED) Opponent = seen;
  if (Time::Game() > chosenUntil) chosen = nullptr;
  Ref<Ship> foremost = FindForemost(CamShipLink);
  bool isFighting = Opponent && !Opponent->DEFEATED;
  if (isFighting && Opponent == chosen) return;
  if (BoundFor)
    foremost = BoundFor->GetAbove<Ship>();
  else if (isFighting && BoardingRing::IsShown(*Opponent))
    foremost = nullptr;
  if (isFighting && !foremost && !Opponent->ESC_SURREND && !HasLeft(*Opponent, *EnemyInAGR)) return;
  Opponent = foremost ? foremost : EnemyInAGR;
  if (seen && !seen->DEFEATED) WatchOpponent();
}

bool NewControlling::IsRunning() const { return runningFor > LongRun; }

// Unless the player himself has chosen to look back. Nobody runs from a ship that sails away or lies there to
// be boarded, nor in a circle.
void NewControlling::LookAheadWhenRunning() {
  bool wasRunning = IsRunning(), mayTurn = Opponent && SavesManager::Instance->Settings().cameraFollow;
  bool isRunning = mayTurn && !FightsOn(*B_Core::MyShip, *Opponent) && !BoardingRing::IsShown(*Opponent) &&
                   (wasRunning || !SailsAway(*Opponent, *B_Core::MyShip)) &&
                   LeavesAstern(*B_Core::MyShip, Opponent->Owner().Position(), wasRunning);
  constexpr float mostlyStraight = 2;
  float step = IsHardOver(*B_Core::MyShip) ? -mostlyStraight : 1;
  runningFor = isRunning ? std::min(runningFor + step * Time::Frame(), 2 * LongRun) : 0;
  if (runningFor < 0 || (wasRunning && !IsRunning())) runningFor = 0;
  if (wasRunning && !isRunning && LinkIt < 0) WatchOpponent();
  if (!wasRunning && IsRunning() && LinkIt >= 0 && InView() != Auto_camera::lookedBackAt) ShowEye(-1);
}

void NewControlling::SetCamAligns() {
  if (!B_Core::MyShip) return;
  bool wasShowing = std::ranges::any_of(CamAlign, [](const Ref<Object>& entry) { return entry->IsActive(); });
  // Once they are shown, equals keep their places under the player's finger.
  auto [lineup, listed] = LineUp([&](const Ship& ship) {
    if (!wasShowing) return RankAtFirst(ship);
    return static_cast<float>(RankOf(ship) * (Entries + 1) + PlaceIn(CamShipLink, &ship));
  });
  enemiesCount = listed;
  Lineup before = std::exchange(CamShipLink, lineup);

  for (int entry = 0; entry < Entries; ++entry) {
    const Ref<Ship>& ship = lineup[entry];
    CamAlign[entry]->SetActive(static_cast<bool>(ship));
    if (!ship) continue;
    // A monster's host learns what it is in its first run.
    Asset<Sprite> icon = AutoFocusIcons.Of(*ship);
    if (ship == before[entry] && icon == CamAlignIcon[entry]->GetSprite()) continue;
    CamAlignIcon[entry]->SetSprite(icon);
    ShowCamHP(entry);
  }
  for (int entry = 0; entry < Entries; ++entry)
    if (lineup[entry]) CamAlignIcon[entry]->color.a = Presence(*lineup[entry]);
  if (LinkIt >= 0 && before[LinkIt] && before[LinkIt]->DEFEATED) {
    fallen = before[LinkIt];
    fallenSince = Time::Game();
    return ShowEye(-1);
  }
  if (InView() && LinkIt < 0) return;
  bool hasAppeared = !wasShowing && lineup[0] && !isDisabledAutoFocus;
  // Whoever is met astern has to be turned to first, and nobody steers well while he looks back.
  if (hasAppeared && LeavesAstern(*B_Core::MyShip, lineup[0]->Owner().Position(), false)) {
    runningFor = 2 * LongRun;
    Auto_camera::isTurnedAway = true;
    return;
  }
  bool isNextsTurn = fallen && IsFirstNear(lineup);
  Watch(hasAppeared ? 0 : isNextsTurn ? NextInView(lineup) : LinkAfter(LinkIt, before, lineup));
}

Ref<Ship> NewControlling::InView() const {
  if (LinkIt >= 0) return CamShipLink[LinkIt];
  return Time::Game() - fallenSince < (EnemyInAGR ? WorthALook : WholeEnd) ? fallen : nullptr;
}

void NewControlling::ShowCamHP(int entry) {
  if (Ref<Ship> ship = CamShipLink[entry])
    CamAlignHP[entry]->fill = ShipRules::ShownShare(ship->case_HP, ship->Max_HP_case);
}

// The camera may still be on the last of them.
void NewControlling::HideCamPanel() {
  ShowEye(-1);
  CamShipLink = {};
  for (const Ref<Object>& entry : CamAlign)
    if (entry) entry->SetActive(false);
}

void NewControlling::Watch(int id) {
  fallen = nullptr;
  if (id >= 0 && id != LinkIt) runningFor = 0;
  ShowEye(id);
}

void NewControlling::LinkToIt(int id) {
  chosen = id < 0 ? nullptr : CamShipLink[id];
  chosenUntil = std::numeric_limits<double>::infinity();
  bool isAstern = chosen && LeavesAstern(*B_Core::MyShip, chosen->Owner().Position(), true);
  Auto_camera::lookedBackAt = isAstern ? chosen : nullptr;
  Watch(id);
}

void NewControlling::WatchOpponent() {
  if (int place = PlaceIn(CamShipLink, Opponent.Get()); Opponent && place < Entries) Watch(place);
}

bool NewControlling::WatchWhomHeSees() {
  auto seen = std::ranges::min_element(CamShipLink, {}, AsideOfEye);
  if (AsideOfEye(*seen) == OutOfEye || *seen == Opponent) return false;
  LinkToIt(static_cast<int>(seen - CamShipLink.begin()));
  // He has only looked: whoever comes up to him later is worth his eyes again.
  constexpr double aWhile = 8;
  chosenUntil = Time::Game() + aWhile;
  Auto_camera::lookedBackAt = nullptr;
  return true;
}

// Unless he has chosen another one himself.
void NewControlling::MeanWhomHeHits(const Ref<Ship>& hit) {
  if (!hit || hit == Opponent || (Opponent && Opponent == chosen)) return;
  bool isWatching = LinkIt >= 0;
  Opponent = hit;
  if (isWatching) WatchOpponent();
}

void NewControlling::ShowEye(int id) {
  LinkIt = id;
  for (int entry = 0; entry < CamAlignEye.Count(); ++entry)
    if (CamAlignEye[entry]) CamAlignEye[entry]->SetActive(entry == id);
}
