// What leads the captain ashore, and what he does there.

#include "game/events/landings.h"
#include "engine/base/text.h"
#include "game/catalogue/tovar.h"
#include "game/onfoot/landing_kinds.h"
#include "tools/make_scripts/almanac.h"
#include "tools/make_scripts/draft.h"

namespace {

using enum LandTaskTypes;

// A landing on its way from its lines to the tasks that are played.
struct Errand {
  // Later orders can't add a step to the draft through this const reference. That matters because
  // `tasks` and `lines` point into the draft's last step.
  const Draft& draft;
  // Has to be declared behind `draft`, from which it is initialised.
  const Almanac& known = draft.known;
  List<LandTaskCondition>& tasks;
  List<Piece>& lines;  // of each task
  Piece line = {};     // that is being written

  int Next() const { return tasks.Count(); }
  LandTaskCondition& Add(LandTaskTypes type) {
    // Both lists grow only together here, so lines[i] is the source line of tasks[i]. Whoever adds
    // a task some other way breaks that pairing.
    lines.push_back(line);
    int next = Next() + 1;
    return tasks.emplace_back(LandTaskCondition{.type = type, .valueName = "", .nextTask = next});
  }
};

const std::string& NextPage(Phrase& words, const Errand& errand) {
  const Piece& key = words.Next("a text");
  errand.known.pages.Of(key);
  return key.text;
}

// What the player is told to do; the game has words of its own for whoever writes none.
std::string TaskText(Phrase& words, const Errand& errand) {
  // Settings and required words have to be taken before this is called, as it treats whatever is
  // left as the text.
  return words.AtEnd() ? "" : NextPage(words, errand);
}

// ---- who is there, and what changes hands

void Send(Phrase& words, Errand& errand, bool isFriend) {
  constexpr int ordinary = 100;
  const Piece& kind = words.Next("a kind of fighters");
  errand.known.fighters.Of(kind);
  int count = words.NumberOr(1, 1, 20);
  std::optional<Piece> at = words.Setting("at");
  if (!at) words.Fail(words.line.text, "at= has to say where they stand");
  int health = words.NumberSetting("health", ordinary, 1), damage = words.NumberSetting("damage", ordinary);
  // Only fighters who differ from the ordinary 100 need the special task: `health=200` alone makes
  // it SpecialSpoun with the numbers 100 and 200, damage first.
  bool isSpecial = health != ordinary || damage != ordinary;
  LandTaskCondition& task = errand.Add(isSpecial ? SpecialSpoun : SpounEnemy);
  task.valueCount = count;
  task.stringParams = {kind.text, at->text};
  task.boolParams = {isFriend};
  task.intParams = {damage, health};
}

// `walk` and `take-away` make the same task and differ only in the flag. The fighters are named by
// their kind, not one by one.
void SendThere(Phrase& words, Errand& errand, bool isFarewell) {
  const Piece& kind = words.Next("a kind of fighters");
  errand.known.fighters.Of(kind);
  LandTaskCondition& task = errand.Add(LandTaskTypes::Walk);
  task.stringParams = {kind.text, words.Next("a spot of the scene").text};
  task.boolParams = {isFarewell};
}

// Goes through pairs of name and number, one task for each: "take gold 300 Rum 5" adds two. The
// amount is worked out while it is positive, and the sign is put on afterwards.
void Change(Phrase& words, Errand& errand, int sign) {
  do {
    const Piece& name = words.Next("gold or goods");
    int code = name.text == "gold" ? Tovar::PiastresIndex : errand.known.goods.Of(name);
    int amount = errand.draft.Amount(code, words.Number("how many", 1));
    errand.Add(AddItem).intParams = errand.draft.Change(code, sign * amount);
  } while (!words.AtEnd());
}

void GoTo(Phrase& words, Errand& errand) {
  constexpr float near = 0.12f;
  std::optional<Piece> radius = words.Setting("radius");
  std::string spot = words.Next("a spot of the scene").text;
  LandTaskCondition& task = errand.Add(VisitPoint);
  task.floatParams = {radius ? *ParseFloat(radius->Fraction()) : near};
  task.stringParams = {spot};
  task.valueName = TaskText(words, errand);
}

// ---- ways

void WriteTasks(const List<ScriptLine>& lines, Errand& errand);

// The script that begins when this way has been gone to its end; empty for none.
std::string Follower(Phrase& choice, const Errand& errand) {
  // Taken from the phrase before Ways::Add, which expects that nothing but the lines below is left
  // to read.
  std::optional<Piece> script = choice.Setting("starts");
  if (script) errand.known.scripts.Of(*script);
  return script ? script->text : "";
}

// Behind the tasks of each way, one more leads to where they all meet.
class Ways {
 public:
  // Used by both kinds of choice, `when` and `ask`. Add is called once for each way, in order, and
  // Join once after the last, when the task behind them all has its index.
  explicit Ways(Errand& errand) : errand(errand) {}

