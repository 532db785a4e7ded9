/*
 * Reads script entries into events, and tells afterwards which scripts a step may start. ReadAll
 * first registers the id of each entry and adds an entry for each charted place without one; only
 * then are the bodies read. ReadScript takes the head line itself and leaves the lines below to a
 * Draft. One list of scripts is handed by reference through ReadScript to the drafts and to
 * AddRest. StartedBy goes the other way and relies on the slots in which the steps keep their
 * followers.
 */
#include "tools/make_scripts/scripts.h"

#include <map>

#include "engine/base/text.h"
#include "engine/data/files.h"
#include "game/catalogue/tovar.h"
#include "game/events/events_data_asset.h"
#include "game/events/town_task.h"
#include "tools/make_scripts/almanac.h"
#include "tools/make_scripts/draft.h"

namespace {

using Entry = List<Piece>;

// Makes a second script, called after the quest, which has nothing but an unanswered waiting step.
// The quest then gets a step that enables it for so many days, so this has to run before the
// quest's own Finish.
void AddRest(Draft& quest, const Piece& id, int days, List<SourceScript>& scripts) {
  Piece restId = id;
  restId.text = RestOfQuest(id.text);
  if (restId.text.empty())
    id.Fail("only quests that are taken in a town can rest: they are called Frac_FACTION_NUMBER");
  Draft rest(quest.known, restId, scripts);
  rest.event.NAME = quest.event.NAME;
  // Nobody answers it: it is over when its days are.
  rest.Add(CommandTypes::None, StepRole::Wait);
  rest.Finish();

  CMD& step = quest.Add(CommandTypes::EnableEvent, StepRole::Action);
  step.param_str = {restId.text};
  step.param_int = {days};
}

// Only the first step decides; an event that comes to a town later is no place.
bool IsPlace(const NewEvent& event) {
  return !event.SCR.empty() &&
         (event.SCR[0].type == CommandTypes::Town || event.SCR[0].type == CommandTypes::Fort);
}

// Whatever waits at a place of its own from the first day pays as that sea does.
void ExpectSea(const Piece& id, const NewEvent& event, int sea) {
  using enum CommandTypes;
  auto isPlace = [](const CMD& step) {
    return step.type == IfVisitLocationInOpenWorld || step.type == IfVisitArea;
  };
  // Gold that is taken counts as well, since only an amount of 0 is let off.
  auto pays = [](const CMD& step) {
    return step.type == ChangeItemAmount && step.param_int[0] == Tovar::PiastresIndex &&
           step.param_int[1] != 0;
  };
  auto first = std::ranges::find_if(event.SCR, isPlace);
  // Three cases pass without a look at the gold: an event not enabled from the start, one without
  // a place of its own, and one whose first place lies on the expected sea.
  if (event.ENABLE != 1 || first == event.SCR.end() || first->param_int[0] == sea) return;
  if (std::ranges::any_of(event.SCR, pays))
    id.Fail("this begins on another sea: write sea= behind the id, by which it pays");
}

void ReadScript(const Entry& entry, const Almanac& known, List<SourceScript>& scripts) {
  // A Phrase keeps only a reference to its line, so the line needs a name here and has to outlive
  // `head`. It has no lines below, since those are read further down.
  const ScriptLine first{entry[0]};
  Phrase head(first, "ID quest|legend at-once rest=3 title=TEXT sea=new-world");
  Piece id = head.Next("an id");
  Draft draft(known, id, scripts);
  // Kinds may stand in any order. Settings such as title= are kept apart by the Phrase and do not
  // turn up in this loop.
  while (!head.AtEnd()) {
    const Piece& word = head.Next("a kind");
    if (word.text == "quest")
      draft.event.HAVE_QWEST = true;
    else if (word.text == "legend")
      draft.event.IS_LEGEND = draft.isOfLegend = true;
    else if (word.text == "at-once")
      draft.event.ENABLE = 1;
    else
      head.Fail(word, "\"" + word.text + "\" is none of: quest legend at-once");
  }
  Piece title = head.Setting("title").value_or(id);
  // Set before Write, because verbs use the draft's seas while they read their lines.
  if (std::optional<Piece> sea = head.Setting("sea")) draft.sea = draft.homeSea = ReadSea(*sea);
  // 0 means that no rest was written, since rest=0 itself fails against the least of 1.
  int days = head.NumberSetting("rest", 0, 1);
  head.ExpectEnd();
  draft.event.NAME = title.text;

  draft.Write(ReadLines(entry));
  if (draft.event.SCR.empty()) id.Fail("this script has no lines");
  // The captain reads the title of whatever he meets. Keys know no letter case.
  if (!known.texts.Has(ToLower(title.text))) known.texts.Of(title);
  ExpectSea(id, draft.event, draft.homeSea);
  if (days > 0) AddRest(draft, id, days, scripts);
  // Places are enabled without "at-once". As this comes after ExpectSea, a place that does not say
  // "at-once" is not held to its sea there.
  if (IsPlace(draft.event)) draft.event.ENABLE = 1;
  draft.Finish();
}

List<SourceScript> ReadAll(List<Entry> entries) {
  Almanac known;
  std::map<std::string, std::string> places;
  for (const Entry& entry : entries) {
    // All ids are registered before the first script is read, so a script can name one that stands
    // further down.
    Piece id = entry[0].FirstWord();
    if (auto [first, isNew] = places.emplace(id.text, id.Place()); !isNew)
      id.Fail("\"" + id.text + "\" stands at " + first->second + " already");
    known.scripts.Add(id.text, true);
  }
  for (const SeaPlace& place : SeaPlace::All()) {
    if (places.contains(place.name)) continue;
    // The made-up Piece names the charts as the source, in case the place has no spot. The spot's
    // own id then gives the new entry its position.
    Piece id = known.spots.Of({place.name, "content/source/charts"}).id, line = id;
    line.text = place.isFort ? "fort" : "harbour";
    // One column deeper than the id, or ReadBelow would not take it as a line below, and the
    // script would fail for having no lines.
    ++line.column;
    entries.push_back({id, line});
    known.scripts.Add(place.name, true);
  }
  List<SourceScript> scripts;
  for (const Entry& entry : entries) ReadScript(entry, known, scripts);
  return scripts;
}

}  // namespace

