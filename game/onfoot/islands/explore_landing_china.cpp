#include "game/onfoot/islands/explore_landing_china.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "game/events/new_event.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/islands/terrian_initer_det.h"
#include "game/onfoot/underfoot.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/resources_factory.h"
#include "game/world/scenes_factory.h"

static const ComponentClass<ExploreLandingChina, AbstractExploreLogic> registered("ExploreLandingChina");

static TerrianIniter& Island() { return *TerrianIniter::currentIsland; }
static const List<Ref<IslLocation>>& Places() { return TerrianIniterDet::current->AllIslLocationComplex; }

std::string ExploreLandingChina::Scene() const { return "islands/" + Island().IslDetailsTemplate; }

void ExploreLandingChina::Furnish(Object& mainland) {
  Island().GoLandingAditionalSetup(mainland);
  wayAhead = Object::Create("WayAhead", Ref<Object>(&mainland));
  Ref<Object> boat = Island().BringBoat(mainland);
  if (!boat) return;
  escaper = boat->Child("WayBack");
  firstStep = boat->Child("FirstStep");
}

// Nobody has prepared him for a fight here: his foes take turns.
void ExploreLandingChina::Populate(Object&) {
  Explore::strikersAtOnce = 1;
  RecourcesFactoriesManager::GetEnemiesFactory()->PreloadAll();
  TerrianIniterDet::current->Init();
}

bool ExploreLandingChina::IsReady() const {
  return TerrianIniterDet::current->GetScenesFactory()->LoadingDone();
}

Pose ExploreLandingChina::FirstStep() const {
  return {Underfoot::On(firstStep->Position()), firstStep->Rotation()};
}

void ExploreLandingChina::TakeLeave() { Island().KeepLand(); }

// As much of a step as leads along the edge of what can be walked, however that bends. Where none does, he
// slides down a slope that is too steep for him: else he would be caught on a ledge, or between a tree and
// a rock.
static Vec3 AlongEdge(const Vec3& from, const Vec3& step) {
  constexpr float hardly = 65;
  auto lead = [&](float first, float last, bool (*isOpen)(const Vec3&, const Vec3&)) -> std::optional<Vec3> {
    for (float turn = first; turn < last; turn += 10)
      for (float side : {turn, -turn}) {
        const Vec3 next = from + Quat::Yaw(side) * step * std::cos(turn * DegToRad);
        if (isOpen(from, next)) return next;
      }
    return {};
  };
  if (const auto next = lead(10, hardly, TerrianIniter::MayStep)) return *next;
  if (const auto next = lead(0, hardly, TerrianIniter::LeadsDown)) return *next;
  return lead(hardly, 90, TerrianIniter::MayStep).value_or(from);
}

// He slides along whatever is too steep for him, or too deep.
void ExploreLandingChina::KeepOffCliffs() {
  Vec3 here = Hero::figure->Position();
  if (!TerrianIniter::MayStep(WasPersCoord, here)) {
    here = AlongEdge(WasPersCoord, here - WasPersCoord);
    Hero::figure->SetPosition(Underfoot::On(here));
  }
  WasPersCoord = here;
}

// ---- what he is told

// The nearest place where somebody has a task for him; else the nearest that he doesn't know yet.
static Ref<IslLocation> NextPlace() {
  Ref<IslLocation> next;
  auto comesFirst = [&](const IslLocation& place) {
    bool hasTask = static_cast<bool>(place.ProcIt), nextHasOne = next && next->ProcIt;
    return !next || (hasTask == nextHasOne ? place.away < next->away : hasTask);
  };
  for (const Ref<IslLocation>& place : Places())
    if ((place->ProcIt || !place->VisitedMark) && comesFirst(*place)) next = place;
  return next;
}

AbstractExploreLogic::Task ExploreLandingChina::CurrentTask() const {
  if (Ref<IslLocation> next = NextPlace(); next && next->ProcIt)
    return {next->ProcIt->NAME, next->StillToDo()};
  auto found = std::ranges::count_if(Places(), [](const auto& place) { return place->VisitedMark; });
  return {Island().IslDetailsTemplate, found == Places().Count() ? "island_known" : "island_explore",
          "island_found", static_cast<float>(found) / static_cast<float>(Places().Count())};
}

void ExploreLandingChina::UpdateBackgroundMechanics() {
  KeepOffCliffs();
  ChooseGoal();
  if (next) GoAhead();
}

// Paths wind: another place may be nearer for a moment, and he would be sent to and fro.
void ExploreLandingChina::ChooseGoal() {
  constexpr float muchNearer = 0.5f;
  Ref<IslLocation> nearest = NextPlace();
  bool goesOn = next && nearest && !next->VisitedMark && !nearest->ProcIt && !next->ProcIt &&
                nearest->away > next->away * muchNearer;
  if (!goesOn) next = nearest;
}

void ExploreLandingChina::GoAhead() {
  constexpr float ahead = 1, softly = 3, far = 3;
  Vec3 here = wayAhead->Position(),
       wanted = paths.Ahead(Hero::figure->Position(), next->Owner().Position(), ahead);
  bool isNew = Vec2{wanted.x - here.x, wanted.z - here.z}.Length() > far;
  wayAhead->SetPosition(Underfoot::On(isNew ? wanted : Lerp(here, wanted, Clamp01(softly * Time::Frame()))));
}
