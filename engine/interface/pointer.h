#pragma once

#include "engine/base/math.h"
#include "engine/base/time.h"
#include "engine/scene/ref.h"

class Object;

// A finger, or the mouse, as those see it who are touched.
struct Pointer {
  int finger = 0;
  Vec2 position;            // in pixels
  Vec2 moved;               // since the last frame
  Vec2 pressedAt;           // where it came down
  double pressedSince = 0;  // game time
  bool hasMoved = false;    // too far for a tap
  Ref<Object> over;         // what lies under it
  Ref<Object> pressed;      // what lay there when it came down
  Ref<Object> dragged;

  double SecondsHeld() const { return Time::Game() - pressedSince; }
};

// What components derive from, beside Component, to hear of pointers on their object or on what stands below
// it. Each kind of news goes to the nearest object that wants it, to all of its running components; hovering
// to all on the way. Colliders in the world are touched like controls, where no control lies above them.

class HoverTarget {
 public:
  virtual void OnPointerEnter(const Pointer&) {}
  virtual void OnPointerOver(const Pointer&) {}  // in every frame
  virtual void OnPointerExit(const Pointer&) {}

 protected:
  ~HoverTarget() = default;
};

class PressTarget {
 public:
  virtual void OnPointerDown(const Pointer&) {}
  // Wherever the finger is by then.
  virtual void OnPointerUp(const Pointer&) {}
  // The finger came down and went up here, and dragged nothing in between.
  virtual void OnPointerClick(const Pointer&) {}

 protected:
  ~PressTarget() = default;
};

class DragTarget {
 public:
  // Asked in every frame while a finger rests on it. The first one that says yes, from the inside out, has
  // the drag. To be lifted by holding: return pointer.SecondsHeld() >= 0.2. A finger that moves before that
  // scrolls the list around.
  virtual bool StartsDrag(const Pointer& pointer) { return pointer.hasMoved; }
  virtual void OnDragBegin(const Pointer&) {}
  virtual void OnDrag(const Pointer&) {}  // when the finger has moved
  virtual void OnDragEnd(const Pointer&) {}

 protected:
  ~DragTarget() = default;
};

class DropTarget {
 public:
  // After the end of the drag. `pointer.dragged` was let go over this object.
  virtual void OnDrop(const Pointer& pointer) = 0;

 protected:
  ~DropTarget() = default;
};

class WheelTarget {
 public:
  // As Input::Wheel gives it.
  virtual void OnWheel(float notches) = 0;

 protected:
  ~WheelTarget() = default;
};
