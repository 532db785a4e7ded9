/*
 * Checks which parts of a chart the fog leaves open, how this is kept, and how it is read back.
 * The Fog tests work on the one running FogOfWarSystem: they open places with ExternalUpdate or
 * put in whole masks as bytes, then ask for single points or for the open percentage. FogMask is
 * checked by itself, and MapDiscovery against the running sea and the files of other seas.
 */
#include <cmath>

#include "engine/data/files.h"
#include "game/save/map_state_file.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/map_discovery.h"
#include "game/world/map_loader.h"
#include "tests/control/helm_test.h"

// What the captain has seen of a sea.

namespace {

class Fog : public HelmTest {
 protected:
  static FogOfWarSystem& Sea() { return *FogOfWarSystem::Instance; }
  static FogVisibility At(const Vec3& onMap) { return Sea().GetVisibility(onMap); }
  // Fog data that is open everywhere. Its length depends on the width alone: 131072 bytes for 256.
  static std::string White(int width) { return std::string(static_cast<size_t>(2 * width * width), '\xff'); }
};

TEST_F(Fog, CoversTheWholeChartAndNothingBesides) {
  Sea().ClearPersistenFog();
  EXPECT_EQ(Sea().CalculateOpennedPercentage(), 0);
  // The four corners lie just inside the chart, and a tenth farther out, at 2.42 or 1.166, there
  // is no fog to ask about.
  for (float x : {-2.2f, 2.2f})
    for (float z : {-1.06f, 1.06f}) {
      EXPECT_EQ(At({x, 0, z}), FogVisibility::Invisible);
      EXPECT_EQ(At({1.1f * x, 0, z}), FogVisibility::Undetermined);
      EXPECT_EQ(At({x, 0, 1.1f * z}), FogVisibility::Undetermined);
    }
  Sea().LoadPersistentData(White(256));
  EXPECT_EQ(Sea().CalculateOpennedPercentage(), 100);
}

TEST_F(Fog, LiftsAroundTheShipAndStaysSo) {
  const Vec3 here{1, 0, -0.5f}, toNorth{0, 0, 0.1f};
  Sea().ExternalUpdate(here);
  for (const Vec3& near : {here, here + toNorth, here - toNorth}) EXPECT_EQ(At(near), FogVisibility::Visible);
  // A step of 0.1 is still inside the clearing, 0.3 is not. The other three points mirror the
  // place in one axis or both, so a swapped sign would show.
  for (const Vec3& far : {here + toNorth * 3, -here, Vec3{1, 0, 0.5f}, Vec3{-1, 0, -0.5f}})
    EXPECT_EQ(At(far), FogVisibility::Invisible);

  // The clearing's rim does not darken what was open, nor does it open a little more each time.
  Sea().ExternalUpdate(here + toNorth);
  std::string before = Sea().GetPersistentData();
  for (const Vec3& again : {here, here + toNorth}) Sea().ExternalUpdate(again);
  EXPECT_EQ(Sea().GetPersistentData(), before);
  EXPECT_EQ(At(here - toNorth), FogVisibility::Visible);
}

TEST(FogMask, ShowsNoScrapInTheMidstOfWhatIsKnown) {
  const Vec2 middle{128, 64};
  // A ring of openings leaves a dark spot in its middle. On water the small one, with 18 around,
  // is filled and the one with 35 stays; on land even that of 35 is filled.
  const struct {
    float around;
    bool isWater, isKnown;
  } cases[] = {{18, true, true}, {35, true, false}, {35, false, true}};
  for (const auto& one : cases) {
    FogMask mask = FogMask::Closed(256);
    for (int degrees = 0; degrees < 360; degrees += 5) {
      const float angle = static_cast<float>(degrees) * DegToRad;
      mask.Open(middle + Vec2{std::cos(angle), std::sin(angle)} * one.around, 28);
    }
    const FogMask shown =
        mask.WithoutScraps([&](Vec2 place) { return one.isWater || (place - middle).Length() > one.around; });
    EXPECT_LT(mask.LevelAt(middle), 0.5f);
    EXPECT_EQ(shown.LevelAt(middle) > 0.5f, one.isKnown) << &one - cases;
    // The dark outside the ring is no scrap and has to stay, though it is water as well.
    EXPECT_LT(shown.LevelAt({5, 5}), 0.5f);
  }
}

TEST_F(Fog, IsClosedWhenASaveHoldsAnotherSize) {
  for (size_t size : {size_t{0}, White(256).size() - 1, White(512).size()}) {
    // The sea is opened first, so that 0 afterwards proves that data of a wrong length closes it,
    // and does not just leave it as it was.
    Sea().LoadPersistentData(White(256));
    Sea().LoadPersistentData(std::string(size, '\xff'));
    EXPECT_EQ(Sea().CalculateOpennedPercentage(), 0) << size;
  }
  Sea().SetResolution(512);
  Sea().LoadPersistentData(White(512));
  EXPECT_EQ(Sea().CalculateOpennedPercentage(), 100);
}

TEST_F(Fog, OfTheOldestSavesIsReadFromTheSouthwest) {
  List<float> thickness(32 * 16, 1.0f);
  // Thickness 1 is closed and 0.3 open. With 32 values to a row, the first 16 are the western half
  // of the southernmost row; the points below look there, in its eastern half, and at the northern
  // rim.
  for (int column = 0; column < 16; ++column) thickness[column] = 0.3f;
  Sea().LoadFromOldData(thickness);
  EXPECT_EQ(At({-1, 0, -1.1f}), FogVisibility::Visible);
  EXPECT_EQ(At({1, 0, -1.1f}), FogVisibility::Invisible);
  EXPECT_EQ(At({-1, 0, 1.1f}), FogVisibility::Invisible);
}

TEST_F(Fog, IsReadForEachSeaThatTheCaptainKnows) {
  const Vec3 place{1, 0, -0.5f};
  Sea().ExternalUpdate(place);
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
  MapLoader::singletone->LOAD_MAP(1);
  Sea().ExternalUpdate(-place);

  SavesManager::Instance->Flush();
  // 39200 bytes where a resolution of 256 fills 131072: what is there still counts, so the place
  // is found open.
  MapStateFile lacksRows{.resolution = 256, .fog = White(140)};
  Files::Write(data.Path() + MapStateFile::Name(2), lacksRows.ToBytes());
  MapDiscovery captain;
  const struct {
    int sea;
    Vec3 place;
    bool isKnown;
  } cases[] = {{0, place, true},  {0, -place, false}, {1, place, false},
               {1, -place, true}, {2, place, true},   {3, place, false}};
  for (const auto& one : cases)
    EXPECT_EQ(captain.IsDiscovered(one.sea, one.place.x, one.place.z), one.isKnown) << &one - cases;

  // MapDiscovery has read each sea, and near the edge one sees too little.
  Sea().LoadPersistentData(White(256));
  EXPECT_FALSE(captain.IsDiscovered(1, place.x, place.z));
  // A new MapDiscovery sees what was put into the running sea 1 without a save between, while the
  // one above keeps to what it read before.
  EXPECT_TRUE(MapDiscovery().IsDiscovered(1, place.x, place.z));
  EXPECT_FALSE(MapDiscovery().IsDiscovered(1, 2.25f, place.z));
}

}  // namespace
