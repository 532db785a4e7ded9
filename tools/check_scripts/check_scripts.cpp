// Scripts that are written well, and would go wrong in play.

#include "tools/check_scripts/check_scripts.h"

#include <functional>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/data/files.h"
#include "game/events/events.h"
#include "game/events/step_kind.h"
#include "game/events/town_task.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_places.h"

namespace {

using enum CommandTypes;
using Scripts = List<SourceScript>;

void Tell(const Piece& line, const std::string& what) { Mistakes::Report(line.Place(), "", what); }

template <class... Kinds>
bool Is(const CMD& step, Kinds... kinds) {
  // True when the step is of at least one of these kinds.
  return ((step.type == kinds) || ...);
}

const StepKind& KindOf(const CMD& step) { return StepKind::Of(step.type); }

// The game would go on behind such a condition at once, and stay before such an action for ever.
void ExpectKinds(const SourceScript& script) {
  // For a type without a row of its own, StepKind::Of gives back a row of some other type, and
  // that difference is what is looked for here.
  for (int i = 0; i < script.event.SCR.Count(); ++i) {
    CommandTypes type = script.event.SCR[i].type;
    if (StepKind::Of(type).type != type)
      Tell(script.lines[i], "the game does not know this kind of steps: CommandTypes " +
                                ToText(static_cast<int>(type)) + " has no row of StepKinds");
  }
}

// ---- who starts whom

// Quests are taken in towns, and some stories are begun by the game itself.
bool IsStartedByGame(const std::string& id) {
  // These are beginnings of ids and not whole ones, so "DLC_" covers every id that starts with it.
  constexpr const char* starts[] = {"t_quest_", "DLC_",         "GhostShips", "LegPrinc",
                                    "OurTown",  "Sea_at_peace", "Unsinkable"};
  return SeaOfTask(id) >= 0 ||
         std::ranges::any_of(starts, [&](const char* start) { return id.starts_with(start); });
}

void ExpectStart(const Scripts& scripts) {
  // All starts are gathered before any script is judged, since a script may be started by one that
  // stands behind it in the list.
  List<std::string> started;
  for (const SourceScript& script : scripts)
    for (const CMD& step : script.event.SCR) std::ranges::copy(StartedBy(step), std::back_inserter(started));
  for (const auto& [id, event, lines] : scripts)
    if (event.ENABLE != 1 && !started.Contains(event.ID) && !IsStartedByGame(event.ID))
      Tell(id, "nothing starts this script: let another one start it, or write at-once behind its id");
}

// ---- circles

class Circles {
 public:
  // The map points into the list of scripts, which therefore has to outlive this object and stay
  // unchanged.
  explicit Circles(const Scripts& scripts) : scripts(scripts) {
    for (const SourceScript& script : scripts) byId.emplace(script.event.ID, &script);
  }

  // Every script gets its turn as the first of a path, and Follow counts on that when it passes
  // over circles that close elsewhere.
  void Tell() {
    for (const SourceScript& script : scripts) Follow(script);
  }

 private:
  using Path = List<const SourceScript*>;

  // Time passes there, even when the script has been there before.
  bool IsPause(const CMD& step, int depth = 0) const {
    // A step that waits by itself settles it, whatever its kind.
    if (step.WAIT) return true;
    if (Is(step, IfVisitArea)) return step.param_int[1] > 0;
    // Waiting for another script takes as long as that one waits.
    if (Is(step, IfEventDisabled) && depth < 8)
      if (auto other = byId.find(step.param_event_ids[0]); other != byId.end())
        return std::ranges::any_of(other->second->event.SCR,
                                   [&](const CMD& its) { return IsPause(its, depth + 1); });
    return KindOf(step).takesTime;
  }

