/*
 * Reads and writes the hull and sail points of the captain's ship as pairs, for tests to compare.
 */
#include "tests/outfit/outfit_test.h"

#include "game/ships/ship_state.h"

OutfitTest::Points OutfitTest::HP() { return {Mine().case_HP, Mine().parus_HP}; }

OutfitTest::Points OutfitTest::MaxHP() { return {Mine().Max_HP_case, Mine().Max_HP_parus}; }

void OutfitTest::Hurt(Points left) {
  Mine().case_HP = left.hull;
  Mine().parus_HP = left.sails;
}
