/*
 * Checks the captain's own town: what its levels offer, which quests count, how an upgrade is
 * asked for and paid, and that the level outlives a restart and a cloud save. The fixture docks
 * beside the town, then the tests write level, gold and quests straight into the profile and let
 * OurTownScript act on them. Results are read from the profile, the open question and the first
 * step of the harbour "OurTown".
 */
#include "game/town/our_town_script.h"

#include "game/save/cloud_text.h"
#include "game/ui/v_black_screen.h"
#include "game/world/new_global_map.h"
#include "tests/town/town_test.h"

namespace {

class OurTown : public TownTest {
 protected:
  OurTown() { Come(); }

  // The ship is put 3 units beside the town at her own height. The loop has no limit, so a place
  // that does not count as in town would hang the test.
  void Come() {
    NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
    Vec3 place = NewGlobalMap::ToWorld(Step().visualComponent->Position());
    Mine().Owner().SetPosition({place.x + 3, Mine().Owner().Position().y, place.z});
    NewGlobalMap::singletone->OpenWorld(false, false, false);
    while (!OurTownScript::InOurTown()) Frames(1);
  }
  static CMD& Step() { return Harbour("OurTown")->SCR[0]; }
  static int Level() { return Profile().town.TownLevel; }
  static void Ask() {
    OurTownScript::Singleton->UpgradeBtnAct();
    Frames(2);
  }
  // Have(price, 1) sets QuestsDone[0] and clears the other nine, so nothing stays from an earlier
  // call.
  static void Have(int gold, int quests) {
    Profile().piastresAmount = gold;
    for (int i = 0; i < 10; ++i) Profile().town.QuestsDone[i] = i < quests;
  }
  // Two frames go first, because the loop would end at once on a screen that has not begun to
  // darken.
  static void SeeIt() {
    Frames(2);
    while (!V_blackScreen::IsClear()) Frames(1);
    Frames(2);
  }
};

TEST_F(OurTown, EachLevelHasItsLooksItsServicesAndItsGoods) {
  const struct {
    const char *place, *services, *newest;
    int icon;
  } levels[] = {{"OurTown", "146", "", 8},
                {"OurTown_1", "1465", "AmmoB03", 9},
                {"OurTown_2", "1465", "AmmoF01", 10},
                {"OurTown_3", "1465", "CannonballExperimental", 11}};
  for (int level = 0; level < std::ssize(levels); ++level) {
    SCOPED_TRACE(level);
    Profile().town.TownLevel = level;
    OurTownScript::Singleton->ValidateTown();
    const CMD& step = Step();
    std::string services;
    for (const std::string& service : step.param_str) services += service;
    EXPECT_EQ(step.param_strLOC, levels[level].place);
    EXPECT_EQ(services, levels[level].services);
    EXPECT_EQ(step.param_int[2], levels[level].icon);
    // Goods add up: level 2 sells AmmoB03 and AmmoF01 but not CannonballExperimental. Level 0
    // names no newest ware, hence the start at 1.
    for (int other = 1; other < std::ssize(levels); ++other)
      EXPECT_EQ(step.param_tovar.Contains(&Goods(levels[other].newest)), other <= level);
  }
  // The loop above ends at the last level, so the step should now hold the goods of every list.
  int named = 0;
  for (const auto& gained : OurTownScript::Singleton->townGoodsNamesLists) named += gained.goodsList.Count();
  EXPECT_EQ(Step().param_tovar.Count(), named) << "the catalogue lacks some";
}

TEST_F(OurTown, OnlyItsOwnQuestsCount) {
  Have(0, 0);
  for (const char* id :
       {"DLC_Town_Quest_3_cooldown", "DLC_Town_Quest_0", "DLC_Town_Quest_11", "DLC_Town_Quest_", "Frac_4_1"})
    OurTownScript::CheckQuest(id);
  EXPECT_EQ(Profile().town.GetQuestsDone(), 0);
  // Quest numbers start at 1 and flags at 0, so 10 sets the last flag, while 0 and 11 above fall
  // outside.
  OurTownScript::CheckQuest("DLC_Town_Quest_10");
  EXPECT_TRUE(Profile().town.QuestsDone[9]);
}

TEST_F(OurTown, GrowsWhenNothingIsLackingAndStaysSo) {
  const int price = OurTownScript::Singleton->piastrsForUpgrade[0];
  // Each pair lacks one thing, a single coin or the quest, and must leave level and gold as they
  // were.
  for (auto [gold, quests] : {std::pair{price - 1, 1}, {price, 0}}) {
    Have(gold, quests);
    Ask();
    Choose(0);
    EXPECT_EQ(std::pair(Level(), Gold()), std::pair(0, gold));
  }
  Have(price + 5, 1);
  Ask();
  Choose(0);
  SeeIt();
  EXPECT_EQ(std::pair(Level(), Gold()), std::pair(1, 5));
  EXPECT_TRUE(OurTownScript::InOurTown() && Events::InTown_serv_market);
  EXPECT_EQ(Harbour("OurTown")->loadedLocation->Name(), "OurTown_1");
  EXPECT_FALSE(IsAsked()) << "he has hardly seen it";
  Frames(5 * 60);
  EXPECT_TRUE(IsAsked()) << "he is told what he has got for it";
  Choose(0);

  Restart();
  EXPECT_EQ(Step().param_strLOC, "OurTown_1");
  EXPECT_TRUE(Step().param_str.Contains("5"));
}

TEST_F(OurTown, LooksAgainWhenTheQuestionIsAnswered) {
  const int price = OurTownScript::Singleton->piastrsForUpgrade[0];
  Have(price, 1);
  Ask();
  // The coin goes while the question is open, so the price has to be checked again on the answer.
  Profile().piastresAmount = price - 1;
  Choose(0);
  EXPECT_EQ(std::pair(Level(), Gold()), std::pair(0, price - 1));
  EXPECT_TRUE(IsAsked()) << "he is told what is lacking now";
  Choose(0);

  Have(price, 1);
  Ask();
  Events::LeaveTown();
  Choose(0);
  EXPECT_EQ(std::pair(Level(), Gold()), std::pair(0, price));
}

TEST_F(OurTown, HasNoNextPriceAtItsLastLevel) {
  Profile().town.TownLevel = 3;
  // Gold and quests are plentiful, so that only the missing next level can refuse him.
  Have(1'000'000, 10);
  Frames(2);
  EXPECT_FALSE(OurTownScript::Singleton->CanUpgradeTown());
  Ask();
  EXPECT_FALSE(IsAsked());
}

TEST_F(OurTown, ComesWithAGameFromTheCloud) {
  Profile().town.TownLevel = 2;
  std::string grown = SavesManager::Instance->CreateCloudSave().get().text;
  // Back to 0, so that the level can come only from the loaded save.
  Profile().town.TownLevel = 0;
  ASSERT_TRUE(SavesManager::Instance->LoadCloudSave(grown));
  EXPECT_EQ(Step().param_strLOC, "OurTown_2");
}

}  // namespace
