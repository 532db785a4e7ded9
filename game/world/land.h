#pragma once

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "engine/base/math.h"

// A piece of land as its measures describe it: an island, or a tile of coast, which is square. The same
// measures give its models, stop a ship on its shore, and say on what height a house stands there.
class Land {
 public:
  // Of content/models/lands.txt.
  static std::vector<Land> Read(const std::string& text);
  // One of them, on any thread.
  static const Land& Called(const std::string& name);

  const std::string& Name() const { return name; }
  // x and z from its middle; below 0 it is under water.
  float HeightAt(Vec2 place) const;

  // ---- for whoever builds its models

  bool IsTile() const { return isTile; }
  // Its shore on one side, which has no cliffs beyond its corners.
  Land ShoreOn(int newSide) const;
  bool IsShore() const { return side != All; }
  int Side() const { return side; }
  static constexpr int Sides = 4;
  static constexpr const char* SideNames[Sides] = {"up", "left", "down", "right"};
  // With its shallows it lies within so much of its middle.
  float Reach() const;
  // How thick its woods stand there, 0 to 1.
  float WoodsAt(Vec2 place) const;
  // The same of what grows on its beaches.
  float PalmsAt(Vec2 place) const;
  // Nothing grows on it, not even grass.
  bool IsBare() const { return woods == 0; }
  // Of a tile: as if it had no shore, but land all around.
  float HeightInland(Vec2 place) const { return HeightInland(place, WayInland(place)); }
  // The same as one sees it. What a ship cannot reach is more rugged than its measures say, and its beds
  // lean: along a whole coast level ones would be stripes.
  float MountainAt(Vec2 place) const {
    return Rugged(place, HeightInland(place), 0.3f * place.x + 0.2f * place.y);
  }
  // Of a tile's shore: it joins the mountains behind it.
  float ShoreAt(Vec2 place) const;
  // As its measures have it, between the corners of these triangles too.
  float SurfaceAt(Vec2 place) const;
  // How thick the woods stand there if the ground is so high and so steep.
  float WoodsOn(Vec2 place, float height, float slope) const;
  // The triangles of its ground have sides of this length, and are so high for each of it.
  static constexpr float Grain = 0.36f, RowHeight = 0.8660254f;
  // A corner of these triangles. Its rows run along x, each half a side further than the one before.
  static Vec2 CornerAt(int column, int row, float grain = Grain);

  // The height between such corners, if each is as high as the function says.
  template <class CornerHeight>
  static float HeightBetween(Vec2 place, float grain, CornerHeight heightAt) {
    float row = place.y / (grain * RowHeight), column = place.x / grain - row * 0.5f;
    float firstRow = std::floor(row), firstColumn = std::floor(column);
    row -= firstRow;
    column -= firstColumn;
    auto corner = [&](int right, int up) {
      return heightAt(
          CornerAt(static_cast<int>(firstColumn) + right, static_cast<int>(firstRow) + up, grain));
    };
    float near = corner(0, 0), right = corner(1, 0), up = corner(0, 1), far = corner(1, 1);
    // Two triangles meet on the shorter way across, as the shipwright has it.
    auto squared = [](float way) { return way * way; };
    if (squared(right - up) - squared(far - near) > 2 * grain * grain)
      return column > row ? near * (1 - column) + right * (column - row) + far * row
                          : near * (1 - row) + up * (row - column) + far * column;
    if (column + row < 1) return near * (1 - column - row) + right * column + up * row;
    return far * (column + row - 1) + up * (1 - column) + right * (1 - row);
  }

  // An island that the captain explores on foot. The rest is reckoned by Relief.
  bool IsExplored() const { return !places.empty(); }
  // Its clearings in the order of walking, and about where his ship lies at each landing.
  const std::vector<Vec2>& Places() const { return places; }
  const std::vector<Vec2>& Landings() const { return landings; }
  // Where its middle lies on the chart of the New World.
  Vec2 OnChart() const { return onChart; }

  // Half the side of a tile up to its bank; its beaches lie before that.
  static constexpr float TileBank = 4.65f, TileShore = 5.45f;
  // Where a place of a square lies on a tile, whose corners are round.
  static Vec2 OnTile(Vec2 place);

  // 1 where it is level, 0 where it is upright. Its steepest side counts: so a wall is rock from its foot to
  // its upper edge.
  template <class HeightAt>
  static float LevelAt(Vec2 place, HeightAt heightAt) {
    constexpr float aside = 0.34f;
    float height = heightAt(place), rise = 0;
    for (Vec2 way : {Vec2{aside, 0}, Vec2{-aside, 0}, Vec2{0, aside}, Vec2{0, -aside}})
      rise = std::max(rise, std::fabs(heightAt(place + way) - height));
    return aside / std::hypot(aside, rise);
  }

  // What looks haphazard, and is the same on every machine: from 0 to 1 for each pair of numbers; and soft
  // waves of about 2 units, from -1 to 1.
  static float ChanceAt(int x, int y);
  static float Rolling(Vec2 place);

 private:
  friend class LandReader;

  // A line with round ends; without an end of its own it is a circle.
  struct Stroke {
    Vec2 from, to;
    float width = 0, height = 0;
  };

  static float WayTo(const Stroke& stroke, Vec2 place);
  static float Rugged(Vec2 place, float height, float lean = 0);
  void SetName(const std::string& newName);
  float RollingAt(Vec2 place) const { return Rolling(place + luck); }
  float WayInland(Vec2 place) const;
  float HeightInland(Vec2 place, float inland) const;
  bool IsOnSide(Vec2 place) const;
  float CapeAt(Vec2 place) const;
  float OutOfGlades(Vec2 place) const;

  std::string name;
  Vec2 luck;  // follows from it, so that no two lands are alike
  bool isTile = false;
  static constexpr int All = -1;
  int side = All;
  std::vector<Stroke> ground, bays, hills, glades;
  std::vector<Vec2> places, landings;
  Vec2 onChart;
  float beach = 0.5f, cliffs = 0.3f, plain = 0.25f, rough = 0.5f, woods = 0.6f;
  float top = 0, steps = 0, crest = 0, shelf = 0.12f;
};
