/*
 * Asks for the favours that can be had in a harbour and compares the player's goods, gold, bank
 * and energy before and after. Ask takes a snapshot with Look, grants the favour and writes the
 * differences as text, so a change that was not expected fails the test too. The cases of the big
 * table share one game and run in order, and those without a preparation of their own build on the
 * state the previous one left.
 */
#include "game/town/favour.h"

#include "engine/base/text.h"
#include "tests/town/town_test.h"

namespace {

class Favours : public TownTest {
 protected:
  // Serves both as the number of the favour and as the index of the faction that grants it.
  static constexpr int Order = 7;

  Favours() {
    Events::townState = {.isIn = true, .event = Harbour("t_saltwharf"), .step = 0};
    // Place where this harbour's warehouse keeps its goods, to be passed to Have.
    Events::InTown_SAVEINDEX = Harbour("t_saltwharf")->SaveIndex;
  }

  // Sets the count instead of adding to it: whatever is there is taken out first, and a count of 0
  // leaves nothing.
  static void Have(std::string_view id, int count, int where = SaveDataProfile::Hold) {
    int goods = Goods(id)._SysIndex;
    Profile().DecTowarUNIVERSAL(goods, Profile().GetTowarCountUNIVERSAL(goods, where), where);
    if (count > 0) Profile().AddTovarUNIVERSAL(goods, count, where, false, false);
  }
  // Nobody else is aboard then.
  static void Muster(std::initializer_list<std::pair<const char*, int>> men) {
    for (const char* kind : {"TA_", "TC_", "TP_", "TW_"})
      for (int rank = 1; rank <= 5; ++rank) Have(kind + ToText(rank), 0);
    for (auto [id, count] : men) Have(id, count);
  }
  // The deposit is reset as well unless one is given, so that no case inherits the bank of the one
  // before.
  static void SetGold(int gold, int deposit = 0) {
    Profile().piastresAmount = gold;
    Profile().depositAmount = deposit;
  }
  static void SetAllRegards(int regard) {
    for (int_z& one : SavesManager::Fractions().fractionToPlayer) one = regard;
  }

  static std::map<std::string, int> Look() {
    std::map<std::string, int> seen = {{"gold", Gold()},
                                       {"earned", Profile().statistics.totalGold},
                                       {"bank", Profile().depositAmount},
                                       {"energy", Profile().currentArtefactPower}};
    // Only the hold is looked at, so goods placed in a warehouse do not show up as a change.
    // Artefacts are left out and have a test of their own.
    for (const Tovar& goods : TowarListLoad::singletone->Tovars)
      if (goods._Type != KOR_global::SlotType::Artefact)
        seen[goods._ID] = Profile().GetTowarCountUNIVERSAL(goods._SysIndex, SaveDataProfile::Hold);
    return seen;
  }
  // What has changed by it.
  static std::string Ask(int number) {
    auto before = Look();
    // A favour that cannot be had now comes without a grant, and the result is then an empty
    // string.
    if (Favour favour = Favour::Of(number); favour.grant) favour.grant();
    std::string changes;
    // The map is sorted by byte, which fixes the order of the expected strings: ids in capitals
    // come before "bank" and "gold".
    for (auto [name, now] : Look())
      if (int by = now - before[name]; by != 0) changes += name + (by > 0 ? "+" : "") + ToText(by) + " ";
    return changes;
  }
};

}  // namespace

