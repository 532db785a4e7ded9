#pragma once

#include <string_view>

#include "engine/interface/ui_rect.h"

class Image;
class Label;

// A card inside a question of the town: what has to be there for it, green where it is, and red where it
// lacks.
class ShopRequirements : public UiPart {
 public:
  Ref<Object> secondItemFrame, Tasks;
  Ref<Image> secondItemImage;                                // whose regard is asked for,
  Ref<Label> secondItemText, SecondItemTextOnly, moneyText;  // and how much of it; or else some words

  // A new card, for the extra content of a message.
  static Ref<ShopRequirements> Make();
  void PersonalizeWindowForShop(int money, int fractionLevel, int fraction, bool moneyEnough,
                                bool fractionLevelEnough);
  void PersonalizeWindowForUpgradeTown(int money, bool moneyEnough, std::string_view quests);

  static void Fields(FieldList& f);
};
