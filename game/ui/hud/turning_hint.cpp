#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/shoulder_view.h"
#include "game/ui/hud/one_hint.h"

// Tells a captain who walks and walks, and never turns, how he does that. It does so once in his life.
class TurningHint : public Component {
 public:
  Ref<Object> TurnHint;
  Ref<Label> HowToTurn;

  static void Fields(FieldList& f) {
    f.Content("TurnHint", &TurningHint::TurnHint);
    f.Content("HowToTurn", &TurningHint::HowToTurn);
  }

  void OnEnabled() override { walked = told = 0; }
  void OnDisabled() override { TurnHint->SetActive(false); }

  void OnLate() override {
    constexpr float longEnough = 3, readFor = 12;  // seconds
    if (isKnown) return;
    if (HeroOrders::Now().Moves()) walked += Time::Frame();
    bool isTold = walked > longEnough && !Whereabouts::InLesson() && OneHint::MayShow(TurnHint);
    if (isTold && told == 0) V_Localization::ChangeLocaHolder(*HowToTurn, KeyOf(Input::LastDevice()));
    if (isTold) told += Time::Frame();
    if (told > readFor || ShoulderView::singleton->IsInHand()) Remember();
    TurnHint->SetActive(isTold && !isKnown);
  }

 private:
  static constexpr const char* Known = "KnowsHowToTurn";

  static const char* KeyOf(InputDevice device) {
    return device == InputDevice::Touch ? "turn_finger"
           : device == InputDevice::Pad ? "turn_pad"
                                        : "turn_keys";
  }

  void Remember() {
    isKnown = true;
    Preferences::SetInt(Known, 1);
    Preferences::Save();
  }

  bool isKnown = Preferences::GetInt(Known) != 0;
  float walked = 0, told = 0;  // seconds
};

static const ComponentClass<TurningHint> registered("TurningHint");
