#include "game/ships/compass_card.h"

#include "engine/picture/camera.h"
#include "engine/picture/renderer.h"
#include "engine/scene/object.h"

static const ComponentClass<CompassCard> registered("CompassCard");

void CompassCard::OnLate() {
  Vec3 ahead = Owner().Parent()->ForwardAxis();
  Owner().SetLocalEuler({0, 0, std::atan2(ahead.x, ahead.z) * RadToDeg});
  // What stands in somebody's way is left out, and the letters lie on its front.
  Ref<Camera> eye = Camera::Main();
  bool isSeen = eye && Owner().ToLocal(eye->Owner().Position()).z < 0;
  Owner().Child("Lettering")->SetActive(isSeen && Get<Renderer>()->opacity == 1);
}
