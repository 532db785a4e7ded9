#include "tools/drive/scripts.h"

#include <iostream>

#include "engine/base/text.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "tools/drive/words.h"
#include "tools/make_scripts/scripts.h"

// Instead of the game's own.
static List<SourceScript> played;

void TakeScripts(Words& words) {
  std::string file = words.Next("a file, or none");
  played = ReadScripts(file == "none" ? "" : file);
  List<NewEvent> events;
  for (const SourceScript& script : played) events.push_back(script.event.Copy());
  Events::SetAsset(std::move(events));
}

static std::shared_ptr<NewEvent> NextScript(Words& words) {
  std::string id = words.Next("the id of a script");
  int index = Events::GetEventIndex(id);
  if (index < 0) throw GameError("there is no script " + id);
  return Events::NewEventsList()[index];
}

void VisitTown(Words& words) { words.AtEnd() ? Events::LeaveTown() : Events::EnterTown(NextScript(words)); }

static void Begin(NewEvent& script, std::string_view how) {
  if (how == "begin") return Events::Singletone->EnableQuest(script.ID);
  if (how != "offer") throw GameError("only begin or offer can stand behind a script");
  script.ENABLE = 1;
  script.MoveTo(0);
  Events::Singletone->NEW_DisablingEnablingEventsPoint(&script, false, true);
}

// In the words of their source.
static List<Piece> LinesOf(const std::string& id) {
  for (const SourceScript& script : played.empty() ? ReadScripts() : played)
    if (script.event.ID == id) return script.lines;
  return {};
}

// Those in a row have to hold together: this is the first that does not.
static int FirstUnmet(const NewEvent& script) {
  int i = script.EXE;
  while (i < script.SCR.Count() && script.SCR[i].IF && script.SCR[i].PassThisIF) ++i;
  return i < script.SCR.Count() && script.SCR[i].IF ? i : -1;
}

void PrintScript(Words& words) {
  std::shared_ptr<NewEvent> script = NextScript(words);
  if (!words.AtEnd()) Begin(*script, words.Next("begin or offer"));
  std::cout << script->ID << (script->ENABLE == 1 ? " runs" : " rests") << std::endl;
  const List<CMD>& steps = script->SCR;
  const List<Piece> lines = LinesOf(script->ID);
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
