#include "tools/make_scripts/draft.h"

#include <utility>

#include "game/save/sea_pay.h"
#include "game/ships/ship_list_file.h"
#include "tools/make_scripts/almanac.h"

static constexpr int Gold = -2;  // among goods

// ---- steps

CMD& Draft::Add(CommandTypes type, StepRole role) {
  lines.push_back({line});
  return event.SCR.emplace_back(CMD{.type = type,
                                    .IF = role == StepRole::Condition,
                                    .WAIT = role == StepRole::Wait,
                                    .DO = role == StepRole::Action});
}

int Draft::Amount(int goods, int written) const {
  return goods == Gold ? SeaPay::InRoundSum(written, homeSea) : written;
}

// What a far sea pays depends on the ship, so it says which sea that is. Everybody has to give alike.
List<int> Draft::Change(int goods, int amount) const {
  if (goods == Gold && amount > 0 && homeSea > 0) return {goods, amount, homeSea};
  return {goods, amount};
}

void Draft::Write(const List<ScriptLine>& below) {
  for (int next = 0; next < below.Count();) {
    line = below[next].text;
    if (BeginsWhen(below[next])) {
      WriteWhen(TakeWhen(below, next));
      continue;
    }
    static const List<Verb> verbs = [] {
      List<Verb> all;
      for (auto group : {Pages(), Conditions(), Places(), Ashore(), Fights(), Actions()})
        all.insert(all.end(), group.begin(), group.end());
      return all;
    }();
    const ScriptLine& one = below[next++];
    const Verb& verb = Find(verbs, one.text.FirstWord());
    Phrase words(one, verb.usage);
    words.Next("a verb");
    verb.write(words, *this);
    words.ExpectEnd();
  }
}

// ---- ways

std::string Draft::AddWay(Phrase& choice, const std::string& name) {
  std::optional<Piece> own = choice.Setting("as");
  choice.hasReadBelow = true;
  const List<ScriptLine>& below = choice.line.below;
  if (below.empty()) return {};
  Piece wayId = choice.line.text;
  wayId.text = id.text + "/" + (own ? own->text : name);
  auto isIt = [&](const SourceScript& script) { return script.id.text == wayId.text; };
  if (auto twin = std::ranges::find_if(finished, isIt); twin != finished.end())
    choice.line.text.Fail("the way at " + twin->id.Place() +
                          " is called the same; give one of them a name of its own, as=NAME");

  Draft way(known, wayId, finished);
  way.sea = sea;
  way.homeSea = homeSea;
  way.isOfLegend = isOfLegend;
  way.event.NAME = event.NAME;
  way.Write(below);
  // The journal shows the notes of quests alone.
  way.event.HAVE_QWEST = event.HAVE_QWEST && std::ranges::find(way.event.SCR, CommandTypes::MakeNoteInJournal,
                                                               &CMD::type) != way.event.SCR.end();
  way.Finish();
  return wayId.text;
}

void Draft::Await(const List<std::string>& ways) {
  for (const std::string& way : ways)
    if (!way.empty()) Add(CommandTypes::IfEventDisabled, StepRole::Condition).param_event_ids = {way};
}

bool BeginsWhen(const ScriptLine& line) {
  std::string word = line.text.FirstWord().text;
  return word == "when" || word == "otherwise";
}

std::span<const ScriptLine> TakeWhen(const List<ScriptLine>& lines, int& next) {
  int first = next;
  bool isOver = false;
  for (; next < lines.Count() && !isOver && BeginsWhen(lines[next]); ++next)
    isOver = lines[next].text.FirstWord().text == "otherwise";
  if (isOver && next == first + 1) lines[first].text.Fail("\"otherwise\" stands behind a \"when\"");
  return {lines.data() + first, static_cast<size_t>(next - first)};
}

void Draft::WriteWhen(std::span<const ScriptLine> options) {
  List<OptionsForTask> choice;
  List<std::string> ways;
  for (const ScriptLine& option : options) {
    Phrase words(option, WhenUsage);
    std::string name;
    for (const Piece& word : option.text.Words())
      if (!word.text.starts_with("as=")) name += (name.empty() ? "" : "-") + word.text;
    List<TaskCondition> terms = ReadTerms(words, known, homeSea);
    ways.push_back(AddWay(words, name));
    words.ExpectEnd();
    choice.push_back({terms, ways.back()});
  }
  Add(CommandTypes::MultiChice, StepRole::Condition).multiChoice = choice;
  // Or he would choose anew whenever he is asked, and walk the same way again.
  Add(CommandTypes::ChangeItemAmount, StepRole::Action).param_int = {Gold, 0};
  Await(ways);
}

// ---- what people forget

static bool IsCondition(const List<CMD>& steps, int i) {
  return i >= 0 && i < steps.Count() && steps[i].IF && !steps[i].WAIT;
}

// Conditions in a row hold together. A letter waits in its harbour until all others do: once it is taken up,
// the script would go on wherever they come true.
void Draft::PutLettersLast() {
  List<CMD>& steps = event.SCR;
  auto isLetter = [](const CMD& step) {
    return step.type == CommandTypes::IfVisitOneTown || step.type == CommandTypes::IfVisitAnyTown;
  };
  auto startsWay = [](const OptionsForTask& option) { return !option.nextQuest.empty(); };
  auto isState = [&](int i) {
    return IsCondition(steps, i) && steps[i].param_int_save == -1 &&
           std::ranges::none_of(steps[i].multiChoice, startsWay);
  };
  for (int first = steps.Count() - 1; first >= 0; --first)
    for (int i = first; isLetter(steps[i]) && isState(i + 1); ++i) {
      std::swap(steps[i], steps[i + 1]);
      std::swap(lines[i], lines[i + 1]);
    }
}

