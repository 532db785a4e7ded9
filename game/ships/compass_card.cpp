#include "game/ships/compass_card.h"

#include "engine/scene/object.h"

static const ComponentClass<CompassCard> registered("CompassCard");

void CompassCard::OnLate() {
  Vec3 ahead = Owner().Parent()->ForwardAxis();
  Owner().SetLocalEuler({0, 0, std::atan2(ahead.x, ahead.z) * RadToDeg});
}
