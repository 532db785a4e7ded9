/*
 * Asks the player to rate the game, at a moment that suits him, and thanks him with gold. Offer
 * notes the moment and starts a wait that looks again every second until he is in a town on the
 * map and it is this question's turn; then Show brings up the stars. Leaving without a star closes
 * the dialog and puts the question off, while a star leads through OnRateMeClick to the reward and
 * perhaps to the store page. What has to outlast the session, such as his answer, its date and the
 * play time at which to ask again, lies in the profile's purchases.
 */
#include "game/ui/menu/rate_me_dialog.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"
#include "game/store/ads/advertising.h"
#include "game/ui/introductions.h"
#include "game/ui/menu/store_page.h"
#include "game/ui/unasked.h"
#include "game/ui/v_message.h"
#include "game/world/point_on_map.h"

using Remote = NimbusRemoteSettings;

static const ComponentClass<RateMeDialog, BaseWindow> registered("RateMeDialog");

namespace {

// The player shall have seen something of the game since it started.
constexpr float FirstMinutes = 300;

// Close picks a name by the value of rateState, so the order has to be that of RateState.
constexpr const char* StateNames[] = {"Closed", "StarClicked", "Rated"};

// A reference into the profile: what is written through it is kept with the next save.
SaveDataPurchases& Record() { return SavesManager::Profile()->purchases; }
// Whoever thinks again has had his gold.
bool IsPaidFor() { return Record().rateMeResult <= 0; }
float PlayTime() { return SavesManager::Profile()->analitics.mainGameplayTime; }

// Gives false in every case, so that a caller can log the reason and refuse in one statement.
bool Refuse(std::string_view why, float limit) {
  Log::OutDebug(Log::Lvl::RateMe, std::string(why) + "\t" + ToText(PlayTime()) + ":" + ToText(limit));
  return false;
}

}  // namespace

void RateMeDialog::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("textGoldCnt", &RateMeDialog::textGoldCnt);
  f.Content("buttonRateMe", &RateMeDialog::buttonRateMe);
  f.Content("starToggles", &RateMeDialog::starToggles);
  f.Game("lastResult", &RateMeDialog::lastResult);
  f.Game("placement", &RateMeDialog::placement);
  f.Operation("Show", &RateMeDialog::Show);
  f.Operation("Leave", &RateMeDialog::Leave);
  f.Operation("OnStarToggleValueChanged", &RateMeDialog::OnStarToggleValueChanged);
  f.Operation("OnRateMeClick", &RateMeDialog::OnRateMeClick);
}

// ---- when he is asked

float RateMeDialog::TimeToShow() {
  const SaveDataPurchases& record = Record();
  // A rating below the pass mark may be asked for again after the cooldown. With a mark of 4 and
  // 30 days, a 3 from 31 days ago opens the question again, and a 5 never does.
  bool mayThinkAgain = record.rateMeResult < Remote::rateMe_Pass &&
                       Clock::Now() > record.rateMeDate + TimeSpan::FromDays(Remote::rateMe_ForcedCooldown);
  // -1 means that he is not to be asked at all; anything else is a play time to wait for.
  return record.rateMeResult <= 0 || mayThinkAgain ? record.rateMeTimeToShow : -1;
}

bool RateMeDialog::isReadyToShow() {
  float due = TimeToShow();
  if (due < 0) return Refuse("he has answered", due);
  if (PlayTime() <= Remote::rateMe_FirstTime)
    return Refuse("playTime <= rateMe_FirstTime", Remote::rateMe_FirstTime);
  // Refuse runs only when the time has not come, and its false is then the answer.
  return PlayTime() >= due || Refuse("playTime < TimeToShow", due);
}

void RateMeDialog::AskLater() {
  // Counted in play time, so days away from the game do not bring the question nearer. An answer
  // that stands keeps its old time.
  if (TimeToShow() >= 0) Record().rateMeTimeToShow = PlayTime() + Remote::rateMe_RepeatTime;
  SaveGame();
}

void RateMeDialog::Offer(const std::string& moment) {
  Ref<RateMeDialog> dialog = World::First<RateMeDialog>();
  if (!dialog || !isReadyToShow()) return;
  Unasked::PutOff();
  // A moment that was already there means that a wait is running. Then just the moment is
  // replaced, and no second wait starts beside the first.
  if (std::exchange(dialog->awaited, moment).empty()) dialog->AwaitChart();
}

