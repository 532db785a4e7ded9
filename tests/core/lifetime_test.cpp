/*
 * Checks how long things live. A SingletonBehaviour belongs to its scene, while a Singleton,
 * CommonUtils and running routines go on through a change of scene. A V_delegate skips calls whose
 * owner has been destroyed. Scene tests write a scene file, open it and run one frame before they
 * look at the World.
 */
#include "engine/scene/scenes.h"
#include "game/core/common_utils.h"
#include "game/core/routine_runner.h"
#include "game/core/singleton.h"
#include "game/core/v_delegate.h"
#include "tests/content/folder.h"
#include "tests/core/frames_test.h"

namespace {

class Harbourmaster : public SingletonBehaviour<Harbourmaster> {};
class Admiral : public Singleton<Admiral> {};
class Petitioner : public Component {
 public:
  // Asks while the scene is still being built, before the Admiral of the later object has had its
  // turn.
  void OnCreated() override { Admiral::Instance(); }
};
const ComponentClass<Harbourmaster> harbourmaster("Harbourmaster");
const ComponentClass<Admiral> admiral("Admiral");
const ComponentClass<Petitioner> petitioner("Petitioner");

class LifetimeTest : public FramesTest {
 protected:
  LifetimeTest() { content.Write("scenes/main.txt", "Port"); }

  void Open(const std::string& objects) {
    content.Write("scenes/Port.xml", "<scene>" + objects + "</scene>");
    Reopen();
  }
  static void Reopen() {
    Scenes::Open("Port");
    Frames(1);
  }

  ContentFolder content;
};

Routine Count(int* frames) {
  // Counts after each wait and never ends, so it has to be stopped before the number it points to
  // goes away.
  for (;; ++*frames) co_await NextFrame();
}

}  // namespace

TEST_F(LifetimeTest, TheFirstOfASceneIsItsInstance) {
  Open(R"(<object name="A"><Harbourmaster/></object> <object name="B"><Harbourmaster/></object>
          <object name="C"><PC_Only/></object>)");
  Ref<Harbourmaster> first = Harbourmaster::Instance;
  EXPECT_EQ(first->Owner().Name(), "A");
  // The second one loses its component but the object stays, whereas PC_Only takes the whole
  // object away.
  EXPECT_FALSE(World::Find("B")->Get<Harbourmaster>());
  EXPECT_FALSE(World::Find("C"));
  Reopen();
  EXPECT_FALSE(first);
  EXPECT_TRUE(Harbourmaster::Instance);
}

TEST_F(LifetimeTest, WhatTheProcessHasOnceOutlivesScenes) {
  Ref<Admiral> made = Admiral::Instance();
  // Nobody had made one, so asking created it on an object of its own. That one was first, and the
  // Admiral in the scene has to give way.
  EXPECT_EQ(made->Owner().Name(), "AdmiralSingleton");
  int frames = 0;
  RoutineHandle counting = RoutineRunner::Run(Count(&frames));
  Open(R"(<object name="A"><Admiral/></object> <object><object name="U"><CommonUtils/></object></object>)");
  Ref<CommonUtils> utils = CommonUtils::Singletone;
  Reopen();
  EXPECT_EQ(Admiral::Instance(), made);
  EXPECT_FALSE(World::Find("A")->Get<Admiral>());
  EXPECT_TRUE(utils && utils == CommonUtils::Singletone);
  RoutineRunner::Stop(counting);
  Frames(1);
  // One frame for each of the two openings; the frame after Stop adds nothing.
  EXPECT_EQ(frames, 2);
}

TEST_F(LifetimeTest, OneThatIsAskedForBeforeItsTurnStays) {
  Open(R"(<object><Petitioner/></object> <object name="A"><Admiral/></object>)");
  EXPECT_EQ(Admiral::Instance()->Owner().Name(), "A");
}

TEST_F(LifetimeTest, ADelegateCallsInOrderWhatStillHasAnOwner) {
  Ref<Object> a = Object::Create("a"), b = Object::Create("b");
  std::string calls;
  V_delegate all;
  all();
  all += {a, [&] {
            // Replaces the list that holds this very call and then still uses what it captured.
            // The running round goes on to b, and the second round finds just the new call.
            all = {b, [&] { calls += "new "; }};
            calls += "a ";
          }};
  all += {b, [&] { calls += "b "; }};
  // Taken before the first round, so it keeps the calls of a and b whatever happens to the
  // original.
  V_delegate copy = all;
  all();
  all();
  EXPECT_EQ(calls, "a b new ") << "one that replaces the list does not cut the round short";

  World::DestroyNow(a);
  copy();
  EXPECT_EQ(calls, "a b new b ");
  // True as long as an owner is left; b still lives.
  EXPECT_TRUE(copy);
  World::DestroyNow(b);
  EXPECT_FALSE(copy);
}
