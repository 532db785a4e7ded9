#include "game/tutorial/advice_in_fight.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/physics/body.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/tovar.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/v_math.h"
#include "game/events/nearest_town.h"
#include "game/onfoot/boarding_crews.h"
#include "game/save/saves_manager.h"
#include "game/ships/aditional_canons.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/broadside.h"
#include "game/ships/held_fire.h"
#include "game/ships/prize.h"
#include "game/ships/readiness.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_report.h"
#include "game/ships/telegraph.h"
#include "game/tutorial/orders_in_fight.h"
#include "game/ui/hud/land_ahead.h"
#include "game/ui/introductions.h"

using namespace MatesWords;

namespace {

// ---- whom he means

// Where the player sees her: from -1, far to the left, to 1; none for one outside of the picture.
std::optional<float> PlaceInPicture(const Ship& ship) {
  const Camera& eye = *Camera::Main();
  if (!eye.HasInView(ship.Owner().Position(), 0)) return {};
  Rect picture = eye.PixelRect();
  return (eye.WorldToScreen(ship.Owner().Position()).x - picture.Center().x) / picture.size.x * 2;
}

// Between others like her, she is told by where she stands in the picture.
std::string NameOf(const Ship& enemy) {
  constexpr float clearly = 0.04f;
  std::string name = ShipReport::NameOf(enemy);
  std::optional<float> place = PlaceInPicture(enemy);
  bool hasLeft = false, hasRight = false;
  for (const Ref<Ship>& ship : NewControlling::singletone->CamShipLink) {
    if (!ship || ship.Get() == &enemy || ship->DEFEATED || ShipReport::NameOf(*ship) != name) continue;
    std::optional<float> others = PlaceInPicture(*ship);
    if (!place || !others || std::abs(*others - *place) < clearly) continue;
    (*others < *place ? hasLeft : hasRight) = true;
  }
  const char* words = hasLeft && hasRight ? "mate_the_middle"
                      : hasRight          ? "mate_the_left"
                      : hasLeft           ? "mate_the_right"
                                          : nullptr;
  return "<color=#FFCE4A>" + (words ? TellOf(words, name) : name) + "</color>";
}

bool IsAlone(const Ship& enemy) {
  return std::ranges::none_of(NewControlling::singletone->CamShipLink, [&](const Ref<Ship>& ship) {
    return ship && ship.Get() != &enemy && !ship->DEFEATED;
  });
}

// ---- what he sees

bool DoGunsFireByThemselves() { return SavesManager::Instance->Settings().autoshoot; }

// Weakening her crew helps little where few of his own can follow him over the rail.
std::string WhyFewWouldBoard(const Ship& mine) {
  int boarders = BoardingCrews::PlayersMen(mine) - 1, places = mine.CrewSpounPoints->ChildCount();
  std::string tavern = 2 * boarders < places ? NearestTown::With(NearestTown::Tavern) : "";
  return tavern.empty() ? "" : TellOf("mate_lacks_men", tavern);
}

// On the pad one button has all orders for the sails, and half of them become all before they are taken in.
bool CanTakeInSail(const Ship& mine) {
  return Input::LastDevice() != InputDevice::Pad || mine.Ship_TargetSpeed != 0.5f;
}

// Where his men haul her alongside once her sails are in.
bool IsBesideRing(const Ship& enemy, const Ship& mine) {
  float reach = BoardingRing::HowFarMenThrow(mine);
  return BoardingRing::WayTo(enemy, mine) < reach * reach;
}

// Before her ring is all that he needs, or beside it.
std::string WhatBoardingWants(const Ship& mine, const Ship& enemy) {
  if (Readiness::Shot() > 0 && BoardingCrews::MightBeat(mine, enemy)) {
    if (std::string few = WhyFewWouldBoard(mine); !few.empty()) return few;
    // Once they are weakened he may dare it. How many they are, and how hard it will be, stands over the
    // ring.
    if (!BoardingCrews::AreShaken(enemy) || BoardingCrews::WouldBeat(mine, enemy))
      return Words("mate_too_strong");
  }
  if (HelmState::BoundFor) return Words("mate_alongside");
  if (IsBesideRing(enemy, mine) && CanTakeInSail(mine)) return Words("mate_board_reef");
  return DoGunsFireByThemselves() && Prize::IsWanted(enemy) ? Words("mate_spares") : "";
}

// Whoever has beaten some of them knows how it is done.
bool MayNeedHelpWith(const Ship& enemy) {
  constexpr int ships = 3, towersOfOneFort = 2, beasts = 1;
  const SaveDataStatistics& beaten = SavesManager::Profile()->statistics;
  if (!enemy.IsTower) return beaten.kills < ships;
  return enemy.HasGuns() ? beaten.towersDestroyed < towersOfOneFort : beaten.monstersKilled < beasts;
}

bool IsNewcomer() {
  constexpr int enemies = 20;
  return SavesManager::Profile()->statistics.kills < enemies;
}

bool IsNewToBoarding() { return SavesManager::Statictics().abordagesTotal < 3; }
bool IsUsedToBoarding() { return SavesManager::Statictics().abordagesTotal >= 8; }

// Only a ship with a ring has a deck to fight on. Whose crew would beat his, he rather sinks.
bool IsPrize(const Ship& mine, const Ship& enemy) {
  return BoardingRing::IsShown(enemy) && (Prize::IsWanted(enemy) || !BoardingCrews::WouldBeat(mine, enemy));
}

// Without shot nothing else is left to do, unless he would lose and can still sail away.
bool IsBoardingDue(const Ship& mine, const Ship& enemy) {
  if (!BoardingRing::IsShown(enemy)) return false;
  if (Readiness::Shot() == 0) return mine.debuf_P_freez || !BoardingCrews::WouldBeat(mine, enemy);
  bool isHauled = mine.debuf_P_freez && IsBesideRing(enemy, mine);
  return isHauled || (IsPrize(mine, enemy) && (IsNewToBoarding() || Prize::IsWanted(enemy)));
}

constexpr const char *RoundShot[] = {"AmmoB02", "AmmoB03"}, *ChainShot[] = {"AmmoK01", "AmmoK02"},
                     *Grapeshot[] = {"AmmoS02"};

bool IsAboard(std::span<const char* const> kinds) {
  return std::ranges::any_of(kinds, [](const char* kind) {
    return SavesManager::Profile()->GetTowarCountUNIVERSAL(kind, SaveDataProfile::Hold) > 0;
  });
}

bool IsForSails(const Tovar* shot) {
  return shot && shot->_damage_parus > std::max(shot->_damage_case, shot->_damage_team);
}

// As only those need whom he can board.
bool AreSailsAimedAt(const Ship& enemy) {
  return !enemy.IsTower && !enemy.ESC_SURREND && IsForSails(HelmState::SelectedAmunition);
}

// By how much farther round shot would fly than what is loaded.
float LeadOfRoundShot() {
  const Tovar* shot = HelmState::SelectedAmunition;
  if (!shot || !IsAboard(RoundShot)) return 0;
  int lead = FindTovar(TowarListLoad::singletone->Tovars, "AmmoB02")->_distance - shot->_distance;
  return AdvCnfg::DistanceEtalon * static_cast<float>(lead);
}

bool IsBeyondReach(const Ship& mine, const Ship& enemy, float by) {
  float beyond = (enemy.Owner().Position() - mine.Owner().Position()).Length() - Aim::ReachOf(mine);
  return beyond > 0 && beyond < by;
}

// Somebody in sight is to be boarded, perhaps another one than he fights just now: round shot would sink her.
bool HasToSparePrize() {
  return std::ranges::any_of(Ship::ShipsArray, [](const Ref<Ship>& ship) {
    return ship && !ship->DEFEATED && Prize::IsWanted(*ship);
  });
}

// She can't keep away any more, and he goes on with what hardly scratches her hull. Whoever can board her has
// shot her sails to rags for that.
bool IsChainShotSpent(const Ship& mine, const Ship& enemy) {
  if (!IsForSails(HelmState::SelectedAmunition)) return false;
  if (IsPrize(mine, enemy) || HasToSparePrize() || HelmState::BoundFor || !IsAboard(RoundShot)) return false;
  return enemy.debuf_P_freez || (enemy.debuf_P_slow && BoardingCrews::WouldBeat(mine, enemy));
}

// Whoever has heard that a ship without sails can be boarded wants to know why this one can't. Once she has a
// ring, that stands over it.
std::string HowToSinkHer(const Ship& mine, const Ship& enemy) {
  bool isPrizeLost = !enemy.IsNamed() && !BoardingRing::IsLeftToGuns(enemy) && !BoardingRing::IsShown(enemy);
  return Words(isPrizeLost && BoardingCrews::WouldBeat(mine, enemy) ? "mate_strong_crew" : "mate_round_shot");
}

bool IsAiming(const Ship& mine) { return mine.left.AimedAt() || mine.right.AimedAt(); }

bool AreGunsLoaded(const Ship& mine) {
  return std::max(mine.left.AUTO_reload, mine.right.AUTO_reload) > Ship::PlayersReloadTime();
}

// A little way more, and his guns would reach her.
bool IsNearlyInReach(const Ship& mine, const Ship& enemy) {
  constexpr float littleWay = 5;
  return (enemy.Owner().Position() - mine.Owner().Position()).Length() < Aim::ReachOf(mine) + littleWay;
}

// His men may win, and chain shot would take her sails before she sinks or gives up.
bool CouldBeTaken(const Ship& mine, const Ship& enemy) {
  if (enemy.IsTower || enemy.IsNamed() || enemy.debuf_P_freez || BoardingRing::IsLeftToGuns(enemy))
    return false;
  const Tovar* chain = FindTovar(TowarListLoad::singletone->Tovars, "AmmoK02");
  return !BoardingCrews::WouldBeat(mine, enemy) && Prize::IsTakenWith(*chain, enemy);
}

bool LiesAlongside(const Ship& mine, const Ship& enemy) {
  constexpr float alongside = 2.5f;
  return (enemy.Owner().Position() - mine.Owner().Position()).Length() < alongside;
}

// He lies alongside, as if that were enough to board her, or has her before his guns and weakened. Whoever
// has won a fight, and never heard of it, has time to listen on his way to the next one.
bool IsChanceToBoard(const Ship& mine, const Ship& enemy) {
  if (!Introductions::Knows(Topic::Boarding)) return !Introductions::AwaitsFirstVictory();
  bool isWeakened = BoardingCrews::AreShaken(enemy) || enemy.debuf_P_slow;
  float distance = (enemy.Owner().Position() - mine.Owner().Position()).Length();
  return LiesAlongside(mine, enemy) || (isWeakened && distance < Aim::ReachOf(mine));
}

// While he keeps his course. Whoever hangs on astern, or keeps her distance, never comes before his guns.
bool ComesUp(const Ship& mine, const Ship& enemy, bool isTold) {
  constexpr float clearly = 0.15f;  // so much nearer in a second
  if (!enemy.rigidBody) return false;
  Vec3 there = mine.Owner().ToLocal(enemy.Owner().Position());
  Vec3 way = enemy.Owner().Position() - mine.Owner().Position();
  float offBow = std::atan2(std::abs(there.x), -there.z) * RadToDeg;
  float nearer = Dot(mine.rigidBody->velocity - enemy.rigidBody->velocity, way.Normalized());
  return isTold ? offBow < 110 && nearer > 0 : offBow < 80 && nearer > clearly;
}

bool AreBowGunsFiring(const Ship& mine) {
  return std::ranges::any_of(mine.Owner().GetAllBelow<AditionalCanons>(),
                             [](const auto& guns) { return guns->isFrontCannons() && guns->shoots > 0; });
}

// In a lane of their guns, as he sees it.
bool IsAimedAt(const Ship& mine) {
  for (const Telegraph& lane : World::All<Telegraph>()) {
    if (lane.IsCircle() || !lane.GetVisiblity || lane.IsPlayers()) continue;
    if (std::ranges::any_of(lane.MyTargets, [&mine](const Ref<Ship>& ship) { return ship == &mine; }))
      return true;
  }
  return false;
}

// He lies in a circle where something will strike: what he has called down himself surprises anybody.
bool IsStruckSoon(const Ship& mine, const Ship& enemy) {
  for (const Telegraph& zone : World::All<Telegraph>()) {
    if (!OrdersInFight::IsAboutToStrike(zone, mine) || !(zone.DmgFromMe || MayNeedHelpWith(enemy))) continue;
    if ((zone.Owner().Position() - mine.Owner().Position()).Length() < zone.Radius) return true;
  }
  return false;
}

// Whoever has just called up the arms that hold his ship.
Ref<Ship> CallerOfOctopus(const Ship& mine) {
  if (!mine.OctoOnMe) return {};
  auto calls = [&](const Ref<Ship>& ship) {
    return ship && ship->IsEnemyOf(mine) && ship->Artef_Octo + ship->Artef_OctoKraken > 0;
  };
  auto caller = std::ranges::find_if(Ship::ShipsArray, calls);
  return caller == Ship::ShipsArray.end() ? nullptr : *caller;
}

// What to do about her sails, by where his chain shot is. `toBuy` leaves a market open; where nobody sells
// it, he says nothing.
std::string AboutChainShot(const char* loaded, const char* aboard, const char* toBuy) {
  auto isLoaded = [](const char* kind) {
    return HelmState::SelectedAmunition && HelmState::SelectedAmunition->_ID == kind;
  };
  if (std::ranges::any_of(ChainShot, isLoaded)) return *loaded ? Words(loaded) : "";
  if (Readiness::HasChainShot()) return Words(aboard);
  std::string market = NearestTown::With(NearestTown::Market);
  return market.empty() ? "" : TellOf(toBuy, market);
}

// Whoever has lost her sails can neither run nor keep away.
std::string HowToSlowHer() { return AboutChainShot("", "mate_chain_shot", "mate_lacks_chain_shot"); }

// Without chain shot grapeshot takes a prize, too.
bool IsGrapeshotWanted(const Ship& prize) {
  const Tovar* grapeshot = FindTovar(TowarListLoad::singletone->Tovars, *Grapeshot);
  return !Readiness::HasChainShot() && IsAboard(Grapeshot) && Prize::IsTakenWith(*grapeshot, prize);
}

// That is enough to learn for the moment.
std::string WhatBoardingTakes(const Ship& enemy) {
  Introductions::PutOff();
  if (Prize::IsWanted(enemy) && IsGrapeshotWanted(enemy)) return Words("mate_spare_grapeshot");
  return AboutChainShot("mate_boarding_loaded", "mate_before_boarding", "mate_boarding_lacks");
}

// Why the guns are silent, and what to do about it.
std::string HowToSparePrize(const Ship& prize) {
  if (IsGrapeshotWanted(prize)) return Words("mate_spare_grapeshot");
  std::string words = AboutChainShot("", "mate_spare_load", "mate_boarding_lacks");
  return words.empty() ? Words("mate_spare_prize") : words;
}

}  // namespace

