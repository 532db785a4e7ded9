/*
 * Names the main menu's parts for content, brings up its screen and lets the player choose a
 * language there. ShowMenu fills the language list and has it follow later changes, also those
 * made in the settings window.
 */
#include "game/ui/menu/v_menu.h"

#include "engine/app/application.h"
#include "engine/interface/canvas.h"
#include "engine/interface/dropdown.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/loc/v_localization.h"
#include "game/ui/menu/settings_mobile.h"

// After V_Core, which loads the game.
static const ComponentClass<V_Menu> registered("V_Menu", 1001);

// One of the tracks in content/templates/music.xml.
constexpr int TheOpenSea = 4;

void V_Menu::Fields(FieldList& f) {
  // These two are static and come from a base class, so they are shared by address and not by
  // member.
  f.Shared("opening", &opening);
  f.Shared("UnderMainMenu", &UnderMainMenu);
  f.Content("Menu", &V_Menu::Menu);
  f.Content("Scenery", &V_Menu::Scenery);
  f.Content("UserMainUI", &V_Menu::UserMainUI);
  f.Content("SettingsMobile", &V_Menu::SettingsMobile);
  f.Content("PlayRing", &V_Menu::PlayRing);
  f.Content("Languages", &V_Menu::Languages);
  f.Content("versionText", &V_Menu::versionText);
  f.Operation("ChooseLanguage", &V_Menu::ChooseLanguage);
  f.Operation("MM_Play", &V_Menu::MM_Play);
  f.Operation("MM_Exit", &V_Menu::MM_Exit);
  f.Operation("MM_ResumeOrPause", &V_Menu::MM_ResumeOrPause);
}

void V_Menu::ShowMenu() {
  Scenery->SetActive(true);
  Menu->SetActive(true);
  versionText->SetText(Application::Version());
  V_Sound_Music::playTrack(TheOpenSea);
  // Silent, or showing the language could call ChooseLanguage again. It is used twice: for later
  // changes, and at once for the present one.
  auto showLanguage = [this] { Languages->SetValueSilently(static_cast<int>(V_Localization::Language())); };
  V_Localization::LanguageChanged.Add(this, showLanguage);
  showLanguage();
}

void V_Menu::ChooseLanguage(GameLanguage language) {
  V_Localization::SetLang(language);
  // Saved here, since no closing settings window does it.
  V_Core::GLOBAL_SAVE(true, false, false, false);
}
