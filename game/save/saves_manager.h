#pragma once

#include "game/core/in_game_events.h"
#include "game/core/singleton.h"
#include "game/save/save_data_profile.h"
#include "game/save/save_data_settings.h"

class SavesManager : public SingletonBehaviour<SavesManager> {
 public:
  // Stays set once a profile has been installed.
  static inline bool isProfileLoaded = false;

  SaveDataSettings& Settings() { return settings; }
  // None in a scene without saves. Ask each time: a load or a reset puts another one in its place.
  static SaveDataProfile* Profile() { return Instance ? &Instance->profile : nullptr; }

  void SetSettings(SaveDataSettings next);
  void SetProfile(SaveDataProfile next);
  // Hears of every profile that is installed; of the present one, at once.
  static void Subscribe(InGameHandler handler);
  static void Unsubscribe(const InGameHandler& handler);

  static void Fields(FieldList& f);

 private:
  SaveDataSettings settings;
  SaveDataProfile profile;
};
