#pragma once

#include "engine/scene/ref.h"

class Ship;

// They fly for a moment before anybody boards: the captain reads who comes to whom, and may still get away.
namespace Grapples {

void Throw(Ship& enemy, bool byUs);
void LetGo();
bool HaveHeld();

// Whom they tie to his ship; none while nobody throws any.
Ref<Ship> Enemy();
bool AreOurs();

}  // namespace Grapples
