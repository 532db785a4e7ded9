/*
 * Checks what fingers and the mouse meet, which objects hear of it and in what order, and how
 * controls look and sound meanwhile. A test puts Witness components or button listeners on
 * objects, sends touches through the fixture, and compares the text that they append to the shared
 * diary. The helpers of TapTest empty the diary first, so a result holds just the frames they ran.
 * Other tests ask Interface directly what lies at a pixel or why an object cannot be tapped, or
 * read the collected picture.
 */
#include "engine/interface/control.h"
#include "engine/interface/drawn.h"
#include "engine/interface/interface.h"
#include "engine/interface/press.h"
#include "engine/interface/toggle.h"
#include "engine/physics/collider.h"
#include "engine/picture/camera.h"
#include "engine/scene/call.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "tests/interface/interface_test.h"

namespace {

// It outlives the single test, which is why the fixture's constructor clears it. Entries read
// "name:event " with a space after each, and the order of the words is the order of the calls.
std::string diary;

// Hears everything, and writes it down with the name of its object.
class Witness : public Component,
                public HoverTarget,
                public PressTarget,
                public DragTarget,
                public DropTarget {
 public:
  // Chooses when a drag starts: 0 as soon as the pointer counts as moved, above 0 once it has been
  // held for that many seconds, below 0 not at all.
  float hold = 0;
  // When set, a click destroys the object that hears it.
  bool ends = false;

  // Only Note is listed here, so that a button can call it the way content binds an operation.
  static void Fields(FieldList& f) { f.Operation("Note", &Witness::Note); }
  void Note() { Write("bound"); }

  void OnPointerEnter(const Pointer&) override { Write("enter"); }
  void OnPointerExit(const Pointer&) override { Write("exit"); }
  void OnPointerDown(const Pointer&) override { Write("down"); }
  void OnPointerUp(const Pointer&) override { Write("up"); }
  void OnPointerClick(const Pointer&) override {
    if (ends) World::DestroyNow(Ref<Object>(Owner()));
    Write("click");
  }
  bool StartsDrag(const Pointer& pointer) override {
    return hold > 0 ? pointer.SecondsHeld() >= hold : hold == 0 && pointer.hasMoved;
  }
  void OnDragBegin(const Pointer&) override { Write("begin"); }
  void OnDragEnd(const Pointer&) override { Write("end"); }
  // The object under the pointer writes this, with the name of what was dragged: a card let go
  // over a slot gives "slot:drop-card ".
  void OnDrop(const Pointer& pointer) override { Write("drop-" + pointer.dragged->Name()); }

 private:
  void Write(const std::string& what) { diary += Owner().Name() + ":" + what + " "; }
};
const ComponentClass<Witness> registered("PointerWitness");

class TapTest : public InterfaceTest {
 protected:
  TapTest() { diary.clear(); }

  // What was heard in the next frame.
  static std::string Frame() {
    diary.clear();
    Frames();
    return diary;
  }
  static std::string Frame(Touch::Phase phase, Vec2 place) {
    diary.clear();
    Touch(phase, place);
    return diary;
  }
  // Covers both frames of the tap, so entering and leaving are in the result beside down, up and
  // click.
  static std::string Tapped(Vec2 place = {}) {
    diary.clear();
    Tap(place);
    return diary;
  }
};

}  // namespace

TEST_F(TapTest, ASecondQuickTapDoesNotReachWhatTheFirstHasUncovered) {
  Make("Shop")->Add<Witness>();
  // Made last, it lies over Shop and takes the first tap, which destroys it and uncovers Shop
  // under the same place.
  Make("Cross")->Add<Witness>()->ends = true;
  EXPECT_NE(Tapped().find("Cross:click"), std::string::npos);
  EXPECT_EQ(Tapped().find("Shop:down"), std::string::npos);
  // Half a second at 60 frames per second is enough for the place to be free again.
  Frames(30);
  EXPECT_NE(Tapped().find("Shop:click"), std::string::npos);
}

