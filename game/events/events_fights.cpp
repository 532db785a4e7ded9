// Fights that scripts send: offered on the chart, begun at sea, and watched to their end.

#include <algorithm>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/events/event_news.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/fight_offer.h"
#include "game/events/fights/arrival.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/ghost_ships_event_controller.h"
#include "game/events/goals.h"
#include "game/events/journal.h"
#include "game/events/journal_rules.h"
#include "game/events/last_sight.h"
#include "game/events/m_event_result_win.h"
#include "game/events/map_ship_ghost.h"
#include "game/events/micro_event.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/prize.h"
#include "game/ships/ship_report.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/introductions.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

namespace {

using enum CommandTypes;

bool IsOnThisSea(const CMD& step) {
  return step.param_int[0] == SavesManager::Profile()->map.currentMapNumber;
}

Vec3 ShipOnMap() { return NewGlobalMap::ToMap(MyShip()->Owner().Position()); }

// Nobody is attacked there. The markers know only while the chart is open.
bool IsBeforeHarbour() {
  if (Now::Map()) return MyShip()->InMapTown;
  Vec3 ship = ShipOnMap();
  return std::ranges::any_of(Events::NewEventsList(), [&](const std::shared_ptr<NewEvent>& script) {
    if (script->SCR.empty() || script->SCR[0].type != Town || !IsOnThisSea(script->SCR[0])) return false;
    const List<float>& place = script->SCR[0].param_flo;
    return Vec2{place[0] - ship.x, place[1] - ship.z}.Length() < PointOnMap::Reach;
  });
}

// Beside others one more is rare.
bool IsRoomFor(int others) {
  constexpr int most = 3;
  return others == 0 || (others < most && Chance::encounters.Range(0, 100) > (others == 1 ? 90 : 95));
}

// Several may wait for him by now, and none of them is always the last.
bool IsItsTurn() {
  auto waiting = static_cast<int>(
      std::ranges::count_if(Events::NewEventsList(), [](const std::shared_ptr<NewEvent>& script) {
        if (script->ENABLE != 1 || script->EXE >= script->SCR.Count()) return false;
        const CMD& step = script->SCR[script->EXE];
        return step.type == Fight && !step.visualComponent && IsOnThisSea(step);
      }));
  return waiting < 2 || Chance::encounters.Range(0, waiting) == 0;
}

// At sea these would come as friends, and nobody could win.
bool AreCountrymen(const CMD& step) {
  Squadron::Terms terms = Squadron::Terms::Of(step);
  return terms.faction == MyShip()->FracIndex && !terms.secondFaction;
}

bool HasInId(const NewEvent& event, std::string_view part) {
  return event.ID.find(part) != std::string::npos;
}

// The captain has not sought these foes, or has only meant to leave the chart. First he looks at them: the
// news come down beside whom he sees.
void TellWhom(int faction, const std::string& whom, int danger = 0) {
  constexpr float untilSeen = 2.5f;
  auto tell = [=] {
    if (Whereabouts::OnFoot()) return;
    V_Notify::AddNotify({.view = NewGlobalMap::singletone->FractionFlags[faction],
                         .HideTime = 8,
                         .text = ReplaceAll(V_Localization::GetTextLang("offer_met"), "$", whom),
                         .danger = danger});
  };
  Later::After(untilSeen, {Events::Singletone, tell});
}

// These have to be won. A hunt for ghosts is over with the last of them: who counts them will answer it.
bool IsStillOwed(const NewEvent& event, bool hasFled) {
  bool isGhost = event.EXE < event.SCR.Count() && event.SCR[event.EXE].type == GhostPlayerFight;
  return isGhost || (hasFled && HasInId(event, "Experimental_Weapon"));
}

// A task that he may try again waits for that at an earlier step.
void TellHowTaskStands(const NewEvent& event, int fight) {
  if (event.EXE > fight && (event.HAVE_QWEST || event.IS_LEGEND)) return EventNews::TaskMet.Raise();
  if (!event.HAVE_QWEST || event.EXE > fight || !event.SCR[fight].IF) return;
  std::string_view line = JournalRules::HasToBoard(event) ? "task_spare_her" : "task_not_so";
  EventNews::TaskMissed.Raise(
      FillPlaceholder(V_Localization::GetTextLang(line), 0, V_Localization::GetTextLang(event.NAME)));
}

bool StillFights(const Ref<ShipState>& ship) {
  return ship && !ship->is_Me && !ship->IsTower && !ship->IsCaptains() && ship->IsEnemy() &&
         !ship->DEFEATED && !ship->ESC_SURREND;
}

// She has only gone a little farther off, to come about: nobody has won or got away yet.
bool IsAnyComingBack() {
  constexpr float farOff = 28;
  return std::ranges::any_of(AllShips(), [](const Ref<ShipState>& ship) {
    return StillFights(ship) && (ship->Owner().Position() - MyShip()->Owner().Position()).Length() < farOff;
  });
}

}  // namespace

