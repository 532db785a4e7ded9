// What a script does by itself.

#include "game/save/achievement.h"
#include "tools/make_scripts/almanac.h"
#include "tools/make_scripts/draft.h"

namespace {

using enum CommandTypes;

// The reference leads into the draft's own list of steps, so fill the step in before another one
// is added.
CMD& Do(Draft& draft, CommandTypes type) { return draft.Add(type, StepRole::Action); }

// The result of the lookup is dropped: it is there to hold the name against the known scripts,
// while the caller gets the word itself.
const Piece& NextScript(Phrase& words, const Draft& draft) {
  const Piece& script = words.Next("a script");
  draft.known.scripts.Of(script);
  return script;
}

// After `days` it ends, or begins again.
void Switch(Phrase& words, Draft& draft, CommandTypes type) {
  CMD& step = Do(draft, type);
  std::string ids = NextScript(words, draft).text;
  // The first script is already in `ids`. With the scripts a and b the text grows from "a;" to
  // "a;b;", and a alone gives "a;".
  if (type == EnableEventRandom) {
    // A list ends with its separator, so that each of them can be drawn.
    for (ids += ";"; !words.AtEnd(); ids += ";") ids += NextScript(words, draft).text;
  }
  step.param_str = {ids};
  // Without `days` this is 0, and param_int stays as Add left it.
  if (int days = words.NumberSetting("days", 0, 1)) step.param_int = {days};
}

void Store(Phrase& words, Draft& draft) {
  // The harbour goes in by its name, the goods by their position in the register.
  CMD& step = Do(draft, ChangeItemAmountForWarehouse);
  const Piece& harbour = words.Next("a harbour");
  draft.known.places.Of(harbour);
  step.param_event_ids = {harbour.text};
  int goods = draft.known.goods.Of(words.Next("goods"));
  step.param_int = {goods, words.Number("a number")};
}

void SetPrices(Phrase& words, Draft& draft) {
  CMD& step = Do(draft, SetPriceInTown);
  const Piece& harbour = words.Next("a harbour");
  draft.known.places.Of(harbour);
  step.param_event_ids = {harbour.text};
  step.param_int = {words.Number("a percentage", 1, 1000)};
}

// -1 is all.
int HowMany(Phrase& words) { return words.Take("all") ? -1 : words.Number("a number, or all,", 1); }

// Draft::Write finds a verb by the first word of a line, takes that word off and calls the
// function. This has to read all the rest, for ExpectEnd follows. `sail-to` also changes the
// draft's own sea, which AddWay hands on to the ways below.
constexpr Verb Verbs[] = {
    {"favour FACTION 25",
     [](Phrase& w, Draft& d) {
       int faction = ReadFaction(w.Next("a faction"));
       Do(d, ChangeFactionReputation).param_int = {faction, w.Number("a number", -2000, 2000)};
     }},
    {"store HARBOUR Rum 5", Store},
    {"start SCRIPT days=5", [](Phrase& w, Draft& d) { Switch(w, d, EnableEvent); }},
    {"start-one SCRIPT SCRIPT days=5", [](Phrase& w, Draft& d) { Switch(w, d, EnableEventRandom); }},
    {"stop SCRIPT days=5", [](Phrase& w, Draft& d) { Switch(w, d, DisableEvent); }},
    {"again", [](Phrase&, Draft& d) { Do(d, GoToBeginning); }},
    {"finish", [](Phrase&, Draft& d) { Do(d, EndQuest).param_str = {d.event.ID}; }},
    {"prices HARBOUR 80", SetPrices},
    {"sail-to new-world",
     [](Phrase& w, Draft& d) { Do(d, LoadMap).param_int = {d.sea = ReadSea(w.Next("a sea"))}; }},
    {"lose-crew 10, or: lose-crew all",
     [](Phrase& w, Draft& d) {
       // The crew comes first and the wounded second: `lose-crew 10` gives {10, 0}, and `lose-crew
       // all` gives {-1, 0}.
       Do(d, RemoveSailsmans).param_int = {HowMany(w), 0};
     }},
    {"lose-wounded 10, or: lose-wounded all",
     [](Phrase& w, Draft& d) {
       // The same step with the other place filled: `lose-wounded 10` gives {0, 10}.
       Do(d, RemoveSailsmans).param_int = {0, HowMany(w)};
     }},
    {"morale 10",
     [](Phrase& w, Draft& d) { Do(d, ChangeMoral).param_int = {w.Number("a number", -100, 100)}; }},
    {"achieve boarding 1",
     [](Phrase& w, Draft& d) {
       // `achieve boarding` without a number counts as 1.
       int feat = static_cast<int>(Named(AchievementNames, w.Next("an achievement")).value);
       Do(d, GetAchievement).param_int = {feat, w.NumberOr(1, 1, INT_MAX)};
     }},
    {"ghosts-come", [](Phrase&, Draft& d) { Do(d, GhostPlayerFightInitTemplate); }},
    {"ghosts-leave", [](Phrase&, Draft& d) { Do(d, GhostPlayerFightDeleteTemplate); }},
};

}  // namespace

std::span<const Verb> Actions() { return Verbs; }
