/*
 * Adds up how long a button is held without a break and, once that exceeds half a second, stores
 * this as known and puts the usual word back.
 */
#include "game/ui/hud/hold_word.h"

#include <utility>

#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "engine/interface/graphic.h"
#include "game/loc/v_localization.h"

HoldWord::HoldWord(const char* usual, const char* known)
    : usual(usual), known(known), isKnown(Preferences::GetInt(known) != 0) {}

void HoldWord::Show(Label& word, bool isHeld, bool matters) {
  constexpr float longEnough = 0.5f;
  if (isKnown) return;
  heldFor = isHeld ? heldFor + Time::Frame() : 0;
  isKnown = heldFor > longEnough;
  if (isKnown) {
    Preferences::SetInt(known, 1);
    Preferences::Save();
  }
  // Once told, the hint stays even if matters turns false again.
  bool isDue = !isKnown && (matters || isTold);
  if (std::exchange(isTold, isDue) != isDue)
    V_Localization::ChangeLocaHolder(word, isDue ? "order_hold" : usual);
}