// Here nothing lies under the page that has closed. A tap on the empty place still counts as one
// on the interface after 40 frames, so that it does not go to the game behind, and no longer does
// after 60 more.
TEST_F(TapTest, ASecondTapInTheFirstMomentsDoesNotReachTheOpenWhereAPageHasClosed) {
  Make("Page")->Add<Witness>()->ends = true;
  Tap({});
  auto isForPage = [] {
    // The question is asked while the finger is down, and the finger is lifted before returning so
    // that the next call starts afresh.
    Touch(Touch::Phase::Began, {});
    bool isTaken = Interface::IsAnyOver();
    Touch(Touch::Phase::Ended, {});
    return isTaken;
  };
  Frames(40);
  EXPECT_TRUE(isForPage());
  Frames(60);
  EXPECT_FALSE(isForPage());
}

TEST_F(TapTest, AFingerThatRestsClicksOnNothingAfterSomethingElseHasCome) {
  Make("a")->Add<Witness>();
  Touch(Touch::Phase::Began, {});
  // Forgetting comes between down and up: the object still hears that the finger left, but no
  // click. The next tap clicks as usual, so only the press under way was dropped.
  Interface::ForgetClicks();
  EXPECT_EQ(Frame(Touch::Phase::Ended, {}), "a:up a:exit ");
  EXPECT_NE(Tapped().find("a:click"), std::string::npos);
}

TEST_F(TapTest, AButtonRunsWhatContentBoundThenWhatCodeAdded) {
  Ref<Object> object = Make("a");
  // It stands 300 to the side, out of reach of the taps, so what it writes comes from the bound
  // call alone.
  Ref<Witness> witness = Make("owner", {300, 0})->Add<Witness>();
  Ref<Button> button = object->Add<Button>();
  button->clicked.calls.push_back({witness, *witness->Type().Fields().FindOperation("Note"), {}});
  button->clicked.Add(witness, [] { diary += "first "; });
  button->clicked.Add(canvas, [] { diary += "second "; });

  EXPECT_EQ(Tapped(), "owner:bound first second ");
  // Muting silences the bound call, and Remove takes away what was added under that owner, here
  // "second". Only "first" is left.
  button->clicked.MuteBound(true);
  button->clicked.Remove(canvas);
  EXPECT_EQ(Tapped(), "first ");
  // Sound again before its target goes, so that the silence below is due to the missing owner and
  // not to the muting. The witness owned both the bound call and "first".
  button->clicked.MuteBound(false);
  World::DestroyNow(Ref<Object>(witness->Owner()));
  EXPECT_EQ(Tapped(), "") << "listeners go with their owners";

  // The first listener destroys the button while its click is being run. The one after it still
  // gets its turn, and the reference to the button is empty afterwards.
  button->clicked.Add(canvas, [object] { World::DestroyNow(object); });
  button->clicked.Add(canvas, [] { diary += "last "; });
  EXPECT_EQ(Tapped(), "last ") << "it may end in its own click";
  EXPECT_FALSE(button);
}

TEST_F(TapTest, ThereAreThreeLocksAndEachAnswersForItself) {
  Ref<Object> below = Make("below"), group = Make("group"), object = Make("a", {}, {100, 100}, group);
  below->Add<Witness>();
  Ref<Button> button = object->Add<Button>();
  Ref<CanvasGroup> outer = group->Add<CanvasGroup>();
  // The group's own image lies in the same place; without hits it cannot be mistaken for the
  // object or for what covers it.
  group->Get<Image>()->takesHits = false;
  button->clicked.Add(button, [] { diary += "clicked "; });
  auto why = [&] { return Interface::WhyNotTappable(*object); };
  EXPECT_EQ(why(), "");

  // Each lock is closed alone and opened again before the next, so that every answer names one
  // cause. The image goes on taking hits, which is why "below" hears nothing.
  button->interactable = false;
  EXPECT_EQ(Tapped(), "") << "it does nothing, but still covers what lies below";
  EXPECT_EQ(why(), "canvas/group/a is locked");
  // The tap before left the diary empty, so the one entry comes from this call.
  button->Click();
  EXPECT_EQ(diary, "clicked ") << "code may click whatever the state is";
  button->interactable = true;

  outer->interactable = false;
  EXPECT_EQ(Tapped(), "");
  EXPECT_EQ(why(), "the group canvas/group is locked");
  outer->interactable = true;

  // Switching the component off stops the click as well, yet the image still stands in the way of
  // what lies below.
  button->SetEnabled(false);
  EXPECT_EQ(Tapped(), "");
  EXPECT_EQ(why(), "the Button of canvas/group/a is switched off");
  button->SetEnabled(true);

  object->Get<Image>()->takesHits = false;
  // The pause lets the guard against quick second taps run out; without it "below", newly met at
  // this place, would not be reached.
  Frames(30);
  EXPECT_EQ(Tapped(), "below:enter below:down below:up below:click below:exit ");
  EXPECT_EQ(why(), "canvas/group/a is covered by canvas/below");
  object->Get<Image>()->takesHits = true;
  // The image takes hits again, but its group now lets them through for all that it holds, so the
  // object below is still the one met.
  outer->blocksHits = false;
  EXPECT_EQ(why(), "canvas/group/a is covered by canvas/below");
  outer->blocksHits = true;

  // The answer names the group, as that is where the chain is switched off, and not the object
  // asked about.
  group->SetActive(false);
  EXPECT_EQ(why(), "canvas/group is inactive");
  group->SetActive(true);
  Frames(30);
  EXPECT_EQ(Tapped(), "clicked ");
}