// ---- when it begins

bool Events::IsNearFight(const CMD& step, Vec2 place) {
  constexpr float reach = 0.21f;
  return std::fabs(place.x - step.param_flo[0]) < reach && std::fabs(place.y - step.param_flo[1]) < reach;
}

bool Events::IsAtFight(const NewEvent& eve, const CMD& step) {
  if (IsBeforeHarbour()) return false;
  // Whoever has the sea to himself meets only those whom he seeks.
  if (!step.visualComponent) return EventShipSpawner::sendsSquadrons;
  ShowPlace(eve, step);
  Vec3 ship = ShipOnMap();
  return !Now::Map() && IsOnThisSea(step) && IsNearFight(step, {ship.x, ship.z});
}

// A moment later he is in there, and whoever has just come would be lost before he is read of.
static bool IsEnteringHarbour() {
  Ref<PointOnMap> goal = NewGlobalMap::GoalAhead();
  return goal && goal->IsTown();
}

bool Events::MayBeginFight(const ScriptTurn& turn) {
  auto isItsOffer = [&](const std::shared_ptr<FightOffer>& offer) { return offer->event == turn.script; };
  if (!turn.script->ShowOnMap) std::erase_if(FightBAR, isItsOffer);
  return turn.script->ShowOnMap && turn.terms.CanExecuteFight && !DoneOneFightPerCheck &&
         std::ranges::none_of(FightBAR, isItsOffer);
}

// Whom he has just come out to meet would no longer count for the story that has sent him: one fight at a
// time, even before the first shot.
bool Events::IsMeetingSomebody() const {
  return FightBarEventCurrent && (!arrivals.empty() || std::ranges::any_of(AllShips(), StillFights));
}

void Events::AwaitFight(const ScriptTurn& turn) {
  const auto& [eve, ex, step, terms] = turn;
  if (!IsAtFight(*eve, step) || !MayBeginFight(turn) || !IsOnThisSea(step)) return;
  // The night for which they have waited may be over: he was on another sea, or others came first.
  if (!step.visualComponent && !StillHolds(*eve, ex)) return void(Back_TO_First_IF(*eve, ex));
  if (!Now::Map() && !step.visualComponent && AreCountrymen(step)) return;
  if (!Now::Map() && !step.visualComponent && IsMeetingSomebody()) return;
  if (!step.visualComponent && (FightOffer::IsAtPeace() || !IsItsTurn())) return;
  // Whom he seeks he finds. Of how to board he hears when he sees the ring.
  bool isPrize = JournalRules::HasToBoard(*eve);
  if (step.visualComponent)
    Introductions::Meet(Topic::Enemies);
  else if (isPrize ? !Introductions::MayTell(Topic::Boarding) : !Introductions::Tell(Topic::Enemies))
    return;
  DoneOneFightPerCheck = true;
  if (!Now::Map()) {
    if (step.visualComponent) EventShipSpawner::SetSail();
    EventShipSpawner::SpawnEnemyShip(eve, ex, false);
    if (step.visualComponent) return FightOffer::WarnOfCost(*eve, step);
    FightOffer::BeginPeace();
    FightOffer met{eve, ex};
    bool isDrawn = step.param_int_extra1.empty();
    for (const Arrival& ship : arrivals)
      if (isDrawn && ship.sender == eve) met.enemies.push_back(ship.params);
    return TellWhom(met.Faction(), V_Localization::GetTextLang(eve->NAME), met.Danger());
  }
  int hours = step.param_int[1];
  if (!IsRoomFor(FightBAR.Count()) || IsEnteringHarbour()) return;
  FightBAR.push_back(
      std::make_shared<FightOffer>(eve, ex, hours, hours, EventShipSpawner::DrawForCrew(step)));
}

// Somebody sails the captain's own ship.
void Events::AwaitDuel(const ScriptTurn& turn) {
  ChangeFightPosition(turn.step);
  if (!IsAtFight(*turn.script, turn.step) || !IsOnThisSea(turn.step)) return;
  PlayerShipConfig own;
  own.FillFromCurrentShip(false);
  MeetPlayersShip(turn, own);
}

