#pragma once

#include "engine/scene/component.h"

// Takes the place of MaxSdkHolder when the remote settings switch that service off. It delivers nothing.
class NimbusADsHolder : public Component {};
