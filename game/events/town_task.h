#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/list.h"

struct CMD;
struct NewEvent;
struct PageReward;

// A quest that the people of a town have for the captain, and how it stands.
struct TownTask {
  enum State { Offered, Taken, Resting, Locked, Done, Passed };  // a lesson that is passed can be taken again

  int number = 0;  // the task's place in their list, from 1
  std::string id;  // of its script, and the key of its title
  State state = Offered;
  const char* words = "Available";  // the key of what they say about it, with
  int count = 0;                    // the days until it comes back, or what is lacking

  void Stand(State how, const char* said, int counted = 0) {
    state = how;
    words = said;
    count = counted;
  }
};

// Which of them a town has, whether its window is open or not.
struct TownTasks {
  // Those of the present town that exist, in their order.
  static List<TownTask> Tasks();
  // Whether that town has one which he could take now.
  static bool HasWorkIn(const NewEvent& town);
  // Of the script behind a task of this town, from 1.
  static std::string IdOf(int number);
  // Begins a quest that can still be declined, on its first page.
  static void Offer(NewEvent& quest);

  // ---- lessons

  // The script of each is called so, with its number behind it.
  static constexpr std::string_view QUEST_NAME = "t_quest_";
  static inline bool cheatUnlockAcademyQuests = false;  // lets them be taken in any order
  // The step that starts a lesson, if this is one; and whether that lesson is over.
  static const CMD* GetQuestCMD(const NewEvent& ev);
  static bool IsTutorialQuestIsAvailable(const NewEvent& ev);
  static void CountAsOver(NewEvent& lesson);
  // As its pages promise it: from the second time on it is ten gold. None where a lesson keeps that to
  // itself.
  static std::optional<PageReward> PayOf(const NewEvent& lesson);
  // As reports call a step of this quest. A lesson's has the lesson's number before it: "01_02_ShipRotate".
  static std::string StepId(std::string_view quest, std::string_view step);
};

// What the tasks of a faction are called in its harbours on each sea. The faction's number and their place in
// the list stand behind it: "EastFrac_4_1".
inline constexpr std::string_view FactionTasks[] = {"Frac_", "EastFrac_", "NorthFrac_", "DLCFrac_"};

// The sea in whose harbours this task of a faction is offered; -1 for any other script.
inline int SeaOfTask(std::string_view id) {
  auto isItsName = [id](std::string_view name) { return id.starts_with(name); };
  auto found = std::ranges::find_if(FactionTasks, isItsName);
  return found == std::end(FactionTasks) ? -1 : static_cast<int>(found - std::begin(FactionTasks));
}

// By which one knows that this quest rests: the script that runs meanwhile. Empty for one that no town has.
inline std::string RestOfQuest(const std::string& id) {
  if (id.starts_with("DLCFrac_")) return "Drac_" + id.substr(8) + "_culldown";
  if (SeaOfTask(id) >= 0) return id + "_culldown";
  if (id.starts_with(TownTasks::QUEST_NAME) || id.starts_with("DLC_Town_Quest_")) return id + "_cooldown";
  return {};
}