// In quarters of a second. Whoever only passes a fort is out of its reach by then.
static constexpr int TooLong = 160;

// Whoever still fights, and has slipped out of reach, keeps him waiting as one does who is never before his
// guns.
bool FightAdvice::IsShotWanting(const Ship& mine, const Ship& enemy) {
  bool isNear = IsNearlyInReach(mine, enemy);
  hasMet |= isNear;
  bool hasSlippedAway = hasMet && !enemy.IsTower && !enemy.ESC_SURREND;
  return AreGunsLoaded(mine) && (isNear || hasSlippedAway);
}

// Nobody helps him to fight then.
bool FightAdvice::Flees() const {
  return given == FightOrder::Flee || given == FightOrder::Escape || NewControlling::singletone->IsRunning();
}

bool FightAdvice::IsCircling() const {
  constexpr int longEnough = 56;  // an approach takes up to 13 seconds
  return quartersInVain > longEnough && !Flees();
}

// It stays where it is: nobody has to go near. But whoever has fired at it or at its neighbour, or comes past
// again and again, means to take it.
bool FightAdvice::OnlySailsPast(const Ship& mine, const Ship& tower) const {
  bool isFought = tower.lastHitedBy == &mine || takesFort || quartersInVain > TooLong;
  float distance = (tower.Owner().Position() - mine.Owner().Position()).Length();
  return tower.IsTower && !isFought && distance > Aim::ReachOf(mine);
}

