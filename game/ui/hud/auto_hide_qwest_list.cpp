#include <algorithm>

#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/scene/fields.h"

// A list of tasks that shows itself for a moment and fades away. Switched on again, it begins anew.
class AutoHideQwestList : public Component {
 public:
  static void Fields(FieldList& f) { f.Game("AlphaSetter", &AutoHideQwestList::AlphaSetter); }

  void OnEnabled() override { Fade(4.5f); }
  void OnFrame() override {
    Fade(std::max(AlphaSetter - 2 * Time::Frame(), 0.0f));
    if (AlphaSetter == 0) Owner().SetActive(false);
  }

 private:
  void Fade(float next) {
    AlphaSetter = next;
    Get<CanvasGroup>()->alpha = std::min(next, 1.0f);
  }

  float AlphaSetter = 0;  // above 1 it is fully seen
};

static const ComponentClass<AutoHideQwestList> registered("AutoHideQwestList");
