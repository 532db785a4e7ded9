#pragma once

#include <array>

#include "engine/assets/picture.h"
#include "engine/base/list.h"
#include "engine/picture/renderer.h"

// Something small and fast, and the streak that it leaves on its way: a shot. However far off, it stays large
// enough to be followed.
class Tracer : public Renderer {
 public:
  Asset<Sprite> sprite;
  Color color;
  float size = 0.05f;
  float spin = 0;  // degrees a second

  Asset<Sprite> streak;  // drawn along its height
  List<Color> colors;    // from the head to the tail
  float width = 0.04f;
  bool glows = false;  // else both take the light of the hour

  static void Fields(FieldList& f);

  Bounds WorldBounds() const override;
  void OnEnabled() override;
  void OnLate() override;

 private:
  static constexpr int Places = 8;
  static constexpr float Interval = 0.03f;  // seconds between them

  // Where it was so many intervals ago.
  Vec3 Before(int intervals) const;
  void DrawStreak(Brush& brush) const;
  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;

  std::array<Vec3, Places> way;  // the latest first
  float age = 0, sinceNoted = 0;
};