// She runs, or both sail in circles: then she often comes up as soon as he keeps his course. Once she does
// not, he hears what to do instead, and no more of it.
std::string FightAdvice::HowToCatch(const Ship& enemy) {
  constexpr float inRags = 0.25f, nearlySunk = 0.2f;
  bool isAtAnchor = enemy.ParamsLink->Base_Speed == 0;
  bool isCaught = isAtAnchor || enemy.IsTower || BoardingRing::IsShown(enemy) || IsAiming(*B_Core::MyShip) ||
                  V_math::Share(enemy.parus_HP, enemy.Max_HP_parus) < inRags ||
                  V_math::Share(enemy.case_HP, enemy.Max_HP_case) < nearlySunk;
  bool runs = enemy.ESC_SURREND && IsNewcomer();
  if (!enemy.ESC_SURREND && !ComesUp(*B_Core::MyShip, enemy, ofCatching.hasBegun)) {
    if (ofCatching.hasBegun) ofCatching.quarters = 0;
    return "";
  }
  if (!ofCatching.IsDueSince(!isCaught && (runs || IsCircling()))) return "";
  return enemy.ESC_SURREND ? HowToSlowHer() : Words("mate_sail_on");
}

// Whoever can't point at the ring hears on which side it lies: it may be behind him, or behind an island.
std::string FightAdvice::HowToBoard(const Ship& mine, const Ship& enemy) {
  if (std::string first = WhatBoardingWants(mine, enemy); !first.empty()) return first;
  InputDevice device = Input::LastDevice();
  if (device != InputDevice::Pad)
    return Words(device == InputDevice::Touch ? "mate_board_tap" : "mate_board_click");
  given = OrdersInFight::TowardRing(mine, *BoardingRing::Of(enemy), given);
  const int side = Wavers() || LandAhead::IsCried() ? 0 : OrdersInFight::SideOf(given);
  return Words(side < 0 ? "mate_board_left" : side > 0 ? "mate_board_right" : "mate_board");
}

