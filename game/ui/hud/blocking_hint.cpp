#include <cmath>
#include <utility>

#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/shoulder_view.h"
#include "game/ui/hud/hold_word.h"
#include "game/ui/hud/one_hint.h"

// Tells a captain who has never held his shield of it when the first foe comes to him ashore; on deck the
// mate does. Whoever has only tapped it, and is struck nevertheless, hears that it has to be held.
class BlockingHint : public Component {
 public:
  Ref<Object> BlockHint;
  Ref<Label> HowToBlock;

  static void Fields(FieldList& f) {
    f.Content("BlockHint", &BlockingHint::BlockHint);
    f.Content("HowToBlock", &BlockingHint::HowToBlock);
  }

  void OnCreated() override {
    Hero::Hit.Add(this, [this](float, bool isShot, bool) {
      if (!isShot) HearOfBlow();
    });
  }

  void OnEnabled() override {
    toldFor = 0;
    sinceRaised = INFINITY;
  }

  void OnLate() override {
    bool wasHeld = std::exchange(isHeld, HeroOrders::Now().blocks);
    sinceRaised = isHeld && !wasHeld ? 0 : sinceRaised + Time::Frame();
    // He does so, or there is nobody left whose blow he could block.
    constexpr float forLong = 0.7f;
    Ref<CaptainOnFoot> captain = CaptainOnFoot::Singletone;
    if ((isHeld && sinceRaised > forLong) || !captain || !captain->Weapon) toldFor = 0;
    const bool isNew = Preferences::GetInt(HoldWord::OfBlock) == 0 && !Whereabouts::OnDeck();
    if (isNew && captain && captain->Weapon && ShoulderView::singleton->Opponent())
      Tell("block_shines", ToldOfGlow, 1);
    bool isTold = toldFor > 0 && OneHint::MayShow(BlockHint);
    if (isTold) toldFor -= Time::Frame();
    BlockHint->SetActive(isTold);
  }

 private:
  // So often in his life.
  static constexpr const char *ToldOfGlow = "ToldToBlock", *ToldToHold = "ToldToHoldBlock";

  void HearOfBlow() {
    constexpr float justNow = 1.5f;  // seconds
    constexpr int enough = 2;
    if (isHeld) sinceRaised = INFINITY;
    if (sinceRaised <= justNow) Tell("block_hold", ToldToHold, enough);
  }

  void Tell(const char* text, const char* told, int enough) {
    constexpr float readFor = 9;  // seconds
    const int times = Preferences::GetInt(told);
    if (toldFor > 0 || times >= enough) return;
    V_Localization::ChangeLocaHolder(*HowToBlock, text);
    toldFor = readFor;
    Preferences::SetInt(told, times + 1);
    Preferences::Save();
  }

  bool isHeld = false;
  float sinceRaised = INFINITY, toldFor = 0;  // seconds
};

static const ComponentClass<BlockingHint> registered("BlockingHint");
