#pragma once

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/ref.h"
#include "game/core/int_z.h"

class Object;
struct Loot;
struct NewEvent;
struct ShipParams;
struct Tovar;

// The kinds of steps. Scripts store these numbers.
enum class CommandTypes {
  None = 0,

  // ---- conditions

  WaitHours = 1,
  IfHourInInterval = 3,
  IfEnemyDestroyedInPreviousFight = 7,
  IfBoardedInPreviousFight = 14,
  IfHasItem = 19,
  IfEventDisabled = 20,
  IfDayInInterval = 21,
  IfMonthInInterval = 22,
  IfFactionReputationInInterval = 23,
  IfItemEquipped = 24,
  IfStatisticsReached = 25,
  IfSkillLevelReached = 26,
  IfDoneBoardings = 27,
  IfDoneEnemyDestructions = 29,
  IfDestroyedForts = 30,
  IfTownWarehouseHasItems = 35,
  IfVisitOneTown = 36,
  IfVisitSomeTowns = 37,
  IfVisitArea = 41,
  IfLeaveArea = 42,
  IfVisitAnyFractionTown = 47,
  IfShipCaseHPisLower = 48,
  IfVisitTownWithOffer = 49,
  MultiChice = 350,
  IfVisitAnyTown = 355,
  IfSpecialShipBoarded = 356,
  IfSpecialShipDestroyed = 357,
  CheckAllInAllAmmount = 363,
  GhostPlayerFightWaitHours = 371,

  // ---- actions

  ChangeItemAmount = 11,
  ChangeFactionReputation = 12,
  ChangeItemAmountForWarehouse = 17,
  EnableEvent = 31,
  DisableEvent = 32,
  LoadMap = 33,
  MakeNoteInJournal = 38,
  SetPriceInTown = 40,
  CreateQuestTemplate = 45,  // starts a lesson
  RemoveAnyNoteFromJournal = 301,
  GoToBeginning = 303,
  EndQuest = 351,
  RemoveSailsmans = 358,
  GetAchievement = 361,
  ChangeMoral = 362,
  EnableEventRandom = 366,
  GhostPlayerFightInitTemplate = 369,
  GhostPlayerFightDeleteTemplate = 370,

  // ---- waits for an answer of the world

  ShowWindow = 9,
  TreasureLandGameplay = 13,
  Town = 34,
  IfVisitLandLocation = 44,
  WaitForNextScriptStep = 46,
  Fight = 77,
  IfVisitLocationInOpenWorld = 78,
  Fort = 321,
  ShowChoiceWindow = 352,
  ShowWindowWithMultipleStrings = 353,
  ShowMultiOptionalWindow = 354,
  GoQuestLanding = 359,
  MultiPhaseSeaBattle = 360,
  ShowChoiceWinMessage = 364,
  GoLandingArena = 365,
  PlayerFight = 367,
  GhostPlayerFight = 368,
};

// ---- a choice between ways

enum class TaskTypes {
  Null = 0,
  IfHasItem = 1,
  IfHasPiastrs = 2,
  IfFactionReputationMoreThan = 3,
  IfFactionReputationLessThan = 4,
  IfItemEquipped = 5,
  IfStatisticsReached = 6,
  IfSkillLevelReached = 7,
  IfTimeIsMoreThan = 8,
  IfTimeIsLessThan = 9,
  IfDestroyedInPreviousFight = 10,
  IfBoardedInPreviousFight = 11,
  IfBoardedSpecialShipInPreviousFight = 12,
  IfDestroyedSpecialShipInPreviousFight = 13,
  IfHaveInjuredSailsmens = 14,
  IfAspidum = 15,
  IfGoat = 16,
  IfHaveAmmountOfDifferntItems = 17,
};

struct TaskCondition {
  TaskTypes type = TaskTypes::Null;
  std::string valueName = "0";
  int valueCount = 0;
  List<int> paramsInt;
  List<std::string> paramsString;
  int counterForTask = 0;  // fights raise it
};

// One of the ways on which a script, or a landing, may go on.
struct OptionsForTask {
  List<TaskCondition> conditions;
  std::string nextQuest;  // the event that it enables
  int nextStepInLandQuest = 0;
};

// ---- a landing

enum class LandTaskTypes {
  End = 0,
  SpounEnemy = 1,
  SpecialSpoun = 2,
  ShowMessage = 3,
  AgroEnemies = 4,
  VisitPoint = 5,
  BranchingToDifOptions = 6,
  DefeatEnemies = 7,
  AddItem = 8,
  ShowMultiChoiceWindow = 9,
  HealPlayer = 10,
  WaitTime = 13,
  KillEnemies = 14,
  ArenaWave = 15,
  EndWave = 16,
  Walk = 17,
};

