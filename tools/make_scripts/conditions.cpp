// What a script waits for before it goes on.

#include "game/save/profile_records.h"
#include "game/save/sea_pay.h"
#include "tools/make_scripts/almanac.h"
#include "tools/make_scripts/draft.h"

namespace {

using enum CommandTypes;

// Stands where the position of goods would. Draft::Amount compares with a constant of the same
// value in draft.cpp, so the two have to stay equal.
constexpr int Gold = -2;

// A word of the scripts and what it means to the game. Named finds the entry by its word, and the
// caller takes the value.
template <class Value>
struct Word {
  std::string_view name;
  Value value;
};

using enum StatisticParameters;
// Both the verb `done` and the condition `done` behind `when` read this table, so a word added
// here works in both.
constexpr Word<StatisticParameters> Deeds[] = {{"sailed", DistanceCovered},
                                               {"explored", AreaDiscovered},
                                               {"quests", QuestsCompleted},
                                               {"legends", LegendsRevealed},
                                               {"earned", PiastresGained},
                                               {"sold", ValuesSold},
                                               {"fired", CanonballsUsed},
                                               {"missed", Miss},
                                               {"sunk", EnemiesDestroyed},
                                               {"lost", TimesSunk},
                                               {"boarded", BoardingWins},
                                               {"repelled", BoardingDefeats},
                                               {"escaped", Escaped},
                                               {"towers", TowersDestroyed},
                                               {"monsters", MonsterKilled},
                                               {"krakens", DeepSeaEventKrakenKilled},
                                               {"dragons", DeepSeaEventDragonKilled},
                                               {"serpents", DeepSeaEventSerpentKilled}};

using enum SkillTypes;
constexpr Word<SkillTypes> Skills[] = {
    {"carpenter", Carpenter}, {"engineer", Engineer},   {"first-aid", FirstAid},
    {"healing", Healing},     {"gunner", Gunner},       {"adjusted-fire", AdjustedFire},
    {"mystic", Mystic},       {"geomancer", Geomancer}, {"navigator", Navigator},
    {"sailor", Sailor},       {"dodger", Dodger},       {"shooter", Shooter}};

// "gold" is caught before the register is asked, so it needs no entry among the goods.
int GoodsOrGold(const Piece& name, const Almanac& known) {
  return name.text == "gold" ? Gold : known.goods.Of(name);
}

// at-least and at-most, from -1000 to 1000.
std::pair<int, int> ReadRegard(Phrase& words) {
  // A limit that is left out stays at its end of the scale: `at-least 250` alone gives {250,
  // 1000}. The two may come in either order.
  int least = -1000, most = 1000;
  // Behind `when` another condition can follow, so the "and" is left for ReadTerms to take.
  while (!words.AtEnd() && words.Peek().text != "and") {
    const Piece& word = words.Next("at-least or at-most");
    if (word.text != "at-least" && word.text != "at-most")
      words.Fail(word, "at-least or at-most stands here");
    (word.text == "at-least" ? least : most) = words.Number("a regard", -1000, 1000);
  }
  return {least, most};
}

// ---- of time

void Wait(Phrase& words, Draft& draft) {
  // `passed` is counted in the same unit as the wait: `wait 12 days passed=10` gives 288 hours, of
  // which 240 are over.
  int count = words.Number("a number", 1);
  const Piece& unit = words.Next("hours or days");
  // One hour is also what an unknown unit gets, so the next line has to tell the two apart.
  int hours = unit.text.starts_with("day") ? 24 : 1;
  if (hours == 1 && !unit.text.starts_with("hour")) words.Fail(unit, "hours or days stand here");
  // When a new game begins, some of it may be over.
  int passed = words.NumberSetting("passed", 0);
  // `every` makes the same step as `wait`. Draft::CompleteHours and Draft::KeepToSea tell them
  // apart later by the first word of the line.
  CMD& step = draft.AddCounting(WaitHours);
  step.param_int = {hours * count};
  // Without `passed` this is 0 and not -1, and so Draft::PutLettersLast does not move a letter
  // behind the wait.
  step.param_int_save = hours * passed;
}

void Hour(Phrase& words, Draft& draft) {
  auto [from, to] = words.Range("an hour", 0, 24);
  // `hour 8-17` is one interval. `hour 22-5` runs over midnight and becomes a choice of two, later
  // than 22 or earlier than 5, of which neither leads to another script.
  if (from <= to) {
    draft.Add(IfHourInInterval, StepRole::Condition).param_int = {from, to};
    return;
  }
  // A night is late, or early.
  draft.Add(MultiChice, StepRole::Condition).multiChoice = {
      {{{.type = TaskTypes::IfTimeIsMoreThan, .valueCount = from}}},
      {{{.type = TaskTypes::IfTimeIsLessThan, .valueCount = to}}}};
}

void InOrder(Phrase& words, Draft& draft, CommandTypes kind, int most) {
  // Kept before Range reads on, so that the error can point at the span. Unlike hours, months and
  // days may not run over the end: 11-2 fails, while 5-5 passes.
  Piece span = words.Peek();
  auto [from, to] = words.Range("a span", 1, most);
  if (from > to) words.Fail(span, "the first has to come before the second");
  draft.Add(kind, StepRole::Condition).param_int = {from, to};
}

// ---- of what the captain has, and is

void Has(Phrase& words, Draft& draft) {
  // Zero means that no number stands here, which works because a written one begins at 1. The
  // number decides between the two forms: `has 10 of Rum Wine` counts several goods together, `has
  // Rum 5` asks for one kind.
  if (int count = words.NumberOr(0, 1, INT_MAX)) {
    if (!words.Take("of")) words.Fail(words.Peek(), "\"of\" stands here, and then all goods that count");
    // The count comes first and the positions of the goods follow, at least one of them.
    List<int> numbers{count};
    do {
      numbers.push_back(draft.known.goods.Of(words.Next("goods")));
    } while (!words.AtEnd());
    draft.Add(CheckAllInAllAmmount, StepRole::Condition).param_int = numbers;
    return;
  }
  int goods = GoodsOrGold(words.Next("gold or goods"), draft.known);
  // Without a number one is enough. A sum of gold is rounded for the home sea, while a number of
  // goods stays as written.
  int count = draft.Amount(goods, words.NumberOr(1, 1, INT_MAX));
  draft.Add(IfHasItem, StepRole::Condition).param_int = {goods, count};
}

void Stored(Phrase& words, Draft& draft) {
  const Piece& harbour = words.Next("a harbour");
  draft.known.places.Of(harbour);
  const Piece& goods = words.Next("goods");
  // Looked up just to check the name: this step takes the goods by name, where Has takes their
  // position.
  draft.known.goods.Of(goods);
  CMD& step = draft.Add(IfTownWarehouseHasItems, StepRole::Condition);
  step.param_event_ids = {harbour.text};
  step.param_tovar_ids = {goods.text};
  step.param_int = {words.NumberOr(1, 1, INT_MAX)};
}

void Equipped(Phrase& words, Draft& draft) {
  const Piece& goods = words.Next("goods");
  // Here too the step keeps the name, and the position that the lookup finds is dropped.
  draft.known.goods.Of(goods);
  draft.Add(IfItemEquipped, StepRole::Condition).param_tovar_ids = {goods.text};
}

void Regard(Phrase& words, Draft& draft) {
  int faction = ReadFaction(words.Next("a faction"));
  auto [least, most] = ReadRegard(words);
  // Both limits fit into one step here, while RegardTerm needs a term for each.
  draft.Add(IfFactionReputationInInterval, StepRole::Condition).param_int = {faction, least, most};
}

template <size_t N, class Value>
void Reached(Phrase& words, Draft& draft, CommandTypes kind, const Word<Value> (&known)[N]) {
  // The two lists run side by side, the deed or skill in one and its number at the same index in
  // the other: `done sunk 10 fired 50` puts 10 and 50 into param_int_extra1. Whatever adds to one
  // has to add to the other.
  CMD& step = draft.Add(kind, StepRole::Condition);
  do {
    step.param_int.push_back(static_cast<int>(Named(known, words.Next("what he has done")).value));
    step.param_int_extra1.push_back(words.Number("a number", 1));
  } while (!words.AtEnd());
}

// ---- of what he does

// So many ships of a faction, or of any.
void Count(Phrase& words, Draft& draft, CommandTypes kind) {
  // The line has the number first, the step has the faction first: `sink 5` gives {-1, 5}, where
  // -1 is any faction. Draft::LeadBackToFoes may append the step of a place as a third number, so
  // these two have to keep their positions.
  int count = words.Number("a number", 1);
  int faction = words.AtEnd() ? -1 : ReadFaction(words.Next("a faction"));
  draft.AddCounting(kind).param_int = {faction, count};
}

// Any fort of a faction, or this one.
void Raze(Phrase& words, Draft& draft) {
  // A word of digits alone is a number of forts, as in `raze 1 FACTION`. It is merely peeked at,
  // so that Count can read it again.
  if (words.Peek().text.find_first_not_of("0123456789") == std::string::npos)
    return Count(words, draft, IfDestroyedForts);
  const Piece& fort = words.Next("a fort");
  const SeaPlace& place = draft.known.places.Of(fort);
  // The register holds harbours as well, so finding the name does not yet make it a fort.
  if (!place.isFort) words.Fail(fort, fort.text + " is a harbour");
  CMD& step = draft.AddCounting(IfDestroyedForts);
  // The faction comes from the fort itself, and the count is 1 because the name below allows no
  // other.
  step.param_int = {place.faction, 1};
  step.param_event_ids = {fort.text};
}

// The first word of each usage is the verb. "every" is also compared as text in draft.cpp, so
// renaming it here alone would make it an ordinary wait.
constexpr Verb Verbs[] = {
    {"wait 12 hours|days passed=10", Wait},
    {"every 12 hours|days", Wait},
    {"hour 8-17", Hour},
    {"month 5-9", [](Phrase& w, Draft& d) { InOrder(w, d, IfMonthInInterval, 12); }},
    {"quarter-day 1-7", [](Phrase& w, Draft& d) { InOrder(w, d, IfDayInInterval, 31); }},
    {"has gold 300, or: has Rum 5, or: has 10 of Rum Wine", Has},
    {"stored HARBOUR Rum 5", Stored},
    {"equipped Hull03", Equipped},
    {"regard FACTION at-least 250 at-most 499", Regard},
    {"done sunk 10", [](Phrase& w, Draft& d) { Reached(w, d, IfStatisticsReached, Deeds); }},
    {"skill gunner 3", [](Phrase& w, Draft& d) { Reached(w, d, IfSkillLevelReached, Skills); }},
    {"hull-below 50",
     [](Phrase& w, Draft& d) {
       // It stays a percentage and is not turned into a share: `hull-below 50` gives 50.0.
       auto percent = static_cast<float>(w.Number("a percentage", 1, 100));
       d.Add(IfShipCaseHPisLower, StepRole::Condition).param_flo = {percent};
     }},
    {"sink 5 FACTION", [](Phrase& w, Draft& d) { Count(w, d, IfDoneEnemyDestructions); }},
    {"board 2 FACTION", [](Phrase& w, Draft& d) { Count(w, d, IfDoneBoardings); }},
    {"raze FORT, or: raze 1 FACTION", Raze},
    {"await SCRIPT",
     [](Phrase& w, Draft& d) {
       // This is the step that Draft::Await also uses to wait for the ways of a choice.
       const Piece& script = w.Next("a script");
       d.known.scripts.Of(script);
       d.Add(IfEventDisabled, StepRole::Condition).param_event_ids = {script.text};
     }},
    {"ghosts-rest", [](Phrase&, Draft& d) { d.Add(GhostPlayerFightWaitHours, StepRole::Condition); }},
};

// ---- behind `when`

using Terms = List<TaskCondition>;

// Terms carry a name and a number. Factions, deeds and skills go into the name as digits, and "0"
// stands there when a term needs none.
void AddTerm(Terms& terms, TaskTypes type, int count, std::string name = "0") {
  terms.push_back({.type = type, .valueName = std::move(name), .valueCount = count});
}

// Differs from Has in two ways: goods are kept by name, and the list of them also ends at an
// "and", where the next condition begins.
void HasTerm(Phrase& words, const Almanac& known, Terms& terms) {
  if (int count = words.NumberOr(0, 1, INT_MAX)) {
    // The term is added before its goods are read, so that terms.back() is the one they belong to.
    AddTerm(terms, TaskTypes::IfHaveAmmountOfDifferntItems, count);
    if (!words.Take("of")) words.Fail(words.Peek(), "\"of\" stands here, and then all goods that count");
    do {
      // Peek checks the very word that Next then takes.
      known.goods.Of(words.Peek());
      terms.back().paramsString.push_back(words.Next("goods").text);
    } while (!words.AtEnd() && words.Peek().text != "and");
    return;
  }
  const Piece& goods = words.Next("gold or goods");
  bool isGold = GoodsOrGold(goods, known) == Gold;
  // Gold is written down as it stands in the line, since no sea is known here. ReadTerms rounds it
  // at the end.
  AddTerm(terms, isGold ? TaskTypes::IfHasPiastrs : TaskTypes::IfHasItem, words.NumberOr(1, 1, INT_MAX),
          isGold ? "0" : goods.text);
}

void RegardTerm(Phrase& words, const Almanac&, Terms& terms) {
  std::string faction = std::to_string(ReadFaction(words.Next("a faction")));
  auto [least, most] = ReadRegard(words);
  // The terms leave out their own number, so each limit moves by one: `at-least 250 at-most 499`
  // becomes more than 249 and less than 500. A limit at the end of the scale adds no term.
  if (least > -1000) AddTerm(terms, TaskTypes::IfFactionReputationMoreThan, least - 1, faction);
  if (most < 1000) AddTerm(terms, TaskTypes::IfFactionReputationLessThan, most + 1, faction);
}

void HourTerm(Phrase& words, const Almanac&, Terms& terms) {
  Piece span = words.Peek();
  auto [from, to] = words.Range("an hour", 0, 24);
  // All terms of a line have to hold together, and no hour is both later than 22 and earlier than
  // 5. Such a night is written as 22-24 and 0-5 on two lines, where Hour can make the choice
  // itself.
  if (from > to) words.Fail(span, "a night takes two lines, one until 24 and one from 0");
  AddTerm(terms, TaskTypes::IfTimeIsMoreThan, from);
  AddTerm(terms, TaskTypes::IfTimeIsLessThan, to);
}

// In the fight right before: so many ships, or one of that class.
void FoughtTerm(Phrase& words, const Almanac& known, Terms& terms, TaskTypes any, TaskTypes special) {
  // `sunk 3` asks for three ships of whatever class. Without a number the word is a class, and one
  // ship of it is enough.
  if (int count = words.NumberOr(0, 1, INT_MAX)) return AddTerm(terms, any, count);
  const Piece& ship = words.Next("a number, or a class of ships");
  known.ships.Of(ship);
  AddTerm(terms, special, 1, ship.text);
}

// A condition behind `when`. Its function adds to the terms and has to stop before an "and". Name
// gives back the whole usage, so that holds the bare word and no sample of what follows.
struct Term {
  const char* usage;
  void (*read)(Phrase&, const Almanac&, Terms&);

