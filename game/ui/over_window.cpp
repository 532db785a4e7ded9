/*
 * Puts the window on BackStack each time it is switched on, with Close as its way back; Close only
 * switches the object off, so it can open again.
 */
#include "game/ui/over_window.h"

#include "engine/scene/fields.h"
#include "game/core/v_delegate.h"
#include "game/ui/back_stack.h"

static const ComponentClass<OverWindow, InFront> registered("OverWindow");

void OverWindow::Fields(FieldList& f) {
  InFront::Fields(f);
  f.Operation("Close", &OverWindow::Close);
}

void OverWindow::OnEnabled() {
  InFront::OnEnabled();
  BackStack::Push(Owner(), {this, [this] { Close(); }});
}
