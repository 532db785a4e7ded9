#pragma once

struct NewEvent;
struct PageRewards;

// What the page at this step of a script promises: a row for each of the steps right behind it that change
// gold or goods. What is left to chance is drawn now.
PageRewards DrawPageRewards(const NewEvent& event, int page);
