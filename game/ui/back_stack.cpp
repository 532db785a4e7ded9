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
};

const ComponentClass<BackEntry> registered("BackEntry");

Ref<BackEntry> Newest() {
  Ref<BackEntry> newest;
  for (BackEntry& entry : World::All<BackEntry>())
    if (entry.IsOpen()) newest = entry;
  return newest;
}

V_delegate TakeOut(Ref<BackEntry> entry) {
  if (!entry) return {};
  V_delegate back = std::exchange(entry->back, {});
  World::DestroyNow(Ref<Component>(entry));
  return back;
}

}  // namespace

void BackStack::Push(Object& window, V_delegate back) {
  Take(window);
  window.Add<BackEntry>()->back = std::move(back);
}

V_delegate BackStack::Take(Object& window) { return TakeOut(window.Get<BackEntry>()); }
V_delegate BackStack::TakeNewest() { return TakeOut(Newest()); }
bool BackStack::IsEmpty() { return !Newest(); }
