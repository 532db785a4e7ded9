#pragma once

// A story goes on in one way or another as the captain fires or keeps quiet: so no gun goes off by itself.
// Its room has the body.
bool IsFireHeld();
