#pragma once

#include <functional>
#include <string>

struct CMD;

// The name of the nearest town on this sea that lets the captain in and has what he looks for; empty when
// there is none. Services have the numbers that scripts give them.
namespace NearestTown {

constexpr const char *Repairs = "1", *Refits = "2", *Warehouse = "4", *Market = "5", *Tavern = "6";

std::string With(const char* service);
// The sentence that says which one refits ships.
std::string WhereToRefit();
std::string That(const std::function<bool(const CMD& town)>& has);

}  // namespace NearestTown
