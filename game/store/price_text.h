#pragma once

#include <string>

// "1 234,56 RUB" as "1 235 RUB": from three digits on, nobody reads the rest. Other texts stay as they are.
std::string RoundPriceIfLarge(const std::string& price);
