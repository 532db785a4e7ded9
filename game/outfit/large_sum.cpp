#include "game/outfit/large_sum.h"

#include "game/core/whereabouts.h"

bool IsLargeSum(int price, int owned) {
  constexpr long long share = 4;
  return share * price > owned && !Whereabouts::InLesson();
}
