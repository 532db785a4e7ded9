#pragma once

#include <span>

#include "tools/make_scripts/phrase.h"
#include "tools/make_scripts/scripts.h"

struct Almanac;

enum class StepRole { Condition, Action, Wait };

// A script on its way from the words of its source to the game's steps.
class Draft {
 public:
  const Almanac& known;
  NewEvent event;
  int sea = 0;              // on which it plays where no line says otherwise
  int homeSea = 0;          // on which it begins, and by which it pays
  bool isOfLegend = false;  // the journal keeps the days on which its pages were read

  Draft(const Almanac& known, const Piece& id, List<SourceScript>& finished)
      : known(known), id(id), finished(finished) {
    event.ID = event.NAME = id.text;
  }

  void Write(const List<ScriptLine>& lines);
  // Scripts write gold as if they played on the first sea, and it grows with their own one.
  int Amount(int goods, int written) const;
  // The numbers of a step that gives them, or takes them.
  List<int> Change(int goods, int amount) const;
  // The next step, made of the line that is being written.
  CMD& Add(CommandTypes type, StepRole role);
  CMD& AddCounting(CommandTypes type) {
    CMD& step = Add(type, StepRole::Condition);
    step.param_int_save = 0;
    return step;
  }
  // Of the last step, by task.
  List<Piece>& TaskLines() { return lines.back().tasks; }
  // A script of its own for what stands below a choice. Gives its id; empty when nothing stands there.
  std::string AddWay(Phrase& choice, const std::string& name);
  // Goes on when the ways that were taken have come to their ends.
  void Await(const List<std::string>& ways);
  // Adds what people forget, and the script to those that are finished.
  void Finish();

 private:
  void WriteWhen(std::span<const ScriptLine> lines);
  void PutLettersLast();
  void PartPlaces();
  void CompleteHours();
  void KeepToSea();
  void LeadBackToFoes();

  Piece id, line;
  List<StepLine> lines;
  List<SourceScript>& finished;
};

// ---- how lines are written

struct Verb {
  const char* usage;  // its first word is the verb
  void (*write)(Phrase&, Draft&);

  std::string_view Name() const {
    return std::string_view(usage).substr(0, std::string_view(usage).find(' '));
  }
};
std::span<const Verb> Conditions();
std::span<const Verb> Actions();
std::span<const Verb> Pages();
std::span<const Verb> Places();
std::span<const Verb> Fights();
std::span<const Verb> Ashore();

// The entry of this name. Where there is none, the one that is most like it is told, or else all of them.
template <class Verbs>
const auto& Find(const Verbs& verbs, const Piece& name) {
  std::set<std::string> known;
  for (const auto& verb : verbs) {
    if (verb.Name() == name.text) return verb;
    known.emplace(verb.Name());
  }
  name.Fail("nothing is written with \"" + name.text + "\" here." + Guess(name.text, known));
}

// Lines that stand for one choice: each begins with `when`, or is the last one and `otherwise`.
constexpr const char* WhenUsage = "when has Rum 5 and regard kingdom at-least 250";
bool BeginsWhen(const ScriptLine& line);
std::span<const ScriptLine> TakeWhen(const List<ScriptLine>& lines, int& next);
// What stands behind `when` or `otherwise`.
List<TaskCondition> ReadTerms(Phrase& words, const Almanac& known, int sea);

int ReadFaction(const Piece& name);
int ReadIcon(Phrase& words, const char* otherwise);
int ReadSea(const Piece& name);
