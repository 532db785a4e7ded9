#include "game/save/save_data_settings.h"

#include "engine/app/application.h"

// clang-format off
const List<int> SaveDataSettings::defaultKeys{
    // sails up and down, rudder left and right, fire, next ammunition, guns up and down, journal, map
    'w', 's', 'a', 'd', ' ', '\t', 'e', 'q', 'j', 'm',
    264, 261, 260, 262, '\r', '\b', 280, 281, 'i', 'l',  // the same on the right side of the keyboard
    // Two keys for each of the rest:
    306, 305,                                // spyglass
    273, 273, 274, 274, 276, 276, 275, 275,  // the arrows
    '1', '1', '2', '2', '3', '3', '4', '4',  // artefacts
    '`', '`', 'b', 'b', 'c', 'c',            // hide the interface, slow motion, free camera
};

const List<int> SaveDataSettings::defaultXboxPreset{
    6, 7, 3, 0, 2, 1, 26, 40, 39, 25,  8,  9, 4, 22, 5, 29, 35, 21, 34, 20, 23, 37, 24, 38};
const List<int> SaveDataSettings::defaultPSpreset{
    8, 9, 0, 2, 3, 1, 26, 40, 39, 25, 10, 11, 4,  6, 5,  7, 35, 21, 34, 20, 22, 36, 24, 38};
const List<int> SaveDataSettings::defaultPS4preset{
    8, 9, 3, 1, 0, 2, 27, 41, 40, 26, 10, 11, 4,  6, 5,  7, 35, 21, 34, 20, 22, 36, 25, 39};
// clang-format on

GameLanguage SaveDataSettings::SelectLanguage() {
  using enum GameLanguage;
  constexpr std::pair<const char*, GameLanguage> spoken[] = {
      {"ru", Russian}, {"uk", Russian}, {"de", German},   {"fr", French},
      {"zh", Chinese}, {"es", Spanish}, {"ja", Japanese},
  };
  std::string ofDevice = Application::Language();
  for (auto [code, language] : spoken)
    if (ofDevice == code) return language;
  return English;
}

void SaveDataSettings::Bind(List<int>& map, int place, int number) {
  int former = map[place];
  std::ranges::replace(map, number, former);
  map[place] = number;
}

void SaveDataSettings::SetGraphicsQuality(int quality) {
  waterQuality = std::min(quality, WaterQualities - 1);
}

void SaveDataSettings::SetGamepadPreset(const List<int>& preset) {
  std::copy_n(preset.begin(), std::min(preset.size(), gamepadMap.size()), gamepadMap.begin());
}

bool SaveDataSettings::IsPlayTime(TimeSpan time) {
  return time >= TimeSpan() && time <= TimeSpan::FromDays(36500);
}

static void Complete(List<int>& list, const List<int>& first) {
  while (list.Count() < first.Count()) list.push_back(first[list.Count()]);
}

void SaveDataSettings::CheckValues() {
  SaveDataBase::CheckValues();
  Complete(keys, defaultKeys);
  Complete(gamepadMap, defaultPSpreset);
  SetGraphicsQuality(waterQuality);
  // This file has no hash: anybody may edit it.
  if (!IsPlayTime(timeInGame)) timeInGame = {};
  if (static_cast<unsigned>(language) >= LanguageCount) language = GameLanguage::English;
}
