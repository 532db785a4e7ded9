/*
 * Gathers facts about the machine from the system's text files, uname, SDL and OpenGL, and keeps a
 * random id for it. Facts are asked for anew at each call, while the id is made once and then read
 * back from the data folder. A text file that cannot be opened leads to an empty value, not to an
 * error.
 */
#include "engine/app/device.h"

#include <SDL_cpuinfo.h>
#include <epoxy/gl.h>
#include <sys/utsname.h>

#include <fstream>
#include <random>

#include "engine/app/application.h"
#include "engine/base/math.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/picture/gl.h"

namespace {

// The value behind `name` and a separator, in a file of such lines.
std::string ValueIn(const char* file, std::string_view name, char separator) {
  std::ifstream lines(file);
  // The first match counts: /proc/cpuinfo repeats its names for each processor. They are padded
  // before the separator there, hence the Trim.
  for (std::string line; std::getline(lines, line);) {
    size_t end = line.find(separator);
    if (end != std::string::npos && Trim(std::string_view(line).substr(0, end)) == name)
      return std::string(Trim(std::string_view(line).substr(end + 1)));
  }
  return {};
}

std::string GraphicsText(GLenum which) {
  const GLubyte* text = glGetString(which);
  // glGetString gives null on an error, and no std::string may be made from that.
  return text ? reinterpret_cast<const char*>(text) : "";
}

}  // namespace

std::string Device::Model() {
  std::ifstream file("/sys/class/dmi/id/product_name");
  std::string model;
  std::getline(file, model);
  return model;
}

std::string Device::Name() {
  utsname system{};
  uname(&system);
  return system.nodename;
}

std::string Device::System() {
  utsname system{};
  uname(&system);
  return ReplaceAll(ValueIn("/etc/os-release", "PRETTY_NAME", '='), "\"", "") + ", " + system.sysname + " " +
         system.release;
}

std::string Device::Processor() { return ValueIn("/proc/cpuinfo", "model name", ':'); }
int Device::ProcessorCount() { return SDL_GetCPUCount(); }
int Device::ProcessorMegahertz() {
  // "cpu MHz : 2400.000" gives 2400; a text that does not parse counts as 0.
  return RoundEven(ParseFloat(ValueIn("/proc/cpuinfo", "cpu MHz", ':')).value_or(0));
}
int Device::MemoryMegabytes() { return SDL_GetSystemRAM(); }

Device::GraphicsCard Device::Graphics() {
  if (!::Graphics::IsOpen()) return {};
  return {GraphicsText(GL_RENDERER), GraphicsText(GL_VENDOR), GraphicsText(GL_VERSION)};
}

std::string Device::NewId() {
  std::random_device chance;
  std::string id;
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[chance() % 16];
  return id;
}

std::string Device::Id() {
  std::string file = Application::DataFolder() + "device-id";
  // A stored id wins even without a desktop; a new one is written on a desktop only.
  if (Files::Exists(file)) return Files::Read(file);
  if (!Application::IsOnDesktop()) return std::string(32, '0');
  std::string id = NewId();
  Files::Replace(file, id);
  return id;
}
