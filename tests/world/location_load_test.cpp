// Places at sea, from their texts.

#include "game/world/location_load.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/ships/b_core.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_spoun.h"
#include "game/ships/ship_state.h"
#include "game/ships/v_flag.h"
#include "game/world/land_renderer.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_places.h"
#include "tests/content/folder.h"
#include "tests/game_test.h"
#include "tests/world/footing.h"

namespace {

using Thing = LocationFile::Thing;

// Runs the game at sea on a content folder of its own. Load writes a text there under a new name
// and has it loaded; ForAllAshore goes through the game's own places instead.
class PlacesTest : public GameTest {
 protected:
  PlacesTest() {
    for (const char* folder : {"scenes", "ui", "pictures", "models", "materials", "sounds", "fonts",
                               "shaders", "texts", "templates"})
      if (std::filesystem::exists(own + folder)) content.Link(folder);
    // Copied, not linked like the folders above, because Load writes into it and the game's own
    // tables must stay as they are.
    content.Copy("tables");
    atSea = true;
    Start();
    things = Location_Load::Instance->templateNames;
    // Kinds 0 to 101 all become a tower, so that tests do not hang on the game's list. That list
    // is kept in things for those that need it.
    Location_Load::Instance->templateNames.assign(102, "tower");
    Location_Load::Instance->templateNames[100] = "lair";
    NewGlobalMap::OFFSET = {40, 0, -8};
  }
  // What the game holds points into the folder's assets.
  void TearDown() override { Engine::Reset(); }

  Ref<Object> Load(const std::string& text, bool isQuest = false, int faction = Location_Load::Nobodys) {
    // A new name for each text, so that no load can meet the text of an earlier one.
    std::string name = "place" + std::to_string(++count);
    content.Write("tables/Locations/" + name + ".txt", text);
    return Location_Load::Instance->LOAD(name, {0.5f, 7, 0.25f}, 90, false, isQuest, faction);
  }
  Ref<Object> Load(List<Thing> things, bool isQuest = false, int faction = Location_Load::Nobodys) {
    std::string text = LocationFile{.shipPlace = {0, 0, 2}, .shipYaw = 30, .things = things}.Print();
    return Load(text, isQuest, faction);
  }

  // Calls `look` with the name of each place of all seas that has land, with a thing there, and with the
  // ground as a captain sees it who lies there.
  void ForAllAshore(
      const std::function<void(const std::string&, const Object& thing, const SeenGround&)>& look) {
    // Puts the game's own names back, since its places are to be built from their real templates.
    Location_Load::Instance->templateNames = things;
    for (const std::string& name : ContentCheck::Files("tables/Locations", ".txt")) {
      Ref<Object> place = Location_Load::Instance->LOAD(name, {0.5f, 0, 0.25f}, 0, false, false);
      if (Ref<LandRenderer> isle = place->GetBelow<LandRenderer>()) {
        SeenGround ground(isle->Owner());
        for (const Object* thing : place->Children())
          if (thing != &isle->Owner()) look(name, *thing, ground);
      }
      // All places are loaded at the same spot, so one has to go before the next one comes.
      World::DestroyNow(place);
    }
  }