enum class EnemiesRanks { Skelet, FistRank, SecondRank, ThirdRank, FourthRank, FifhRank, SixthRank, Crab };

struct LandTaskCondition {
  LandTaskTypes type = LandTaskTypes::End;
  std::string valueName = "0";
  int valueCount = 0;
  List<int> intParams;
  List<float> floatParams;
  List<std::string> stringParams;
  List<bool> boolParams;
  List<OptionsForTask> options;
  int counterForTask = 0, nextTask = 0;
  EnemiesRanks enemyRank = EnemiesRanks::Skelet;
};

struct TasksForLandQuests {
  List<LandTaskCondition> conditions;
  std::string nextQuest;
  int lvlOfLandGameplay = 0;
  int emptiedChests = 0;  // a bit for each, in the order of the scene
};

// ---- a sea battle in several waves

enum class WaterFightTasksType {
  End,
  SpounEnemy,
  ShowMessage,
  Branching,
  WaitTime,
  WaitForDestroingEnemies,
  ClearField,
  ChangeSides
};

enum class WaterFightCondiotonType { None, ShipsDestroid, ShotsMade, WaitForSec, FriendsLost };

struct WaterFightCondition {
  WaterFightCondiotonType conditionType = WaterFightCondiotonType::None;
  int value = 0;
};

struct WaterFightOption {
  List<WaterFightCondition> conditions;
  int nextStep = 0;
  std::string nextQuest;
};

struct WaterFightTasks {
  WaterFightTasksType type = WaterFightTasksType::End;
  const ShipParams* shipParams = nullptr;  // of the class that the first text names
  List<int> paramInt;
  List<std::string> paramString;
  List<float> paramFloat;
  List<bool> paramBool;
  List<WaterFightOption> options;
  int nextStep = 0;
};

struct WaterMultiPhase {
  int stepNumber = 0;  // the current task
  List<WaterFightTasks> tasks;
  float waited = 0;  // seconds, in a task that waits
  std::map<WaterFightCondiotonType, int> statistics;
  std::string nextQuest;

  void ClearTasks();
  // Everything at 0.
  void FillEmptyStatistics();
};

// ----

// One step of an event's script: a condition (`IF`), an action (`DO`), or a wait for the world's answer
// (`WAIT`). What its parameters mean depends on its kind.
struct CMD {
  CommandTypes type = CommandTypes::None;
  bool IF = false, WAIT = false, DO = false;

  std::string param_strLOC;  // the key of its text, or the file of its place at sea
  List<int> param_int, param_int_extra1;
  List<float> param_flo;
  List<Vec3> param_vec3;  // areas of the map: x, z and the radius
  List<std::string> param_str;
  List<OptionsForTask> multiChoice;
  std::optional<TasksForLandQuests> landTasks;
  std::optional<WaterMultiPhase> waterMultiPhase;

  // What these ids name is looked up when the script is loaded; it is empty where one names nothing.
  List<std::string> param_event_ids, param_tovar_ids, param_ship_ids, param_loot_ids;
  List<std::weak_ptr<NewEvent>> param_event;
  List<const Tovar*> param_tovar;

  // By ship of a fight: its class, its loot, and which rewards for boarding it are withheld.
  List<const ShipParams*> param_ship;
  List<const Loot*> param_loot;
  List<bool> param_reward_repair, param_reward_recruitment;

  // These are saved. A counter at -1 is not in use; one that is absent takes nothing from a save either.
  std::optional<int_z> param_int_save = int_z(-1), param_journ_save = int_z(-1);
  List<bool> param_bool;
  bool isPriceSet = false;  // a script has changed what this harbour's content says of its prices

  bool PassThisIF = false;      // how its condition was answered last
  Ref<Object> visualComponent;  // the step's marker on the map, if it has one
  Ref<Object> microLocation;    // the step's place at sea, while that is near the ship

  void ShowMarker(bool on) const;
  // So often something has happened since it waits for that.
  int Counted() const { return param_int_save ? std::max(param_int_save->Get(), 0) : 0; }
  // Of a question: this answer lets the captain go, and he is asked when he comes again. The flags for that
  // stand behind those that open its answers.
  bool SendsBack(int answer) const {
    return param_bool.Count() > MostAnswers + answer && param_bool[MostAnswers + answer];
  }
  static constexpr int MostAnswers = 3;
};
