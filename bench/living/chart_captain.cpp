#include "bench/living/chart_captain.h"

#include <algorithm>
#include <utility>

#include "bench/best.h"
#include "engine/assets/asset.h"
#include "engine/base/time.h"
#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/fight_offer.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/fights/squadron.h"
#include "game/events/landings.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/town_offer.h"
#include "game/events/town_task.h"
#include "game/onfoot/chest_loot.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/town/town_detector.h"
#include "game/ui/v_message.h"
#include "game/world/location_file.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"

namespace {

using enum CommandTypes;

// What takes time besides the way, in seconds. `bench/duel` and `bench/boarding` measure fights.
constexpr float ToChoose = 12, ToRead = 12, ToLand = 15, ToSearch = 45, ToFight = 75, ToLetCrewFight = 15,
                ToBoard = 120, ToHuntTreasure = 420, ToRunErrand = 150, ToExplore = 180;

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// Who pays: a task of a faction, somebody met on the way, a legend, or a place at sea.
std::string SourceOf(const NewEvent& script) {
  if (script.IS_LEGEND) return "legends";
  if (SeaOfTask(script.ID) >= 0 || script.ID.starts_with("DLC")) return "tasks";
  return script.HAVE_QWEST ? "encounters" : "places at sea";
}

// ---- whom he has to fight at a place

using Fleet = List<const ShipParams*>;

Fleet FleetOf(const WaterMultiPhase& course) {
  Fleet fleet;
  for (const WaterFightTasks& task : course.tasks)
    if (task.shipParams && !task.paramBool[0])
      for (int i = 0; i < task.paramInt[0]; ++i) fleet.push_back(task.shipParams);
  return fleet;
}

Fleet FleetAt(const std::string& place) {
  Fleet fleet;
  const LocationFile file = LocationFile::Read(Assets::Load<TextFile>("Locations/" + place)->text);
  for (const LocationFile::Thing& thing : file.things)
    if (LocationFile::IsShip(thing.kind) || LocationFile::IsSpawner(thing.kind))
      fleet.push_back(ShipListLoader::Find(thing.word.empty() ? "SYS_fort_tow" : thing.word));
  return fleet;
}

// Whom a step of a script sends.
Fleet FleetOf(const CMD& fight) {
  using namespace Squadron;
  Fleet fleet;
  for (int i = 0; i < fight.param_int_extra1.Count(); ++i)
    if (fight.param_int_extra1[i] > 0) fleet.push_back(fight.param_ship[i]);
  if (!fleet.empty()) return fleet;
  const ShipState& mine = *MyShip();
  Player player{.faction = mine.FracIndex, .hull = mine.case_HP, .maxHull = mine.Max_HP_case};
  bool isInNewWorld = Profile().map.currentMapNumber == static_cast<int>(MapTypes::NewWorld);
  for (const Group& group : GroupsOf(Terms::Of(fight), Meeting::LeftToCrew, player, DrawShare()))
    if (!group.IsAlly())
      for (const Member& one : Muster(ShipListLoader::SingletoneEnemy->ShipParams, group,
                                      DrawPools(isInNewWorld ? Pool::NewWorld : Pool::Ordinary)))
        fleet.push_back(one.params);
  return fleet;
}

// The part of his hull that they cost him, as `bench/duel` shows it: the flagship of a squadron of strength
// 100 has a third of his hull points, and takes a tenth of them; one of 250 beats him every fifth time. Ships
// seldom come at once.
float DrawDamage(const Fleet& fleet) {
  constexpr float ofEqual = 0.9f, leastLuck = 0.3f, mostLuck = 2.1f;
  float most = static_cast<float>(std::max(MyShip()->Max_HP_case.Get(), 1)), damage = 0;
  for (const ShipParams* ship : fleet) {
    float strength = static_cast<float>(ship->Base_MaxHP_Case) / most;
    damage += ofEqual * strength * strength;
  }
  return damage * Chance::show.Range(leastLuck, mostLuck);
}

// A script that has sent just these.
std::shared_ptr<NewEvent> ScriptOf(const Fleet& fleet) {
  CMD fight{.type = CommandTypes::Fight, .WAIT = true, .param_int = {0, 0, 100, 0, -1}};
  for (const ShipParams* ship : fleet) {
    fight.param_int_extra1.push_back(1);
    fight.param_ship.push_back(ship);
    fight.param_loot.push_back(ship->ShipLoot);
  }
  return std::make_shared<NewEvent>(NewEvent{.SCR = {fight}, .ENABLE = 1});
}

// Of the ways in which a battle can end; empty when none has a script of its own.
std::string DrawEnd(const WaterMultiPhase& course) {
  List<std::string> ends;
  for (const WaterFightTasks& task : course.tasks)
    for (const WaterFightOption& way : task.options)
      if (!way.nextQuest.empty()) ends.push_back(way.nextQuest);
  return ends.empty() ? "" : ends[Chance::stories.Range(0, ends.Count())];
}

// What a story gives ashore, to whoever always takes the first way.
int GoldAshore(const List<LandTaskCondition>& tasks) {
  int gold = 0;
  for (int i = 0; tasks[i].type != LandTaskTypes::End;) {
    const LandTaskCondition& task = tasks[i];
    if (task.type == LandTaskTypes::AddItem && task.intParams[0] == Tovar::PiastresIndex)
      gold += task.intParams[1];
    if (task.type == LandTaskTypes::ShowMultiChoiceWindow)
      i = task.intParams[0];
    else
      i = task.options.empty() ? task.nextTask : task.options[0].nextStepInLandQuest;
  }
  return gold;
}

// To which this place leads; -1 where nobody goes ashore.
int LandingBehind(const NewEvent& script, int place) {
  for (int i = place + 1; i < script.SCR.Count(); ++i)
    if (Landings::IsLanding(script.SCR[i])) return Landings::PlaceOf(script, i) == place ? i : -1;
  return -1;
}

// The academy teaches at sea.
void DeclineLessons() {
  for (const auto& script : Events::NewEventsList())
    if (script->ID == "Academy_welcome") script->ENABLE = 0;
}

}  // namespace

