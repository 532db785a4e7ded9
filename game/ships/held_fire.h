#pragma once

// No gun goes off by itself while one of these holds. Their room has the bodies.

// A story goes on in one way or another as the captain fires or keeps quiet.
bool IsFireHeld();
// Or it wants some time to pass before they are beaten.
bool IsVictoryHeld();
