/*
 * Builds the strip of daily gifts and keeps its look in step with the number of gifts received in
 * the profile. The window makes one DailyReward for each day, and that makes one RewardItem for
 * each gift it can show; these copies are kept, while circles, lines and button are set anew.
 * FillTheListOfRewards has to run before UpdateTheListOfRewards or OnFrame needs a day, since both
 * look it up in the list that it fills. Claiming is left to DailyRewardController.
 */
#include "game/events/reward_window.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/extensions.h"
#include "game/core/utc_time.h"
#include "game/events/daily_reward_controller.h"
#include "game/events/named_reward.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ui/ui1717.h"

static const ComponentClass<RewardItem, RewardInMessageBox> itemRegistered("RewardItem");
static const ComponentClass<DailyReward, UiPart> dayRegistered("DailyReward");
static const ComponentClass<RewardWindow> registered("RewardWindow");

// Days count from 0, so the number of gifts received is also the index of the next one: after
// three gifts it is day 3, which the strip shows as 4.
static int NextDay() { return SavesManager::Profile()->numberOfDailyRewardsReceived; }

// ---- a gift

void RewardItem::Fields(FieldList& f) {
  // The base's fields have to be listed too, or the icon, the amount and the others would be
  // missing for this class.
  RewardInMessageBox::Fields(f);
  f.Operation("ShowRewardInformation", &RewardItem::ShowRewardInformation);
}

void RewardItem::SetReward(const NamedReward& reward, float size) {
  SetupButton({reward.TovarIndex(), reward.count});
  // Replaces the signed amount that SetupButton has just written, so the order matters. A single
  // gift shows no number.
  countText->SetText(reward.count > 1 ? Int32Extensions::ToStringWithThousands(reward.count) : "");
  Rectangle().SetSize({size, size});
}

// ---- a day

void DailyReward::Fields(FieldList& f) {
  f.Content("epicIconSize", &DailyReward::epicIconSize);
  f.Content("normalIconSize", &DailyReward::normalIconSize);
  f.Content("rewardItemTemplate", &DailyReward::rewardItemTemplate);
  f.Content("rewardContainer", &DailyReward::rewardContainer);
  f.Content("dayNumberText", &DailyReward::dayNumberText);
  f.Content("claimButton", &DailyReward::claimButton);
  f.Content("buttonText", &DailyReward::buttonText);
  f.Content("highlight", &DailyReward::highlight);
  f.Content("leftBackground", &DailyReward::leftBackground);
  f.Content("leftProgressLine", &DailyReward::leftProgressLine);
  f.Content("rightBackground", &DailyReward::rightBackground);
  f.Content("rightProgressLine", &DailyReward::rightProgressLine);
  f.Content("completedCircle", &DailyReward::completedCircle);
  f.Content("currentCircle", &DailyReward::currentCircle);
  f.Content("notCompletedCircle", &DailyReward::notCompletedCircle);
  f.Operation("ClaimReward", &DailyReward::ClaimReward);
}

// Meant to run once for each copy: it adds items and removes none, so a second call would double
// the gifts.
void DailyReward::SetUpDailyReward(int day, const OneDayRewards& rewards) {
  dayNumberText->SetText(ToText(day + 1));
  // Two passes over the same list, so that the usual gifts are made before the epic ones.
  for (bool isEpic : {false, true})
    for (const Reward& reward : rewards.rewardList) {
      // Gifts that are not known are passed over, so a day may show fewer than its list holds.
      if (reward.isEpic != isEpic || !reward.IsKnown()) continue;
      Ref<RewardItem> item = World::Copy(*rewardItemTemplate, rewardContainer)->Get<RewardItem>();
      item->SetReward(reward.Named(), isEpic ? epicIconSize : normalIconSize);
    }
}