ChartCaptain::ChartCaptain(int seed) {
  Random::Seed(static_cast<uint64_t>(seed));
  Scenes::Open("Game");
  EventShipSpawner::sendsSquadrons = false;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
  do Frame();
  while (Now::Map() || !Now::Settled() || !Now::Clear() || !MyShip());
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  do Frame();
  while (!Now::Map() || !Now::Clear());
  EventShipSpawner::sendsSquadrons = true;
  DeclineLessons();
  watch = Object::Create("Quay")->Add<TownDetector>();
}

// ---- time

void ChartCaptain::Spend(float time) {
  time *= leisure;
  seconds += time;
  wait = 0;
  Profile().analitics.mainGameplayTime = playedBefore + seconds;
}

int ChartCaptain::Book(const std::string& source, const std::function<void()>& deed) {
  int before = Profile().piastresAmount;
  deed();
  int change = Profile().piastresAmount - before;
  gold[source] += change;
  return change;
}

int ChartCaptain::Earned() const {
  int sum = 0;
  for (const auto& [source, change] : gold)
    if (source != "ships" && source != "equipment") sum += change;
  return sum;
}

void ChartCaptain::Read() {
  while (Now::Result() || V_Message::singletone->IsOpened()) {
    Spend(ToRead);
    M_Event_ResultWin& page = *M_Event_ResultWin::singletone;
    if (Now::Result() && page.RequireChoose()) page.SelectTrophy(0);
    const std::shared_ptr<NewEvent> script = Events::ShowText_Event;
    int pay = Book(script ? SourceOf(*script) : "wages",
                   [&] { Now::Result() ? page.AcceptBtnAct() : V_Message::singletone->Btns[0]->Click(); });
    if (script) paid[script->NAME] += pay;
  }
  Frame();
}

// ---- under way

// The last dot of a route would close the chart.
bool ChartCaptain::SailTo(Vec2 place) {
  int lost = defeats;
  NewGlobalMap& chart = *NewGlobalMap::singletone;
  Spend(ToChoose);
  Events::LeaveTown();
  MyShip()->InMapTown = false;
  chart.ShipGotoCoords(place.x, place.y);
  while (NewGlobalMap::SwimTo + 1 < NewGlobalMap::MyWay.Count()) {
    chart.MapCreatePath();
    chart.GlobalMapSwimming();
    seconds += Time::Frame();
    wait += Time::Frame();
    longestWait = std::max(longestWait, wait);
    if (Now::Result() || V_Message::singletone->IsOpened()) Read();
    AttendToOffers();
    if (defeats > lost) return false;
  }
  NewGlobalMap::ClearMapTrack();
  chart.PutShipAt(place);
  return true;
}

void ChartCaptain::AttendToOffers() {
  Events& events = *Events::Singletone;
  int before = std::exchange(offers, Events::FightBAR_cnt());
  if (offers > before) wait = 0;
  auto wanted = std::ranges::find_if(events.FightBAR, [this](const auto& offer) { return fights(*offer); });
  if (wanted == events.FightBAR.end()) return;
  const std::shared_ptr<FightOffer> offer = *wanted;
  events.DisableAllFightBars();
  if (boards || !offer->MayBeLeftToCrew()) return FightAndBoard(offer->event, offer->step);
  Spend(ToLetCrewFight);
  LeaveToCrew(offer->event, offer->step);
}

