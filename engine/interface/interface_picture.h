#pragma once

// Draws the interface over the finished picture, right into the pixels of the screen.
void DrawInterface();