void DailyReward::ColorTheElements(int day) {
  constexpr float faint = 0.45f;
  // A day that is neither over nor next is still to come. Once all gifts are taken, NextDay() lies
  // behind the last day and every day is over.
  bool isOver = day < NextDay(), isNext = day == NextDay();
  bool isFirst = day == 0, isLast = day + 1 == DailyRewardController::Instance->rewardList.GetDaysCount();
  bool isAvailable = isNext && DailyRewardController::Instance->IsRewardAvailable();

  // The line is filled up to the circle of the next day. If that is day 3, day 2 is filled on both
  // sides and day 3 only on its left. The ends of the strip have no line outwards.
  leftBackground->SetActive(!isFirst);
  leftProgressLine->SetActive(!isFirst && (isOver || isNext));
  rightBackground->SetActive(!isLast);
  rightProgressLine->SetActive(!isLast && isOver);
  completedCircle->SetActive(isOver);
  currentCircle->SetActive(isNext);
  notCompletedCircle->SetActive(!isOver && !isNext);
  highlight->SetActive(isAvailable);
  rewardContainer->Get<CanvasGroup>()->alpha = isOver ? faint : 1;
  // The next day keeps its button while the captain still waits, as the countdown stands on it; it
  // only can't be pressed until the gift is available.
  claimButton->Owner().SetActive(isNext);
  claimButton->interactable = isAvailable;
  if (isNext) UpdateButtonText();
}

void DailyReward::UpdateButtonText() {
  // Only the text follows the clock here. Whether the button can be pressed is set in
  // ColorTheElements, which therefore has to run again when the gift falls due.
  TimeSpan left = SavesManager::Profile()->nextDailyRewardTime - UTCTime::GetTime();
  buttonText->SetText(left > TimeSpan() ? Ui1717::FormatHms(left) : V_Localization::GetTextLang("gift_take"));
}

void DailyReward::ClaimReward() { DailyRewardController::Instance->ClaimReward(); }

// ---- the strip

void RewardWindow::Fields(FieldList& f) {
  f.Content("dailyRewardTemplate", &RewardWindow::dailyRewardTemplate);
  f.Content("dailyRewardContainer", &RewardWindow::dailyRewardContainer);
  f.Content("scrollRect", &RewardWindow::scrollRect);
}

void RewardWindow::FillTheListOfRewards() {
  const List<OneDayRewards>& days = DailyRewardController::Instance->rewardList.oneDayRewards;
  // Only days that have no copy yet are added, so the window can be filled again and again without
  // doubling them. Days already there keep the gifts they were made with.
  while (dailyRewards.Count() < days.Count()) {
    int day = dailyRewards.Count();
    dailyRewards.push_back(World::Copy(*dailyRewardTemplate, dailyRewardContainer)->Get<DailyReward>());
    dailyRewards[day]->SetUpDailyReward(day, days[day]);
  }
  // All days are gone through, because a claimed gift changes both the day that is over and the
  // one after it.
  for (int day = 0; day < days.Count(); ++day) dailyRewards[day]->ColorTheElements(day);
  // With all 7 of 7 gifts received the next index would be 7; the strip then rests on day 6, the
  // last.
  SnapTo(*dailyRewards[std::min(NextDay(), days.Count() - 1)]);
}

// Enough when a gift falls due, since the number received is unchanged and the other days look as
// before. There has to be a next day.
void RewardWindow::UpdateTheListOfRewards() { dailyRewards[NextDay()]->ColorTheElements(NextDay()); }

void RewardWindow::OnFrame() {
  // When no gifts are left, NextDay() points past the end of the list.
  if (DailyRewardController::IsAnyRewardsLeft()) dailyRewards[NextDay()]->UpdateButtonText();
}

// Into the middle, as far as the strip reaches.
void RewardWindow::SnapTo(const DailyReward& day) const {
  const UiRect& strip = *scrollRect->Content();
  float seen = scrollRect->Rectangle().Width(), hidden = strip.Width() - seen;
  // The whole strip is in view, so there is nothing to scroll, and the division below would have
  // no valid divisor.
  if (hidden <= 0) return;
  // Measured from the strip's left edge, wherever its own origin lies.
  float middle = day.Rectangle().AreaIn(strip.Owner()).Center().x - strip.Local().min.x;
  // With a strip of 1000 and a view of 400, 600 are hidden. A day at 500 gives (500 - 200) / 600 =
  // 0.5; one at 100 would give less than 0 and is held at the left end.
  scrollRect->SetHorizontalPosition(std::clamp((middle - seen / 2) / hidden, 0.0f, 1.0f));
}
