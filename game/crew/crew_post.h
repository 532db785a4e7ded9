#pragma once

#include <string>

#include "engine/interface/ui_rect.h"

class ChangingNumber;

// A way for men to another post, with a number that tells how well it does there.
class CrewPost : public UiPart {
 public:
  // `isHere`: they are there already.
  void Show(int number, bool isHere) const;

  static void Fields(FieldList& f);

 private:
  Ref<ChangingNumber> Number;
  Ref<Object> Way;
  std::string unit;
};
