#include "game/ui/menu/menu_view.h"

#include <cmath>

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/afloat.h"
#include "engine/sea/sky.h"
#include "engine/sea/wake.h"
#include "game/control/v_camera.h"
#include "game/ships/b_core.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/sails_controller.h"
#include "game/ships/ship.h"

// After V_Core, which loads the game.
static const ComponentClass<MenuView> registered("MenuView", 1001);

void MenuView::Fields(FieldList& f) {
  f.Content("speed", &MenuView::speed);
  f.Content("lightAside", &MenuView::lightAside);
  f.Content("passage", &MenuView::passage);
  f.Content("Eye", &MenuView::Eye);
  f.Content("Berth", &MenuView::Berth);
  f.Content("PassingBy", &MenuView::PassingBy);
}

void MenuView::OnFirstRun() {
  berth = Berth->LocalPosition();
  V_camera::ChangeCamera(Eye);
  Start(LookAfterShip());
}

// A game from the cloud brings another one.
Routine MenuView::LookAfterShip() {
  for (;; co_await RealSeconds(0.3f)) {
    // A new one has put on its looks by then.
    co_await NextFrame();
    co_await NextFrame();
    if (B_Core::MyShip && B_Core::MyShip != shown) Launch(*B_Core::MyShip);
  }
}

// Only what is seen of her: the ship herself stays where play will begin.
void MenuView::Launch(Ship& ship) {
  World::Destroy(likeness);
  shown = ship;
  likeness = World::Copy(*ship.MyNewVisualTransform, Berth);
  for (const Ref<SailsController>& sails : likeness->GetAllBelow<SailsController>()) sails->SetSails(1);
  // So far from the player's eye, the ship herself hides them.
  for (const Ref<PFX_Officers>& crew : likeness->GetAllBelow<PFX_Officers>(Among::All))
    crew->Owner().SetActive(true);

  const Wake& hull = *ship.Get<Wake>();
  Wake& wake = *Berth->Get<Wake>();
  Afloat& afloat = *Berth->Get<Afloat>();
  wake.length = afloat.length = hull.length;
  wake.width = afloat.width = hull.width;
  Berth->SetLocalPosition(berth * hull.length);
}

void MenuView::OnFrame() {
  FaceTheLight();
  SailOn();
}

void MenuView::FaceTheLight() {
  Vec3 light = World::First<Sky>()->ToLight();
  Owner().SetEuler({0, std::atan2(light.x, light.z) * RadToDeg + lightAside, 0});
}

void MenuView::SailOn() {
  Vec3 ahead = -Berth->ForwardAxis();
  ahead = Vec3{ahead.x, 0, ahead.z}.Normalized();
  Vec3 way = ahead * (speed * Time::Frame());
  Owner().SetPosition(Owner().Position() + way);
  for (Object* thing : PassingBy->Children()) {
    Vec3 place = thing->Position() - way;
    if (Dot(place - Owner().Position(), ahead) < -passage / 2) place = place + ahead * passage;
    thing->SetPosition(place);
  }
}