void Events::AwaitGhost(const ScriptTurn& turn) {
  Ref<GhostShipsEventController> hunt = GhostShipsEventController::Of(*turn.script);
  // The game was closed meanwhile.
  if (!hunt) return GhostShipsEventController::Call(turn.script);
  turn.script->Answer_FORVARD = hunt->IsOver();
  hunt->ShowShips(turn.script->ShowOnMap);
  Ref<MapShipGhost> ghost = IsBeforeHarbour() ? nullptr : hunt->TestOpenWorldPosition();
  if (!ghost) return;
  Ref<ShipState> enemy = MeetPlayersShip(turn, ghost->ship);
  if (!enemy) return;
  hunt->Meet(ghost, enemy);
  TellWhom(ghost->ship.fracIndex % 100, ghost->ship.playerName, FightOffer::DangerOf(ghost->ship));
  if (SavesManager::Profile()->analitics.battlesWithGhost == 0)
    M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(
        {.title = turn.script->NAME, .text = "GhostsShips_info3"});
}

Ref<ShipState> Events::MeetPlayersShip(const ScriptTurn& turn, const PlayerShipConfig& config) {
  if (Now::Map() || !MayBeginFight(turn)) return {};
  DoneOneFightPerCheck = true;
  return EventShipSpawner::SendPlayersShip(turn.script, config);
}

const StepKinds Events::fights{
    {.type = Fight,
     .needs = {.ints = 5},
     .await = [](const ScriptTurn& turn) { Singletone->AwaitFight(turn); },
     .goals = MarkedPlace,
     .marker = {.prefix = "EPFight_", .icon = 5, .isFight = true}},
    {.type = PlayerFight,
     .needs = {.ints = 6, .floats = 2, .flags = 2},
     .await = [](const ScriptTurn& turn) { Singletone->AwaitDuel(turn); },
     .goals = MarkedPlace,
     .marker = {.prefix = "EPPlayerFight_", .icon = 5, .isFight = true}},
    {.type = GhostPlayerFight,
     .needs = {.ints = 2},
     .await = [](const ScriptTurn& turn) { Singletone->AwaitGhost(turn); },
     .goals = [](const NewEvent& script, const CMD&) { return DriftingPlaces(script); }},
};

// ---- the captain's answer

int Events::FightBAR_cnt() { return Singletone ? Singletone->FightBAR.Count() : 0; }

void Events::FightBarAct(int index) {
  const std::shared_ptr<FightOffer> offer = FightBAR[index];
  if (Now::Back()) OpenScreens::Call_BACK();
  FightOffer::LeaveAll();
  NewGlobalMap::singletone->FindRoomToFight();
  auto meet = [offer, danger = offer->Danger()] {
    constexpr int mostOffBow = 90;
    EventShipSpawner::SpawnEnemyShip(offer->event, offer->step, true, mostOffBow, offer->enemies);
    TellWhom(offer->Faction(), V_Localization::GetTextLang(offer->event->NAME), danger);
  };
  NEW_UI_aditional::singletne->Ship_Map_TimeGoStop({this, meet});
}

// With a broken hull nobody goes without his captain.
void Events::FightBarActAuto(int index) {
  if (MyShip()->debuf_C_reload) {
    V_Notify::AddNotify({.view = V_Notify::singletone->Debuf_reload,
                         .HideTime = 7,
                         .ReplaceSame = true,
                         .text = "crew_refuses",
                         .ColorRed = true});
    return EventNews::AutoFightRefused.Raise();
  }
  const std::shared_ptr<FightOffer> offer = FightBAR[index];
  // The others sail on beside him, and so do their offers.
  if (FightBAR.Count() == 1) FightOffer::BeginPeace();
  std::erase(FightBAR, offer);
  ++SavesManager::Profile()->analitics.battlesAutoCount;
  EventShipSpawner::AutoFight(*offer->event, offer->step, offer->enemies);
}

// The same press means the harbour when nobody is near. So whoever attacks people by it who have done nothing
// to him is asked.
bool Events::TakeFight() {
  std::shared_ptr<FightOffer> foe = FightOffer::OfFoe();
  if (!foe || foe->IsUnseen()) return false;
  auto take = [this, foe] {
    if (FightBAR.Contains(foe)) FightBarAct(FightBAR.IndexOf(foe));
  };
  const std::string cost = foe->BarsLanding() ? "" : FightOffer::CostOf(foe->event->SCR[foe->step]);
  if (cost.empty())
    take();
  else
    V_Message::ShowMessage(cost, "offer_fight", "no", {this, take}).Entitle(foe->event->NAME).BeginOnSecond();
  return true;
}

// The crew grumbles over each enemy that it has to let go.
void Events::LetOffersRunOut() {
  auto gone = std::erase_if(FightBAR, [](const std::shared_ptr<FightOffer>& offer) {
    if (offer->hours == 0 || --offer->hoursLeft > 0) return false;
    if (!offer->IsWithFriends()) NewControlling::singletone->ChangeMorale(-1, -2, -2);
    offer->event->Answer_BACK = true;
    return true;
  });
  if (gone > 0) FightOffer::BeginPeace();
}

