/*
 * Checks when scenes are opened, added and closed, and in what order their components learn of it.
 * Traveller writes its events into the diary, and Frame empties that, runs one frame and returns
 * what was written. Opening is a request that a later frame carries out: Logo asks for Game in its
 * first frame, and the exchange comes in the next.
 */
#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "tests/content/folder.h"

namespace {

// Shared by the tests of this file, so the fixture clears it before each one.
std::string diary;

class Traveller : public Component {
 public:
  std::string to;
  Ref<Object> friendly;
  bool hides = false;
  int frames = 0;

  static void Fields(FieldList& f) {
    f.Content("to", &Traveller::to);
    f.Content("friendly", &Traveller::friendly).Optional();
    f.Content("hides", &Traveller::hides);
  }

  void OnCreated() override {
    diary += Owner().Name() + ":created ";
    // Switches another object off while the scene is still being created. That object is still
    // created, but is neither enabled nor run.
    if (hides) friendly->SetActive(false);
  }
  void OnEnabled() override { diary += Owner().Name() + ":enabled "; }
  void OnFirstRun() override { diary += Owner().Name() + ":first "; }
  void OnFrame() override {
    // The name is cleared after the request, or the scene would be asked for again in each frame.
    if (!to.empty()) Scenes::Open(to);
    to.clear();
    // The old scene has to be there to the end of the frame.
    ++frames;
  }
  void OnDestroyed() override { diary += Owner().Name() + ":destroyed "; }
};
const ComponentClass<Traveller> registered("Traveller");

class ScenesTest : public testing::Test {
 protected:
  ScenesTest() {
    folder.Write("scenes/main.txt", "Logo\nGame\n");
    // The luggage has no Traveller, so it leaves no trace in the diary.
    folder.Write(
        "scenes/Logo.xml",
        "<scene><object name='logo'><Traveller to='Game'/></object><object name='luggage'/></scene>");
    folder.Write("scenes/Game.xml", R"(
      <scene>
        <object name="first"><Traveller friendly="#second" hides="true"/></object>
        <object name="second"><Traveller/></object>
      </scene>)");
    folder.Write("scenes/Islands/Small.xml", "<scene><object name='island'><Traveller/></object></scene>");
    diary.clear();
  }
  ~ScenesTest() override { Engine::Reset(); }

  static std::string Frame() {
    diary.clear();
    Engine::RunFrame(1 / 60.0);
    return diary;
  }

  ContentFolder folder;
};

}  // namespace

TEST_F(ScenesTest, AMainSceneTakesThePlaceOfAllButWhatIsKept) {
  Scenes::Open(0);
  EXPECT_EQ(Frame(), "logo:created logo:enabled logo:first ");
  EXPECT_EQ(Scene::Active()->BuildIndex(), 0);
  Scenes::Add("Islands/Small");
  Ref<Object> luggage = World::Find("luggage"), tag = Object::Create("tag", luggage),
              logo = World::Find("logo");
  // Put under logo first, to show that keeping an object takes it out of a parent that is about to
  // go. Its child tag is kept with it.
  luggage->SetParent(logo);
  luggage->KeepAcrossScenes();
  EXPECT_EQ(Frame(),
            "island:destroyed logo:destroyed first:created second:created first:enabled first:first ")
      << "all are created, even what an earlier one has switched off";
  EXPECT_FALSE(logo);
  EXPECT_TRUE(tag);
  EXPECT_FALSE(luggage->Parent());
  EXPECT_EQ(Scene::Active()->Name(), "Game");
  EXPECT_EQ(Scene::Active()->BuildIndex(), 1);
  // These are first and second; the kept luggage is not counted among the roots of Game.
  EXPECT_EQ(Scene::Active()->Roots().size(), 2u);
  EXPECT_EQ(World::Find("tag"), tag);
}

TEST_F(ScenesTest, OthersAreLoadedBesideIt) {
  Scenes::Open("Game");
  Frame();
  Ref<Scene> game = Scene::Active(), island = Scenes::Add("Islands/Small");
  EXPECT_EQ(Scenes::Find("Islands/Small"), island);
  EXPECT_EQ(island->Roots()[0]->Name(), "island");
  // Adding a scene does not make it active, so a new object still goes to Game. After MakeActive
  // the guard belongs to the island and ends with it.
  EXPECT_EQ(Object::Create("hut")->HomeScene(), game);
  island->MakeActive();
  Ref<Object> guard = Object::Create("guard");
  Scenes::Close(island);
  EXPECT_FALSE(island);
  EXPECT_FALSE(guard) << "what was made while the scene was active goes with it";
  EXPECT_EQ(Scene::Active(), game);
  EXPECT_FALSE(Scenes::Add("Islands/Large"));
}

TEST_F(ScenesTest, ALoadOverSeveralFramesAlwaysTakesAsMany) {
  Scenes::Open("Game");
  Frame();
  // A load takes two frames: progress is 0 before, above 0 after the first, and done after the
  // second. The missing scene is done as well, with an empty result.
  Scenes::LoadingPointer island = Scenes::AddLater("Islands/Small"),
                         missing = Scenes::AddLater("Islands/Large");
  EXPECT_EQ(island->Progress(), 0);
  Frame();
  EXPECT_FALSE(island->IsDone());
  EXPECT_GT(island->Progress(), 0);
  EXPECT_EQ(Frame(), "island:created island:enabled island:first ");
  EXPECT_TRUE(island->IsDone());
  EXPECT_EQ(island->Result(), Scenes::Find("Islands/Small"));
  EXPECT_TRUE(missing->IsDone());
  EXPECT_FALSE(missing->Result());

  // The closing is done after one frame, the opening and the later addition after two. Index 1 is
  // Game, the second line of main.txt.
  Scenes::LoadingPointer closing = Scenes::CloseLater(island->Result()), game = Scenes::OpenLater(1);
  Scenes::LoadingPointer late = Scenes::AddLater("Islands/Small");
  Frame();
  EXPECT_TRUE(closing->IsDone());
  EXPECT_FALSE(Scenes::Find("Islands/Small"));
  Frame();
  EXPECT_TRUE(game->Result());
  EXPECT_TRUE(late->Result()) << "asked for after the new scene, it comes beside it";
}
