/*
 * Draws eight numbers at a time from named streams to show that the name and the seed decide them,
 * that draws from another stream do not disturb them, and that History notices such draws.
 */
#include "engine/base/random.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

std::vector<int> Throws(Random& dice) {
  std::vector<int> throws;
  for (int i = 0; i < 8; ++i) throws.push_back(dice.Range(0, 1000));
  return throws;
}

TEST(RandomTest, AStreamGoesByItsNameAndTheSeedWhateverOthersDraw) {
  Random dice("dice"), lots("lots");
  Random::Seed(7);
  std::vector<int> sevens = Throws(dice);
  uint64_t history = Random::History();

  Random::Seed(7);
  EXPECT_NE(Throws(lots), sevens);
  EXPECT_EQ(Throws(dice), sevens);
  EXPECT_NE(Random::History(), history);

  Random::Seed(8);
  EXPECT_NE(Throws(dice), sevens);
}

}  // namespace
