#include "game/store/ads/handbills.h"

#include <algorithm>
#include <utility>

#include "engine/scene/object.h"
#include "game/core/save_game.h"
#include "game/save/saves_manager.h"
#include "game/store/ads/handbill_window.h"
#include "game/store/ads/max_sdk_holder.h"

namespace {

HandbillCount& Record() { return Handbills::count; }
float PlayTime() { return SavesManager::Profile()->analitics.mainGameplayTime; }

}  // namespace

void Handbills::BringOne() {
  if (!MaxSdkHolder::singleton) Object::Create("Advertiser")->Add<MaxSdkHolder>();
  Record().lastHandbill = PlayTime() - Interval;
}

double Handbills::SecondsToNext() const {
  return std::clamp(Record().lastHandbill + Interval - PlayTime(), 0.f, Interval);
}

bool Handbills::IsReady(Kind kind) const { return kind == Kind::Rewarded && SecondsToNext() == 0; }

void Handbills::Load(Kind kind, LoadAnswer answer) {
  if (kind == Kind::Rewarded) awaited = std::move(answer);
}

void Handbills::Show(Kind, const std::string&, Listener told) { listener = std::move(told); }

void Handbills::Poll() {
  if (awaited && IsReady(Kind::Rewarded)) std::exchange(awaited, nullptr)(true);
  if (!listener) return;
  HandbillWindow& window = *HandbillWindow::singleton;
  if (!std::exchange(isOpen, true)) {
    window.Show(Record().handbillsRead);
    listener(News::Displayed);
  } else if (window.IsOver()) {
    End(window.IsRead());
  }
}

void Handbills::End(bool isRead) {
  Listener told = std::exchange(listener, nullptr);
  isOpen = false;
  if (!isRead) return told(News::Failed);
  Record().lastHandbill = PlayTime();
  ++Record().handbillsRead;
  told(News::Rewarded);
  told(News::Closed);
  SaveGame();
}
