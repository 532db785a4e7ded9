/*
 * Checks what a ship wears and shows: flags, ornaments, sails and the particle trail. The fixture
 * starts the game at sea, and Launch adds further ships by hull number, sailed by the computer or
 * not. Most tests call a setter and then read the flags' tiles, the materials or the active state
 * of the ornaments. Flags come in pairs, where the second one carries the faction and the first is
 * free of it.
 */
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/template.h"
#include "game/online/v_network.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_decorative.h"
#include "game/ships/v_flag.h"
#include "game/world/new_global_map.h"
#include "tests/game_test.h"

namespace {

using enum KOR_global::SlotType;

class FineryTest : public GameTest {
 protected:
  FineryTest() {
    atSea = true;
    Start();
    Frames(2);
  }

  static Ref<Ship> Launch(int hull, bool isAI) {
    // Each hull gets its own place, 3 apart, so hulls 0 to 15 lie from 20 to 65 and not inside one
    // another.
    B_Core::MySelf->InitShipAsPlayer(hull, {.SpounX = 20 + 3.0f * static_cast<float>(hull), .isAI = isAI});
    return B_Core::LastSpounedShip;
  }
  static Ref<Object> Make(const char* path) { return World::Copy(*Assets::Load<Template>(path)); }
};

TEST_F(FineryTest, TheSecondFlagShowsTheFactionWithoutItsHostility) {
  Ship& ship = *Launch(3, false);
  ship.SetFlag(5, false);
  // The tile is the faction without its hundreds, so 103 shows tile 3 and 208 shows tile 8.
  for (auto [faction, tile] : {std::pair{103, 3}, {7, 7}, {208, 8}, {301, 1}}) {
    ship.SetFlag(faction, true);
    // A flag of -1 must change neither the faction nor the tile, and the first flag stays at 5
    // throughout.
    ship.SetFlag(-1, true);
    EXPECT_EQ(ship.FracIndex, faction);
    EXPECT_EQ(ship.FlagsArray[1]->FlagIndex, tile);
    EXPECT_EQ(ship.FlagsArray[0]->FlagIndex, 5);
  }
}

TEST_F(FineryTest, ABoatTakesNoSide) {
  Ship& boat = *Launch(0, false);
  while (boat.MyShootPoints->ChildCount() > 1) World::DestroyNow(boat.MyShootPoints->Child(0));
  // Only one shoot point is left, and such a boat does not take the faction it is given.
  boat.SetFlag(103, true);
  EXPECT_EQ(boat.FracIndex, -1);
}

TEST_F(FineryTest, OnlyThePlayersFactionFliesOnTheMap) {
  NewGlobalMap::singletone->ShipPoint = Object::Create("ShipPoint");
  Ref<Object> model = Object::Create("Model", NewGlobalMap::singletone->ShipPoint);
  Ref<V_Flag> flag = Object::Create("Flag", model)->Add<V_Flag>();
  B_Core::MyShip->SetFlag(6, true);
  // These two calls come after the one that counts. Neither the player's first flag nor another
  // ship's faction may replace the 6 on the map.
  B_Core::MyShip->SetFlag(11, false);
  Launch(1, true)->SetFlag(2, true);
  EXPECT_EQ(flag->FlagIndex, 6);
}

TEST_F(FineryTest, EachFlagShowsItsOwnTileOfOneOfTwoPictures) {
  const struct {
    int index;
    const char* material;
    Vec2 offset;
  } cases[] = {{11, "flag", {0.377f, -1.753f}},
               {40, "flag-large", {0.002f, -5.003f}},
               {-2, "flag", {0.002f, -1.503f}}};
  const List<Ref<V_Flag>>& flags = B_Core::MyShip->FlagsArray;
  // A copy of the second flag's look. It must stay equal while the first flag changes, which
  // proves that the two do not share one material.
  Material other = flags[1]->Get<MeshRenderer>()->LookOf();
  for (const auto& [index, material, offset] : cases) {
    flags[0]->SetFlag(index);
    const Material& look = flags[0]->Get<MeshRenderer>()->LookOf();
    EXPECT_EQ(look.path, material);
    EXPECT_LT((look.GetOffset("_BaseMap") - offset).Length(), 1e-5f) << index;
    EXPECT_TRUE(flags[1]->Get<MeshRenderer>()->LookOf() == other);
  }
}

TEST_F(FineryTest, AFlagFliesWithThePlayersWindAndStaysOnItsLeaningStaff) {
  NewGlobalMap::OFFSET = {70, 0, 0};
  Ref<Object> mast = Object::Create("Mast"), flag = Make("Ships/parts/flag");
  flag->SetParent(mast);
  for (float heading : {0.0f, 100.0f, 180.0f, 300.0f}) {
    mast->SetEuler({4, heading, 12});
    Frames(1);
    // The mast turns but the flag keeps to the wind, within about 14 degrees. Its up axis follows
    // the mast within one degree, so a flag that stayed upright on a staff leaning by 12 would
    // fail.
    EXPECT_GT(Dot(flag->ForwardAxis(), Quat::Yaw(B_Core::MyShip->GetWindDirection()) * Forward), 0.97f)
        << heading;
    EXPECT_GT(Dot(flag->UpAxis(), mast->UpAxis()), 0.9999f) << heading;
  }
}

TEST_F(FineryTest, AShipInTheHarbourHasItsSailsFurled) {
  Ref<Object> ship = Make("Ships/decorative");
  Frames(1);
  // How far the sail is furled can be read only from its material, in the green part of this
  // colour.
  EXPECT_FLOAT_EQ(ship->Get<ShipDecorative>()->Parus->LookOf().GetColor("_offset").g, -0.85f);
}

TEST_F(FineryTest, EveryHullHasFlagsACrewAndAPlaceForEachOrnament) {
  for (int hull = 0; hull < 16; ++hull) {
    SCOPED_TRACE(hull);
    Ship& ship = *Launch(hull, false);
    EXPECT_GE(ship.FlagsArray.Count(), 2);
    EXPECT_TRUE(ship.Officers1);
    for (auto kind : {decor_aura, decor_water, decor_patch, decor_nose, decor_bort}) {
      EXPECT_TRUE(ship.IsDecorAvailableForShip(kind, 0));
      // Numbers below and above the range are refused for these five kinds. Herb, which is not
      // among them, is accepted even with 9.
      EXPECT_FALSE(ship.IsDecorAvailableForShip(kind, -1));
      EXPECT_FALSE(ship.IsDecorAvailableForShip(kind, 9));
    }
    EXPECT_TRUE(ship.IsDecorAvailableForShip(Herb, 9));
  }
}

TEST_F(FineryTest, OnlyTheComputerThrowsAwayTheOrnamentsThatItDoesNotWear) {
  for (bool isAI : {false, true}) {
    Ship& ship = *Launch(isAI ? 1 : 2, isAI);
    ship.SetDecor_Nose(1);
    Frames(1);
    EXPECT_TRUE(ship.Decor_NOSE[1]->IsActive());
    // The computer's ship has thrown away nose 0 by now, while the other ship keeps it for a later
    // change.
    EXPECT_EQ(ship.IsDecorAvailableForShip(decor_nose, 0), !isAI);
    ship.SetDecor_Nose(0);
    EXPECT_FALSE(ship.Decor_NOSE[1]->IsActive());
    // On the computer's ship the reference is empty, so it is tested before IsActive is called.
    // That ship ends up with no nose at all.
    EXPECT_EQ(ship.Decor_NOSE[0] && ship.Decor_NOSE[0]->IsActive(), !isAI);
  }
}

TEST_F(FineryTest, TheTrailIsWipedShortlyAfterAJumpButNotForASpectator) {
  Ship& ship = *B_Core::MyShip;
  ship.SetDecor_Patch(0);
  Ref<ParticleSystem> dust = ship.Decor_PTCH[0]->GetBelow<ParticleSystem>();
  for (bool watches : {true, false}) {
    // Gives the trail time to fill again, so that both passes start with more than ten particles.
    Frames(60);
    V_Network::TournamentSpectator = watches;
    ship.ClearPFX_caller();
    // The switch is on only during the call, so its value at that moment decides.
    V_Network::TournamentSpectator = false;
    Frames(4);
    // The wipe is delayed: after four frames the dust is still there, and after eight it is gone
    // unless the player watches.
    EXPECT_GT(dust->LivingCount(), 10);
    Frames(4);
    EXPECT_EQ(dust->LivingCount() > 10, watches);
  }
}

}  // namespace
