/*
 * Runs the start of the game from the logos to the menu and on to the services, including starts
 * with missing rights, damaged scenes or unreadable saves. Begin resets the engine and opens the
 * loader on the same data folder, so what one start has stored is found by the next. A test then
 * replaces the phone, feeds input or changes a setting, and lets frames pass with TimeUntil until
 * a state is reached. DamagedStartUp does the same on a private content folder whose scenes may be
 * overwritten.
 */
#include <filesystem>

#include "engine/data/files.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/graphic.h"
#include "engine/scene/scenes.h"
#include "engine/scene/type.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/v_core.h"
#include "game/services/firebase_messaging_manager.h"
#include "game/services/uni_android_permission.h"
#include "game/session/main_scenes.h"
#include "game/session/scripts_starter.h"
#include "game/session/v_logos.h"
#include "game/shop/free/free_ads_logic.h"
#include "game/store/ads/max_sdk_holder.h"
#include "game/store/ads/nimbus_ads_holder.h"
#include "game/ui/v_black_screen.h"
#include "tests/content/folder.h"
#include "tests/game_test.h"

namespace {

// A phone whose owner answers by a script, and which notes what it has shown him. A request is granted by
// "y", refused by "n", and refused for good by "x"; in the settings "y" grants it. Where the script ends he
// leaves the box on the screen.
class ScriptedPhone : public UniAndroidPermission {
 public:
  // The script is used up from the front, one letter for each request or visit to the settings,
  // while `shown` gathers a word for everything the phone was told to do, in order.
  std::string script, shown;
  bool isPermitted = false, mayAskAgain = false, hasFile = true;

  bool IsPermitted(AndroidPermission) override { return isPermitted; }
  bool shouldShowRequestPermissionRationale(AndroidPermission) override { return mayAskAgain; }
  void RequestPremission(AndroidPermission permission, V_delegate onPermit, V_delegate notPermit) override {
    // Only "n" leaves another request open. "y" and "x" both clear the flag and differ in
    // isPermitted, which Answer sets. The answer is taken first, so that the base class works with
    // the phone's new state.
    mayAskAgain = Answer("request ") == 'n';
    UniAndroidPermission::RequestPremission(permission, onPermit, notPermit);
  }
  void messageBox(std::string_view message, std::string_view button, V_delegate onOkPressed) override {
    shown += button == "OK" ? "box " : "offer ";
    // With the script used up, the box is noted but its onOkPressed is not passed on, so the start
    // waits there. The script "n" thus gives "box request box ": the second box finds no letter
    // left.
    if (!script.empty()) UniAndroidPermission::messageBox(message, button, onOkPressed);
  }
  void gotoSettings(V_delegate onReturn) override {
    Answer("settings ");
    UniAndroidPermission::gotoSettings(onReturn);
  }
  bool HasExpansionFile() override { return hasFile; }
  void DownloadExpansionFile() override { shown += "download "; }
  void Restart() override { shown += "restart "; }

