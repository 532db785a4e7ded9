/*
 * Takes boosters from the hold to their effect. A tap is refused with a reason, spends one from
 * the hold, or brings one through a rewarded ad; activation then mends the ship at once or sets an
 * armed flag in the profile. The start of a battle session turns armed flags into effects, which
 * last until the battle ends or the sea is left. The speed-up stands apart, being only a time
 * scale that is looked at each frame. A ship about to sink has a path of her own: a question holds
 * her until it is answered.
 */
#include "game/boosters/boosters.h"

#include <algorithm>
#include <utility>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/analytics.h"
#include "game/core/locks.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/events/named_reward.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"
#include "game/ships/ship_state.h"
#include "game/store/ads/advertising.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"

using enum BoosterType;

namespace {

constexpr int Hold = SaveDataProfile::Hold;
constexpr float RepairKitRestoreFraction = 0.5f;
// In the order of BoosterType, whose value is the index here.
constexpr const char* ItemIds[] = {"Booster_Compass", "Booster_BlackMark", "Booster_RepairKit",
                                   "Booster_SpeedUp"};

const char* ItemId(BoosterType type) { return ItemIds[static_cast<int>(type)]; }
SaveDataBoosters& Data() { return SavesManager::Profile()->boosters; }

void Save() { SaveGame(); }

// Whatever is neither compass nor black mark gets the place of the kit, so the speed-up has to be
// kept out before this is asked.
Advertising::RewardType PlaceOf(BoosterType type) {
  using enum Advertising::RewardType;
  return type == BoosterType::GoldenCompass ? GoldenCompass
         : type == BoosterType::BlackMark   ? BlackMark
                                            : RepairKit;
}

bool OnlineSession() { return Whereabouts::InRoom() || Now::Tournament(); }
bool HasShip() { return MyShip() && !Now::Defeated(); }

bool CanActivateHere(BoosterType type) {
  if (Now::Fight() || Now::Town() || OnlineSession() || Whereabouts::OnFoot() || !HasShip()) return false;
  return type == RepairKit || Now::Map();
}

bool ShipNeedsRepair() {
  const ShipState& ship = *MyShip();
  return ship.case_HP < ship.Max_HP_case || ship.parus_HP < ship.Max_HP_parus;
}

// How much it helps.
void TellOf(BoosterType type, float share) {
  Asset<Sprite> icon = ConfigPanel::GetIconTovar(&Boosters::GetTovar(type));
  V_Notify::AddNotify(Toast::OfChange(icon, RoundEven(100 * share), Culture::device.percent));
}

// One that is at work can be armed again, for the battle after this one.
bool IsArmed(BoosterType type) {
  return (type == GoldenCompass && Data().compassArmed) || (type == BlackMark && Data().blackMarkArmed);
}

// Here and now.
bool IsOfUse(BoosterType type) {
  // The order matters: ShipNeedsRepair dereferences the ship, and CanActivateHere has made sure by
  // then that there is one.
  return !IsArmed(type) && CanActivateHere(type) && (type != RepairKit || ShipNeedsRepair());
}

void Refuse(const char* why) { V_Message::ShowMessage(why, "ok").Entitle("boosters_title"); }

}  // namespace

// ---- what there is

const Tovar& Boosters::GetTovar(BoosterType type) {
  return *FindTovar(TowarListLoad::singletone->Tovars, ItemId(type));
}

int Boosters::GetCount(BoosterType type) {
  return SavesManager::Profile()->GetTowarCountUNIVERSAL(GetTovar(type)._SysIndex, Hold);
}

bool Boosters::ConsumeOne(BoosterType type) {
  return SavesManager::Profile()->DecTowarUNIVERSAL(GetTovar(type)._SysIndex, 1, Hold);
}