List<SourceScript> ReadScripts() {
  List<Entry> entries;
  for (const std::string& file : SourceFiles("scripts"))
    std::ranges::move(ReadEntries(file), std::back_inserter(entries));
  return ReadAll(std::move(entries));
}

List<SourceScript> ReadScripts(const std::string& file) {
  return ReadAll(file.empty() ? List<Entry>() : EntriesOf(Files::Read(file), file));
}

// Gathers ids from each kind of step that can name a follower; one named twice is listed twice.
List<std::string> StartedBy(const CMD& step) {
  using enum CommandTypes;
  List<std::string> ids;
  if (step.type == EnableEvent) ids = {step.param_str[0]};
  if (step.type == EnableEventRandom) ids = Split(step.param_str[0], ';');
  if (step.type == ShowChoiceWindow || step.type == ShowChoiceWinMessage)
    ids = {step.param_str[1], step.param_str[3], step.param_str[5]};
  // Asked of any step, whatever its type: a step without choices has an empty list and adds
  // nothing.
  for (const OptionsForTask& option : step.multiChoice) ids.push_back(option.nextQuest);
  if (step.waterMultiPhase)
    for (const WaterFightTasks& task : step.waterMultiPhase->tasks)
      for (const WaterFightOption& option : task.options) ids.push_back(option.nextQuest);
  if (step.landTasks)
    for (const LandTaskCondition& task : step.landTasks->conditions) {
      for (const OptionsForTask& option : task.options) ids.push_back(option.nextQuest);
      if (task.type == LandTaskTypes::ShowMultiChoiceWindow)
        for (int follower : {1, 3, 5}) ids.push_back(task.stringParams[follower]);
    }
  // Empty ids stand for answers that start nothing, such as those with "back" or the padding of a
  // third answer.
  std::erase(ids, "");
  return ids;
}

// The events are copied, so the scripts remain whole after the table has taken its own.
std::string TableOf(const List<SourceScript>& scripts) {
  List<NewEvent> events;
  for (const SourceScript& script : scripts) events.push_back(script.event);
  return EventsDataAsset::Write(std::move(events));
}
