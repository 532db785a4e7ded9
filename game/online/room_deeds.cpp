/*
 * Carries deeds at sea from one game of the room to the others. RoomCalls packs them into
 * messages, which leave only while this game is in a room and no spectator. What arrives goes
 * through OnMessage to the Take for its type, where orders to ships count only if the sender
 * drives them, and gates and beasts only on the same sea. Step runs beside this and sends the
 * turning of the waterspouts about once a second from the master client.
 */
#include "game/online/room_deeds.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/online/ship_portrait.h"
#include "game/online/v_network.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/canon_ball.h"
#include "game/ships/hazards/tornado.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/telegraph.h"
#include "game/world/life/gates.h"
#include "game/world/weather_controller.h"

static const ComponentClass<RoomDeeds> registered("RoomDeeds");

using namespace ShipPortrait;

namespace {

// Distance on the water; height does not count.
float Apart(const Vec3& a, const Vec3& b) { return std::hypot(a.x - b.x, a.z - b.z); }

// ---- who is who

// Nobody orders about a ship that another game drives.
Ref<Ship> FindDrivenBy(const RoomService::Player& captain, int UniqueID) {
  Ref<Ship> ship = ShipState::Find(UniqueID);
  return ship && ship->driver == captain.number ? ship : nullptr;
}

// True for the lowest number in the room alone, and for nobody if that is this game's own. With 3
// as the own number and 1 and 2 as the others, 1 passes and 2 does not.
bool IsFirstInRoom(const RoomService::Player& captain) {
  RoomService& room = RoomService::Current();
  return captain.number < room.MyNumber() &&
         std::ranges::none_of(room.Others(),
                              [&](const RoomService::Player& one) { return one.number < captain.number; });
}

// ---- what this game tells

void Tell(const RoomMessage& message) {
  if (V_Network::InRoom && !Now::Spectator()) RoomMessages::Tell(message);
}

void TellOfVolley(bool isLeft, int from, int to, int CanonTovarIndx, int ZoneTeleg, float Precission,
                  int countZalp) {
  Tell(VolleyFired{isLeft, from, to, CanonTovarIndx, ZoneTeleg, Precission, countZalp});
}

// Starts at 1, so that the limit is never below that, even with an empty list.
int MostExperience() {
  int most = 1;
  for (const ShipParams& kind : ShipListLoader::SingletoneEnemy->ShipParams)
    most = std::max(most, kind.XP_and_POP);
  return most;
}

// As many of the balls that wait as have hit in the game of whoever fired, spread over the volley.
void LetHit(const Broadside& side, Ship& target, float percentage) {
  // A ball hits where the rounded share grows by one. With 40 percent of five balls the shares are
  // 0, 1, 1, 2, 2, so the second and the fourth hit. The steps add up to the rounded share of the
  // whole volley.
  auto hitsAmong = [&](int balls) { return RoundEven(percentage * static_cast<float>(balls) / 100); };
  const List<Ref<CanonBall>>& balls = side.canonBalls;
  for (int i = 0; i < balls.Count(); ++i)
    hitsAmong(i + 1) > hitsAmong(i) ? balls[i]->AimToHit(target) : balls[i]->AimToMiss(target);
}

// Half of it, and never nothing.
int PartOf(int experience) { return std::max(experience / 2, 1); }

}  // namespace

void RoomCalls::ShootRPC_call_Left(int from, int to, int CanonTovarIndx, int ZoneTeleg, float Precission,
                                   int countZalp) {
  TellOfVolley(true, from, to, CanonTovarIndx, ZoneTeleg, Precission, countZalp);
}

void RoomCalls::ShootRPC_call_Right(int from, int to, int CanonTovarIndx, int ZoneTeleg, float Precission,
                                    int countZalp) {
  TellOfVolley(false, from, to, CanonTovarIndx, ZoneTeleg, Precission, countZalp);
}

void RoomCalls::ArtefCaller(int WhoUseID, int slotUse, float power, int OctTargID, int LotTargID,
                            int flameTargID) {
  Tell(ArtefactUsed{WhoUseID, slotUse, power, OctTargID, LotTargID, flameTargID});
}

void RoomCalls::GainXP_call(int cnt) { Tell(ExperienceShared{cnt}); }

void RoomCalls::SendRain() {
  if (IsAtSea()) Tell(WeatherSet{Weather::RAIN});
}

// Hearers add MapScale::OFFSET to the places of their own gates before they compare, so this place
// must have it in it already.
void RoomCalls::SetOpenDoor(const Vec3& place) { Tell(GateOpened{PresentSea(), place}); }

void RoomCalls::CallCollosus(const Vec3& coord, int cntAttak) {
  Tell(ColossusCalled{PresentSea(), coord, cntAttak});
}

