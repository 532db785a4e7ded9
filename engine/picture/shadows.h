#pragma once

struct FrameValues;
struct View;
class Brush;

// The sun's shadows of what stands around the place that a camera looks at.
namespace Shadows {

// Draws the map from the sun's side, and puts what shaders need into the values. Changes what is drawn on.
void Draw(const View& view, FrameValues& values, Brush& brush);

}  // namespace Shadows
