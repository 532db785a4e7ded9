#pragma once

#include <string>
#include <string_view>

// The program as a whole: its name, its files, the desktop around it, and how it ends.
namespace Application {

const char* Name();
const char* Version();
// What the desktop knows the program by; also the name of its folder.
const char* Identifier();

// From here on the program meets the user's own desktop: files, language, clipboard and browser. Until then,
// and so in tests and in `drive`, stand-ins answer that are the same on every machine, and nothing of the
// user's is touched.
void JoinDesktop();
bool IsOnDesktop();

// Where saves and preferences go, with a "/" at its end. Without a desktop: a new empty folder, gone at the
// end.
const std::string& DataFolder();
void SetDataFolder(std::string_view folder);
// What is left on the disk that holds the data folder.
int FreeMegabytes();
// For tests: the answer from now on, whatever the disk says.
void SetFreeMegabytes(int megabytes);
// Keeps the data folder for this process until it ends, however it ends. False when another one has it.
bool ClaimDataFolder();

// Two letters: "en", "de", "zh".
std::string Language();
std::string Clipboard();
void SetClipboard(const std::string& text);
// Shows a web page, or whatever the desktop has for such an address. False when it has nothing. No log tells
// what it was, for it may be a page on which the player pays.
bool OpenAddress(const std::string& address);
// For tests: the last one.
const std::string& OpenedAddress();

// ---- what happens to the program. Components hear it by OnPause, OnFocus and OnQuit at the start of the
// next frame, in the order of these calls.

// Out of sight, or back again.
void SetPaused(bool paused);
void SetFocused(bool focused);
// The player leaves: "paused" comes first, and then the game saves.
void Close();
// Ends the game without that.
void Quit();
// Components have heard that it is over: no frame follows.
bool IsOver();

// For the engine's loop.
void SendNotices();
void Reset();

}  // namespace Application
