#pragma once

#include "engine/base/math.h"

class Part;

// Lines of words that nobody can read, on a board that looks along +z. Each line is as long as chance has it.
void Write(Part& part, Vec3 middle, Vec2 size, int lines, Color ink, float yaw = 0);
