/*
 * Carries the gold earned on the wall to the captain by a chain of callbacks. When the wall
 * closes, its balance is asked for; OnFrame() polls for the answer and shows a page once the chart
 * is calm. The callback of that page spends the balance on the wall, and only when this succeeds
 * is the gold paid and the game saved.
 */
#include "game/shop/free/tapjoy_holder.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/events/m_event_result_win.h"
#include "game/events/named_reward.h"
#include "game/save/saves_manager.h"
#include "game/shop/free/free_work_wall.h"
#include "game/store/purchaser.h"
#include "game/ui/unasked.h"

static const ComponentClass<TapjoyHolder> registered("TapjoyHolder");

void TapjoyHolder::Fields(FieldList& f) { f.Shared("isTapJoyActive", &isTapJoyActive); }

void TapjoyHolder::OnCreated() {
  singleton = this;
  SavesManager::Subscribe(Hears<&TapjoyHolder::OnProfileLoaded>(this));
  GoTo(std::make_unique<FreeWorkWall>());
}

void TapjoyHolder::OnDestroyed() { SavesManager::Unsubscribe(Hears<&TapjoyHolder::OnProfileLoaded>(this)); }

// A page of the game before is gone.
void TapjoyHolder::OnProfileLoaded(InGameEventValue) {
  current_balance = 0;
  isPaying = false;
}

void TapjoyHolder::GoTo(std::unique_ptr<Offerwall> next) {
  // The old wall is destroyed here, and what still waits in it is never answered. The flags that
  // those answers would have lowered are therefore reset as well.
  wall = std::move(next);
  current_balance = 0;
  isPaying = isTapJoyActive = false;
}

void TapjoyHolder::ShowContent() {
  // A second tap does nothing while the wall is open; the callback for its closing lowers the
  // flag.
  if (std::exchange(isTapJoyActive, true)) return;
  Analytics::EventTapjoyOfferwallClick();
  wall->Show([this] {
    isTapJoyActive = false;
    GetCurrencyBalance();
    Purchaser::OffersChanged.Raise();
  });
}

void TapjoyHolder::GetCurrencyBalance() {
  wall->AskForBalance([this](int balance) {
    Log::OutDebug(Log::Lvl::Tapjoy, "balance: " + ToText(balance));
    // Until the wall has spent the sum it still counts it as earned. Taken over now, it would
    // bring up a second page for the same gold.
    if (!isPaying) current_balance = balance;
  });
}

void TapjoyHolder::OnFrame() {
  // Polled first, so that a balance which comes in this frame can have its page at once.
  wall->Poll();
  if (current_balance > 0 && Now::Map() && Unasked::IsCalm()) ShowReward();
}

void TapjoyHolder::ShowReward() {
  // Taken out here, or OnFrame() would bring up the page again in the next frame.
  int balance = std::exchange(current_balance, 0);
  isPaying = true;
  M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(
      {.title = "free_work_title",
       .text = "free_work_paid",
       .tovarTypes = {Tovar::PiastresIndex},
       .tovarCount = {balance},
       .callback = {this, [this, balance] { SpendCurrency(balance); }}});
}

void TapjoyHolder::SpendCurrency(int value) {
  wall->Spend(value, [this, value](bool isSpent) {
    isPaying = false;
    // Nothing is paid when the wall refuses, as it does if the balance has changed since the page.
    // It comes up again when the balance is next asked for.
    if (!isSpent) return;
    NamedReward{Tovar::PiastresId, value}.Pay("Tapjoy");
    SaveGame();
  });
}
