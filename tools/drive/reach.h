#pragma once

class Words;

// Whatever a finger could press now, the pad can press too: its cursor is led there by the cross and back
// again, or the button shows which one of the pad does the same. With `list` it only prints what is wrong.
void ExpectReach(Words& words);
