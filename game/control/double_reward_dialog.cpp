/*
 * Fills the window with an amount and its double and keeps two callbacks: accepting runs one,
 * closing by Close runs the other. Show sets both before the window comes up.
 */
#include "game/control/double_reward_dialog.h"

#include <utility>

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"

static const ComponentClass<DoubleRewardDialog, BaseWindow> registered("DoubleRewardDialog");

void DoubleRewardDialog::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("originalAmountText", &DoubleRewardDialog::originalAmountText);
  f.Content("doubledAmountText", &DoubleRewardDialog::doubledAmountText);
  f.Operation("OnAcceptClicked", &DoubleRewardDialog::OnAcceptClicked);
}

void DoubleRewardDialog::Show(int piastres, V_delegate cancelCallback, V_delegate acceptCallback) {
  onCancelCallback = std::move(cancelCallback);
  onAcceptCallback = std::move(acceptCallback);
  originalAmountText->SetText(Int32Extensions::ToStringWithThousands(piastres));
  doubledAmountText->SetText(Int32Extensions::ToStringWithThousands(CappedSum(piastres, piastres)));
  ComeUp();
}

void DoubleRewardDialog::OnAcceptClicked() {
  // The base's Close is called by name, as the dialog's own would run the cancel callback too.
  BaseWindow::Close();
  onAcceptCallback();
}

void DoubleRewardDialog::Close() {
  BaseWindow::Close();
  onCancelCallback();
}
