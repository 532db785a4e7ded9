#include <cmath>
#include <utility>

#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/ui/hud/one_hint.h"

// Tells a captain who has only tapped his shield, and is struck nevertheless, that it has to be held.
class BlockingHint : public Component {
 public:
  Ref<Object> BlockHint;

  static void Fields(FieldList& f) { f.Content("BlockHint", &BlockingHint::BlockHint); }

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
    bool isTold = toldFor > 0 && OneHint::MayShow(BlockHint);
    if (isTold) toldFor -= Time::Frame();
    BlockHint->SetActive(isTold);
  }

 private:
  static constexpr const char* Told = "ToldToHoldBlock";  // so often in his life

  void HearOfBlow() {
    constexpr float justNow = 1.5f, readFor = 9;  // seconds
    constexpr int enough = 2;
    int times = Preferences::GetInt(Told);
    if (isHeld) sinceRaised = INFINITY;
    if (sinceRaised > justNow || toldFor > 0 || times >= enough) return;
    toldFor = readFor;
    Preferences::SetInt(Told, times + 1);
    Preferences::Save();
  }

  bool isHeld = false;
  float sinceRaised = INFINITY, toldFor = 0;  // seconds
};

static const ComponentClass<BlockingHint> registered("BlockingHint");
