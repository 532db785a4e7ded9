#include <gtest/gtest.h>

#include "engine/base/random.h"

namespace {

// Every test begins with the same luck, whichever tests have run before it.
class FreshChance : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { Random::Seed(1); }
};

const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshChance), true);

}  // namespace
