#pragma once

struct Vec3;

// Where on the chart the ship is. While it is closed, she may have sailed on from its marker.
Vec3 PlaceOfShip();
