// What the markers of the map tell at a glance: what waits for the captain at a place.

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "engine/interface/graphic.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/object.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/goals.h"
#include "game/events/gold_rush_event.h"
#include "game/events/harbour_terms.h"
#include "game/events/journal.h"
#include "game/events/journal_rules.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/new_event_loader.h"
#include "game/events/our_town.h"
#include "game/events/ruins.h"
#include "game/events/step_kind.h"
#include "game/events/town_task.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/fitted_ship.h"
#include "game/world/point_on_map.h"

namespace {

using enum CommandTypes;

template <class Kind, class... Kinds>
bool Is(Kind kind, Kinds... kinds) {
  return ((kind == kinds) || ...);
}

// ---- what he has left there

// By the numbers of the warehouses.
struct Stores {
  Stores();

  std::set<int> withGoods, withCrew;
};

// Landsmen are to be had everywhere.
bool IsSkilledHand(const Tovar& goods) {
  using enum KOR_global::SlotType;
  return Is(goods._Type, Team_Canon, Team_Parus, Team_Abordage) &&
         &goods != TowarListLoad::TeamRank(goods._Type, 1);
}

Stores::Stores() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  for (int stack = 0; stack < profile.StackCount(); ++stack) {
    if (profile.itemCount[stack] <= 0 || profile.itemWhere[stack] == SaveDataProfile::Hold) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
    if (goods._Type <= KOR_global::SlotType::Canonballs) withGoods.insert(profile.itemWhere[stack]);
    if (IsSkilledHand(goods)) withCrew.insert(profile.itemWhere[stack]);
  }
}

// ---- who wants him there

enum class Call { None, Quest, Legend };

Call CallOf(const NewEvent& story) { return story.IS_LEGEND ? Call::Legend : Call::Quest; }

// Somebody of whom he has not heard yet, and who finds him in whichever harbour he comes to.
bool FindsHimAnywhere(const NewEvent& story) {
  if (HasSpoken(story)) return false;
  for (int i = story.EXE; i < story.SCR.Count() && story.SCR[i].IF; ++i)
    if (story.SCR[i].type == IfVisitTownWithOffer) return true;
  return false;
}

// Of the harbour that runs short of something, or of the passage to its sea.
Ref<Object> MarkerOfRush() {
  Ref<Object> light = GoldRushEvent::IsActive() ? Journal::FindHarbour(*GoldRushEvent::TownEvent()) : nullptr;
  return light ? light->Parent() : nullptr;
}

// What the running stories ask of him now. The first one that wants him at a place marks it.
class Calls {
 public:
  Calls();

  Call To(const NewEvent& place) const;

  // Whose marker shines for the gold rush.
  const Ref<Object> rush = MarkerOfRush();

 private:
  std::map<const NewEvent*, Call> places;
};

Calls::Calls() {
  if (Now::Tournament()) return;
  for (const std::shared_ptr<NewEvent>& story : Events::NewEventsList()) {
    if (!story->ShowOnMap || FindsHimAnywhere(*story)) continue;
    for (const Goal& goal : GoalsOf(*story))
      // One of its own looks like any other until he has heard of it.
      if (goal.isOpen && (goal.host != story.get() || HasSpoken(*story)))
        places.emplace(goal.host, CallOf(*story));
  }
}

// A place may also belong to a story itself: it leads on to another one.
Call Calls::To(const NewEvent& place) const {
  int next = place.EXE + 1;
  bool leadsOn = next < place.SCR.Count() - 1 && place.SCR[next].type == IfVisitLocationInOpenWorld;
  if (leadsOn && !Now::Tournament()) return CallOf(place);
  auto call = places.find(&place);
  return call != places.end() ? call->second : Call::None;
}

// ----

bool OffersWork(const NewEvent& town) {
  return HarbourTerms::IsOpenTo(town.SCR[0].param_int[1]) && TownTasks::HasWorkIn(town);
}

bool IsBarred(const Object& marker) {
  Ref<PointOnMap> place = marker.Get<PointOnMap>();
  return place && place->IsBarred();
}

// One to three skulls above the marker.
void ShowDanger(Object& skulls, const CMD& step) {
  constexpr float apart = 0.66f;
  const bool hasFoes = FightOffer::HasFoes(step);
  skulls.SetActive(hasFoes);
  if (!hasFoes) return;
  int danger = FightOffer::DangerOf(step);
  for (int i = 0; i < skulls.ChildCount(); ++i) {
    skulls.Child(i)->SetActive(i < danger);
    skulls.Child(i)->SetLocalPosition(
        {apart * (static_cast<float>(i) - static_cast<float>(danger - 1) / 2), 0, 0});
  }
}