// Armed and in effect both count, so the display does not go out when a battle begins and the one
// turns into the other.
bool Boosters::IsActive(BoosterType type) {
  switch (type) {
    case GoldenCompass:
      return Data().compassArmed || CompassInEffect;
    case BlackMark:
      return Data().blackMarkArmed || BlackMarkInEffect;
    case RepairKit:
      return false;
    case SpeedUp:
      return V_Core::UserSlowMo > 1;
  }
  return false;
}

// ---- using one

const char* Boosters::Refusal(BoosterType type) {
  if (type == SpeedUp) return nullptr;
  if (IsArmed(type)) return "booster_already_active";
  // An empty hold is told of before a wrong place. With none aboard, null means that a handbill
  // can be had, not that there is one to spend.
  if (GetCount(type) == 0) return IsForReading(type) ? nullptr : "booster_none_aboard";
  if (!CanActivateHere(type)) return type == RepairKit ? "booster_not_in_battle" : "booster_only_on_map";
  return type == RepairKit && !ShipNeedsRepair() ? "booster_repair_not_needed" : nullptr;
}

bool Boosters::IsForReading(BoosterType type) {
  return type != SpeedUp && GetCount(type) == 0 && IsOfUse(type) && Advertising::CanAskFor(PlaceOf(type));
}

void Boosters::OnBoosterTap(BoosterType type) {
  if (type == SpeedUp) return ToggleSpeedUp();
  if (const char* why = Refusal(type)) return Refuse(why);
  // Nothing can be taken from an empty hold, and since Refusal has let it pass, it is a case for a
  // handbill.
  if (ConsumeOne(type)) return ApplyActivation(type);
  RequestAdActivation(type);
}

// Should it be of no use by then, he has it in his hold.
void Boosters::RequestAdActivation(BoosterType type) {
  auto bring = [type] {
    Analytics::EventWatchVideoBooster(type);
    if (IsOfUse(type)) return ApplyActivation(type);
    NamedReward{ItemId(type)}.Pay("Handbill");
    Save();
    Changed.Raise();
  };
  Advertising& advertising = *Advertising::singleton;
  advertising.ShowRewardedAdWithCallback(PlaceOf(type), {advertising, bring}, {});
}

// Whoever calls this has already paid with a booster or an ad, so nothing is taken from the hold
// here.
void Boosters::ApplyActivation(BoosterType type) {
  if (type == RepairKit) RepairShip(RepairKitRestoreFraction);
  if (type == GoldenCompass) Data().compassArmed = true;
  if (type == BlackMark) Data().blackMarkArmed = true;
  Save();
  Changed.Raise();
}

void Boosters::RepairShip(float fraction) {
  ShipState& ship = *MyShip();
  // With a most of 100 and a fraction of 0.5, 20 points become 70 and 80 stop at 100. Points below
  // zero count as zero, or part of the mending would be lost on them.
  auto mend = [fraction](int_z& points, int most) {
    points =
        std::min(CappedSum(std::max(points.Get(), 0), RoundEven(static_cast<float>(most) * fraction)), most);
  };
  mend(ship.case_HP, ship.Max_HP_case);
  mend(ship.parus_HP, ship.Max_HP_parus);
  ship.FireOnShip = false;  // or it would eat what has just been mended
  ship.OnMended();
  ConfigPanel::CalculateShipParametrs(true, true);
  MyShip()->RefreshShipDamageView();
  TellOf(RepairKit, fraction);
}

// ---- the course of a battle

// Other captains are met without them: what is armed waits.
void Boosters::OnBattleSessionStarted() {
  secondChanceUsedThisBattle = false;
  bool counts = !OnlineSession();
  // The armed flag is cleared only if this battle counts; otherwise the short circuit leaves it as
  // it was. Either way the result replaces an effect left over from the battle before.
  CompassInEffect = counts && std::exchange(Data().compassArmed, false);
  BlackMarkInEffect = counts && std::exchange(Data().blackMarkArmed, false);
  if (CompassInEffect || BlackMarkInEffect) {
    Log::OutDebug("[Boosters] battle started: compass=" + Log::Flags({CompassInEffect}) +
                  " blackMark=" + Log::Flags({BlackMarkInEffect}));
    Save();
  }
  // Only the gain is told: a multiplier of 1.5 would read as 50 percent.
  if (CompassInEffect) TellOf(GoldenCompass, CompassGoldMultiplier - 1);
  if (BlackMarkInEffect) TellOf(BlackMark, BlackMarkDamageMultiplier - 1);
  Changed.Raise();
}

