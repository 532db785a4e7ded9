#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/shoulder_view.h"
#include "game/ui/hud/one_hint.h"

// Tells a captain who walks and walks, and never turns, how he does that. It does so once in his life, and
// again while he walks backwards: then he does not see where he treads. In a fight the view turns by itself,
// and the hint would hide it.
class TurningHint : public Component {
 public:
  Ref<Object> TurnHint;
  Ref<Label> HowToTurn;

  static void Fields(FieldList& f) {
    f.Content("TurnHint", &TurningHint::TurnHint);
    f.Content("HowToTurn", &TurningHint::HowToTurn);
  }

  void OnEnabled() override { walked = backwards = told = 0; }
  void OnDisabled() override { TurnHint->SetActive(false); }

  void OnLate() override {
    constexpr float longEnough = 3, readFor = 12;  // seconds
    const HeroOrders orders = HeroOrders::Now();
    const bool turns = ShoulderView::singleton->IsInHand();
    walked += orders.Moves() ? Time::Frame() : 0;
    backwards = orders.ahead < 0 && !turns ? backwards + Time::Frame() : 0;
    const Ref<CaptainOnFoot>& captain = CaptainOnFoot::Singletone;
    bool isAtPeace = captain && !captain->Weapon && !Whereabouts::OnDeck();
    bool isDue = (isKnown ? backwards : walked) > longEnough && isAtPeace && !Whereabouts::InLesson();
    bool isTold = isDue && OneHint::MayShow(TurnHint);
    if (isTold && !TurnHint->IsActive())
      V_Localization::ChangeLocaHolder(*HowToTurn, KeyOf(Input::LastDevice()));
    if (isTold) told += Time::Frame();
    if (!isKnown && (told > readFor || turns)) {
      Remember();
      isTold = false;
    }
    TurnHint->SetActive(isTold);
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
  float walked = 0, backwards = 0, told = 0;  // seconds
};

static const ComponentClass<TurningHint> registered("TurningHint");