// Whoever has hardly boarded anybody hears what it takes while there is time: the next volley may end it.
std::string FightAdvice::HowToTakeHer(const Ship& mine, const Ship& enemy) {
  constexpr int longEnough = 4;  // quarters of a second
  bool couldTakeHer = !IsUsedToBoarding() && CouldBeTaken(mine, enemy);
  quartersOfChance = couldTakeHer && IsChanceToBoard(mine, enemy) ? quartersOfChance + 1 : 0;
  if (!couldTakeHer) return "";
  bool isDue = quartersOfChance >= longEnough && Introductions::Tell(Topic::Boarding);
  return ofBoarding.IsDueSince(isDue) ? WhatBoardingTakes(enemy) : "";
}

// He turns her by keys or buttons, though one press on the sea would do: many try that in peace alone.
std::string FightAdvice::HowHelmsmanHelps() {
  InputDevice device = Input::LastDevice();
  bool couldPoint = SavesManager::Instance->Settings().clickToSwim && device != InputDevice::Pad;
  bool isOfUse = couldPoint && OrdersInFight::SideOf(given) != 0 && !LandAhead::IsCried();
  bool isNews = isOfUse && !Introductions::Knows(Topic::Helmsman) && Introductions::Tell(Topic::Helmsman);
  if (!ofHelmsman.IsDueSince(isNews)) return {};
  return Words(device == InputDevice::Touch ? "mate_helm_tap" : "mate_helm_click");
}

