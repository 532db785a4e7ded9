/*
 * Matches the controls of the settings window to the saved settings by name, and keeps both in
 * step. OnCreated gives a control without an operation a listener that writes its new value into
 * the setting. ShowSettings goes the other way, and sets the controls silently, so that showing a
 * value never counts as choosing one. What is kept elsewhere, such as full screen, reminders,
 * sign-in and resolution, is filled in by hand. OnLate follows what can change while the window is
 * open, and Close has everything saved.
 */
#include "game/ui/menu/settings_mobile.h"

#include <optional>

#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/interface/dropdown.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/interface/toggle.h"
#include "engine/picture/window.h"
#include "engine/scene/call.h"
#include "engine/scene/fields.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/v_core.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/save/v_leaderboards.h"
#include "game/services/games_service.h"
#include "game/services/local_notification.h"
#include "game/store/partners/receipt_window.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/menu/v_settings.h"
#include "game/ui/v_message.h"
#include "game/ui/wait_locker.h"

static const ComponentClass<Settings_mobile, BaseWindow> registered("Settings_mobile");

namespace {

// None for a control that shows something else.
const Field* SettingCalled(const std::string& name) { return RecordFields<SaveDataSettings>().Find(name); }

// Calls `use` with the setting, which is a switch, a fraction or a whole number.
template <class Use>
auto WithValue(const Field& setting, Use use) {
  // The field knows its type only at run time. What is neither bool nor float is taken for an int,
  // so a setting of another kind must not share its name with a toggle, a slider or a group. All
  // three branches are compiled, so `use` has to return one and the same type for each.
  void* value = setting.In(&SavesManager::Instance->Settings());
  if (setting.type == &ValueTypeOf<bool>()) return use(*static_cast<bool*>(value));
  if (setting.type == &ValueTypeOf<float>()) return use(*static_cast<float*>(value));
  return use(*static_cast<int*>(value));
}

// Empty when no setting has that name, and then ShowSettings leaves the control as it is. A switch
// comes out as 0 or 1.
std::optional<float> Stored(const std::string& name) {
  const Field* setting = SettingCalled(name);
  if (!setting) return {};
  return WithValue(*setting, [](auto value) { return static_cast<float>(value); });
}

// Where content has bound an operation, that does it.
template <class Control>
void KeepWhatIsChosen(Control& control, const std::string& name) {
  // A control with an operation gets no listener here, since the operation does the storing. So
  // this must run after content has bound its calls.
  const Field* setting = SettingCalled(name);
  if (!setting || !control.changed.calls.empty()) return;
  // The field is captured, not the address of its value: WithValue looks that up anew at each
  // change, and so writes into the settings that are current then.
  control.changed.Add(&control, [setting](auto chosen) {
    // The choice is cast to the type of the setting: 2.7 is kept as 2 in a whole number, and as
    // true in a switch.
    WithValue(*setting,
              [chosen](auto& value) { value = static_cast<std::decay_t<decltype(value)>>(chosen); });
  });
}

}  // namespace

// Content refers to members and operations by the quoted names. A member can be renamed freely,
// but its quoted name only together with the content.
void Settings_mobile::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("OverTheSea", &Settings_mobile::OverTheSea);
  f.Content("Help", &Settings_mobile::Help);
  f.Content("KeyPrompt", &Settings_mobile::KeyPrompt);
  f.Content("Eyes", &Settings_mobile::Eyes);
  f.Content("googlePlayButton", &Settings_mobile::googlePlayButton);
  f.Content("OurPage", &Settings_mobile::OurPage);
  f.Content("GameTab", &Settings_mobile::GameTab);
  f.Content("FullScreen", &Settings_mobile::FullScreen);
  f.Content("Reminders", &Settings_mobile::Reminders);
  f.Content("Language", &Settings_mobile::Language);
  f.Content("Resolution", &Settings_mobile::Resolution);
  f.Content("CaptainName", &Settings_mobile::CaptainName);
  f.Content("YoomoneyEmailObject", &Settings_mobile::YoomoneyEmailObject);
  f.Content("YoomoneyEmailText", &Settings_mobile::YoomoneyEmailText);
  f.Content("SignedIn", &Settings_mobile::SignedIn);
  f.Operation("SignIn", &Settings_mobile::SignIn);
  f.Operation("OpenOurPage", &Settings_mobile::OpenOurPage);
  f.Operation("SignOut", &Settings_mobile::SignOut);
  f.Operation(
      "ShowLeaderboard", +[] { V_Leaderboards::ShowLeaderboard(); });
}

void Settings_mobile::OnCreated() {
  singletone = this;
  // Texts such as that for a nameless captain are translated when they are set, so another
  // language needs them set again.
  V_Localization::LanguageChanged.Add(this, [this] { OnStart(); });
  for (const Ref<Toggle>& toggle : windowBody->GetAllBelow<Toggle>(Among::All))
    KeepWhatIsChosen(*toggle, toggle->Owner().Name());
  for (const Ref<Slider>& slider : windowBody->GetAllBelow<Slider>(Among::All))
    KeepWhatIsChosen(*slider, slider->Owner().Name());
  // A group goes by the name of the object above its own, toggles and sliders by that of their own
  // object. ShowSettings has to look them up in the same way.
  for (const Ref<ToggleGroup>& group : windowBody->GetAllBelow<ToggleGroup>(Among::All))
    KeepWhatIsChosen(*group, group->Owner().Parent()->Name());
}

