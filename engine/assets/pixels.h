#pragma once

#include <cstdint>
#include <functional>
#include <vector>

struct Texture;

// What reads a texture's pixels, for any thread: red, green, blue, alpha; the bottom row first. It throws an
// IoError when the file is broken.
std::function<std::vector<uint8_t>()> PixelReader(const Texture& texture);
