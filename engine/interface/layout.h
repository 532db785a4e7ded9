#pragma once

#include <vector>

#include "engine/interface/ui_place.h"
#include "engine/interface/ui_rect.h"

// What a rectangle wants of the layout group above it, against what its content wants. Numbers below 0 leave
// the content's.
class LayoutElement final : public UiPart {
 public:
  Vec2 min{-1, -1}, preferred{-1, -1}, flexible{-1, -1};
  // No group places it.
  bool ignoreLayout = false;

  void SetMin(Vec2 size);
  void SetPreferred(Vec2 size);
  void SetIgnoreLayout(bool ignore);

  void Overrule(int axis, SizeWish& wish) const;

  static void Fields(FieldList& f);
  void OnFieldsSet() override { Rectangle().OnPartsChanged(); }
};

// Places the active children of its object.
class LayoutGroup : public UiPart {
 public:
  virtual void Arrange(int axis) = 0;

  void OnFieldsSet() override { Rectangle().OnPartsChanged(); }

 protected:
  // Those that take part.
  std::vector<const UiRect*> Members() const;
  static float FreeSize(const UiRect& member, int axis) { return member.FreeSize(axis); }
  static void Place(const UiRect& member, int axis, float start, std::optional<float> size = {}) {
    member.PlaceAlong(axis, start, size);
  }
  // From the left or the top, where members begin that take up so much.
  float Start(int axis, float length, const UiEdges& padding, Vec2 align) const;
};

struct LineOptions {
  UiEdges padding = {};
  float spacing = 0;
  Vec2 align{0, 1};
  // Gives the children the size that they want, instead of the one that they have.
  bool controlWidth = false, controlHeight = false;
  // Shares what is left over among the children, or among their places when it does not control their size.
  bool expandWidth = false, expandHeight = false;
  bool reversed = false;

  bool operator==(const LineOptions&) const = default;
};

// Children beside each other, or one below the other.
class LineGroup : public LayoutGroup {
 public:
  const LineOptions& Options() const { return options; }
  void SetOptions(const LineOptions& next);

  static void Fields(FieldList& f);
  void AddWish(int axis, SizeWish& wish) const override;
  void Arrange(int axis) override;

 protected:
  explicit LineGroup(int direction) : direction(direction) {}

 private:
  struct Member {
    const UiRect* rect;
    SizeWish wish;
  };

  std::vector<Member> Measured(int axis) const;
  // Of the members, with the room around and between them.
  SizeWish Total(int axis, const std::vector<Member>& members) const;
  bool Controls(int axis) const { return axis == 0 ? options.controlWidth : options.controlHeight; }
  void Put(const Member& member, int axis, float start, float room) const;

  int direction;
  LineOptions options;
};

class HorizontalGroup final : public LineGroup {
 public:
  HorizontalGroup() : LineGroup(0) {}
};

class VerticalGroup final : public LineGroup {
 public:
  VerticalGroup() : LineGroup(1) {}
};

struct GridOptions {
  UiEdges padding = {};
  Vec2 cell{100, 100};
  Vec2 spacing = {};
  Vec2 align{0, 1};
  int columns = 0;  // 0: as many as there is room for
  int rows = 0;     // when not 0: as many columns as it takes for so few rows
  // With rows alone: column by column from the lower right corner, so that one more moves no other.
  bool upwards = false;

  bool operator==(const GridOptions&) const = default;
};

// Children in cells of one size, row by row from the top.
class GridGroup final : public LayoutGroup {
 public:
  const GridOptions& Options() const { return options; }
  void SetOptions(const GridOptions& next);

  static void Fields(FieldList& f);
  void AddWish(int axis, SizeWish& wish) const override;
  void Arrange(int axis) override;

 private:
  int Columns(int members) const;
  int Rows(int members) const;
  // Of so many cells in a row, with the room around them.
  float Length(int axis, int cells) const;

  GridOptions options;
};

enum class Fit { Keep, Min, Preferred };

// Makes a rectangle as large as its content wants.
class SizeFitter final : public SizeRule {
 public:
  Fit width = Fit::Keep, height = Fit::Keep;
  float widest = 0;  // 0: as wide as it likes

  static void Fields(FieldList& f);
  std::optional<float> SizeAlong(int axis) const override;
  void OnFieldsSet() override { Rectangle().OnPartsChanged(); }
};

enum class AspectMode { WidthGivesHeight, HeightGivesWidth, FitInParent, CoverParent };

// Keeps a rectangle in shape. What a layout group places can only have its height follow its width.
class AspectFitter final : public SizeRule {
 public:
  AspectMode mode = AspectMode::WidthGivesHeight;
  float ratio = 1;  // width by height

  static void Fields(FieldList& f);
  std::optional<float> SizeAlong(int axis) const override;
  bool LinksAxes() const override { return true; }
  void OnFieldsSet() override { Rectangle().OnPartsChanged(); }
};
