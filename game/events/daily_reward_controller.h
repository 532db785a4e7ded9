#pragma once

#include "engine/base/date.h"
#include "game/core/singleton.h"
#include "game/events/full_reward_list.h"

class RewardWindow;

// A gift for each day on which the captain comes back. They come in the order of a list, and whoever stays
// away goes on where he was. Days are counted by the network's time, for a device's clock can be set.
class DailyRewardController : public SingletonBehaviour<DailyRewardController> {
 public:
  FullRewardList rewardList;
  Ref<RewardWindow> rewardWindow;
  Ref<Object> alertSign;  // on the button that opens it

  // None of a scene without gifts.
  static bool IsAnyRewardsLeft();
  static bool IsNextRewardHasShip(int received) { return Instance->rewardList.IsNextRewardHasShip(received); }
  static bool IsWindowActive();

  // The captain has come to the chart: if there is a gift, the window opens by itself, once a day.
  static void TryToShowDailyRewardWindow();
  void OpenWindow() { Ask(Wish::Look); }
  void CloseDailyReward();

  // The next gift may be taken now.
  bool IsRewardAvailable() const { return isRewardAvailable; }
  void ClaimReward();

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  // What has to know the time.
  enum class Wish { None, OpenByItself, Look, Take };

  void Ask(Wish next);
  void OnTimeKnown();
  void Show();

  Wish wish = Wish::None;
  Date SavedUTCTime;
  bool isRewardAvailable = false;
  bool pauseStatusChanged = false;  // it has stopped the game itself
};