  // Goes through the steps as the game would, into each script that is started, until something
  // takes time. The path is handed on as a copy, so that one branch does not see the scripts of
  // another.
  void Follow(const SourceScript& script, Path path = {}) {
    if (told.Contains(&script)) return;
    if (path.Contains(&script)) {
      // A circle that closes in the middle of the path, as in A, B, C, B, does not belong to A. It
      // is found when the path begins with B.
      if (path[0] != &script) return;
      // All members are marked, or the same circle would be told again from each of them.
      std::ranges::copy(path, std::back_inserter(told));
      // The colons are needed, since the method Tell hides the function of that name.
      return ::Tell(script.id, "this script comes back to its beginning without ever waiting");
    }
    path.push_back(&script);
    for (const CMD& step : script.event.SCR) {
      if (IsPause(step)) return;
      // The script is on the path already, so this call ends at once: as a circle if the path
      // began here, otherwise without a word. Steps behind this one are not reached.
      if (Is(step, GoToBeginning)) return Follow(script, path);
      for (const std::string& id : StartedBy(step))
        if (auto next = byId.find(id); next != byId.end()) Follow(*next->second, path);
    }
  }

  const Scripts& scripts;
  std::map<std::string, const SourceScript*> byId;
  Path told;
};

// ---- the lists of harbours

// A faction's harbours offer its quests from the first on, up to a number that is missing.
void ExpectNumber(const Scripts& scripts, const SourceScript& script) {
  constexpr int factions = 9;
  const std::string& id = script.event.ID;
  List<std::string> parts = Split(id, '_');
  // Ways below a task, with a slash in their id, are not offered by harbours and carry no number
  // of their own.
  if (!script.event.HAVE_QWEST || SeaOfTask(id) < 0 || id.find('/') != std::string::npos) return;
  std::optional<int> faction, number;
  // With more or fewer parts than three both stay empty, and the id is told as wrong below.
  if (parts.Count() == 3) faction = ParseInt(parts[1]), number = ParseInt(parts[2]);
  if (!faction || !number || *faction < 0 || *faction >= factions || *number < 1)
    return Tell(script.id, "no harbour offers this: behind " + parts[0] +
                               "_ stand a faction from 0 to 8, and _1, _2 and so on");
  // Only the direct forerunner is looked for: of 1, 2, 4 and 5 just the 4 is told. The number 1
  // needs none before it.
  std::string before = parts[0] + "_" + parts[1] + "_" + ToText(*number - 1);
  auto isBefore = [&](const SourceScript& other) { return other.event.ID == before; };
  if (*number > 1 && std::ranges::none_of(scripts, isBefore))
    Tell(script.id, "no harbour offers this before there is a " + before);
}

// ---- promises

std::string Root(const std::string& id) { return id.substr(0, id.find('/')); }

// So much of these goods, with the ways below it and whatever it starts.
bool Pays(const Scripts& scripts, const std::string& id, const List<int>& goods, List<std::string>& seen) {
  // One list is shared by all branches of the search. It ends circles of scripts that start each
  // other, and keeps a story from being searched twice.
  if (seen.Contains(Root(id))) return false;
  seen.push_back(Root(id));
  List<std::string> started;
  for (const SourceScript& script : scripts) {
    if (Root(script.event.ID) != Root(id)) continue;
    bool isPromise = false;
    for (const CMD& step : script.event.SCR) {
      // Goods right behind a window whose first number is 1 are only promised, and the flag holds
      // until a step of another kind. In window, goods, goods, fight, goods the first two are
      // promises and the last one pays.
      if (!Is(step, ChangeItemAmount)) isPromise = Is(step, ShowWindow) && step.param_int[0] == 1;
      if (Is(step, ChangeItemAmount) && !isPromise && step.param_int == goods) return true;
      std::ranges::copy(StartedBy(step), std::back_inserter(started));
    }
  }
  // Other stories are searched only when no script under this root pays.
  return std::ranges::any_of(started,
                             [&](const std::string& next) { return Pays(scripts, next, goods, seen); });
}

void ExpectPayment(const Scripts& scripts, const SourceScript& script) {
  const List<CMD>& steps = script.event.SCR;
  for (int page = 0; page < steps.Count(); ++page) {
    if (!Is(steps[page], ShowWindow) || steps[page].param_int[0] != 1) continue;
    // Each of the promised goods needs a fresh list of seen stories. With a used one, Pays would
    // take its own root for searched and find nothing.
    for (int i = page + 1; i < steps.Count() && Is(steps[i], ChangeItemAmount); ++i)
      if (List<std::string> seen; !Pays(scripts, script.event.ID, steps[i].param_int, seen))
        return Tell(script.lines[page], "no later line pays just what is promised here");
  }
}

// ---- notes

// Whoever opens the journal reads there what he has to do now, and not what he has done. A quest stands there
// from its first note on; a page that tells of something new needs another one.
class Notes {
 public:
  explicit Notes(const Scripts& scripts) : scripts(scripts) {}