 private:
  char Answer(const char* what) {
    shown += what;
    // On an empty script this reads the terminating zero, which counts as a refusal that permits
    // no further request; erase then does nothing.
    char answer = script[0];
    script.erase(0, 1);
    isPermitted = answer == 'y';
    return answer;
  }
};
const ComponentClass<ScriptedPhone> registered("ScriptedPhone");

class StartUp : public GameTest {
 protected:
  // Anew, on the same data folder.
  void Begin() {
    Engine::Reset();
    Application::SetDataFolder(data.Path());
    Scenes::Open(MainScenes::Loader);
    Frames(2);
  }
  // Dereferences at once, so it may be used only while a V_logos is in the world.
  static V_logos& Logos() { return *World::First<V_logos>(); }
  // Has to follow each Begin, since the phone is added to the owner of the present logos. The
  // texts are copied from the old Instance before the new phone is added and are then handed to
  // it.
  static ScriptedPhone& UsePhone() {
    List<LocalizationLanguage> texts = UniAndroidPermission::Instance->localizations;
    Ref<ScriptedPhone> phone = Logos().Owner().Add<ScriptedPhone>();
    phone->localizations = texts;
    Logos().permissionsManager = phone;
    return *phone;
  }
  static bool IsLoading() { return Logos().loadingScreenObjects[0]->IsActive(); }
  // The menu object does not exist until its scene is loaded, hence the test of the pointer before
  // its use.
  static bool IsInMenu() { return V_Menu::singletone && V_Menu::singletone->Menu->IsActive(); }
  // In seconds; it gives up after ten.
  static float TimeUntil(const std::function<bool()>& holds) {
    int frames = 0;
    for (; frames < 600 && !holds(); ++frames) Frames(1);
    return static_cast<float>(frames) / 60;
  }
  static std::string Words() { return World::Find("Words")->Get<Label>()->Text(); }
};

// The game's own content, but for scenes that a test may damage. Without its texts, it is a phone that keeps
// the game's data from it.
class DamagedStartUp : public StartUp {
 protected:
  void SetUp() override {
    // Tests write into these two folders, so they are copied. The others are only linked, and
    // writing there would reach the game's real content.
    for (const char* folder : {"scenes", "templates"}) content.Copy(folder);
    for (const char* folder :
         {"fonts", "materials", "models", "pictures", "shaders", "sounds", "tables", "ui"})
      content.Link(folder);
  }
  // The engine lets go of the content while the folder still exists; `content` is destroyed only
  // after TearDown.
  void TearDown() override { Engine::Reset(); }

  ContentFolder content;
};

}  // namespace

TEST_F(StartUp, EachLogoHasItsTimeAndThenTheMenuComes) {
  Begin();
  V_logos& logos = Logos();
  float first = 1 + logos.FadingSpeed_In;
  // Counted from the moment the second logo appears, because each TimeUntil starts where the one
  // before it stopped: the first fades out, then the second has its fade and its time.
  float second = logos.FadingSpeed_Out + logos.Show_Logo_Time + logos.FadingSpeed_In;
  EXPECT_NEAR(TimeUntil([&] { return logos.logos[1]->IsActive(); }), first, 0.05f);
  EXPECT_FALSE(logos.logos[0]->IsActive());
  EXPECT_FALSE(World::First<FirebaseMessagingManager>());
  EXPECT_NEAR(TimeUntil(IsLoading), second, 0.08f);
  EXPECT_TRUE(World::First<FirebaseMessagingManager>());
  // The menu may be active while the black screen still covers it, so both are asked for.
  EXPECT_LT(TimeUntil([] { return IsInMenu() && !V_blackScreen::singletone->Owner().IsActive(); }), 1.7f);
}

TEST_F(StartUp, ATapEndsOneLogoAndAHeldKeyAll) {
  // Nothing is released after the press. A held key or pad button therefore goes on to end both
  // logos within the 50 frames, while the left mouse button and the finger, though still down, end
  // only one, and the right button none.
  struct {
    void (*press)();
    int logosEnded;
  } cases[] = {{[] { InputFeed::MouseButton(0, true); }, 1},
               {[] {
                  InputFeed::Finger(1, Touch::Phase::Began, {9, 9});
                },
                1},
               {[] { InputFeed::MouseButton(1, true); }, 0},
               {[] { InputFeed::Key(Keys::Escape, true); }, 2},
               {[] { InputFeed::PadButton(Pad::South, true); }, 2}};
  for (auto [press, logosEnded] : cases) {
    Begin();
    press();
    Frames(50);
    EXPECT_EQ(Logos().currentLogo, logosEnded);
    EXPECT_LT(TimeUntil(IsInMenu), 7) << "no fade that was cut short ends later";
  }
}

TEST_F(StartUp, WithItsDataAtHandItAsksNothing) {
  Begin();
  ScriptedPhone& phone = UsePhone();
  EXPECT_LT(TimeUntil(IsLoading), 6);
  // isPermitted is false on this phone, so it is the readable data that spares the owner the
  // question, not a right already given.
  EXPECT_EQ(phone.shown, "");
}

