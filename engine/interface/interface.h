#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/scene/ref.h"

class Control;
class Object;
class UiRect;

// Where a finger has to come down to reach an object, or why it cannot.
struct TapPlace {
  Vec2 pixel;
  std::string obstacle;  // "Panel is inactive", "it is covered by Menu/Blocker"

  explicit operator bool() const { return obstacle.empty(); }
};

// The interface as a whole: what lies under fingers, and who hears the keys.
class Interface {
 public:
  // A touch that is over an interface element. The mouse is one while its left button is down.
  static bool IsOver(int finger);
  static bool IsAnyOver();

  // What a touch at this pixel would meet: the foremost graphic that takes hits, else a collider in the
  // world.
  static Ref<Object> ObjectAt(Vec2 pixel);
  static TapPlace FindTap(const Object& object);
  // Empty when nothing stands in the way.
  static std::string WhyNotTappable(const Object& object) { return FindTap(object).obstacle; }

  // The control that hears the keys: an input field or a list that was touched, or what code has chosen.
  static Ref<Control> Selected();
  static void Select(Ref<Control> control);
  // That has heard the keys of this frame. Others leave them alone, also when it has let go of them since.
  static Ref<Control> Listener();
  // Keys are letters now, not commands.
  static bool IsTyping();
  // What a finger does that taps it, whatever lies over it.
  static void Tap(const Ref<Object>& object);
  // Fingers that are down now click on nothing when they are lifted: something else is there since.
  static void ForgetClicks();
  // So long whatever has come or gone by itself is not yet known to the player, in real seconds.
  static constexpr double FirstMoments = 0.9;
  // On what a finger came down last.
  static Ref<Object> LastPressed();
  // This goes, and he has not closed it: whoever still presses there in the first moments means that control
  // alone, and a sheet rather than what lies in the open behind it.
  static void KeepPlaceOf(const UiRect& part);

  // ---- for the engine's loop

  // Hover, press, click, drag, drop and value changes; also pointers on colliders.
  static void HandlePointers();
  // Brings every rectangle up to date.
  static void SettleLayout();
  static void Reset();
};