// What a captain does not know yet, and sees now.
std::string FightAdvice::WhatIsNew(const Ship& mine, const Ship& enemy) {
  if (!enemy.canBeTargeted && ofDiving.IsDueSince(given == FightOrder::CloseIn)) return Words("mate_dives");
  if (enemy.Artef_Shld > 0 && ofShield.IsDue()) return Words("mate_shield");
  bool hasNoRing = enemy.IsNamed() || BoardingRing::IsLeftToGuns(enemy);
  bool meansToBoard = enemy.debuf_P_freez || AreSailsAimedAt(enemy) || LiesAlongside(mine, enemy);
  if (hasNoRing && ofNoPrize.IsDueSince(meansToBoard))
    return Words(enemy.IsNamed() ? "mate_no_prize" : "mate_left_to_guns");
  bool mayBoardUs = !enemy.IsTower && !enemy.IsCaptains();
  if (ofRags.IsDueSince(mayBoardUs && BoardingRing::IsShown(mine))) return Words("mate_adrift");
  if (Ref<Ship> caller = CallerOfOctopus(mine)) ofCaller = TellOf("mate_octopus", NameOf(*caller));
  if (IsNewcomer() && ofOctopus.IsDueSince(!ofCaller.empty())) return ofCaller;
  bool lacksGunners = given == FightOrder::Load && Readiness::IsShortOfGunners();
  if (lacksGunners && Introductions::Tell(Topic::Crew) && ofGunners.IsDue()) return TellOfFewGunners();
  // Grapeshot, as the last fight has left it in the guns. Chain shot hardly flies less far.
  constexpr float clearly = 2;
  float lead = LeadOfRoundShot();
  if (lead >= clearly && !IsAiming(mine) && !HasToSparePrize() &&
      ofShortShot.IsDueSince(!firedAt && IsBeyondReach(mine, enemy, lead)))
    return Words("mate_short_shot");
  if (std::string helm = HowHelmsmanHelps(); !helm.empty()) return helm;
  if (IsNewcomer() && ofRedWater.IsDueSince(wasAimedAt)) return Words("mate_red_water");
  if (IsNewcomer() && ofBowGuns.IsDueSince(AreBowGunsFiring(mine))) return Words("mate_bow_guns");
  // His task is not done by sinking her. What he has loaded may do without chain shot.
  const Tovar* shot = HelmState::SelectedAmunition;
  bool doesWithout = !Readiness::HasChainShot() && shot && Prize::IsTakenWith(*shot, enemy);
  if (Prize::IsWanted(enemy) && !BoardingRing::IsShown(enemy) &&
      ofPrize.IsDueSince(!doesWithout && Introductions::Tell(Topic::Boarding)))
    return WhatBoardingTakes(enemy);
  return {};
}

