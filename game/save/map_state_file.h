#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/base/math.h"

// What is saved of one sea: where the ship lies on its map, and how much of it the captain has seen.
struct MapStateFile {
  // Files of earlier games are read, and passed on as they are.
  enum class Form {
    Current,
    Text,    // a number in each line; its fog is `coarseFog`
    Unread,  // only `version` is known of it
  };

  Form form = Form::Current;
  int version = 1;
  Vec2 position;       // x and z
  int resolution = 0;  // the width of the fog's picture
  std::string fog;     // its pixels
  List<float> coarseFog;
  std::string oldBytes;  // all of a file of another form than the current one

  // "nw_save10.save" for the first sea; an error for one that does not exist.
  static std::string Name(int mapNumber);
  static constexpr int MapCount = 4;
  // Twice the finest fog.
  static constexpr size_t LargestSize = 16 << 20;

  std::string ToBytes() const;
  // A FormatError for what no game has written.
  static MapStateFile FromBytes(std::string_view bytes);
};
