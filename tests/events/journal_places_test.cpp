// Where the journal sends the captain when he asks for a quest on the chart.

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/picture/sprite_renderer.h"
#include "game/events/events_data_asset.h"
#include "game/events/goals.h"
#include "game/events/journal.h"
#include "game/events/journal_rules.h"
#include "game/loc/v_localization.h"
#include "game/town/prospects.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/world/map_loader.h"
#include "game/world/point_on_map.h"
#include "tests/events/scripts_test.h"

namespace {

// Wine is sold in both towns, Brimstone only in t_saltwharf. Prices of 85 and 135 make the first
// the cheap town and the second the dear one, so a sign's name tells by which rule it was picked.
constexpr const char* Harbours =
    "t_highkeel\n  harbour prices=85\n    market Wine\n"
    "t_saltwharf\n  harbour prices=135\n    market Wine Brimstone\n";

// What a test compares is the name of a sign: a prefix for the kind of place, then the town's or
// fort's own name, or the title of the script that has the place.
class JournalPlaces : public ScriptsTest {
 protected:
  static void ReadAll() {
    Events::SetAsset(EventsDataAsset::Read(Assets::Load<TextFile>(EventsDataAsset::Path)->text));
  }
  // The name of the sign over which the light stands.
  static std::string PlaceOf(const Ref<Object>& light) { return light ? light->Parent()->Name() : ""; }
  // An empty string means that the journal has no place to show, so a test can expect that outcome
  // in the same way as a sign.
  static std::string PlaceOf(const char* script) {
    return PlaceOf(Journal::FindHighLightComponent(Script(script)));
  }
  // The chart lies in x and z, so the sign's z becomes the second coordinate of the ship. The
  // town's script must have a sign, since its first step is read without a check.
  static void BeAt(const char* town) {
    Vec3 place = Script(town).SCR[0].visualComponent->Position();
    NewGlobalMap::singletone->PutShipAt({place.x + 0.01f, place.z});
  }
};

TEST_F(JournalPlaces, EachKindOfStepLeadsToItsNearestPlace) {
  // Each text becomes the first step of a script titled Rum, so signs that belong to the script
  // end in Rum. A fight without at= has no place and leads nowhere. The question has to stay the
  // last row, as the lines after the loop go on with the script that it leaves behind.
  const std::pair<const char*, const char*> cases[] = {
      {"visit Mothers_CAP", "EPTown_Mothers_CAP"},
      {"visit any t_saltwharf t_highkeel", "EPTown_t_highkeel"},
      {"visit 2\n    t_highkeel PAGE\n    t_saltwharf PAGE", "EPTown_t_highkeel"},
      {"visit any", "EPTown_t_highkeel"},
      {"visit cheap", "EPTown_t_highkeel"},
      {"visit dear", "EPTown_t_saltwharf"},
      {"raze 1 black-flame", "EPFort_t_fort_gannet"},
      {"reach lamp_reef", "EPArea_Rum"},
      {"reach unseen lamp_reef", ""},
      {"find singing_arch at=arch_waters", "EPOpenWorld_Rum"},
      {"battle at=lamp_reef\n    until-beaten", "EP_MPF_Rum"},
      {"fight pirates at=lamp_reef", "EPFight_Rum"},
      {"fight pirates", ""},
      // What he lacks does not keep him from asking.
      {"has Rum 99\n  reach lamp_reef\n  hour 20-4", "EPArea_Rum"},
      {"ask PAGE\n    answer Rum\n      visit Mothers_CAP\n    answer Wine\n  morale 5", ""},
  };
  for (const auto& [lines, place] : cases) {
    // Reading anew for each row puts the script back at its first step, and the ship is set down
    // again because "any", "cheap" and "dear" are asked from t_highkeel.
    Read(Harbours + ("Errand title=Rum at-once\n  " + std::string(lines) + "\n"));
    BeAt("t_highkeel");
    EXPECT_EQ(PlaceOf("Errand"), place) << lines;
  }
  // What he has chosen leads on.
  Script("Errand").MoveTo(1);
  // Standing at the question, the script led nowhere. Past it, with the way of the answer Rum
  // switched on, the place comes from that other script, whose step is the visit to Mothers_CAP.
  Script("Errand/Rum").ENABLE = 1;
  EXPECT_EQ(PlaceOf("Errand"), "EPTown_Mothers_CAP");
}

TEST_F(JournalPlaces, OnlyWhoeverHasToldHimSomethingSendsHimToTheMarket) {
  // Both scripts lack 99 Brimstone and neither has a place of its own further on. Only Errand has
  // a note behind it once it stands at step 1, so only Errand is sent to t_saltwharf, the one
  // seller.
  Read(Harbours + std::string("Errand title=Rum at-once\n  note PAGE\n  has Brimstone 99\n"
                              "Raid title=Wine at-once\n  has Brimstone 99\n  fight pirates\n"));
  Script("Errand").MoveTo(1);
  EXPECT_EQ(PlaceOf("Errand"), "EPTown_t_saltwharf");
  EXPECT_EQ(PlaceOf("Raid"), "");
}

// After a defeat, say.
TEST_F(JournalPlaces, WhoeverHasLostTheGoodsIsToldToBuyThemAgain) {
  // The steps count from 0: the first note, Wine, Brimstone, the second note at 3, then Wine and
  // Brimstone once more at 4 and 5, and the visit at 6. Both goods are asked for twice so that a
  // loss can be noticed after the second note.
  Read(Harbours + std::string("Errand title=Rum quest at-once\n  note Frac_2_3_where\n  has Wine 2\n  has "
                              "Brimstone 3\n  note Frac_2_3_bales\n"
                              "  has Wine 2\n  has Brimstone 3\n  visit t_highkeel\n"));
  // Step 4 lies behind both notes, so which of them comes last in the list depends on the hold
  // alone.
  Script("Errand").MoveTo(4);
  auto notes = [] { return JournalRules::TasksAmong(Events::NewEventsList())[0].Notes(); };
  Stow("Wine", 2);
  Stow("Brimstone", 3);
  EXPECT_EQ(PlaceOf("Errand"), "EPTown_t_highkeel");
  EXPECT_EQ(notes().back(), "Frac_2_3_bales");
  // With 1 Brimstone of the 3 needed, place and note fall back together: the light moves to the
  // only market that has it, and the note about the bales is withdrawn although the script has not
  // moved back.
  Stow("Brimstone", 1);
  EXPECT_EQ(PlaceOf("Errand"), "EPTown_t_saltwharf");
  EXPECT_EQ(notes().back(), "Frac_2_3_where");
}

TEST_F(JournalPlaces, AMarkStaysAtItsHarbourUntilAnotherOneIsMuchNearer) {
  Read(Harbours + std::string("Errand title=Rum at-once\n  visit any\n"));
  auto place = [](const char* town) { return Script(town).SCR[0].visualComponent->Position(); };
  const Vec3 from = place("t_highkeel"), to = place("t_saltwharf");
  // The order of the rows matters, as the mark remembers its last harbour. At 0.6 t_saltwharf is
  // the nearer one, 0.4 of the way off against 0.6, yet the mark stays. At 0.9 it changes over,
  // and at 0.4 it stays again, this time at t_saltwharf.
  for (auto [share, town] : {std::pair{0.1f, "EPTown_t_highkeel"},
                             {0.6f, "EPTown_t_highkeel"},
                             {0.9f, "EPTown_t_saltwharf"},
                             {0.4f, "EPTown_t_saltwharf"}}) {
    const Vec3 ship = Lerp(from, to, share);
    NewGlobalMap::singletone->PutShipAt({ship.x, ship.z});
    EXPECT_EQ(PlaceOf("Errand"), town) << share;
  }
}

TEST_F(JournalPlaces, AHarbourThatTurnsHimAwayIsOnlyNamedForWantOfOthersAndThenWithItsFee) {
  Read(Harbours + std::string("Sale title=Rum at-once\n  visit any\n"
                              "Errand quest title=Rum at-once\n  note PAGE\n  visit t_highkeel\n"));
  BeAt("t_highkeel");
  // The second number of the town's first step is the index of its faction, whose regard for the
  // player is set to -700 here.
  SavesManager::Fractions().fractionToPlayer[Script("t_highkeel").SCR[0].param_int[1]] = -700;
  // The ship lies at t_highkeel, so without the bad regard that would be the nearest harbour.
  // Which other one is chosen does not matter here.
  EXPECT_NE(PlaceOf("Sale"), "EPTown_t_highkeel");
  // The scripts have to run before the journal opens: Errand becomes a task only when its note has
  // been passed.
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  Frames(1);
  NEW_UI_aditional::singletne->Call_Journal();
  Frames(30);
  const Ref<Object> way = World::Find("Way");
  ASSERT_TRUE(way && way->IsActiveInHierarchy());
  // Errand names t_highkeel itself, so no other harbour can stand in for it. Only the number is
  // looked for, which leaves the wording around it free to change.
  EXPECT_NE(way->Get<Label>()->Text().find("500"), std::string::npos);
}

TEST_F(JournalPlaces, ATaskThatIsTooHardIsNotTheNextOne) {
  Read(
      "Raid title=Rum quest at-once\n  note PAGE\n  fight pirates strength=900 at=lamp_reef\n"
      "Errand title=Wine quest at-once\n  note PAGE\n  visit Mothers_CAP\n");
  for (const char* task : {"Raid", "Errand"}) Script(task).MoveTo(1);
  const Vec3 raid = Script("Raid").SCR[1].visualComponent->Position();
  // The ship is put right on the sign of the raid, so by distance alone the raid would come first.
  NewGlobalMap::singletone->PutShipAt({raid.x, raid.z});
  auto next = [] {
    std::optional<Prospects::Errand> errand = Prospects::NearestTask();
    return errand ? errand->quest->ID : "";
  };
  EXPECT_EQ(next(), "Errand");
  // With Errand switched off the raid is named after all: its strength of 900 puts it behind other
  // tasks but does not strike it from the list.
  Script("Errand").ENABLE = 0;
  EXPECT_EQ(next(), "Raid");
}

TEST_F(JournalPlaces, WhateverLiesWithinAnIslandIsFoundByTheSignOfThatIsland) {
  Profile().map.currentMapNumber = 3;
  // The two islands have different titles so that their signs can be told apart. The town lies
  // within IslLost and is the one of the traders, so a visit to them must end at the sign titled
  // Rum.
  Read(
      "IslForgotten title=Wine at-once\n  sign\nIslLost title=Rum at-once\n  sign\n"
      "SYS_TOWN_1 title=Rum\n  harbour market within=IslLost faction=traders warehouse=575\n"
      "Errand quest title=Gunpowder at-once\n  island 105 IslForgotten\n  visit traders\n");
  EXPECT_FALSE(Script("SYS_TOWN_1").SCR[0].visualComponent) << "it has no sign of its own";
  EXPECT_EQ(PlaceOf("Errand"), "EPOpenWorld_Wine");
  Script("Errand").MoveTo(1);
  EXPECT_EQ(PlaceOf("Errand"), "EPOpenWorld_Rum");
}

TEST_F(JournalPlaces, EveryScriptLeadsSomewhereFromEverySea) {
  using enum CommandTypes;
  // These kinds are counted only where the step has a sign of its own, as is IfVisitArea below.
  // The kinds in the second list are counted without one, since their place belongs to a town, a
  // fort or some other script.
  constexpr CommandTypes atItsPlace[] = {Fight, MultiPhaseSeaBattle, IfVisitLocationInOpenWorld};
  constexpr CommandTypes elsewhere[] = {IfVisitOneTown,         IfVisitSomeTowns,     IfVisitAnyTown,
                                        IfVisitAnyFractionTown, IfVisitTownWithOffer, IfDestroyedForts,
                                        IfVisitLandLocation};
  auto has = [](const auto& kinds, CommandTypes kind) {
    return std::ranges::find(kinds, kind) != std::end(kinds);
  };
  ReadAll();
  int errands = 0;
  for (const auto& script : Events::NewEventsList())
    for (int i = 0; i < script->SCR.Count(); ++i) {
      const CMD& step = script->SCR[i];
      bool hasPlace = step.visualComponent && (has(atItsPlace, step.type) || step.type == IfVisitArea);
      if (!hasPlace && !has(elsewhere, step.type)) continue;
      script->ENABLE = 1;
      // Each such step is tried as the current one, from all four seas, so a step on another sea
      // must still yield a light, such as that of a passage.
      script->MoveTo(i);
      for (int sea = 0; sea < 4; ++sea) {
        Profile().map.currentMapNumber = sea;
        EXPECT_TRUE(Journal::FindHighLightComponent(*script))
            << script->ID << " " << i << " from sea " << sea;
      }
      ++errands;
    }
  // Guards against a loop that finds nothing to check and passes for that reason.
  EXPECT_GT(errands, 30);
}

TEST_F(JournalPlaces, AnotherSeaIsReachedByThePassageThatLeadsThere) {
  ReadAll();
  // Rows are the sea he is on, columns the one he wants. From sea 0 each other sea has its own
  // passage, while from the others the way leads through sea 0, so from 1 to 2 the answer is
  // Mapname_0. Names are compared letter by letter, capitals included.
  constexpr const char* titles[4][4] = {{"", "Mapname_1", "Mapname_2", "mapname_3"},
                                        {"Mapname_0", "Mapname_0", "Mapname_0", "Mapname_0"},
                                        {"Mapname_0", "Mapname_0", "Mapname_0", "Mapname_0"},
                                        {"mapname_0", "mapname_0", "mapname_0", "mapname_0"}};
  for (int from = 0; from < 4; ++from)
    for (int to = 0; to < 4; ++to) {
      Profile().map.currentMapNumber = from;
      std::string title = titles[from][to];
      EXPECT_EQ(PlaceOf(Journal::FindMapExitLocation(to)), title.empty() ? "" : "EPOpenWorld_" + title)
          << from << " " << to;
    }
}

TEST_F(JournalPlaces, ATaskTellsOnWhichSeaItBegins) {
  Read("Errand title=Rum at-once\n  note PAGE\n  visit t_teagate\n  note PAGE\n  visit Mothers_CAP\n");
  // The search begins after the given step. From 0 it meets t_teagate on sea 1, from 2 it meets
  // Mothers_CAP on sea 0. From 3, which is that last visit itself, nothing is left and the current
  // sea is the answer.
  EXPECT_EQ(SeaBehind(Script("Errand"), 0), 1);
  EXPECT_EQ(SeaBehind(Script("Errand"), 2), 0);
  Profile().map.currentMapNumber = 2;
  EXPECT_EQ(SeaBehind(Script("Errand"), 3), 2) << "nothing lies behind its last step";
}

TEST_F(JournalPlaces, TasksOfThisSeaComeFirstAndThenSeaBySeaWhateverIsNew) {
  // Each title is the key of the name of the sea to which its task leads, so the labels in the
  // list show the order of the seas.
  Read(
      "A quest title=mapname_2 at-once\n  note PAGE\n  visit t_longnight\n"
      "B quest title=mapname_1 at-once\n  note PAGE\n  visit t_teagate\n"
      "C quest title=mapname_2 at-once\n  note PAGE\n  visit t_warm_enough\n"
      "D quest title=mapname_0 at-once\n  note PAGE\n  visit Mothers_CAP\n");
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  // Only C stays new. It must still stand among the tasks of sea 2 and not move to the top.
  for (const char* read : {"A", "B", "D"}) Events::Singletone->MarkAsRead(Script(read));
  Frames(1);
  NEW_UI_aditional::singletne->Call_Journal();
  Frames(30);
  auto nameOf = [](int sea) { return V_Localization::GetTextLang("mapname_" + ToText(sea)); };
  for (int line = 0; int sea : {0, 1, 2, 2})
    EXPECT_EQ(World::Find("Task_List_" + ToText(line++))->Child("Title")->Get<Label>()->Text(), nameOf(sea));
  // The counter goes up between the two lookups: Seas_0 is paired with Task_List_1 and Seas_1 with
  // Task_List_2. The first heading already names sea 1, so the tasks of the current sea stand
  // without one.
  for (int name = 0; int sea : {1, 2}) {
    Ref<Object> above = World::Find("Seas_" + ToText(name++)),
                first = World::Find("Task_List_" + ToText(name));
    ASSERT_TRUE(above);
    EXPECT_EQ(above->Get<Label>()->Text(), nameOf(sea));
    EXPECT_EQ(above->SiblingIndex() + 1, first->SiblingIndex());
  }
}

// Who awaits them lives on the first sea. There they are bought, if anybody has them.
TEST_F(JournalPlaces, AMarketOfAnotherSeaSpeaksOnlyOfGoodsThatTheirOwnLacks) {
  const int wine = TowarListLoad::singletone->GetTypeByID("Wine");
  for (bool isSoldThere : {true, false}) {
    // The market of t_teagate, on sea 1, sells Wine in both rounds. Only the stock of t_highkeel
    // on sea 0 changes, and with it whether the other sea is needed.
    Read("t_teagate\n  harbour\n    market Wine\nt_highkeel\n  harbour\n    market " +
         std::string(isSoldThere ? "Wine" : "Rum") +
         "\nErrand title=Rum at-once\n  note PAGE\n  has Wine 3\n  note PAGE\n  visit t_saltwharf\n");
    Script("Errand").MoveTo(1);
    EXPECT_TRUE(AskedByTask(wine, 0).task);
    EXPECT_EQ(AskedByTask(wine, 1).task != nullptr, !isSoldThere);
    Profile().map.currentMapNumber = 1;
    // Asked from sea 1, the journal still points to sea 0 if the wine is sold there. The current
    // sea does not win by being at hand.
    EXPECT_EQ(GoalsOf(Script("Errand"))[0].sea, isSoldThere ? 0 : 1) << "and so does the journal";
    // The next round reads its scripts and asks again from sea 0.
    Profile().map.currentMapNumber = 0;
  }
}

TEST_F(JournalPlaces, WhoeverAsksAtSeaFindsTheChartOverThePlace) {
  Read("Errand title=Rum at-once\n  has Rum 99\n  reach lamp_reef\n");
  Ref<Object> light = Journal::FindHighLightComponent(Script("Errand"));
  NEW_UI_aditional::singletne->hideSwitchToMap = false;
  Frames(1);
  Journal::singletone->ActivateHighlightComponentOnMap(light);
  Frames(240);
  EXPECT_TRUE(Now::Map());
  EXPECT_TRUE(light->IsActiveInHierarchy()) << "though he has no rum yet";
  Vec3 place = light->Position(), seen = V_camera::CurCamera->PanPoint();
  // Height is left out: the point at which the camera looks is compared with the light on the
  // plane of the chart.
  EXPECT_LT((Vec2{place.x, place.z} - Vec2{seen.x, seen.z}).Length(), 0.3f);
  Frames(60 * 12);
  // The sign was shown for the sake of the light only, as the script still waits for its rum. So
  // when the light has had its time, the sign goes as well.
  EXPECT_FALSE(light->Parent()->IsActive());
}

TEST_F(JournalPlaces, AStoryThatLacksItsGoldAgainLeavesNoSealOnTheNextSea) {
  Read("Errand title=Rum at-once\n  has gold 100\n  reach lamp_reef\n  tell PAGE\n");
  // Asking also runs the scripts, so the sign is read as the current amount of gold leaves it.
  auto isSeen = [] {
    Events::Singletone->NEW_DisablingEnablingEventsPoint();
    return Script("Errand").SCR[1].visualComponent->IsActive();
  };
  Profile().piastresAmount = 100;
  EXPECT_TRUE(isSeen());
  Profile().piastresAmount = 0;
  // The gold is gone but no script has run since, so the sign is still lit when the map changes.
  // The run after the load has to put it out.
  MapLoader::singletone->LOAD_MAP(3);
  EXPECT_FALSE(isSeen());
}

}  // namespace
