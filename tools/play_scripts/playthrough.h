#pragma once

#include <functional>
#include <map>
#include <set>

#include "tools/make_scripts/scripts.h"

// Lets frames pass until the captain is at sea.
void PutToSea();

// Plays stories to their ends, each on all of its ways, and tells what is wrong in them. The captain loses
// fights too, and then does all of it once more while he closes the game at each step. The game itself lets
// the scripts go on, and what they wait for comes at once, without any sailing. The game scene has to be
// there, with the captain at sea.
class Playthrough {
 public:
  explicit Playthrough(List<SourceScript> sources);

  // The scripts that begin by themselves, or are taken in a harbour. All others are parts of these.
  List<std::string> Stories() const;
  // A line for each fault, which begins with its place.
  List<std::string> Play(const std::string& story);

 private:
  using Script = std::shared_ptr<NewEvent>;
  using Place = std::pair<std::string, int>;  // a script's id, and one of its steps

  // A script of the story, or one that it names.
  struct Part {
    const SourceScript* source;
    bool isOwn;
    Script script = nullptr;
    int turns = 0;  // that it had this time
  };
  struct Promise {
    int goods, count, paid = 0;
  };

  const SourceScript* Find(const std::string& id) const;
  void Gather(const std::string& id, bool isOwn);
  // Beside the harbours; none of them runs yet.
  void LetGameHave(const std::function<bool(const SourceScript&)>& isWanted) const;
  // The game has only the parts then, and is opened in no time.
  void Load();
  // After each load they are others.
  void TakeUpScripts();
  // Of a landing, the line of one of its tasks is told.
  void Tell(const NewEvent& script, int step, const std::string& what, int task = -1);

  // ---- one way from its beginning to an end

  void PlayAllWays();
  void Begin();
  void PlayOnce();
  // Whoever has waited longest. None when all have come to their ends.
  Part* Next();
  bool HasBegunAgain();
  void Help(const Script& script);
  // The game does something for him, and whatever it pays counts for what was promised.
  void Act(const std::function<void()>& deed);
  void GoOn(const Script& script, bool canFight = false);

  // ---- what he decides: always that which he has done least

  int Choose(const Place& place, int options);
  bool HasUntried() const;
  // What the script will ask before it waits again is so that it takes the way that he has chosen.
  void Arrange(const NewEvent& script, int from);
  void ChooseWay(const Place& place, const List<OptionsForTask>& ways);
  // By its button. What is locked is never chosen.
  int ChooseAnswer(const Place& place, const List<std::string>& texts, const List<bool>& isOpen);
  // Battles and landings decide in their midst: these places stand behind those of the script itself.
  static int PlaceOfTask(int step, int task) { return 1000 * (step + 1) + task; }

  // ---- what he reads

  bool AnswerWindow();
  void AnswerPage(const Script& script, int step);
  void AnswerQuestion(const Script& script, int step);

  // ---- what comes to pass (playthrough_world.cpp)

  void ExpectWayThere(const NewEvent& script);
  void Fulfil(const Script& script, int step);
  void Meet(const Script& script);
  void Land(const Script& script);
  void Fight(const Script& script);
  bool BeginFight(const Script& script);
  void Lose(const Script& script);
  // A place whose ships lie in wait for him, and how he fares with them.
  void Visit(const Script& script);
  void FightFoesOf(int place, const Script& script, int step);
  void FightInWaves(const Script& script);
  void ChooseCourse(const NewEvent& script, WaterMultiPhase& course);

  // He closes the game, and opens it again: all scripts are others then.
  void Reopen();
  // For the first time at this place, when he does so.
  bool Reopens(const Place& place) { return closesGame && reopened.insert(place).second; }

  // ---- ashore (playthrough_landing.cpp)

  void PlayErrand(const Script& script);
  void DoTask(const NewEvent& script, int step, int number);

  // ---- when all ways are played

  void ExpectAllRead();
  void ExpectPayment();

  List<SourceScript> sources;
  std::map<std::string, const SourceScript*> byId;

  List<std::string> faults;
  List<Part> parts;                    // the first one is the story itself
  std::map<Place, List<int>> choices;  // how often each was made
  std::map<Place, int> decided;        // and those of this time
  std::set<std::string> read;          // texts
  std::set<std::string> begun;         // scripts that had a turn

  bool closesGame = false;
  std::set<Place> reopened;  // where he has done so this time

  int last = 0;             // where the story stood before
  bool isSentBack = false;  // by what he has done: it has not begun again
  Place offer;              // the page that has promised something, if he has read one
  List<Promise> promises;
  bool hasDecided = false;  // since then: it may go on without what was promised
  bool hasPaid = false;     // on one of the ways
};
