#pragma once

class Sea;
struct View;

// Draws the wakes of all that sails, over the surface that DrawSea has drawn. `waves` are the shader's.
void DrawWakes(const View& view, const Sea& sea);