  // Gives its first task.
  int Add(Phrase& choice) {
    // For a way with nothing below it this is the index of its closing task, so even an empty way
    // has somewhere to begin.
    int first = errand.Next();
    choice.hasReadBelow = true;
    choice.ExpectEnd();
    WriteTasks(choice.line.below, errand);
    ends.push_back(errand.Next());
    errand.Add(BranchingToDifOptions);
    return first;
  }
  void Join() {
    // The option carries no terms and only names the next task. An End or another task is added
    // behind, so that index comes to exist.
    for (int end : ends) errand.tasks[end].options = {{.nextStepInLandQuest = errand.Next()}};
  }

 private:
  Errand& errand;
  List<int> ends;
};

void WriteBranches(std::span<const ScriptLine> options, Errand& errand) {
  // An example from index 0: a way of two tasks gets 1 and 2 and closes at 3; an empty `otherwise`
  // begins and closes at 4; Join leads 3 and 4 to 5.
  int branching = errand.Next();
  errand.Add(BranchingToDifOptions);
  Ways ways(errand);
  for (const ScriptLine& option : options) {
    Phrase words(option, std::string(WhenUsage) + ", perhaps with starts=SCRIPT");
    std::string follower = Follower(words, errand);
    // Read for the home sea, by which the script pays, and not for the one on which it plays at
    // this point.
    List<TaskCondition> terms = ReadTerms(words, errand.known, errand.draft.homeSea);
    // A statement of its own, because Add lengthens the list; tasks[branching] is looked up only
    // when that is done.
    int first = ways.Add(words);
    errand.tasks[branching].options.push_back({terms, follower, first});
  }
  ways.Join();
}

// The window reads its texts by position: the question, then for each answer the script that
// follows and the caption. Three answers make 1 + 2 * 3 = 7 texts. The lists are gathered first
// and stored at the end, since the first task of an answer is known only once the answers before
// it are written.
void Ask(Phrase& words, Errand& errand) {
  constexpr size_t most = 3;
  List<std::string> texts{NextPage(words, errand)};
  List<bool> isOpen;
  List<int> firstTasks;
  words.hasReadBelow = true;
  const List<ScriptLine>& answers = words.line.below;
  if (answers.size() < 2 || answers.size() > most)
    words.Fail(words.line.text, "two or three answers stand below a question");

  // The task is added before the answers, so that it stands in front of their tasks, and is filled
  // in by this index later.
  int question = errand.Next();
  errand.Add(ShowMultiChoiceWindow);
  Ways ways(errand);
  for (const ScriptLine& line : answers) {
    Phrase answer(line, "answer TEXT, or: answer TEXT locked, perhaps with starts=SCRIPT");
    if (!answer.Take("answer")) answer.Fail(answer.Peek(), "only answers stand below a question");
    const Piece& caption = answer.Next("a text");
    errand.known.texts.Of(caption);
    isOpen.push_back(!answer.Take("locked"));
    texts.push_back(Follower(answer, errand));
    texts.push_back(caption.text);
    // Comes last for each answer, as it refuses words that are still unread; `locked` and
    // `starts=` have to be gone by then.
    firstTasks.push_back(ways.Add(answer));
  }
  ways.Join();
  if (!isOpen.Contains(true)) words.Fail(words.line.text, "one of the answers has to be open");
  // Two answers are filled up to three: the missing one gets empty texts and a closed flag.
  // firstTasks is not filled up and keeps one entry for each written answer.
  texts.resize(1 + 2 * most);
  isOpen.resize(most);
  LandTaskCondition& task = errand.tasks[question];
  task.stringParams = texts;
  task.boolParams = isOpen;
  task.intParams = firstTasks;
}

// ---- lines

struct Order {
  // As with the orders of a battle, the first word is the name that Find compares; the whole usage
  // goes to the Phrase that reads the line.
  const char* usage;
  void (*write)(Phrase&, Errand&);

