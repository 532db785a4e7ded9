#include "game/town/part_in_shop_manager.h"

#include "engine/scene/type.h"

static const ComponentClass<PartInShopManager> registered("PartInShopManager");
