#pragma once

// A story goes on in one way or another as the captain fires or keeps quiet: so no gun goes off by itself.
// Its room has the bodies.
bool IsFireHeld();
// Or it wants some time to pass before they are beaten.
bool IsVictoryHeld();
