/*
 * Works out where on the chart the scripts lead the player, and what they still want of him.
 * GoalsOf walks a script's steps from EXE on and asks each step's kind for its places; the
 * functions at the end supply such places for towns, islands, marked areas and drifting signs.
 * Goods that are lacking lead to a seller instead. Lists from several places pass through
 * NearestFirst, so callers may take the front one as the nearest. What is remembered between calls
 * is sentTo, the town each script has last pointed to.
 */
#include "game/events/goals.h"

#include <algorithm>
#include <cctype>
#include <limits>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/fresh_start.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/events/harbour_terms.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/save/saves_manager.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

namespace {

using enum CommandTypes;

constexpr float ReachOfMarker = 0.118f;

List<Goal> PlacesOf(const NewEvent& script, const CMD& step) {
  auto goals = StepKind::Of(step.type).goals;
  return goals ? goals(script, step) : List<Goal>();
}

void NearestFirst(List<Goal>& goals) {
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  int sea = SavesManager::Profile()->map.currentMapNumber;
  // Places on other seas all get the greatest distance and so come last, in the order they had. If
  // the front one lies on another sea, none lies on this one.
  std::ranges::stable_sort(goals, {}, [&](const Goal& goal) {
    return goal.sea == sea ? (goal.place - Vec2{ship.x, ship.z}).Length() : std::numeric_limits<float>::max();
  });
}

bool IsSoldOn(int sea, const Tovar& goods) {
  return !PlacesWhere([&](const CMD& place) {
            return place.type == Town && place.param_int[0] == sea && HarbourTerms::Sells(place, goods);
          }).empty();
}

// On the sea where they are awaited, if anybody has them there: elsewhere he could do nothing with them yet.
List<Goal> SellerOf(const NewEvent& script, int goods, int awaitedOn) {
  const List<Tovar>& all = TowarListLoad::singletone->Tovars;
  // A number outside the catalogue leads nowhere instead of reading past its end.
  if (goods < 0 || goods >= all.Count()) return {};
  const bool isSoldThere = IsSoldOn(awaitedOn, all[goods]);
  List<Goal> towns = NearestTownWhere(script, [&](const CMD& town) {
    // The sea is a condition only if somebody sells there; otherwise sellers on all seas are
    // considered.
    return (!isSoldThere || town.param_int[0] == awaitedOn) && HarbourTerms::Sells(town, all[goods]);
  });
  for (Goal& town : towns) town.goods = goods;
  return towns;
}

// By the ids of scripts: to which towns they have sent him last.
std::map<std::string, std::string> sentTo;
const FreshStart freshTowns([] { sentTo.clear(); });

// From which the step holds, if it asks for nothing but the hour. A night has two ways: late, or early.
std::optional<int> FirstHourOf(const CMD& step) {
  if (step.type == IfHourInInterval) return step.param_int[0];
  // A night written as later than 22 or earlier than 6 gives 22: only a way with that single
  // condition, and no quest behind it, counts.
  for (const OptionsForTask& way : step.multiChoice)
    if (way.nextQuest.empty() && way.conditions.Count() == 1 &&
        way.conditions[0].type == TaskTypes::IfTimeIsMoreThan)
      return way.conditions[0].valueCount;
  return {};
}

// ---- stories that go on in other scripts

// The part's id begins with that of the story.
bool IsPartOf(const NewEvent& part, const NewEvent& story) {
  std::string_view name = story.ID;
  // For the story Quest1, Quest1a is a part, but Quest12 is another story. The length is tested
  // first, so the character behind the name exists; the cast is needed because isdigit must not
  // get a negative value.
  return &part != &story && part.ID.size() > name.size() && part.ID.starts_with(name) &&
         !std::isdigit(static_cast<unsigned char>(part.ID[name.size()]));
}

}  // namespace

bool HasSpoken(const NewEvent& script) {
  auto speaks = [](const CMD& step) {
    return step.type == MakeNoteInJournal || StepKind::Of(step.type).isPage;
  };
  // Only steps already done count, and EXE may stand behind the last one.
  int done = std::min(script.EXE.Get(), script.SCR.Count());
  return script.ID.find('/') != std::string::npos ||
         std::any_of(script.SCR.begin(), script.SCR.begin() + done, speaks);
}

std::optional<int> LostGoods(const NewEvent& script) {
  // Looks for goods asked for just before a journal note and again right after it. With the steps
  // IfHasItem, note, IfHasItem and EXE at 2, he had them when the note was written and lacks them
  // now.
  const int next = script.EXE, note = next - 1;
  if (note < 0 || next >= script.SCR.Count() || script.SCR[note].type != MakeNoteInJournal) return {};
  auto wasAsked = [&](const CMD& goods) {
    for (int i = note - 1; i >= 0 && script.SCR[i].type == IfHasItem; --i)
      if (script.SCR[i].param_int == goods.param_int) return true;
    return false;
  };
  for (int i = next; i < script.SCR.Count() && script.SCR[i].type == IfHasItem; ++i) {
    const CMD& goods = script.SCR[i];
    if (wasAsked(goods) && !StepKind::Of(IfHasItem).holds(script, goods)) return goods.param_int[0];
  }
  return {};
}

