// Who acts on what the lower rooms announce, in this order, from the start of the program on. Windows that
// only show something else then listen for themselves.

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/captain/achievement_text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/events/event_news.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/ghost_ships_event_controller.h"
#include "game/events/gold_rush_event.h"
#include "game/events/journal.h"
#include "game/events/last_sight.h"
#include "game/events/m_event_result_win.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/explore.h"
#include "game/online/room_ships.h"
#include "game/online/v_network.h"
#include "game/outfit/auto_equip.h"
#include "game/outfit/config_panel.h"
#include "game/save/profile_news.h"
#include "game/save/saves_manager.h"
#include "game/save/v_achieves.h"
#include "game/services/firebase_messaging_manager.h"
#include "game/services/vds_client.h"
#include "game/session/save_load_utils.h"
#include "game/ships/auto_destroy_pfx.h"
#include "game/ships/crew_morale.h"
#include "game/ships/helm_state.h"
#include "game/ships/other_captains.h"
#include "game/ships/ship_news.h"
#include "game/ships/v_flag.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/ads/advertising.h"
#include "game/store/pack.h"
#include "game/town/part_in_shop_manager.h"
#include "game/ui/hud/info_bar_mobile.h"
#include "game/ui/hud/piastres_counter_animator.h"
#include "game/ui/introductions.h"
#include "game/ui/menu/rate_me_dialog.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"

