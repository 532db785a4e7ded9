#pragma once

#include <vector>

#include "engine/base/list.h"
#include "engine/interface/control_signal.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

class Image;

// A thing that a resting finger picks up and carries to an AcceptDrop. A short touch is still a tap, and one
// that moves at once scrolls the list around.
class Drag : public UiPart, public DragTarget {
 public:
  ControlSignal<> onDragStartEvent, onDragEndEvent;
  bool makeCopy = false;  // one keeps its place meanwhile, and the thing itself comes back there
  // The thing is carried above all on this. None: among its siblings, which then no layout group may place.
  Ref<Object> setParent;
  Color dragColor;            // of the image and of the targets meanwhile; white leaves the image alone
  Ref<Image> dragColorImage;  // none: its own
  List<Ref<Image>> highlightTargets;  // the places that take it
  Vec2 positionOffset{0, 20};         // of its middle, from the finger
  float dragDelay = 0.2f;             // seconds of game time
  bool upwards = false;               // a swipe up lifts it at once: for a list that scrolls sideways
  Ref<Object> extraData;              // for whoever takes it

  // For whoever takes it and leaves the thing where it was: its picture flies there, instead of home.
  void FlyTo(const UiRect& place) { goal = &place; }

  static void Fields(FieldList& f);
  bool StartsDrag(const Pointer& pointer) override;
  void OnDragBegin(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer&) override;
  void OnDisabled() override { PutDown(); }

 private:
  friend class AcceptDrop;

  // What it was before.
  struct Start {
    Ref<Object> parent;
    int siblingIndex = 0;
    UiPlace place;
    Vec3 scale;
  };

  void LeaveCopy();
  void Tint();
  void Lift();
  void Follow();
  void PutDown();
  void PutBack();
  void SendHome(Ref<Object> ghost, Vec3 from) const;
  static void Fly(Ref<Object> ghost, Ref<const Drag> thing);
  // In the world, and seen from the pivot.
  Vec3 Middle() const;
  Vec2 Finger() const;

  static inline Ref<Drag> carried;   // one at a time: they share their targets
  static inline Ref<Drag> released;  // by the finger, and on its way to whoever takes it

  Start start;
  Ref<Object> copy;
  Ref<const UiRect> goal;
  std::vector<std::pair<Ref<Image>, Color>> tinted;  // with the colours that they had
  Vec2 finger;                                       // in pixels
  Vec2 grip;                                         // from where it belongs to where it is
};

// A place that takes what is carried there.
class AcceptDrop : public Component, public DropTarget {
 public:
  ControlSignal<Ref<Drag>> onDropEvent;

  static void Fields(FieldList& f);
  void OnDrop(const Pointer& pointer) override;
};
