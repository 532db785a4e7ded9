#pragma once

#include <memory>
#include <optional>

#include "engine/base/list.h"

struct NewEvent;
struct Tovar;

// What the captain knows of the harbours in which he has been. Each of them is its script.
namespace KnownHarbours {

bool Has(const NewEvent& harbour);
bool IsOnThisSea(const NewEvent& harbour);
List<std::shared_ptr<const NewEvent>> Of(int faction);
// What is for sale in any of them. Men are no goods.
List<const Tovar*> Wares();

// What one of them has to do with some goods.
struct Dealings {
  std::shared_ptr<const NewEvent> harbour;
  std::optional<int> price;  // for which it sells one of them
  int pays = 0;              // for one of them; 0 when nobody there buys any
  int stored = 0;            // that lie in his warehouse
};
// Only those where there is anything to tell.
List<Dealings> With(const Tovar& goods);
// Which of them pays most on this sea, besides the one where he lies.
std::optional<Dealings> BestBuyer(const Tovar& goods);

}  // namespace KnownHarbours
