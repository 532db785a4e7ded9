/*
 * Carries out what is chosen in the settings window and has to take effect at once. Fields offers
 * each choice to content as a named operation, which stores the value and, where needed, tells the
 * camera, the sound, the picture or the sea. Most values live in the saved settings, but
 * resolution and full screen live in Preferences, and CloseSettings saves both. OnFrame waits for
 * the key of a command while listenKey names one.
 */
#include "game/ui/menu/v_settings.h"

#include <algorithm>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/assets/asset.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/picture/picture.h"
#include "engine/picture/window.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/device_id_util.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/services/local_notification.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "game/ui/v_ui_resizer.h"

// Before the cursor: the press that chooses a row is over when it begins to listen.
static const ComponentClass<V_Settings> registered("V_Settings", -100);

namespace {

constexpr const char *SelectedResolutionKey = "resolSelected", *FullScreenKey = "fullScreen";
// Parts of the screen's width and height. Preferences keep the index, so another order would
// change what a stored number means. The first must stay 1: it is the fallback of
// SelectedResolution, and the settings window takes it for the full size.
constexpr float ScreenShares[] = {1, 0.8f, 0.65f, 0.5f};

SaveDataSettings& Settings() { return SavesManager::Instance->Settings(); }

// Takes the type from the member itself, so that an operation made by Store accepts just what its
// setting holds.
template <auto Value>
using TypeOfSetting = std::remove_reference_t<decltype(Settings().*Value)>;

template <auto Value>
void Store(TypeOfSetting<Value> value) {
  Settings().*Value = value;
}

void SetWheel(bool on) {
  Settings().wheelEnabled = on;
  NewControlling::singletone->shturwal->SetActive(on);
}

void SetLockCursor(bool on) {
  Settings().lockCursorInWindow = on;
  // A cursor locked for looking around stays locked; otherwise the new choice would set it free in
  // the middle of play.
  if (Input::GetCursorLock() != CursorLock::Locked) V_input::SetCursorLockState();
}

void SetAA(int samples) {
  Settings().antiAliasing = samples;
  Picture::SetAntiAliasing(samples);
}

void OnUIsizeChanged(float size) {
  // Only the whole part is kept: 3.7 becomes 3. It is stored before the resizer is called.
  Settings().UISize = Truncate(size);
  V_UI_Resizer::CallFixedUpdate();
}

void OnEyeDistanceChanged(float distance) {
  // Assigned from right to left: first the camera gets the distance, then the setting. Both are
  // done before Set3Dsettings is called.
  Settings().eyeDistance = V_camera::Stereo3D_eyeDst = distance;
  V_camera::Set3Dsettings();
}

void OnAddDepthChanged(float depth) {
  Settings().addDepth = V_camera::Stereo3D_depth = depth;
  V_camera::Set3Dsettings();
}

}  // namespace

void V_Settings::Fields(FieldList& f) {
  using S = SaveDataSettings;
  f.Content("SettingsWindow", &V_Settings::SettingsWindow);
  f.Content("mainCam", &V_Settings::mainCam);
  f.Content("zoomCam", &V_Settings::zoomCam);
  f.Content("uidLabel", &V_Settings::uidLabel);
  f.Content("SoundTest", &V_Settings::SoundTest);
  f.Game("listenKey", &V_Settings::listenKey);

  // What only keeps a value is also done by a control that is called like it.
  f.Operation("SetLanguage", &V_Localization::SetLang);
  // Stored by LocalNotification and not in the settings, which is why the window asks there for
  // the state to show.
  f.Operation("SetReminders", &LocalNotification::Allow);
  f.Operation("SetDifficulty", Store<&S::difficulty>);
  f.Operation("SetAutoshoot", Store<&S::autoshoot>);
  f.Operation("SetMouseSwim", Store<&S::clickToSwim>);
  f.Operation("SetWheel", SetWheel);
  f.Operation("SetMapSpeed", Store<&S::mapTimeSpeed>);

  f.Operation("SetGlobalVolumeGame", &V_Settings::SetGlobalVolumeGame);
  f.Operation("SetGlobalVolumeMusic", &V_Settings::SetGlobalVolumeMusic);
  f.Operation("PlaySoundTest", &V_Settings::PlaySoundTest);
  f.Operation("OnChangedWaterQuality", &V_Settings::OnChangedWaterQuality);
  f.Operation("ChooseResolution", &V_Settings::ChooseResolution);
  f.Operation("SetFullScreen", &V_Settings::SetFullScreen);
  f.Operation("SetAA", SetAA);
  f.Operation("SetLightnings", Store<&S::lightnings>);
  f.Operation("SetShadowsOnLand", Store<&S::shadowsOnLand>);
  f.Operation("SetLockCursor", SetLockCursor);
  f.Operation("OnUIsizeChanged", OnUIsizeChanged);

  f.Operation("SetCamSens", Store<&S::mainCameraSensitivity>);
  f.Operation("SetCamCinemat", Store<&S::cinematicCameraDuration>);
  f.Operation("SetCamFallow", Store<&S::cameraFollow>);
  f.Operation("SetInvX", Store<&S::invertedX>);
  f.Operation("SetInvY", Store<&S::invertedY>);
  f.Operation("SetInvZoom", Store<&S::invertedZoom>);
  f.Operation("SetTV3D_render", &V_Settings::SetTV3D_render);
  f.Operation("OnEyeDistanceChanged", OnEyeDistanceChanged);
  f.Operation("OnAddDepthChanged", OnAddDepthChanged);

  f.Operation(
      "SetDefaultKeys", +[] { Settings().keys = S::defaultKeys; });
  f.Operation("CopyUID", &V_Settings::CopyUID);
  f.Operation("ResetSaves", &V_Settings::ResetSaves);
}