Asked AskedByTask(int goods, std::optional<int> boughtOn) {
  auto isBoughtThere = [&](const NewEvent& script, int step) {
    if (!boughtOn) return true;
    const int awaitedOn = SeaBehind(script, step);
    // Buying on sea 1 for somebody on sea 2 counts only if sea 2 does not sell the goods itself.
    return awaitedOn == *boughtOn || !IsSoldOn(awaitedOn, TowarListLoad::singletone->Tovars[goods]);
  };
  for (const std::shared_ptr<NewEvent>& script : Events::NewEventsList()) {
    if (script->ENABLE != 1 || !HasSpoken(*script)) continue;
    // Goes through all remaining steps, also those behind conditions that do not hold yet. The
    // first script that fits answers.
    for (int i = script->EXE; i < script->SCR.Count(); ++i)
      if (const CMD& step = script->SCR[i];
          step.type == IfHasItem && step.param_int[0] == goods && isBoughtThere(*script, i))
        return {Events::StoryOf(*script).get(), step.param_int[1]};
  }
  return {};
}

// Conditions in a row hold together. What holds already leads him nowhere, unless nothing else does. If some
// goods are the first thing that he lacks, he is led to where they are sold; but not for somebody of whom he
// has never heard, or who waits on another sea.
List<Goal> GoalsOf(const NewEvent& script) {
  List<Goal> goals;
  if (script.ENABLE != 1) return goals;
  // Lost goods come before all else; without a seller the ordinary search goes on below.
  if (std::optional<int> lost = LostGoods(script))
    goals = SellerOf(script, *lost, SeaBehind(script, script.EXE));
  if (!goals.empty()) return goals;
  bool isOpen = true;
  int lacking = -1, sea = SavesManager::Profile()->map.currentMapNumber;
  for (int i = script.EXE; i < script.SCR.Count(); ++i) {
    const CMD& step = script.SCR[i];
    List<Goal> places = PlacesOf(script, step);
    // A place is open only if every condition before it holds and the landing needs no more days
    // of rest.
    for (Goal& place : places) place.isOpen &= isOpen && Landings::DaysOfRest(step) == 0;
    bool leadsOn = !places.empty();
    // Later places replace earlier ones. With A already visited and B not, B remains; A remains
    // only if nothing after it in the row has a place.
    if (leadsOn) goals = std::move(places);
    if (step.type == Fight && step.param_int[0] != sea) lacking = -1;
    // The step that ends the row has already given its places above, so a fight or a town at the
    // end still leads him there.
    if (!step.IF || step.WAIT || (leadsOn && !step.PassThisIF)) break;
    // Has to come before isOpen changes: only while everything earlier holds is this the first
    // thing lacking.
    if (isOpen && !step.PassThisIF && step.type == IfHasItem) lacking = i;
    isOpen &= step.PassThisIF;
  }
  // Only if no step gave a place, so a seller never displaces a goal of the script itself.
  if (goals.empty() && lacking >= 0 && HasSpoken(script))
    goals = SellerOf(script, script.SCR[lacking].param_int[0], SeaBehind(script, lacking));
  NearestFirst(goals);
  return goals;
}

List<Goal> GoalsOfStory(const NewEvent& story) {
  List<Goal> goals;
  // Parts under way speak for the whole story; its own goals count only when they give none. Each
  // part's list is sorted alone, so the joined one is sorted again.
  for (const auto& part : Events::NewEventsList())
    if (part->ENABLE == 1 && IsPartOf(*part, story))
      std::ranges::copy(GoalsOf(*part), std::back_inserter(goals));
  if (goals.empty()) return GoalsOf(story);
  NearestFirst(goals);
  return goals;
}

// What each script lacks that has called him to where the ship lies.
static std::vector<std::vector<const CMD*>> LackingHere() {
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  int sea = SavesManager::Profile()->map.currentMapNumber;
  auto isHere = [&](const Goal& goal) { return goal.sea == sea && goal.Has({ship.x, ship.z}); };
  std::vector<std::vector<const CMD*>> all;
  for (const auto& script : Events::NewEventsList()) {
    if (script->ENABLE != 1 || !HasSpoken(*script)) continue;
    std::vector<const CMD*> lacking;
    bool isThere = false;
    // Only the unbroken row of conditions that is due now; the first step that waits or is no
    // condition ends it.
    for (int i = script->EXE; i < script->SCR.Count() && script->SCR[i].IF && !script->SCR[i].WAIT; ++i) {
      const CMD& step = script->SCR[i];
      auto holds = StepKind::Of(step.type).holds;
      if (step.type == IfVisitArea)
        isThere = std::ranges::any_of(PlacesOf(*script, step), isHere);
      else if (holds && !holds(*script, step))
        lacking.push_back(&step);
    }
    // Lists without anything lacking are left out, so callers may take the last element unchecked.
    if (isThere && !lacking.empty()) all.push_back(std::move(lacking));
  }
  return all;
}

