/*
 * Runs the start of the game, from the first logo to the loaded game scene. The logos are a chain
 * of callbacks: FadeToBlack darkens the curtain, ShowNextLogo changes the logo under it and fades
 * back, and so on until no logo is left. CheckPermission then leads on to ToMainMenu and LoadGame,
 * which fills the bar and lets the game scene in. OnFrame can cut a logo short; currentLogo,
 * allowSkip and loadOp hold how far things have come.
 */
#include "game/session/v_logos.h"

#include <algorithm>

#include "engine/app/application.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/routine.h"
#include "game/core/chance.h"
#include "game/core/exceptions_handler.h"
#include "game/core/log.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/services/firebase_messaging_manager.h"
#include "game/services/uni_android_permission.h"
#include "game/session/load_failure.h"
#include "game/session/main_scenes.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_black_screen.h"

// First: whatever goes wrong in the scene after it is the crash policy's business.
static const ComponentClass<V_logos> registered("V_logos", -1000);

namespace {

constexpr float FirstLogoTime = 1;
// The bar fills no faster, or the picture behind it would be a mere flash.
constexpr float BarPerSecond = 1.1f;

template <class T>
const T& AnyOf(const List<T>& list) {
  // The list must not be empty; Decorate checks that before both calls.
  return list[Chance::show.Range(0, list.Count())];
}

// A key counts for as long as it is held, a touch only in the phase in which it begins. So a held
// key runs through the logos one by one, while a resting finger skips nothing more.
bool WantsToSkip() {
  auto isNew = [](const Touch& touch) { return touch.phase == Touch::Phase::Began; };
  return Input::FirstHeld(0, Keys::Count - 1) >= 0 || std::ranges::any_of(Input::Touches(), isNew);
}

}  // namespace

void V_logos::Fields(FieldList& f) {
  f.Content("logos", &V_logos::logos);
  f.Content("Show_Logo_Time", &V_logos::Show_Logo_Time);
  f.Content("FadingSpeed_In", &V_logos::FadingSpeed_In);
  f.Content("FadingSpeed_Out", &V_logos::FadingSpeed_Out);
  f.Content("antibag", &V_logos::antibag);
  f.Content("loadingScreenObjects", &V_logos::loadingScreenObjects).Optional();
  f.Content("distributorsHolder", &V_logos::distributorsHolder);
  f.Content("LoadtingPbar", &V_logos::LoadtingPbar);
  f.Content("emoji_anims", &V_logos::emoji_anims).Optional();
  f.Content("emoji", &V_logos::emoji).Optional();
  f.Content("messageWindow", &V_logos::messageWindow);
  f.Content("messageTitle", &V_logos::messageTitle);
  f.Content("messageText", &V_logos::messageText);
  f.Content("buttonRead", &V_logos::buttonRead);
  f.Content("ButtonAccept", &V_logos::ButtonAccept);
  f.Content("buttonOK", &V_logos::buttonOK);
  f.Game("currentLogo", &V_logos::currentLogo);
  f.Game("allowSkip", &V_logos::allowSkip);
  f.Operation("OnSplashScreensEnded", &V_logos::OnSplashScreensEnded);
  f.Operation("ShowTermsOfUse", &V_logos::ShowTermsOfUse);
  f.Operation("OnTermsOfUseReadClick", &V_logos::OnTermsOfUseReadClick);
  f.Operation("OnTermsOfUseAcceptClick", &V_logos::OnTermsOfUseAcceptClick);
  f.Operation("CheckExpansionFile", &V_logos::CheckExpansionFile);
  f.Operation("OnDiskFullOkClick", &V_logos::OnDiskFullOkClick);
}

void V_logos::ExitGame() {
  ExceptionsHandler::DisableCrashOnException();
  Application::Quit();
}

void V_logos::OpenAgreementUrl() { Application::OpenAddress(agreement_url); }

// ---- the start

void V_logos::OnCreated() {
  ExceptionsHandler::Init();
  for (const Ref<Object>& logo : logos) logo->SetActive(logo == logos[0]);
}

void V_logos::OnFirstRun() {
  Decorate();
  // Until the logos are over, the curtain is moved from here.
  V_blackScreen::singletone = antibag;
  // Stays disabled until ToMainMenu enables it, before LoadGame has it show the black screen.
  antibag->SetEnabled(false);
  antibag->Owner().SetActive(true);
  antibag->MyRender->color = {0, 0, 0, 0};
  permissionsManager = UniAndroidPermission::Instance;
  permissionsManager->SetNormalTheme();

  Log::Out(Log::Lvl::Logo, "BeginSplashScreens()...");
  Log::Out(Log::Lvl::Logo, Application::Language());
  allowSkip = true;
  Start(StartPushMessaging());
  FadeToBlack(FirstLogoTime);
}

