#include "engine/interface/canvas.h"
#include "engine/scene/object.h"

namespace {

// On a window that may open over others of the same parent, each with a CanvasGroup. Those behind it are
// locked until it closes, so that the cursor of keys and pad comes along.
class V_disable_Back_windows : public UiPart {
 public:
  void OnEnabled() override {
    for (const Ref<CanvasGroup>& window : Behind()) window->interactable = false;
    Get<CanvasGroup>()->interactable = true;
  }

  void OnDisabled() override {
    // Another one may have opened over it.
    if (!Get<CanvasGroup>()->interactable) return;
    for (const Ref<CanvasGroup>& window : Behind()) {
      window->interactable = true;
      if (window->Owner().IsActive()) return;
    }
  }

 private:
  // The nearest first.
  std::vector<Ref<CanvasGroup>> Behind() const {
    std::vector<Ref<CanvasGroup>> windows;
    for (int place = Owner().SiblingIndex() - 1; place >= 0; --place)
      if (Ref<CanvasGroup> window = Owner().Parent()->Child(place)->Get<CanvasGroup>())
        windows.push_back(window);
    return windows;
  }
};

const ComponentClass<V_disable_Back_windows, UiPart> registered("V_disable_Back_windows");

}  // namespace
