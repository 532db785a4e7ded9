#include <cmath>
#include <utility>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/prize.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship.h"
#include "game/ships/ship_report.h"
#include "game/ui/hud/land_ahead.h"

// On which side the enemies are whom the captain fights, or whom his guns would hit, while he does not see
// them. A tap turns the camera there. Of the latter it shows the same figure as the button that fires.
class EnemyAside : public Component {
 public:
  Ref<Object> ToLeft, ToRight;
  Ref<Object> LeftTask, RightTask;  // signs: a task is about her
  Ref<Label> LeftName, RightName;

  static void Fields(FieldList& f) {
    f.Content("ToLeft", &EnemyAside::ToLeft);
    f.Content("ToRight", &EnemyAside::ToRight);
    f.Content("LeftTask", &EnemyAside::LeftTask);
    f.Content("RightTask", &EnemyAside::RightTask);
    f.Content("LeftName", &EnemyAside::LeftName);
    f.Content("RightName", &EnemyAside::RightName);
    f.Operation("LookLeft", &EnemyAside::LookLeft);
    f.Operation("LookRight", &EnemyAside::LookRight);
  }

  void OnLate() override {
    for (Side* side : {&left, &right}) {
      side->before = std::exchange(side->enemy, nullptr);
      side->hitChance.reset();
    }
    if (!Auto_camera::Rakurs) LookAround();
    ToLeft->SetActive(left.enemy && !IsRingThere());
    ToRight->SetActive(!!right.enemy);
    LeftTask->SetActive(left.enemy && Prize::IsMarked(*left.enemy));
    RightTask->SetActive(right.enemy && Prize::IsMarked(*right.enemy));
    Name(left, *LeftName);
    Name(right, *RightName);
  }

 private:
  struct Side {
    Ref<Ship> enemy, before;  // now, and in the last frame
    std::optional<int> hitChance;
    std::pair<Ref<const ShipState>, std::optional<int>> told;
  };

  // Behind a panel she is as good as gone.
  static bool IsSeen(const Ship& ship, const Camera& eye) {
    Ref<SeaMarker> marker = ship.MyMarker ? ship.MyMarker->Get<SeaMarker>() : nullptr;
    return eye.HasInView(ship.Owner().Position(), 0) && (!marker || marker->IsShown());
  }

  // Who is astern lies on both sides: the arrow points to the one to which the mate has the ship turned, and
  // else stays where it is until she clearly lies on the other one.
  bool IsOnLeft(const Ship& ship, const Object& eye) const {
    constexpr float clearly = 0.4f;
    const Vec3 seen = eye.ToLocal(ship.Owner().Position());
    const LandAhead::Side told = LandAhead::Advised();
    bool isAstern = seen.z < -std::abs(seen.x);
    if (isAstern && told != LandAhead::None) return told == LandAhead::Left;
    bool isBetween = std::abs(seen.x) < -clearly * seen.z;
    if (isBetween && left.before == &ship) return true;
    return seen.x < 0 && !(isBetween && right.before == &ship);
  }

  // On each side the first one is told: a volley would hit her just now.
  void LookAround() {
    Ref<Camera> eye = Camera::Main();
    Ref<Ship> mine = B_Core::MyShip;
    if (!eye || !mine) return;
    auto tell = [&](const Ref<Ship>& ship, const Broadside* aiming) {
      if (!ship || IsSeen(*ship, *eye)) return;
      Side& side = IsOnLeft(*ship, eye->Owner()) ? left : right;
      if (side.enemy) return;
      side.enemy = ship;
      if (aiming) side.hitChance = Aim::HitChance(*aiming);
    };
    for (const Broadside* aiming : {&mine->left, &mine->right}) tell(aiming->AimedAt(), aiming);
    tell(HelmState::Opponent, nullptr);
  }

  // The camera keeps the ring of the one whom he watches at the left.
  bool IsRingThere() const {
    Ref<Ship> opponent = HelmState::Opponent;
    return opponent && opponent != left.enemy && BoardingRing::IsShown(*opponent);
  }

  static void LookAt(const Ref<Ship>& enemy) {
    NewControlling& helm = *NewControlling::singletone;
    for (int entry = 0; entry < helm.CamShipLink.Count(); ++entry)
      if (enemy && helm.CamShipLink[entry] == enemy) return helm.LinkToIt(entry);
  }
  void LookLeft() { LookAt(left.enemy); }
  void LookRight() { LookAt(right.enemy); }

  static void Name(Side& side, Label& label) {
    if (!side.enemy) return;
    std::pair news{Ref<const ShipState>(StateOf(side.enemy)), side.hitChance};
    if (std::exchange(side.told, news) == news) return;
    label.SetText(side.hitChance ? ToText(*side.hitChance) + Culture::device.percent
                                 : ShipReport::NameOf(*news.first));
  }

  Side left, right;
};

// After the cameras.
static const ComponentClass<EnemyAside> registered("EnemyAside", 900);
