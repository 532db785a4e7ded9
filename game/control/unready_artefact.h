#pragma once

#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

// On an artefact's button: a tap that cannot use it yet is told why.
class UnreadyArtefact : public UiPart, public PressTarget {
 public:
  int place = 0;

  static void Explain(int place);

  static void Fields(FieldList& f);
  void OnPointerClick(const Pointer&) override;
};
