// What the player makes of a ship that he has boarded. Each choice closes the dialog, and counts only while
// that is open.

#include <algorithm>

#include "engine/interface/graphic.h"
#include "engine/scene/object.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/explore.h"
#include "game/save/saves_manager.h"
#include "game/save/sea_pay.h"
#include "game/ships/b_core.h"
#include "game/ships/crew_count.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/ships/wreck.h"
#include "game/store/purchaser.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/v_notify.h"

namespace {

constexpr float ShortToast = 3;  // seconds

void Mend(int_z& points, int most) {
  points = std::min(CappedSum(points, Chance::loot.Range(300, 500)), most);
}

// Of any trade, and of the second to the fourth rank.
const Tovar& DrawRecruit() {
  using enum Tovar::SlotType;
  constexpr Tovar::SlotType trades[] = {Team_Abordage, Team_Canon, Team_Parus};
  int lot = Chance::loot.Range(0, 90) / 10;
  return *TowarListLoad::TeamRank(trades[lot / 3], 2 + lot % 3);
}

// One toast tells of them all: one for each would leave no room for the gold's.
void Recruit(int berths) {
  int joined = 0;
  for (int i = 0; i < berths; ++i)
    joined += SavesManager::Profile()->AddTovarUNIVERSAL(DrawRecruit()._SysIndex, 1, SaveDataProfile::Hold,
                                                         false, false);
  if (joined == 0) return;
  Toast toast = Toast::OfChange(GoodsPictures::GetIconTovar(TowarListLoad::TEAM_rank_P3), joined, "");
  toast.HideTime = ShortToast;
  V_Notify::AddNotify(toast);
}

// There is less to be had by those who mend their ship meanwhile, or choose their berths.
constexpr float InPassing = 0.5f;
constexpr int LeastGold = 100, BelowGold = 300;

void Plunder(const Ref<ShipState>& prize, float share) {
  auto draw = [share](int least, int below) {
    return RoundEven(share * static_cast<float>(Chance::loot.Range(least, below)));
  };
  int gold = SeaPay::Here(draw(LeastGold, BelowGold)) * Purchaser::BoosterMult();
  SavesManager::Profile()->ChangePiastres(gold, true, false);
  Analytics::EventPiastrIn("AditionalReward", gold);
  if (!prize) return;
  const ShipParams& from = *prize->ParamsLink;
  if (from.Amunition_case) Spoils::Stow(*from.Amunition_case, draw(30, 40), ShortToast);
  if (from.Amunition_paru) Spoils::Stow(*from.Amunition_paru, draw(20, 30), ShortToast);
}

}  // namespace

void NewControlling::TellOfPlunder() const {
  std::string words = V_Localization::GetTextLang("prize_plunder_desc");
  for (int end : {0, 1}) {
    int gold = SeaPay::Here(end == 0 ? LeastGold : BelowGold) * Purchaser::BoosterMult();
    words = FillPlaceholder(words, end, Int32Extensions::ToStringWithThousands(gold));
  }
  BoardingResult->Child("Content/Choices/Plundered/Plunder/Plate/Detail")->Get<Label>()->SetText(words);
}

void NewControlling::AfterBoardRepair() {
  if (!Now::BoardingResult() || BRcannotRepair->IsActive()) return;
  ShipState& mine = *MyShip();
  Mend(mine.case_HP, mine.Max_HP_case);
  Mend(mine.parus_HP, mine.Max_HP_parus);
  B_Core::HEAL_SHIP(true);
  Plunder(WasUnderBoarding, InPassing);
  Scuttle();
}

void NewControlling::AfterBoardTeam() {
  if (!Now::BoardingResult() || BRcannotDobor->IsActive()) return;
  Recruit(CrewCount::FreeBerths());
  Plunder(WasUnderBoarding, InPassing);
  Scuttle();
}

void NewControlling::AfterBoarTrophyShip() {
  if (!Now::BoardingResult() || BRcannotKeep->IsActive()) return;
  const Tovar* trophy = WasUnderBoarding ? Spoils::TrophyOf(*WasUnderBoarding->ParamsLink) : nullptr;
  // With no room for her, he may choose again.
  if (trophy && !Spoils::Stow(*trophy, 1)) return;
  if (WasUnderBoarding) Spoils::TakeArtefacts(*WasUnderBoarding);
  EndBoardingWithTrophy();
}

void NewControlling::EndBoardingWithDestroy() {
  if (!Now::BoardingResult()) return;
  AditionalReward();
  Scuttle();
}

void NewControlling::Scuttle() {
  if (WasUnderBoarding) {
    // Without a crew she would stay afloat.
    WasUnderBoarding->team_HP = 1;
    WasUnderBoarding->case_HP = 0;
  }
  CloseBoardingDialog();
}

void NewControlling::AditionalReward() { Plunder(WasUnderBoarding, 1); }

void NewControlling::EndBoardingWithTrophy() {
  if (WasUnderBoarding) {
    WasUnderBoarding->team_HP = 0;
    WasUnderBoarding->FireOnShip = false;
    if (Ref<Wreck> afloat = WasUnderBoarding->Get<Wreck>()) afloat->isManned = true;
  }
  CloseBoardingDialog();
}

void NewControlling::CloseBoardingDialog() {
  if (Ref<ShipState> prize = WasUnderBoarding) {
    // The prize falls in her next frame, and leaves her cargo then.
    prize->DEFEATED = false;
  }
  BoardingResult->SetActive(false);
  FittedShip::CalculateShipParametrs(true, true);
  Explore::Singletone->OpenWayBack();
}