void RoomDeeds::Step(float seconds) {
  constexpr float period = 1;
  untilWaterspouts -= seconds;
  if (untilWaterspouts > 0) return;
  // Set anew, not added to, so a long frame brings one message and not several to catch up.
  untilWaterspouts = period;
  for (const RoomService::Player& captain : RoomService::Current().Others()) V_Network::Meet(captain.name);
  if (!RoomCalls::IsMasterClient()) return;
  WaterspoutsMoved news;
  int next = 0;
  // No ids are sent: the first waterspout here is matched with the first one there, and so on.
  // Those beyond the length of the list are left out.
  for (const Tornado& one : World::All<Tornado>())
    if (next < news.rotations.Count()) news.rotations[next++] = one.globalRootation;
  Tell(news);
}

// ---- what it hears

void RoomDeeds::OnMessage(const RoomService::Player& from, const RoomMessage& message) {
  // The own ship has to be there, because the Take for a colossus reads her position without
  // asking.
  if (B_Core::MyShip && IsAtSea()) std::visit([&](const auto& what) { Take(from, what); }, message);
}

void RoomDeeds::Take(const RoomService::Player& from, const VolleyFired& volley) {
  Ref<Ship> ship = FindDrivenBy(from, volley.UniqueID_from), target = ShipState::Find(volley.UniqueID_to);
  if (!ship || !target || ship == target) return;
  Broadside& side = volley.isLeft ? ship->left : ship->right;
  if (!side.Telegraph_) return;
  // Target and zone go into the first place of the telegraph before the shot is called.
  side.Telegraph_->MyTargets[0] = target;
  side.Telegraph_->MyTargZone[0] = volley.TargZone;
  const Tovar& ammunition = TowarListLoad::singletone->Tovars[volley.CanonTovarIndx];
  // With a result of 0 there is nothing to aim. Otherwise LetHit has to follow the shot, as it
  // deals out hits among the balls that wait on this side, by the Precission that the sender gave.
  if (ship->CTRL_Shoot(ammunition, volley.isLeft, !volley.isLeft, 1, false, volley.Precission,
                       volley.ZalpCount) == 0)
    return;
  LetHit(side, *target, volley.Precission);
  side.ShowZone(false);
}

void RoomDeeds::Take(const RoomService::Player& from, const ArtefactUsed& use) {
  Ref<Ship> ship = FindDrivenBy(from, use.WhoUseID);
  // An empty slot here ends it, whatever the sender has in his.
  if (!ship || !ship->ArtefactTovar[use.slotUse]) return;
  ship->RunArtefact(
      use.slotUse, use.power,
      {ShipState::Find(use.OctTargID), ShipState::Find(use.LotTargID), ShipState::Find(use.flameTargID)},
      false, false);
}

// Only who fights beside him has a part of it.
void RoomDeeds::Take(const RoomService::Player& from, const ExperienceShared& gift) {
  bool isBesideMe = std::ranges::any_of(Ship::ShipsArray, [&](const Ref<Ship>& ship) {
    return ship && ship->IsCaptains() && ship->driver == from.number;
  });
  if (!isBesideMe || !Now::Fight()) return;
  // The limit comes before the halving: with 300 as the most, a gift of 900 counts as 300 and
  // brings 150. A gift of 1 or 0 still brings 1.
  int gained = PartOf(std::min(gift.cnt, MostExperience()));
  SavesManager::Profile()->ChangeXpPoints(gained, true);
  Analytics::EventScrollEarned("AditionalReward", gained);
}

void RoomDeeds::Take(const RoomService::Player&, const WeatherSet& weather) {
  WeatherController::FollowRain(weather.rains);
}

void RoomDeeds::Take(const RoomService::Player&, const GateOpened& gate) {
  // Gates are known by their place alone, and this much difference between two games is allowed.
  constexpr float sameGate = 1;
  if (gate.sea != PresentSea()) return;
  for (Gates& one : World::All<Gates>())
    if (Apart(one.Owner().Position() + MapScale::OFFSET, gate.place) <= sameGate) one.Follow();
}

void RoomDeeds::Take(const RoomService::Player&, const ColossusCalled& call) {
  constexpr float inSight = 50, pause = 15;
  // Back from the common coordinates to those of this game, in which the own ship's position is
  // measured too.
  Vec3 place = call.place - MapScale::OFFSET;
  if (call.sea != PresentSea() || Apart(place, B_Core::MyShip->Owner().Position()) >= inSight) return;
  // One less than was called for, and not below zero: 3 leaves 2, while 1 and 0 both leave 0.
  ColossusAttack::AttackCount = std::max(call.cntAttack - 1, 0);
  ColossusAttack::collosus_attack_timer = pause;
  ColossusAttack::Instance->PutCollosus(place);
}

void RoomDeeds::Take(const RoomService::Player& from, const WaterspoutsMoved& news) {
  // Only one captain is followed, so that the news of two games cannot turn the same waterspouts
  // back and forth.
  if (!IsFirstInRoom(from)) return;
  int next = 0;
  for (Tornado& one : World::All<Tornado>())
    if (next < news.rotations.Count()) one.Follow(news.rotations[next++]);
}
