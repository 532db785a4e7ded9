/*
 * Drives the single sail mesh through values in its renderer's own look, and shifts the flag
 * across the stern as the sails swing. The flag's place is read once on creation and each later
 * place is worked out from that one, so nothing adds up over time. SetSails copes without a mesh,
 * while GoOver needs one.
 */
#include "game/ships/basic_sails.h"

#include <algorithm>

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"

static const ComponentClass<BasicSails, SailsController> registered("BasicSails");

void BasicSails::Fields(FieldList& f) {
  SailsController::Fields(f);
  f.Content("ParusesModel", &BasicSails::ParusesModel).Optional();
  f.Content("Ensign", &BasicSails::Ensign).Optional();
}

void BasicSails::OnCreated() {
  if (Ensign) corner = Ensign->LocalPosition();
}

void BasicSails::GoOver() {
  ParusesModel->OwnLook().Set("_Tack", *tack);
  ParusesModel->OwnLook().Set("_Yards", *yards);
  if (!Ensign) return;
  // It passes the sails quickly, while they hang in the middle.
  constexpr float haste = 4, fromSail = 0.3f;
  // A tack of 0.25 already puts the flag fully to one side, while 0.1 gives 0.4.
  const float side = Clamp(haste * *tack, -1, 1);
  Ensign->SetLocalPosition(corner * Vec3{side, 1, 1});
  Ensign->Child(0)->Get<MeshRenderer>()->OwnLook().Set("_Aside", fromSail * side);
}

void BasicSails::SetSails(float value) {
  // Furled canvas still makes a bundle on its yard.
  constexpr float least = 0.1f, fullDrop = 0.85f;
  windAllowed = true;
  // At 1 the offset is zero. At 0 the value is first raised to 0.1, so the canvas moves by (0.1 -
  // 1) * 0.85 = -0.765 along Up.
  if (ParusesModel) ParusesModel->OwnLook().Set("_offset", Up * ((std::max(value, least) - 1) * fullDrop));
}
