#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/onfoot/fire_support.h"

// The button by which the captain ashore calls his ship's guns. He is told of it until he has done so once.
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

  void OnEnabled() override { isKnown = false; }

  void OnLate() override {
    bool isOffered = FireSupport::IsOffered(), isReady = FireSupport::Reload() >= 1;
    isKnown = isKnown || !isReady;
    UI_CanonZalp->SetActive(isOffered);
    GunsHint->SetActive(isOffered && !isKnown);
    CanonsIcon->color = isReady ? Color{} : Color{0.7f, 0.7f, 0.7f, 0.7f};
    CanonsReload->fill = FireSupport::Reload();
  }

 private:
  bool isKnown = false;
};

static const ComponentClass<LandGuns> registered("LandGuns");