void FightAdvice::LookAtVolley(const Broadside& volley) {
  ofVolley = TellOf(OrdersInFight::WordsFor(volley).data(), ToText(volley.Hits()), ToText(volley.ZalpMAX));
  quartersOfVolley = 0;
  firedAt = volley.AimedAt();
  takesFort = firedAt && firedAt->IsTower;
  // Whoever has heard how she could be boarded, and goes on with other shot, rather sinks her.
  constexpr int heard = 8;
  if (ofBoarding.said >= heard && !IsForSails(volley.Zalp_CANON_TOVAR)) ofBoarding.quarters = 0;
  if (volley.Hits() > 0) quartersInVain = 0;
  turn = LandAhead::None;
}

// Nobody talks to him while he may be about to fire, unless he has let many such moments pass.
bool FightAdvice::IsInVain() const {
  constexpr int muchTooLong = 240;
  if (quartersInVain <= TooLong || Flees()) return false;
  return quartersInVain > muchTooLong || !IsAiming(*B_Core::MyShip);
}

std::string FightAdvice::HowVolleyWent() {
  constexpr int landed = 6, told = landed + 14;
  return ++quartersOfVolley > landed && quartersOfVolley <= told ? ofVolley : "";
}

// Whoever has just been told to turn to one side hears nothing rather than the other one, until he has fired.
bool FightAdvice::Wavers() {
  using enum LandAhead::Side;
  constexpr int patience = 20;
  if (++quartersOfTurn > patience) turn = None;
  bool isCried = LandAhead::IsCried();
  auto side = isCried ? LandAhead::Cried() : LandAhead::Side(OrdersInFight::SideOf(given));
  if (!isCried && side != None && side == -turn) return true;
  if (side != None) {
    turn = side;
    quartersOfTurn = 0;
  }
  LandAhead::Advise(turn);
  return false;
}

