#include "game/save/saves_manager.h"

#include "engine/scene/fields.h"

static const ComponentClass<SavesManager> registered("SavesManager");

void SavesManager::Fields(FieldList& f) { f.Shared("isProfileLoaded", &isProfileLoaded); }

SaveDataAdvertisements::SaveDataAdvertisements() : freeUsageTimeSpeedUp(0), freeUsageTimePercs(0) {}

void SavesManager::SetSettings(SaveDataSettings next) {
  settings = std::move(next);
  InGameEventManager::SendEvent(InGameEvents::OnSettingsLoaded);
}

void SavesManager::SetProfile(SaveDataProfile next) {
  profile = std::move(next);
  InGameEventManager::SendEvent(InGameEvents::OnProfileLoaded);
  isProfileLoaded = true;
}

void SavesManager::Subscribe(InGameHandler handler) {
  InGameEventManager::Subsribe(InGameEvents::OnProfileLoaded, handler);
  if (isProfileLoaded) handler({});
}

void SavesManager::Unsubscribe(const InGameHandler& handler) {
  InGameEventManager::Unsubsribe(InGameEvents::OnProfileLoaded, handler);
}
