#include <gtest/gtest.h>

#include "engine/base/random.h"

namespace {

// Every test begins with the same luck, whichever tests have run before it; --gtest_random_seed=7 gives
// another.
class FreshChance : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    int wanted = GTEST_FLAG_GET(random_seed);
    Random::Seed(wanted > 0 ? static_cast<uint64_t>(wanted) : 1);
  }
};

const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshChance), true);

}  // namespace