  // isListed says that a note stands in the journal, isTold that no page has come since the last
  // one. Note, page, goal is a mistake; note, page, note, goal is none. Both are handed down as
  // copies, so a way starts with what held at its choice and changes nothing for the steps behind
  // it.
  void Follow(const SourceScript& script, bool isListed = false, bool isTold = false) {
    for (int i = 0; i < script.event.SCR.Count(); ++i) {
      const CMD& step = script.event.SCR[i];
      if (Is(step, MakeNoteInJournal)) isListed = isTold = true;
      if (Is(step, RemoveAnyNoteFromJournal)) isListed = false;
      if (KindOf(step).isPage) isTold = false;
      if (isListed && !isTold && SendsCaptain(step))
        return Tell(script.lines[i], "the journal still tells what is done: write a note before this line");
      // Only ways below this script are followed, those whose id goes on with a slash. Other
      // scripts that it starts are not judged by its notes.
      for (const std::string& way : StartedBy(step))
        for (const SourceScript& other : scripts)
          if (other.event.ID == way && way.starts_with(script.event.ID + "/"))
            Follow(other, isListed, isTold);
    }
  }

 private:
  static bool SendsCaptain(const CMD& step) {
    return KindOf(step).goals || Is(step, IfDoneEnemyDestructions, IfDoneBoardings);
  }

