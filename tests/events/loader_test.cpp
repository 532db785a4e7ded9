// Scripts on their way from the table into the running game.

#include "game/ships/ship_state.h"
#include "tests/game_test.h"

namespace {

using enum CommandTypes;

class Loader : public GameTest {
 protected:
  static CMD Step(CommandTypes type, List<int> ints, List<float> numbers = {}) {
    return {.type = type, .WAIT = true, .param_int = std::move(ints), .param_flo = std::move(numbers)};
  }
  // The other script is named by its ID only. The loader has to turn that into a reference, or
  // drop the script if there is nobody of that name.
  static NewEvent Naming(const char* id, const char* other) {
    return {.ID = id, .NAME = id, .SCR = {{.type = IfEventDisabled, .IF = true, .param_event_ids = {other}}}};
  }
};

TEST_F(Loader, WhatWouldBreakOffInPlayIsLeftOutWithAllThatNamesIt) {
  CMD shipless = Step(Fight, {0, 0, 100, 0, -1});
  shipless.param_int_extra1 = {1};
  // Short has two numbers where the other fights here have five, so it is dropped, and First with
  // it. Unknown names nobody, and Shipless fails by its extra list. That leaves Sound and Lone.
  scripts = {Naming("First", "Short"),
             Naming("Sound", "Lone"),
             {.ID = "Short", .SCR = {Step(Fight, {0, 0})}},
             {.ID = "Lone", .SCR = {Step(WaitHours, {3})}},
             Naming("Unknown", "Nobody"),
             {.ID = "Shipless", .SCR = {shipless}}};
  Start();
  ASSERT_EQ(Events::NewEventsList().Count(), 2);
  // Sound stands before Lone in the list, so references can only be settled when all scripts have
  // been read.
  EXPECT_EQ(Script("Sound").SCR[0].param_event[0].lock().get(), &Script("Lone"));
}

TEST_F(Loader, EachKindOfPlaceGetsItsMarkerWhereItLies) {
  struct Case {
    CMD step;
    const char* name;  // none: no marker
    Vec3 place;
  };
  // The first two fights differ only in the sixth number, without which there is no marker. Fight
  // and town are given in units of the chart. The place in the open world is divided by 320, so
  // 640 and 320 become 2 and 1.
  const Case cases[] = {
      {Step(Fight, {0, 0, 100, 0, -1}, {1, 0.5f}), nullptr, {}},
      {Step(Fight, {0, 0, 100, 0, -1, 3}, {1, 0.5f}), "EPFight_Rum", {1, 0, 0.5f}},
      {Step(Town, {0, 4, 9}, {1, 0.5f}), "EPTown_Rum", {1, 0, 0.5f}},
      {Step(IfVisitLocationInOpenWorld, {0, -1, 6}, {640, 320}), "EPOpenWorld_Rum", {2, 0, 1}}};
  for (int i = 0; i < static_cast<int>(std::size(cases)); ++i)
    scripts.push_back({.ID = std::to_string(i), .NAME = "Rum", .SCR = {cases[i].step}});
  Start();
  for (int i = 0; i < static_cast<int>(std::size(cases)); ++i) {
    const Ref<Object>& marker = Script(std::to_string(i)).SCR[0].visualComponent;
    ASSERT_EQ(static_cast<bool>(marker), cases[i].name != nullptr) << i;
    if (!marker) continue;
    EXPECT_EQ(marker->Name(), cases[i].name);
    EXPECT_LT((marker->Position() - cases[i].place).Length(), 1e-4f) << i;
  }
}

TEST_F(Loader, WhoeverHoldsAScriptHoldsItsSuccessorAfterALoad) {
  scripts = {{.ID = "Town", .NAME = "Rum", .SCR = {Step(Town, {0, 4, 9}, {1, 0.5f})}}};
  Start();
  Ref<Object> marker = Script("Town").SCR[0].visualComponent;
  Events::Town_Event = MyShip()->InitedFromHere = Events::NewEventsList()[0];
  // No script of the list has this ID, so after the load there is no successor and the reference
  // must become empty.
  Events::FightBarEventCurrent = std::make_shared<NewEvent>(NewEvent{.ID = "Gone"});
  Events::ResetEvents();
  Frames(1);
  // The old marker has gone with its script. The holders below must point to the new script of the
  // same ID and not keep the old one alive.
  EXPECT_FALSE(marker);
  EXPECT_EQ(Events::Town_Event.get(), &Script("Town"));
  EXPECT_EQ(MyShip()->InitedFromHere.get(), &Script("Town"));
  EXPECT_FALSE(Events::FightBarEventCurrent);
}

}  // namespace
