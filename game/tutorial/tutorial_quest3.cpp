// The academy's third lesson: goods are bought, stowed ashore and sold.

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

int Count(const char* goods, GoodsPlace place) {
  int where = place == GoodsPlace::Warehouse ? Events::InTown_SAVEINDEX : SaveDataProfile::Hold;
  return ConfigPanel::Profile().GetTowarCountUNIVERSAL(goods, where);
}

}  // namespace

class TutorialQuest3 : public LessonCourse {
 private:
  void SetOut() override;
  List<Task> Tasks() override;
  // As many more of them have to lie there, or fewer below 0.
  Task Deal(std::string_view states, const char* page, const char* words, GoodsWay way, GoodsPlace where,
            int change);

  int atFirst = 0;  // lay there
};
static const ComponentClass<TutorialQuest3, LessonCourse> registered("TutorialQuest3");

void TutorialQuest3::SetOut() {
  std::shared_ptr<SaveDataProfile> captain = Lend();
  captain->piastresAmount = 5000;
  captain->RefreshPiastresView();
  TakeTask(0);
}

LessonCourse::Task TutorialQuest3::Deal(std::string_view states, const char* page, const char* words,
                                        GoodsWay way, GoodsPlace where, int change) {
  return {.states = states,
          .page = page,
          .words = words,
          .in = &TownScreen::Trade,
          .next = [way] { return way.Next(); },
          .begin = [this, way, where] { atFirst = Count(way.goods, where); },
          .until =
              [this, way, where, change] {
                int changed = Count(way.goods, where) - atFirst;
                return change < 0 ? changed <= change : changed >= change;
              }};
}

List<LessonCourse::Task> TutorialQuest3::Tasks() {
  using enum GoodsPlace;
  return {
      {.states = "01_PrepareClickTrum 02_WaitForClickTrum",
       .words = "t_quest_3_open",
       .in = &TownScreen::Trade},
      Deal("03_PrepareGoToMarket 04_WaitForGoToMarket 05_PrepareSelectCanonBuy 06_WaitForSelectCanonBuy "
           "07_PrepareSelectX10Buy 08_WaitForSelectX10Buy 09_PrepareSelectBuy 10_WaitForSelectBuy",
           nullptr, "t_quest_3_buy", {Market, Balls, 10, &UI_Hold::SellOneBTN}, Hold, 10),
      Deal("11_PrepareExitMarket 12_WaitForExitMarket 13_PrepareStorageNote 14_WaitForStorageNote "
           "15_PrepareGoToShip 16_WaitForGoToShip 17_PrepareSelectCanonToStorage "
           "18_WaitForSelectCanonToStorage 19_PrepareSelectX10ToStorage 20_WaitForSelectX10ToStorage "
           "21_PrepareSelectToStorage 22_WaitForSelectToStorage",
           "t_quest_3_storage_note", "t_quest_3_stow", {Hold, Balls, 10, &UI_Hold::SellTenBTN}, Warehouse,
           10),
      Deal("23_PrepareSellNote 24_WaitForSellNote 25_PrepareGoToShip2 27_WaitOneFrame "
           "28_PrepareSelectCanonToSell 29_WaitForSelectCanonToSell 30_PrepareSelectX1ToSell "
           "31_WaitForSelectX1ToSell 32_PrepareSelectToSell 33_WaitForSelectToSell",
           "t_quest_3_sell_note", "t_quest_3_sell", {Hold, Rum, 1, &UI_Hold::SellOneBTN}, Hold, -1),
      LeaveScreen("34_PrepareExitShip 35_WaitForExitShip", TownScreen::Trade),
  };
}
