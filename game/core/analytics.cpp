#include "game/core/analytics.h"

#include <cmath>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"

static const ComponentClass<Analytics> registered("Analytics");

void Analytics::Fields(FieldList& f) {
  f.Shared("isDisabledAnalytics", &isDisabledAnalytics);
  f.Shared("country", &country);
}

// In whole seconds: after some days of play a single frame is too small for the number that is saved.
void Analytics::OnFrame() {
  if (!V_Core::Main_Gameplay || V_Core::Pause) return;
  uncounted += Time::RealFrame();
  double whole = std::floor(uncounted);
  SavesManager::Profile()->analitics.mainGameplayTime += static_cast<float>(whole);
  uncounted -= whole;
}
