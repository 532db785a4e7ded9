#pragma once

#include <string>

#include "engine/assets/asset.h"

// A recorded sound or piece of music (Ogg Vorbis, in content/sounds). Its length is known at once; it is
// decoded when a device plays it.
struct Sound {
  std::string path;
  std::string file;
  float length = 0;  // in seconds
  int channels = 1;
  int rate = 44100;
};
template <>
Asset<Sound> Assets::Find(std::string_view path);
