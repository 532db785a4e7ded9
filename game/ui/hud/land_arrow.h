#pragma once

// Whether the arrow beside the captain on foot leads him just now. No sign tells him another way meanwhile.
bool IsLedByArrow();
