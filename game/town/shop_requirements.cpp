#include "game/town/shop_requirements.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/extensions.h"
#include "game/world/new_global_map.h"

static const ComponentClass<ShopRequirements, UiPart> registered("ShopRequirements");

// On parchment.
static Color ColorOf(bool isEnough) {
  return isEnough ? Color{0.25f, 0.48f, 0.12f, 1} : Color{0.66f, 0.2f, 0.12f, 1};
}

void ShopRequirements::Fields(FieldList& f) {
  f.Content("secondItemFrame", &ShopRequirements::secondItemFrame);
  f.Content("Tasks", &ShopRequirements::Tasks);
  f.Content("secondItemImage", &ShopRequirements::secondItemImage);
  f.Content("secondItemText", &ShopRequirements::secondItemText);
  f.Content("SecondItemTextOnly", &ShopRequirements::SecondItemTextOnly);
  f.Content("moneyText", &ShopRequirements::moneyText);
}

Ref<ShopRequirements> ShopRequirements::Make() {
  return World::Copy(*Assets::Load<Template>("Town/requirements"))->Get<ShopRequirements>();
}

void ShopRequirements::PersonalizeWindowForShop(int money, int fractionLevel, int fraction, bool moneyEnough,
                                                bool fractionLevelEnough) {
  secondItemFrame->SetActive(true);
  Tasks->SetActive(false);
  secondItemImage->SetSprite(NewGlobalMap::singletone->FractionFlags[fraction]);
  secondItemText->SetText(ToText(fractionLevel));
  secondItemText->color = ColorOf(fractionLevelEnough);
  moneyText->SetText(Int32Extensions::ToStringWithThousands(money));
  moneyText->color = ColorOf(moneyEnough);
}

void ShopRequirements::PersonalizeWindowForUpgradeTown(int money, bool moneyEnough, std::string_view quests) {
  secondItemFrame->SetActive(false);
  Tasks->SetActive(true);
  SecondItemTextOnly->SetText(quests);
  moneyText->SetText(Int32Extensions::ToStringWithThousands(money));
  moneyText->color = ColorOf(moneyEnough);
}
