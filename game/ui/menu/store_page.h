#pragma once

// Shows the game in the desktop's own store for programs. False when there is none, or it does not open.
bool OpenStorePage();