// ---- how it ends

std::shared_ptr<NewEvent> Events::UnfinishedFight() const {
  if (battle) return HasBattleBegun() ? battle : nullptr;
  for (const MicroEvent& place : World::All<MicroEvent>())
    if (place.IsHalfWon()) return place.MyEvent;
  const std::shared_ptr<NewEvent>& fight = FightBarEventCurrent;
  bool isTask = fight && (fight->HAVE_QWEST || fight->IS_LEGEND);
  bool isOn = isTask && RequestEscape == 2 && IsAnyComingBack() && !FightCounters::IsWon(*fight);
  return isOn ? fight : nullptr;
}

static int warnings = 0;  // in this fight
static const FreshStart freshWarnings([] { warnings = 0; });

// Whoever has sunk a ship, or felled her last man, boards her no more. He is told before he fires, and when
// little of her is left.
static void WarnWhoHasToBoard() {
  constexpr Array<float, 2> left{{1, 0.4f}};
  if (warnings == left.Count()) return;
  auto isWanted = [](const Ref<ShipState>& ship) { return StillFights(ship) && Prize::IsWanted(*ship); };
  auto isToBeSpared = [&](const Ref<ShipState>& ship) {
    return isWanted(ship) && std::min(V_math::Share(ship->case_HP, ship->Max_HP_case),
                                      V_math::Share(ship->team_HP, ship->Max_HP_team)) <= left[warnings];
  };
  List<Ref<ShipState>> ships = AllShips();
  auto prize = std::ranges::find_if(ships, isToBeSpared);
  if (prize == ships.end()) return;
  ++warnings;
  // Named alone, she would seem to be the only one, and two of one class have one name.
  bool isOneOfMany = std::ranges::count_if(ships, isWanted) > 1;
  V_Notify::AddNotify(
      {.view = Assets::Load<Sprite>("icons/swords"),
       .HideTime = 8,
       .ReplaceSame = true,
       .text = FillPlaceholder(V_Localization::GetTextLang(isOneOfMany ? "task_spare_one" : "task_spare_her"),
                               0, ShipReport::NameOf(**prize)),
       .ColorRed = true});
}

void Events::WatchFight() {
  if (Now::Defeated()) {
    RequestEscape = 0;
    // The reaper has come for the captain, and got him.
    if (FightBarEventCurrent && HasInId(*FightBarEventCurrent, "Grim")) AnswerFight();
    return;
  }
  if (RequestEscape == 1 && NewControlling::EnemyInAGR) {
    RequestEscape = 2;
    warnings = 0;
  }
  if (RequestEscape == 2 && FightBarEventCurrent && !Now::Boarding()) WarnWhoHasToBoard();
  // Both end together.
  bool isOver = RequestEscape == 2 && !NewControlling::EnemyInAGR && ColossusAttack::AttackCount == 0 &&
                !IsAnyComingBack();
  if (isOver) EndFight();
}

// Who has lost sight of him lets him go, and comes to no second fight. In a room others may still fight her.
static void EndChase(const NewEvent& fight) {
  if (Whereabouts::InRoom()) return;
  for (const Ref<ShipState>& ship : AllShips())
    if (StillFights(ship) && ship->InitedFromHere.get() == &fight) ship->ESC_SURREND = true;
}

void Events::EndFight() {
  RequestEscape = 0;
  Introductions::PutOff();
  bool hasFled = std::ranges::any_of(AllShips(), StillFights);
  if (FightBarEventCurrent) EndChase(*FightBarEventCurrent);
  if (hasFled) {
    int_z& times = SavesManager::Statictics().timesEscaped;
    times = CappedSum(times, 1);
    Log::OutDebug("------------++++ ESCAPE");
    if (!GhostShipsEventController::GetCurrentGhostShipID().empty())
      GhostShipsEventController::ReportFight("escape");
  } else {
    LastSight::Afterwards(+[] { EventNews::GoodMoment.Raise("battle"); });
  }
  if (FightBarEventCurrent && IsStillOwed(*FightBarEventCurrent, hasFled)) FightBarEventCurrent = nullptr;
  if (FightBarEventCurrent)
    AnswerFight();
  else
    NEW_DisablingEnablingEventsPoint();
  Journal::singletone->Recalc_Reputation();
}

void Events::AnswerFight() {
  const std::shared_ptr<NewEvent> sender = std::exchange(FightBarEventCurrent, nullptr);
  const int fight = sender->EXE;
  sender->Answer_FORVARD = true;
  NEW_DisablingEnablingEventsPoint(sender.get(), true);
  TellHowTaskStands(*sender, fight);
}
