#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "game/control/auto_camera.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship_report.h"
#include "game/ships/ship_state.h"

// On which side the enemy is whom the captain fights, while he does not see her. A tap turns the camera
// there.
class EnemyAside : public Component {
 public:
  Ref<Object> ToLeft, ToRight;
  Ref<Label> LeftName, RightName;

  static void Fields(FieldList& f) {
    f.Content("ToLeft", &EnemyAside::ToLeft);
    f.Content("ToRight", &EnemyAside::ToRight);
    f.Content("LeftName", &EnemyAside::LeftName);
    f.Content("RightName", &EnemyAside::RightName);
  }

  void OnLate() override {
    Ref<ShipState> enemy = StateOf(HelmState::Opponent);
    Ref<Camera> eye = Camera::Main();
    bool isAside = enemy && eye && !Auto_camera::Rakurs && !eye->HasInView(enemy->Owner().Position(), 0);
    bool isLeft = isAside && eye->Owner().ToLocal(enemy->Owner().Position()).x < 0;
    ToLeft->SetActive(isLeft);
    ToRight->SetActive(isAside && !isLeft);
    if (isAside && named != enemy) Name(*enemy);
  }

 private:
  void Name(const ShipState& enemy) {
    named = enemy;
    for (const Ref<Label>& label : {LeftName, RightName}) label->SetText(ShipReport::NameOf(enemy));
  }

  Ref<const ShipState> named;
};

// After the cameras.
static const ComponentClass<EnemyAside> registered("EnemyAside", 900);