void ChartCaptain::FightAndBoard(const std::shared_ptr<NewEvent>& script, int step) {
  constexpr int boardingsWon = 90;  // of a hundred
  Fleet fleet = FleetOf(script->SCR[step]);
  if (!Fight(script, step) || !boards || fleet.empty()) return;
  Spend(ToBoard);
  if (Chance::show.Range(0, 100) >= boardingsWon) return Sink();
  Book("chests", [] {
    ChestLoot::GiveGold();
    ChestLoot::GiveGoods();
  });
  if (const Tovar* prize = Spoils::TrophyOf(*fleet[0])) Spoils::Stow(*prize, 1);
  // She has used the first of hers, as a rule.
  if (const Tovar* artefact = fleet[0]->ArtefactOnBoard[0]) Spoils::Stow(*artefact, 1);
}

bool ChartCaptain::Fight(const std::shared_ptr<NewEvent>& script, int step) {
  Spend(ToFight);
  ShipState& mine = *MyShip();
  int left =
      mine.case_HP - RoundEven(DrawDamage(FleetOf(script->SCR[step])) * static_cast<float>(mine.Max_HP_case));
  if (left < 1) return Sink(), false;
  LeaveToCrew(script, step);
  mine.case_HP = std::min(mine.case_HP.Get(), left);
  return true;
}

void ChartCaptain::LeaveToCrew(const std::shared_ptr<NewEvent>& script, int step) {
  int kills = Profile().statistics.kills;
  // Whom a script wants boarded, he boards.
  FightCounters::CountInSender(FightCounters::Deed::Boarding, *script);
  Book("plunder", [&] { EventShipSpawner::AutoFight(*script, step); });
  if (Profile().statistics.kills == kills) ++defeats;
  Read();
}

// What that costs is the game's own rule; he comes back where he has been in a harbour last.
void ChartCaptain::Sink() {
  constexpr float toComeBack = 30;
  ++defeats;
  MyShip()->case_HP = 0;
  Ship::PlayerRespawn();
  B_Core::MyShip->WasDestroyed = false;
  B_Core::HEAL_SHIP(true);
  Spend(toComeBack);
}

// ---- where he wanted to go

void ChartCaptain::Land(const std::shared_ptr<NewEvent>& harbour) {
  Spend(ToLand);
  TownDetector::host = nullptr;
  watch->eventLink = harbour;
  watch->Enter_TOWN();
  Read();
  for (V_delegate* letter : {&TownOffer::task, &TownOffer::visit}) {
    std::exchange(*letter, {})();
    Read();
  }
}

void ChartCaptain::DoWhatWaits(const std::shared_ptr<NewEvent>& script) {
  Events& events = *Events::Singletone;
  int step = script->EXE;
  const CMD& wish = script->SCR[step];
  if (wish.type == CommandTypes::Fight) return FightAndBoard(script, step);
  Fleet fleet;
  std::string follower;
  if (wish.type == IfVisitLandLocation) Spend(ToExplore);
  if (wish.type == IfVisitLocationInOpenWorld) {
    Spend(ToSearch);
    fleet = FleetAt(wish.param_str[0]);
  } else if (wish.type == MultiPhaseSeaBattle) {
    fleet = FleetOf(*wish.waterMultiPhase);
    follower = DrawEnd(*wish.waterMultiPhase);
  }
  if (!fleet.empty()) {
    Spend(ToFight * static_cast<float>(fleet.Count() - 1) / 2);
    if (!Fight(ScriptOf(fleet), 0)) return;
  }
  script->Answer_FORVARD = wish.WAIT;
  events.NEW_DisablingEnablingEventsPoint(script.get());
  if (!follower.empty()) events.EnableQuest(follower);
  events.NEW_DisablingEnablingEventsPoint();
  Read();
  if (int landing = LandingBehind(*script, step); landing >= 0) GoAshore(script, landing);
  if (script->ENABLE == 1 && script->EXE == step) AwaitItsHour(script);
}

// From the chart nobody goes ashore, so what he does there is reckoned. What lies in chests is not.
void ChartCaptain::GoAshore(const std::shared_ptr<NewEvent>& script, int landing) {
  const CMD& step = script->SCR[landing];
  bool isErrand = step.type == GoQuestLanding;
  Spend(isErrand ? ToRunErrand : ToHuntTreasure);
  if (isErrand)
    paid[script->NAME] += Book(SourceOf(*script), [&] {
      Profile().ChangePiastres(GoldAshore(step.landTasks->conditions), false, false);
    });
  script->MoveTo(landing);
  script->Answer_FORVARD = true;
  Events::Singletone->NEW_DisablingEnablingEventsPoint(script.get());
  Read();
}

// Some things are only there by night.
void ChartCaptain::AwaitItsHour(const std::shared_ptr<NewEvent>& script) {
  constexpr float anHour = 0.87f;
  for (int hour = 0, step = script->EXE; hour < 24 && script->EXE == step; ++hour) {
    NewGlobalMap::DayProcAdd(1, true);
    Spend(anHour);
    Read();
  }
}
