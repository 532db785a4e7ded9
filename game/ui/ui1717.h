#pragma once

#include <string>
#include <string_view>

#include "engine/scene/object.h"

class TimeSpan;

// What the newer pieces of the interface share. Their templates lie in a folder of their own, and are copied
// to where they are wanted.
class Ui1717 {
 public:
  static constexpr std::string_view TemplateRoot = "UI/v1717/";

  // Called like its template; none when there is no such template.
  static Ref<Object> Spawn(std::string_view templateName, Ref<Object> parent);
  template <class T>
  static Ref<T> Spawn(std::string_view templateName, Ref<Object> parent) {
    Ref<Object> spawned = Spawn(templateName, parent);
    return spawned ? spawned->Get<T>() : nullptr;
  }
  // What opens in front of the HUD stands on it; none without a HUD.
  static Ref<Object> ModalRoot();

  // "100:05:07"; nothing is less than no time.
  static std::string FormatHms(TimeSpan span);
  // In short: "2 d", hours and minutes as "05:07", or minutes and seconds.
  static std::string FormatLeft(TimeSpan span);
  // 0 to 1 and back, by real time.
  static float Pulse(float speed);
};
