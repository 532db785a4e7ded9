#pragma once

#include "engine/assets/asset.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

struct Sound;

// Makes a control feel like a thing: it gives way under the finger and is heard. On its object it stands
// before the control, whose click may end both.
class Press final : public UiPart, public PressTarget {
 public:
  Asset<Sound> sound, refused;  // of a click, and of one on a locked control
  float depth = 0.05f;          // that its body shrinks by

  static void Fields(FieldList& f);
  // A copy may come from one that is pressed.
  void OnEnabled() override { OnDisabled(); }
  void OnDisabled() override;
  void OnPointerDown(const Pointer&) override;
  void OnPointerUp(const Pointer&) override;
  void OnPointerClick(const Pointer&) override;

 private:
  bool IsLocked() const;
  void Resize(float scale, float seconds) const;

  Ref<Object> body;  // what gives way; none: nothing
};
