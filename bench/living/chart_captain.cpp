/*
 * Plays the game frame by frame with its chart open. The constructor brings a new game to the
 * chart, SailTo moves the ship along her route, and Land, DoWhatWaits or SailThrough then settle
 * what is at the place where she lies, so they belong after the voyage. Time goes through
 * PassTime, which sets the clock with it, and gold is noted by Book as the change of the purse
 * around a deed. Read closes whatever page is open and lets a frame pass, in which the scripts can
 * move on. A rise in defeats tells SailTo to break off.
 */
#include "bench/living/chart_captain.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "bench/best.h"
#include "bench/living/fleet.h"
#include "engine/base/time.h"
#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/fight_offer.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/landings.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/prices.h"
#include "game/events/town_offer.h"
#include "game/events/town_task.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/services/local_server.h"
#include "game/services/vandrelok_properties.h"
#include "game/ships/ship_state.h"
#include "game/town/town_detector.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"

namespace {

using enum CommandTypes;

// What takes time besides the way, in seconds.
constexpr float ToChoose = 12, ToRead = 12, ToLand = 15, ToSearch = 45, ToExplore = 180;
constexpr float AMinute = 60;

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// Who pays: a task of a faction, somebody met on the way, a legend, or a place at sea.
std::string SourceOf(const NewEvent& script) {
  if (script.IS_LEGEND) return "legends";
  if (SeaOfTask(script.ID) >= 0 || script.ID.starts_with("DLC")) return "tasks";
  return script.HAVE_QWEST ? "encounters" : "places at sea";
}

// Of the ways in which a battle can end; empty when none has a script of its own.
std::string DrawEnd(const WaterMultiPhase& course) {
  // A follower named by several options stands in the list as often, and is drawn the more easily
  // for it.
  List<std::string> ends;
  for (const WaterFightTasks& task : course.tasks)
    for (const WaterFightOption& way : task.options)
      if (!way.nextQuest.empty()) ends.push_back(way.nextQuest);
  return ends.empty() ? "" : ends[Chance::stories.Range(0, ends.Count())];
}

// To which this place leads; -1 where nobody goes ashore.
int LandingBehind(const NewEvent& script, int place) {
  // The first landing after the place decides. If it belongs to another place the answer is -1,
  // without a look at later ones.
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
  // The seed comes before the scene, so that what is drawn while it opens follows from it too.
  Random::Seed(static_cast<uint64_t>(seed));
  Scenes::Open("Game");
  // No squadrons are sent until the chart is up; they are let loose again below.
  EventShipSpawner::sendsSquadrons = false;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
  // One frame passes before the first look. The ship has to be there and the game at rest before
  // the chart can be opened over it.
  do Frame();
  while (Now::Map() || !Now::Settled() || !Now::Clear() || !MyShip());
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  do Frame();
  while (!Now::Map() || !Now::Clear());
  EventShipSpawner::sendsSquadrons = true;
  DeclineLessons();
  NimbusRemoteSettings::rateMe_FirstTime = INFINITY;
  watch = Object::Create("Quay")->Add<TownDetector>();
  // Adds no time, but sets the clock to the first evening.
  PassTime(0);
}

// ---- time

static constexpr float OneEvening = 7200;

int ChartCaptain::Evening() const { return static_cast<int>(seconds / OneEvening); }

// The first evening is that of a hunt. Its four days are over on the fifth, and robbers come a week later.
void ChartCaptain::PassTime(float time) {
  static const Date first(2030, 5, 9, 20, 0);
  seconds += time;
  // At 9000 seconds it is evening 1, with 1800 seconds gone: the clock shows half past eight on
  // the second day. The hours between two evenings are skipped.
  float ofEvening = seconds - OneEvening * static_cast<float>(Evening());
  Clock::Set(first + TimeSpan::FromDays(Evening()) + TimeSpan::FromSeconds(ofEvening));
  Profile().analitics.mainGameplayTime = playedBefore + seconds;
}

// For all that isn't sailing. SailTo calls PassTime itself, so leisure doesn't stretch the way,
// and the wait without a decision goes on growing there until something is spent here.
void ChartCaptain::Spend(float time) {
  PassTime(time * leisure);
  wait = 0;
}

// What follows the calendar looks at it once a second.
void ChartCaptain::LookAround() {
  constexpr int second = 62;  // frames
  // The constants of this hour have to be in force before the frames run, or what looks at them
  // would still see the old ones.
  VandrelokProperties::Apply(LocalServer::Constants(Clock::UtcNow()));
  for (int i = 0; i < second; ++i) Frame();
  Read();
}

// ---- his books

int ChartCaptain::Book(const std::string& source, const std::function<void()>& deed) {
  // A deed that calls Book itself would be counted for both sources. Spending gives a negative
  // change.
  int before = Profile().piastresAmount;
  deed();
  int change = Profile().piastresAmount - before;
  gold[source] += change;
  return change;
}

// With 500 from trade and 2000 paid for a ship this is 500, not -1500.
int ChartCaptain::Earned() const {
  int sum = 0;
  for (const auto& [source, change] : gold)
    if (source != "ships" && source != "equipment") sum += change;
  return sum;
}

int ChartCaptain::Worth() const {
  const SaveDataProfile& profile = Profile();
  int sum = Earned();
  for (int stack = 0; stack < profile.StackCount(); ++stack) {
    // An empty stack may have no product, and -1 would reach outside the catalogue.
    if (profile.itemCount[stack] <= 0 || profile.itemProduct[stack] < 0) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
    bool isForSale = goods._Type == Tovar::SlotType::NONE || goods._Type == Tovar::SlotType::Artefact;
    // By the price of a single piece on the present sea, so the same hold can be worth something
    // else after a passage.
    if (isForSale) sum += profile.itemCount[stack] * Prices::ToSell(goods, 1, profile.map.currentMapNumber);
  }
  return sum;
}

// Goes on until no page and no message is left, as closing one may open the next. A result page
// goes before a message.
void ChartCaptain::Read() {
  while (Now::Result() || V_Message::singletone->IsOpened()) {
    Spend(ToRead);
    M_Event_ResultWin& page = *M_Event_ResultWin::singletone;
    if (Now::Result() && page.RequireChoose()) page.SelectTrophy(0);
    // Kept before the click, which may put another script in its place; the pay belongs to the one
    // whose page is being closed.
    const std::shared_ptr<NewEvent> script = Events::ShowText_Event;
    int pay = Book(script          ? SourceOf(*script)
                   : Now::Result() ? "news"
                                   : "wages",
                   [&] { Now::Result() ? page.AcceptBtnAct() : V_Message::singletone->Btns[0]->Click(); });
    if (script) paid[script->NAME] += pay;
  }
  Frame();
}

// ---- under way

// A ship with more than she can carry doesn't sail at all.
static void ThrowOverboardWhatIsTooMuch() {
  // In the order of the catalogue, each kind with all that is spare of it, until she can sail
  // again. What weighs nothing stays, since it wouldn't help.
  for (const Tovar& goods : TowarListLoad::singletone->Tovars) {
    if (FittedShip::GRUZOPODJOMmul > 0) return;
    int count = Profile().GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold);
    if (goods._Mass > 0 && count > 0) ConfigPanel::Singleton->Click_Throw_Away(goods, count);
  }
}

