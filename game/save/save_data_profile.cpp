/*
 * Brings a captain's record to usable values and answers two questions about it. `CheckValues`
 * hands the lists their lengths together with what a new captain would have there; goods, counts
 * and equipment come from one table, so their indexes agree. `CheckIsPlayable` changes nothing and
 * throws, while `UseAltMonetization`, though const as well, remembers an answer in a mutable
 * field.
 */
#include "game/save/save_data_profile.h"

#include "game/core/nimbus_remote_settings.h"
#include "game/save/save_data_settings.h"
#include "game/save/undamaged.h"

namespace {

constexpr int TrophyKinds = 10;
// Earlier games kept the crew's loss of morale among the achievements.
constexpr int MoraleLossCounter = 28;

// What a new captain has, stack by stack, and in which equipment slot.
struct Stack {
  int goods, count, slot = -1;
};
// clang-format off
constexpr Stack StartingStacks[] = {
    {-1, 0}, {310, 0},
    {2, 1, 59}, {9, 1, 0}, {13, 1, 12}, {17, 1, 36},  // ship, sails, plating, cannons
    {23, 500}, {25, 100}, {27, 250},                  // ammunition
    {44, 5}, {59, 10},                                // provisions
    // the crew, rank by rank
    {65, 1}, {60, 1}, {70, 1}, {66, 1}, {61, 1}, {71, 1}, {67, 1}, {62, 1}, {72, 1},
    {68, 1}, {63, 1}, {73, 1}, {69, 1}, {64, 2}, {74, 1},
    // the ship's looks
    {127, 1, 42}, {149, 1, 45}, {157, 1, 44}, {163, 1, 46}, {169, 1, 48}, {176, 1, 49}, {183, 1, 47},
    {105, 1, 43},
    {95, 1, 63}, {99, 1},  // factions
};
// clang-format on

List<int> Starting(int Stack::*what) {
  List<int> values;
  for (const Stack& stack : StartingStacks) values.push_back(stack.*what);
  return values;
}

// Turns the table round, from slot by stack to stack by slot: the ship is entry 2 with slot 59, so
// element 59 becomes 2, and slots that no entry names stay -1. A slot number has to be below
// `equippedIndexCount`.
List<int> StartingEquipment() {
  List<int> stackIn(SaveDataProfile::equippedIndexCount, -1), slotOf = Starting(&Stack::slot);
  for (int stack = 0; stack < slotOf.Count(); ++stack)
    if (slotOf[stack] >= 0) stackIn[slotOf[stack]] = stack;
  return stackIn;
}

}  // namespace

SaveDataProfile::SaveDataProfile() = default;
SaveDataProfile::SaveDataProfile(const SaveDataProfile&) = default;
SaveDataProfile::SaveDataProfile(SaveDataProfile&&) = default;
SaveDataProfile& SaveDataProfile::operator=(const SaveDataProfile&) = default;
SaveDataProfile& SaveDataProfile::operator=(SaveDataProfile&&) = default;
SaveDataProfile::~SaveDataProfile() = default;

void SaveDataProfile::CheckValues() {
  SaveDataBase::CheckValues();
  CheckArray(trophyCounter, TrophyKinds, 0);
  CheckArray(shipCaseHP, shipsCount, UndamagedHP);
  CheckArray(shipSailsHP, shipsCount, UndamagedHP);
  CheckArray(allSlotsEqIndx, equippedIndexCount, StartingEquipment(), -1);
  CheckArray(buyedPerkSlots, equippedIndexCount, true);
  CheckArray(itemProduct, itemArrayCount, Starting(&Stack::goods), 0);
  CheckArray(itemCount, itemArrayCount, Starting(&Stack::count), 0);
  CheckArray(itemWhere, itemArrayCount, Hold);
  CheckArray(totemBuffs, totemBuffsCount, 0);

  if (!SaveDataSettings::IsPlayTime(timeInGame)) timeInGame = {};

  // A loss of 30 becomes a morale of 70, and one of 130 becomes 0. The counter is then cleared, or
  // the next check would overwrite the morale of that day.
  int_z& moraleLoss = achievements.achievementValues[MoraleLossCounter];
  if (moraleLoss <= 0) return;
  morale = static_cast<float>(std::max(100 - moraleLoss.Get(), 0));
  moraleLoss = 0;
}

void SaveDataProfile::CheckIsPlayable() const {
  constexpr int HighestLevel = 100'000;
  // The ship's numbers are multiples of these.
  int highest = currentArtefactPower;
  // Goes by number from 0 to `Shooter`, so a skill numbered after it would go unchecked.
  for (int skill = 0; skill <= static_cast<int>(SkillTypes::Shooter); ++skill)
    highest = std::max(highest, skills.GetSkillLevel(static_cast<SkillTypes>(skill)));
  if (highest > HighestLevel) throw FormatError("no captain is that good");
}

bool SaveDataProfile::UseAltMonetization() const {
  std::string_view wish = NimbusRemoteSettings::useAlternativeMonetization;
  bool insists = wish.starts_with("force_");
  if (insists) wish.remove_prefix(wish.find('_') + 1);
  if (wish != "enable" && wish != "disable") return false;
  // With 0 stored, "enable" leaves the answer at no, while "force_enable" loses its prefix and
  // stores 1.
  if (insists || useAltMonetization == Undecided) useAltMonetization = wish == "enable";
  return useAltMonetization == 1;
}
