/*
 * Fades the screen to black, runs an action in the dark and fades back. StartBlackScreenFade
 * stores the action and switches the object on; OnFrame then raises the alpha until AtFullBlack
 * can run it. With isManualMode false the way back begins at once, otherwise the screen stays
 * black. WasShown is true from the start of a fade until the way back begins, and ShowingPeek is
 * true on the way back.
 */
#include "game/ui/v_black_screen.h"

#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/picture/ahead.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"
#include "game/ui/hud_panels.h"

static const ComponentClass<V_blackScreen> registered("V_blackScreen");
static const FreshStart fresh([] { V_blackScreen::LoadingMomentDLGT = {}; });

void V_blackScreen::Fields(FieldList& f) {
  f.Shared("WasShown", &WasShown);
  f.Shared("ShowingPeek", &ShowingPeek);
  f.Shared("isManualMode", &isManualMode);
  f.Content("FadingSpeed_In", &V_blackScreen::FadingSpeed_In);
  f.Content("FadingSpeed_Out", &V_blackScreen::FadingSpeed_Out);
  f.Content("MyRender", &V_blackScreen::MyRender);
  f.Content("LoadingText", &V_blackScreen::LoadingText);
  f.Operation(
      "ShowBlackScreen", +[] { ShowBlackScreen(); });
  f.Operation("HideBlackScreen", &HideBlackScreen);
}

static void HideHud() {
  if (!HudPanels::Instance) return;
  Object& hud = HudPanels::Instance->Owner();
  for (int i = 0; i < hud.ChildCount(); ++i) hud.Child(i)->SetActive(false);
}

void V_blackScreen::CallBlackScreen(const V_delegate& LoadingMoment) {
  // Also ends a black that ShowBlackScreen holds: the next frame at full black finds the flag
  // false and starts to clear.
  isManualMode = false;
  StartBlackScreenFade(LoadingMoment);
}

void V_blackScreen::ShowBlackScreen(const V_delegate& onFinished) {
  isManualMode = true;
  StartBlackScreenFade(onFinished);
}

// Clear from the moment the black begins to fade, not only when it is gone.
bool V_blackScreen::IsClear() { return ShowingPeek || (singletone && !singletone->Owner().IsActive()); }

void V_blackScreen::StartBlackScreenFade(const V_delegate& action) {
  // While a fade is under way, or without any black screen, the action runs at once instead of
  // being lost or queued.
  if (WasShown || !singletone) return action();
  WasShown = true;
  ShowingPeek = false;
  LoadingMomentDLGT = action;
  HideHud();
  Interface::ForgetClicks();
  singletone->Owner().SetActive(true);
  singletone->LoadingText->SetActive(true);
  singletone->MyRender->takesHits = true;
}

void V_blackScreen::OnFrame() {
  float& alpha = MyRender->color.a;
  Ahead::isDark = alpha > 0.5f;
  // The action waits for an alpha of exactly 1, so that nothing of the change shows through.
  if (!ShowingPeek) return alpha == 1 ? AtFullBlack() : V_math::FadeTF(alpha, 1, FadingSpeed_In);
  V_math::FadeTF(alpha, 0, FadingSpeed_Out);
  if (alpha > 0) return;
  ShowingPeek = false;
  Owner().SetActive(false);
}

void V_blackScreen::AtFullBlack() {
  // Emptied as it is called: a screen that is held black comes here each frame, but the action
  // must run once.
  std::exchange(LoadingMomentDLGT, {})();
  if (isManualMode) return;
  LoadingText->SetActive(false);
  // What the player sees again, the player may touch.
  MyRender->takesHits = false;
  ShowingPeek = true;
  WasShown = false;
}

// A fade that ends with its scene must not keep that of the next scene from starting.
void V_blackScreen::OnDestroyed() {
  // An old screen that goes after a new one has taken its place must not wipe out the fade of the
  // new one.
  if (singletone && singletone.Get() != this) return;
  WasShown = false;
  LoadingMomentDLGT = {};
}