TEST_F(TapTest, ASecondQuickTapDoesNotReachWhatHasSlidUnderTheFinger) {
  Make("Learn")->Add<Witness>();
  Ref<Object> skill = Make("Skill");
  skill->Add<Witness>();
  EXPECT_NE(Tapped().find("Skill:click"), std::string::npos);
  // The cover moves away instead of being destroyed, and the tap that follows is kept from what it
  // uncovers just the same.
  UiRect::Of(*skill)->SetAnchoredPosition({500, 0});
  EXPECT_EQ(Tapped().find("Learn:down"), std::string::npos);
  Frames(30);
  EXPECT_NE(Tapped().find("Learn:down"), std::string::npos);
}

TEST_F(TapTest, TheForemostIsMet) {
  Ref<Object> a = Make("a"), b = Make("b", {20, 0});
  // ObjectAt wants a pixel, so half of the screen is added to a place seen from its middle.
  auto at = [](Vec2 point) {
    Ref<Object> met = Interface::ObjectAt(point + Vec2{575, 300});
    return met ? met->Name() : "none";
  };
  // "a" spans -50 to 50 and "b" -30 to 70. At 0 they overlap and the later sibling wins; at -40
  // there is only "a", and at -51 neither.
  EXPECT_EQ(at({}), "b");
  EXPECT_EQ(at({-40, 0}), "a");
  EXPECT_EQ(at({-51, 0}), "none");
  // An index beyond the last child simply puts it last, and so in front.
  a->SetSiblingIndex(5);
  EXPECT_EQ(at({}), "a");
  b->Add<Canvas>()->SetOwnOrder(true);
  EXPECT_EQ(at({}), "b") << "a canvas of its own comes after the one it was taken from";
  b->Get<Canvas>()->SetOrder(-1);
  EXPECT_EQ(at({}), "a");
  World::DestroyNow(Ref<Component>(b->Get<Canvas>()));
  World::Destroy(a);
  EXPECT_EQ(at({}), "b");

  // A negative padding widens the area and a positive one narrows it: -30 to 70 becomes -40 to 40.
  // So -35 is met and 45 is not.
  b->Get<Image>()->hitPadding = {-10, 0, 30, 0};
  EXPECT_EQ(at({-35, 0}), "b");
  EXPECT_EQ(at({45, 0}), "none");
  b->SetLocalEuler({0, 0, 45});
  // With no width left there is no area to meet, not even at its own middle.
  b->SetLocalScale({0, 1, 1});
  EXPECT_EQ(at({20, 0}), "none");

  // The window spans 150 to 250 and "inner" 200 to 300. At 260 "inner" sticks out and is met until
  // the mask cuts it off at the window's edge; at 240 it is still met.
  Ref<Object> window = Make("window", {200, 0});
  Make("inner", {50, 0}, {100, 20}, window);
  EXPECT_EQ(at({260, 0}), "inner");
  window->Add<Mask>();
  EXPECT_EQ(at({260, 0}), "none");
  EXPECT_EQ(at({240, 0}), "inner");
}

