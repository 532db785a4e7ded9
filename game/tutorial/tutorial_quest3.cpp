// The academy's third lesson: goods are bought, stowed ashore and sold.

#include <algorithm>
#include <utility>

#include "engine/scene/type.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"
#include "game/trade/ui_hold.h"
#include "game/tutorial/goods_way.h"
#include "game/tutorial/lesson_course.h"
#include "game/tutorial/town_screen.h"

namespace {

constexpr const char *Balls = "AmmoB02", *Rum = "Rum";

int Aboard(const char* goods) {
  return ConfigPanel::Profile().GetTowarCountUNIVERSAL(goods, SaveDataProfile::Hold);
}
// Same profile as Aboard, another place in it. The stowing task waits for ten balls by this count,
// so any that already lie ashore count towards the ten.
int Ashore(const char* goods) {
  return ConfigPanel::Profile().GetTowarCountUNIVERSAL(goods, Events::InTown_SAVEINDEX);
}

Ref<Object> ToBuy() { return GoodsWay{GoodsPlace::Market, Balls, 10, &UI_Hold::SellOneBTN}.Next(); }
Ref<Object> ToStow() { return GoodsWay{GoodsPlace::Hold, Balls, 10, &UI_Hold::SellTenBTN}.Next(); }
// Whoever has carried all of it ashore sells it there.
Ref<Object> ToSell() {
  // Asked anew each time, so the way follows the goods: with one rum aboard it leads to the hold,
  // and when the last has been carried ashore it leads to the warehouse.
  GoodsPlace place = Aboard(Rum) > 0 ? GoodsPlace::Hold : GoodsPlace::Warehouse;
  return GoodsWay{place, Rum, 1, &UI_Hold::SellOneBTN}.Next();
}

}  // namespace

class TutorialQuest3 : public LessonCourse {
 private:
  void SetOut() override;
  List<Task> Tasks() override;
  std::string_view StatesOfReturn() const override { return "36_Final"; }

  // First the buying task keeps its count of balls here, then the selling task its count of rum.
  // Selling renews it at each check and compares with the check before: with 3 rum he buys 2, and
  // 5 is stored; he sells one, and 4 is less than 5, so the task ends. Compared with the first
  // count of 3, that sale would have been missed.
  int atFirst = 0;  // he had so many, wherever they lay
};
static const ComponentClass<TutorialQuest3, LessonCourse> registered("TutorialQuest3");

void TutorialQuest3::SetOut() {
  // Lending comes first, because the tasks count and change the goods of the captain who is
  // played.
  Lend();
  TakeTask(0);
}

List<LessonCourse::Task> TutorialQuest3::Tasks() {
  const TownScreen* trade = &TownScreen::Trade;
  return {
      {.states = "01_PrepareClickTrum 02_WaitForClickTrum", .words = "t_quest_3_open", .in = trade},
      {.states = "03_PrepareGoToMarket 04_WaitForGoToMarket 05_PrepareSelectCanonBuy "
                 "06_WaitForSelectCanonBuy 07_PrepareSelectX10Buy 08_WaitForSelectX10Buy "
                 "09_PrepareSelectBuy 10_WaitForSelectBuy",
       .words = "t_quest_3_buy",
       .in = trade,
       .next = ToBuy,
       .gold = 100,
       .begin = [this] { atFirst = CountOf(Balls); },
       // He may have sold some meanwhile.
       .until =
           [this] {
             // The starting count can only sink. From 30 balls the goal is 40; if he sells 5, the
             // start becomes 25 and the goal 35, so ten bought from there are enough. Buying does
             // not raise it, so ten may be bought in several steps.
             atFirst = std::min(atFirst, CountOf(Balls));
             return CountOf(Balls) >= atFirst + 10;
           },
       .rest = ToLook},
      {.states = "11_PrepareExitMarket 12_WaitForExitMarket 13_PrepareStorageNote 14_WaitForStorageNote "
                 "15_PrepareGoToShip 16_WaitForGoToShip 17_PrepareSelectCanonToStorage "
                 "18_WaitForSelectCanonToStorage 19_PrepareSelectX10ToStorage 20_WaitForSelectX10ToStorage "
                 "21_PrepareSelectToStorage 22_WaitForSelectToStorage",
       .page = "t_quest_3_storage_note",
       .words = "t_quest_3_stow",
       .in = trade,
       .next = ToStow,
       .goods = {{Balls, 10}},
       .until = [] { return Ashore(Balls) >= 10; },
       .rest = ToLook},
      {.states = "23_PrepareSellNote 24_WaitForSellNote 25_PrepareGoToShip2 27_WaitOneFrame "
                 "28_PrepareSelectCanonToSell 29_WaitForSelectCanonToSell 30_PrepareSelectX1ToSell "
                 "31_WaitForSelectX1ToSell 32_PrepareSelectToSell 33_WaitForSelectToSell",
       .page = "t_quest_3_sell_note",
       .words = "t_quest_3_sell",
       .in = trade,
       .next = ToSell,
       .goods = {{Rum, 1}},
       .begin = [this] { atFirst = CountOf(Rum); },
       // He may have bought some meanwhile.
       .until = [this] { return CountOf(Rum) < std::exchange(atFirst, CountOf(Rum)); }},
      LeaveScreen("34_PrepareExitShip 35_WaitForExitShip", TownScreen::Trade),
  };
}
