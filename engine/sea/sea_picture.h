#pragma once

class Sea;
class ShaderProgram;
struct View;

// Draws the scene's sea and what moves through it; for Picture's stage of that name.
void DrawSea(const View& view);

// What content/shaders/waves.glsl needs, and the patch of water, for the program in use.
void SetWater(const ShaderProgram& shader, const Sea& sea);
