// What the captain has of a lesson.

#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/save_game.h"
#include "game/events/m_event_result_win.h"
#include "game/events/named_reward.h"
#include "game/events/new_event.h"
#include "game/events/town_task.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/tutorial/abstract_quest.h"
#include "game/ui/goods_pictures.h"

namespace {

// Gold goes by the piastres' id through a named reward, so it needs no room in the hold and cannot
// be refused here.
void PayGold(int amount) { NamedReward{Tovar::PiastresId, amount}.Pay("QuestEndReward"); }

// False when the hold has no room for them. Below 0 they are taken from him, if he has them.
bool PayGoods(const Tovar& goods, int count) {
  constexpr int hold = SaveDataProfile::Hold;
  SaveDataProfile& profile = *SavesManager::Profile();
  if (count <= 0) {
    // A count of -3 asks for 3 to be taken. He is told of it only if they were, but the answer is
    // true either way, so a captain without them can still finish the lesson.
    if (profile.DecTowarUNIVERSAL(goods._SysIndex, -count, hold)) GoodsPictures::TellOfGoods(goods, count);
    return true;
  }
  // Leaving here, before any report or picture, keeps him from being told of goods he did not get.
  if (!profile.AddTovarUNIVERSAL(goods._SysIndex, count, hold, false, false)) return false;
  if (goods._ID == TowarListLoad::ID_Xp_point) Analytics::EventScrollEarned("QuestEndReward", count);
  GoodsPictures::TellOfGoods(goods, count);
  return true;
}

}  // namespace

bool AbstractQuest::IsRewardReceived() const {
  return currentEvent && TownTasks::IsTutorialQuestIsAvailable(*currentEvent);
}

void AbstractQuest::ShowRewardWindow(V_delegate GiveCustomReward, List<int> rewardTypes,
                                     List<int> rewardCount) {
  auto pay = TownTasks::PayOf(*currentEvent);
  // The pay from the town's tasks takes the place of the caller's lists when the lesson is
  // repeated, or when the caller named nothing to show.
  if (pay && (IsRewardReceived() || rewardTypes.empty())) {
    rewardTypes = {pay->tovarIndex};
    rewardCount = {pay->count};
  }
  // Its own last page speaks of what only the first time brings.
  std::string text = IsRewardReceived() ? "lesson_again" : GetQuestCMD()->param_str[1];
  // Nothing is paid yet: that waits for the window's callback, which holds its own copy of the
  // custom reward because this call has returned by then.
  ShowInformationWindow({.text = text, .tovarTypes = rewardTypes, .tovarCount = rewardCount},
                        [this, GiveCustomReward] { GiveRewardAndEndQuest(GiveCustomReward); });
}

void AbstractQuest::GiveRewardAndEndQuest(const V_delegate& GiveCustomReward) {
  PutCaptainBack();
  // This is his own again, and reported.
  locks.isDisabledAnalytics = false;
  if (IsRewardReceived()) {
    PayGold(TownTasks::PayOf(*currentEvent)->count);
  } else {
    // A custom reward returns nothing and so counts as paid. Only GiveQuestReward can answer
    // false, and then the lesson is not counted as over.
    bool isPaid = true;
    GiveCustomReward ? GiveCustomReward() : void(isPaid = GiveQuestReward());
    if (isPaid) TownTasks::CountAsOver(*currentEvent);
  }
  DisableEvent();
  EndQuest();
  ConfigPanel::Singleton->CountAvailableQwests();
  // Saved last, so that the payment and the finished lesson are both in it.
  SaveGame();
}

bool AbstractQuest::GiveQuestReward() const {
  const CMD& step = *GetQuestCMD();
  int goods = step.param_int[0], count = step.param_int[1];
  if (goods == Tovar::PiastresIndex) return PayGold(count), true;
  // An index below 0 means that the step brings no goods, which counts as paid.
  return goods < 0 || PayGoods(TowarListLoad::singletone->Tovars[goods], count);
}
