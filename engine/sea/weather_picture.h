#pragma once

class ShaderProgram;
class Sky;
struct View;

// Drawn over the finished sky, sea and ships.
void DrawLightning(const View& view, const Sky& sky);
void DrawRain(const View& view, const Sky& sky);

// For a shader that includes behind.glsl.
void SetReach(const ShaderProgram& shader, const View& view);
