/*
 * Compares drawing with models and icons that were asked for ahead and drawing that has to read
 * them on the spot. What is asked for arrives over several calls of Ahead::Deliver, one for each
 * picture, and Ahead::LetGo drops it again. Parcel::LateCount rises when something is read during
 * a draw, so the tests take its difference before and after. The last test plays the same fight
 * undrawn and drawn and expects the same state.
 */
#include "engine/picture/ahead.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/app/screen.h"
#include "engine/assets/shelf.h"
#include "engine/base/random.h"
#include "engine/interface/canvas.h"
#include "engine/picture/camera.h"
#include "engine/picture/card_pictures.h"
#include "engine/picture/gl.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/parcel.h"
#include "engine/picture/picture.h"
#include "engine/scene/state_hash.h"
#include "engine/scene/template.h"
#include "game/events/fights/event_ship_spawner.h"
#include "tests/content/folder.h"
#include "tests/game_test.h"
#include "tests/interface/interface_test.h"

namespace {

constexpr int Way = 6;  // pictures that something is on its way

class AheadTest : public testing::Test {
 protected:
  AheadTest() {
    Screen::SetSize(80, 40);
    if (!Graphics::OpenHidden()) std::abort();
    // Drops what earlier tests have left, or their models would not count as late here.
    Ahead::LetGo(-1);
    EngineLog::SetListener([this](std::string_view text, std::string_view, EngineLog::Kind) { log += text; });
  }
  ~AheadTest() override {
    // The listener holds a pointer to this fixture, so it must go first.
    EngineLog::SetListener({});
    Engine::Reset();
    Screen::SetSize(1280, 720);
  }

  static void Pass(int pictures) {
    while (pictures-- > 0) Ahead::Deliver();
  }
  // How much of it had to be read while it was drawn.
  template <class Draw>
  static int Late(Draw draw) {
    int before = Parcel::LateCount();
    draw();
    return Parcel::LateCount() - before;
  }

  std::string log;
};

// A ball on a black ground.
void ShowBall() {
  Object::Create("camera")->Add<Camera>()->clear = ClearMode::Colour;
  Ref<Object> ball = Object::Create("ball");
  ball->SetPosition({0, 0, 3});
  ball->Add<MeshRenderer>()->mesh = Assets::Load<Mesh>("ball");
}

}  // namespace

TEST_F(AheadTest, AModelLooksTheSameWheneverItIsAskedFor) {
  ShowBall();
  const std::vector<uint8_t> unasked = Picture::Read();
  // Two black pictures would be equal as well, so the ball has to show.
  EXPECT_GT(*std::ranges::max_element(unasked), 100);
  struct Case {
    const char* name;
    bool isAskedFor, isLetGo;
    int pictures, late;
  };
  for (const Case& one :
       {Case{"not asked for", false, false, Way, 1}, Case{"on its way", true, false, 1, 1},
        Case{"there", true, false, Way, 0}, Case{"let go on its way", true, true, Way, 1}}) {
    World::DestroyNow(World::Find("ball"));
    Ahead::LetGo(-1);
    ShowBall();
    // Twice is once.
    for (int i = 0; i < 2 && one.isAskedFor; ++i) Ahead::Ask(*World::Find("ball"));
    if (one.isLetGo) {
      World::DestroyNow(World::Find("ball"));
      Ahead::LetGo(-1);
      ShowBall();
    }
    Pass(one.pictures);
    // The picture is the same in each case, and only the count of late reads differs. After one
    // picture the ball is still on its way and is read at once; after six it is there.
    EXPECT_EQ(Late([&] { EXPECT_EQ(Picture::Read(), unasked) << one.name; }), one.late) << one.name;
  }
}

