/*
 * Turns the words of a script into touches and moves of the mouse. NextPlace makes a pixel of two
 * numbers or of an object's name, and throws when the object cannot be touched. Put feeds one
 * phase and plays a frame, so that the game meets the beginning and the end of a touch in
 * different frames. Where a led finger is stays known between commands, and until it is lifted,
 * taps and holds use finger 1.
 */
#include "tools/drive/finger.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <string_view>
#include <utility>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/ui/in_front.h"
#include "game/world/new_global_map.h"
#include "tools/drive/play.h"
#include "tools/drive/target.h"
#include "tools/drive/words.h"

namespace {

// A control that is dragged wants to be held for a moment first.
constexpr float RestBeforeDrag = 0.3f;
constexpr int DragFrames = 12;

// The chart itself looks which of its signs is touched.
Vec2 PlaceOfSign(const Object& sign) {
  Vec3 pixel = Camera::Main()->WorldToScreen(sign.Position());
  if (!sign.IsActiveInHierarchy() || !Rect{{}, Screen::Size()}.Contains({pixel.x, pixel.y}))
    throw GameError("the screen does not show " + sign.FullName());
  return {pixel.x, pixel.y};
}

Vec2 NextPlace(Words& words) {
  std::string first = words.Next("a place");
  if (auto x = ParseFloat(first)) return {*x, words.NextNumber("the height")};
  // Whoever names something has read what it says.
  while (InFront::IsUnread()) Play::Frames(1);
  Ref<Object> object = Find(first);
  const Ref<NewGlobalMap>& chart = NewGlobalMap::singletone;
  if (chart && object->IsBelow(chart->Owner())) return PlaceOfSign(*object);
  // What leads elsewhere since a moment is locked for another one.
  constexpr int patience = 60;
  TapPlace place = Interface::FindTap(*object);
  // Only a lock is waited for, and at most 60 frames; other obstacles throw at once.
  for (int frame = 0; frame < patience && place.obstacle.ends_with("is locked"); ++frame) {
    Play::Frames(1);
    place = Interface::FindTap(*object);
  }
  if (!place) throw GameError(place.obstacle);
  return place.pixel;
}

// Where the finger that is led is down.
std::optional<Vec2> led;

void Put(Touch::Phase phase, Vec2 place, int finger = 0) {
  InputFeed::Finger(finger, phase, place);
  Play::Frames(1);
}

// While one is led, others tap.
int FreeFinger() { return led ? 1 : 0; }

// Twelve even steps, the last of them exactly at the goal: from 0 to 120 they are 10, 20 and so
// on. The start is left out, since the finger is already there.
void Glide(Vec2 from, Vec2 to) {
  for (int i = 1; i <= DragFrames; ++i)
    Put(Touch::Phase::Moved, Lerp(from, to, static_cast<float>(i) / DragFrames));
}

}  // namespace

void Tap(Words& place) {
  Vec2 at = NextPlace(place);
  Put(Touch::Phase::Began, at, FreeFinger());
  Put(Touch::Phase::Ended, at, FreeFinger());
}

void TapAnything(Words& secondsToDoSo) {
  static Random luck("restless fingers");
  constexpr int Touched = 1, Pause = 24;
  // A touch may end the game, and then no more frames are played. Put would not ask.
  auto wait = [](int frames) {
    if (!Application::IsOver()) Play::Frames(frames);
  };
  int frames = static_cast<int>(secondsToDoSo.NextNumber("the seconds") * Play::FramesPerSecond);
  // A round counts as 25 frames and is not cut short: 30 frames make two rounds, which take 50.
  for (; frames > 0 && !Application::IsOver(); frames -= Touched + Pause) {
    // One random pixel is in the list from the start, so there is something to choose even when no
    // button can be tapped.
    List<Vec2> places{{luck.Range(0.f, Screen::Size().x), luck.Range(0.f, Screen::Size().y)}};
    for (const Button& button : World::All<Button>())
      if (TapPlace place = Interface::FindTap(button.Owner())) places.push_back(place.pixel);
    Vec2 at = places[luck.Range(0, places.Count())];
    InputFeed::Finger(0, Touch::Phase::Began, at);
    wait(Touched);
    InputFeed::Finger(0, Touch::Phase::Ended, at);
    wait(Pause);
  }
}

void Hold(Words& placeAndSeconds) {
  Vec2 at = NextPlace(placeAndSeconds);
  // Read before the finger goes down, so that a missing number does not leave it there.
  float seconds = placeAndSeconds.NextNumber("the seconds");
  Put(Touch::Phase::Began, at, FreeFinger());
  Play::Seconds(seconds);
  Put(Touch::Phase::Ended, at, FreeFinger());
}

void Drag(Words& places) {
  // Both places are found before the touch begins. It is made with finger 0, which Lead uses too.
  Vec2 from = NextPlace(places), to = NextPlace(places);
  Put(Touch::Phase::Began, from);
  Play::Seconds(RestBeforeDrag);
  Glide(from, to);
  Put(Touch::Phase::Ended, to);
}

void Lead(Words& placeOrUp) {
  // While no finger is led, "up" is read as a place.
  if (placeOrUp.Peek() == "up" && led) {
    placeOrUp.Next("up");
    return Put(Touch::Phase::Ended, *std::exchange(led, {}));
  }
  Vec2 to = NextPlace(placeOrUp);
  led ? Glide(*led, to) : Put(Touch::Phase::Began, to);
  led = to;
}

void UseMouse(Words& words) {
  constexpr std::string_view buttons[] = {"left", "right", "middle"};
  std::string first = words.Next("a button or a way");
  if (std::optional<float> x = ParseFloat(first)) {
    Vec2 way{*x, words.NextNumber("the way up")};
    InputFeed::MouseMoved(Input::MousePosition() + way, way);
  } else if (first == "at") {
    Vec2 place = NextPlace(words);
    InputFeed::MouseMoved(place, place - Input::MousePosition());
  } else {
    auto button = std::ranges::find(buttons, first);
    if (button == std::end(buttons)) throw GameError("no button of a mouse is called " + first);
    // Left is 0, right 1 and middle 2. Any word but "down" releases the button.
    InputFeed::MouseButton(static_cast<int>(button - buttons), words.Next("down or up") == "down");
  }
  Play::Frames(1);
}
