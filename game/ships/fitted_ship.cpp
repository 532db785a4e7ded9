/*
 * Chooses the profile behind the ship's numbers and puts up the notice of overload. A lent profile
 * goes before the saved one, and Profile throws when there is neither.
 */
#include "game/ships/fitted_ship.h"

#include "engine/base/error.h"
#include "game/core/now.h"
#include "game/save/saves_manager.h"
#include "game/ui/v_notify.h"

SaveDataProfile& FittedShip::Profile() {
  if (lent) return *lent;
  if (!SavesManager::Profile()) throw ArgumentNull("Profile is null");
  return *SavesManager::Profile();
}

void FittedShip::WarnOfOverload() {
  if (!V_Notify::singletone) return;
  V_Notify::AddNotify({.view = V_Notify::singletone->Overload,
                       .HideTime = 7,
                       .ReplaceSame = true,
                       .text = Now::Map() ? "notf_overload_chart" : "notf_overload",
                       .ColorRed = true});
}
