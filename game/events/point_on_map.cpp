/*
 * Runs a place on the sea chart that stands for one step of a script: what kind of place it is,
 * whether the ship has reached it, and what happens when the player enters. OnStep measures the
 * ship's distance and switches ClickHighlight, which other methods then read as the sign that she
 * is here. A press leads to Enter, which places the ship where that is needed, and on to CloseMap,
 * which hands over what has to run afterwards. Without MyEvent, Step gives null and OnStep does
 * nothing.
 */
#include "game/world/point_on_map.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/interface.h"
#include "engine/physics/collider.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/v_core.h"
#include "game/events/event_deep_sea.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/map_ship_ghost.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/in_front.h"
#include "game/ui/ui_tooltip.h"
#include "game/ui/v_message.h"
#include "game/ui/v_ui_sign.h"
#include "game/world/new_global_map.h"
#include "game/world/place_info.h"
#include "game/world/relief.h"
#include "game/world/weather_controller.h"

static const ComponentClass<PointOnMap> registered("PointOnMap");

// Of all places where one can land on this island she goes to the nearest, so far off that its sign is before
// her bow.
static void LieBeforeLanding(const std::string& island, Vec2 middle) {
  constexpr float away = 4;
  Vec3 there = NewGlobalMap::singletone->ShipPointVirtual;
  // Landings are measured from the middle of the island and in a larger or smaller scale than the
  // chart, so her position is converted here, and the result is converted back below.
  Vec2 ship = (Vec2{there.x, there.z} - middle) * NewGlobalMap::SCALE_COORD;
  const std::vector<Relief::Landing>& landings = Relief::Of(island).Landings();
  auto nearest = std::ranges::min_element(
      landings, {}, [ship](const Relief::Landing& landing) { return (landing.ship - ship).Length(); });
  Vec2 toSea = nearest->ship - nearest->ashore;
  // With x as the first argument, 0 points along the chart's z and 90 along its x.
  float heading = std::atan2(toSea.x, toSea.y) * RadToDeg;
  NewGlobalMap& map = *NewGlobalMap::singletone;
  // Goes `away` farther out on the line from the shore: a toSea of (3, 4) has length 5, so 4 / 5
  // of it, (2.4, 3.2), is added.
  map.PutShipAt(middle + (nearest->ship + toSea * (away / toSea.Length())) / NewGlobalMap::SCALE_COORD);
  map.ShipPoint->SetLocalEuler({0, 0, -90 - heading});
  NewGlobalMap::TurnShip(heading);
}

void PointOnMap::Fields(FieldList& f) {
  f.Shared("ClickedTown", &ClickedTown);
  f.Content("ClickHighlight", &PointOnMap::ClickHighlight);
  f.Content("MapHighlight", &PointOnMap::MapHighlight).Optional();
  f.Game("MyCMDindex", &PointOnMap::MyCMDindex);
  f.Game("mypos", &PointOnMap::mypos);
}

const CMD* PointOnMap::Step() const {
  // Null without a script or a step, and then the tests of kind below all say no.
  return MyEvent && MyCMDindex >= 0 ? &MyEvent->SCR[MyCMDindex] : nullptr;
}

bool PointOnMap::IsTown() const { return Step() && Step()->type == CommandTypes::Town; }
bool PointOnMap::IsFort() const { return Step() && Step()->type == CommandTypes::Fort; }
// A beast makes a battle of any type of step, which is why IsIsland and IsVisited ask about it
// too.
bool PointOnMap::IsBattle() const {
  return Step() &&
         (Step()->type == CommandTypes::Fight || Step()->type == CommandTypes::MultiPhaseSeaBattle ||
          Step()->type == CommandTypes::PlayerFight || Step()->type == CommandTypes::GhostPlayerFight ||
          EventDeepSea::BeastAt(*MyEvent));
}
// Nothing else of its kind stands at sea without a place of its own.
bool PointOnMap::IsIsland() const {
  return Step() && Step()->type == CommandTypes::IfVisitLocationInOpenWorld && Step()->param_str.empty() &&
         !EventDeepSea::BeastAt(*MyEvent);
}
bool PointOnMap::IsVisited() const {
  return IsTown() || (Step() && Step()->type == CommandTypes::IfVisitLocationInOpenWorld && !IsBattle());
}
std::string PointOnMap::Name() const {
  Ref<MapShipGhost> captain = Get<MapShipGhost>();
  return captain ? captain->ship.playerName : V_Localization::GetTextLang(MyEvent->NAME);
}
// -1 where no faction holds the place, since only these two types are read for one.
int PointOnMap::Faction() const { return IsTown() || IsFort() ? Step()->param_int[1] : -1; }
bool PointOnMap::IsGhostShip() const { return static_cast<bool>(Get<MapShipGhost>()); }

