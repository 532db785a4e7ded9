#pragma once

#include <memory>

// The loudspeakers: makes heard what the scene's sources play. Without it the game runs the same, in silence.
class SoundOutput {
 public:
  // A missing device is one log line.
  SoundOutput();
  ~SoundOutput();

  // Once a frame.
  void Update();

 private:
  struct Device;
  std::unique_ptr<Device> device;
};
