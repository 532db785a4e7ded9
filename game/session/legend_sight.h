#pragma once

// Legends are read on the chart, and what they tell of stands at sea. Whoever has read the last page comes
// out before that, if something is there.
void ComeBeforeSightOfLegend();