// Nobody is at two places at once, and whoever has won a fight would have to fight again until he is there.
// An action that changes nothing stands before the second place: it is asked for when what comes before is
// done.
void Draft::PartPlaces() {
  using enum CommandTypes;
  constexpr CommandTypes places[] = {IfVisitArea, IfVisitOneTown, IfVisitAnyTown, IfVisitSomeTowns,
                                     IfVisitAnyFractionTown};
  bool hasPlace = false;
  for (int i = 0; i < event.SCR.Count(); ++i) {
    const CMD& step = event.SCR[i];
    if (!step.IF || step.WAIT) hasPlace = step.IF;
    if (std::ranges::find(places, step.type) == std::end(places)) continue;
    if (!std::exchange(hasPlace, true)) continue;
    lines.insert(lines.begin() + i, lines[i]);
    event.SCR.insert(event.SCR.begin() + i++,
                     CMD{.type = ChangeItemAmount, .DO = true, .param_int = {Gold, 0}});
  }
}

// Beside another condition no hour would count: it would be asked first, again and again. Just that is what
// "every" means.
void Draft::CompleteHours() {
  for (int i = 0; i < event.SCR.Count(); ++i) {
    CMD& step = event.SCR[i];
    if (step.type != CommandTypes::WaitHours || lines[i].FirstWord().text == "every") continue;
    if (!IsCondition(event.SCR, i - 1) && !IsCondition(event.SCR, i + 1)) continue;
    step.IF = false;
    step.WAIT = true;
    // The wait is over with the first hour beyond these.
    --step.param_int[0];
  }
}

// Hours pass on all seas. Whoever comes every so often, to wherever the captain is, asks for his own sea too:
// else all of them would have waited there for him, and come one upon the other.
void Draft::KeepToSea() {
  constexpr float everywhere = 100;
  bool isRegular = false;
  for (int i = 0; i < event.SCR.Count(); ++i) {
    const CMD& step = event.SCR[i];
    if (isRegular && step.type == CommandTypes::Fight && step.param_flo.empty()) {
      CMD sea{.type = CommandTypes::IfVisitArea, .IF = true, .param_int = {step.param_int[0], 0, 0}};
      sea.param_int_save = 0;
      sea.param_bool = {false, false};
      sea.param_vec3 = {{0, 0, everywhere}};
      lines.insert(lines.begin() + i, lines[i]);
      event.SCR.insert(event.SCR.begin() + i++, sea);
    }
    isRegular = IsCondition(event.SCR, i) && (isRegular || lines[i].FirstWord().text == "every");
  }
}

// Whoever has to sink the ships of a place finds them there again until he has. Between them he only reads.
void Draft::LeadBackToFoes() {
  using enum CommandTypes;
  std::optional<int> place;
  for (int i = 0; i < event.SCR.Count(); ++i) {
    CMD& step = event.SCR[i];
    if (step.type == IfDoneEnemyDestructions && place) step.param_int.push_back(*place);
    if (step.type == IfVisitLocationInOpenWorld && !step.param_str.empty())
      place = known.locations.Of({step.param_str[0]}).hasFoes ? std::optional(i) : std::nullopt;
    else if (step.type != ShowWindow && step.type != MakeNoteInJournal)
      place.reset();
  }
}

void Draft::Finish() {
  PutLettersLast();
  PartPlaces();
  CompleteHours();
  KeepToSea();
  LeadBackToFoes();
  CommandTypes last = event.SCR.empty() ? CommandTypes::None : event.SCR.back().type;
  if (last == CommandTypes::Town || last == CommandTypes::Fort)
    Add(CommandTypes::GoToBeginning, StepRole::Action);
  finished.push_back({id, std::move(event), std::move(lines)});
}

// ---- names

int ReadFaction(const Piece& name) {
  // The others have ships, and neither harbours nor a regard for the captain.
  constexpr int factions = 9;
  int faction = Named(ShipListFile::Factions, name).value;
  if (faction < 0 || faction >= factions) name.Fail(name.text + " is no faction of harbours");
  return faction;
}

int ReadSea(const Piece& name) {
  struct Sea {
    std::string_view name;
    int number;
  };
  constexpr Sea seas[] = {{"calm-waters", 0}, {"eastern-waters", 1}, {"ghostly-seas", 2}, {"new-world", 3}};
  return Named(seas, name).number;
}

int ReadIcon(Phrase& words, const char* otherwise) {
  struct Icon {
    std::string_view name;
    int number;
  };
  constexpr Icon icons[] = {{"ship", 1},     {"monster", 2},  {"skull", 3},   {"chest", 4},   {"fort", 5},
                            {"map", 6},      {"land", 7},     {"village", 8}, {"town", 9},    {"city", 10},
                            {"capital", 11}, {"academy", 15}, {"ghost", 16},  {"passage", 17}};
  Piece name = words.Setting("icon").value_or(Piece{otherwise});
  return Named(icons, name).number;
}
