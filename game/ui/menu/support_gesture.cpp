// For a player who needs help, wherever he is stuck: eight long swipes copy the log, and a green quill shows
// that.

#include <algorithm>

#include "engine/app/application.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/control/v_input.h"
#include "game/ui/menu/credits_window.h"

namespace {

using enum swipeType;
// Nobody looks around like that.
constexpr swipeType Sequence[] = {L, R, L, R, U, B, U, B};

class SupportGesture : public Component {
 public:
  static void Fields(FieldList& f) { f.Content("sign", &SupportGesture::sign); }

  void OnFrame() override {
    if (V_input::Up[0] && std::ranges::equal(V_input::singletone->SwipeHistory(), Sequence)) {
      Application::SetClipboard(CreditsWindow::SupportLog());
      left = 3;
    }
    left -= Time::RealFrame();
    sign->SetActive(left > 0);
  }

 private:
  Ref<Object> sign;
  float left = 0;  // real seconds for which it is seen
};

const ComponentClass<SupportGesture> registered("SupportGesture");

}  // namespace
