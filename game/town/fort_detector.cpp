/*
 * Watches the towers of a fort at sea and declares it razed once enough of them are down.
 * OnCreated gathers the towers, and OnStep counts the fallen about once a second until Destroyed
 * is set, which keeps the achievement and the siege from counting twice.
 */
#include "game/town/fort_detector.h"

#include <bit>

#include "engine/scene/fields.h"
#include "game/core/is_due.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/ruins.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"

static const ComponentClass<FortDetector> registered("FortDetector");

void FortDetector::Fields(FieldList& f) {
  f.Game("Fraction", &FortDetector::Fraction);
  f.Game("Destroyed", &FortDetector::Destroyed);
}

void FortDetector::OnCreated() {
  for (const Object* piece : Owner().Children())
    if (Ref<ShipState> tower = StateOf(*piece)) ReqToKill.push_back(tower);
}

int FortDetector::FallenTowers() const {
  int fallen = 0;
  // A tower whose object is gone counts as fallen too. The place in ReqToKill is the number of the
  // bit, so the list must keep its order.
  for (int i = 0; i < ReqToKill.Count(); ++i)
    if (!ReqToKill[i] || ReqToKill[i]->DEFEATED) fallen |= 1 << i;
  return fallen;
}

void FortDetector::OnStep() {
  constexpr float period = 1;
  if (Destroyed || Now::Map() || !Now::Clear()) return;
  if (!IsDue(timer, period)) return;
  int fallen = FallenTowers();
  // More than seven tenths, in whole numbers: of 10 towers 7 are not enough (70 > 70 fails) and 8
  // are; of 4, 3 will do (30 > 28). A fort without towers never falls.
  Destroyed = 10 * std::popcount(static_cast<unsigned>(fallen)) > 7 * ReqToKill.Count();
  if (eventLink) Ruins::Leave(*eventLink, Destroyed ? Ruins::AllTowers : fallen);
  if (!Destroyed) return;
  SavesManager::Profile()->achievements.UpdateAchievement(static_cast<int>(Achievement::Forts), 1);
  FightCounters::CountEverywhere(FightCounters::Deed::Siege, Fraction, eventLink.get());
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
}