  std::string_view Name() const { return usage; }
};
constexpr Term AllTerms[] = {
    {"has", HasTerm},
    {"regard", RegardTerm},
    {"hour", HourTerm},
    {"equipped",
     [](Phrase& w, const Almanac& known, Terms& terms) {
       const Piece& goods = w.Next("goods");
       known.goods.Of(goods);
       AddTerm(terms, TaskTypes::IfItemEquipped, 1, goods.text);
     }},
    {"done",
     [](Phrase& w, const Almanac&, Terms& terms) {
       // One deed for each term, where the verb `done` takes several in a row: here they are
       // joined by "and", with the word repeated.
       int deed = static_cast<int>(Named(Deeds, w.Next("what he has done")).value);
       AddTerm(terms, TaskTypes::IfStatisticsReached, w.Number("a number", 1), std::to_string(deed));
     }},
    {"skill",
     [](Phrase& w, const Almanac&, Terms& terms) {
       int skill = static_cast<int>(Named(Skills, w.Next("a skill")).value);
       AddTerm(terms, TaskTypes::IfSkillLevelReached, w.Number("a level", 1), std::to_string(skill));
     }},
    {"wounded",
     [](Phrase& w, const Almanac&, Terms& terms) {
       // `wounded` alone asks for at least one.
       AddTerm(terms, TaskTypes::IfHaveInjuredSailsmens, w.NumberOr(1, 1, INT_MAX));
     }},
    {"sunk",
     [](Phrase& w, const Almanac& known, Terms& terms) {
       FoughtTerm(w, known, terms, TaskTypes::IfDestroyedInPreviousFight,
                  TaskTypes::IfDestroyedSpecialShipInPreviousFight);
     }},
    {"boarded",
     [](Phrase& w, const Almanac& known, Terms& terms) {
       FoughtTerm(w, known, terms, TaskTypes::IfBoardedInPreviousFight,
                  TaskTypes::IfBoardedSpecialShipInPreviousFight);
     }},
};

}  // namespace

std::span<const Verb> Conditions() { return Verbs; }

// Turns the head of a `when` line into its terms and leaves the settings behind it to the caller.
// "otherwise" gives an empty list, an option without conditions.
List<TaskCondition> ReadTerms(Phrase& words, const Almanac& known, int sea) {
  Terms terms;
  if (words.Take("otherwise")) return terms;
  words.Next("when");
  do {
    Find(AllTerms, words.Next("a condition")).read(words, known, terms);
  } while (words.Take("and"));
  // Done once for the whole line, as Draft::Amount does for steps. Draft::WriteWhen passes the
  // home sea, so both round a sum alike.
  for (TaskCondition& term : terms)
    if (term.type == TaskTypes::IfHasPiastrs) term.valueCount = SeaPay::InRoundSum(term.valueCount, sea);
  return terms;
}
