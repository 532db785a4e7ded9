// The ways to the shop.

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/analytics.h"
#include "game/shop/free/free_ads_logic.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/purchaser.h"
#include "game/ui/hud/new_ui_aditional.h"

// Beside sea and chart. It leads to what is special today; while something can be had for nothing, it glints,
// and leads there.
class ShopHudButton : public Component {
 public:
  static void Fields(FieldList& f) {
    f.Content("rubyGlint", &ShopHudButton::rubyGlint);
    f.Operation("OnClick", &ShopHudButton::OnClick);
  }

  void OnEnabled() override { untilLook = 0; }
  void OnFrame() override {
    if ((untilLook -= Time::RealFrame()) <= 0) Look();
    if (rubyGlint->Owner().IsActive()) Glint();
    ExpectShop();
  }

 private:
  void Look() {
    constexpr float often = 1;
    untilLook = often;
    rubyGlint->Owner().SetActive(FreeAdsLogic::IsAnyReady());
  }

  // It flashes and turns, and then rests: nobody shall feel pushed.
  void Glint() const {
    constexpr float period = 6, seconds = 0.8f, idle = 0.2f, quarter = 90;
    float t = static_cast<float>(std::fmod(Time::Real(), period)) / seconds;
    float light = t < 1 ? std::sin(t * Pi) : 0;
    rubyGlint->color.a = std::max(light, idle);
    Object& star = rubyGlint->Owner();
    star.SetLocalScale(Vec3{1, 1, 1} * (0.45f + 0.75f * light));
    star.SetLocalEuler({0, 0, -quarter * std::min(t, 1.0f)});
  }

  // Pictures that nobody sees are let go after a minute.
  void ExpectShop() {
    constexpr float often = 30;
    if ((untilNext -= Time::RealFrame()) > 0) return;
    untilNext = often;
    ShopDialogNew::Expect();
  }

  void OnClick() {
    Analytics::EventShopOpen("ShopIcon");
    ShopDialogNew::Activate(FreeAdsLogic::IsAnyReady() ? ECategory::FreeGold : ECategory::SpecialOffers);
  }

  Ref<Image> rubyGlint;
  float untilLook = 0, untilNext = 0;  // real seconds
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

// On the purse: the sign of a sale, which flashes when it first comes, in real time.
class PiastrButton : public Component {
 public:
  static void Fields(FieldList& f) { f.Content("salesImageObject", &PiastrButton::salesImageObject); }

  void OnFrame() override {
    constexpr float flash = 0.4f;
    if ((untilLook -= Time::RealFrame()) <= 0) Look();
    flashesFor = std::max(flashesFor - Time::RealFrame(), 0.0f);
    salesImageObject->SetActive(isSale && std::fmod(flashesFor, flash) <= flash / 2);
  }

 private:
  void Look() {
    constexpr float often = 1, enough = 4;
    untilLook = often;
    isSale = Purchaser::OnSale() != nullptr;
    if (isSale && !std::exchange(saleBlinked, true)) flashesFor = enough;
  }

  Ref<Object> salesImageObject;
  bool isSale = false, saleBlinked = false;
  float untilLook = 0, flashesFor = 0;  // real seconds
};

static const ComponentClass<PiastrButton> registeredSale("PiastrButton");
static const ComponentClass<ShopHudButton> registeredShop("ShopHudButton");
static const ComponentClass<OpenShopBundlesButton> registeredBundles("OpenShopBundlesButton");
