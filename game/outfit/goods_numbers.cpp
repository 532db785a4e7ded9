/*
 * Holds one table of the numbers that goods have, and reads, judges and writes goods through it.
 * Each entry pairs a reader function with, where they exist, the address of the ship's total and
 * the row of the panel, so that a loop over the table can treat the entries alike. LinesOf turns
 * the table and the barter price into text, while LeadOf weighs two goods against each other
 * through IsBetter. The barter functions walk _Price_TOW and _Price_TOW_cnt, two lists that share
 * one index.
 */
#include "game/outfit/goods_numbers.h"

#include <algorithm>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "game/catalogue/items_table.h"
#include "game/core/extensions.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/outfit/showroom.h"
#include "game/save/save_data_profile.h"
#include "game/ships/artefacts/downpour.h"

namespace {

using KOR_global::SlotType;
using Plus = GoodsNumber::Plus;
using Row = ShipParameters;
using Now = ConfigPanel;

// The member is a template argument, so each use is a plain function without captures, and its
// address fits the table's value pointer.
template <auto Field>
int Of(const Tovar& goods) {
  return goods.*Field;
}

// Of a whole cast, where an artefact strikes more than once.
template <auto Field>
int DamageOf(const Tovar& goods) {
  bool isArtefact = goods._Type == SlotType::Artefact;
  // A cast of three strikes at 20 damage reads as 60, while other goods keep their damage as it
  // is. The index is taken for an ArtefactKind only after the type has been checked.
  return goods.*Field * (isArtefact ? StrikesOfCast(static_cast<ArtefactKind>(goods._UnvrsalSysIndex)) : 1);
}

// In the order in which they are told.
// clang-format off
constexpr GoodsNumber Numbers[] = {
    {"_Speed", Of<&Tovar::_Speed>, &Now::__Speed, Row::Speed},
    {"_Maneur", Of<&Tovar::_Maneur>, &Now::__Maneur, Row::Maneur},
    {"_ParusOpening", Of<&Tovar::_ParusOpening>, &Now::__ParusOpening, Row::ParusOpening},
    {"_TrumExtension", Of<&Tovar::_TrumExtension>, &Now::__TrumExtension, Row::TrumExtension},
    {"_LootSearching", Of<&Tovar::_LootSearching>, &Now::__LootSearching, {}, "%", 1, true, Plus::Always},

    {"_damage_case", DamageOf<&Tovar::_damage_case>},
    {"_damage_parus", DamageOf<&Tovar::_damage_parus>},
    {"_damage_team", DamageOf<&Tovar::_damage_team>},
    {"_ReloadSpeed", Of<&Tovar::_ReloadSpeed>, &Now::__ReloadSpeed, Row::ReloadSpeed, "sec", 1, false},
    {"_distance", Of<&Tovar::_distance>, &Now::__distance_addon, Row::Distance},
    {"_CanonsShootCount", Of<&Tovar::_CanonsShootCount>, &Now::__CanonsShootCount, Row::CanonsShootCount},
    {"_ShootZone_Wide", Of<&Tovar::_ShootZone_Wide>, &Now::__ShootZone_Wide, Row::ShootZoneWide, "", 10},
    {"_Shoot_Precis", Of<&Tovar::_Precision>, &Now::__ShootZone_Precis, Row::Precision, "%"},
    {"_ShootZone_PrecisTime", Of<&Tovar::_ShootZone_PrecisTime>, &Now::__ShootZone_PrecisTime,
     Row::ShootZonePrecisTime, "sec", 10, false},

    {"_AbordReload", Of<&Tovar::_AbordDmg_shoot>, &Now::__AbordReload, Row::AbordReload},
    {"_AbordDamage_min", Of<&Tovar::_AbordDamage_min>, &Now::__AbordDamage_min},
    {"_AbordDamage_max", Of<&Tovar::_AbordDamage_max>, &Now::__AbordDamage_max},
    {"_TeamXP", Of<&Tovar::_TeamXP>},

    {"_ParuHP", Of<&Tovar::_ParuHP>, nullptr, Row::ParuHP},
    {"_TeamHP", Of<&Tovar::_TeamHP>, nullptr, Row::TeamHP},
    {"_CaseHP", Of<&Tovar::_CaseHP>, nullptr, Row::CaseHP},
    {"_Def_pars", Of<&Tovar::_Def_pars>, &Now::__Def_pars, Row::DefPars},
    {"_Def_team", Of<&Tovar::_Def_team>, &Now::__Def_team, Row::DefTeam},
    {"_Def_case", Of<&Tovar::_Def_case>, &Now::__Def_case, Row::DefCase},
    {"_RepairCase", Of<&Tovar::_RepairCase>, &Now::__RepairCase, Row::RepairCase},
    {"_RepairPars", Of<&Tovar::_RepairPars>, &Now::__RepairPars, Row::RepairPars},
    {"_TeamMAX", Of<&Tovar::_TeamMAX>, &Now::__TeamMAX, Row::TeamMAX},

    {"_ArtefEnergyCost", Of<&Tovar::_ArtefEnergyCost>, nullptr, {}, "", 1, false},
    {"_ArtefMagicMax", Of<&Tovar::_ArtefMagicMax>, &Now::__ArtefMagicMax, Row::ArtefMagicMax},
    {"_ArtefMagicRes", Of<&Tovar::_ArtefMagicPow>, nullptr, {}, "%"},
    {"_ArtefCulldown", Of<&Tovar::_ArtefCulldown>, nullptr, {}, "sec", 10, false},

    {"_Zoom", Of<&Tovar::_Zoom>, nullptr, {}, "×"},
    {"_ScanSpeed", Of<&Tovar::_ScanSpeed>, &Now::__ScanSpeed, {}, "sec", 10, false},

    {"_Mass", Of<&Tovar::_Mass>, nullptr, {}, "", 100, false, Plus::Never},
    {"_PriceBuy", Of<&Tovar::_Price>, nullptr, {}, "", 1, false, Plus::Never},
    {"_Price", Of<&Tovar::_Price_SELL>, nullptr, {}, "", 1, true, Plus::Never},

    {"", Of<&Tovar::_PrecissionOnUs>, &Now::__PrecissionOnUs},
    {"", Of<&Tovar::_Rotate_limit>, &Now::__Rotate_limit},
    {"", Of<&Tovar::_Rotate_speed>, &Now::__Rotate_speed},
    {"", Of<&Tovar::_ReqEffect_case>, &Now::__ReqEffect_case},
    {"", Of<&Tovar::_ReqEffect_pars>, &Now::__ReqEffect_pars},
};
// clang-format on

// Tenths and hundredths show at least one digit behind the point: 1.25, 2.0.
std::string Digits(int number, int parts) {
  if (parts == 1) return Int32Extensions::ToStringWithThousands(number);
  // 125 in hundredths gives 1.25. 20 in tenths gives a bare 2, and as the remainder is 0, the ".0"
  // is added by hand.
  std::string text = ToText(static_cast<float>(number) / static_cast<float>(parts));
  return TextFormatting::Decimal(number % parts == 0 ? text + ".0" : text);
}

}  // namespace

