#pragma once

class Words;

// A captain plays on for so many seconds, and reads some of the handbills that he is asked to. It is an error
// when any place asks him more often than so many times, or when one opens that he was not asked about.
void PlayInPeace(Words& secondsAndTimes);
