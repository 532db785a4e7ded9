#include <optional>
#include <utility>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/now.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/readiness.h"
#include "game/ui/introductions.h"

// Beside the ship's state: how little shot is left, and how badly the guns are manned, while that is a
// danger.
class ShipLacks : public Component {
 public:
  Ref<Object> Tab, Shot, Gunners;
  Ref<Label> Balls, Manned;

  static void Fields(FieldList& f) {
    f.Content("Tab", &ShipLacks::Tab);
    f.Content("Shot", &ShipLacks::Shot);
    f.Content("Gunners", &ShipLacks::Gunners);
    f.Content("Balls", &ShipLacks::Balls);
    f.Content("Manned", &ShipLacks::Manned);
  }

  void OnLate() override {
    bool isAfloat = !Now::Defeated();
    Shot->SetActive(isAfloat && Readiness::IsShortOfShot());
    Gunners->SetActive(isAfloat && Readiness::IsShortOfGunners() && Introductions::Knows(Topic::Crew));
    Tab->SetActive(Shot->IsActive() || Gunners->IsActive());
    std::pair now{Readiness::Shot(), RoundEven(100 * FittedShip::Efective_Case)};
    if (std::exchange(written, now) == now) return;
    Balls->SetText(ToText(now.first));
    Manned->SetText(ToText(now.second) + Culture::device.percent);
  }

 private:
  std::optional<std::pair<int, int>> written;  // balls, and the share of the work that is done at the guns
};

static const ComponentClass<ShipLacks> registered("ShipLacks");
