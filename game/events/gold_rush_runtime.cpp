#include "engine/base/time.h"
#include "game/core/v_core.h"
#include "game/events/gold_rush_event.h"
#include "game/events/m_event_result_win.h"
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
    if (!V_Core::Main_Gameplay || (untilTick -= Time::RealFrame()) > 0) return;
    untilTick = period;
    GoldRushEvent::Tick();
    if (!GoldRushEvent::PendingStages().empty() && Unasked::IsCalm()) ShowRewards();
  }

 private:
  void OnProfileLoaded(InGameEventValue) { GoldRushEvent::BeginAnew(); }

  // Until the page is read they stay in the profile, and what is won meanwhile has the next one.
  void ShowRewards() {
    InformationPage page{.title = "gr_title", .text = "gr_reward_text"};
    const List<int> chests = GoldRushEvent::PendingStages();
    for (int chest : chests) {
      const NamedReward& reward = GoldRushEvent::RewardOf(chest);
      page.tovarTypes.push_back(reward.TovarIndex());
      page.tovarCount.push_back(reward.count);
    }
    page.callback = {this, [chests] { GoldRushEvent::GrantRewards(chests); }};
    M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(page);
  }

  float untilTick = 0;
};

static const ComponentClass<GoldRushRuntime> registered("GoldRushRuntime");
