#pragma once

#include <optional>
#include <vector>

#include "engine/base/list.h"
#include "engine/base/math.h"

class Object;

// How the chart lies on the screen, below the panels that cover parts of it.
namespace ChartView {

// Where a place of the map is seen, in interface units.
Vec2 OnScreen(const Vec3& place);
// Half as large as a sign is on the screen, in interface units.
constexpr float HalfSign = 22;
// Whether a panel hides a part of a sign there, or of what is as small as that.
bool IsBehindPanel(const Vec3& sign, float half = HalfSign);
// Where a sign is on the screen, with its flag and its skulls.
Rect SealOf(const Object& marker);
// All of them, and the captain's ship.
std::vector<Rect> Signs();
// Those that this panel could hide, which nothing else does; with the room that they need beside it.
std::vector<Rect> SignsBeside(const Object& panel);
// How large letters have to be on the map (their font size) to be read there on a phone.
float SizeToRead(const Vec3& place);
// How far to the east (x) a name has to move so that neither the screen's edge nor a panel cuts it off, in
// the map's measure; none if it would leave what it names. `half` is half its width.
std::optional<float> AsideToRead(const Vec3& middle, float half);
// Whether all of these places of the map (x and z) are on the screen, with so much room to its edge and to
// the next panel.
bool AreSeen(const List<Vec2>& places, float room);
// How far on the map a place (x and z) is from the rim of the next sign; below 0 under one. `besides`
// doesn't count.
float RoomAt(Vec2 place, const Object* besides = nullptr);
// The same for many places at once, and with the slips and rings around each sign.
List<float> RoomAt(const List<Vec2>& places);
// Whether the rim of a circle that is drawn around waters, or the ship's route, goes through one of these
// places, each of which takes so much room.
bool IsCrossed(const List<Vec2>& places, float room);
// How far the call to a task and the skulls of a fight stand out above a marker's sign, as a share of its
// size.
float Overhead(const Object& marker);
// Whether a line of writing has so much room, from its first letter to its last one. `half` is half its
// width.
bool HasRoom(const Vec3& middle, float half, float room, const Object& besides);
// In the middle of the picture, where he also sees what lies around.
bool IsAmidst(const Vec3& place);
// Where the camera shall look: at this place as far as the sea goes, or beside it when one of these signs
// lies behind a panel there. The first of them counts more than all others.
Vec3 ClearOfPanels(const Vec3& wanted, const List<Vec3>& signs);

}  // namespace ChartView
