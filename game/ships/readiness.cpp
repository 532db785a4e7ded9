/*
 * Measures the hold and the gun crews of the player's ship against what a fight takes, and picks
 * the one lack that Warning reports.
 */
#include "game/ships/readiness.h"

#include <algorithm>

#include "game/save/save_data_profile.h"
#include "game/ships/fitted_ship.h"
#include "game/ui/introductions.h"

int Readiness::Shot() {
  return FittedShip::Profile().GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Canonballs,
                                                          SaveDataProfile::Hold);
}

bool Readiness::HasChainShot() {
  auto aboard = [](const char* kind) {
    return FittedShip::Profile().GetTowarCountUNIVERSAL(kind, SaveDataProfile::Hold);
  };
  // Even if the count of guns is 0, one ball at least must be aboard.
  return aboard("AmmoK01") + aboard("AmmoK02") >= std::max(FittedShip::__CanonsShootCount, 1);
}

bool Readiness::IsShortOfShot() {
  constexpr int broadsides = 4;
  // With 10 balls to a broadside, 39 are too few and 40 will do.
  return Shot() < broadsides * FittedShip::__CanonsShootCount;
}

bool Readiness::IsShortOfGunners() {
  constexpr float half = 0.5f;
  return FittedShip::Efective_Case < half;
}

std::string Readiness::Warning() {
  // An empty hold would mostly pass for a short one too, so it is asked about first.
  if (Shot() == 0) return "lacks_all_shot";
  if (IsShortOfShot()) return "lacks_shot";
  return IsShortOfGunners() && Introductions::Knows(Topic::Crew) ? "lacks_gunners" : "";
}
