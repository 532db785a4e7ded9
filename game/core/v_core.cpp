/*
 * Pairs the device's decimal mark with the other one: ',' gets '.'.
 */
#include "game/core/v_core.h"

#include "game/core/culture.h"

void V_Core::GetReplaceChar() {
  rep_on = Culture::device.decimalMark;
  rep_it = rep_on == '.' ? ',' : '.';
}
