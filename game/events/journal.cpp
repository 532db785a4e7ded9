#include "game/events/journal.h"

#include "engine/scene/fields.h"

static const ComponentClass<Journal> registered("Journal");

void Journal::Fields(FieldList& f) {
  f.Shared("hawk", &hawk);
  f.Shared("ram", &ram);
  f.Shared("spider", &spider);
  f.Shared("snake", &snake);
  f.Shared("rabbit", &rabbit);
}
