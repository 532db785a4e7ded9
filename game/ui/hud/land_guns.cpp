#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/onfoot/fire_support.h"

// The button by which the captain ashore calls his ship's guns. He is told of it for a while, unless he does
// so.
class LandGuns : public Component {
 public:
  Ref<Object> UI_CanonZalp, GunsHint;
  Ref<Image> CanonsIcon, CanonsReload;

  static void Fields(FieldList& f) {
    f.Content("UI_CanonZalp", &LandGuns::UI_CanonZalp);
    f.Content("GunsHint", &LandGuns::GunsHint);
    f.Content("CanonsIcon", &LandGuns::CanonsIcon);
    f.Content("CanonsReload", &LandGuns::CanonsReload);
    f.Operation("Call", &FireSupport::Call);
  }

  void OnEnabled() override { toldFor = 25; }

  void OnLate() override {
    bool isOffered = FireSupport::IsOffered(), isReady = FireSupport::Reload() >= 1;
    toldFor = isReady ? toldFor - Time::Frame() : 0;
    UI_CanonZalp->SetActive(isOffered);
    GunsHint->SetActive(isOffered && toldFor > 0);
    CanonsIcon->color = isReady ? Color{} : Color{0.7f, 0.7f, 0.7f, 0.7f};
    CanonsReload->fill = FireSupport::Reload();
  }

 private:
  float toldFor = 0;  // so many more seconds
};

static const ComponentClass<LandGuns> registered("LandGuns");