// The span views the table itself, which lasts as long as the program. ShipNumbers relies on two
// walks meeting the entries in the same order.
std::span<const GoodsNumber> GoodsNumber::All() { return Numbers; }

// A scan time of 30 beats 0, because a 0 turns the comparison round, yet 20 beats 30 when both are
// there. Reload time has a row of its own, so there 0 stays the best value; Plus::Never does the
// same for mass and the buying price.
bool GoodsNumber::IsBetter(int one, int other) const {
  // Of the times that only a spyglass or an artefact has, 0 is none at all.
  bool isAbsent = !moreIsBetter && !row && plus != Plus::Never && std::min(one, other) == 0;
  return IsBetter(static_cast<float>(one), static_cast<float>(other), moreIsBetter || isAbsent);
}

// Goes by the key alone, so renaming an entry can change the answer: _PriceBuy and _Price match.
bool GoodsNumber::IsPrice() const { return std::string_view(name).find("Price") != std::string_view::npos; }

std::string GoodsNumber::Unit() const {
  // A unit longer than one character, such as "sec", is a key to translate and gets its blank
  // here. A single sign or an empty unit goes to the device's culture instead.
  bool isWord = TextLength(unit) > 1;
  return isWord ? " " + V_Localization::GetTextLang(unit) : Culture::device.Unit(unit);
}

