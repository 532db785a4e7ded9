#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "game/core/utc_time.h"
#include "game/core/v_core.h"
#include "game/events/gold_rush_event.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ui/unasked.h"

// The clock of the gold rush. It also brings the captain the chests that he has won, as soon as he has his
// hands free.
class GoldRushRuntime : public Component {
 public:
  void OnCreated() override { SavesManager::Subscribe(Hears<&GoldRushRuntime::OnProfileLoaded>(this)); }
  void OnDestroyed() override { SavesManager::Unsubscribe(Hears<&GoldRushRuntime::OnProfileLoaded>(this)); }

  void OnFrame() override {
    constexpr float period = 0.5f;
    // Somebody may have set the device's clock.
    if (!V_Core::Main_Gameplay || UTCTime::IsAsking() || (untilTick -= Time::RealFrame()) > 0) return;
    untilTick = period;
    GoldRushEvent::Tick();
    if (!GoldRushEvent::PendingStages().empty() && Unasked::IsCalm()) ShowRewards();
  }

 private:
  void OnProfileLoaded(InGameEventValue) {
    GoldRushEvent::BeginAnew();
    shown.clear();
  }

  // Until the page is read they stay in the profile, and what is won meanwhile has the next one.
  void ShowRewards() {
    InformationPage page{.title = "gr_title", .text = "gr_reward_text"};
    shown = GoldRushEvent::PendingStages();
    for (const PageReward& reward : Rows().drawn) {
      page.tovarTypes.push_back(reward.tovarIndex);
      page.tovarCount.push_back(reward.count);
    }
    page.callback = {this, [this] { GoldRushEvent::GrantRewards(std::exchange(shown, {})); }};
    page.forReading = {Advertising::RewardType::GoldRushDouble,
                       V_Localization::GetTextLang("more_reward_double"),
                       {this, [this, chests = shown] { Double(chests); }}};
    M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(page);
  }

  // He has read a handbill. If he has closed the page meanwhile, they come with the next one.
  void Double(const List<int>& chests) {
    GoldRushEvent::DoubleRewards(chests);
    if (shown.empty()) return;
    shown.insert(shown.end(), chests.begin(), chests.end());
    M_Event_ResultWin::singletone->ShowBonusRewards(Rows());
  }

  // The same chest twice is one row.
  PageRewards Rows() const {
    PageRewards rows;
    List<int> listed;
    for (int chest : shown) {
      if (listed.Contains(chest)) continue;
      listed.push_back(chest);
      const NamedReward& reward = GoldRushEvent::RewardOf(chest);
      int times = static_cast<int>(std::ranges::count(shown, chest));
      rows.drawn.push_back({reward.TovarIndex(), times * reward.count});
    }
    return rows;
  }

  List<int> shown;  // the chests of the page that is open
  float untilTick = 0;
};

static const ComponentClass<GoldRushRuntime> registered("GoldRushRuntime");
