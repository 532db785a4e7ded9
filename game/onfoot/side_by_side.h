#pragma once

class Object;
class Ship;
struct Pose;

// Two ships that are held together while men fight on their decks. They lie still and upright, and nothing of
// them is solid but what stands on deck, and a wall around both.
namespace SideBySide {

// Where the other ship lies: 1 on the left, -1 on the right.
float SideOf(const Object& other, const Object& mine);

// How far from the eye masts and ropes are left out so that nobody is hidden within `wanted`, who stands at
// that height: no mast in part, which would leave splinters.
float ClearingPastMasts(const Object& eye, float wanted, float height);

// The player's ship keeps her place and her heading, and the other one the side where she was.
void Lash(Ship& mine, Ship& enemy);
// She alone lies still and upright there.
void Hold(Ship& ship, const Pose& pose);
// Each sails on by herself, as she was before. The other one may be gone, or none may be held.
void Release(Ship& mine);

}  // namespace SideBySide