void Settings_mobile::Open() {
  BaseWindow::Open();
  // Whether this is the pause menu is decided anew at each opening, as one window serves both the
  // main menu and play.
  OverTheSea->SetActive(V_Core::Main_Gameplay);
  Help->SetActive(ConfigPanel::Singleton->helpButtonMobile->Owner().IsActive());
  // Without an address the button is hidden, so OpenOurPage has one to open.
  OurPage->SetActive(!NimbusRemoteSettings::fbWebUrl.empty());
  ShowSettings();
}

void Settings_mobile::OpenOurPage() { Application::OpenAddress(NimbusRemoteSettings::fbWebUrl); }

// The listeners have only changed the settings in memory; CloseSettings asks for the save. Then
// the first tab is chosen and the pages are scrolled back, so that the next opening does not begin
// where this one ended.
void Settings_mobile::Close() {
  V_Settings::CloseSettings();
  BaseWindow::Close();
  GameTab->SetOn(true);
  for (const Ref<ScrollView>& page : windowBody->GetAllBelow<ScrollView>(Among::All))
    page->SetVerticalPosition(1);
}

void Settings_mobile::OnStart() {
  // A closed window can wait, because Open calls ShowSettings anyway.
  if (IsOpened()) ShowSettings();
}

// Silently: nobody has changed anything.
void Settings_mobile::ShowSettings() {
  // Controls with an operation are filled here too, as long as they are called like a setting:
  // Stored does not ask who listens.
  for (const Ref<Toggle>& toggle : windowBody->GetAllBelow<Toggle>(Among::All))
    if (auto value = Stored(toggle->Owner().Name())) toggle->SetOnSilently(*value != 0);
  for (const Ref<Slider>& slider : windowBody->GetAllBelow<Slider>(Among::All))
    if (auto value = Stored(slider->Owner().Name())) slider->SetValueSilently(*value);
  for (const Ref<ToggleGroup>& group : windowBody->GetAllBelow<ToggleGroup>(Among::All))
    if (auto value = Stored(group->Owner().Parent()->Name())) group->ChooseSilently(*value);
  // The loops above do not reach dropdowns, so the language is set by itself.
  Language->SetValueSilently(static_cast<int>(SavesManager::Instance->Settings().language));
  // These two ask the window and the notifications for their real state, not the saved settings.
  FullScreen->SetOnSilently(Window::IsFullScreen());
  Reminders->SetOnSilently(LocalNotification::IsAllowed());
  const std::string& name = SavesManager::Profile()->playerName;
  bool isNameless = name == SaveDataProfile::Nameless;
  CaptainName->SetText(isNameless ? V_Localization::GetTextLang("captain_unnamed") : name);
  YoomoneyEmailObject->SetActive(ReceiptWindow::HasAsked());
  std::string address = ReceiptWindow::Address();
  YoomoneyEmailText->SetText(address.empty() ? V_Localization::GetTextLang("receipt_none") : address);
  // With an account but not signed in, the button is seen; once signed in, SignedIn takes its
  // place. With neither, both are hidden.
  googlePlayButton->SetActive(GamesService::HasAccount() && !GamesService::isSignedIn);
  SignedIn->SetActive(GamesService::isSignedIn);
  ListResolutions();
}

// A game that comes from the cloud takes the place of this one, so nothing may lie in front of it.
void Settings_mobile::SignIn() {
  Close();
  // The callback captures nothing of this window, which is closed by the time the answer comes.
  V_Menu::singletone->LoginInSocialNetwork([](bool isSuccess) {
    WaitLocker::Instance->Hide();
    if (!isSuccess) V_Message::ShowMessage("sign_in_failed", "ok");
  });
}

void Settings_mobile::SignOut() {
  V_Message::ShowMessage("sign_out_ask", "sign_out", "cancel", {this, [this] {
                                                                  GamesService::SignOut();
                                                                  // Comes after SignOut, because it reads isSignedIn
                                                                  // to choose which of the two sign-in objects is
                                                                  // seen.
                                                                  ShowSettings();
                                                                }});
}

void Settings_mobile::ListResolutions() {
  // Entry 0 is the full size, so OnLate can tell from it alone that the whole list is out of date.
  screen = V_Settings::GetResolution(0);
  List<std::string> sizes;
  for (int i = 0; i < V_Settings::ResoultionCount(); ++i) {
    Vec2 size = V_Settings::GetResolution(i);
    // On a screen of 1920 × 1080 the second row, with a share of 0.8, reads 1536 × 864.
    sizes.push_back(ToText(Truncate(size.x)) + " × " + ToText(Truncate(size.y)));
  }
  Resolution->SetOptions(std::move(sizes));
  Resolution->SetValueSilently(V_Settings::SelectedResolution());
}

void Settings_mobile::OnLate() {
  if (!IsOpened()) return;
  // Both numbers are below zero while no command waits for its key or button.
  KeyPrompt->SetActive(V_Settings::singletone->listenKey >= 0 || V_input::singletone->Gamepad_Listen >= 0);
  Eyes->SetActive(V_camera::Stereo3D);
  // The window of the game has another size.
  if (screen != V_Settings::GetResolution(0)) ListResolutions();
}
