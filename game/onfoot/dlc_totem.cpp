/*
 * Shatters the totem when lit stands at two, and grants its one fixed power once it is full.
 */
#include "game/onfoot/dlc_totem.h"

#include "engine/scene/object.h"
#include "game/onfoot/totem.h"
#include "game/onfoot/totem_power.h"

static const ComponentClass<DLC_totem, TotemPlace> registered("DLC_totem");

void DLC_totem::OnFaceLit() {
  if (lit == 2) Shatter(false);
  if (!IsFull()) return;
  Mark->SetActive(false);
  Figure().EnabledByQwest = true;
  TotemPower::GrantPower(Power);
}
