#pragma once

#include <array>
#include <optional>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/object.h"

class LayoutElement;
class LayoutGroup;
class SizeRule;

// How a rectangle hangs in that of its parent.
struct UiPlace {
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // two points of the parent, as shares of its size
  Vec2 pivot{0.5f, 0.5f};  // the point that stands for the whole, as a share of its size
  Vec2 position;           // of the pivot, from the same share of what the anchors span
  Vec2 size{100, 100};     // beyond what the anchors span

  bool operator==(const UiPlace&) const = default;
};

// What a thing asks of a layout along one axis. What is left over is shared out by `flexible`.
struct SizeWish {
  float min = 0, preferred = 0, flexible = 0;
};

// The rectangle of an interface object. Its numbers are valid whenever they are asked for, also in the call
// that made the object, and under layout groups; one that stands still costs nothing.
//
// Axes are 0 (x) and 1 (y). The object's position is that of the pivot; lengths are interface units.
//
//   <panel at="right bottom" size="220 140" position="-10 10"/>     in that corner, 10 units from the edges
//   <panel at="fill" margins="0 0 0 60"/>                           all of the parent but 60 units at the top
//   <panel at="top wide" size="0 60"/>                              a bar along the upper edge
class UiRect final : public Component, public PoseSource {
 public:
  // That of the object; none when it has none.
  static UiRect* Of(const Object& object) { return static_cast<UiRect*>(object.Source()); }

  const UiPlace& Place() const;
  void SetPlace(const UiPlace& place);
  Vec2 AnchoredPosition() const { return Place().position; }
  void SetAnchoredPosition(Vec2 position);
  void SetSizeDelta(Vec2 size);
  void SetAnchors(Vec2 min, Vec2 max);
  void SetPivot(Vec2 pivot);
  // From each anchor to the corner of that side.
  Vec2 OffsetMin() const;
  Vec2 OffsetMax() const;
  void SetOffsets(Vec2 min, Vec2 max);
  // Covers the parent.
  void Fill();

  Vec2 Size() const { return {Size(0), Size(1)}; }
  float Size(int axis) const;
  float Width() const { return Size(0); }
  float Height() const { return Size(1); }
  // Whatever the anchors are: they stay.
  void SetSize(Vec2 size);
  void SetSize(int axis, float size);

  // Seen from the pivot, in own units.
  Rect Local() const;
  // In the world: bottom left, top left, top right, bottom right.
  std::array<Vec3, 4> Corners() const;
  // The upright rectangle around the corners.
  Rect WorldArea() const;
  bool Overlaps(const UiRect& other) const { return WorldArea().Overlaps(other.WorldArea()); }
  // The same as `object` sees it.
  Rect AreaIn(const Object& object) const;
  // In pixels of the screen; nothing when no canvas shows it.
  Rect PixelArea() const;

  // ---- layout

  const SizeWish& Wish(int axis) const;
  float PreferredSize(int axis) const { return Wish(axis).preferred; }
  // A layout group of the parent places it.
  bool IsArranged() const;
  // Puts everything in this branch where its layout groups want it. They do so by themselves at the end of
  // each frame in which something changed; until then, what code has moved stays there.
  void RebuildNow();
  // The rectangle's text, picture or other content wants another size.
  void ForgetWish(int axis) const;
  void ForgetWishes() const;

  static void Fields(FieldList& f);
  void OnFieldsSet() override { OnPartsChanged(); }
  PoseSource* AsPoseSource() override { return this; }
  void SettlePose() override;
  void PlaceAt(const Vec3& localPosition) override;
  void OnChildrenChanged() override;
  void OnPartsChanged() override;
  void OnPartSwitched() override;

  // For Interface: lets the groups work in which something has changed since.
  static void LayOutChanged();

 private:
  friend class DrawingOrder;
  friend class LayoutGroup;

  // Components of the same object that decide over sizes; only those that are switched on.
  struct Rules {
    LayoutGroup* group = nullptr;
    LayoutElement* element = nullptr;
    int sizeRules = 0;
    bool linksAxes = false;

    bool operator==(const Rules&) const = default;
  };

  UiRect* Above() const;
  template <class Call>
  void ForEachBelow(Call call) const;
  const Rules& Known() const;
  LayoutGroup* Arranger() const;

  // Everything below is computed when somebody asks, and forgotten when what it came from changes. So whoever
  // holds a computed number has asked for it, and what nobody has asked for since concerns nobody.
  void Settle(int axis) const;
  void Compute(int axis) const;
  void ForgetPlace(int axis) const;
  void ForgetBelow(int axis) const;
  void ForgetOrder() const;
  // As the first size rule wants it that has something to say.
  std::optional<float> RuledSize(int axis) const;
  // Without a say of the anchors: what it takes up in a group that leaves sizes alone.
  float FreeSize(int axis) const;
  // For the group: from the left or from the top. Without a size it keeps its own.
  void PlaceAlong(int axis, float start, std::optional<float> size) const;

  mutable UiPlace place;
  mutable Rules rules;
  mutable Vec2 size, local;
  mutable SizeWish wishes[2];
  mutable bool placed[2] = {}, measured[2] = {};
  mutable bool rulesKnown = false;
  mutable bool orderKnown = false;  // to the canvas, which draws all below it
  mutable bool waits = false;       // for LayOutChanged
};

// What stands on a rectangle and may have a say in its size.
class UiPart : public Component {
 public:
  using Needs = UiRect;
  UiRect& Rectangle() const { return *UiRect::Of(Owner()); }

  // Raises the numbers to what this part wants.
  virtual void AddWish(int, SizeWish&) const {}
};

// Decides over the size of its rectangle, against what is written there.
class SizeRule : public UiPart {
 public:
  // None leaves this axis as it is.
  virtual std::optional<float> SizeAlong(int axis) const = 0;
  // One axis follows the other.
  virtual bool LinksAxes() const { return false; }
};
