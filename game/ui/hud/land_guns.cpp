#include <cmath>

#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/fire_support.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/skeleton.h"
#include "game/ui/hud/one_hint.h"

// The button by which the captain ashore calls his ship's guns. While he has somebody before him on whom they
// can fire, he is told of it, until he has ever done so or has been told for long enough; and not while it
// would hide one with whom he crosses swords. Against a fort they are all that he has: there he is told
// whenever they wait for him.
class LandGuns : public Component {
 public:
  Ref<Object> UI_CanonZalp, GunsHint;
  Ref<Image> CanonsIcon, CanonsReload;
  Ref<Label> Hint;

  static void Fields(FieldList& f) {
    f.Content("UI_CanonZalp", &LandGuns::UI_CanonZalp);
    f.Content("GunsHint", &LandGuns::GunsHint);
    f.Content("CanonsIcon", &LandGuns::CanonsIcon);
    f.Content("CanonsReload", &LandGuns::CanonsReload);
    f.Content("Hint", &LandGuns::Hint);
    f.Operation("Call", &FireSupport::Call);
  }

  void OnEnabled() override {
    toldFor = isKnown ? 0 : 25;
    sinceTarget = INFINITY;
    readyFor = 0;
  }

  void OnLate() override {
    bool isOffered = FireSupport::IsOffered() && !CaptainOnFoot::Singletone->LockForChest;
    bool isReady = FireSupport::Reload() >= 1;
    if (!isReady && !isKnown) Remember();
    readyFor = isReady ? readyFor + Time::Frame() : 0;
    // Whoever only glances aside reads on.
    constexpr float glance = 2, patience = 2;
    sinceTarget += Time::Frame();
    if (isOffered && toldFor > 0 && FireSupport::HasTarget()) sinceTarget = 0;
    bool isFort = FireSupport::HasFort();
    bool isDue = isFort ? readyFor > patience : sinceTarget < glance && toldFor > 0;
    bool isTold = isOffered && isDue && !ShoulderView::singleton->Opponent() && OneHint::MayShow(GunsHint);
    if (isTold) {
      V_Localization::ChangeLocaHolder(*Hint, isFort ? "land_guns_fort" : "land_guns_hint");
      if (!isFort) toldFor -= Time::Frame();
    }
    UI_CanonZalp->SetActive(isOffered);
    GunsHint->SetActive(isTold);
    CanonsIcon->color = isReady ? Color{} : Color{0.7f, 0.7f, 0.7f, 0.7f};
    CanonsReload->fill = FireSupport::Reload();
  }

 private:
  static constexpr const char* Known = "KnowsShipsGunsAshore";

  void Remember() {
    isKnown = true;
    toldFor = 0;
    Preferences::SetInt(Known, 1);
    Preferences::Save();
  }

  bool isKnown = Preferences::GetInt(Known) > 0;
  float toldFor = 0;             // so many more seconds
  float sinceTarget = INFINITY;  // in seconds
  float readyFor = 0;            // the same
};

static const ComponentClass<LandGuns> registered("LandGuns");
