/*
 * Lets a driving script replace the game's events, sail to a harbour and back, and print how far
 * an event has come. Commands take their arguments from Words and act on the game's own
 * singletons. What takes time is followed by Await, which plays frames until a condition holds, so
 * the next command finds the game in the state it needs. `played` is shared: TakeScripts fills it,
 * and PrintScript gets its source lines from there through LinesOf.
 */
#include "tools/drive/scripts.h"

#include <iostream>

#include "engine/base/text.h"
#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/town/qwest_window.h"
#include "game/ui/back_stack.h"
#include "game/ui/v_message.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "tools/drive/play.h"
#include "tools/drive/words.h"
#include "tools/make_scripts/scripts.h"

// Instead of the game's own.
static List<SourceScript> played;

void TakeScripts(Words& words) {
  std::string file = words.Next("a file, or none");
  played = ReadScripts(file == "none" ? "" : file);
  List<NewEvent> events;
  // The table gets copies because `played` has to stay filled for LinesOf.
  for (const SourceScript& script : played) events.push_back(script.event.Copy());
  Events::SetAsset(std::move(events));
}

static std::shared_ptr<NewEvent> NextScript(Words& words) {
  std::string id = words.Next("the id of a script");
  int index = Events::GetEventIndex(id);
  if (index < 0) throw GameError("there is no script " + id);
  return Events::NewEventsList()[index];
}

// ---- to a town, by the chart

static void Await(bool (*hasCome)(), const char* what) {
  constexpr int patience = 1200;
  // The condition is tested before the first frame, so what already holds costs none; after 1200
  // frames in vain it throws.
  for (int frame = 0; !hasCome(); ++frame) {
    if (frame == patience) throw GameError(std::string("waited in vain until ") + what);
    Play::Frames(1);
  }
}

// Answering one page may bring up another, so this goes on until Take gives nothing.
void AcceptPages() {
  while (V_delegate answer = BackStack::Take(*M_Event_ResultWin::singletone->MySelf)) answer();
}

static void ShowChart(bool on) {
  AcceptPages();
  if (Now::Map() != on) NewGlobalMap::singletone->ShowMap(on, {}, false);
  on ? Await([] { return Now::Map() && Now::Settled() && Now::Clear(); }, "the chart is open")
     : Await([] { return !Now::Map() && Now::Clear(); }, "the sea is seen");
}

static void SailTo(const NewEvent& harbour) {
  const CMD& town = harbour.SCR[0];
  // Tested before anything moves, so a wrong id leaves the ship and the chart as they were.
  if (town.type != CommandTypes::Town) throw GameError(harbour.ID + " is no harbour");
  ShowChart(true);
  if (town.param_int[0] != SavesManager::Profile()->map.currentMapNumber)
    MapLoader::singletone->LOAD_MAP(town.param_int[0]);
  Vec3 place = town.visualComponent->Position();
  NewGlobalMap::singletone->PutShipAt({place.x, place.z});
  NewGlobalMap::AnyMapMovement = true;
  ShowChart(false);
  Await([] { return Now::Town() || V_Message::singletone->IsOpened(); }, "the harbour has answered");
}

// Straight away from the land.
static void SailOut() {
  constexpr float wayOut = 9;
  if (!Now::Town()) return;
  AcceptPages();
  Object& ship = MyShip()->Owner();
  Vec3 town = Events::Town_Event->loadedLocation->Position(), way = ship.Position() - town;
  // Keeps the direction from the town and sets the distance: an offset of 3 and 4 has the length
  // 5, and becomes 9 * 0.6 = 5.4 and 9 * 0.8 = 7.2.
  ship.SetPosition(town + Vec3{way.x, 0, way.z}.Normalized() * wayOut + Up * ship.Position().y);
  Await([] { return !Now::Town(); }, "she has left the harbour");
}

void VisitTown(Words& words) { words.AtEnd() ? SailOut() : SailTo(*NextScript(words)); }

// ---- how far it is

static void Begin(NewEvent& script, std::string_view how) {
  if (how == "begin") return Events::Singletone->EnableQuest(script.ID);
  if (how != "offer") throw GameError("only begin or offer can stand behind a script");
  QWEST_window::Offer(script);
}

// In the words of their source.
static List<StepLine> LinesOf(const std::string& id) {
  for (const SourceScript& script : played.empty() ? ReadScripts() : played)
    if (script.event.ID == id) return script.lines;
  return {};
}

// Those in a row have to hold together: this is the first that does not.
static int FirstUnmet(const NewEvent& script) {
  // Starts at the current step and passes the conditions that are met. If steps 2 and 3 are
  // conditions and just 2 is met, it gives 3; if both are met and step 4 is no condition, it gives
  // -1.
  int i = script.EXE;
  while (i < script.SCR.Count() && script.SCR[i].IF && script.SCR[i].PassThisIF) ++i;
  return i < script.SCR.Count() && script.SCR[i].IF ? i : -1;
}

void PrintScript(Words& words) {
  std::shared_ptr<NewEvent> script = NextScript(words);
  if (!words.AtEnd()) Begin(*script, words.Next("begin or offer"));
  std::cout << script->ID << (script->ENABLE == 1 ? " runs" : " rests") << std::endl;
  const List<CMD>& steps = script->SCR;
  const List<StepLine> lines = LinesOf(script->ID);
  // The loop below uses one index for both lists, so they have to be equally long.
  if (lines.Count() != steps.Count())
    throw GameError("the sources are newer than the game's table: build first");
  int unmet = script->ENABLE == 1 ? FirstUnmet(*script) : -1;
  for (int first = 0, next = 0; first < steps.Count(); first = next) {
    while (next < steps.Count() && lines[next].line == lines[first].line) ++next;
    auto isHere = [&](int step) { return first <= step && step < next; };
    std::cout << (isHere(script->EXE) ? "> " : "  ") << lines[first].text;
    if (const auto& count = steps[first].param_int_save; count && *count > 0)
      std::cout << ", has counted " << count->ToString();
    std::cout << (isHere(unmet) ? ", not yet" : "") << std::endl;
  }
}
