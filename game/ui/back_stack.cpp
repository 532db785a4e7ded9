/*
 * Keeps the stack as components on the windows themselves, with no list beside them. Push adds an
 * entry, Newest looks for the last open one in the order of World::All, and TakeOut removes it and
 * hands its callback to the caller, who decides whether to run it.
 */
#include "game/ui/back_stack.h"

#include <utility>

#include "engine/scene/world.h"
#include "game/core/v_delegate.h"

namespace {

class BackEntry : public Component {
 public:
  bool IsOpen() const { return IsRunning() && back; }
  // A window that is merely hidden along with all around it comes back as it was.
  void OnDisabled() override {
    if (!Owner().IsActive()) back = {};
  }

  V_delegate back;
  bool isAnswer = false;
};

const ComponentClass<BackEntry> registered("BackEntry");

Ref<BackEntry> Newest(bool evenAnswers = true) {
  Ref<BackEntry> newest;
  for (BackEntry& entry : World::All<BackEntry>())
    if (entry.IsOpen() && (evenAnswers || !entry.isAnswer)) newest = entry;
  return newest;
}

V_delegate TakeOut(Ref<BackEntry> entry) {
  if (!entry) return {};
  // The callback is moved out before its entry is destroyed. That happens at once, so Push can add
  // a new entry to the same window right after.
  V_delegate back = std::exchange(entry->back, {});
  World::DestroyNow(Ref<Component>(entry));
  return back;
}

}  // namespace

void BackStack::Push(Object& window, V_delegate back, bool isAnswer) {
  // A window has one entry at most; pushing it again replaces the old one.
  Take(window);
  Ref<BackEntry> entry = window.Add<BackEntry>();
  entry->back = std::move(back);
  entry->isAnswer = isAnswer;
}

V_delegate BackStack::Take(Object& window) { return TakeOut(window.Get<BackEntry>()); }
V_delegate BackStack::TakeNewest(bool evenAnswers) { return TakeOut(Newest(evenAnswers)); }
bool BackStack::IsEmpty() { return !Newest(); }
