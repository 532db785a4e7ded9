/*
 * Sets random hands loose on the screens for ships, looks and factions, and asks after each touch
 * whether slots and goods still fit together. A step may trade, opens a screen if none is up, and
 * then touches whatever lies on top.
 */
#include "engine/scene/object.h"
#include "game/outfit/config_customize_mobile.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/v_message.h"
#include "tests/outfit/random_hands.h"

namespace {

// Before the ships for sale, the looks of his own, or the factions' flags.
class ShipyardHands : public RandomHands {
 protected:
  static void Open() {
    // Filled up at each opening, so that a long run does not end in poverty.
    Profile().piastresAmount = 1000000;
    int screen = chance.Range(0, 3);
    if (screen == 0) return ConfigPanel::Singleton->CallFactionChange();
    ConfigPanel::Singleton->CallDecor();
    if (screen == 1) ConfigCustomizeMobile::Instance->SetCustomizeView();
  }
  // What lies on top; none when he has left.
  static Ref<Object> Window() {
    const NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
    // A message lies above the screens, so it must be tried first.
    for (const Ref<Object>& window :
         {V_Message::singletone->windowBody, hud.UI_faction_change_mobile, hud.UI_conf_decor_mobile})
      if (window->IsActiveInHierarchy()) return window;
    return {};
  }
};

}  // namespace

TEST_F(ShipyardHands, NeverLeaveHimWithoutAShip) {
  for (const char* id : {"Faction_kingdom", "Flag_10", "Nose_1", "Paint_2", "Herb_2"}) Stow(id, 1);
  for (int step = 0; step < 10000; ++step) {
    SCOPED_TRACE("step " + std::to_string(step));
    if (chance.Range(0, 10) == 0) Trade();
    if (!Window()) Open();
    if (chance.Range(0, 4) == 0) Frames(1);
    if (!Window()) continue;
    // Noted only now, because Trade, Open and the frame may change money or goods themselves.
    int gold = Profile().piastresAmount;
    auto before = Belongings();
    Touch(*Window());
    // With the purse unchanged nothing was bought or sold, so no goods may have appeared or
    // vanished.
    if (Profile().piastresAmount == gold) {
      ASSERT_EQ(Belongings(), before);
    }
    ASSERT_NO_FATAL_FAILURE(ExpectSound());
  }
}
