#pragma once

#include "engine/interface/drawing_order.h"
#include "engine/interface/ui_rect.h"

class Camera;

// A sheet with everything that is drawn below its object. The outermost one covers the screen, with the
// origin of the world's positions in the middle, or stands in the world, where a camera sees it. A canvas
// inside another one can be lifted out of its place among the others.
class Canvas final : public SizeRule {
 public:
  // Higher ones lie in front; what stands in the world lies behind what covers the screen. Only the outermost
  // canvas has an order, and those with `ownOrder`.
  int Order() const { return order; }
  void SetOrder(int next);
  bool HasOwnOrder() const { return ownOrder; }
  void SetOwnOrder(bool own);
  bool takesHits = true;
  // That shows a canvas in the world; none: the main one.
  Ref<Camera> camera;

  bool IsInWorld() const { return Root()->inWorld; }
  Ref<const Canvas> Root() const;
  // That of an object; none when it belongs to no canvas.
  static Ref<const Canvas> Of(const Object& object);

  // Who sees what stands in the world; none for what covers the screen.
  Ref<Camera> Eye() const;
  // Between pixels and the world's positions of this canvas.
  Vec2 ToPixel(const Vec3& position) const;
  Ray ToRay(Vec2 pixel) const;

  static void Fields(FieldList& f);
  std::optional<float> SizeAlong(int axis) const override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFieldsSet() override { Rectangle().OnPartsChanged(); }

 private:
  friend class DrawingOrder;

  int order = 0;
  bool ownOrder = false;
  bool inWorld = false;
  mutable DrawingOrder::Tree tree;  // when it is the outermost
};

// Fades and locks a whole branch. Groups within groups add up.
class CanvasGroup final : public UiPart {
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksHits = true;
  bool waits = false;  // its controls take no press yet: they keep their colours, but are faint

  // For those first moments in which nobody can have read what is there.
  void Wait(bool on) { interactable = !(waits = on); }

  static void Fields(FieldList& f);
};

// Shows what stands below only within its own rectangle, or within the shape of its own image.
class Mask final : public UiPart {
 public:
  bool byShape = false;
  bool showShape = true;  // the image itself

  static void Fields(FieldList& f);
};
