#pragma once

#include <string>
#include <string_view>

#include "engine/assets/picture.h"
#include "engine/interface/ui_place.h"
#include "engine/interface/ui_rect.h"
#include "engine/picture/material.h"
#include "engine/text/text_layout.h"

class Control;

// Something to be seen on a rectangle: an Image or a Label.
class Graphic : public UiPart {
 public:
  Color color;
  // Takes its place while the toggle around it is on; clear: the same.
  Color onColor{0, 0, 0, 0};
  // Touches end here. Otherwise they go through to what lies below.
  bool takesHits = true;
  // The area that takes hits ends so far inside the rectangle; below 0 outside, for small things.
  UiEdges hitPadding;

  // The rectangle, from the pivot. What fills the interface goes on to the screen's edges, behind notches.
  Rect Area() const;
  // For shapes that leave corners free; the point is one of the hit area, from the pivot.
  virtual bool IsHitAt(Vec2) const { return true; }

  // The control that it is a part of, and whether it is the one that shows its state; only while the drawing
  // order is known.
  const Control* ShownControl() const { return control; }
  bool IsFace() const { return isFace; }

  static void Fields(FieldList& f);

 private:
  friend class DrawingOrder;

  const Control* control = nullptr;
  bool isFace = false;
};

enum class FillFrom { Left, Right, Bottom, Top };
enum class FillWay { Straight, Clockwise, CounterClockwise };

// A picture, or a plain area without one.
class Image : public Graphic {
 public:
  // Of the picture, so much is shown: beginning at a side and going on to the other one, or round the middle.
  float fill = 1;
  FillFrom fillFrom = FillFrom::Left;
  FillWay fillWay = FillWay::Straight;
  // The borders of the sprite keep their width, times this, when it is stretched; 0 stretches them too.
  float borderScale = 1;
  bool fillCenter = true;  // within the borders
  bool keepAspect = false;
  WornMaterial material;

  Asset<Sprite> GetSprite() const { return sprite; }
  void SetSprite(Asset<Sprite> next);
  bool HasBorders() const;
  // In interface units, as large as it is meant.
  Vec2 SpriteSize() const;
  // What of its rectangle it covers, from the pivot.
  Rect Covered() const;

  static void Fields(FieldList& f);
  void AddWish(int axis, SizeWish& wish) const override;
  void OnFieldsSet() override { Rectangle().ForgetWishes(); }

 private:
  Asset<Sprite> sprite;
};

// Text on a rectangle. It takes no hits unless it is told to.
class Label : public Graphic {
 public:
  Color outline{0, 0, 0, 0};  // around the letters
  Vec2 outlineDistance{1, -1};

  // Hears of each label before it is first seen: the game's chance to translate it.
  static inline void (*created)(Label&) = nullptr;

  Label() { takesHits = false; }

  const std::string& Text() const { return text; }
  void SetText(std::string_view next);
  // Otherwise its text is the one that content gave it.
  bool IsSetByCode() const { return isSetByCode; }
  const TextFormat& Format() const { return format; }
  void SetFormat(const TextFormat& next);
  void SetFontSize(float size);

  // The label's letters in the rectangle as it is now, from the bottom left corner.
  const TextBlock& Block() const;
  // At its font size, without breaking lines.
  float PreferredWidth() const;

  static void Fields(FieldList& f);
  void AddWish(int axis, SizeWish& wish) const override;
  void OnCreated() override;
  void OnFieldsSet() override { Changed(); }

 private:
  void Changed();

  std::string text;
  bool isSetByCode = false;
  TextFormat format;
  mutable TextBlock block;
  mutable Vec2 blockRoom{-1, -1};  // that it was laid out for
};
