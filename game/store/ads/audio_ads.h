#pragma once

// Advertisements that are only heard will live here.
class AudioAds {
 public:
  static void OnApplicationPause(bool /*paused*/) {}
};
