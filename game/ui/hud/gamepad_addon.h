#pragma once

#include "engine/scene/component.h"

class InFront;

// Lets keys and pad open windows, and gives the cursor of V_input whichever lies on top. Without any it walks
// the ways of a town, or the fights that the chart offers. Some buttons of the pad stand for buttons of the
// HUD.
class GamepadAddon : public Component {
 public:
  // The panels beside the hold and the crew. That under the cursor is asked for.
  Ref<Object> Storage, Market, Tavern, Aboard;

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  void TakeShortcuts();
  static Ref<Object> WhatToWalk(const Ref<InFront>& top);
  void OpenWindows() const;
  static void OpenScreenByKey();
  bool IsPressed(int padButton) const;
  bool IsAskedFor(int key, int padButton) const;
  bool IsAskedFor(const InFront& window) const;
  void AskForPanelUnderCursor() const;

  Ref<InFront> screen;     // of the town, between the ways to the others
  Ref<Object> wayIn;       // to the screen of the town that is open
  double pushedSince = 0;  // in real time: the cross, up or down
};
