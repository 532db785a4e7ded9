/*
 * Decides whether a handbill must be read before the next favour. Try starts the clock, IsDue
 * takes the time gone by off the saved remainder, and Thank lifts the demand until BeginStay.
 */
#include "game/town/favour_reading.h"

#include <algorithm>
#include <optional>

#include "engine/app/fresh_start.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"
#include "game/store/ads/advertising.h"

namespace {

std::optional<float> countedAt;  // in seconds since the game was opened; none before the first favour
bool hasRead = false;            // since he has come
const FreshStart fresh([] {
  countedAt.reset();
  hasRead = false;
});

// Takes off what has passed since the last count and moves the mark, so no second counts twice:
// 100 left, marked at 50 and asked at 80, leaves 70 and a mark at 80.
bool IsTrialOver() {
  float& left = SavesManager::Profile()->advertisements.freeUsageTimePercs;
  if (countedAt) {
    left = std::max(left - (V_Core::SessionTime() - *countedAt), 0.0f);
    countedAt = V_Core::SessionTime();
  }
  return left <= 0;
}

}  // namespace

void FavourReading::BeginStay() { hasRead = false; }
void FavourReading::Thank() { hasRead = true; }

bool FavourReading::IsDue() {
  return !SavesManager::Profile()->UseAltMonetization() && IsTrialOver() && !hasRead &&
         Advertising::CanAskFor(Advertising::RewardType::Perk);
}

void FavourReading::Try() {
  // Later calls must not move the mark, or time not yet counted would be lost.
  if (!countedAt) countedAt = V_Core::SessionTime();
}
