#pragma once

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

// The kinds of steps. Scripts store these numbers.
enum class CommandTypes {
  None = 0,
  WaitHours = 1,
  IfEnemyDestroyedInPreviousFight = 7,
  IfBoardedInPreviousFight = 14,
  IfDoneBoardings = 27,
  IfDoneEnemyDestructions = 29,
  Town = 34,
  IfVisitOneTown = 36,
  IfVisitSomeTowns = 37,
  IfVisitArea = 41,
  CreateQuestTemplate = 45,  // starts a lesson
  WaitForNextScriptStep = 46,
  Fight = 77,
  IfVisitLocationInOpenWorld = 78,
  Fort = 321,
  MultiChice = 350,
  ShowChoiceWindow = 352,
  IfVisitAnyTown = 355,
  IfSpecialShipBoarded = 356,
  MultiPhaseSeaBattle = 360,
  PlayerFight = 367,
  GhostShipFight = 368,
};

enum class TaskTypes {
  Null = 0,
  IfDestroyedInPreviousFight = 10,
  IfBoardedInPreviousFight = 11,
  IfBoardedSpecialShipInPreviousFight = 12,
  IfDestroyedSpecialShipInPreviousFight = 13,
};

struct TaskCondition {
  TaskTypes type = TaskTypes::Null;
  std::string valueName = "0";
  int counterForTask = 0;  // fights raise it
};

// One of the ways on which a script may go on.
struct OptionsForTask {
  List<TaskCondition> conditions;
};

enum class WaterFightCondiotonType { None, ShipsDestroid, ShotsMade, WaitForSec };

// A sea battle in several waves.
struct WaterMultiPhase {
  std::map<WaterFightCondiotonType, int> statistics;
};

// One step of an event's script: a condition, an action, or a wait for the world's answer. So far it has the
// kinds and parameters that fights and saves look at; the others will join them here.
struct CMD {
  CommandTypes type = CommandTypes::None;
  bool IF = false, WAIT = false, DO = false;

  List<int> param_int, param_int_extra1;
  List<float> param_flo;
  List<Vec3> param_vec3;                      // areas of the map: x, z and the radius
  List<std::weak_ptr<NewEvent>> param_event;  // towns
  List<std::string> param_str;
  List<OptionsForTask> multiChoice;
  std::optional<WaterMultiPhase> waterMultiPhase;

  // By ship of a fight: its class, its loot, and which rewards for boarding it are withheld.
  List<const ShipParams*> param_ship;
  List<const Loot*> param_loot;
  List<bool> param_reward_repair, param_reward_recruitment;

  // These are saved. A counter at -1 is not in use; one that is absent takes nothing from a save either.
  std::optional<int_z> param_int_save = int_z(-1), param_journ_save = int_z(-1);
  List<bool> param_bool;

  Ref<Object> visualComponent;  // its marker on the map, if it has one
};
