/*
 * Runs a place at sea from the moment its story step comes up until the story is told to go on.
 * About once a second Look compares the story with the state of the place, arms or disarms it,
 * sends out the ships of its lairs and checks which foes are afloat. The visit to the circle is
 * checked in each frame. When nothing is left to do the state is Done, and Answer hands over to
 * Events once the fight is over. The places share ANY_MICRO_EVENT, so the state has to change
 * through Become.
 */
#include "game/events/micro_event.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/wake.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/ships/b_core.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_spoun.h"
#include "game/ships/ship_state.h"
#include "game/world/guide_marks.h"
#include "game/world/life/gates.h"
#include "game/world/life/taken_along.h"
#include "game/world/new_global_map.h"

static const ComponentClass<MicroEvent> registered("MicroEvent");

namespace {

// Distances, squared.
constexpr float InCircle = MicroEvent::CircleRadius * MicroEvent::CircleRadius, OutOfCircle = 9,
                InSight = 1500;

// What swims has its host somewhere below it.
Ref<ShipState> ShipOf(const Object& piece) { return piece.GetBelow<ShipState>(Among::All); }

void ShowQuestSign(const ShipState& ship, bool on) {
  if (ship.MyMarker) ship.MyMarker->Get<SeaMarker>()->QuestSign->SetActive(on);
}

// By ships that a script has sent after him. One fight at a time.
bool IsHunted() {
  // Launch sets InitedFromHere, so foes that lay at a place from the start do not count here.
  return std::ranges::any_of(AllShips(), [](const Ref<ShipState>& ship) {
    return ship && ship->InitedFromHere && ship->IsEnemy() && !ship->DEFEATED && !ship->ESC_SURREND;
  });
}

bool IsAfloat(const Ref<ShipState>& ship) { return ship && !ship->DEFEATED; }

// The ship comes to a stop while the captain reads on.
void LowerSails() {
  ShipState& ship = *MyShip();
  // Only a cap: a ship at 2 drops to 0.6, one at 0.3 keeps her speed.
  ship.Ship_CurrentSpeed = std::min(ship.Ship_CurrentSpeed, 0.6f);
  NewControlling::singletone->HeaveTo();
}

void Launch(const ShipSpoun& lair, const ShipParams& shipClass, const std::shared_ptr<NewEvent>& sender,
            List<Ref<ShipState>>& enemies) {
  Vec3 place = lair.Owner().Position();
  Ref<ShipState> ship =
      StateOf(B_Core::MySelf->InitShipAsPlayer(shipClass, {.Flag = shipClass.Fraction,
                                                           .Frac = shipClass.Fraction,
                                                           .SpounX = place.x,
                                                           .SpounY = place.z,
                                                           .Angle = lair.Owner().Euler().y,
                                                           .isAI = true,
                                                           .TargetSpped = lair.Allay ? 0 : 0.6f,
                                                           .isqwest = !lair.Allay,
                                                           .isQwestChangeTeam = !lair.Allay}));
  // An ally is not entered among the enemies, so nobody has to sink her, and without a sender
  // IsHunted passes her over.
  if (!ship || lair.Allay) return;
  ship->InitedFromHere = sender;
  enemies.push_back(ship);
}

}  // namespace

void MicroEvent::Fields(FieldList& f) {
  f.Shared("ANY_MICRO_EVENT", &ANY_MICRO_EVENT);
  f.Game("MyCMDindex", &MicroEvent::MyCMDindex);
  f.Game("CHECK_VISIT", &MicroEvent::CHECK_VISIT);
  f.Game("CHECK_KILL", &MicroEvent::CHECK_KILL);
}

void MicroEvent::Become(State next) {
  state = next;
  // Counted anew over all places, since another one may still be waiting when this one stops. The
  // own state must be set before that.
  ANY_MICRO_EVENT = false;
  for (const MicroEvent& place : World::All<MicroEvent>()) ANY_MICRO_EVENT |= place.state == State::Awaiting;
}

const CMD& MicroEvent::Step() const { return MyEvent->SCR[MyCMDindex]; }

