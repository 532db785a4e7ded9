#pragma once

class Words;

// The next treasure landing is of this kind, by its name or number. A second number says what stands above
// its gate.
void WantLanding(Words& words);
