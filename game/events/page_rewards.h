#pragma once

#include "game/events/landings.h"

struct CMD;
struct NewEvent;
struct PageReward;
struct PageRewards;

// What a step pays that changes gold or goods. What it leaves to chance is drawn now, as this landing has it,
// unless the step has kept its lot.
PageReward DrawReward(const CMD& step, ExploreLevelName landing = Landings::Level_Type);
// Gold or goods come to the captain, or go, and he is told. `code` is what the script has called them. False
// while there is no room for them.
bool PayReward(const PageReward& reward, int code);

// How much more gold the open page of this script would pay to whoever has read a handbill; and that it does.
// The steps that pay keep it, so a saved game knows.
int MoreGoldOf(const NewEvent& event);
void RaiseGold(NewEvent& event);

// What a saved game has to know of such a step, in its counter.
enum PayMark { Settled = 1, Raised = 2 };

// This page only tells what will be paid later.
bool IsPromise(const CMD& page);

// What the page at this step of a script promises: a row for each of such steps right behind it. They keep
// what they have drawn until they have paid, so nobody who closes the game before the page draws something
// better.
PageRewards DrawPageRewards(NewEvent& event, int page);
void ReturnLot(CMD& step);