TEST_F(Favours, DoWhatTheySayAndNothingMore) {
  const struct {
    const char* name;
    int number;
    std::function<void()> before;
    std::string changes;
  } cases[] = {
      {"pirates fill up shot", 0,
       [] {
         // The warehouse counts too: 150 and 20 make 170, and 30 more bring it to 200, after which
         // the next case gets nothing.
         Have("AmmoB01_free", 150);
         Have("AmmoB01_free", 20, Events::InTown_SAVEINDEX);
       },
       "AmmoB01_free+30 "},
      {"and are done then", 0, [] {}, ""},
      {"eleven seasoned men are too few", 1,
       [] {
         Muster({{"TA_5", 11}, {"TP_1", 5}});
       },
       ""},
      {"the best are the first to go", 1,
       [] {
         // Nine men go: all five TA_5, then four of the TC_5. The TP_4 of lower rank stay.
         Muster({{"TA_5", 5}, {"TC_5", 10}, {"TP_4", 3}});
       },
       "TA_5-5 TC_5-4 "},
      {"artefacts are filled", 2, [] { Profile().currentArtefactPower = ConfigPanel::__ArtefMagicMax - 7; },
       "energy+7 "},
      {"full ones are not", 2, [] {}, ""},
      {"beginners become seasoned", 3,
       [] {
         // Ranks 1 and 2 both rise to 3 within their kind, so three TP_1 and one TP_2 become four
         // TP_3. The TA_4 is above that and stays as he is.
         Muster({{"TP_1", 3}, {"TP_2", 1}, {"TC_2", 2}, {"TA_4", 1}});
       },
       "TC_2-2 TC_3+2 TP_1-3 TP_2-1 TP_3+4 "},
      {"once", 3, [] {}, ""},
      {"the bank takes a thousand", 5, [] { SetGold(2000); }, "bank+1000 gold-1000 "},
      {"or what there is", 5, [] { SetGold(300); }, "bank+300 gold-300 "},
      {"or what it has room for", 5, [] { SetGold(2000, 14500); }, "bank+500 gold-500 "},
      {"and no more", 5, [] {}, ""},
      {"it gives a thousand back, which are not earned", 55, [] { SetGold(0, 2500); },
       "bank-1000 gold+1000 "},
      {"but lends nothing", 55, [] { SetGold(0, 0); }, ""},
      {"the Dominion knows of all warehouses", 6,
       [] {
         // 10 in the hold and 5 in another harbour make 15, so 15 are given to reach 30.
         Have("AmmoX01_free", 10);
         Have("AmmoX01_free", 5, Harbour("t_highkeel")->SaveIndex);
       },
       "AmmoX01_free+15 "},
      {"and counts", 6, [] {}, ""},
      {"and gives no more than his ship carries", 6,
       [] {
         const Tovar& shells = Goods("AmmoX01_free");
         // Emptied first, so that the ship's load sets the limit and not the stock: the mass
         // leaves room for exactly four shells.
         Have(shells._ID, 0);
         FittedShip::__Mass = 100 * FittedShip::__TrumExtension - 4 * shells._Mass;
       },
       "AmmoX01_free+4 "},
      {"the wounded are healed", 8,
       [] {
         // Each keeps his rank: two TW_1 become TA_1, three TW_4 become TA_4.
         Muster({{"TW_1", 2}, {"TW_4", 3}, {"TA_5", 2}});
       },
       "TA_1+2 TA_4+3 TW_1-2 TW_4-3 "},
      {"all of them", 8, [] {}, ""},
      {"the Traders have none", 4, [] {}, ""},
  };
  for (const auto& [name, number, before, changes] : cases) {
    SCOPED_TRACE(name);
    // Runs before Ask takes its snapshot, so the preparation is not counted as a change.
    before();
    EXPECT_EQ(Ask(number), changes);
    EXPECT_EQ(Favour::Of(number).terms.empty(), number == 4);
  }
}

TEST_F(Favours, PiratesPatchHerUpToSevenTenths) {
  Points most = MaxHP();
  Hurt({1, most.sails - 1});
  Ask(0);
  // A hull of 100 would be patched to 70. The sails are above seven tenths already and must not be
  // lowered to it.
  EXPECT_EQ(HP(), (Points{RoundEven(0.7f * static_cast<float>(most.hull)), most.sails - 1}));
}

TEST_F(Favours, TheSeabedHasAnArtefactNowAndThen) {
  auto count = [] {
    return Profile().GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Artefact, SaveDataProfile::Hold);
  };
  int before = count();
  for (int i = 0; i < 100; ++i) {
    // Mustered anew each time, so that men lost in one search do not prevent the next.
    Muster({{"TA_5", 12}});
    Ask(Favour::Search);
    Choose(0);
  }
  EXPECT_GT(count(), before);
  // Finds are a matter of chance, so the test only asks for 1 to 29 in a hundred tries.
  EXPECT_LT(count(), before + 30);
}

TEST_F(Favours, TheOrderPutsInAWordForGold) {
  SetAllRegards(0);
  SetGold(499);
  EXPECT_EQ(Ask(Order), "");
  SetGold(500);
  EXPECT_EQ(Ask(Order), "gold-500 ");
  int praised = 0;
  for (int i = 0; i < SavesManager::Fractions().count; ++i) {
    int regard = SavesManager::Fractions().fractionToPlayer[i];
    // All regards began at 0, so these are the changes: the Order itself loses 5, and the one
    // faction it speaks for gains 15 to 74.
    EXPECT_TRUE(i == Order ? regard == -5 : regard == 0 || (regard >= 15 && regard <= 74));
    praised += regard > 0;
  }
  EXPECT_EQ(praised, 1);

  SetAllRegards(950);
  SetGold(500);
  // With every regard at 950 the favour is not granted, and the gold is kept although there is
  // enough.
  EXPECT_EQ(Ask(Order), "");
}
