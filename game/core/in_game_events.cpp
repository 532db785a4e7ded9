/*
 * Keeps a list of handlers for each event and calls them in turn.
 */
#include "game/core/in_game_events.h"

#include <algorithm>
#include <map>
#include <vector>

namespace {

std::map<InGameEvents, std::vector<InGameHandler>> events;

}  // namespace

void InGameEventManager::Subsribe(InGameEvents targetEvent, InGameHandler handler) {
  events[targetEvent].push_back(handler);
}

void InGameEventManager::Unsubsribe(InGameEvents targetEvent, const InGameHandler& handler) {
  auto& handlers = events[targetEvent];
  auto found = std::find(handlers.rbegin(), handlers.rend(), handler);
  // The base of a reverse iterator lies one element behind it, so it is moved on by one to erase
  // the handler found.
  if (found != handlers.rend()) handlers.erase(std::next(found).base());
}

void InGameEventManager::SendEvent(InGameEvents targetEvent, InGameEventValue value) {
  // Works on a copy, because a handler that subscribes or unsubscribes would otherwise change the
  // list under the loop.
  auto handlers = events[targetEvent];
  for (const InGameHandler& handler : handlers) handler(value);
}
