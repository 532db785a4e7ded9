#pragma once

#include "engine/scene/component.h"

class Button;

// Lets a pad work the interface. Some of its buttons stand for buttons of the HUD, and the cursor of V_input
// is given whichever window lies on top.
class GamepadAddon : public Component {
 public:
  enum FocusList {
    None,
    Network,
    Journal,
    Menu,
    QuestMessage,
    Goods,
    Message,
    MapBattles,
    CentralPanel,
    Boarding,
    Boosters
  };

  static inline int CurrLinkList = None;

  Ref<Button> FracBtnSlot;  // the HUD's button of the faction
  // The panels beside the hold and the crew. That under the cursor is asked for.
  Ref<Object> Storage, Market, Tavern, Aboard;

  // Its cursor walks the panels of a town: the artefacts' buttons have other work then.
  static bool WalksCentralPanel() { return CurrLinkList == CentralPanel; }

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  void TakeShortcuts() const;
  void AskForPanelUnderCursor() const;

  Ref<Object> screen;  // of the town, between the ways to the others
};
