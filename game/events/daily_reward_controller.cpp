/*
 * Gives out the daily gifts by the network's time. Whoever needs the time leaves a wish through
 * Ask, which starts a query; OnFrame waits for its end and lets OnTimeKnown act on the wish. Show
 * then fixes the time and whether a gift is due, and ClaimReward relies on both. The profile keeps
 * how many gifts were received and when the next one is due.
 */
#include "game/events/daily_reward_controller.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/by_press.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/utc_time.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/events/named_reward.h"
#include "game/events/reward_window.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ui/back_stack.h"
#include "game/ui/open_screens.h"
#include "game/ui/unasked.h"
#include "game/ui/v_message.h"

static const ComponentClass<DailyRewardController> registered("DailyRewardController");

namespace {

const TimeSpan OneDay = TimeSpan::FromDays(1);

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// Nothing is due as long as nobody knows the time.
bool IsDue() {
  return UTCTime::timeFromNetwork && DailyRewardController::IsAnyRewardsLeft() &&
         UTCTime::GetTime() > Profile().nextDailyRewardTime;
}

}  // namespace

void DailyRewardController::Fields(FieldList& f) {
  f.Content("days", &DailyRewardController::rewardList, &FullRewardList::oneDayRewards);
  f.Content("rewardWindow", &DailyRewardController::rewardWindow);
  f.Content("alertSign", &DailyRewardController::alertSign);
  f.Operation("OpenWindow", &DailyRewardController::OpenWindow);
}

bool DailyRewardController::IsAnyRewardsLeft() {
  // The count received is also the index of the next gift: of 30 days, 29 received leave the last
  // one, and 30 leave none.
  return Instance && Profile().numberOfDailyRewardsReceived < Instance->rewardList.GetDaysCount();
}

bool DailyRewardController::IsWindowActive() {
  return Instance && Instance->rewardWindow->Owner().IsActive();
}

// ---- the time

void DailyRewardController::TryToShowDailyRewardWindow() {
  if (IsAnyRewardsLeft()) Instance->Ask(Wish::OpenByItself);
}

void DailyRewardController::Ask(Wish next) {
  wish = next;
  UTCTime::Refresh();
}

void DailyRewardController::OnFrame() {
  alertSign->SetActive(IsDue());
  if (wish != Wish::None && !UTCTime::IsAsking()) return OnTimeKnown();
  // The gift has come due while he is looking at the window. The time is asked for anew, and Show
  // then renews the open list.
  if (IsWindowActive() && !isRewardAvailable && IsDue()) Ask(Wish::Take);
}

// Or that nobody can tell it.
void DailyRewardController::OnTimeKnown() {
  // It lives until the method ends, so both the window and the message below are opened while it
  // exists.
  std::optional<ByPress> byPress;
  if (wish == Wish::Look) byPress.emplace();  // a moment ago
  if (wish == Wish::OpenByItself && IsDue() && Now::Map()) {
    // The number of the day, which serves as the key of this turn and changes once in 24 hours. If
    // the turn is refused, the wish stays, and the next frame tries again.
    std::string today = ToText(UTCTime::GetTime().Ticks() / TimeSpan::TicksPerDay);
    // Other windows may go first.
    if (!Unasked::TakeTurn("gift", today, Topic::Gifts)) return;
    wish = Wish::Look;
  }
  // Taken away before anything opens, or the next frame would act on it again. What is still
  // OpenByItself here had no gift due or no map, and is dropped quietly.
  Wish now = std::exchange(wish, Wish::None);
  if (now == Wish::OpenByItself) return;
  if (UTCTime::timeFromNetwork)
    Show();
  else if (now == Wish::Look)
    V_Message::ShowMessage("no_internet_connection", "ok");
}

// ---- the window

void DailyRewardController::Show() {
  SavedUTCTime = UTCTime::GetTime();
  // Whoever has once set his clock forward need not wait for that day.
  Date& next = Profile().nextDailyRewardTime;
  // The wait is cut to one day at most: a date 10 days ahead becomes tomorrow. This has to precede
  // IsDue, which reads the same date.
  next = std::min(next, SavedUTCTime + OneDay);
  isRewardAvailable = IsDue();
  // An open window is already on the back stack and has settled the pause, so its list alone is
  // renewed.
  if (IsWindowActive()) return rewardWindow->UpdateTheListOfRewards();

  Object& window = rewardWindow->Owner();
  window.SetActive(true);
  rewardWindow->FillTheListOfRewards();
  BackStack::Push(window, {this, [this] { CloseDailyReward(); }});
  // In a room time goes on.
  pauseStatusChanged = !Whereabouts::InCompany() && !std::exchange(V_Core::Pause, true);
}

void DailyRewardController::CloseDailyReward() {
  // Without this, an answer about the time that is still on its way would open the window again.
  wish = Wish::None;
  rewardWindow->Owner().SetActive(false);
  // The game goes on if this window stopped it; a pause that was there before stays.
  if (std::exchange(pauseStatusChanged, false)) V_Core::Pause = false;
}

// ---- the gifts

// She is not seen in the hold. Who has her already gets what she would bring him.
static void TellOfShip(const Reward& ship, int worth) {
  std::string text = V_Localization::GetTextLang(worth > 0 ? "gift_second_ship" : "gift_ship");
  V_Message::ShowMessage(FillPlaceholder(text, 0, Int32Extensions::ToStringWithThousands(worth)), "ok")
      .Entitle(ship.itemID);
}

void DailyRewardController::ClaimReward() {
  // The flag falls with the first press, so a second one pays nothing. It was set by IsDue, which
  // also assures that the index below lies within the list.
  if (!std::exchange(isRewardAvailable, false)) return;
  const OneDayRewards& day = rewardList.oneDayRewards[Profile().numberOfDailyRewardsReceived++];
  Profile().nextDailyRewardTime = SavedUTCTime + OneDay;
  OpenScreens::Call_BACK();
  for (const Reward& reward : day.rewardList) {
    int worth = reward.Named().Pay("DailyReward");
    if (reward.IsShip()) TellOfShip(reward, worth);
  }
  // Saved once at the end, so that the count, the next date and the goods go into the same save.
  SaveGame();
}
