#include "game/store/purchaser.h"

#include <algorithm>

#include "engine/base/date.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/save/saves_manager.h"

static const ComponentClass<Purchaser> registered("Purchaser");

static void TimePassed(float seconds) {
  float& left = SavesManager::Profile()->purchases.doublePiastresTimeRemains;
  left = std::max(left - std::max(seconds, 0.0f), 0.0f);
}

void Purchaser::Fields(FieldList& f) { f.Shared("isBuyProcessing", &isBuyProcessing); }

void Purchaser::OnCreated() {
  SingletonBehaviour::OnCreated();
  SavesManager::Subscribe(Hears<&Purchaser::OnProfileLoaded>(this));
}

void Purchaser::OnDestroyed() { SavesManager::Unsubscribe(Hears<&Purchaser::OnProfileLoaded>(this)); }

void Purchaser::OnProfileLoaded(InGameEventValue) {
  TimeSpan away = Clock::UtcNow() - SavesManager::Profile()->saveDate;
  TimePassed(static_cast<float>(away.TotalSeconds()));
}

void Purchaser::OnFrame() {
  if (SavesManager::Profile()) TimePassed(Time::RealFrame());
}

float Purchaser::DoublePiastresTime() {
  const SaveDataProfile* profile = SavesManager::Profile();
  return profile ? profile->purchases.doublePiastresTimeRemains : 0;
}