// There may still be loot on the water.
void Boosters::OnBattleSessionEnded() {
  secondChanceUsedThisBattle = false;
  // The compass is left in effect for that loot, until the sea is left or the next battle session
  // begins.
  if (std::exchange(BlackMarkInEffect, false)) Changed.Raise();
}

void Boosters::OnLeftSea() {
  // With nothing pending any more, an answer that comes late is ignored by FinishSecondChance.
  secondChanceUsedThisBattle = secondChancePending = false;
  bool hasWorked = CompassInEffect || BlackMarkInEffect;
  CompassInEffect = BlackMarkInEffect = false;
  if (hasWorked) Changed.Raise();
}

// ---- the speed-up

bool& Boosters::SpeedUpWanted() { return Now::Map() ? speedUpWantedOnChart : speedUpWantedAtSea; }

void Boosters::ToggleSpeedUp() {
  bool isOn = V_Core::UserSlowMo > 1;
  bool isForbidden = OnlineSession() && !NewControlling::isIgnoreDisableSpeedUpInRoom;
  // These places only forbid switching it on; switching it off works in them too.
  if (!isOn && (Now::Fight() || Now::Town() || Whereabouts::OnFoot() || isForbidden)) return;
  // A lesson's haste ends with it.
  if (!Whereabouts::InLesson()) SpeedUpWanted() = !isOn;
  V_Core::SetSlowMo(isOn ? 1 : VandrelokProperties::speedUpTimeScale);
}

// A ship in a bad way takes half a minute for a voyage, in which there is nothing to do. So time flies until
// she is there, or meets somebody, unless he switches that off.
bool Boosters::BeginsToCrawl() {
  bool isUnderWay = Now::Map() && HasShip() && NewGlobalMap::IsSailing() && Now::FightOffers() == 0;
  // Once begun, it lasts for the rest of the voyage even if she picks up speed, so time does not
  // jump back and forth around the limit.
  bool crawls = isUnderWay && (isCrawling || NewGlobalMap::Crawls());
  bool wasCrawling = std::exchange(isCrawling, crawls);
  // Time that the player himself wants to fly is left alone.
  if (wasCrawling && !crawls && !SpeedUpWanted() && V_Core::UserSlowMo > 1) V_Core::SetSlowMo(1);
  // True on the first frame only. Were it true throughout, WatchSpeedUp would undo the player's
  // switching off on the next frame.
  return crawls && !wasCrawling;
}

// Whoever has come in sight on the chart is read of before time flies on.
bool Boosters::ReadsOfFight() {
  constexpr double longEnough = 4;
  int known = std::exchange(fightsOnOffer, Now::FightOffers());
  // Only a growing number starts the wait anew: from one offer to two it does, from two to one it
  // does not.
  if (fightsOnOffer > known) readsUntil = Time::Real() + longEnough;
  return fightsOnOffer > 0 && Time::Real() < readsUntil;
}

