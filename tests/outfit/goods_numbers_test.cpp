/*
 * Checks the text in which goods tell their numbers, and the difference that ShipNumbers finds
 * between the ship at its construction and now. It ends by looking for a translation of each
 * number's name.
 */
#include "game/outfit/goods_numbers.h"

#include "game/loc/v_localization.h"
#include "game/outfit/ship_numbers.h"
#include "tests/outfit/outfit_test.h"

using GoodsNumbers = OutfitTest;

TEST_F(GoodsNumbers, SayWhatIsAddedToAShipAndWhatIsItsOwn) {
  // What is added to the ship carries a sign, as in "Speed +2", and what belongs to the goods
  // themselves has none, as in "Weight 5.0".
  const std::pair<const char*, const char*> told[] = {
      {"Sails02", "Speed +2, Turning +2, Sail setting +3, Sails +220, Sail repair +3, Weight 5.0"},
      {"AmmoB03", "Hull damage 22, Sail damage 3, Crew damage 2, Range 5, Weight 0.08"},
      {"Artef_prk_1", "Energy used -3, Power +15%, Weight 1.0"},
      {"Artef_weak_5",
       "Hull damage 45, Sail damage 45, Crew damage 12, Energy used 75, Power 100%, Recharge 20.0 sec, "
       "Weight "
       "3.0"},
      {"Artef_speed", "Energy used 15, Power 100%, Recharge 10.0 sec, Weight 3.0"},
      {"Zoom03", "Magnification 6×, Spying out a ship 1.5 sec, Weight 0.5"}};
  for (auto [id, expected] : told) {
    std::string text;
    // Lines whose name begins with "Usual" are left out of the comparison.
    for (const GoodsLine& line : LinesOf(Goods(id)))
      if (line.name.find("Usual") != 0) text += (text.empty() ? "" : ", ") + line.name + " " + line.value;
    EXPECT_EQ(text, expected) << id;
  }
}

TEST_F(GoodsNumbers, FindNoGainWhereNothingIsLeft) {
  EnterTown();
  Equip(Spyglass, "Zoom01");
  // Notes the numbers while the spyglass is still in, so it must stand before Unequip.
  ShipNumbers before;
  Slot(Spyglass).Unequip();
  ASSERT_EQ(before.ChangesSince().Count(), 1);
  // What is lost altogether is told as a dash, not as 0, and in the colour of a loss.
  EXPECT_EQ(before.ChangesSince()[0].value, "<color=#FF8A70>4 → –</color>");
}

TEST_F(GoodsNumbers, HaveNames) {
  // A name may be empty. Any other must not come back from the translation unchanged, which would
  // mean that there is none.
  for (const GoodsNumber& number : GoodsNumber::All())
    EXPECT_TRUE(!*number.name || V_Localization::GetTextLang(number.name) != number.name) << number.name;
}
