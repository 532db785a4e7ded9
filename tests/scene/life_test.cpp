/*
 * Checks the life of objects and components: creation, hooks, copies, searches, removal and
 * routines. Witness components write each hook into a shared diary, and tests compare that text,
 * so both the order and the number of calls count. Frame runs the stages of a frame by hand and
 * returns what was written during it. Objects live in global lists, so the fixture clears them
 * after each test.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/life.h"
#include "engine/scene/routine.h"
#include "engine/scene/routines.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

namespace {

// Shared by all witnesses; cleared before each test and at the start of each Frame.
std::string diary;

void Write(const Component& component, const char* what) { diary += component.Owner().Name() + ":" + what + " "; }

// A component that records its hooks and can be told by a string to switch off, destroy or copy
// something from within one.
class Witness : public Component {
 public:
  std::string onCreated;  // what it does then
  std::string onFrame;
  Ref<Object> friendly;
  List<Ref<Witness>> others;
  int frames = 0;

  // Listing the fields lets a copy carry the values and point its references to the copied
  // objects.
  static void Fields(FieldList& f) {
    f.Content("onCreated", &Witness::onCreated);
    f.Content("onFrame", &Witness::onFrame);
    f.Content("friendly", &Witness::friendly).Optional();
    f.Content("others", &Witness::others).Optional();
  }

  void OnCreated() override {
    // Written before the action, so that the entry stands ahead of what the action causes.
    Write(*this, "created");
    Do(onCreated);
  }
  void OnEnabled() override { Write(*this, "enabled"); }
  void OnFirstRun() override { Write(*this, "first"); }
  void OnFrame() override {
    ++frames;
    Write(*this, "frame");
    Do(onFrame);
  }
  void OnDisabled() override { Write(*this, "disabled"); }
  void OnDestroyed() override {
    // An object must no longer be found by name once this hook runs; if it were, the changed word
    // would fail the comparison.
    Write(*this, World::Find(Owner().Name()) ? "destroyed-but-found" : "destroyed");
  }

 private:
  void Do(const std::string& what) {
    if (what == "switch off") Owner().SetActive(false);
    if (what == "destroy") World::Destroy(Owner());
    if (what == "destroy now") World::DestroyNow(Owner());
    if (what == "make") World::Copy(*friendly);
    // The memory has to be there still.
    frames += 100;
  }
};
const ComponentClass<Witness> registered("Witness");

class Last : public Witness {
 public:
  void OnFrame() override { Write(*this, "last"); }
};
// The base class given here lets a search for Witness find a Last as well; 10 puts its hooks
// behind those without a number.
const ComponentClass<Last, Witness> registeredLast("Last", 10);

class LifeTest : public testing::Test {
 protected:
  LifeTest() { diary.clear(); }
  ~LifeTest() override {
    Life::Clear();
    FrameClock::Reset();
  }

  // The order matters: first runs come before frame hooks, and removal comes after hooks and
  // routines, so that an object marked in a hook lasts until all have run.
  static std::string Frame() {
    diary.clear();
    FrameClock::BeginFrame(1 / 60.0);
    Life::RunFirstRuns();
    Life::RunHooks(ComponentType::Frame);
    Routines::ResumeDue();
    Life::Remove();
    Life::EndFrame();
    return diary;
  }
  static Ref<Witness> Make(const char* name, const char* onFrame = "", Ref<Object> parent = {}) {
    Ref<Witness> witness = Object::Create(name, parent)->Add<Witness>();
    // Set after Add, when creation and enabling are already in the diary, so it first takes effect
    // in a frame.
    witness->onFrame = onFrame;
    return witness;
  }
};

}  // namespace

TEST_F(LifeTest, HooksComeInOrder) {
  Make("a");
  EXPECT_EQ(diary, "a:created a:enabled ");
  EXPECT_EQ(Frame(), "a:first a:frame ");
  World::Find("a")->SetActive(false);
  // The disabling was noted outside the frame and Frame clears the diary first, so nothing
  // remains.
  EXPECT_EQ(Frame(), "");
}

TEST_F(LifeTest, ComponentsWithAnOrderNumberWaitForTheOthers) {
  Object::Create("z")->Add<Last>();
  Make("a");
  // z was made first but comes last in each stage because of its number.
  EXPECT_EQ(Frame(), "a:first z:first a:frame z:last ");
  EXPECT_EQ(World::First<Witness>()->Owner().Name(), "z") << "searches go by creation, and find derived classes";
}

TEST_F(LifeTest, WhatIsMadeInAFrameHookFirstRunsInTheNextFrame) {
  Ref<Witness> maker = Make("maker", "make");
  Ref<Object> model = Object::Create("model");
  model->Add<Witness>();
  // Switched off before its first run, so that run is still owed when it is switched on. The copy
  // made meanwhile by the maker is inactive too and stays out of the diaries below.
  model->SetActive(false);
  maker->friendly = model;
  Frame();
  maker->onFrame = "";
  model->SetActive(true);
  EXPECT_EQ(Frame(), "model:first maker:frame model:frame ");
  Ref<Object> copy = World::Copy(*model);
  EXPECT_EQ(copy->Name(), "model(Clone)");
  EXPECT_EQ(Frame(), "model(Clone):first maker:frame model:frame model(Clone):frame ");
}

// Both ways must give the same diary, although "destroy now" ends the object while its hook is
// still running. The child goes with it, and references to either become empty.
TEST_F(LifeTest, AnObjectMayEndItselfInItsOwnFrameHook) {
  for (const char* way : {"destroy", "destroy now"}) {
    Ref<Witness> witness = Make("a", way);
    Ref<Object> child = Object::Create("child", witness->Owner());
    EXPECT_EQ(Frame(), "a:first a:frame a:disabled a:destroyed ") << way;
    EXPECT_FALSE(witness) << way;
    EXPECT_FALSE(child) << way;
    EXPECT_THROW(witness->Get<Witness>(), NullReference);
  }
}

TEST_F(LifeTest, TheDyingAreFoundUntilTheirRemovalButAreNoChildrenAnyMore) {
  Ref<Object> parent = Object::Create("parent");
  Ref<Object> first = Object::Create("first", parent), second = Object::Create("second", parent);
  first->Add<Witness>();
  World::Destroy(first);
  // Asking twice must not end it twice: the diary below has one "disabled" and one "destroyed".
  World::Destroy(first);
  EXPECT_TRUE(first);
  EXPECT_EQ(World::Find("first"), first);
  EXPECT_EQ(parent->ChildCount(), 1);
  EXPECT_EQ(parent->Child(0), second);
  EXPECT_EQ(Frame(), "first:disabled first:destroyed ");
  EXPECT_FALSE(World::Find("first"));
  World::DestroyNow(second);
  EXPECT_FALSE(second);
  // With both gone, even index 0 is out of range.
  EXPECT_THROW(parent->Child(0), IndexOutOfRange);
}

TEST_F(LifeTest, TheDyingGoWithTheirParent) {
  Ref<Object> parent = Object::Create("parent");
  Ref<Witness> child = Make("child", "", parent);
  // The child already waits for removal when its parent is destroyed at once. Its hooks must come
  // now, and just once.
  World::Destroy(Ref<Object>(child->Owner()));
  diary.clear();
  World::DestroyNow(parent);
  EXPECT_EQ(diary, "child:disabled child:destroyed ");
  EXPECT_FALSE(child);
  // The removal at the end of this frame must cope with a child that was waiting and is already
  // gone.
  Frame();
}

TEST_F(LifeTest, AllOfACopyIsCreatedBeforeAnythingOfItIsEnabled) {
  Object* root = Template::NewPrototype("root");
  auto* first = static_cast<Witness*>(root->Add(TypeOf<Witness>()));
  Object* child = Template::NewPrototype("child", root);
  auto* second = static_cast<Witness*>(child->Add(TypeOf<Witness>()));
  Ref<Object> outside = Object::Create("outside");
  // Acts in the very first hook of the copy: the child must still be created, but nothing may be
  // enabled under a root that is off.
  first->onCreated = "switch off";
  // References inside the template, even to the component itself, must lead to the copies; the one
  // to outside must stay as it is.
  first->friendly = child;
  first->others = {second, first};
  second->friendly = outside;
  Template model("test", root);
  EXPECT_EQ(diary, "") << "templates live no life";
  EXPECT_FALSE(World::Find("root"));

  Ref<Object> copy = World::Copy(model);
  EXPECT_EQ(diary, "root(Clone):created child:created ") << "even what an earlier hook switched off";
  Ref<Witness> witness = copy->Get<Witness>();
  EXPECT_EQ(witness->friendly, copy->Child(0));
  EXPECT_EQ(witness->others[0], copy->Child(0)->Get<Witness>());
  EXPECT_EQ(witness->others[1], witness);
  EXPECT_EQ(witness->others[0]->friendly, outside);
  diary.clear();
  copy->SetActive(true);
  EXPECT_EQ(diary, "root(Clone):enabled child:enabled ");
}

TEST_F(LifeTest, NamesAndTagsFindOnlyTheActiveInOrderOfCreation) {
  Ref<Object> a = Object::Create("ball"), b = Object::Create("ball"), c = Object::Create("stone");
  // Tagged in another order than created, to show that the order of tagging does not matter.
  for (auto& object : {b, a, c}) object->SetTag("cball");
  a->SetActive(false);
  EXPECT_EQ(World::Find("ball"), b);
  // Switched on again it comes before b, so an object keeps its place by creation.
  a->SetActive(true);
  c->SetName("ball");
  EXPECT_EQ(World::Find("ball"), a);
  EXPECT_FALSE(World::Find("stone"));
  std::vector<Ref<Object>> found;
  for (Object& ball : World::Tagged("cball")) {
    found.emplace_back(ball);
    // Loops survive what happens in them.
    World::DestroyNow(Ref<Object>(ball));
    Object::Create("late")->SetTag("cball");
    // Each turn adds a new match that the loop then reaches, so it would not end by itself: three
    // first objects and two late ones make five.
    if (found.size() == 5) break;
  }
  EXPECT_EQ(found.size(), 5u);
}

TEST_F(LifeTest, RoutinesWaitForTheirTimeAndEndWithTheirObject) {
  // Static, because the functions of a local struct cannot use ordinary local variables of the
  // test.
  static std::string steps;
  steps.clear();
  struct Work {
    static Routine Inner() {
      steps += "inner ";
      co_await NextFrame();
      steps += "end ";
    }
    static Routine Outer(Ref<Component> owner) {
      steps += "start ";
      RoutineHandle inner = owner->Start(Inner());
      // Inner ends in the next frame, and Outer goes on in that same frame.
      co_await Finished(inner);
      steps += "after ";
      co_await GameSeconds(0.1f);
      steps += "game ";
      co_await RealSeconds(0.1f);
      steps += "real ";
      // The routine's own object goes off while it runs: it continues to its next wait and ends
      // there.
      owner->Owner().SetActive(false);
      steps += "finishes ";
      co_await NextFrame();
      steps += "never ";
    }
  };
  Ref<Witness> owner = Make("a");
  RoutineHandle routine = owner->Start(Work::Outer(owner));
  // A routine runs at once up to its first wait, the inner one included.
  EXPECT_EQ(steps, "start inner ");
  Frame();
  EXPECT_EQ(steps, "start inner end after ");
  Time::SetScale(0);
  for (int i = 0; i < 10; ++i) Frame();
  EXPECT_EQ(steps, "start inner end after ");
  Time::SetScale(1);
  // 0.1 seconds are about six frames of a sixtieth; seven leave room for rounding.
  for (int i = 0; i < 7; ++i) Frame();
  EXPECT_EQ(steps, "start inner end after game ");
  // Real seconds pass at scale 0 as well.
  Time::SetScale(0);
  for (int i = 0; i < 7; ++i) Frame();
  // Switching the object on again must not revive the ended routine.
  owner->Owner().SetActive(true);
  Frame();
  EXPECT_EQ(steps, "start inner end after game real finishes ");
  EXPECT_FALSE(routine.IsRunning());
}
