#pragma once

namespace KOR_global {

// The kind of a goods item, and of the equipment slot that takes it.
enum class SlotType {
  NONE,   // trade goods, consumables, things of quests
  Parus,  // sails
  Guns,   // pistols
  Case,   // hull plating
  Zoom,   // spyglass
  Artefact,
  Canon,
  Canonballs,
  Flag,
  Herb,  // coat of arms
  Team_Canon,
  Team_Parus,
  Team_Abordage,
  Team_wunded,
  Case_color,  // hull paint
  decor_aura,
  decor_water,
  decor_patch,  // trail
  decor_nose,   // bow
  decor_bort,   // side
  SHIP,
  Officer_Canon,
  Officer_Parus,
  Officer_Abordage,
  XP_poin,
  ALL,        // filters of lists; no goods are of these two kinds
  ALL_decor,  //
  Fraction,   // faction token
};

constexpr bool IsOfficer(SlotType type) {
  return type >= SlotType::Officer_Canon && type <= SlotType::Officer_Abordage;
}
constexpr bool IsDecor(SlotType type) {
  return type == SlotType::Flag || type == SlotType::Herb ||
         (type >= SlotType::Case_color && type <= SlotType::decor_bort);
}

}  // namespace KOR_global