TEST_F(AheadTest, TheInterfaceLeavesOutWhatIsOnItsWay) {
  std::vector<Asset<Texture>> icons;
  for (const char* name : {"Items/Amber", "Items/AmmoK01", "Items/AmmoK02"})
    icons.push_back(Assets::Load<Texture>(name));
  // Looking for an icon also asks for it, so the first call sets the other two on their way.
  auto seen = [&] {
    return std::ranges::count_if(icons, [](auto& icon) { return CardPictures::Find(icon); });
  };
  Pass(1);
  EXPECT_EQ(seen(), 1) << "one is read at once";
  EXPECT_EQ(seen(), 1) << "and no other in the same picture";
  Pass(Way);
  EXPECT_EQ(Late([&] { EXPECT_EQ(seen(), 3); }), 0);
}

TEST_F(AheadTest, ABrokenFileIsOneLineInTheLog) {
  std::string ball = Assets::ReadFile(Assets::Root() + "models/ball.glb");
  ContentFolder content;
  for (const char* folder : {"shaders", "materials"}) content.Link(folder);
  // The first corner of the first triangle lies in the last part of the file.
  std::fill(ball.end() - 40, ball.end(), '\xff');
  content.Write("models/ball.glb", ball);
  ShowBall();
  Ahead::Ask(*World::Find("ball"));
  Pass(Way);
  Picture::Read();
  EXPECT_NE(log.find("ball.glb cannot be read"), std::string::npos) << log;
  // The first and the last find agree if the words stand there once. They would agree on none too,
  // so the check above is needed.
  EXPECT_EQ(log.find("cannot be read"), log.rfind("cannot be read"));
}

TEST_F(AheadTest, OtherThreadsTouchNoShelf) {
  // Found here first, so that the throw is due to the thread and not to the name. An exception
  // that left the thread would end the program.
  Assets::Find<Texture>("Items/Amber");
  std::thread([] { EXPECT_THROW(Assets::Find<Texture>("Items/Amber"), GameError); }).join();
}

TEST_F(InterfaceTest, WhatAMaskHidesIsNotRead) {
  ASSERT_TRUE(Graphics::OpenHidden());
  Object::Create("camera")->Add<Camera>()->clear = ClearMode::Colour;
  Ref<Object> frame = Make("frame", {0, 0}, {100, 100});
  frame->Ensure<Mask>();
  for (float y : {0.0f, 200.0f})
    Make("icon", {0, y}, {50, 50}, frame)->Get<Image>()->SetSprite(Assets::Load<Sprite>("Items/Amber"));
  // The icons differ, so that reading the hidden one would count as a second. It spans 175 to 225,
  // and the frame ends at 50.
  frame->Child(1)->Get<Image>()->SetSprite(Assets::Load<Sprite>("Items/AmmoK01"));
  Ahead::LetGo(-1);
  int before = Parcel::LateCount();
  Frames();
  Picture::Read();
  EXPECT_EQ(Parcel::LateCount() - before, 1);
}

namespace {

// A game of its own, in which a squadron comes.
class Meeting final : public GameTest {
 public:
  uint64_t Play(bool isDrawn) {
    Screen::SetSize(160, 90);
    // Both games need the same seed, or their states would differ for that reason alone.
    Random::Seed(5);
    atSea = true;
    Start();
    Frames(60);
    EventShipSpawner::SpawnEnemyShip(Squadron::LoneFight({.strength = 200, .faction = 1}), 0, false);
    for (int i = 0; i < 150; ++i) {
      Frames(1);
      if (!isDrawn) continue;
      // Minutes pass, and what is not seen is let go.
      for (int k = 0; k < 50; ++k) Ahead::Deliver();
      if (i % 50 == 0) Picture::Read();
    }
    return StateHash();
  }
  // The base class of tests leaves this abstract, and a Meeting is made by hand.
  void TestBody() override {}
};

}  // namespace

TEST(Ahead, TheGameGoesTheSameWayWithAndWithoutPictures) {
  // Each Meeting is gone at the end of its statement, so the second game starts when the first has
  // been taken down.
  uint64_t unseen = Meeting().Play(false);
  ASSERT_TRUE(Graphics::OpenHidden());
  uint64_t seen = Meeting().Play(true);
  EXPECT_EQ(seen, unseen);
}
