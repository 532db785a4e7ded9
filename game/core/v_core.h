#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/signal.h"
#include "game/core/v_delegate.h"

// The heart of the game scene. It keeps the pace of time (pause, slow motion, the speed-up), hears when the
// player looks away or leaves, and is the one door through which the game is saved and loaded.
class V_Core : public Component {
 public:
  using V_delegate = ::V_delegate;

  static inline Ref<V_Core> Singletoon;

  // ---- time (v_core.cpp)

  // Real seconds of the last frame, within 0.001 and 0.05.
  static inline float TF = 0.017f;
  static inline bool Pause = false;
  // The time scale that is asked for. The one in force follows it over a second or so.
  static inline float UserSlowMo = 1;
  static inline Signal<> UserSlowMoChanged;

  static void SetSlowMo(float TargetTimeScale);
  void SetSlowMo_nonstatc(float TargetTimeScale) { SetSlowMo(TargetTimeScale); }
  // Normal speed, and no pause.
  static void DisableTimeScale();
  static void ToggleSlowMo() { Pause = !Pause; }
  // Real seconds in the game scene.
  static float SessionTime() { return sessionTime; }

  // ---- how far the game has come

  // Until then nothing can be loaded.
  static inline bool IsLogoSceneFinished = false;
  // The player has left the main menu for the sea.
  static inline bool Main_Gameplay = false;
  // The first battle was skipped in this session.
  static inline bool tutorSkiped = false;
  // Progress was reset: the next load takes the captain's experience away.
  static inline bool decreaseXPonStart = false;
  static inline bool isApplicationQuitting = false;
  static constexpr bool DEV_MODE = false;

  // ---- the device

  static float ScreenAspectRatio();
  // A notch or round corners hide a part of the screen.
  static bool IsIphoneX();
  static constexpr bool IsIpadPro11() { return false; }
  // The decimal mark that the device does not use, and the one that it does.
  static inline char rep_it = ',', rep_on = '.';
  static void GetReplaceChar();

  // ---- saving and loading (v_core_saves.cpp). `base` is the profile, `quests` the progress of the events.

  // Seconds until the next save may go to the disk, and to the cloud.
  static inline float save_culldown_1sec = 0, cloudSaveCooldown = 0;

  static void GLOBAL_SAVE(bool settings, bool base, bool map, bool quests);
  // For what was paid for: does not wait for the cooldown.
  static void GLOBAL_SAVE_FORCE(bool settings, bool base, bool map, bool quests);
  static void GLOBAL_LOAD(bool settings, bool base, bool map, bool quests);
  void SaveOnNextFrame();

  // ---- beginning anew in the same scene (v_core_reload.cpp)

  // Behind a black screen.
  static void STRICT_LOAD(bool LoadTutor, bool LoadReset, bool resetAllTutor);
  // Puts the saved game, or with `LoadReset` a new one, in the place of the running one, and shows the map.
  static void STRICT_LOAD_INSTANT(bool LoadTutor, bool LoadReset, bool resetAllTutor, bool callFromCloudLoad);
  static void ResetTutor(bool resetAllTutor);
  static void RunTutorial();
  // Where a captain who has never been on this sea finds his ship: x and z on the map.
  static Vec2 GetDefaultShipPosition(int mapNumber);

  // ---- quests that have to be runnable after a load (v_core_quests.cpp)

  static void CheckQuestsActivation();
  // Ghost ships come for a captain who has won enough battles.
  static void GhostShipsTestLaunch(bool onMap);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnLate() override;
  void OnPause(bool paused) override;
  void OnFocus(bool focused) override;
  void OnQuit() override;

 private:
  static void CountDownSaves();
  static void ApplyTimeScale();

  static inline double PrevTime = 0;
  static inline float sessionTime = 0;
  static inline float SystemSlowMo = 1;
};
