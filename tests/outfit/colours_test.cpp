/*
 * Checks how the flag that the player joins makes friends or foes of ships he has already met. A
 * hostile ship has Foe added to its faction, so a trader is 4 in peace and 104 at war. Join puts
 * the flag into slot 63, and Meet sets a brig beside the player's ship.
 */
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "tests/outfit/outfit_test.h"

namespace {

constexpr int Traders = 4, Kingdom = 5, Foe = 100;

class Colours : public OutfitTest {
 protected:
  static Ref<ShipState> Meet(int colours, int firstColours) {
    Ref<ShipState> ship = StateOf(B_Core::MySelf->InitShipAsPlayer(
        *ShipListLoader::FindLast("Brig"),
        {.Flag = colours, .Frac = firstColours, .SpounX = Mine().Owner().Position().x + 8, .isAI = true}));
    Frames(1);
    return ship;
  }
  static void Join(const char* faction) { Equip(63, faction); }
};

}  // namespace

TEST_F(Colours, DecideWhoIsAFriend) {
  Join("Faction_traders");
  Ref<ShipState> kings = Meet(Kingdom + Foe, Kingdom + Foe), traders = Meet(Traders, Traders + Foe),
                 neutral = Meet(7, 7);
  Join("Faction_kingdom");
  // His new friends go from 105 to 5 and the old ones from 4 to 104. The 7 belongs to neither side
  // and stays.
  EXPECT_EQ(kings->FracIndex, Kingdom);
  EXPECT_EQ(traders->FracIndex, Traders + Foe);
  EXPECT_EQ(neutral->FracIndex, 7);
  Join("Faction_traders");
  EXPECT_EQ(kings->FracIndex, Kingdom + Foe);
  EXPECT_EQ(traders->FracIndex, Traders);
}

// A truce ends with the stay in the town.
TEST_F(Colours, ChangedInATownStartNoFightThere) {
  Join("Faction_traders");
  Ref<ShipState> traders = Meet(Traders, Traders + Foe);
  EnterTown();
  Join("Faction_kingdom");
  // He has left the traders' flag, but in the town they are no enemies yet.
  EXPECT_FALSE(traders->IsEnemy());
  Events::InTown = false;
  Frames(2);
  EXPECT_EQ(traders->FracIndex, Traders + Foe);
}
