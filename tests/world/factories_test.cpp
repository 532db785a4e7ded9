/*
 * Checks how two factories load content by name and report it. Requests are queued with Ask,
 * frames pass so that the loading can go on, and the answers gather in one string, which shows
 * their order as well as an answer that did not come.
 */
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/world/resources_factory.h"
#include "game/world/scenes_factory.h"
#include "tests/content/folder.h"
#include "tests/core/frames_test.h"

namespace {

class Factories : public FramesTest {
 protected:
  // Asks, and writes down what it hears.
  void Ask(LoadingQueue& factory, const std::string& id) {
    factory.Preload(id, factory, [this](const std::string& name, Ref<Object> loaded) {
      // A template is reported without an object and leaves "Goat ", a scene comes with its root
      // and leaves "Cave:Dragon ".
      heard += name + (loaded ? ":" + loaded->Name() + " " : " ");
    });
  }

  ContentFolder folder;
  std::string heard;
};

}  // namespace

TEST_F(Factories, KeepWhatTheyLoadAndPassOverWhatIsMissing) {
  for (const char* name : {"Goat", "Hen"})
    folder.Write("templates/Farm/" + std::string(name) + ".xml", "<object/>");
  Ref<ResourcesFactory> factory = Object::Create("Farm")->Add<ResourcesFactory>();
  factory->folder = "Farm";
  // Four requests bring two answers: the second Goat is not reported again, and Unicorn, which has
  // no file, is passed over in silence.
  for (const char* id : {"Goat", "Unicorn", "Goat", "Hen"}) Ask(*factory, id);
  EXPECT_FALSE(factory->GetAsset("Goat", false));
  Frames(5);
  EXPECT_EQ(heard, "Goat Hen ");
  EXPECT_TRUE(factory->LoadingDone());
  Ref<Object> goat = factory->GetAsset("Goat", false);
  EXPECT_FALSE(goat->IsActive());
  Ask(*factory, "Goat");
  Frames(2);
  EXPECT_EQ(heard, "Goat Hen ");

  factory->DestroyAll();
  // The Ref turns empty once its object is destroyed; with true, GetAsset brings a Goat again at
  // once, with no frame between.
  EXPECT_FALSE(goat);
  EXPECT_TRUE(factory->GetAsset("Goat", true));
}

TEST_F(Factories, PassOverASceneWithTwoRoots) {
  folder.Write("scenes/Twins.xml", "<scene><object name='a'/><object name='b'/></scene>");
  folder.Write("scenes/Cave.xml", "<scene><object name='Dragon'/></scene>");
  Ref<ScenesFactory> factory = Object::Create("Caves")->Add<ScenesFactory>();
  for (const char* id : {"Twins", "Nowhere", "Cave"}) Ask(*factory, id);
  for (int frame = 0; frame < 60 && !factory->LoadingDone(); ++frame) Frames(1);
  EXPECT_EQ(heard, "Cave:Dragon ");
  Frames(10);
  EXPECT_FALSE(Scenes::Find("Twins"));
  factory->UnloadScene(Scenes::Find("Cave"));
  Frames(10);
  EXPECT_FALSE(Scenes::Find("Cave"));
}
