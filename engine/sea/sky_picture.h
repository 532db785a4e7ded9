#pragma once

class ShaderProgram;
class Sky;
struct View;

// Draws the scene's sky; for Picture's stage of that name.
void DrawSky(const View& view);

// What content/shaders/air.glsl needs, for the program in use.
void SetAir(const ShaderProgram& shader, const Sky& sky);
