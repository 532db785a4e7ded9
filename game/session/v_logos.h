#pragma once

#include <string_view>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "engine/scene/scenes.h"

class Image;
class Label;
class Slider;
class UniAndroidPermission;
class V_blackScreen;

// The first thing that a player sees: one logo after the other, each of which a key or a tap cuts short, and
// then a picture with a bar while the game scene loads. On a phone that keeps the game's data from it, it
// asks for the permission in between.
class V_logos : public Component {
 public:
  static constexpr const char* IsTermsOfUseAcceptedKey = "IsTermsOfUseAccepted";
  static constexpr const char* agreement_url = "https://brisvel.example/terms";
  static constexpr int needFreeSpace = 220;  // megabytes, to download the game's data

  List<Ref<Object>> logos;
  // Seconds: of each logo but the first, of the fade to black, and of that back from it.
  float Show_Logo_Time = 2, FadingSpeed_In = 0.4f, FadingSpeed_Out = 0.6f;
  Ref<V_blackScreen> antibag;

  List<Ref<Object>> loadingScreenObjects;
  Ref<Object> distributorsHolder;
  Ref<Slider> LoadtingPbar;
  // One of these ornaments is shown. The fourth is a frame for one of the pictures.
  List<Ref<Object>> emoji_anims;
  List<Ref<Image>> emoji;

  Ref<Object> messageWindow, buttonRead, ButtonAccept, buttonOK;
  Ref<Label> messageTitle, messageText;

  int currentLogo = 0;
  bool allowSkip = false;
  Ref<UniAndroidPermission> permissionsManager;

  // Without saving, and without a report of what fails on the way out.
  static void ExitGame();
  static void OpenAgreementUrl();

  void OnSplashScreensEnded() { CheckTermsOfUseAccepted(); }

  // ---- for a scene that wants to ask more of the player (v_logos_messages.cpp)

  // As soon as the game's data is there.
  void ShowTermsOfUse();
  void OnTermsOfUseReadClick() { OpenAgreementUrl(); }
  void OnTermsOfUseAcceptClick();
  // Has the game's data downloaded if it is missing.
  void CheckExpansionFile(bool restart);
  void OnDiskFullOkClick();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnFrame() override;
  void OnFocus(bool focused) override;

 private:
  void Decorate();
  Routine StartPushMessaging();

  void FadeToBlack(float delay);
  void ShowNextLogo();

  void CheckTermsOfUseAccepted();
  void ToMainMenu();
  Routine LoadGame();

  // ---- v_logos_permission.cpp

  static bool IsExpansionDataReady();
  void CheckPermission();
  void Explain(void (V_logos::*answer)());
  void Request(const char* answer, const char* askedFlag);
  void OnFirstMessageAnswered();
  void OnSecondMessageAnswered();
  void OfferSettings();

  // ---- v_logos_messages.cpp

  Routine WaitAndShowTerms();
  // Title and text are keys. It asks to read and accept, or else has only an OK.
  void ShowMessage(std::string_view title, std::string_view text, bool asks);

  Scenes::LoadingPointer loadOp;
  bool isWaitingForDownloader = false;
};
