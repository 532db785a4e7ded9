/*
 * Changes a running event as play would, resets all events and checks that the list holds fresh
 * ones with their first values. The old event lives on for whoever still holds it, with its own
 * counts.
 */
#include "game/events/events.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/scene/object.h"
#include "game/events/new_event.h"

TEST(Events, ResetForgetsWhatWasCountedInPlace) {
  Events::SetAsset({{.ID = "Harbour"}, {.ID = "Hunt", .SCR = {{.param_int_save = int_z(3)}}, .ENABLE = 1}});
  Object::Create("events")->Add<Events>();
  Engine::RunFrame(0.01);
  // Looks the event up anew at each call, because the reset puts another object into the list.
  auto hunt = [] { return Events::NewEventsList()[Events::GetEventIndex("Hunt")]; };

  // Holds the old event beyond the reset, so that the two can be compared.
  std::shared_ptr<NewEvent> played = hunt();
  played->ENABLE.Set(0);
  // 3 becomes 4 in the event itself. If the asset shared this counter, the reset would bring back
  // 4 instead of 3.
  played->SCR[0].param_int_save->Add(1);
  Events::ResetEvents();

  EXPECT_EQ(hunt()->ENABLE.Get(), 1);
  EXPECT_EQ(hunt()->SCR[0].param_int_save->Get(), 3);
  EXPECT_EQ(played->SCR[0].param_int_save->Get(), 4) << "a ship may still hold the old one";
  Engine::Reset();
}
