#pragma once

#include "engine/base/math.h"

class Sky;
struct View;

// Drawn over the finished sky, sea and ships.
void DrawLightning(const View& view, const Sky& sky);
void DrawRain(const View& view, const Sky& sky);

// Half of what the eye sees at a distance of 1, across and up.
Vec2 ReachOf(const View& view);