  // Stands above content because members are made in this order: the root is read before the
  // ContentFolder exists, and the constructor links from there.
  const std::string own = Assets::Root();
  ContentFolder content;
  List<std::string> things;  // of the game
  int count = 0;
};

TEST_F(PlacesTest, StandWhereTheMapHasThem) {
  Ref<Object> place = Load({{.kind = 1, .position = {1, 0, 3}, .euler = {0, 20, 0}, .scale = {2, 2, 2}}});
  // The chart is 320 times smaller than the world, and OFFSET is taken off: 0.5 * 320 - 40 = 120
  // and 0.25 * 320 + 8 = 88. The height of 7 is dropped.
  EXPECT_EQ(place->Position(), (Vec3{120, 0, 88}));
  ASSERT_EQ(place->ChildCount(), 1);
  // The place is turned by 90 degrees, so the thing's 3 along z goes to x and its 1 along x to
  // minus z: 120 + 3 and 88 - 1. Its own 20 degrees are added to the 90.
  EXPECT_LT((place->Child(0)->Position() - Vec3{123, 0, 87}).Length(), 0.001f);
  EXPECT_NEAR(place->Child(0)->Euler().y, 110, 0.01f);
  EXPECT_EQ(place->Child(0)->LocalScale().x, 2);
}

TEST_F(PlacesTest, ATextThatIsCutOffLeavesThePlaceEmpty) {
  std::string text = LocationFile{.things = {{.kind = 1}, {.kind = 2}}}.Print();
  // A text without its last two characters, one with too few numbers and an empty one all give a
  // place without things, never half of them, and the loading flag is down again afterwards.
  for (const std::string& broken : {text.substr(0, text.size() - 2), std::string("1 2"), std::string()}) {
    EXPECT_EQ(Load(broken)->ChildCount(), 0);
    EXPECT_FALSE(B_Core::LocaLoad);
  }
  // A name without a file gives an empty place too, not an empty Ref.
  EXPECT_EQ(Location_Load::Instance->LOAD("nowhere", {}, 0, true, false)->ChildCount(), 0);
}

TEST_F(PlacesTest, ASimplerPictureHasFewerTrifles) {
  List<Thing> things;
  for (int kind : {32, 33, 56, 57, 32, 33})
    things.push_back({.kind = kind, .position = {things.Count() + 1.0f, 0, 0}});
  // The numbers are the places in the row, told by x. Quality 0 keeps one in three, the second and
  // the fifth, and quality 1 one in two, counted across the kinds and not for each by itself.
  for (auto [quality, shown] : {std::pair{0, List<int>{2, 5}}, {1, List<int>{1, 3, 5}}}) {
    Settings().waterQuality = quality;
    List<int> found;
    for (Object* thing : Load(things)->Children()) found.push_back(RoundEven(thing->LocalPosition().x));
    EXPECT_EQ(found, shown) << quality;
  }
}

TEST_F(PlacesTest, AClassIsForItsOwnShipAlone) {
  Ref<Object> place =
      Load({{.kind = 88, .word = "SYS_crab"}, {.kind = 100, .word = "Brig"}, {.kind = 58}}, true);
  // The word becomes the class of the ship or the ShipID of the lair, while the last thing has no
  // word and keeps the class of its template.
  ASSERT_EQ(place->ChildCount(), 3);
  EXPECT_EQ(place->Child(0)->GetBelow<ShipState>()->Sys_config, "SYS_crab");
  EXPECT_TRUE(place->Child(0)->GetBelow<ShipState>()->IsQwest);
  EXPECT_EQ(place->Child(1)->Get<ShipSpoun>()->ShipID, "Brig");
  EXPECT_EQ(place->Child(2)->Get<ShipState>()->ParamsLink->ID, "SYS_fort_tow");
}

TEST_F(PlacesTest, BelongToThoseWhoHoldThem) {
  Location_Load::Instance->templateNames[34] = "flagpole";
  List<Thing> things{{.kind = 58}, {.kind = 34}};
  // Set to a third number, so that a flag which took the town's faction, and not the one handed to
  // LOAD, would show.
  Events::InTownFortFraction = 7;  // that of the town in which the captain lies
  Ref<Object> fort = Load(things, false, 5), wreck = Load(things);
  Frames(1);
  EXPECT_EQ(fort->GetBelow<ShipState>()->FlagIndex, 5);
  EXPECT_EQ(fort->Child(1)->GetBelow<V_Flag>()->FlagIndex, 5);
  EXPECT_EQ(wreck->Child(1)->GetBelow<V_Flag>()->FlagIndex, 0);
}

// The word holds the goods, the least count, the count that is no longer reached, and the chance
// in percent. "2^3^100" therefore gives exactly 2 each time, and a chance of 0 gives nothing.
TEST_F(PlacesTest, LootIsHiddenByChance) {
  struct Case {
    const char* word;
    int goods, least, below;
  };
  for (const Case& c : {Case{"Сундук_Пиастры^5^9^100", -1, 5, 9}, Case{"Сундук_Золото^2^3^100", -2, 2, 3},
                        Case{"byID^Rum^1^4^100", TowarListLoad::singletone->GetTypeByID("Rum"), 1, 4},
                        Case{"byID^Rum^1^4^0"}, Case{"byID^nothing^1^4^100"}, Case{"byID"}}) {
    Ref<Object> place = Load({{.kind = LocationFile::Loot, .word = c.word}});
    ASSERT_EQ(place->ChildCount(), c.below ? 1 : 0) << c.word;
    if (!c.below) continue;
    const PickUp& pickup = *place->Child(0)->Get<PickUp>();
    EXPECT_EQ(pickup.Type, c.goods);
    EXPECT_TRUE(pickup.Count >= c.least && pickup.Count < c.below && pickup.spawnedFromLocation);
  }
  // The switch outweighs the chance: the same word gave gold above.
  NewGlobalMap::AllowSpounLoot = false;
  Ref<Object> plundered = Load({{.kind = LocationFile::Loot, .word = "Сундук_Золото^2^3^100"}});
  EXPECT_EQ(plundered->ChildCount(), 0);
}

TEST_F(PlacesTest, WhoeverWaitsOnTheQuayCallsTheShipToIt) {
  // The spawn is fetched before the place is loaded, so the checks below prove that this very
  // object is moved. The ship's 2 along z turn into x with the place, 120 + 2, and its 30 degrees
  // are added to the 90.
  Ref<Object> spawn = Location_Load::Instance->PlayerSpawn, place = Load({{.kind = LocationFile::Character}});
  EXPECT_FALSE(place->Child(0)->IsActive());
  EXPECT_LT((spawn->Position() - Vec3{122, 0, 88}).Length(), 0.001f);
  EXPECT_NEAR(spawn->Euler().y, 120, 0.01f);
}

TEST_F(PlacesTest, EachQuayHasRoomForTheLargestShip) {
  Location_Load::Instance->templateNames = things;
  for (const SeaPlace& harbour : SeaPlace::All()) {
    if (harbour.isFort) continue;
    Ref<Object> place = Location_Load::Instance->LOAD(harbour.name, {0.5f, 0, 0.25f}, 70, true, false);
    Ref<Object> berth = Location_Load::Instance->PlayerSpawn;
    // Five balls, 0.4 apart and 0.5 thick, overlap to a hull 2.1 long. Only colliders of the
    // harbour itself count.
    for (float along : {-0.8f, -0.4f, 0.0f, 0.4f, 0.8f})
      for (const Ref<Collider>& collider : Physics::InSphere(berth->ToWorld({0, 0, along}), 0.25f))
        EXPECT_FALSE(collider->Owner().IsBelow(*place))
            << harbour.name << ": " << collider->Owner().FullName();
    World::DestroyNow(place);
  }
}

TEST_F(PlacesTest, WhateverStandsAshoreReachesTheGround) {
  ForAllAshore([](const std::string& name, const Object& thing, const SeenGround& ground) {
    Gap gap = WidestGapBelow(thing, ground);
    EXPECT_LT(gap.height, 0.03f) << name << ": " << thing.Name() << " at " << ToText(gap.place.x) << "/"
                                 << ToText(gap.place.y) << "/" << ToText(gap.place.z);
  });
}

TEST_F(PlacesTest, NobodyAtAHarbourIsInTheGround) {
  ForAllAshore([](const std::string& name, const Object& thing, const SeenGround& ground) {
    EXPECT_LT(DeepestPersonOn(thing, ground), 0.01f) << name << ": " << thing.Name();
  });
}

TEST_F(PlacesTest, EachMeetingIsAnotherOneAndStaysTheSame) {
  content.Write("tables/Locations/isle.txt",
                LocationFile{.leastSize = 0.8f, .greatestSize = 1.2f, .turn = 30}.Print());
  auto sizeAt = [](float x) {
    return Location_Load::Instance->LOAD("isle", {x, 0, 0}, 0, false, false)->Scale().x;
  };
  // Another x gives another size and the same x the same one, so the size has to follow from where
  // the place lies, not from how often it was loaded.
  EXPECT_NE(sizeAt(0.1f), sizeAt(0.2f));
  EXPECT_EQ(sizeAt(0.1f), sizeAt(0.1f));
}

}  // namespace
