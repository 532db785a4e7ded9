/*
 * Switches off the given story and the listed scripts whose ID continues its own after a slash.
 */
#include "game/events/stop_story.h"

#include "game/events/events.h"
#include "game/events/new_event.h"

void StopStory(NewEvent& story) {
  for (const std::shared_ptr<NewEvent>& script : Events::NewEventsList()) {
    // With the slash, stopping "a1" ends "a1/b" but leaves "a10" alone.
    if (script.get() != &story && !script->ID.starts_with(story.ID + "/")) continue;
    script->ENABLE = 0;
    if (!script->IS_LEGEND) script->HideMarkers();
  }
}
