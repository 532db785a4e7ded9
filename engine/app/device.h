#pragma once

#include <string>

// What the program runs on, for the reports that players send. What is not known is an empty text or 0.
namespace Device {

std::string Model();
std::string Name();
std::string System();
std::string Processor();
int ProcessorCount();
int ProcessorMegahertz();
int MemoryMegabytes();

struct GraphicsCard {
  std::string name, vendor, version;
};
// Known while a picture is open.
GraphicsCard Graphics();

// Tells this player's device from others: random, made once and kept in the data folder. Without a desktop it
// is the same for all.
std::string Id();
// 32 random letters and digits, which nobody guesses.
std::string NewId();

}  // namespace Device