constexpr Color Faded{1, 1, 1, 0.45f};  // nobody can land there for some days

void ShowSigns(const NewEvent& place, const CMD& step, const Stores& stores, const Calls& calls) {
  // A marker's children.
  enum Sign { Goods = 1, Battle, Legend, Quest, Dear, Cheap, Crew = 9, Work = 11, Rush, Smoke, Rest, Danger };
  bool isTown = step.type == Town;
  int prices = isTown && step.param_str.Contains("5") ? HarbourTerms::PricesOf(step) : 100;
  bool rests = Landings::DaysOfRest(step) > 0;
  Call call = rests ? Call::None : calls.To(place);
  const std::pair<Sign, bool> signs[] = {
      {Goods, isTown && stores.withGoods.contains(place.SaveIndex)},
      {Crew, isTown && stores.withCrew.contains(place.SaveIndex)},
      {Dear, prices > 100},
      {Cheap, prices < 100},
      {Battle, StepKind::Of(step.type).marker.isFight || IsBarred(*step.visualComponent)},
      {Quest, call == Call::Quest},
      {Legend, call == Call::Legend},
      {Work, isTown && call == Call::None && OffersWork(place)},
      {Rush, calls.rush == step.visualComponent},
      {Smoke, Ruins::DaysLeft(step) > 0},
      {Rest, rests},
  };
  for (auto [sign, isSeen] : signs) step.visualComponent->Child(sign)->SetActive(isSeen);
  ShowDanger(*step.visualComponent->Child(Danger), step);
  step.visualComponent->Get<SpriteRenderer>()->color = rests ? Faded : Color{};
}

// Those to which a story leads on bear its name, in the colour of all that calls him. Where he has not heard
// of it, they stay a riddle.
void ShowWaters(const NewEvent& story) {
  constexpr Color riddle{0.36f, 0.2f, 0.08f, 1}, call{0.85f, 0.36f, 0.04f, 1};
  constexpr int firstCircle = 2;
  bool isHeard = HasSpoken(story);
  for (const CMD& step : story.SCR) {
    if (step.type != IfVisitArea || !step.visualComponent) continue;
    const Object& waters = *step.visualComponent;
    waters.Child("Seal")
        ->GetBelow<Label>(Among::All)
        ->SetText(isHeard ? V_Localization::GetTextLang(story.NAME) : "");
    for (int i = firstCircle; i < waters.ChildCount(); ++i)
      waters.Child(i)->Get<SpriteRenderer>()->color = isHeard ? call : riddle;
  }
}

// Where several stories lead to the same waters, their seals stand side by side.
void PartSeals() {
  constexpr float apart = 0.14f;  // as wide as one is from afar
  std::map<std::pair<float, float>, List<Ref<Object>>> seals;
  for (const std::shared_ptr<NewEvent>& story : Events::NewEventsList())
    for (const CMD& step : story->SCR) {
      if (step.type != IfVisitArea || !step.visualComponent || !step.visualComponent->IsActive()) continue;
      const Vec3 place = step.visualComponent->Position();
      seals[{place.x, place.z}].push_back(step.visualComponent->Child("Seal"));
    }
  for (const auto& [place, here] : seals)
    for (int i = 0; i < here.Count(); ++i)
      here[i]->SetLocalPosition(
          {apart * (static_cast<float>(i) - static_cast<float>(here.Count() - 1) / 2), 0, 0});
}

// The captain may have bought another flag.
void FlyCaptainsFlag(const Object& marker) {
  const Tovar* flag = TowarListLoad::singletone->Find(KOR_global::SlotType::Flag, FittedShip::FlagIndex);
  marker.Child(0)->Get<SpriteRenderer>()->sprite = Assets::Load<Sprite>("Flags/" + flag->_IconID_filename);
  marker.Child(0)->SetActive(true);
}

}  // namespace

void Events::OnLate() {
  if (!areSignsStale || !Now::Map()) return;
  areSignsStale = false;
  const Stores stores;
  const Calls calls;
  for (const std::shared_ptr<NewEvent>& place : scripts) {
    if (place->ENABLE != 1 || place->EXE >= place->SCR.Count()) continue;
    ShowWaters(*place);
    const CMD& step = place->SCR[place->EXE];
    bool hasSigns = StepKind::Of(step.type).marker.prefix;
    if (hasSigns && step.visualComponent) ShowSigns(*place, step, stores, calls);
    if (place->ID == OurTown::Id && step.visualComponent) FlyCaptainsFlag(*step.visualComponent);
  }
  PartSeals();
}
