/*
 * Answers from the helm's shared state whether ammunition is at hand, whether the captain is
 * aiming, and how far his aim has come for a broadside.
 */
#include "game/ships/helm_state.h"

#include "engine/app/fresh_start.h"
#include "game/core/now.h"
#include "game/save/ammunition.h"
#include "game/save/saves_manager.h"
#include "game/ships/broadside.h"
#include "game/ships/gunnery.h"

static const FreshStart fresh([] { HelmState::SelectedAmunition = nullptr; });

bool HelmState::HasAmunition() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  // Without the first test, an empty selection would match a null from AmmunitionIn.
  return SelectedAmunition && AmmunitionIn(profile, profile.selectedAmunition_index) == SelectedAmunition;
}

bool HelmState::IsAiming() {
  return SelectedAmunition && EnemyInAGR && !Now::Defeated() && !Now::Boarding() && !Now::Map();
}

float HelmState::AimFactorOf(const Broadside& side) {
  return Gunnery::AimFactor(side.PrecissionTime, PrecissionShootTime);
}
