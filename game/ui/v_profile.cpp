/*
 * Lets the captain type a name and keeps it in the profile. Opening fills the field from the
 * profile, each edit is cleaned and decides whether Confirm can be pressed, and confirming stores
 * the trimmed name, renews the one that others see, saves and closes.
 */
#include "game/ui/v_profile.h"

#include "engine/base/text.h"
#include "engine/interface/input_field.h"
#include "engine/scene/fields.h"
#include "game/core/save_game.h"
#include "game/loc/v_localization.h"
#include "game/save/captain_name.h"
#include "game/save/saves_manager.h"

static const ComponentClass<V_profile, BaseWindow> registered("V_profile");

constexpr int ShortestName = 3;

void V_profile::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Shared("SENDPlayerName", &SENDPlayerName);
  f.Content("PlayerName", &V_profile::PlayerName);
  f.Content("Confirm", &V_profile::Confirm);
  f.Operation("OnPlayerNameChanged", &V_profile::OnPlayerNameChanged);
  f.Operation("OnConfirmClick", &V_profile::OnConfirmClick);
}

void V_profile::SendName() {
  const std::string& name = SavesManager::Profile()->playerName;
  SENDPlayerName = name == SaveDataProfile::Nameless ? "NoNameCaptain" : V_Localization::AntiBlackword(name);
}

void V_profile::Open() {
  BaseWindow::Open();
  const std::string& name = SavesManager::Profile()->playerName;
  PlayerName->SetTextSilently(name == SaveDataProfile::Nameless ? "" : name);
  PlayerName->Select();
  // Brings the button in line with the name just filled in: an empty field locks it.
  OnPlayerNameChanged();
}

void V_profile::OnPlayerNameChanged() {
  PlayerName->SetTextSilently(CaptainName::Clean(PlayerName->Text()));
  // Spaces at the ends do not count: "Ab " is two letters long and locks the button, "Abe" unlocks
  // it.
  Confirm->interactable = TextLength(Trim(PlayerName->Text())) >= ShortestName;
}

// Return in the field calls it too, whatever stands there.
void V_profile::OnConfirmClick() {
  if (!Confirm->interactable) return;
  SavesManager::Profile()->playerName = Trim(PlayerName->Text());
  // After the profile has the new name, for SendName reads it from there.
  SendName();
  SaveGame();
  Close();
}
