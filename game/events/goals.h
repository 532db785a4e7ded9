#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/ref.h"

class Object;
struct CMD;
struct NewEvent;

// A place of a chart to which a script wants the player to go.
struct Goal {
  const NewEvent* host = nullptr;  // whose place it is: a town's script, or that which sends him
  Ref<Object> sign;                // the place's marker, which only the chart of its sea shows
  int sea = 0;
  Vec2 place;  // x and z
  float reach = 0;
  bool isOpen = true;  // else the script also waits for something that he has to have first
  int goods = -1;      // which he lacks, and can buy there

  bool Has(Vec2 point) const { return (point - place).Length() <= reach; }
};

// Where this script wants him to go next, whatever sea that is on. The nearest comes first.
List<Goal> GoalsOf(const NewEvent& script);
// The same for a whole story: what it has begun elsewhere, as a choice or a chapter does, leads on from it.
List<Goal> GoalsOfStory(const NewEvent& story);
// A note between two conditions for the same goods says that they are aboard. This finds those that are gone
// again, as after a defeat: the script stands right behind a note that isn't true any more.
std::optional<int> LostGoods(const NewEvent& script);
// The running task that still asks for these goods, and for how many; of those for which he would buy them on
// this sea, if one is named.
struct Asked {
  const NewEvent* task = nullptr;
  int count = 0;
};
Asked AskedByTask(int goods, std::optional<int> boughtOn = {});
// The hour for which somebody waits just where the ship lies, if nothing else is lacking.
std::optional<int> HourAwaitedHere();
// Whether somebody would help him there if his ship were not so sound.
bool IsTooSoundHere();
// The sea of the first place behind this step; the one on which he sails if there is none, or one there too.
int SeaBehind(const NewEvent& script, int step);
// All harbours and forts whose step is like this, the nearest first.
List<Goal> PlacesWhere(const std::function<bool(const CMD& place)>& fits);

// ---- where a kind of steps leads (StepKind::goals)

// To the marker or the areas of the step itself.
List<Goal> MarkedPlace(const NewEvent& script, const CMD& step);
// To the harbour, fort or island that this script describes in its first step.
List<Goal> PlaceOfHost(const std::shared_ptr<NewEvent>& host);
// To one town, where any of them will do for this script.
List<Goal> NearestTownWhere(const NewEvent& script, const std::function<bool(const CMD& town)>& fits);
// To an island on which the quest has the captain land.
List<Goal> IslandOfLanding(const NewEvent& quest, const CMD& landing);
// To whatever drifts about for this script, such as ghosts.
List<Goal> DriftingPlaces(const NewEvent& script);

// ----

// Whether the captain has heard of this script: it has shown him a page or a note, or follows from an answer
// of his. Until then it may wait for him, but he knows nothing of it.
bool HasSpoken(const NewEvent& script);
