#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/onfoot/fire_support.h"

// The button by which the captain ashore calls his ship's guns. As soon as he meets somebody on whom they can
// fire, he is told of it for a while, unless he does so.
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

  void OnEnabled() override {
    toldFor = 25;
    hasMetFoe = false;
  }

  void OnLate() override {
    bool isOffered = FireSupport::IsOffered(), isReady = FireSupport::Reload() >= 1;
    if (!isReady) toldFor = 0;
    if (isOffered && toldFor > 0 && !hasMetFoe) hasMetFoe = FireSupport::HasTarget();
    if (hasMetFoe) toldFor -= Time::Frame();
    UI_CanonZalp->SetActive(isOffered);
    GunsHint->SetActive(isOffered && hasMetFoe && toldFor > 0);
    CanonsIcon->color = isReady ? Color{} : Color{0.7f, 0.7f, 0.7f, 0.7f};
    CanonsReload->fill = FireSupport::Reload();
  }

 private:
  float toldFor = 0;  // so many more seconds
  bool hasMetFoe = false;
};

static const ComponentClass<LandGuns> registered("LandGuns");