std::string GoodsNumber::Text(const Tovar& goods, bool withUnit) const {
  int number = value(goods);
  bool isSigned = plus == Plus::Always || (plus == Plus::WhenAdded && IsAddedToShip(goods));
  // Only a number above 0 needs a sign put before it, since a negative one brings its own minus.
  // Prices and mass never get the plus, whatever the goods.
  return (isSigned && number > 0 ? "+" : "") + Digits(number, parts) + (withUnit ? Unit() : "");
}

List<GoodsLine> LinesOf(const Tovar& goods) {
  List<GoodsLine> lines;
  // Entries with an empty key have no name to look up, so they are passed over before their value
  // is read.
  for (const GoodsNumber& number : GoodsNumber::All())
    if (*number.name && number.value(goods) != 0)
      lines.push_back({V_Localization::GetTextLang(number.name), number.Text(goods)});
  List<GoodsLine> barter = BarterFor(goods);
  lines.insert(lines.end(), barter.begin(), barter.end());
  return lines;
}

List<GoodsLine> BarterFor(const Tovar& goods) {
  List<GoodsLine> lines;
  // A place in the barter price can be null. It is skipped, but the index still counts it, which
  // keeps the goods in step with their amounts.
  for (int i = 0; i < goods._Price_TOW.Count(); ++i)
    if (goods._Price_TOW[i])
      lines.push_back({FillPlaceholder(V_Localization::GetTextLang("price_besides"), 0,
                                       V_Localization::GetTextLang(goods._Price_TOW[i]->_ID)),
                       ToText(goods._Price_TOW_cnt[i])});
  return lines;
}

// Of the goods that stand there in its price.
static int LackingOf(int wanted, const Tovar& goods, int count) {
  const Tovar* other = goods._Price_TOW[wanted];
  if (!other) return 0;
  int spare = ConfigPanel::Profile().GetSpareTowarCount(other->_SysIndex, SaveDataProfile::Hold);
  // Four of the goods at 3 apiece, with 5 to spare in the hold, leave 12 - 5 = 7 lacking; a
  // surplus counts as 0. The leading 1LL widens the product before it is formed, so a large count
  // doesn't overflow an int.
  return CappedInt(std::max(0LL, 1LL * count * goods._Price_TOW_cnt[wanted] - spare));
}

bool HasBarterFor(const Tovar& goods, int count) {
  for (int i = 0; i < goods._Price_TOW.Count(); ++i)
    if (LackingOf(i, goods, count) > 0) return false;
  // Goods without a barter price get here at once, since there is nothing that could lack.
  return true;
}

std::string TellOfLacking(const Tovar& goods, int count) {
  std::string lacking;
  // LackingOf gives 0 for a null place, so the pointer is followed only where goods stand. Each
  // entry begins with its own line break, and the text stays empty when nothing lacks.
  for (int i = 0; i < goods._Price_TOW.Count(); ++i)
    if (int more = LackingOf(i, goods, count); more > 0)
      lacking += "\n" + NamedValue(V_Localization::GetTextLang(goods._Price_TOW[i]->_ID), ToText(more)) +
                 "\n" + Showroom::WhereSold(*goods._Price_TOW[i]);
  return lacking;
}

std::optional<int> LeadOf(const Tovar& goods, const Tovar* other) {
  bool isArtefact = goods._Type == SlotType::Artefact;
  if (isArtefact && other && goods._UnvrsalSysIndex != other->_UnvrsalSysIndex) return {};
  int lead = 0;
  for (const GoodsNumber& number : GoodsNumber::All()) {
    if (!*number.name || number.plus == Plus::Never) continue;
    // An empty slot counts as 0 in every number, so goods are then judged by what they bring at
    // all.
    int one = number.value(goods), two = other ? number.value(*other) : 0;
    // Each number moves the lead by one step, however large the difference: better in two and
    // worse in one gives 1. Equal values are better in neither direction and leave it alone.
    lead += number.IsBetter(one, two) - number.IsBetter(two, one);
  }
  return lead;
}

bool IsAddedToShip(const Tovar& goods) {
  // A perk for a small slot counts as added whatever its kind says; for the rest the kind decides.
  return goods.IsSmallSlotPerk() || !ItemsTable::KindOf(goods._Type).isApart;
}
