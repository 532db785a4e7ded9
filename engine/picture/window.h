#pragma once

#include <string>

// The game's window on the desktop. Everything but Open, TakeEvents and Show works without one too: what is
// set is kept and answered, and the next window opens that way.
namespace Window {

// False, after one log line, when the desktop offers none that can show the game.
bool Open(const std::string& title);
bool IsOpen();
// What the game still has to do needs no onlooker.
void Hide();
void Close();

// At the start of a frame: input, size, focus, and the wish to close.
void TakeEvents();
// Draws the frame and shows it.
void Show();
// A box of the desktop, for when the game cannot draw one. It waits until the player has closed it.
void Alert(const std::string& title, const std::string& text);

// In pixels, when it does not fill the screen.
void SetSize(int width, int height);
bool IsFullScreen();
void SetFullScreen(bool on);
// Shows a picture every so many refreshes of the monitor; 0 does not wait for it.
void SetSyncInterval(int refreshes);

}  // namespace Window
