#pragma once

#include "engine/base/math.h"
#include "game/ui/base_window.h"

class Dropdown;
class Label;
class Toggle;

// The window of the player's options. Over the sea it is the pause menu too.
//
// A control that is called like a value of SaveDataSettings shows that value, and keeps what the player makes
// of it. What has to happen at once is bound by content, mostly to V_Settings, which then keeps it too.
class Settings_mobile : public BaseWindow {
 public:
  static inline Ref<Settings_mobile> singletone;

  Ref<Object> OverTheSea;        // what only the pause menu has
  Ref<Object> Help;              // the page of where the player is, for whoever has no finger on the HUD
  Ref<Object> KeyPrompt;         // seen while a command waits for its key
  Ref<Object> Eyes;              // what there is to set for a picture for each
  Ref<Object> googlePlayButton;  // for whoever has an account, and is not signed in
  Ref<Object> SignedIn;          // for who is, and may not want to
  Ref<Object> OurPage;           // the way to the game's page among friends, if it has one
  Ref<Toggle> GameTab;           // of the first page
  Ref<Toggle> FullScreen, Reminders;
  Ref<Dropdown> Language, Resolution;
  Ref<Label> CaptainName;
  Ref<Object> YoomoneyEmailObject;  // where receipts go, once the player was asked
  Ref<Label> YoomoneyEmailText;

  // The settings were just loaded, or have another language.
  void OnStart();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnLate() override;
  void Open() override;
  void Close() override;

 private:
  void ShowSettings();
  void SignIn();
  static void OpenOurPage();
  void SignOut();
  void ListResolutions();

  Vec2 screen;  // whose resolutions are listed
};
