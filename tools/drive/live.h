#pragma once

// Plays for somebody who decides after each command: they come from standard input, one a line, and each is
// answered by `ok`, or by `no: ` and the reason. Ends when the game does, or when nobody is left to give
// commands.
void PlayLive();
