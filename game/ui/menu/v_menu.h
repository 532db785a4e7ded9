#pragma once

#include <functional>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/core/menu_state.h"
#include "game/loc/game_language.h"

class CanvasGroup;
class Dropdown;
class Image;
class Label;
class Settings_mobile;

// The main menu, and the road from the last logo to the sea. Whoever has a game goes on with it after a few
// seconds, unless he has touched the menu: then it waits for him.
class V_Menu : public Component, public MenuState {
 public:
  static inline Ref<V_Menu> singletone;

  Ref<Object> Menu;             // the main menu's screen; off in play
  Ref<Object> Scenery;          // what lives behind it
  Ref<CanvasGroup> UserMainUI;  // the HUD, which is locked while a window stops the game
  Ref<Settings_mobile> SettingsMobile;
  Ref<Image> PlayRing;  // fills until play goes on by itself
  Ref<Dropdown> Languages;
  Ref<Label> versionText;

  void ChooseLanguage(GameLanguage language);

  // ---- from the last logo to the sea (game/session/v_menu_road.cpp)

  // Play begins on the chart, where the captain was last, or as soon as his game has come from the cloud. For
  // a new captain it begins at sea, with the first battle.
  void MM_Play();
  void MM_PlayTutorial();
  // Closes the chart before the curtain rises from it.
  void BeginAtSea();
  // Asks first.
  void MM_Exit();
  // Tells whether it has succeeded.
  void LoginInSocialNetwork(std::function<void(bool)> callback = {});
  static bool LastGCLoginSuccess();
  // Nothing more will come from the cloud.
  void EndWaitForCloud() { isCloudAwaited = false; }

  // ---- pausing (v_menu_pause.cpp)

  // Opens the pause menu, which is the window of the settings. The main menu opens that window itself.
  void MM_CallMenu();

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnFirstRun() override;
  void OnFocus(bool /*focused*/) override { isTouched = true; }

 private:
  void ShowMenu();
  Routine AwaitPlay();
  Routine SignInAtStart();
  void OnSocialLoginResult(const std::function<void(bool)>& callback);
  void LeaveForSea(int map);
  static void SeekOpenWater();
  Routine LeaveChart();

  bool isTouched = false;
  bool isPlayWished = false;
  bool isCloudAwaited = false;
};
