#pragma once

#include <optional>
#include <string>

#include "game/store/store.h"

// "1 234,56 RUB" as "1 235 RUB": from three digits on, nobody reads the rest. Other texts stay as they are.
std::string RoundPriceIfLarge(const std::string& price);

// What a server asks for: "149.00" and "RUB". None for a price that is no number, for nobody shall pay what
// he has not seen.
std::optional<Store::Product> ReadPrice(std::string amount, const std::string& currency);
