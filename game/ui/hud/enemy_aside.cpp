#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/ship.h"
#include "game/ships/ship_report.h"

// On which side the enemy is whom the captain fights, or whom his guns would hit, while he does not see her.
// A tap turns the camera there.
class EnemyAside : public Component {
 public:
  Ref<Object> ToLeft, ToRight;
  Ref<Label> LeftName, RightName;

  static void Fields(FieldList& f) {
    f.Content("ToLeft", &EnemyAside::ToLeft);
    f.Content("ToRight", &EnemyAside::ToRight);
    f.Content("LeftName", &EnemyAside::LeftName);
    f.Content("RightName", &EnemyAside::RightName);
    f.Operation("Look", &EnemyAside::Look);
  }

  void OnLate() override {
    enemy = Auto_camera::Rakurs ? nullptr : FirstUnseen();
    bool isLeft = enemy && Camera::Main()->Owner().ToLocal(enemy->Owner().Position()).x < 0;
    ToLeft->SetActive(isLeft && !IsRingThere());
    ToRight->SetActive(enemy && !isLeft);
    if (enemy && named != StateOf(enemy)) Name(*StateOf(enemy));
  }

 private:
  static Ref<Ship> FirstUnseen() {
    Ref<Camera> eye = Camera::Main();
    Ref<Ship> mine = B_Core::MyShip;
    if (!eye || !mine) return {};
    for (const Ref<Ship>& ship : {mine->left.AimedAt(), mine->right.AimedAt(), HelmState::Opponent})
      if (ship && !eye->HasInView(ship->Owner().Position(), 0)) return ship;
    return {};
  }

  // The camera keeps the ring of the one whom he watches at the left.
  bool IsRingThere() const {
    Ref<Ship> opponent = HelmState::Opponent;
    return opponent && opponent != enemy && BoardingRing::IsShown(*opponent);
  }

  void Look() {
    NewControlling& helm = *NewControlling::singletone;
    for (int entry = 0; entry < helm.CamShipLink.Count(); ++entry)
      if (enemy && helm.CamShipLink[entry] == enemy) return helm.LinkToIt(entry);
  }

  void Name(const ShipState& enemy) {
    named = enemy;
    for (const Ref<Label>& label : {LeftName, RightName}) label->SetText(ShipReport::NameOf(enemy));
  }

  Ref<Ship> enemy;
  Ref<const ShipState> named;
};

// After the cameras.
static const ComponentClass<EnemyAside> registered("EnemyAside", 900);