TEST_F(TapTest, OnlyWhatWasPressedIsClicked) {
  Ref<Object> a = Make("a"), b = Make("b", {200, 0});
  // It refuses to be dragged, so the finger can slide off it and the test sees plain leaving and
  // entering.
  a->Add<Witness>()->hold = -1;
  b->Add<Witness>();
  EXPECT_EQ(Frame(Touch::Phase::Began, {}), "a:enter a:down ");
  EXPECT_TRUE(Interface::IsOver(1));
  EXPECT_FALSE(Interface::IsOver(0));
  EXPECT_EQ(Frame(Touch::Phase::Moved, {200, 0}), "a:exit b:enter ");
  // "b" was entered but not pressed, so it gets neither up nor click; "a" was pressed but is no
  // longer under the finger, so it gets up without a click.
  EXPECT_EQ(Frame(Touch::Phase::Ended, {200, 0}), "a:up b:exit ");
  EXPECT_TRUE(Interface::IsOver(1)) << "the whole frame sees the finger go";
  Frame();
  EXPECT_FALSE(Interface::IsAnyOver());

  a->Get<Witness>()->ends = true;
  EXPECT_EQ(Tapped(), "a:enter a:down a:up a:click ") << "it may end itself in its own click";
  EXPECT_FALSE(a);
}

TEST_F(TapTest, AFingerThatRestsLiftsTheCardAndOneThatMovesScrollsTheList) {
  Ref<Object> list = Make("list", {}, {200, 200}), card = Make("card", {}, {50, 50}, list),
              slot = Make("slot", {300, 0});
  list->Add<Witness>();
  // The card wants 0.09 seconds of rest, while the list around it goes with the first movement.
  // Both are asked about the same finger, and the one whose condition is met first takes it.
  card->Add<Witness>()->hold = 0.09f;
  slot->Add<Witness>();
  // Entering is told to the card and the list around it, the press only to the innermost.
  EXPECT_EQ(Frame(Touch::Phase::Began, {}), "card:enter list:enter card:down ");
  EXPECT_EQ(Frame(Touch::Phase::Moved, {5, 0}), "") << "still a tap";
  // After 5 units the finger did not yet count as moved. At 20 it does, and as the card has not
  // been held long enough, its press is given up and the list takes the drag.
  EXPECT_EQ(Frame(Touch::Phase::Moved, {20, 0}), "card:up list:begin ");
  EXPECT_EQ(Frame(Touch::Phase::Ended, {20, 0}), "list:end card:drop-list card:exit list:exit ");

  Touch(Touch::Phase::Began, {});
  // Five frames are 0.083 seconds, still short of 0.09; the sixth makes 0.1, and the card is
  // lifted.
  Frames(5);
  EXPECT_EQ(Frame(), "card:up card:begin ");
  card->Add<CanvasGroup>()->blocksHits = false;
  // The finger ends at a new place without a Moved before it, so one frame has to tell everything
  // in order: leaving the old, entering the new, the end of the drag, then the drop.
  EXPECT_EQ(Frame(Touch::Phase::Ended, {300, 0}),
            "card:exit list:exit slot:enter card:end slot:drop-card slot:exit ");
}

TEST_F(TapTest, WhatStandsInTheWorldIsMetThroughItsCamera) {
  Ref<Camera> eye = Object::Create("eye")->Add<Camera>();
  eye->Owner().SetPosition({0, 0, -10});
  Ref<Object> ship = Object::Create("ship"), marker = Object::Create("marker", ship);
  ship->SetPosition({2, 0, 0});
  // At a hundredth of its size, the icon's 50 units are half a unit in the world.
  marker->SetLocalScale({0.01f, 0.01f, 1});
  const ComponentType& type = TypeOf<Canvas>();
  Component* sheet = marker->Add(type);
  *static_cast<bool*>(type.Fields().Find("inWorld")->In(sheet)) = true;
  sheet->OnFieldsSet();
  Ref<Object> icon = Make("icon", {}, {50, 50}, marker);
  Vec3 seen = eye->WorldToScreen({2, 0, 0});
  EXPECT_EQ(Interface::ObjectAt({seen.x, seen.y}), icon);
  EXPECT_TRUE(Interface::FindTap(*icon));
  EXPECT_NEAR(Interface::FindTap(*icon).pixel.x, seen.x, 0.01f);
  // What the camera leaves out of its picture must not be met either. The mask has every bit but
  // that of layer 3, and -1 sets them all again.
  icon->SetLayer(3);
  eye->cullingMask = ~(1 << 3);
  EXPECT_FALSE(Interface::ObjectAt({seen.x, seen.y}));
  eye->cullingMask = -1;
  // Wide enough to cover the pixel at which the icon is seen.
  Ref<Object> hud = Make("hud", {200, 0}, {900, 900});
  EXPECT_EQ(Interface::ObjectAt({seen.x, seen.y}), hud) << "the screen lies in front of the world";
}

