#pragma once

struct View;

// Draws the scene's sea; for Picture's stage of that name.
void DrawSea(const View& view);
