#pragma once

#include <optional>
#include <string_view>

#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"

// Stands on a label with a number that the player changes: for a while it shines green when he reads a better
// one than before, and red when he reads a worse one.
class ChangingNumber : public UiPart {
 public:
  Color better, worse;
  bool lessIsBetter = false;

  void Show(float value, std::string_view text);

  static void Fields(FieldList& f);
  void OnCreated() override;
  // What was shown before is forgotten.
  void OnDisabled() override;

 private:
  Color usual;
  std::optional<float> shown;
};
