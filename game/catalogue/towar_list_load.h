#pragma once

#include <string_view>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/catalogue/tovar.h"

// The goods catalogue. It is read when the game scene is made, before every other component's created hook,
// and does not change afterwards. The whole game refers to goods by their position in it.
class TowarListLoad : public Component {
 public:
  static constexpr const char *ID_OFFICER_SAIL = "Off_P_1", *ID_Canon = "Cannons02",
                              *ID_Canon_prk = "Canon_prk_2", *ID_Xp_point = "Xp_point",
                              *ID_skill_point = "skill_point", *ID_Silk = "Goods07",
                              *ID_ExperimentalCannon = "CannonsExperimental";

  // Goods that the rules name; none while the catalogue has no such goods.
  static inline const Tovar *XP_pointTowar, *I_was_Here, *Skill_pointTowar, *Rum;
  static inline const Tovar *Free_ammo_pirates, *FreeAmmoKnippel, *Free_ammo_dominion;
  static inline const Tovar *LeviatansClaw, *Oscar;
  // The five ranks of boarders (A), sailors (P), gunners (C) and the wounded.
  static inline const Tovar *TEAM_rank_A1, *TEAM_rank_P1, *TEAM_rank_C1, *TEAM_rank_Wund1;
  static inline const Tovar *TEAM_rank_A2, *TEAM_rank_P2, *TEAM_rank_C2, *TEAM_rank_Wund2;
  static inline const Tovar *TEAM_rank_A3, *TEAM_rank_P3, *TEAM_rank_C3, *TEAM_rank_Wund3;
  static inline const Tovar *TEAM_rank_A4, *TEAM_rank_P4, *TEAM_rank_C4, *TEAM_rank_Wund4;
  static inline const Tovar *TEAM_rank_A5, *TEAM_rank_P5, *TEAM_rank_C5, *TEAM_rank_Wund5;
  static inline const Tovar* FirstGunInList;

  static inline Ref<TowarListLoad> singletone;

  List<Tovar> Tovars;

  // Reads the table; empty when there is none, a FormatError with its place when it is malformed. The records
  // point at each other: move the list, never copy it.
  static List<Tovar> GetTovars();
  // The position of the first goods with this id, or -1.
  int GetTypeByID(std::string_view id) const;
  // The first goods of this kind with this number among them; none when there are none.
  const Tovar* Find(KOR_global::SlotType kind, int number) const;
  // The goods at this position; none when there are none, or others than of this kind.
  const Tovar* At(int position, KOR_global::SlotType kind) const;
  // The same ranks for whoever walks through them: a kind of crew or the wounded, and a rank from 1 to 5.
  static const Tovar* TeamRank(KOR_global::SlotType kind, int rank);
  // Takes '.' and ',' as the decimal mark.
  static float parseFloat(std::string_view text);

  ~TowarListLoad() override;
  static void Fields(FieldList& f);
  void OnCreated() override;
};

// The first goods with this id; none when there are none.
const Tovar* FindTovar(const List<Tovar>& tovars, std::string_view id);