std::optional<int> HourAwaitedHere() {
  // Waiting helps only if hours are all that is lacking. If there are several, the last one's hour
  // is given.
  for (const std::vector<const CMD*>& lacking : LackingHere())
    if (std::ranges::all_of(lacking, [](const CMD* step) { return FirstHourOf(*step).has_value(); }))
      return FirstHourOf(*lacking.back());
  return {};
}

bool IsTooSoundHere() {
  return std::ranges::any_of(LackingHere(), [](const std::vector<const CMD*>& lacking) {
    // Must be the sole thing lacking, since damage to the ship alone would otherwise not bring the
    // script forward.
    return lacking.size() == 1 && lacking[0]->type == IfShipCaseHPisLower;
  });
}

int SeaBehind(const NewEvent& script, int step) {
  // Starts behind the given step, so its own places have no say. The first later step with places
  // decides by its nearest one; without any, the present sea is taken.
  while (++step < script.SCR.Count())
    if (List<Goal> places = PlacesOf(script, script.SCR[step]); !places.empty()) {
      NearestFirst(places);
      return places[0].sea;
    }
  return SavesManager::Profile()->map.currentMapNumber;
}

List<Goal> PlacesWhere(const std::function<bool(const CMD& place)>& fits) {
  List<Goal> places;
  for (const auto& host : Events::NewEventsList()) {
    if (host->ENABLE != 1 || host->SCR.empty()) continue;
    // A host is known by its first step; later steps are not looked at.
    const CMD& place = host->SCR[0];
    if ((place.type == Town || place.type == Fort) && fits(place))
      std::ranges::copy(PlaceOfHost(host), std::back_inserter(places));
  }
  NearestFirst(places);
  return places;
}

// ---- for the kinds of steps

List<Goal> MarkedPlace(const NewEvent& script, const CMD& step) {
  if (!step.visualComponent) return {};
  List<Goal> goals;
  auto add = [&](Vec2 place, float reach) {
    goals.push_back({&script, step.visualComponent, step.param_int[0], place, reach});
  };
  // An area holds its place in x and y and its reach in z, whereas a marker lies in the plane of x
  // and z.
  for (const Vec3& area : step.param_vec3) add({area.x, area.y}, area.z);
  Vec3 marker = step.visualComponent->Position();
  if (step.param_vec3.empty()) add({marker.x, marker.z}, ReachOfMarker);
  return goals;
}

// A town that lies within an island has no sign of its own: that of the island stands for it.
List<Goal> PlaceOfHost(const std::shared_ptr<NewEvent>& host) {
  if (!host || host->SCR.empty()) return {};
  const CMD& place = host->SCR[0];
  // Follows the first linked script until one has no link, so the links must not form a ring. A
  // linked script that is gone locks to null and gives no place.
  return place.param_event.empty() ? MarkedPlace(*host, place) : PlaceOfHost(place.param_event[0].lock());
}

// While he sails, the mark on the chart does not jump from one to the next: another one has to be much
// nearer.
List<Goal> NearestTownWhere(const NewEvent& script, const std::function<bool(const CMD& town)>& fits) {
  constexpr float much = 0.5f;
  List<Goal> towns = PlacesWhere([&](const CMD& place) { return place.type == Town && fits(place); });
  if (towns.empty()) return towns;
  // One that turns him away only where no other will do.
  const int sea = towns[0].sea;
  auto isInReach = [sea](const Goal& town) {
    return town.sea == sea && HarbourTerms::IsOpenTo(town.host->SCR[0].param_int[1]);
  };
  // Towns on other seas or closed to him are dropped only if an open one on the nearest sea
  // remains; otherwise all stay.
  if (std::ranges::any_of(towns, isInReach)) std::erase_if(towns, std::not_fn(isInReach));
  const Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  auto wayTo = [&ship](const Goal& town) { return (town.place - Vec2{ship.x, ship.z}).Length(); };
  std::string& last = sentTo[script.ID];
  auto before = std::ranges::find(towns, last, [](const Goal& town) { return town.host->ID; });
  // The former town 10 away is kept while the nearest is more than 5 away: at 6 the mark stays, at
  // 4 it jumps. A change of sea, or a town that no longer fits, releases it at once.
  const bool isKept =
      before != towns.end() && before->sea == towns[0].sea && wayTo(towns[0]) > much * wayTo(*before);
  const Goal& town = isKept ? *before : towns[0];
  last = town.host->ID;
  return {town};
}

List<Goal> IslandOfLanding(const NewEvent&, const CMD& landing) {
  return landing.param_event.empty() ? List<Goal>() : PlaceOfHost(landing.param_event[0].lock());
}

List<Goal> DriftingPlaces(const NewEvent& script) {
  List<Goal> goals;
  int sea = SavesManager::Profile()->map.currentMapNumber;
  for (const PointOnMap& place : World::All<PointOnMap>())
    if (place.MyEvent.get() == &script)
      goals.push_back({&script, place.Owner(), sea, place.mypos, ReachOfMarker});
  return goals;
}