namespace {

// ---- gold, experience, standing

void ShowGold(int gold) {
  // True means that the animator has taken the number over. Otherwise it is written into the label
  // at once, with its thousands set apart.
  if (PiastresCounterAnimator::SetValue(gold)) return;
  ConfigPanel::Singleton->PiastrOutputMobile->SetText(Int32Extensions::ToStringWithThousands(gold));
}

void ToastGold(int change) {
  V_Notify::AddNotify(Toast::OfChange(V_Notify::singletone->Piastr_Icon, change));
}

void ToastExperience(int change) {
  Toast toast = Toast::OfChange(V_Notify::singletone->xp_icon_mobile, change, "");
  toast.HideTime = 3;
  V_Notify::AddNotify(toast);
}

// Nobody minds whom he sinks in a lesson.
void ToastReputation(int faction, int change) {
  // The order matters: Introductions::Tell is asked last, so it is not called for a change of 0 or
  // during a lesson. If it answers false, no toast appears.
  if (change == 0 || Whereabouts::InLesson() || !Introductions::Tell(Topic::Reputation)) return;
  // The faction's number completes the key of its name: 2 gives "fracName2".
  std::string word = " " + V_Localization::GetTextLang("reputation") + " · " +
                     V_Localization::GetTextLang("fracName" + ToText(faction));
  // The same number picks the flag, so it must be a valid index of FractionFlags.
  Toast toast = Toast::OfChange(NewGlobalMap::singletone->FractionFlags[faction], change, word);
  toast.HideTime = 4;
  toast.RotIcon = true;
  V_Notify::AddNotify(toast);
}

// ---- achievements

void ShowBanner(Achievement achievement) {
  V_Notify::AddNotify(
      {.view = Assets::Load<Sprite>(AchievementText::PictureOf(achievement)),
       .HideTime = 4,
       .text = V_Localization::GetTextLang("notf_achieve") + "\n" + AchievementText::Of(achievement).name,
       .ColorGreen = true,
       .isAch = true});
}

// ---- goods

void ToastFullPlace(int place) {
  // Places are compared by number: Hold and whatever is below it get the text about the hold,
  // higher ones that about the store.
  V_Notify::AddNotify({.view = V_Notify::singletone->Overload,
                       .text = place <= SaveDataProfile::Hold ? "trum_no_place" : "sklad_no_place"});
}

// Only canonballs matter here. The stack is an index into the profile's itemProduct, and what is
// found there is in turn an index into Tovars, so both must be in range.
void LoadNewAmmunition(SaveDataProfile& profile, int stack) {
  const Tovar& goods = TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
  if (goods._Type == KOR_global::SlotType::Canonballs) NewControlling::singletone->SetAmunitionIfEmpty();
}

// ---- the player's ship

// Scenes without a helm have ships too.
template <auto Show>
void ShowAtHelm() {
  // The method is a template argument, so each use yields a plain function without parameters that
  // can be added as a listener. With no helm in the scene it does nothing.
  if (Ref<NewControlling> helm = NewControlling::singletone) (*helm.*Show)();
}

// Nobody comes back beside the wreckage of his own ship.
void LeaveLostSea() {
  // The whole object that carries the effect is destroyed, not just the component.
  for (AutoDestroyPFX& effect : World::All<AutoDestroyPFX>()) World::Destroy(Ref<Object>(effect.Owner()));
}

// LeaveLostSea is handed to ShowMap as a callback, not called here, so ShowMap decides when the
// wreckage goes.
void BringCaptainToChart() { NewGlobalMap::singletone->ShowMap(true, LeaveLostSea, false); }

// The captain's marker on the chart is a small ship, with flags of its own.
void HoistOnChart(int tile) {
  // There may be no chart, no marker, or a marker that has no ship below it yet; in each case
  // there is nothing to hoist on.
  Ref<Object> marker = NewGlobalMap::singletone ? NewGlobalMap::singletone->ShipPoint : nullptr;
  if (!marker || marker->ChildCount() == 0) return;
  for (const Ref<V_Flag>& flag : marker->Child(0)->GetAllBelow<V_Flag>(Among::All)) flag->SetFlag(tile);
}

void NoteHelmTaken() {
  // RoomShips is looked up only within a room; in a game played alone the news is dropped.
  if (V_Network::InRoom) V_Network::singletone->Get<RoomShips>()->NoteHelmTaken();
}

// ---- the language

// Signatures write their texts when they are switched on.
void RewriteMapSignatures() {
  if (!NewGlobalMap::singletone) return;
  for (const Ref<Object>& signature : NewGlobalMap::singletone->MapSignatures) {
    // A signature that is hidden now will write itself in the new language when it is next shown.
    // Switching it here could also show one that was meant to stay off.
    if (!signature || !signature->IsActiveInHierarchy()) continue;
    // Off and on again within one call: the second step makes it write its text anew.
    signature->SetActive(false);
    signature->SetActive(true);
  }
}

// The lambda runs once, while the program's static objects are being set up; the value serves only
// to make that happen. Windows and the chart need not exist then, so listeners look up their
// singletons when the news arrives, not here. Whatever is added to must already be usable at that
// point, since the order of such set-up between source files is not fixed.
const bool areListening = [] {
  ProfileNews::GoldCounted.Add(ShowGold);
  ProfileNews::GoldChanged.Add(ToastGold);
  ProfileNews::GoldMissing.Add(ConfigPanel::NotEnoughtPiastrsMessage);
  ProfileNews::ExperienceCounted.Add([] { ConfigPanel::Singleton->RefreshXpPointsView(); });
  ProfileNews::ExperienceChanged.Add(ToastExperience);
  ProfileNews::ReputationJudged.Add(ToastReputation);
  // Who judged and by how much is of no interest here: any judgement leads to a new check of the
  // payment. It follows the toast, as it was added later.
  ProfileNews::ReputationJudged.Add(
      [](int, int) { PartInShopManager::Singleton->CheckForPaymentDecrease(); });

  V_Achieves::Won.Add(ShowBanner);

  ProfileNews::GoodsRefused.Add(ToastFullPlace);
  // Fitting comes first. LoadNewAmmunition then gets the same stack number and looks its goods up
  // afresh in the profile.
  ProfileNews::GoodsToEquip.Add([](SaveDataProfile& profile, int stack) { AutoEquip::Fit(profile, stack); });
  ProfileNews::GoodsToEquip.Add(LoadNewAmmunition);
  // The panel is brought up to date before ammunition is chosen for an empty choice.
  ProfileNews::AmmunitionCounted.Add([] {
    NewControlling::singletone->UpdatemainPanel();
    NewControlling::singletone->SetAmunitionIfEmpty();
  });
  ProfileNews::StackUsedUp.Add([] { ConfigPanel::CalculateShipParametrs(false, false); });

  // The camera comes aboard before the helm does. The helm is checked for, since some scenes have
  // ships without one.
  ShipNews::CaptainAboard.Add(Auto_camera::ComeAboard);
  ShipNews::CaptainAboard.Add([](Ship& ship) {
    if (NewControlling::singletone) NewControlling::singletone->ComeAboard(ship);
  });
  ShipNews::CaptainDefeated.Add(Auto_camera::LeaveLostShip);
  ShipNews::CaptainRescued.Add(BringCaptainToChart);
  ShipNews::CameFarther.Add([] { Events::Singletone->NoteWay(); });
  ShipNews::ColoursChanged.Add(HoistOnChart);
  ShipNews::FireOrdered.Add(FightCounters::CountOrderToFire);
  ShipNews::Destroyed.Add(FightCounters::CountDestroyed);
  ShipNews::Boarded.Add(FightCounters::CountBoarded);
  // The last sight begins before the ghost ships are dealt with.
  ShipNews::Fallen.Add(LastSight::Begin);
  ShipNews::Fallen.Add(GhostShipsEventController::ProcessGhostShips);
  ShipNews::BroadsideFired.Add(Auto_camera::OfferViewOfBroadside);
  ShipNews::DeckAimedAt.Add(Explore::WarnFighters);
  ShipNews::HelmTaken.Add(NoteHelmTaken);
  // Two listeners for one announcement: first the panel shows the new count, then other ammunition
  // can be set if none is left.
  ShipNews::AmmunitionSpent.Add(ShowAtHelm<&NewControlling::UpdatemainPanel>);
  ShipNews::AmmunitionSpent.Add(ShowAtHelm<&NewControlling::SetAmunitionIfEmpty>);
  ShipNews::ArtefactsChanged.Add(ShowAtHelm<&NewControlling::CheckArtefactEnabing>);
  CrewMorale::MoraleChanged.Add(ShowAtHelm<&NewControlling::UpdateMoraleUI>);

  // An open journal is closed when an enemy is met; Now::Journal() keeps Close_Journal from being
  // called when none is open.
  HelmState::EnemyMet.Add([] {
    if (Now::Journal()) Journal::singletone->Close_Journal();
  });
  HelmState::LookedAround.Add(EventShipSpawner::LetNextCome);
  HelmState::LookedAround.Add([] { Events::Singletone->WatchFight(); });

  // Assigned, not added: there is a single maker, and a later assignment would replace it.
  VDSClient::MakeCaptains = OtherCaptains::Make;
  SavesManager::NotSaved.Add([](const char* reason) { V_Message::ShowMessage(reason, "ok"); });

  // Both wishes lead to the same shop dialog, each to its own category: gold to Cash, the removal
  // of advertising to Bundle.
  ConfigPanel::GoldWanted.Add([] { ShopDialogNew::Activate(ECategory::Cash); });
  Advertising::RemovalWanted.Add([] { ShopDialogNew::Activate(ECategory::Bundle); });

  GoldRushEvent::Changed.Add([] { Events::Singletone->Refresh_small_icons(); });
  EventNews::GoodMoment.Add(RateMeDialog::Offer);
  EventNews::AutoFightRefused.Add([] { InfoBarMobile::Instance->AlertAF = 0.1f; });
  // While this flag is on, SaveInTown does not save when a screen is left. Each announcement of
  // true therefore needs one of false after it, or those saves stay off.
  M_Event_ResultWin::Offering.Add([](bool on) { SaveLoadUtils::isDisabledSavePreviewQuest = on; });

  V_Localization::LanguageChanged.Add(
      [] { FirebaseMessagingManager::Instance()->ChangeTopic(V_Localization::Language()); });
  // The language may change before there is a chart, so this listener and the next one check for
  // it first.
  V_Localization::LanguageChanged.Add(RewriteMapSignatures);
  V_Localization::LanguageChanged.Add([] {
    if (NewGlobalMap::singletone) NewGlobalMap::singletone->RefreshDate();
  });
  return true;
}();

}  // namespace
