/*
 * Delivers handbills by play time, with HandbillWindow as the screen. Show only stores what is
 * wanted; Poll opens the window, notices that it is over, and lets End tell the listener. When the
 * last one was paid, and how many were read, stands in the profile.
 */
#include "game/store/ads/handbills.h"

#include <algorithm>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/scene/object.h"
#include "game/core/save_game.h"
#include "game/save/saves_manager.h"
#include "game/store/ads/handbill_window.h"
#include "game/store/ads/max_sdk_holder.h"

static const FreshStart fresh([] { Handbills::uninvited = 0; });

namespace {

SaveDataAdvertisements& Kept() { return SavesManager::Profile()->advertisements; }
float PlayTime() { return SavesManager::Profile()->analitics.mainGameplayTime; }

}  // namespace

void Handbills::BringOne() {
  if (!MaxSdkHolder::singleton) Object::Create("Advertiser")->Add<MaxSdkHolder>();
  // Dated one Interval back: at a play time of 5000 it becomes 3800, and nothing is left to wait.
  Kept().lastHandbill = PlayTime() - Interval;
}

double Handbills::SecondsToNext() const {
  // Paid at 3000 and asked at 3900, it answers 300.
  return std::clamp(Kept().lastHandbill + Interval - PlayTime(), 0.f, Interval);
}

bool Handbills::IsReady(Kind kind) const {
  return kind == Kind::Rewarded ? SecondsToNext() == 0 : uninvited > 0;
}

void Handbills::Load(Kind kind, LoadAnswer answer) {
  if (kind == Kind::Rewarded) awaited = std::move(answer);
}

void Handbills::Show(Kind kind, const std::string&, Listener told) {
  shown = kind;
  listener = std::move(told);
}

void Handbills::Poll() {
  if (awaited && IsReady(Kind::Rewarded)) std::exchange(awaited, nullptr)(true);
  if (!listener) return;
  HandbillWindow& window = *HandbillWindow::singleton;
  if (!std::exchange(isOpen, true)) {
    window.Show(Kept().handbillsRead, shown == Kind::Rewarded);
    listener(News::Displayed);
  } else if (window.IsOver()) {
    isOpen = false;
    // The listener is taken out first, so that a new Show during the news can store its own.
    End(std::exchange(listener, nullptr), window.IsRead());
  }
}

void Handbills::End(const Listener& told, bool isRead) {
  if (shown == Kind::Interstitial) {
    --uninvited;
    return told(News::Closed);
  }
  if (!isRead) return told(News::Failed);
  // Booked before the news, because at Closed MaxSdkHolder loads again, and must not find this one
  // still ready.
  Kept().lastHandbill = PlayTime();
  ++Kept().handbillsRead;
  told(News::Rewarded);
  told(News::Closed);
  // Saved last, so that what the listener gave for the reward is saved too.
  SaveGame();
}
