// The ways to the shop.

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/core/analytics.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/pack.h"
#include "game/ui/hud/new_ui_aditional.h"

// Beside sea and chart. It leads to what is special today.
class ShopHudButton : public Component {
 public:
  static void Fields(FieldList& f) { f.Operation("OnClick", &ShopHudButton::OnClick); }

  // Pictures that nobody sees are let go after a minute.
  void OnFrame() override {
    constexpr float often = 30;
    if ((untilNext -= Time::RealFrame()) > 0) return;
    untilNext = often;
    ShopDialogNew::Expect();
  }

 private:
  void OnClick() {
    Analytics::EventShopOpen("ShopIcon");
    ShopDialogNew::Activate(ECategory::SpecialOffers);
  }

  float untilNext = 0;  // real seconds
};

// Beside what the captain pays with, where he may run out of it: packs have both gold and scrolls.
class OpenShopBundlesButton : public Component {
 public:
  bool isCoin = false;

  static void Fields(FieldList& f) {
    f.Content("isCoin", &OpenShopBundlesButton::isCoin);
    f.Operation("OnClick", &OpenShopBundlesButton::OnClick);
  }

 private:
  void OnClick() {
    Analytics::EventShopOpen(NEW_UI_aditional::singletne->GetResourceShopSource(isCoin));
    ShopDialogNew::Activate(ECategory::Bundle);
  }
};

static const ComponentClass<ShopHudButton> registeredShop("ShopHudButton");
static const ComponentClass<OpenShopBundlesButton> registeredBundles("OpenShopBundlesButton");
