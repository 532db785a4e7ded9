#pragma once

#include "engine/base/date.h"
#include "engine/base/list.h"
#include "game/loc/game_language.h"
#include "game/save/save_data_base.h"

// The player's options, and how long he has played.
struct SaveDataSettings : SaveDataBase<SaveDataSettings> {
  // For each command of the keyboard its key, and for each of the pad its button.
  static const List<int> defaultKeys, defaultXboxPreset, defaultPSpreset, defaultPS4preset;

  int version = 1;
  GameLanguage language = GameLanguage::English;
  float difficulty = 1;
  float mainCameraSensitivity = 0.6f;
  float cinematicCameraDuration = 50;
  float mapTimeSpeed = 0.5f;
  float musicVolume = 1, soundVolume = 1;

  bool lockCursorInWindow = false;
  bool autoshoot = false;
  bool cameraFollow = true;
  bool clickToSwim = false;  // sail to the point that was touched
  bool invertedX = false, invertedY = false, invertedZoom = false;
  bool touchControls = true;
  bool wheelEnabled = false;  // steer by the ship's wheel

  bool lightnings = true;
  bool shadowsOnLand = true;
  bool TV3DRender = false;  // a picture for each eye, side by side
  float eyeDistance = 0.01f, addDepth = 0.35f;
  int waterQuality = 1;
  int UISize = -150;
  int antiAliasing = 0;

  List<int> keys, gamepadMap;

  bool networkAutofind = false, networkOpenGame = false, networkAllAlly = true;
  int networkRegion = 0;

  // Of two devices, the one that has played longer has the newer game.
  TimeSpan timeInGame;
  // Whether anybody can have played for so long.
  static bool IsPlayTime(TimeSpan time);

  // That of the device, where the game speaks it; else English.
  static GameLanguage SelectLanguage();
  GameLanguage lang() const { return language; }

  int GraphicsQuality() const { return waterQuality; }
  static constexpr int WaterQualities = 4;
  // No better than the best sea that the game has.
  void SetGraphicsQuality(int quality);

  // Whatever had this key or button gets that of this place, so that no press gives two orders.
  static void Bind(List<int>& map, int place, int number);
  void SetXboxGamepadPreset() { SetGamepadPreset(defaultXboxPreset); }
  void SetPSGamepadPreset() { SetGamepadPreset(defaultPSpreset); }
  void SetPS4GamepadPreset() { SetGamepadPreset(defaultPS4preset); }

  static void Fields(FieldList& f);
  void CheckValues();

 private:
  void SetGamepadPreset(const List<int>& preset);
};
