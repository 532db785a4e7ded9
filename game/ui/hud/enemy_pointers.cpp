#include <cmath>

#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/v_math.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

// Arrows around the middle of the screen that point to enemies who are not in the picture: to those of the
// fight's panel, or to the nearest one in sight. Up is where the camera looks.
class EnemyPointers : public Component {
 public:
  List<Ref<UiRect>> Pointer;
  List<Ref<Object>> Needle;  // points up
  Vec2 ring;                 // how far they are from the middle, to the side and upwards

  static void Fields(FieldList& f) {
    f.Content("Pointer", &EnemyPointers::Pointer);
    f.Content("Needle", &EnemyPointers::Needle);
    f.Content("ring", &EnemyPointers::ring);
  }

  void OnLate() override {
    const auto& listed = NewControlling::singletone->CamShipLink;
    for (int i = 0; i < Pointer.Count(); ++i)
      Point(i, i == 0 && !listed[0] ? NewControlling::EnemyInVISION : listed[i]);
  }

 private:
  static bool IsUnseenThreat(const Ship& ship) {
    Vec3 place = ship.Owner().Position(), onScreen = V_math::WorldToScreenPos(place);
    if (ship.DEFEATED || ship.ESC_SURREND || (onScreen.z > 0 && std::fabs(onScreen.x) < 0.5f)) return false;
    return (place - B_Core::MyShip->Owner().Position()).LengthSquared() < NewControlling::InSight;
  }

  void Point(int i, const Ref<Ship>& enemy) const {
    bool points = enemy && B_Core::MyShip && IsUnseenThreat(*enemy);
    Pointer[i]->Owner().SetActive(points);
    if (!points) return;
    Vec3 way = enemy->Owner().Position() - B_Core::MyShip->Owner().Position();
    float bearing = std::atan2(way.x, way.z) - V_camera::CurCamera->Owner().Euler().y * DegToRad;
    Pointer[i]->SetAnchoredPosition({std::sin(bearing) * ring.x, std::cos(bearing) * ring.y});
    Needle[i]->SetLocalEuler({0, 0, -bearing * RadToDeg});
  }
};

// After the cameras.
static const ComponentClass<EnemyPointers> registered("EnemyPointers", 900);