void FightAdvice::Rest() {
  ++quartersOfTurn;
  ofVolley.clear();
  LandAhead::Advise(LandAhead::None);
  given = FightOrder::None;
  ofOctopus = ofDiving = ofCatching = ofGunners = ofNoPrize = ofRags = ofShortShot = {24};
  ofPrize = ofRing = {32};
  if (IsNewcomer()) ofBoarding = {24};
  ofCaller.clear();
  firedAt = {};
  takesFort = hasMet = false;
  quartersInVain = 0;
}

// His task wants them unharmed for a while: then only what threatens his own ship is worth a word.
std::string FightAdvice::WhatThreatens(const Ship& mine, const Ship& enemy) {
  if (IsStruckSoon(mine, enemy)) return Words("mate_strikes");
  given = OrdersInFight::Next(mine, enemy, given);
  return given == FightOrder::Escape ? Words(OrdersInFight::WordsOf(given)) : "";
}

std::string FightAdvice::Next(const Ship& enemy) {
  const Ship& mine = *B_Core::MyShip;
  if (IsFireHeld() || IsVictoryHeld()) return WhatThreatens(mine, enemy);
  quartersInVain += IsShotWanting(mine, enemy) && !Flees();
  if (NewControlling::PointTarget && !HelmState::BoundFor) Introductions::Meet(Topic::Helmsman);
  wasAimedAt = wasAimedAt || IsAimedAt(mine);
  // With land ahead nobody sails straight on.
  if (std::string words = LandAhead::IsCried() ? "" : HowToCatch(enemy); !words.empty()) return words;
  if (IsStruckSoon(mine, enemy)) return Words("mate_strikes");
  if (BoardingRing::IsShown(enemy) && BoardingCrews::WouldBeat(mine, enemy))
    if (std::string few = WhyFewWouldBoard(mine); !few.empty() && ofRing.IsDue()) return few;
  bool isNews = IsPrize(mine, enemy) && ofRing.IsDue();
  if (isNews || IsBoardingDue(mine, enemy)) return HowToBoard(mine, enemy);
  if (BoardingRing::IsAboutToBoard(enemy))
    return DoGunsFireByThemselves() ? Words("mate_spares") : HowToBoard(mine, enemy);
  if (IsChainShotSpent(mine, enemy)) return HowToSinkHer(mine, enemy);
  if (enemy.ESC_SURREND) return BoardingRing::IsShown(enemy) ? "" : Words("mate_runaway");
  const Ship& meant = OrdersInFight::WhomToFireAt(mine, enemy);
  given = OrdersInFight::Next(mine, meant, given);
  // Nobody turns away from a prize that waits for him.
  if (OrdersInFight::IsCourse(given) && IsPrize(mine, meant)) {
    if (MayNeedHelpWith(meant) || IsCircling()) return HowToBoard(mine, meant);
    given = FightOrder::None;
    return "";
  }
  bool isLost = given == FightOrder::Flee || given == FightOrder::Escape || given == FightOrder::Stand;
  if (std::string words = isLost ? "" : HowToTakeHer(mine, enemy); !words.empty()) return words;
  bool isOfMoment = given == FightOrder::Fire || given == FightOrder::LongShot || given == FightOrder::Finish;
  if (std::string news = isOfMoment ? "" : WhatIsNew(mine, enemy); !news.empty()) return news;
  std::string volley = HowVolleyWent();
  if (!volley.empty() && (given == FightOrder::Load || !MayNeedHelpWith(enemy))) return volley;
  // Whoever knows how it is done hears it again once both sail in circles.
  if (given == FightOrder::Spare) return HowToSparePrize(meant);
  bool mustHear = MayNeedHelpWith(enemy) || IsCircling() || isLost;
  if (!mustHear || OnlySailsPast(mine, meant)) return {};
  if (Wavers()) given = FightOrder::None;
  if (given == FightOrder::None || (OrdersInFight::IsCourse(given) && LandAhead::IsCried())) return {};
  bool needsNoName = OrdersInFight::IsOfOwnShip(given) || IsAlone(meant);
  return (needsNoName ? "" : NameOf(meant) + "\n") + Words(OrdersInFight::WordsOf(given));
}
