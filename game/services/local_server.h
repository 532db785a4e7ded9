#pragma once

#include "game/core/remote_value.h"

class Date;

// Answers on this machine what our servers would be asked for, as long as the player names none: the game's
// own numbers, where they differ from those that a server's silence leaves, and what the calendar brings.
namespace LocalServer {

// For NimbusRemoteSettings and VandrelokProperties, each by the keys of its table.
RemoteAnswer Settings(const Date& today);
RemoteAnswer Constants(const Date& now);  // in UTC

}  // namespace LocalServer
