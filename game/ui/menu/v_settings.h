#pragma once

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Label;
class V_camera;
struct Sound;

// Stores the player's options and makes them count at once. The controls of the settings' window call it;
// what the game looks up whenever it needs it, is only stored.
class V_Settings : public Component {
 public:
  static inline Ref<V_Settings> singletone;

  Ref<Object> SettingsWindow;
  Ref<V_camera> mainCam, zoomCam;

  Ref<Label> uidLabel;  // the number by which our support knows this device

  static void CloseSettings();

  // ---- sound and picture (v_settings.cpp)

  Asset<Sound> SoundTest;  // tells how loud it is now

  static void SetGlobalVolumeGame(float value);
  static void SetGlobalVolumeMusic(float value);
  static void OnChangedWaterQuality(int level);

  // How finely the world is drawn: as the screen itself, or as one of these smaller ones.
  static int ResoultionCount();
  static Vec2 GetResolution(int number);
  int GetCurrentResolution() const { return currentResolutionNumber; }
  void SetResolution(int number);
  // The player does, and is asked whether he means it.
  void ChooseResolution(int number);
  static int SelectedResolution();

  static bool IsFullScreenWanted();
  static void SetFullScreen(bool on);

  // A picture for each eye.
  static void SetTV3D_render(bool on);

  // ---- keys. The pad's buttons are taken by V_input.

  int listenKey = -1;  // the place among the settings' keys that waits for one

  // For as long as a control is selected.
  void ListenKey(int index) { listenKey = index; }

  // ---- a new game (game/session/reset_progress.cpp)

  void ResetSaves();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void CopyUID();
  void PlaySoundTest();
  static void ConfirmReset(int answer);
  static void ResetProgress();

  int currentResolutionNumber = 0;
};
