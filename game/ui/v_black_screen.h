#pragma once

#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

class Image;

// The curtain behind which the world is rebuilt: the screen fades to black, an action runs, and the screen
// fades back. It goes by real time, so also during a pause. Its object is active only while it is seen.
//
// It switches the HUD's panels off; their own rules bring them back.
class V_blackScreen : public Component {
 public:
  // Each scene's start-up hands its own over.
  static inline Ref<V_blackScreen> singletone;
  static inline V_delegate LoadingMomentDLGT;  // waits for full black
  static inline bool WasShown = false;         // the screen is getting black, or is held so
  static inline bool ShowingPeek = true;       // the screen is fading back
  static inline bool isManualMode = false;     // the screen stays black after the action

  float FadingSpeed_In = 2, FadingSpeed_Out = 2;  // alpha a second
  Ref<Image> MyRender;
  Ref<Object> LoadingText;

  // Nothing queues: while it is getting black or is held so, another action runs at once.
  static void CallBlackScreen(const V_delegate& LoadingMoment = {});
  // The same, and it stays black until it is hidden or called again.
  static void ShowBlackScreen(const V_delegate& onFinished = {});
  static void HideBlackScreen() { isManualMode = false; }
  // The player sees the world, or is about to.
  static bool IsClear();
  // It is getting black for an action. What opens before that is closed by it, or left behind, unread.
  static bool IsClosing() { return WasShown && LoadingMomentDLGT; }

  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  static void StartBlackScreenFade(const V_delegate& action);
  void AtFullBlack();
};