TEST_F(TapTest, ThePictureGetsStatesAlphaAndMasks) {
  Ref<Object> group = Make("group"), object = Make("a", {}, {100, 40}, group);
  Make("child", {}, {10, 10}, object);
  Ref<Button> button = object->Add<Button>();
  button->colors.pressed = {0.5f, 0.5f, 0.5f, 1};
  button->colors.disabled = {1, 0, 0, 0.5f};
  group->Add<CanvasGroup>()->alpha = 0.5f;
  // With no alpha the group's image drops out of the picture, so graphic 0 is the button and
  // graphic 1 its child.
  group->Get<Image>()->color.a = 0;
  object->Add<Mask>();
  auto color = [](int i) { return CollectDrawn().at(0).graphics.at(static_cast<size_t>(i)).color; };
  EXPECT_EQ(CollectDrawn().at(0).graphics.size(), 2u) << "what cannot be seen is left out";
  EXPECT_EQ(color(0), (Color{1, 1, 1, 0.5f}));
  Touch(Touch::Phase::Began, {});
  // The pressed colour is multiplied by the group's alpha of 0.5. The child keeps its own colour,
  // as it is a picture and no text of the button.
  EXPECT_EQ(color(0), (Color{0.5f, 0.5f, 0.5f, 0.5f}));
  EXPECT_EQ(color(1), (Color{1, 1, 1, 0.5f}));
  // Locking the group while the finger is still down shows the disabled colour at once; its alpha
  // is 0.5 * 0.5 = 0.25.
  group->Get<CanvasGroup>()->interactable = false;
  EXPECT_EQ(color(0), (Color{1, 0, 0, 0.25f}));
  const DrawnCanvas& drawn = CollectDrawn().at(0);
  // The mask cuts its children and not itself, hence -1 for no mask. Its pixels start at 575 - 50
  // and 300 - 20.
  EXPECT_EQ(drawn.graphics[0].mask, -1);
  ASSERT_EQ(drawn.graphics[1].mask, 0);
  EXPECT_EQ(drawn.masks[0].pixels, (Rect{{525, 280}, {100, 40}}));
}

TEST_F(TapTest, ControlsShowTheirStateByPicturesAndOnWhatTheyHold) {
  Ref<Object> object = Make("tab"), inside = Object::Create("inside", object);
  // Pictures of the other states are found by the ending of this one's path: "-down", "-off" and,
  // for a toggle, "-on". With such a picture the face needs no tint.
  object->Get<Image>()->SetSprite(Assets::Load<Sprite>("interface/button"));
  Ref<Label> label = inside->Add<Label>();
  label->onColor = {1, 0, 0, 1};
  Ref<Button> button = object->Add<Button>();
  auto face = [] { return CollectDrawn().at(0).graphics.at(0); };
  auto text = [] { return CollectDrawn().at(0).graphics.at(1); };
  Touch(Touch::Phase::Began, {});
  EXPECT_EQ(face().sprite->path, "interface/button-down");
  EXPECT_EQ(face().color, Color()) << "the picture says it all";
  EXPECT_EQ(text().color, Color());
  button->interactable = false;
  EXPECT_EQ(face().sprite->path, "interface/button-off");
  EXPECT_LT(text().color.a, 1);

  // The button has to go before the toggle comes, so that a single control decides the look of the
  // object.
  World::DestroyNow(button);
  object->Get<Image>()->SetSprite(Assets::Load<Sprite>("interface/tab"));
  object->Add<Toggle>()->SetOn(true);
  EXPECT_EQ(face().sprite->path, "interface/tab-on");
  EXPECT_EQ(text().color, label->onColor);
}

