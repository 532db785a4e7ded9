/*
 * Places each sail panel between its furled pose and its set pose, by one value from 0, furled, to
 * 1, set.
 */
#include "game/ships/junk_sails.h"

#include "engine/scene/fields.h"
#include "engine/scene/object.h"

static const ComponentClass<JunkSails, SailsController> registered("JunkSails");

void JunkSails::Fields(FieldList& f) {
  SailsController::Fields(f);
  f.Content("ParusJunk", &JunkSails::ParusJunk);
  f.Content("ParusJunkStartPos", &JunkSails::ParusJunkStartPos);
  f.Content("ParusJunkFinPos", &JunkSails::ParusJunkFinPos);
}

void JunkSails::SetSails(float value) {
  // Panels that overlap would blow through each other.
  windAllowed = value > 0.96f;
  // The three lists go by the same index, so both pose lists need an entry for each panel. At 0.25
  // a panel has a quarter of its set position and three quarters of its furled one.
  for (int i = 0; i < ParusJunk.Count(); ++i) {
    const Object &set = *ParusJunkStartPos[i], &furled = *ParusJunkFinPos[i];
    ParusJunk[i]->SetLocalPosition(set.LocalPosition() * value + furled.LocalPosition() * (1 - value));
    ParusJunk[i]->SetLocalRotation(Blend(furled.LocalRotation(), set.LocalRotation(), value));
    ParusJunk[i]->SetLocalScale(set.LocalScale() * value + furled.LocalScale() * (1 - value));
  }
}