void V_Settings::OnCreated() {
  singletone = this;
  std::string id;
  DeviceIdUtil::GetDeviceID(id);
  // The prefix is part of the label's text, so CopyUID copies it too.
  uidLabel->SetText("UID:" + id);
}

// Picture::scale does not outlast the program, so the stored choice is applied again at the start.
void V_Settings::OnFirstRun() { SetResolution(SelectedResolution()); }

void V_Settings::CloseSettings() {
  V_Core::GLOBAL_SAVE(true, false, false, false);
  Preferences::Save();
}

void V_Settings::CopyUID() {
  Application::SetClipboard(uidLabel->Text());
  V_Notify::AddNotify(
      {.view = Assets::Load<Sprite>("icons/check"), .ReplaceSame = true, .text = "uid_copied"});
}

// ---- sound

void V_Settings::SetGlobalVolumeGame(float value) {
  Settings().soundVolume = value;
  SoundListener::volume = value;
}

void V_Settings::SetGlobalVolumeMusic(float value) {
  Settings().musicVolume = value;
  // The value is stored even when there is no music yet. Of the tracks, only those that are
  // playing are changed.
  if (!V_Sound_Music::singletone) return;
  for (const Ref<SoundSource>& track : V_Sound_Music::singletone->AllTracks)
    if (track && track->IsPlaying()) track->volume = value;
}

void V_Settings::PlaySoundTest() {
  SoundSource& source = *Owner().Ensure<SoundSource>();
  // A test that still sounds is left to end, so moving a slider does not start it over and over.
  if (source.IsPlaying()) return;
  source.sound = SoundTest;
  source.Play();
}

// ---- picture

void V_Settings::OnChangedWaterQuality(int level) {
  Settings().SetGraphicsQuality(level);
  // There may be no sea in the world. The sea knows nothing above High, so a higher level is
  // capped for it, while the settings keep the level as chosen. The event is sent in either case.
  if (Ref<Sea> sea = World::First<Sea>())
    sea->quality = std::min(static_cast<SeaQuality>(level), SeaQuality::High);
  InGameEventManager::SendEvent(InGameEvents::OnOceanQualityChanged);
}

int V_Settings::ResoultionCount() { return static_cast<int>(std::size(ScreenShares)); }

// The number is not checked and must be below ResoultionCount. On a screen of 1920 × 1080, number
// 2 with its share of 0.65 gives 1248 × 702.
Vec2 V_Settings::GetResolution(int number) {
  auto scaled = [&](int pixels) {
    return static_cast<float>(RoundEven(static_cast<float>(pixels) * ScreenShares[number]));
  };
  return {scaled(Screen::Width()), scaled(Screen::Height())};
}

// Stores nothing, so OnFirstRun can use it as well. The window keeps its size; only the scale of
// the picture changes.
void V_Settings::SetResolution(int number) {
  currentResolutionNumber = number;
  Picture::scale = ScreenShares[number];
}

void V_Settings::ChooseResolution(int number) {
  // Runs only if the player agrees. The number is stored before OnStart, which reads it back
  // through SelectedResolution.
  auto apply = [this, number] {
    Preferences::SetInt(SelectedResolutionKey, number);
    SetResolution(number);
    Settings_mobile::singletone->OnStart();
  };
  V_Message::ShowMessage("resolution_change", "yes", "no", {this, apply});
}

int V_Settings::SelectedResolution() {
  // With four shares, a stored 4 or a negative number gives 0, the full size.
  int number = Preferences::GetInt(SelectedResolutionKey);
  // Earlier versions had more of them.
  return number >= 0 && number < ResoultionCount() ? number : 0;
}

// What the player asked for last; the settings window shows what the window really is.
bool V_Settings::IsFullScreenWanted() { return Preferences::GetInt(FullScreenKey) != 0; }

void V_Settings::SetFullScreen(bool on) {
  Preferences::SetInt(FullScreenKey, on);
  Window::SetFullScreen(on);
}

void V_Settings::SetTV3D_render(bool on) {
  // One switch sets the setting and both flags of the camera, before ResetStereo3D is called.
  Settings().TV3DRender = V_camera::Stereo3D = V_camera::Stereo3D_splitVertical = on;
  V_camera::ResetStereo3D();
}

// ---- keys

void V_Settings::OnFrame() {
  // Below zero, no command waits for a key.
  if (listenKey < 0) return;
  bool isGivenUp = V_input::IsRowGivenUp();
  // The pad's buttons have the highest numbers, and go first.
  int key = Keys::Count - 1;
  while (key > 0 && !Input::WentDown(key)) --key;
  // The search ends at 0 when nothing went down, so 0 means no key and can't be bound. Then
  // listening goes on in the next frame. If two go down in one frame, the higher number wins.
  if (!isGivenUp && key == 0) return;
  if (!isGivenUp) SaveDataSettings::Bind(Settings().keys, listenKey, key);
  // Reached after a binding and after giving up alike. The key prompt of the settings window
  // watches this number and vanishes with it.
  listenKey = -1;
  Interface::Select({});
}