void V_logos::Decorate() {
  constexpr int frame = 3, picture = 2;
  Ref<Object> ornament = emoji_anims.empty() ? nullptr : AnyOf(emoji_anims);
  if (!ornament) return;
  ornament->SetActive(true);
  if (emoji_anims.IndexOf(ornament) == frame && !emoji.empty())
    ornament->Child(picture)->Get<Image>()->SetSprite(AnyOf(emoji)->GetSprite());
}

Routine V_logos::StartPushMessaging() {
  co_await RealSeconds(2);
  try {
    FirebaseMessagingManager::Instance();
  } catch (const std::exception&) {
    // One can play without news.
  }
}

// ---- the logos

void V_logos::OnFrame() {
  // The curtain goes by it, and this scene has no core that keeps it.
  V_Core::TF = Time::Frame();
  if (!allowSkip || !WantsToSkip()) return;
  // The change in progress must stop first, or two would move the same curtain. allowSkip then
  // stays false until ShowNextLogo, so the fade is not started afresh on the next frame.
  Later::Cancel(antibag->MyRender);
  FadeToBlack(0);
  allowSkip = false;
}

// Starts from the curtain's present alpha, so a skip in the middle of a fade does not jump: from
// 0.3 it goes on to 1. During the delay the logo stays in view.
void V_logos::FadeToBlack(float delay) {
  Ref<Image> curtain = antibag->MyRender;
  Later::Change(curtain, curtain->color.a, 1,
                {.seconds = FadingSpeed_In, .delay = delay, .done = {this, [this] { ShowNextLogo(); }}});
}

// With three logos the calls leave currentLogo at 1, 2 and 3; the third finds none left and goes
// on to CheckPermission under a black curtain. With the default times a later logo takes 0.6 + 2 +
// 0.4 = 3 seconds.
void V_logos::ShowNextLogo() {
  logos[currentLogo++]->SetActive(false);
  allowSkip = currentLogo < logos.Count();
  if (!allowSkip) return CheckPermission();
  logos[currentLogo]->SetActive(true);
  Ref<Image> curtain = antibag->MyRender;
  Later::Change(curtain, curtain->color.a, 0,
                {.seconds = FadingSpeed_Out, .done = {this, [this] { FadeToBlack(Show_Logo_Time); }}});
}

// ---- on to the game

void V_logos::CheckTermsOfUseAccepted() {
  distributorsHolder->SetActive(true);
  ToMainMenu();
}

void V_logos::ToMainMenu() {
  Log::Out(Log::Lvl::Logo, "ToMainMenu");
  // A button may lead here before the logos are over.
  allowSkip = false;
  Later::Cancel(antibag->MyRender);
  for (const Ref<Object>& logo : logos) logo->SetActive(false);

  for (const Ref<Object>& object : loadingScreenObjects)
    if (object) object->SetActive(true);
  antibag->SetEnabled(true);
  Log::Out(Log::Lvl::Logo, "LoadGame");
  // loadOp is set once loading has begun, so a second call does not open the scene twice.
  if (!loadOp) Start(LoadGame());
}

Routine V_logos::LoadGame() {
  Log::Out(Log::Lvl::Logo, "LoadGame: start");
  // V_InterfacePresetup reads this in the game scene and leaves StarterUserUI hidden.
  V_Menu::opening = V_Menu::Opening::InMenu;
  loadOp = Scenes::OpenLater(MainScenes::Game);
  // Held, the loaded scene waits until the bar has run and the screen is black; the callback below
  // lets it go.
  loadOp->Hold(true);
  // From 0 to 1 the bar needs at least 1 / 1.1, about 0.9 seconds, however fast the load is.
  // IsDone ends the loop for a load that is over before the bar is.
  for (float shown = 0; shown < Scenes::Loading::Read && !loadOp->IsDone();) {
    co_await NextFrame();
    V_math::Fade(shown, loadOp->Progress(), BarPerSecond, false);
    LoadtingPbar->SetValue(shown);
  }
  // The game scene begins in black.
  V_blackScreen::ShowBlackScreen({this, [this] { loadOp->Hold(false); }});
  while (!loadOp->IsDone()) co_await NextFrame();
  // The game scene would have taken the place of this one.
  LoadFailure::Tell(MainScenes::Game);
}