bool MicroEvent::IsAwaited() const {
  // This kraken's call may be answered at any time.
  if (MyEvent->ID.find("Ragu_kraken") != std::string::npos && MyCircle && MyCircle->IsActive())
    return V_Core::Main_Gameplay;
  return MyEvent->ENABLE == 1 && MyEvent->EXE == MyCMDindex && Landings::DaysOfRest(Step()) == 0;
}

bool MicroEvent::IsTold(const NewEvent& story, int step) { return story.ENABLE == 0 && story.EXE > step; }

Vec3 MicroEvent::Goal() const { return (MyCircle ? *MyCircle : Owner()).Position(); }

// From the nearest part of her keel: a long ship is there with her bow.
float MicroEvent::WayToShip() const {
  const Object& ship = MyShip()->Owner();
  Vec3 way = ship.ToLocal(Goal());
  // Only what lies beyond half her length counts lengthwise. For a ship 4 long and a goal 5 ahead
  // and 1 abeam that leaves 3, and the result is 1 + 9 = 10. It is a square, to be compared with
  // squares such as InCircle, 1.4 * 1.4 = 1.96.
  float beyondBow = std::max(std::abs(way.z) - ship.Get<Wake>()->length / 2, 0.0f);
  return way.x * way.x + beyondBow * beyondBow;
}

// Since before the place was built: she has been called there, and comes anew when she has sailed away.
bool MicroEvent::LiesInCircle() const {
  return MyCircle && ReqToKill.empty() && MyShip() && WayToShip() < InCircle;
}

void MicroEvent::OnCreated() { MyCircle = Owner().Child("StarsTarget(Clone)"); }

void MicroEvent::OnFirstRun() {
  // The foes are gathered first, because LiesInCircle and Arm both read ReqToKill.
  for (Object* piece : Owner().Children())
    if (Ref<ShipState> ship = ShipOf(*piece)) ReqToKill.push_back(ship);
  IsAwaited() && !LiesInCircle() ? Arm() : Disarm();
  // The story has already passed this step, so a place built anew shows its gates open and its
  // fires burning.
  if (MyEvent->EXE > MyCMDindex) Celebrate();
}

// ---- while the script stands here

void MicroEvent::Arm() {
  Become(State::Awaiting);
  // Both may turn out false where there is neither a circle nor a foe afloat. Look then answers as
  // soon as a lair has sent its ships.
  CHECK_VISIT = static_cast<bool>(MyCircle);
  CHECK_KILL = std::ranges::any_of(ReqToKill, IsAfloat);
  if (MyCircle) MyCircle->SetActive(true);
  for (const Ref<ShipSpoun>& lair : Owner().GetAllBelow<ShipSpoun>()) lair->AlreadySpouned = false;
  int faction = Step().param_int[1];
  for (Object* piece : Owner().Children()) {
    Ref<ShipState> ship = ShipOf(*piece);
    if (!ship) continue;
    piece->SetActive(true);
    ship->IsQwest = true;
    // A negative number leaves the ships the flags they have.
    if (faction >= 0) {
      ship->SetFlag(faction, false);
      ship->SetFlag(faction + 100, true);
    }
    ship->SetAllayOrEnemyView();
    ShowQuestSign(*ship, true);
  }
  ShipState::RecalcShipList();
  NewControlling::ResetTimers();
}

void MicroEvent::Disarm() {
  Become(State::Resting);
  CHECK_VISIT = CHECK_KILL = false;
  if (MyCircle) MyCircle->SetActive(false);
  for (Object* piece : Owner().Children()) {
    Ref<ShipState> ship = ShipOf(*piece);
    if (!ship) continue;
    ShowQuestSign(*ship, false);
    // Unarmed ships vanish with the task, while those with guns stay in the scene.
    if (!ship->HasGuns()) piece->SetActive(false);
  }
}

void MicroEvent::OnFrame() {
  constexpr float period = 1.1f;
  if (Now::Map() || !Now::Settled() || !MyShip()) return;
  UpdateStars += Time::Frame();
  // UpdateStars starts at 3, above the period, so the first frame that gets here looks around at
  // once.
  if (UpdateStars >= period) Look();
  if (state == State::Awaiting) {
    GuideMarks::Instance->PointTo(Goal());
    CheckVisit();
  }
  // Done is kept until the fight is over. Answer then sets the place to Resting, so the story is
  // not answered again in the next frame.
  if (state != State::Done || Now::Combat()) return;
  LowerSails();
  Answer();
}

