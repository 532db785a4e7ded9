#pragma once

#include "game/core/v_delegate.h"
#include "game/ui/base_window.h"

class Label;

// Loot has brought gold: would the captain read a handbill, and have that gold twice? Whatever else closes it
// means no.
class DoubleRewardDialog : public BaseWindow {
 public:
  static inline Ref<DoubleRewardDialog> singleton;

  void Show(int piastres, V_delegate cancelCallback, V_delegate acceptCallback);
  void OnAcceptClicked();

  static void Fields(FieldList& f);
  void OnCreated() override { singleton = this; }
  void Close() override;

 private:
  Ref<Label> originalAmountText, doubledAmountText;
  V_delegate onCancelCallback, onAcceptCallback;
};