// The last dot of a route would close the chart.
bool ChartCaptain::SailTo(Vec2 place) {
  int lost = defeats;
  NewGlobalMap& chart = *NewGlobalMap::singletone;
  Spend(ToChoose);
  ThrowOverboardWhatIsTooMuch();
  Events::LeaveTown();
  MyShip()->InMapTown = false;
  chart.ShipGotoCoords(place.x, place.y);
  // With five dots the loop ends once SwimTo is 4. PutShipAt covers what is left, so that she lies
  // exactly at the place.
  while (NewGlobalMap::SwimTo + 1 < NewGlobalMap::MyWay.Count()) {
    // Behind a window the game gathers way.
    while (Time::Frame() == 0) LookAround();
    chart.MapCreatePath();
    chart.GlobalMapSwimming();
    PassTime(Time::Frame());
    // Counts a wait once, in the frame that crosses the minute: 59.9 and 0.2 more count, the frame
    // after doesn't. It has to stand before the sum is raised.
    waitsOfMinute += wait < AMinute && wait + Time::Frame() >= AMinute;
    wait += Time::Frame();
    longestWait = std::max(longestWait, wait);
    if (Now::Result() || V_Message::singletone->IsOpened()) Read();
    AttendToOffers();
    // The ship stays where the defeat has left her; putting her at the goal would undo that.
    if (defeats > lost) return false;
  }
  NewGlobalMap::ClearMapTrack();
  chart.PutShipAt(place);
  return true;
}

