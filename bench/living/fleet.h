#pragma once

#include <memory>
#include <string>

#include "engine/base/list.h"

struct CMD;
struct NewEvent;
struct ShipParams;
struct WaterMultiPhase;

// Whom a captain on his chart has to fight.
using Fleet = List<const ShipParams*>;

Fleet FleetOf(const WaterMultiPhase& battle);
// Those whom a step of a script sends.
Fleet FleetOf(const CMD& fight);
// At a place of the sea, by its name.
Fleet FleetAt(const std::string& place);

// The part of his hull that they cost him.
float DrawDamage(const Fleet& fleet);
// One ship of so many hull points.
float DrawDamage(int hull);

// A script that has sent just these.
std::shared_ptr<NewEvent> ScriptOf(const Fleet& fleet);
