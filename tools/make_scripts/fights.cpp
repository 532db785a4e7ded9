// Fights that a script offers, and battles in waves.

#include "engine/base/text.h"
#include "tools/make_scripts/almanac.h"
#include "tools/make_scripts/draft.h"

namespace {

using enum CommandTypes;

// Where it waits on the map; without a place it comes to wherever the captain is.
void Place(Phrase& words, Draft& draft, CMD& step) {
  // A place wins over `sea=`: with `at=` the sea of the spot replaces whatever was written to
  // entry 0 before. Callers fill param_int first, since entry 0 is assigned here and the icon goes
  // behind the five numbers as the sixth.
  std::optional<Piece> at = words.Setting("at"), sea = words.Setting("sea");
  step.param_int[0] = sea ? ReadSea(*sea) : draft.sea;
  if (!at) return;
  const Spot& spot = draft.known.spots.Of(*at);
  step.param_int[0] = spot.sea;
  step.param_flo = {spot.place.x, spot.place.y};
  step.param_int.push_back(ReadIcon(words, "skull"));
}

// ---- a fight

void AddShips(Phrase& words, Draft& draft, CMD& step) {
  words.hasReadBelow = true;
  for (const ScriptLine& line : words.line.below) {
    // Five lists grow side by side, one entry per ship, so the same index means the same ship in
    // all of them. "enemy CLASS no-repair" appends side 1, the class, the loot of that class, true
    // and false.
    Phrase ship(line, "enemy|friend|neutral CLASS loot=LOOT no-repair no-recruits");
    struct Side {
      std::string_view name;
      int number;
    };
    constexpr Side sides[] = {{"neutral", 0}, {"enemy", 1}, {"friend", 2}};
    step.param_int_extra1.push_back(Named(sides, ship.Next("a side")).number);
    const Piece& shipClass = ship.Next("a class of ships");
    std::string loot = draft.known.ships.Of(shipClass);
    if (std::optional<Piece> own = ship.Setting("loot")) {
      // Looked up only to make sure that this loot exists; what is stored is its name.
      draft.known.loot.Of(*own);
      loot = own->text;
    }
    step.param_ship_ids.push_back(shipClass.text);
    step.param_loot_ids.push_back(loot);
    step.param_reward_repair.push_back(ship.Take("no-repair"));
    step.param_reward_recruitment.push_back(ship.Take("no-recruits"));
    ship.ExpectEnd();
  }
}

// What the captain has to do in it: so many ships, or one of that class. Else it waits for him again.
void Judge(Draft& draft, const Phrase& words, const Piece& goal, bool isBoarding) {
  // A number and a name share one setting: `sunk=2` asks for two ships, while a word that is no
  // number has to be a known class.
  if (std::optional<int> count = ParseInt(goal.text)) {
    if (*count < 1) words.Fail(goal, "the least is 1");
    draft.AddCounting(isBoarding ? IfBoardedInPreviousFight : IfEnemyDestroyedInPreviousFight).param_int = {
        *count};
    return;
  }
  draft.known.ships.Of(goal);
  if (isBoarding) {
    draft.AddCounting(IfSpecialShipBoarded).param_str = {goal.text};
    return;
  }
  draft.Add(MultiChice, StepRole::Condition).multiChoice = {
      {{{TaskTypes::IfDestroyedSpecialShipInPreviousFight, goal.text, 1}}}};
}

// param_int is laid out as sea, hours, strength, first faction, second faction, and then the icon
// if there is a place. "fight A against B hours=24 at=SPOT" becomes the sea of the spot, 24, 100,
// A, B, skull. The leading 0 is a gap that Place fills, and -1 stands for no second faction.
void OfferFight(Phrase& words, Draft& draft) {
  CMD& step = draft.Add(CommandTypes::Fight, StepRole::Wait);
  int first = ReadFaction(words.Next("a faction"));
  int second = words.Take("against") ? ReadFaction(words.Next("a faction")) : -1;
  int hours = words.NumberSetting("hours", 0), strength = words.NumberSetting("strength", 100, 1, 1000);
  step.param_int = {0, hours, strength, first, second};
  if (words.Take("alone")) step.param_bool = {true};
  Place(words, draft, step);
  AddShips(words, draft, step);
  // This comes after AddShips, because only then does param_ship_ids tell whether ships were
  // written below.
  if (std::optional<Piece> loot = words.Setting("loot")) {
    if (!step.param_ship_ids.empty()) words.Fail(*loot, "each ship below has a loot= of her own");
    draft.known.loot.Of(*loot);
    step.param_loot_ids = {loot->text};
  }
  std::optional<Piece> sunk = words.Setting("sunk"), boarded = words.Setting("boarded");
  // The condition behind it leads back to it.
  step.IF = sunk || boarded;
  if (sunk) Judge(draft, words, *sunk, false);
  if (boarded) Judge(draft, words, *boarded, true);
}

// ---- a battle in waves

using Tasks = List<WaterFightTasks>;
using enum WaterFightTasksType;

WaterFightTasks& AddTask(Tasks& tasks, WaterFightTasksType type) {
  // Counted before the task is added, so by default a task leads to the one written behind it: the
  // first has index 0 and nextStep 1.
  int next = tasks.Count() + 1;
  return tasks.emplace_back(WaterFightTasks{.type = type, .nextStep = next});
}

void Send(Phrase& words, const Almanac& known, Tasks& tasks, bool isFriend) {
  const Piece& ship = words.Next("a class of ships");
  known.ships.Of(ship);
  WaterFightTasks& task = AddTask(tasks, SpounEnemy);
  task.paramString = {ship.text};
  // Without a number one ship comes, and more than 20 are refused. The count is read before
  // `astern`, as the usage has it.
  task.paramInt = {words.NumberOr(1, 1, 20)};
  task.paramBool = {isFriend, words.Take("astern")};
}

// One row of the table of orders. The first word of the usage is the name by which Find looks it
// up; a usage of a single word, such as "clear", is its own name, as substr then takes the whole
// text.
struct Order {
  const char* usage;
  void (*write)(Phrase&, const Almanac&, Tasks&);