Vec3 PointOnMap::Front() const {
  const CMD* step = Step();
  const bool isPlace = step && step->type == CommandTypes::IfVisitLocationInOpenWorld;
  return isPlace && !step->param_str.empty() ? Quat::Yaw(step->param_flo[2]) * Forward : Vec3{};
}

// Where several lie close together, it is the nearest to where he has pointed.
bool PointOnMap::IsSought() const {
  // A ghost ship counts only if its captain is the one sought; otherwise it neither is the goal
  // nor takes that from a place farther off.
  auto isMeant = [](const PointOnMap& place) {
    return !place.IsGhostShip() || NewGlobalMap::singletone->soughtCaptain.Get() == &place;
  };
  const Vec3 selected = NewGlobalMap::singletone->MySelection->Position();
  const Vec2 goal{selected.x, selected.z};
  const float away = (goal - mypos).Length();
  if (away >= Reach || !isMeant(*this)) return false;
  // The loop meets this place too, but its distance is not less than itself. Two places equally
  // near are both sought.
  for (const PointOnMap& other : World::All<PointOnMap>())
    if (isMeant(other) && (goal - other.mypos).Length() < away) return false;
  return true;
}

void PointOnMap::OnFirstRun() {
  MyCollision = Get<Collider>();
  // Off until ShowThatShipIsHere finds the ship within reach.
  if (MyCollision) MyCollision->SetEnabled(false);
  if (Ref<V_UI_button> button = Get<V_UI_button>())
    button->DelegateAction = {this, [this] {
                                // Whoever asks for its name holds it as long.
                                if (!UITooltip::IsShown() && Time::Real() > newUntil) Enter();
                              }};
}

void PointOnMap::OnStep() {
  if (!MyEvent) return;
  Vec3 ship = NewGlobalMap::singletone->ShipPoint->Position();
  const bool isHere = (Vec2{ship.x, ship.z} - mypos).Length() < Reach;
  // Who comes to her by himself is not met by a press that was meant for the chart, or for a page over it.
  const bool hasComeNow = isHere && !ClickHighlight->IsActive() && IsBattle() && !IsSought();
  // hasComeNow holds only in the step of arrival, because the highlight is still off then; so this
  // has to come before ShowThatShipIsHere. While the map is out of reach a wait that has begun is
  // renewed, so it does not run out before the player can press.
  if (hasComeNow || (Time::Real() < newUntil && NewGlobalMap::IsOutOfReach()))
    newUntil = Time::Real() + Interface::FirstMoments;
  ShowThatShipIsHere(isHere);
  // Asked after the highlight has been set, because IsBarred reads it.
  bool isBarred = IsBarred();
  if (std::exchange(wasBarred, isBarred) != isBarred) Owner().Child("Fight")->SetActive(isBarred);
}

bool PointOnMap::IsBarred() const {
  // Towns are not guarded, and a battle is not barred by another one.
  bool isGuarded = IsFort() || (Step() && Step()->type == CommandTypes::IfVisitLocationInOpenWorld);
  return isGuarded && !IsBattle() && ClickHighlight->IsActive() && FightOffer::BeforeLanding();
}

void PointOnMap::OnDisabled() {
  // Otherwise the collider and the ship's InMapTown would stay on after the place has gone.
  if (ClickHighlight) ShowThatShipIsHere(false);
}

void PointOnMap::ShowThatShipIsHere(bool isHere) {
  // Only a change goes further. Without this, a town out of reach would set InMapTown back to
  // false in each step, even while the ship lies in another town.
  if (ClickHighlight->IsActive() == isHere) return;
  ClickHighlight->SetActive(isHere);
  if (MyCollision) MyCollision->SetEnabled(isHere);
  if (IsTown() && MyShip()) MyShip()->InMapTown = isHere;
  // Whoever has come for a battle is not asked for another one.
  if (isHere && IsBattle() && IsSought()) FightOffer::LeaveAll();
}

Ref<PointOnMap> PointOnMap::OfShip() {
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  auto distance = [&](const PointOnMap& place) { return (Vec2{ship.x, ship.z} - place.mypos).Length(); };
  Ref<PointOnMap> nearest;
  for (PointOnMap& place : World::All<PointOnMap>())
    if (place.ClickHighlight->IsActive() && (!nearest || distance(place) < distance(*nearest)))
      nearest = place;
  // A place that she has reached goes before the goal ahead; Enter accepts both.
  return nearest ? nearest : NewGlobalMap::GoalAhead();
}

