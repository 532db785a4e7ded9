#pragma once

#include "engine/base/list.h"
#include "engine/interface/control_signal.h"
#include "engine/scene/component.h"
#include "game/core/locks.h"
#include "game/core/v_delegate.h"

class BaseWindow;

// The open windows that stop the game, and the back key, or the pad's Back, which closes the one on top. With
// none of them open the key goes on to the screens that ConfigPanel keeps.
class GUIWindowsController : public Component {
 public:
  static inline Ref<GUIWindowsController> Instance;
  // Set by lessons: the key does nothing; leaving the game opens no pause menu.
  static inline bool& isDisabledBackButton = locks.isDisabledBackButton;
  static inline bool& isDisabledMenuSettings = locks.isDisabledMenuSettings;

  // In a lesson: asks whether the player wants to leave it, wherever else the pause menu would open.
  static inline V_delegate wayOut;

  ControlSignal<> onBackKeyPressed;  // and there was nothing to close

  static bool IsAnyOpen() { return Instance && !Instance->windows.empty(); }
  // The body of the one on top.
  static Ref<Object> Top();

  // The first one stops the game, and locks the HUD.
  void Push(BaseWindow& window, bool hidePrevious = true);
  // Else the key leads to the pause menu, or out of a lesson.
  static bool ClosesSomething();
  // For the window on top, which has just closed.
  void Pop();
  // What the key does.
  void CloseAndPop();
  // The player may be about to leave the game, and is asked first.
  void AskToLeave();

  static void Fields(FieldList& f);
  void OnCreated() override { Instance = this; }
  void OnFrame() override;

 private:
  static void HoldGame(bool on);
  bool IsPauseMenuOnTop() const;
  void TogglePauseMenu();
  static bool IsLocked();

  List<Ref<BaseWindow>> windows;  // the last one lies on top
};
