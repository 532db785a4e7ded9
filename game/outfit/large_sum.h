#pragma once

// Whether he is asked before he spends that: it is a large share of what he has, or even the rich earn it for
// a while. What a lesson lends him he may waste.
bool IsLargeSum(int price, int owned);