  std::string_view Name() const {
    return std::string_view(usage).substr(0, std::string_view(usage).find(' '));
  }
};
constexpr Order Orders[] = {
    {"say TEXT",
     [](Phrase& w, Errand& errand) {
       std::string text = NextPage(w, errand);
       errand.Add(ShowMessage).valueName = text;
     }},
    {"ask TEXT, with the answers below", Ask},
    {"go-to SPOT TEXT radius=0.12: the text tells the player what to do", GoTo},
    {"wait 5",
     [](Phrase& w, Errand& errand) {
       auto seconds = static_cast<float>(w.Number("a number of seconds", 1));
       errand.Add(WaitTime).floatParams = {seconds};
     }},
    {"until-beaten TEXT: it tells the player what to do",
     [](Phrase& w, Errand& errand) {
       std::string text = TaskText(w, errand);
       errand.Add(DefeatEnemies).valueName = text;
     }},
    {"enemy KIND 3 at=SPOT health=200 damage=150", [](Phrase& w, Errand& errand) { Send(w, errand, false); }},
    {"friend KIND 3 at=SPOT health=200 damage=150", [](Phrase& w, Errand& errand) { Send(w, errand, true); }},
    {"walk KIND SPOT", [](Phrase& w, Errand& errand) { SendThere(w, errand, false); }},
    {"take-away KIND SPOT: they walk there, and are seen no more",
     [](Phrase& w, Errand& errand) { SendThere(w, errand, true); }},
    {"rouse", [](Phrase&, Errand& errand) { errand.Add(AgroEnemies); }},
    {"kill", [](Phrase&, Errand& errand) { errand.Add(KillEnemies); }},
    {"give gold 300 Rum 5", [](Phrase& w, Errand& errand) { Change(w, errand, 1); }},
    {"take gold 300 Rum 5", [](Phrase& w, Errand& errand) { Change(w, errand, -1); }},
    {"heal", [](Phrase&, Errand& errand) { errand.Add(HealPlayer); }},
    {"end TEXT: it tells the player what to do",
     [](Phrase& w, Errand& errand) {
       std::string text = TaskText(w, errand);
       errand.Add(End).valueName = text;
     }},
};

void WriteTasks(const List<ScriptLine>& lines, Errand& errand) {
  for (int next = 0; next < lines.Count();) {
    // Set anew for each line before anything is added, because Errand::Add files it with the task,
    // and a choice leaves it at one of its inner lines.
    errand.line = lines[next].text;
    if (BeginsWhen(lines[next])) {
      WriteBranches(TakeWhen(lines, next), errand);
      continue;
    }
    const ScriptLine& line = lines[next++];
    const Order& order = Find(Orders, line.text.FirstWord());
    Phrase words(line, order.usage);
    words.Next("an order");
    order.write(words, errand);
    words.ExpectEnd();
    // Looks only at lines of the same block. An `end` may close one way of a choice while the
    // lines behind the choice go on for the others.
    if (order.Name() == "end" && next < lines.Count())
      lines[next].text.Fail("nobody comes to this line: the one before ends the landing");
  }
}

// Whoever leaves early lies there again, and nobody is called back ashore before he has sailed away.
void ExpectPlace(const Phrase& words, const Draft& draft) {
  // The count is the index that the next step will get, so this has to be asked before that step
  // is added.
  if (Landings::PlaceOf(draft.event, draft.event.SCR.Count()) < 0)
    words.Fail(
        words.line.text,
        "a landing belongs to a place: let \"find PLACE at=SPOT\" stand before it in this script, and not "
        "above an answer; whoever may refuse to land is asked with \"answer TEXT back\"");
}

// Built from the game's own kinds at each call: the id is the word in the script, the number is
// the one that the step stores.
int ReadKind(const Piece& name) {
  Register<int> kinds("kind of treasure landing");
  for (const LandingKind& kind : LandingKind::All()) kinds.Add(kind.id, static_cast<int>(kind.name));
  return kinds.Of(name);
}

// Gives a step with an empty list of tasks, which callers fill through landTasks; without the
// emplace there would be nothing to fill. Only GoQuestLanding needs a place, so an arena may stand
// in a script without one.
CMD& Land(Phrase& words, Draft& draft, CommandTypes type, const std::string& scene) {
  if (type == CommandTypes::GoQuestLanding) ExpectPlace(words, draft);
  CMD& step = draft.Add(type, StepRole::Wait);
  step.param_strLOC = scene;
  bool hasCannons = words.Take("cannons");
  step.param_bool = {hasCannons, words.Take("pistol")};
  step.param_int_save = 0;
  step.landTasks.emplace();
  return step;
}

// It goes round until the captain takes his gold.
List<LandTaskCondition> WaveAfterWave(const List<std::string>& texts) {
  // These names are the positions of the tasks below, so both have to keep the same order. The
  // first answer leads to Over, 4; the second to Next, 3, which goes back to Comes, 0. The texts
  // lie as in Ask, with no scripts to follow and the third answer closed.
  enum { Comes, Falls, Question, Next, Over };
  return {{.type = ArenaWave, .nextTask = Falls},
          {.type = DefeatEnemies, .nextTask = Question},
          {.type = ShowMultiChoiceWindow,
           .intParams = {Over, Next},
           .stringParams = {texts[0], "", texts[1], "", texts[2], "", ""},
           .boolParams = {true, true, false}},
          {.type = EndWave, .nextTask = Comes},
          {.type = End}};
}

constexpr Verb Verbs[] = {
    {"treasure-hunt TheSealOfDeath: of another kind each time, if none is named",
     [](Phrase& w, Draft& d) {
       ExpectPlace(w, d);
       CMD& step = d.Add(CommandTypes::TreasureLandGameplay, StepRole::Wait);
       // Without a name param_int stays as Add left it.
       if (!w.AtEnd()) step.param_int = {ReadKind(w.Next("a kind"))};
     }},
    {"landing SCENE cannons pistol, with what happens there below",
     [](Phrase& w, Draft& d) {
       std::string scene = w.Next("a scene").text;
       CMD& step = Land(w, d, CommandTypes::GoQuestLanding, scene);
       // Made only after Land, because TaskLines gives the list of the last step, which has to be
       // this landing.
       Errand errand{.draft = d, .tasks = step.landTasks->conditions, .lines = d.TaskLines()};
       w.hasReadBelow = true;
       WriteTasks(w.line.below, errand);
       // Closes every landing, also one whose lines hold no `end`, and gives the ways of a last
       // choice a task to meet at.
       errand.Add(End);
     }},
    {"arena TEXT ANSWER ANSWER cannons: after each wave he hears the text, and takes his gold or fights on",
     [](Phrase& w, Draft& d) {
       List<std::string> texts;
       for (int text = 0; text < 3; ++text) {
         const Piece& key = w.Next("a text");
         d.known.texts.Of(key);
         texts.push_back(key.text);
       }
       CMD& step = Land(w, d, CommandTypes::GoLandingArena, "LOCATION_LAND_arena");
       // The flag that `pistol` sets in a landing is on in each arena, whatever the line says.
       step.param_bool[1] = true;
       step.landTasks->conditions = WaveAfterWave(texts);
     }},
};

}  // namespace

std::span<const Verb> Ashore() { return Verbs; }