TEST_F(DamagedStartUp, WithoutItsDataItAsksUntilItIsAllowed) {
  // One start after the other, on the same phone; each of `afresh` on a new one.
  struct {
    bool afresh, mayAskAgain;
    const char *script, *shown;
    bool goesOn;
  } cases[] = {{true, false, "y", "box request ", true},
               {true, false, "nny", "box request box request box request ", true},
               {true, false, "xny", "box request box offer settings offer settings ", true},
               {true, false, "n", "box request box ", false},
               {false, true, "n", "box request box ", false},
               {false, true, "", "offer ", false},
               {false, true, "ny", "offer settings request ", true}};
  for (auto [afresh, mayAskAgain, script, shown, goesOn] : cases) {
    SCOPED_TRACE(shown);
    Begin();
    if (afresh) {
      // The two preferences lie in the data folder and survive Begin; without them the phone
      // counts as one that was never asked.
      Preferences::Delete(UniAndroidPermission::PERMISSIONS_WAS_ASKED_FIRST_TIME);
      Preferences::Delete(UniAndroidPermission::PERMISSIONS_WAS_ASKED_SECOND_TIME);
    }
    ScriptedPhone& phone = UsePhone();
    phone.script = script;
    phone.mayAskAgain = mayAskAgain;
    // The held key ends the logos, so that the questions come within the second that follows.
    InputFeed::Key(Keys::Space, true);
    Frames(60);
    EXPECT_EQ(phone.shown, shown);
    EXPECT_EQ(IsLoading(), goesOn);
  }
}

TEST_F(DamagedStartUp, ASceneThatFailsToLoadEndsInAMessage) {
  // The third case uses this template, so there the scene itself is well formed and only what it
  // refers to is broken.
  content.Write("templates/cut-off.xml", "<object><Ca");
  std::pair<const char*, const char*> cases[] = {
      {"scenes/Game.xml", "<scene><object name='cut off"},
      {"scenes/Game.xml", "<scene><Game.core/><Game.lost/></scene>"},
      {"scenes/Game.xml", "<scene><object><cut-off/></object></scene>"},
      {"scenes/Logos.xml", ""}};
  for (auto [scene, text] : cases) {
    SCOPED_TRACE(text);
    // Each case overwrites one scene and leaves the others as they are, so Game.xml is still
    // damaged when Logos.xml is emptied.
    content.Write(scene, text);
    Engine::Reset();
    // The path is passed as a copy, so that it does not depend on the root being replaced.
    Assets::SetRoot(std::string(Assets::Root()));
    Begin();
    // Asserted, because Words needs the label of this scene and would otherwise dereference
    // nothing.
    ASSERT_LT(TimeUntil([] { return static_cast<bool>(Scenes::Find("LoadFailed")); }), 7);
    EXPECT_TRUE(Words().starts_with("The game cannot start")) << Words();
    // A black screen left over would hide the message.
    EXPECT_FALSE(World::First<V_blackScreen>());
    Frames(60);
    EXPECT_FALSE(Application::IsOver());
  }
}

TEST_F(DamagedStartUp, WithoutEvenThatMessageItEndsRatherThanStayBlack) {
  // With the message scene empty as well there is nothing left to show, and the game has to end by
  // itself within the time.
  for (const char* scene : {"scenes/Game.xml", "scenes/LoadFailed.xml"}) content.Write(scene, "");
  Begin();
  EXPECT_LT(TimeUntil(Application::IsOver), 7);
}

TEST_F(StartUp, SavesThatMayNotBeReadAreLeftAsTheyAre) {
  std::string profile = data.Path() + "2030-05-01-12-00-00/profile.bsf";
  Files::MakeFolder(data.Path() + "2030-05-01-12-00-00");
  // The link names itself: its relative target is looked up in its own folder, so every attempt to
  // open it goes round in a circle and fails.
  std::filesystem::create_symlink("profile.bsf", profile);  // not even root can open that
  Begin();
  ASSERT_TRUE(Scenes::Find("SavesClosed"));
  EXPECT_NE(Words().find(data.Path()), std::string::npos) << Words();
  Close();
  // is_symlink looks at the link without following it. The count below shows that closing has put
  // no new save folder beside the old one either.
  EXPECT_TRUE(std::filesystem::is_symlink(profile));
  EXPECT_EQ(Files::Names(data.Path()).Count(), 1);
}