  const Scripts& scripts;
};

// ---- ways back

bool SendsBack(const CMD& step) {
  bool isQuestion = Is(step, ShowChoiceWindow, ShowChoiceWinMessage);
  for (int answer = 0; isQuestion && answer < CMD::MostAnswers; ++answer)
    if (step.SendsBack(answer)) return true;
  // Here a false among the flags marks an option that sends back.
  return Is(step, ShowMultiOptionalWindow) && step.param_bool.Contains(false);
}

bool CanBeRefused(const CMD& step) {
  // A fight counts as one that expires only when its second number is above 0.
  bool expires = Is(step, Fight) && step.param_int[1] > 0;
  return SendsBack(step) || expires || KindOf(step).isRefusable;
}

// Whoever is sent back from this step comes to the conditions right before it, or else to the step before.
bool MeetsWaitBefore(const List<CMD>& steps, int i) {
  // Behind a step that is no condition, only that step's own wait counts. The first step of a
  // script has nothing before it, and so never meets a wait.
  bool isBehindConditions = i > 0 && steps[i - 1].IF;
  if (!isBehindConditions) return i > 0 && steps[i - 1].WAIT;
  // Any one of the unbroken run of conditions may bring the wait. With action, WaitHours, another
  // condition and then a question, the search passes the nearer condition and ends at WaitHours.
  while (--i >= 0 && steps[i].IF)
    if (steps[i].WAIT || Is(steps[i], WaitHours, IfVisitAnyTown)) return true;
  return false;
}

void CheckWaysBack(const SourceScript& script) {
  const List<CMD>& steps = script.event.SCR;
  for (int i = 0; i < steps.Count(); ++i) {
    // Told at the line that pays and not at the one that is refused, since that is the line to be
    // moved.
    if (i > 0 && CanBeRefused(steps[i]) && Is(steps[i - 1], ChangeItemAmount, ChangeItemAmountForWarehouse))
      Tell(script.lines[i - 1],
           "the next line can be refused, and each time this one pays again: write it behind");
    if (SendsBack(steps[i]) && !MeetsWaitBefore(steps, i))
      Tell(script.lines[i], "who is sent back here reads the same again at once: write a wait before it");
  }
  if (Is(steps.back(), ShowChoiceWindow, ShowChoiceWinMessage))
    Tell(script.lines.back(),
         "a script cannot end with a question: write what follows from it, below or behind it");
}

// ---- room

// A place that stands at sea, whether or not somebody is sent there.
struct Site {
  // Both pointers lead into the list of scripts, so a site must not outlive it.
  const SourceScript* script;
  const Piece* line;
  int sea;
  Vec2 place;  // on the map
};

List<Site> SitesOf(const Scripts& scripts) {
  List<Site> sites;
  for (const SourceScript& script : scripts)
    for (int i = 0; i < script.event.SCR.Count(); ++i) {
      const CMD& step = script.event.SCR[i];
      // A town that names other scripts has no site of its own here.
      bool isWithinOther = Is(step, Town) && !step.param_event_ids.empty();
      if (!Is(step, Town, Fort, IfVisitLocationInOpenWorld) || isWithinOther) continue;
      // Visits in the open world are written in its units, towns and forts in those of the map.
      // They have to be brought to one measure before distances mean anything.
      float scale = Is(step, IfVisitLocationInOpenWorld) ? 1 / NewGlobalMap::SCALE_COORD : 1;
      Vec2 place = Vec2{step.param_flo[0], step.param_flo[1]} * scale;
      sites.push_back({&script, &script.lines[i], step.param_int[0], place});
    }
  return sites;
}

bool AreOfOneStory(const SourceScript& script, const SourceScript& other) {
  return Split(script.event.ID, '/')[0] == Split(other.event.ID, '/')[0];
}

void ExpectRoom(const Scripts& scripts) {
  constexpr float room = 0.09f;  // three cells
  List<Site> sites = SitesOf(scripts);
  for (const Site& site : sites)
    for (const Site& other : sites) {
      // Stopping at the site itself compares each pair once, and tells it at the one that stands
      // later in the list.
      if (&other == &site) break;
      if (site.sea == other.sea && !AreOfOneStory(*site.script, *other.script) &&
          (site.place - other.place).Length() < room)
        Tell(*site.line, "this place stands in the midst of " + other.script->event.ID);
    }
}

// Whoever only wants to see what lies there must not sail into another story's fight.
void ExpectPeace(const Scripts& scripts) {
  List<Site> sites = SitesOf(scripts);
  // Scripts that begin as a town drop out with all their sites; what is left are places of other
  // scripts.
  std::erase_if(sites, [](const Site& site) { return site.script->event.SCR[0].type == Town; });
  for (const SourceScript& script : scripts)
    for (int i = 0; i < script.event.SCR.Count(); ++i) {
      const CMD& fight = script.event.SCR[i];
      // A fight without coordinates has no fixed place that could lie near a site.
      if (!Is(fight, Fight, MultiPhaseSeaBattle) || fight.param_flo.empty()) continue;
      for (const Site& site : sites)
        if (site.sea == fight.param_int[0] && !AreOfOneStory(script, *site.script) &&
            Events::IsNearFight(fight, site.place))
          Tell(script.lines[i], "this fight begins where " + site.script->event.ID + " sends the captain");
    }
}

const ContentCheck check([] {
  // A content folder without the sources of scripts, or without the table of sea places, is passed
  // over and gives no mistake.
  bool hasScripts =
      Files::IsFolder(Assets::Root() + "source/scripts") && Assets::Find<TextFile>(SeaPlacesTable);
  if (!hasScripts) return;
  List<SourceScript> scripts = ReadScripts();
  CheckScripts(scripts);
  CheckLandings(scripts);
  CheckMarkets(scripts);
  CheckWork(scripts);
});

}  // namespace

// First come the rules that need all scripts at once, then those for one script after another.
// Notes are followed from whole stories only, because Follow goes down into the ways itself and
// has to bring along what the journal holds by then.
void CheckScripts(const List<SourceScript>& scripts) {
  ExpectStart(scripts);
  Circles(scripts).Tell();
  ExpectRoom(scripts);
  ExpectPeace(scripts);
  for (const SourceScript& script : scripts) {
    ExpectKinds(script);
    ExpectNumber(scripts, script);
    ExpectPayment(scripts, script);
    CheckWaysBack(script);
    if (script.event.ID.find('/') == std::string::npos) Notes(scripts).Follow(script);
  }
}