  std::string_view Name() const {
    return std::string_view(usage).substr(0, std::string_view(usage).find(' '));
  }
};
// WriteTasks has already taken the verb when one of these functions runs, so they read only what
// stands behind it.
constexpr Order Orders[] = {
    {"enemy CLASS 3 astern",
     [](Phrase& w, const Almanac& known, Tasks& tasks) { Send(w, known, tasks, false); }},
    {"friend CLASS 3 astern",
     [](Phrase& w, const Almanac& known, Tasks& tasks) { Send(w, known, tasks, true); }},
    {"say TEXT",
     [](Phrase& w, const Almanac& known, Tasks& tasks) {
       const Piece& text = w.Next("a text");
       known.pages.Of(text);
       AddTask(tasks, ShowMessage).paramString = {text.text};
     }},
    {"wait 20",
     [](Phrase& w, const Almanac&, Tasks& tasks) {
       auto seconds = static_cast<float>(w.Number("a number of seconds", 1));
       AddTask(tasks, WaitTime).paramFloat = {seconds};
     }},
    {"until-beaten", [](Phrase&, const Almanac&, Tasks& tasks) { AddTask(tasks, WaitForDestroingEnemies); }},
    {"clear", [](Phrase&, const Almanac&, Tasks& tasks) { AddTask(tasks, ClearField); }},
    {"make-friends",
     [](Phrase&, const Almanac&, Tasks& tasks) { AddTask(tasks, ChangeSides).paramBool = {true}; }},
    {"make-enemies",
     [](Phrase&, const Almanac&, Tasks& tasks) { AddTask(tasks, ChangeSides).paramBool = {false}; }},
};

// "when sunk 3 and seconds 60" gives two conditions, ShipsDestroid 3 and WaitForSec 60. `fired`
// and `quiet` take no number: they are the same condition with 1 and 0. For `otherwise` the list
// stays empty.
List<WaterFightCondition> ReadCourse(Phrase& words) {
  using enum WaterFightCondiotonType;
  List<WaterFightCondition> conditions;
  if (words.Take("otherwise")) return conditions;
  words.Next("when");
  do {
    if (words.Take("sunk"))
      conditions.push_back({ShipsDestroid, words.Number("a number", 1)});
    else if (words.Take("lost"))
      conditions.push_back({FriendsLost, words.Number("a number", 1)});
    else if (words.Take("seconds"))
      conditions.push_back({WaitForSec, words.Number("a number", 1)});
    else if (words.Take("fired"))
      conditions.push_back({ShotsMade, 1});
    else if (words.Take("quiet"))
      conditions.push_back({ShotsMade, 0});
    else
      words.Fail(words.Next("a condition"), "this is none of: sunk lost seconds fired quiet");
  } while (words.Take("and"));
  return conditions;
}

// Declared ahead because WriteTasks and WriteBranches call each other, which lets a choice stand
// within a way of another choice.
void WriteTasks(const List<ScriptLine>& lines, const Almanac& known, Tasks& tasks);

// Behind the tasks of each way, one more leads to where they all meet.
void WriteBranches(std::span<const ScriptLine> options, const Almanac& known, Tasks& tasks) {
  // Kept as an index, not a reference, since the list grows while the ways are written. With two
  // ways of one task each, starting at 0: the choice is 0, the first way is task 1 with its end at
  // 2, the second is task 3 with its end at 4, and both ends lead to 5.
  int branching = tasks.Count();
  AddTask(tasks, Branching);
  List<int> ends;
  for (const ScriptLine& option : options) {
    Phrase words(option,
                 "when sunk 3 and seconds 60, or: when fired, or: when quiet, perhaps with starts=SCRIPT");
    std::optional<Piece> script = words.Setting("starts");
    if (script) known.scripts.Of(*script);
    // The count at this moment is the index of the way's first task, so it has to be taken before
    // WriteTasks adds any. If nothing stands below, it is the index of the way's closing task.
    WaterFightOption way{ReadCourse(words), tasks.Count(), script ? script->text : ""};
    words.hasReadBelow = true;
    words.ExpectEnd();
    tasks[branching].options.push_back(way);
    WriteTasks(option.below, known, tasks);
    ends.push_back(tasks.Count());
    AddTask(tasks, Branching);
  }
  // Where the ways meet is known only when the last one is written. A task does follow there: the
  // closing one of an outer way, a later order, or the End that Battle adds.
  for (int end : ends) tasks[end].options = {{.nextStep = tasks.Count()}};
}

void WriteTasks(const List<ScriptLine>& lines, const Almanac& known, Tasks& tasks) {
  // The loop has no step of its own: TakeWhen moves `next` past all lines of a choice, and a plain
  // order moves it by one.
  for (int next = 0; next < lines.Count();) {
    if (BeginsWhen(lines[next])) {
      WriteBranches(TakeWhen(lines, next), known, tasks);
      continue;
    }
    const ScriptLine& line = lines[next++];
    const Order& order = Find(Orders, line.text.FirstWord());
    Phrase words(line, order.usage);
    words.Next("an order");
    order.write(words, known, tasks);
    words.ExpectEnd();
  }
}

void Battle(Phrase& words, Draft& draft) {
  CMD& step = draft.Add(MultiPhaseSeaBattle, StepRole::Wait);
  step.param_int = {0, 0, 0, -1, -1};
  Place(words, draft, step);
  // Place fills param_flo only when `at=` was given, so an empty list here means that it was left
  // out.
  if (step.param_flo.empty()) words.Fail(words.line.text, "at= has to say where it is fought");
  words.hasReadBelow = true;
  step.waterMultiPhase.emplace();
  WriteTasks(words.line.below, draft.known, step.waterMultiPhase->tasks);
  // Added last, so that the ways of a choice at the very end of the course still have a task to
  // lead to.
  AddTask(step.waterMultiPhase->tasks, End);
}

// Laid out like a fight without factions. Only `sunk` can set IF here, and it is set before Judge
// adds the condition behind this step.
void Duel(Phrase& words, Draft& draft) {
  CMD& step = draft.Add(PlayerFight, StepRole::Wait);
  step.param_int = {0, 0, 0, -1, -1};
  step.param_bool = {false, words.Take("somewhere")};
  Place(words, draft, step);
  std::optional<Piece> sunk = words.Setting("sunk");
  step.IF = sunk.has_value();
  if (sunk) Judge(draft, words, *sunk, false);
}

// So many ships of other captains, on whichever sea he is: which of them are beaten is saved.
void Ghosts(Phrase& words, Draft& draft) {
  // No place is read, so the sea is the one on which the script plays. "ghosts 3" stores that sea
  // and 3, and makes room for three flags, one for each ship.
  CMD& step = draft.Add(GhostPlayerFight, StepRole::Wait);
  int count = words.Number("how many ships", 1, 9);
  step.param_int = {draft.sea, count};
  step.param_bool.resize(count);
}

constexpr Verb Verbs[] = {
    {"fight FACTION alone strength=100 hours=24 at=SPOT icon=skull loot=LOOT sunk=2 boarded=CLASS, or: "
     "fight FACTION against FACTION, perhaps with its ships below",
     OfferFight},
    {"battle at=SPOT icon=monster, with its course below", Battle},
    {"duel somewhere at=SPOT icon=skull sunk=1: at another place on that sea, or without that word at this "
     "one",
     Duel},
    {"ghosts 3", Ghosts},
};

}  // namespace

// The span may outlive the call, because the table is a constant that lasts as long as the
// program.
std::span<const Verb> Fights() { return Verbs; }