TEST_F(StartUp, AcceptedTermsAreKeptAndLeadOn) {
  Begin();
  Logos().ShowTermsOfUse();
  EXPECT_TRUE(Words().starts_with("Before you set sail"));
  EXPECT_TRUE(Logos().ButtonAccept->IsActiveInHierarchy() && !Logos().buttonOK->IsActive());
  Logos().OnTermsOfUseAcceptClick();
  // Called directly to pass over the logos, which is why two seconds are enough for the menu.
  Logos().OnSplashScreensEnded();
  EXPECT_LT(TimeUntil(IsInMenu), 2);
  // A second start on the same data folder, to show that the acceptance was stored and not merely
  // remembered.
  Begin();
  EXPECT_EQ(Preferences::GetInt("App_First_Start"), 1);
  EXPECT_TRUE(PreferencesExtra::GetBool(V_logos::IsTermsOfUseAcceptedKey, false));
}

TEST_F(StartUp, MissingDataIsDownloadedWhereThereIsRoom) {
  Begin();
  ScriptedPhone& phone = UsePhone();
  phone.hasFile = false;
  // 219 is one megabyte too few and 220 is just enough, so the two calls pin down the limit.
  Application::SetFreeMegabytes(219);
  Logos().CheckExpansionFile(false);
  EXPECT_TRUE(Words().starts_with("There is no room"));

  Application::SetFreeMegabytes(220);
  Logos().CheckExpansionFile(false);
  phone.hasFile = true;
  // The player comes back twice with the file in place, yet "restart " may appear only once.
  for (bool focused : {false, true, false, true}) Application::SetFocused(focused);
  Frames(1);
  EXPECT_EQ(phone.shown, "download restart ");
}

TEST_F(StartUp, TheServicesStartOneAfterTheOtherByTheRealClock) {
  // The row with FreeGoldAdsLogic keeps the main start busy a second longer than the others. The
  // last row starts no advertising at all, whichever kind is chosen.
  struct {
    int freeGoldAdsCount;
    bool startMaxSDK, useNewADsSDK;
    float busy;
  } cases[] = {{3, true, true, 2.2f}, {0, true, false, 1.2f}, {0, false, true, 1.2f}};
  for (auto [freeGoldAdsCount, startMaxSDK, useNewADsSDK, busy] : cases) {
    Engine::Reset();
    // Set between the reset and the start, because the start already decides by the count whether
    // FreeGoldAdsLogic exists.
    NimbusRemoteSettings::freeGoldAdsCount = freeGoldAdsCount;
    NimbusRemoteSettings::useNewADsSDK = useNewADsSDK;
    Start();
    V_Core::Pause = true;
    World::First<ScriptsStarter>()->startMaxSDK = startMaxSDK;
    EXPECT_TRUE(Analytics::singletone->gamePlaySceneLoaded);
    EXPECT_EQ(static_cast<bool>(World::First<FreeGoldAdsLogic>()), freeGoldAdsCount > 0);
    EXPECT_NEAR(TimeUntil([] { return !ScriptsStarter::IsWorkingMainInit(); }), busy, 0.05f);

    // Frames of one second each: after 39 of them neither advertising service may exist, and after
    // 41 the chosen one must, with the starter itself gone.
    Frames(39, 1);
    EXPECT_FALSE(MaxSdkHolder::singleton || World::First<NimbusADsHolder>());
    Frames(2, 1);
    EXPECT_EQ(static_cast<bool>(MaxSdkHolder::singleton), startMaxSDK && useNewADsSDK);
    EXPECT_EQ(static_cast<bool>(World::First<NimbusADsHolder>()), startMaxSDK && !useNewADsSDK);
    EXPECT_FALSE(World::First<ScriptsStarter>());
  }
}
