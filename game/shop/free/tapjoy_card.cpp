#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/extensions.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/loc/v_localization.h"
#include "game/shop/free/tapjoy_holder.h"
#include "game/ui/bundle_window.h"

// The shop's card for the wall of offers. It stays when nothing is left to be earned there, for whoever likes
// to read it again.
class TapjoyBundleWindow : public BundleWindow {
 public:
  static void Fields(FieldList& f) {
    BundleWindow::Fields(f);
    f.Content("Reward", &TapjoyBundleWindow::Reward);
    f.Content("Gold", &TapjoyBundleWindow::Gold);
  }

  void WindowUpdate() override {
    Owner().SetActive(NimbusRemoteSettings::useTapjoyOfferwall);
    int gold = TapjoyHolder::singleton->Offers();
    Reward->SetActive(gold > 0);
    Gold->SetText("+" + Int32Extensions::ToStringWithThousands(gold));
    bundleText->SetText(V_Localization::GetTextLang(gold > 0 ? "free_work_desc" : "free_work_read"));
    price->SetText(V_Localization::GetTextLang("btn_show_content"));
  }
  void OnButtonBuyClick() override { TapjoyHolder::singleton->ShowContent(); }

 private:
  Ref<Object> Reward;  // on the button, with what can still be earned there
  Ref<Label> Gold;
};

static const ComponentClass<TapjoyBundleWindow, BundleWindow> registered("TapjoyBundleWindow");