void PointOnMap::CloseMap(bool withScript) {
  // Each later case replaces the one before: a beast's event the welcome of a fort, and the script
  // both. Where none applies, nothing is left to run after the map.
  V_delegate goOn;
  if (IsFort()) goOn = {this, [this] { PlaceInfo::Welcome(*this); }};
  if (const Quarry* beast = EventDeepSea::BeastAt(*MyEvent))
    goOn = {Events::Singletone, [beast] { Events::CallMonsterEvent(beast->name); }};
  if (withScript)
    goOn = {Events::Singletone,
            [event = MyEvent] { Events::Singletone->NEW_DisablingEnablingEventsPoint(event.get(), true); }};
  FightOffer::LeaveAll();
  NEW_UI_aditional::singletne->Ship_Map_TimeGoStop(std::move(goOn));
}

// An enemy stands between the captain and this place.
static void AskForFight(const PointOnMap& place, const std::string& enemy, V_delegate fight) {
  V_Message::ShowMessage(FillPlaceholder(V_Localization::GetTextLang("chart_barred"), 0, enemy),
                         "offer_fight", "cancel", std::move(fight))
      .Entitle(place.MyEvent->NAME);
}

static bool AskForFight(const PointOnMap& place) {
  std::shared_ptr<FightOffer> foe = FightOffer::BeforeLanding();
  // False means that nothing was asked, and Enter goes on.
  if (!foe || foe->IsUnseen()) return false;
  AskForFight(place, V_Localization::GetTextLang(foe->event->NAME),
              {Events::Singletone, [foe] {
                 // Looked up only when the player agrees, since the list may have changed while
                 // the question stood. If the offer has gone from it, nothing happens.
                 int index = Events::Singletone->FightBAR.IndexOf(foe);
                 if (index >= 0) Events::Singletone->FightBarAct(index);
               }});
  return true;
}

// A fight that the ship comes upon under way, while the player has pointed elsewhere.
bool PointOnMap::IsOnlyPassed() const { return IsBattle() && NewGlobalMap::IsSailing() && !IsSought(); }

void PointOnMap::EnterByKey() {
  if (!IsOnlyPassed()) return Enter();
  // The question bears the title of the place he is bound for, and names this one as the enemy in
  // the way. Agreeing enters this place, not the goal. If none is sought, this one gives the title
  // too.
  const PointOnMap* goal = this;
  for (const PointOnMap& place : World::All<PointOnMap>())
    if (place.IsSought()) goal = &place;
  AskForFight(*goal, Name(), {this, [this] { Enter(); }});
}

void PointOnMap::Enter() {
  const CMD* step = Step();
  bool isHere = ClickHighlight->IsActive() || NewGlobalMap::GoalAhead() == this;
  // The goal ahead may be entered before its highlight is on; everything else has to wait for the
  // ship.
  if (!step || !isHere || InFront::Holds(InFront::Orders) || V_Core::Pause) return;
  switch (step->type) {
    case CommandTypes::Town:
      MyEvent->Answer_FORVARD = ClickedTown = true;
      WeatherController::CalmWater();
      NewGlobalMap::singletone->PutShipAt(mypos);
      return CloseMap(false);
    case CommandTypes::Fort:
      MyEvent->Answer_FORVARD = true;
      [[fallthrough]];
    case CommandTypes::IfVisitLocationInOpenWorld:
      // Whoever has sought a beast gets it.
      if (!IsBattle() && AskForFight(*this)) return;
      // An island is approached from its seaward side, at a fort the ship stays where she is, and
      // elsewhere she is put on the place itself.
      if (IsIsland())
        LieBeforeLanding(MyEvent->ID, mypos);
      else if (!IsFort())
        NewGlobalMap::singletone->PutShipAt(mypos);
      return CloseMap(false);
    case CommandTypes::GhostPlayerFight:
    case CommandTypes::Fight:
    case CommandTypes::MultiPhaseSeaBattle:
    case CommandTypes::PlayerFight:
      NewGlobalMap::singletone->FindRoomToFight();
      if (Ref<MapShipGhost> captain = Get<MapShipGhost>()) captain->ComeAlongside();
      // Fights need their script to go on once the map is closed; the visits above do not ask for
      // that.
      return CloseMap(true);
    default:
      return;
  }
}
