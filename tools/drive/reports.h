#pragma once

class Words;

// What the game tells of its player is kept while a script plays. The next report of that name, with these
// texts in it, has to be there; without a name all that nobody has asked for is printed.
void ExpectReport(Words& nameAndTexts);
// Whatever has left the machine must have gone to these addresses.
void ExpectSent(Words& addresses);
