#pragma once

struct NewEvent;

// Ends a script, and with it the ways that were chosen in it.
void StopStory(NewEvent& story);
