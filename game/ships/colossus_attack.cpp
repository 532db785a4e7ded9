/*
 * Registers the component and exposes its static strike counter as a shared field.
 */
#include "game/ships/colossus_attack.h"

#include "engine/scene/fields.h"

static const ComponentClass<ColossusAttack> registered("ColossusAttack");

void ColossusAttack::Fields(FieldList& f) { f.Shared("AttackCount", &AttackCount); }
