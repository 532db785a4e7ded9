// What the markers of the map tell.

#include "engine/picture/sprite_renderer.h"
#include "game/events/new_event_loader.h"
#include "game/outfit/config_panel.h"
#include "game/town/town_panel.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"
#include "tests/events/scripts_test.h"

namespace {

class MarkerSigns : public ScriptsTest {
 protected:
  static std::string SignsOf(const char* script, int step = 0) {
    const Object& marker = *Script(script).SCR[step].visualComponent;
    std::string signs;
    // The signs are named in this fixed order, so the expected strings do not depend on the order
    // of the scripts.
    for (const char* sign : {"Goods", "Fight", "Legend", "Quest", "Dear", "Cheap", "Crew"})
      if (marker.Child(sign)->IsActive()) signs += std::string(signs.empty() ? "" : " ") + sign;
    return signs;
  }
};

TEST_F(MarkerSigns, TellWhatWaitsAtAPlace) {
  // A town's sign gathers what several scripts say of it. Prices above 100 make it dear, those
  // below 100 cheap, even by 1. Later lacks its gold and so adds nothing, and Stranger, who may be
  // met in any town, marks none of them.
  Read(
      "Errand title=Rum at-once\n  visit Mothers_CAP\n"
      "Stranger title=Rum at-once\n  visit any\n  tell PAGE\n"
      "Tale title=Rum legend at-once\n  has gold 5\n  visit t_quiet_bay\n"
      "Later title=Rum legend at-once\n  has gold 99999\n  visit t_saltwharf\n"
      "Fray title=Rum at-once\n  battle at=lamp_reef\n    until-beaten\n"
      "Isle title=Rum at-once\n  find finchs_beach at=finchs_beach_waters icon=land\n  tell PAGE\n"
      "Known title=Rum quest at-once\n  note PAGE\n  find padded_isle at=padded_isle_waters icon=land\n"
      "  tell PAGE\n"
      "Trade title=Rum at-once\n  store t_highkeel Rum 5\n  store t_highkeel TA_2 1\n  store t_saltwharf "
      "TA_1 1\n  store t_saltwharf Flag_10 1\n"
      "  prices t_highkeel 101\n  prices t_quiet_bay 99\n");
  OpenChart();
  EXPECT_EQ(SignsOf("Mothers_CAP"), "Quest");
  EXPECT_EQ(SignsOf("t_quiet_bay"), "Legend Cheap");
  EXPECT_EQ(SignsOf("t_saltwharf"), "");
  // Rum and TA_2 in its store give Goods and Crew, while TA_1 and Flag_10 leave t_saltwharf
  // without a sign.
  EXPECT_EQ(SignsOf("t_highkeel"), "Goods Dear Crew");
  EXPECT_EQ(SignsOf("Fray"), "Fight");
  EXPECT_EQ(SignsOf("Isle"), "");
  // Its note is step 0, so the place is step 1. Unlike Isle, it belongs to a quest of which he has
  // been told, and that gives it the sign.
  EXPECT_EQ(SignsOf("Known", 1), "Quest");
}

TEST_F(MarkerSigns, SkullsWarnOfWhateverFightsAtAPlace) {
  Read(
      "Fray title=Rum at-once\n  battle at=lamp_reef\n    until-beaten\n"
      "Beast title=Rum at-once\n  find larder at=larder_waters\n  tell PAGE\n"
      "Isle title=Rum at-once\n  find finchs_beach at=finchs_beach_waters icon=land\n  tell PAGE\n");
  OpenChart();
  for (auto [script, warns] : {std::pair{"Fray", true}, {"Beast", true}, {"Isle", false}})
    EXPECT_EQ(Script(script).SCR[0].visualComponent->Child("Danger")->IsActive(), warns) << script;
}

TEST_F(MarkerSigns, NewsLastAsLongAsThePricesThatTheyExplain) {
  // Of the 54 days 53 have passed, so one more sets the price to 75 and brings the news. Eight
  // days later it becomes 85 and the news is over.
  Read(
      "News title=Rum at-once\n  wait 54 days passed=53\n  prices t_highkeel 75\n  wait 8 days\n"
      "  prices t_highkeel 85\n  again\n");
  // Both towns are read together, so news in the town that the script does not name would show up
  // as well.
  auto read = [] { return TownPanel::News(Script("t_highkeel")) + TownPanel::News(Script("t_quiet_bay")); };
  auto passDays = [](int days) {
    // Each call stands for two hours, which makes twelve for a day.
    for (int twoHours = 0; twoHours < 12 * days; ++twoHours) NewGlobalMap::ProcessQuests(true);
  };
  EXPECT_EQ(read(), "");
  passDays(1);
  EXPECT_EQ(read(), "Rum");
  passDays(8);
  EXPECT_EQ(read(), "");
}

TEST_F(MarkerSigns, TheCaptainsOwnTownFliesHisFlag) {
  OpenChart();
  ConfigPanel::FlagIndex = 12;
  Events::Singletone->Refresh_small_icons();
  Frames(1);
  const Object& flag = *Script("OurTown").SCR[0].visualComponent->Child(0);
  EXPECT_TRUE(flag.IsActive());
  EXPECT_EQ(flag.Get<SpriteRenderer>()->sprite, Assets::Load<Sprite>("Flags/Flag_12"));
}

TEST_F(MarkerSigns, AFightWithAPlayersShipWaitsOnOpenWater) {
  Read("Duel title=Rum at-once\n  duel at=lamp_reef\n");
  NewEvent& duel = Script("Duel");
  CMD& step = duel.SCR[0];
  const Vec3 before = step.visualComponent->Position();
  // The script was read as an ordinary duel. This flag makes it one with a player's ship, for
  // which the place is to be moved.
  duel.SCR[0].param_bool[1] = true;
  Events::Singletone->ChangeFightPosition(step);
  Vec3 place = step.visualComponent->Position();
  EXPECT_GT((place - before).Length(), 0.01f);
  EXPECT_TRUE(SeaGrid::IsWater(SeaGrid::Of(place)));
  // The sign keeps its place twice, as an object and as a point of the chart, and both have to
  // move together.
  EXPECT_EQ(step.visualComponent->Get<PointOnMap>()->mypos, (Vec2{place.x, place.z}));

  Events::Singletone->ChangeFightPosition(step);
  EXPECT_EQ(step.visualComponent->Position(), place) << "it is found once";
}

// After a start the game draws such a place before the chart has shown its harbours.
TEST_F(MarkerSigns, NobodyWaitsInAHarbour) {
  constexpr float berth = 0.2f;
  Events::ResetEvents();
  // The place differs from draw to draw, so one good draw would prove little.
  for (int i = 0; i < 50; ++i) {
    Vec2 place = New_Event_Loader::FreePlace(0, berth).value();
    // Hidden signs are searched too, since the chart has not shown its harbours yet. Only towns
    // whose first number is 0 are compared, like the 0 given to FreePlace.
    for (const PointOnMap& sign : World::All<PointOnMap>(Among::All))
      if (sign.IsTown() && sign.Step()->param_int[0] == 0) EXPECT_GE((sign.mypos - place).Length(), berth);
  }
}

// Compass and chart tell one story of where she is.
TEST_F(MarkerSigns, SheLiesAtSeaOnThatSideOfAnIsleWhereTheChartHasShownHer) {
  constexpr float alike = 75;  // degrees
  Read("Isle title=Rum at-once\n  find two_camps at=lamp_reef icon=land\n  tell PAGE\n");
  // The shore of the isle is needed further down, and it exists only if the resources of the open
  // world are loaded.
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  // She comes from a different side each time, so a fixed place beside the isle could not pass for
  // all four.
  for (Vec2 from : {Vec2{0.2f, -0.1f}, {-0.2f, -0.1f}, {0, 0.25f}, {0, -0.2f}}) {
    OpenChart();
    NewGlobalMap& map = *NewGlobalMap::singletone;
    PointOnMap& isle = *Script("Isle").SCR[0].visualComponent->Get<PointOnMap>();
    map.PutShipAt(isle.mypos + from);
    Frames(60);
    map.ShipGotoCoords(isle.mypos.x, isle.mypos.y);
    // The number of frames is limited, so a ship that does not arrive makes the test fail and not
    // hang.
    for (int i = 0; i < 3000 && NewGlobalMap::IsSailing(); ++i) Frames(1, 0.1);
    Frames(60);
    // Measured from the z axis towards x: 0 degrees is along z and 90 along x. Chart and sea use
    // the same axes, so the two angles can be compared.
    auto bearing = [](const Vec3& way) { return std::atan2(way.x, way.z) * RadToDeg; };
    // This has to be measured before she enters, while she still lies beside the sign on the
    // chart.
    const float onChart = bearing(map.ShipPoint->Child("Model")->Position() - isle.Owner().Position());
    isle.Enter();
    while (Now::Map()) Frames(1);
    const Vec3 shore = Script("Isle").SCR[0].microLocation->Position();
    const float atSea = bearing(MyShip()->Owner().Position() - shore);
    // The difference is wrapped first: 170 and -170 are 340 apart by plain subtraction but only 20
    // on the circle.
    EXPECT_LT(std::fabs(SignedDegrees(atSea - onChart)), alike) << from.x << " " << from.y;
  }
}

}  // namespace
