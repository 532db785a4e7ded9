/*
 * Calls a price large above a quarter of what is owned, or from 10,000 on, but never during a
 * lesson.
 */
#include "game/outfit/large_sum.h"

#include "game/core/whereabouts.h"

bool IsLargeSum(int price, int owned) {
  constexpr long long share = 4, longEarned = 10'000;
  return (share * price > owned || price >= longEarned) && !Whereabouts::InLesson();
}