TEST_F(TapTest, APressGivesWayAndIsHeardToItsEnd) {
  Ref<Object> object = Make("button");
  // The leading colons are needed because the fixture has a method Press, which hides the
  // component's name.
  Ref<::Press> press = object->Add<::Press>();
  Link(*press, "body", object);
  press->sound = Assets::Load<Sound>("click");
  press->refused = Assets::Load<Sound>("refused");
  Ref<Button> button = object->Add<Button>();
  // The click switches off the very object that is pressed in, so neither the scale nor the sound
  // may rely on its further frames.
  button->clicked.Add(object, [object] { object->SetActive(false); });
  Touch(Touch::Phase::Began, {});
  Frames(10);
  EXPECT_LT(object->LocalScale().x, 1);
  Touch(Touch::Phase::Ended, {});
  EXPECT_EQ(object->LocalScale().x, 1) << "whoever comes back is as before";
  // Lists what is playing right now, so a second sound at the same time would show in the text
  // too.
  auto heard = [] {
    std::string sounds;
    for (SoundSource& source : World::All<SoundSource>())
      if (source.IsPlaying()) sounds += source.sound->path + " ";
    return sounds;
  };
  EXPECT_EQ(heard(), "click ");
  Frames(60);
  // Once the sound has run out, its source is removed as well.
  EXPECT_EQ(World::First<SoundSource>(), nullptr);

  object->SetActive(true);
  // A locked button still answers a tap, but with the other sound.
  button->interactable = false;
  Tap({});
  EXPECT_EQ(heard(), "refused ");
}

TEST_F(TapTest, AnOrthographicCameraSeesTheInterfaceWhereItIs) {
  Screen::SetSize(2340, 1080);
  Ref<Object> icon = Make("icon", {100, 50});
  Ref<Camera> eye = Object::Create("eye")->Add<Camera>();
  eye->orthographic = true;
  // Half of the interface's height makes one unit of the interface one unit of the camera's
  // picture, so both have to put the icon on the same pixel.
  eye->halfHeight = Screen::InterfaceSize().y / 2;
  eye->Owner().SetPosition({0, 0, -100});
  Vec3 seen = eye->WorldToScreen(icon->Position());
  Vec2 pixel = Interface::FindTap(*icon).pixel;
  EXPECT_NEAR(seen.x, pixel.x, 0.01f);
  EXPECT_NEAR(seen.y, pixel.y, 0.01f);
  // The width stays at 1150 units: 2340 / 1150 pixels to the unit, and 1080 divided by that is
  // 530.77.
  EXPECT_NEAR(canvas->Get<UiRect>()->Height(), 530.77f, 0.01f) << "it follows the screen's shape";
}

TEST_F(TapTest, CollidersInTheWorldAreTouchedWhereNoControlCoversThem) {
  Ref<Camera> eye = Object::Create("eye")->Add<Camera>();
  eye->Owner().SetPosition({0, 0, -10});
  // The collider sits on a child while the witness is on the parent, so the hit has to find its
  // way up to the object that listens.
  Ref<Object> marker = Object::Create("marker"), shape = Object::Create("shape", marker);
  marker->Add<Witness>();
  shape->Add<SphereCollider>()->SetTrigger(true);
  EXPECT_EQ(Tapped(), "marker:enter marker:down marker:up marker:click marker:exit ");
  // The frame in which a finger goes still counts it as over the interface, so the answer here
  // shows that a collider does not count as interface.
  EXPECT_FALSE(Interface::IsAnyOver()) << "the world is no interface";
  EXPECT_EQ(Interface::WhyNotTappable(*marker), "");

  diary.clear();
  for (bool down : {true, false}) {
    InputFeed::MouseMoved({575, 300}, {1, 0});
    InputFeed::MouseButton(0, down);
    Frames();
  }
  // A finger is gone after its up and so exits; the mouse has no such end, and there is no exit
  // until something covers the marker.
  EXPECT_EQ(diary, "marker:enter marker:down marker:up marker:click ") << "the mouse stays over it";
  Ref<Object> cover = Make("cover");
  EXPECT_EQ(Interface::WhyNotTappable(*marker), "marker is covered by canvas/cover");
  EXPECT_EQ(Frame(), "marker:exit ");
  World::DestroyNow(cover);
  // The layer is changed on the shape and not on the marker: the collider's own layer decides
  // whether the camera lets it be hit.
  shape->SetLayer(4);
  eye->cullingMask = ~(1 << 4);
  EXPECT_EQ(Interface::WhyNotTappable(*marker), "marker takes no hits");
}
