#pragma once

class Sea;
struct View;

// Draws the water that bows throw up.
void DrawSpray(const View& view, const Sea& sea);
