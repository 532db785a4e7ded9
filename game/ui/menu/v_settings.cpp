#include "game/ui/menu/v_settings.h"

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sound/source.h"
#include "game/control/v_camera.h"
#include "game/core/v_sound_music.h"
#include "game/save/saves_manager.h"

static const ComponentClass<V_Settings> registered("V_Settings");

void V_Settings::Fields(FieldList& f) {
  f.Content("SettingsWindow", &V_Settings::SettingsWindow);
  f.Content("mainCam", &V_Settings::mainCam);
  f.Content("zoomCam", &V_Settings::zoomCam);
}

int V_Settings::WaterQualityVariantsCount() { return SaveDataSettings::WaterQualities; }

void V_Settings::SetGlobalVolumeGame(float value) {
  SavesManager::Instance->Settings().soundVolume = value;
  SoundListener::volume = value;
}

void V_Settings::SetGlobalVolumeMusic(float value) {
  SavesManager::Instance->Settings().musicVolume = value;
  if (!V_Sound_Music::singletone) return;
  for (const Ref<SoundSource>& track : V_Sound_Music::singletone->AllTracks)
    if (track && track->IsPlaying()) track->volume = value;
}

void V_Settings::OnChangedWaterQuality(int level) {
  SavesManager::Instance->Settings().SetGraphicsQuality(level);
  if (Ref<Sea> sea = World::First<Sea>())
    sea->quality = std::min(static_cast<SeaQuality>(level), SeaQuality::High);
  InGameEventManager::SendEvent(InGameEvents::OnOceanQualityChanged);
}