// At sea he is in the midst of something, and looks at his chart to go on with it.
bool RateMeDialog::IsBetweenVoyages() {
  // The ship's place is looked up only when there is a map; without one this is null and the
  // answer is no.
  Ref<PointOnMap> place = Now::Map() ? PointOnMap::OfShip() : nullptr;
  return place && place->IsTown();
}

// A won fight or a reward often brings a story, or loot to take aboard. He is not asked right after it; and
// once he has lost the next fight, not before something goes well again.
void RateMeDialog::AwaitChart() {
  constexpr float soon = 1;
  Later::After(soon, {this, [this] {
                        // The number of whole days, which stays the same until the next one
                        // begins.
                        std::string today = ToText(Clock::Now().Ticks() / TimeSpan::TicksPerDay);
                        // Ends the wait. The empty moment lets the next Offer start a new one.
                        if (!isReadyToShow() || Now::Defeated()) return awaited.clear();
                        // The order matters: the turn is asked for only in a town, so it is not
                        // taken while he is still at sea.
                        if (!IsBetweenVoyages() || !Unasked::TakeTurn("rating", today, Topic::Rating))
                          return AwaitChart();
                        // Emptied before the dialog opens, so that a later Offer finds no wait
                        // running.
                        Show(std::exchange(awaited, {}));
                      }});
}

// ---- the dialog

void RateMeDialog::Show(const std::string& moment) {
  if (IsOpened()) return;
  // Too early in the session the question is put off by the repeat time and not merely held back.
  if (V_Core::SessionTime() < FirstMinutes) return AskLater();
  placement = moment;
  ++Record().rateMeShowCount;
  rateState = RateState::Closed;
  lastResult = 0;
  ShowStars();
  textGoldCnt->SetText("+" + Int32Extensions::ToStringWithThousands(Remote::rateMe_Reward));
  // Hides the gold along with what surrounds it when an earlier rating has already been paid for.
  textGoldCnt->Owner().Parent()->SetActive(IsPaidFor());
  Advertising::singleton->ResetInterstitialTimer();
  ComeUp();
}

void RateMeDialog::ShowStars() {
  // A result of 3 lights stars 0, 1 and 2. They are set silently because this also runs as the
  // answer to a toggle's own change.
  for (int star = 0; star < starToggles.Count(); ++star) starToggles[star]->SetOnSilently(star < lastResult);
  buttonRateMe->Owner().SetActive(lastResult > 0);
}

void RateMeDialog::OnStarToggleValueChanged(int stars) {
  lastResult = stars;
  rateState = RateState::StarClicked;
  ShowStars();
}

// Going away with stars chosen counts as rating; without any it is just a refusal.
void RateMeDialog::Leave() { lastResult > 0 ? OnRateMeClick() : Close(); }

void RateMeDialog::Close() {
  BaseWindow::Close();
  SaveDataPurchases& record = Record();
  // Counts a dialog in which a star was touched once, however often he changed his mind.
  if (rateState != RateState::Closed) ++record.rateMeStarClickCount;
  // On the way through OnRateMeClick the new result is not recorded yet, so the next time to ask
  // is still set by the old one. It comes into play again if that rating may be repeated later.
  AskLater();
  Analytics::EventRateMe(placement, StateNames[static_cast<int>(rateState)], lastResult,
                         record.rateMeShowCount, record.rateMeStarClickCount, record.rateMeBtnClickCount);
}

void RateMeDialog::OnRateMeClick() {
  // Set before Close, which reports this state and the button count below to the analytics.
  rateState = RateState::Rated;
  ++Record().rateMeBtnClickCount;
  Close();
  GiveReward();
  // First he reads it: the store hides the game.
  V_delegate next;
  // Below the pass mark this stays empty, and he is thanked without being led to the store.
  if (lastResult >= Remote::rateMe_Pass) next = {this, [] { OpenStorePage(); }};
  V_Message::ShowMessage("rateme_tnx", "ok", std::move(next));
}

void RateMeDialog::GiveReward() const {
  // Has to come before the result is recorded: IsPaidFor asks whether there is no rating yet, and
  // would say no from the next line on.
  if (IsPaidFor()) SavesManager::Profile()->ChangePiastres(Remote::rateMe_Reward, true, false);
  Record().rateMeResult = lastResult;
  // The cooldown in TimeToShow runs from this date.
  Record().rateMeDate = Clock::Now();
  SaveGame();
}
