#pragma once

#include "engine/scene/component.h"

// The day's allowance of gold for watching advertisements will live here.
class FreeGoldAdsLogic : public Component {};
