#include "game/crew/officers_window_mobile.h"

#include "engine/base/math.h"
#include "engine/scene/type.h"

static const ComponentClass<OfficersWindowMobile> registered("OfficersWindowMobile");

int OfficersWindowMobile::GetEfficiency(int value, int MaxEfficiency) {
  return MaxEfficiency == 0 ? 0
                            : RoundEven(static_cast<float>(value) / static_cast<float>(MaxEfficiency) * 100);
}