void MicroEvent::Look() {
  UpdateStars = 0;
  // Whoever still lies here when the script comes back to this step would be called again at once.
  bool isAwaited = IsAwaited() && (state != State::Resting || WayToShip() > OutOfCircle);
  // True when the two disagree: awaited but still at rest, which arms the place, or no longer
  // awaited but not at rest, which disarms it. A resting place is armed only while the ship is
  // more than 3 units off, whereas the circle itself reaches 1.4.
  if (isAwaited == (state == State::Resting)) isAwaited ? Arm() : Disarm();
  TellOfVictory();
  if (IsTold(*MyEvent, MyCMDindex)) TakenAlong::From(Owner());
  if (state != State::Awaiting) return;
  // SendShips must come last, since it launches ships: during a tournament or while he is hunted
  // it is not called at all.
  bool haveCome = !Now::Tournament() && !IsHunted() && SendShips();
  if (!CHECK_KILL && !CHECK_VISIT) {
    if (haveCome) Answer();
    return;
  }
  // This can only clear the flag. Ships from the lairs join ReqToKill, so where foes were afloat
  // at the start these must be sunk too, but where there were none they do not hold up the visit.
  CHECK_KILL &= std::ranges::any_of(ReqToKill, IsAfloat);
  if (!CHECK_KILL && !CHECK_VISIT) Become(State::Done);
}

// A class that does not exist is asked for again, and sends nobody.
bool MicroEvent::SendShips() {
  bool haveCome = false;
  Vec3 mine = MyShip()->Owner().Position();
  for (const Ref<ShipSpoun>& lair : Owner().GetAllBelow<ShipSpoun>()) {
    // InSight is a square as well: 1500 means a little under 39 units.
    if (lair->AlreadySpouned || V_math::FindDistance3D_opt(lair->Owner().Position(), mine) >= InSight)
      continue;
    const ShipParams* shipClass = ShipListLoader::Find(lair->ShipID);
    if (!shipClass) continue;
    // Marked before the launch, so a lair whose ship could not be made is not tried again until
    // Arm resets it.
    lair->AlreadySpouned = haveCome = true;
    Launch(*lair, *shipClass, MyEvent, ReqToKill);
  }
  if (!haveCome) return false;
  FightCounters::Forget(*MyEvent);
  ShipState::RecalcShipList();
  NewControlling::ResetTimers();
  areShipsOut = true;
  return true;
}

// The script may have gone on, and count them.
void MicroEvent::TellOfVictory() {
  if (!areShipsOut || Now::Combat() || std::ranges::any_of(ReqToKill, IsAfloat)) return;
  // Cleared before Events is called, so one victory is told once.
  areShipsOut = false;
  Events::Singletone->NEW_DisablingEnablingEventsPoint(MyEvent.get());
}

bool MicroEvent::IsHalfWon() const {
  // Of three ships with one sunk, some are afloat but not all, which makes it half won. With none
  // or all three sunk it is not.
  return areShipsOut && std::ranges::any_of(ReqToKill, IsAfloat) && !std::ranges::all_of(ReqToKill, IsAfloat);
}

void MicroEvent::CheckVisit() {
  // The foes come first: while CHECK_KILL stands, lying in the circle does not count. Arm sets
  // CHECK_VISIT only where there is a circle, which is why MyCircle is used below without a test.
  if (!CHECK_VISIT || CHECK_KILL || Now::Combat() || WayToShip() >= InCircle) return;
  CHECK_VISIT = false;
  MyCircle->SetActive(false);
  Celebrate();
  Become(State::Done);
}

// ---- when it is done

void MicroEvent::Celebrate() const {
  for (const Ref<Gates>& gates : Owner().GetAllBelow<Gates>()) gates->Opened = true;
  for (Object* piece : Owner().Children())
    if (Ref<ParticleSystem> fire = piece->Get<ParticleSystem>()) fire->emits = true;
}

void MicroEvent::Answer() {
  // At rest before Events runs, so that whatever it starts finds ANY_MICRO_EVENT already counted
  // without this place.
  Become(State::Resting);
  MyEvent->Answer_FORVARD = true;
  Events::Singletone->NEW_DisablingEnablingEventsPoint(MyEvent.get());
}