void Boosters::WatchSpeedUp() {
  bool hasChanged = std::exchange(wasOnChart, Now::Map()) != Now::Map(), reads = ReadsOfFight();
  // Sea and chart have a wish each, so a crossing first goes back to normal pace; the wish for the
  // new place is looked at below, in the same frame.
  if ((hasChanged || reads || Whereabouts::OnFoot()) && V_Core::UserSlowMo > 1) V_Core::SetSlowMo(1);
  // BeginsToCrawl has to stand first, because it also keeps the state of the voyage and would be
  // skipped whenever the speed-up is wanted.
  bool isWanted = BeginsToCrawl() || SpeedUpWanted();
  if (!isWanted || V_Core::UserSlowMo != 1) return;
  bool isBusy = reads || Now::Combat() || Now::Town() || OnlineSession() || Whereabouts::OnFoot() ||
                Now::Zoom() || NewGlobalMap::IsTutorialInProgress() || !HasShip();
  if (!isBusy) V_Core::SetSlowMo(VandrelokProperties::speedUpTimeScale);
}

// ---- the second chance

// The last point of her hull holds until he has answered, and read what he may read for her, whatever else of
// that volley hits her.
bool BoostersAtWork::TryHoldForSecondChance(ShipState& ship) { return Boosters::HoldForSecondChance(ship); }

bool Boosters::HoldForSecondChance(ShipState& ship) {
  // A pending question holds her only while the message or the ad is really open. Without either,
  // the chance counts as used and she may sink.
  bool isAsked =
      secondChancePending && (V_Message::singletone->IsOpened() || Advertising::singleton->isAdShown);
  if (!isAsked && (secondChanceUsedThisBattle || !IsSecondChanceAllowed())) return false;
  ship.case_HP.Set(1);
  ship.StoreHP();
  if (isAsked) return true;
  // Set before the question is put, since FinishSecondChance hears an answer only while one is
  // pending.
  secondChanceUsedThisBattle = secondChancePending = true;
  AskForKit();
  return true;
}

bool Boosters::IsSecondChanceAllowed() {
  bool isElsewhere = Now::Map() || Now::Town() || OnlineSession() || Whereabouts::OnFoot();
  bool isLesson = NewGlobalMap::IsTutorialInProgress() || locks.isLockedMyShipHP;
  if (isElsewhere || isLesson) return false;
  return GetCount(RepairKit) > 0 ||
         (Advertising::CanAskFor(PlaceOf(RepairKit)) && Introductions::MayTell(Topic::Handbills));
}

void Boosters::AskForKit() {
  int kits = GetCount(RepairKit);
  if (kits == 0) Introductions::Meet(Topic::Handbills);
  std::string use = ReplaceAll(V_Localization::GetTextLang("repair_kit_use"), "{0}", ToText(kits));
  // The kit is spent when he agrees, not when he is asked, and if none can be taken then, it
  // counts as a refusal. The plus signs turn the lambdas into plain function pointers, so that
  // both branches of the choice have one type.
  V_Message& question = V_Message::ShowMessage(
      kits > 0 ? "repair_kit_offer" : "repair_kit_offer_reading", kits > 0 ? use : "repair_kit_watch_ad",
      "repair_kit_decline", kits > 0 ? +[] { FinishSecondChance(ConsumeOne(RepairKit)); } : &ReadForKit,
      +[] { FinishSecondChance(false); }, World::Copy(*Assets::Load<Template>("Hud/repair-kit")));
  question.Entitle("repair_kit_title");
  question.DisableBackButtonOnce();
}

// A kit earned this way goes straight into the ship and does not pass through the hold.
void Boosters::ReadForKit() {
  Advertising::singleton->ShowRewardedAdWithCallback(
      PlaceOf(RepairKit),
      +[] {
        Analytics::EventWatchVideoBooster(RepairKit);
        FinishSecondChance(true);
      },
      +[] { FinishSecondChance(false); });
}

// Another game may have been loaded meanwhile.
void Boosters::FinishSecondChance(bool isSaved) {
  // The exchange lets only the first answer count.
  if (!std::exchange(secondChancePending, false)) return;
  if (isSaved) return ApplyActivation(RepairKit);
  Advertising::Decline(PlaceOf(RepairKit));
  // Takes back the one point that HoldForSecondChance had left her.
  MyShip()->case_HP.Set(0);
}
