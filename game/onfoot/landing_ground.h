#pragma once

#include <span>

#include "engine/base/math.h"

// The ground of a landing: a beach, two terraces above it, and three heights beyond a gorge. Who stands there
// asks for his height, plants ask how far it is to the next path, and the shipwright builds the land.
//
// Places are x and z. The sea lies before it, toward -z.
namespace LandingGround {

// Of whoever walks there. It follows from z alone: on bridges too, which sag.
float HeightAt(float z);
inline Vec3 On(Vec2 place) { return {place.x, HeightAt(place.y), place.y}; }
// Of the land itself, wherever one looks. Where one can walk it is the same, but for the gorge.
float LandAt(Vec2 place);

// Where one can walk: these areas touch or overlap each other.
std::span<const Rect> Terraces();
std::span<const Rect> Banks();  // the steep ones of them
std::span<const Rect> Stairs();
// By their numbers in TotemsMissionAdditionalData.
std::span<const Rect> Bridges();
// Water runs there, below cliffs.
std::span<const Rect> Clefts();

// What is below the feet of whoever walks there; paths are sand.
enum class Surface { Sand, Grass, Stone, Planks };
Surface SurfaceAt(Vec2 place);

// To the nearest of these terraces and stairs; 0 on it.
float WayToTerrace(Vec2 place);
// To the middle of the nearest path.
float WayToPath(Vec2 place);

}  // namespace LandingGround
