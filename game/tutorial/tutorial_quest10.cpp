// The academy's last lesson: what is cheap in one harbour is dear in another.

#include <algorithm>

#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/save/v_achieves.h"
#include "game/trade/ui_hold.h"
#include "game/tutorial/goods_way.h"
#include "game/tutorial/lesson_course.h"
#include "game/tutorial/town_screen.h"
#include "game/world/new_global_map.h"

namespace {

constexpr const char* Papers = "t_unique_goods";

int PapersAboard() { return SavesManager::Profile()->GetTowarCountUNIVERSAL(Papers, SaveDataProfile::Hold); }

// What a harbour was like before the lesson.
struct Harbour {
  // Shared, so the script lives until its prices are put back, and ClearAway reaches the very one
  // that was changed.
  std::shared_ptr<NewEvent> script;
  int prices;
};

}  // namespace

// Changes the prices of two harbours for the time of the lesson and puts them back at its end.
// Between them he goes twice through the same three tasks, chart, voyage and deal, first to buy
// and then to sell. Whoever strays is sent back to the chart of his round by TakeTask.
class TutorialQuest10 : public LessonCourse {
 public:
  // They have to differ. With one harbour for both, the second entry in the list would remember 75
  // as its old price, and ClearAway would leave it at that.
  std::string cheap, dear;  // the two harbours, by their ids

  static void Fields(FieldList& f) {
    f.Content("cheap", &TutorialQuest10::cheap);
    f.Content("dear", &TutorialQuest10::dear);
  }

 private:
  List<Task> Tasks() override;
  Locks Locked() const override;
  void SetOut() override;
  void ClearAway() override;

  void SetPrices(const std::string& harbour, int percent);
  // Goes by the price level of the town he is in, not by its id: below 1 is cheap, and exactly 1
  // counts as dear.
  static bool IsIn(bool cheapOne) { return Now::Town() && (Events::InTown_serv_OFFER < 1) == cheapOne; }
  // To where he sees how he gets to the next harbour.
  static Task Chart();
  // Whoever has put into another harbour sails on.
  Task Sail(std::string_view state, const char* page, const char* words, bool toCheap, int chart);
  // Whoever has left the harbour goes back there.
  Task Deal(std::string_view state, const char* words, GoodsWay way, bool buys, int chart);

  List<Harbour> before;
};
static const ComponentClass<TutorialQuest10, LessonCourse> registered("TutorialQuest10");

Locks TutorialQuest10::Locked() const {
  Locks wanted = LessonCourse::Locked();
  // The harbours have to be there when he comes.
  wanted.isDisabledOpenWorldResourcesLoading = false;
  return wanted;
}

void TutorialQuest10::SetOut() {
  // Percent of the usual price, so what he buys at 75 he can sell at 140.
  constexpr int low = 75, high = 140;
  BecomeNewCaptain({});
  SetPrices(cheap, low);
  SetPrices(dear, high);
  TakeTask(0);
}

// ---- the harbours

void TutorialQuest10::SetPrices(const std::string& harbour, int percent) {
  // The harbour has to be in the list of events and its script has to hold a Town command, as both
  // are used without asking.
  std::shared_ptr<NewEvent> script = Events::NewEventsList()[Events::GetEventIndex(harbour)];
  CMD& terms = *std::ranges::find(script->SCR, CommandTypes::Town, &CMD::type);
  // Remembered before it is overwritten, or ClearAway would put back the lesson's own price.
  before.push_back({script, terms.param_int_save->Get()});
  terms.param_int_save = percent;
  Events::Singletone->Refresh_small_icons();
}

void TutorialQuest10::ClearAway() {
  // He has read the last page of the last lesson.
  if (IsRewardReceived()) V_Achieves::UnlockAchieve(Achievement::Tutor, true, false);
  // Empty if the lesson ended before SetOut changed anything, and then no price is touched.
  for (const Harbour& harbour : before) {
    CMD& terms = *std::ranges::find(harbour.script->SCR, CommandTypes::Town, &CMD::type);
    terms.param_int_save = harbour.prices;
  }
  Events::Singletone->Refresh_small_icons();
  NewGlobalMap::singletone->SetTestDiscountOnMove(false, false, {});
}

// ---- its tasks

LessonCourse::Task TutorialQuest10::Chart() {
  return {.begin =
              [] {
                // Opened only if he is not on the chart already, since he may be sent back here
                // from the sea or from a harbour.
                if (!Now::Map()) NewGlobalMap::singletone->ShowMap(true, {}, false);
              },
          .until = [] { return Now::Map() && Now::Settled() && Now::Clear(); }};
}

LessonCourse::Task TutorialQuest10::Sail(std::string_view state, const char* page, const char* words,
                                         bool toCheap, int chart) {
  return {.states = state,
          .page = page,
          .picture = toCheap ? "chart/slips/cheap" : "chart/slips/dear",
          .words = words,
          .buttons = {btnSpeedUP},
          .begin = [toCheap] { NewGlobalMap::singletone->FindDiscountAndMove(toCheap); },
          .meanwhile =
              [this, toCheap, chart] {
                // A town with the wrong price level does not end the task. He starts again from
                // the chart, while the right one is left to the condition below.
                if (Now::Town() && !IsIn(toCheap)) TakeTask(chart);
              },
          .until = [toCheap] { return IsIn(toCheap); }};
}

LessonCourse::Task TutorialQuest10::Deal(std::string_view state, const char* words, GoodsWay way, bool buys,
                                         int chart) {
  return {.states = state,
          .words = words,
          .in = &TownScreen::Trade,
          .next = [way] { return way.Next(); },
          .buttons = {btnSwitchToMap},
          .gold = buys ? 50 : 0,  // for one of them
          .begin =
              [buys] {
                // The papers are offered for sale only when he is to buy; for the second deal he
                // brings them himself.
                const Tovar* papers = FindTovar(TowarListLoad::singletone->Tovars, Papers);
                if (buys) Events::InTown_sale_list.push_back(papers);
              },
          .meanwhile =
              [this, chart] {
                // Out of the harbour he cannot trade, so he goes back to the chart and sails in
                // once more.
                if (!Now::Town()) TakeTask(chart);
              },
          .until = [buys] { return (PapersAboard() > 0) == buys; }};
}

List<LessonCourse::Task> TutorialQuest10::Tasks() {
  using enum GoodsPlace;
  // Places in the list below, counted from 0: the two calls of Chart stand at 0 and 3. A task put
  // in before them moves these numbers too.
  constexpr int toCheap = 0, toDear = 3, some = 10;
  return {
      Chart(),
      Sail("01_t_quest_10_low_offer", "t_quest_10_low_offer", "t_quest_10_sail", true, toCheap),
      Deal("02_ItemBought", "t_quest_10_task_buy", {Market, Papers, some, &UI_Hold::SellOneBTN}, true,
           toCheap),
      Chart(),
      Sail("03_t_quest_10_high_offer", "t_quest_10_high_offer", "t_quest_10_sail", false, toDear),
      Deal("04_ItemSold", "t_quest_10_task_sell", {Hold, Papers, some, &UI_Hold::SellOneBTN}, false, toDear)};
}