// A new offer is something to decide, so it ends the wait even if he declines it. Of those that he
// would fight he takes the first.
void ChartCaptain::AttendToOffers() {
  Events& events = *Events::Singletone;
  int before = std::exchange(offers, Events::FightBAR_cnt());
  if (offers > before) wait = 0;
  auto wanted = std::ranges::find_if(events.FightBAR, [this](const auto& offer) { return fights(*offer); });
  if (wanted == events.FightBAR.end()) return;
  // Holds the offer itself, because LeaveAll may clear the list into which the iterator points.
  const std::shared_ptr<FightOffer> offer = *wanted;
  FightOffer::LeaveAll();
  float begun = seconds;
  // Worth takes in the hold as well as the purse, so prizes and goods count for the fight, and
  // losses against it.
  int worth = Worth();
  TakeUp(offer);
  secondsOfFights += seconds - begun;
  worthOfFights += Worth() - worth;
}

// ---- where he wanted to go

void ChartCaptain::Land(const std::shared_ptr<NewEvent>& harbour) {
  Spend(ToLand);
  SavesManager::Profile()->hostTown.clear();
  watch->eventLink = harbour;
  watch->Enter_TOWN();
  Read();
  for (V_delegate* letter : {&TownOffer::task, &TownOffer::visit}) {
    // Each letter is emptied as it is called, so that it isn't delivered again in the next
    // harbour. The pages of the first are read before the second comes.
    std::exchange(*letter, {})();
    Read();
  }
}

void ChartCaptain::DoWhatWaits(const std::shared_ptr<NewEvent>& script) {
  Events& events = *Events::Singletone;
  // Kept, because the script moves on below, and the end of this method asks whether it has.
  int step = script->EXE;
  const CMD& wish = script->SCR[step];
  if (wish.type == CommandTypes::Fight) return FightAndBoard(script, step);
  if (wish.type == IfVisitLandLocation) Spend(ToExplore);
  if (wish.type == IfVisitLocationInOpenWorld) Spend(ToSearch);
  // After a defeat the step stays unanswered and can be tried again.
  if (!FightAt(wish)) return;
  // Those whom he has to sink there are sunk.
  for (CMD& behind : script->SCR)
    if (FightCounters::PlaceOfFoes(behind) == step) behind.param_int_save = behind.param_int[1];
  // The answer has to be set before the script is gone through, and a follower enabled before all
  // of them are.
  script->Answer_FORVARD = wish.WAIT;
  events.NEW_DisablingEnablingEventsPoint(script.get());
  if (wish.type == MultiPhaseSeaBattle)
    if (std::string follower = DrawEnd(*wish.waterMultiPhase); !follower.empty())
      events.EnableQuest(follower);
  events.NEW_DisablingEnablingEventsPoint();
  Read();
  if (int landing = LandingBehind(*script, step); landing >= 0) GoAshore(script, landing);
  if (script->ENABLE == 1 && script->EXE == step) AwaitItsHour(script);
}

void ChartCaptain::SailThrough(const std::shared_ptr<NewEvent>& passage) {
  int sea = Profile().map.currentMapNumber;
  DoWhatWaits(passage);
  // Both are needed: the number of the sea may change before the game is clear again. After some
  // six hundred frames it throws rather than hang.
  for (int frames = 0; Profile().map.currentMapNumber == sea || !Now::Clear(); ++frames) {
    if (frames > 600) throw GameError("nobody comes through " + passage->ID);
    Frame();
  }
}

// Some things are only there by night.
void ChartCaptain::AwaitItsHour(const std::shared_ptr<NewEvent>& script) {
  constexpr float anHour = 0.87f;
  // Tries a day at most, about 21 seconds of his time at leisure 1, and stops at the hour in which
  // the script leaves its step. If none suits, the step goes on waiting.
  for (int hour = 0, step = script->EXE; hour < 24 && script->EXE == step; ++hour) {
    NewGlobalMap::DayProcAdd(1, true);
    Spend(anHour);
    Read();
  }
}
