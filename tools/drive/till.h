#pragma once

class Words;

// From now on there is a payment server in the game's network, and the player has named it in services.txt:
// the word says for which way to pay. It remembers what was paid when the game is killed.
void OpenTill(Words& way);
void SetTillMood(Words& mood);
// A button of the page that the game has opened last.
void PressInBrowser(Words& button);
