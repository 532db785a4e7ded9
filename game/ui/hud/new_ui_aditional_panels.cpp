// Which panels are seen, and when.

#include <algorithm>
#include <optional>
#include <span>
#include <utility>

#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/world.h"
#include "game/boosters/booster_menu.h"
#include "game/boosters/boosters.h"
#include "game/control/commands.h"
#include "game/control/new_controlling.h"
#include "game/core/analytics.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/events/daily_reward_controller.h"
#include "game/events/event_deep_sea.h"
#include "game/events/events.h"
#include "game/events/gold_rush_event.h"
#include "game/online/room_chat.h"
#include "game/online/v_network.h"
#include "game/outfit/config_customize_mobile.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/ship_repair.h"
#include "game/save/saves_manager.h"
#include "game/services/live_event.h"
#include "game/ships/morale_rules.h"
#include "game/ships/ship.h"
#include "game/ships/ship_search.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/purchaser.h"
#include "game/ui/hud/called_on_deck.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/in_front.h"
#include "game/ui/introductions.h"
#include "game/world/new_global_map.h"

namespace {

using Hud = NEW_UI_aditional;
using Helm = NewControlling;

// ---- the words of the rules

using Test = bool (*)();

constexpr Test Map = Now::Map, Settled = Now::Settled, Clear = Now::Clear, Town = Now::Town;
constexpr Test Combat = Now::Combat, Fight = Now::Fight, Defeated = Now::Defeated;
constexpr Test Zoom = Now::Zoom, Tournament = Now::Tournament, Spectator = Now::Spectator;
constexpr Test Journal = Now::Journal, Result = Now::Result, Prize = Now::BoardingResult, Offer = Now::Offer;
constexpr Test Back = Now::Back, BackMobile = Now::BackMobile, Unsaved = Now::Unsaved;
constexpr Test OnFoot = Whereabouts::OnFoot, InLesson = Whereabouts::InLesson;
constexpr Test Learning = NewGlobalMap::IsTutorialInProgress;
constexpr Test Charges = Purchaser::Charges;  // nobody is drawn to a store that only tests

const Hud& Panels() { return *Hud::singletne; }
bool IsShown(const Ref<Object>& panel) { return panel && panel->IsActive(); }
bool IsSeen(const Ref<Object>& panel) { return panel && panel->IsActiveInHierarchy(); }
bool Says(const Ref<Label>& label) { return label && !label->Text().empty(); }

// All hands are busy.
bool Battle() { return Now::Fight() || Now::Boarding() || Whereabouts::OnFoot(); }
bool Boarding() { return Now::Boarding() || Whereabouts::OnFoot(); }
// As the rows above have left them: those below their own know it already.
bool Steering() { return IsShown(Panels().UI_fight_controll); }
bool AtLeisure() { return IsShown(Panels().UI_conf); }
bool Repair() { return IsSeen(Panels().UI_RepairServ); }
bool Mends() { return ShipRepair::IsOffered(); }
// What a window needs of the screen.
bool WaysCovered() { return InFront::Covers(InFront::Ways); }
bool CornerCovered() { return InFront::Covers(InFront::Corner); }
bool ColumnCovered() { return InFront::Covers(InFront::Column); }
bool Adorning() { return IsSeen(Panels().UI_conf_decor_mobile) && !ConfigCustomizeMobile::isShipsView; }
bool Window() { return InFront::Holds(InFront::Orders); }
bool Stopped() { return InFront::Holds(InFront::Time); }
bool Online() { return V_Network::InRoom || Now::Tournament(); }
bool Company() { return V_Network::InRoom && !RoomService::Current().Others().empty(); }
bool Explained() { return BoosterMenu::TutorialFocus; }
bool HasCatalogue() { return NEW_UI_aditional::singletne->hasCatalogue; }
bool HasTitle() { return Says(Panels().UI_top_title); }
// The name of a town would lie over what the captain is told there.
bool IsToldAshore() {
  return Whereabouts::OnFoot() && (World::Find("LandQwestNews") || World::Find("TellersBoard"));
}
bool HasFactionLine() { return Says(Panels().UI_fraction); }
// The sign of it has the place of a title, but not on a screen.
bool Paused() { return V_Core::Pause && !Now::Back(); }
bool HasArtefact() { return std::ranges::any_of(ConfigPanel::__ArtefTovarLink, std::identity()); }
bool ChoosingShot() { return IsSeen(Helm::singletone->AmunList_group); }
// Whoever has bought one looks for where it is used.
bool HasBooster() {
  using enum BoosterType;
  constexpr BoosterType goods[] = {GoldenCompass, BlackMark, RepairKit};
  return std::ranges::any_of(goods, [](BoosterType one) { return Boosters::GetCount(one) > 0; });
}
bool HasSpyglass() { return Helm::singletone->ICON_ZOOM->GetSprite() && !Helm::isDisabledSpyGlass; }
bool HasViolin() { return Helm::AllowPlayViolin; }
bool LowMorale() { return Helm::CurrentMorale() < MoraleRules::High; }
bool HasBuff() { return IsShown(ConfigPanel::Singleton->TotBufsBtns[0]->Owner()); }
bool HasGift() {
  return DailyRewardController::IsAnyRewardsLeft() && !DailyRewardController::IsWindowActive();
}
bool Hunt() { return LiveEvent::IsOn(LiveEvent::Kind::DeepSea) && EventDeepSea::IsOfUse(); }
bool Robbery() { return LiveEvent::IsOn(LiveEvent::Kind::SeaRobbery); }
bool HasHelpOrGift() {
  return IsShown(ConfigPanel::Singleton->helpButtonMobile->Owner()) ||
         IsShown(Panels().UI_DailyReward_Button);
}

// On the pad one button opens the journal and changes the shot.
bool ChoosesShotSoon() {
  Ref<Ship> enemy = Helm::EnemyInVISION;
  return Input::LastDevice() == InputDevice::Pad && enemy && !enemy->DEFEATED && !enemy->ESC_SURREND;
}

// Until somebody has given him a task, his journal is empty.
bool HasNoTask() {
  return !Introductions::Knows(Topic::Tasks) && !Events::Singletone->NewTask_main_btn->IsActive();
}
// In his first harbour he sees what they lead to.
bool HasNoBusiness() {
  return !Introductions::Knows(Topic::Ways) && !SavesManager::Profile()->tutorialFinished;
}
bool NextWave() { return Events::Singletone->AwaitsNextWave(); }
bool SellsOrIsKnown() { return Charges() || Introductions::Knows(Topic::Shop); }
bool HasSeenNoRush() { return !Introductions::Knows(Topic::GoldRush) && !GoldRushEvent::IsActive(); }

// What a lesson hides, or content.
template <bool Hud::*flag>
bool IsSet() {
  return Panels().*flag;
}
constexpr Test HelmHidden = IsSet<&Hud::hideFight_Controll>, StateHidden = IsSet<&Hud::hideInfoBar>;
constexpr Test JournalHidden = IsSet<&Hud::hideJournal>, MapHidden = IsSet<&Hud::hideSwitchToMap>;
constexpr Test ConfHidden = IsSet<&Hud::hideConf>, FactionHidden = IsSet<&Hud::hideFracChange>;

// ---- the rules

// A panel with several rows is shown while one of them holds; they stand together. One without a row is left
// alone.
template <class Keeper>
struct Row {
  Ref<Object> Keeper::*panel;
  Test during[4] = {};             // all of these hold
  Test never[12] = {};             // and none of these
  std::optional<Topic> news = {};  // of which a new captain is told in its turn, and with no enemy in sight

  bool Holds() const {
    return std::ranges::all_of(during, [](Test test) { return !test || test(); }) &&
           std::ranges::none_of(never, [](Test test) { return test && test(); }) &&
           (!news || Introductions::Knows(*news) || (!Helm::EnemyInVISION && Introductions::MayTell(*news)));
  }
};

// clang-format off
constexpr Row<Hud> hudRows[] = {
  // panel                    only during                   and never during
  {&Hud::BASE_PANEL_UP,       {},                           {CornerCovered}},
  {&Hud::UI_base_MENU_HELP,   {},                           {Journal}},
  {&Hud::PauseBt,             {},                           {Back, BackMobile, Result, InLesson}},
  {&Hud::crossPromoButton,    {Map, Settled, HasCatalogue}, {Town, Result, Back, InLesson, Tournament}},
  {&Hud::UI_map,              {Map, Settled},               {Back}},
  {&Hud::UI_map,              {Map, Settled, Spectator}},
  {&Hud::UI_journBtn,         {Settled, Clear},             {Combat, Boarding, Defeated, Tournament, Result,
                                                             Prize, Offer, Back, Zoom, JournalHidden, HasNoTask,
                                                             ChoosesShotSoon},
                                                             Topic::Tasks},
  {&Hud::MAIN_button,         {Map, Settled},               {Town, Result, Back, BackMobile, InLesson}, Topic::Friends},
  {&Hud::Tournament_V,        {Map, Settled, Tournament},   {Town, Result, Back}},
  {&Hud::UI_chat_btn,         {Company, Clear},             {Town, OnFoot, Zoom, Result, Back, Journal}},
  {&Hud::UI_town,             {Town},                       {Map, Zoom, Spectator}},
  {&Hud::Heading,             {HasTitle},                   {Map, Fight, Zoom, Spectator, Result, WaysCovered,
                                                             Paused, IsToldAshore}},
  {&Hud::UI_top_title_parent, {HasTitle}},
  {&Hud::UI_fraction_parent,  {HasFactionLine, Steering}},
  {&Hud::UI_SwitchToMap,      {Settled, Clear},             {Map, Combat, Boarding, Defeated, Zoom, Result, Back,
                                                             MapHidden, NextWave}},
  {&Hud::UI_SwitchToMap,      {Settled, Spectator},         {Map}},
  {&Hud::UI_Zoom,             {Zoom, Clear},                {Map, Back}},
  {&Hud::UI_fight,            {Fight}},
  {&Hud::UI_conf,             {Settled, Clear},             {Map, Battle, Defeated, Zoom, Spectator, Result,
                                                             Prize, Offer, Back, ConfHidden}},
  {&Hud::UI_RepairServ,       {Mends},                      {InLesson}},
  {&Hud::WayToHold,           {AtLeisure},                  {Town, HasNoBusiness}, Topic::Ways},
  {&Hud::Buffs,               {HasBuff, Map, Settled},      {Back}},
  {&Hud::Buffs,               {HasBuff, AtLeisure, Town}},
  {&Hud::OutfitTabs,          {AtLeisure, Town}},
  {&Hud::OutfitTabs,          {Back},                       {Map, OnFoot, Result, WaysCovered, Adorning, ConfHidden}},
  {&Hud::UI_fight_controll,   {},                           {Map, Boarding, Defeated, Zoom, Spectator, Result,
                                                             Back, BackMobile, HelmHidden}},
  {&Hud::UI_Compass,          {},                           {Map, Boarding, Defeated, Zoom, Result, Back,
                                                             BackMobile}},
  {&Hud::UI_Compass,          {Spectator},                  {Map}},
  {&Hud::UI_artefact_btns,    {Fight, Steering, HasArtefact}, {ChoosingShot}},
  {&Hud::UI_fracBtnChange,    {Settled, Clear},             {Battle, Defeated, Zoom, Spectator, Result, Back,
                                                             FactionHidden}, Topic::Flags},
  {&Hud::UI_fracBtnChange,    {Settled, Repair},            {Battle, FactionHidden}, Topic::Flags},
  {&Hud::ui_InfoBar_Mobile,   {Clear},                      {OnFoot, Spectator, Result, Back, StateHidden, Stopped}},
  {&Hud::ui_InfoBar_Mobile,   {Prize},                      {StateHidden}},
  {&Hud::ui_InfoBar_Mobile,   {Repair}},
  {&Hud::UI_defeat,           {Defeated},                   {Map, Result, Unsaved}},
  {&Hud::ShopHudButton,       {SellsOrIsKnown},             {Battle, Defeated, Zoom, Spectator, OnFoot, InLesson,
                                                             Result, Back, ColumnCovered}, Topic::Shop},
  {&Hud::UI_PiastrMobileEffect, {Charges}},
  {&Hud::BoosterMenu,         {Explained}},
  {&Hud::BoosterMenu,         {},                           {Boarding, Defeated, Zoom, Spectator, Result, Back,
                                                             ColumnCovered, Learning, Online, ChoosingShot}, Topic::Boosters},
  {&Hud::BoosterMenu,         {HasBooster},                 {Boarding, Defeated, Zoom, Spectator, Result, Back,
                                                             ColumnCovered, Learning, Online, ChoosingShot}},
  {&Hud::GoldRushIcon,        {Map, Settled},               {Town, Window, Learning, HasSeenNoRush}, Topic::GoldRush},
  {&Hud::UI_liveops_event_btn, {Map, Settled, Hunt},        {Town, Window, Learning, ColumnCovered}, Topic::SeaEvents},
  {&Hud::UI_liveops_event_btn, {Settled, Robbery},          {Battle, Defeated, Zoom, Spectator, Result, Back, Window,
                                                             Learning, ColumnCovered}, Topic::SeaEvents},
  {&Hud::UI_offers_layout,    {Map, Settled}},
  {&Hud::UI_DailyReward_Button, {Map, Settled, HasGift},    {Result, Back, Unsaved}, Topic::Gifts},
  {&Hud::UI_ContaierDailyRewardAndHelpButton, {HasHelpOrGift}},
};

// What the helm keeps.
constexpr Row<Helm> helmRows[] = {
  {&Helm::moraleViolinMobile, {HasViolin},                  {Battle, Defeated}},
  {&Helm::moraleDrinkMobile,  {LowMorale},                  {Battle, Defeated}, Topic::Morale},
  {&Helm::BTTN_ZOOM,          {HasSpyglass},                {Boarding, Spectator, Result, Prize, Back}},
};
// clang-format on

template <class Keeper>
constexpr bool StandTogether(std::span<const Row<Keeper>> rows) {
  for (size_t i = 2; i < rows.size(); ++i)
    for (size_t before = 0; before < i - 1; ++before)
      if (rows[i].panel == rows[before].panel && rows[i].panel != rows[i - 1].panel) return false;
  return true;
}
static_assert(StandTogether<Hud>(hudRows) && StandTogether<Helm>(helmRows),
              "all rows of a panel have to stand together, or the last one alone decides");

template <class Keeper>
void Apply(const Keeper& keeper, std::span<const Row<Keeper>> rows) {
  for (auto row = rows.begin(); row != rows.end();) {
    Ref<Object> Keeper::*panel = row->panel;
    bool isWanted = false;
    for (; row != rows.end() && row->panel == panel; ++row) {
      if (isWanted || !row->Holds()) continue;
      isWanted = true;
      if (row->news) Introductions::Meet(*row->news);
    }
    if (keeper.*panel) (keeper.*panel)->SetActive(isWanted);
  }
}

template <class Keeper>
void AddNames(std::string& names, const Keeper& keeper, std::span<const Row<Keeper>> rows) {
  const Ref<Object>* last = nullptr;
  for (const Row<Keeper>& row : rows) {
    const Ref<Object>* panel = &(keeper.*row.panel);
    if (panel != std::exchange(last, panel) && IsSeen(*panel)) names += " " + (*panel)->Name();
  }
}

// The windows of goods and crew and the journal have a cross.
void PlaceWayBack() {
  Object& way = ConfigPanel::Singleton->BackBtnMobile->Owner();
  float size = WaysCovered() ? 0 : 1;
  if (way.LocalScale().x != size) way.SetLocalScale({size, size, 1});
}

// Over the chart its corner belongs to the way to the sea.
void PlaceFlag(const Ref<Object>& panel) {
  constexpr UiPlace atSea{{1, 0}, {1, 0}, {1, 0}, {-14, 38}, {68, 68}};
  constexpr UiPlace onChart{{0, 1}, {0, 1}, {0, 1}, {14, -246}, {68, 68}};
  UiRect& flag = *UiRect::Of(*panel->Child(0));
  const UiPlace& place = Now::Map() ? onChart : atSea;
  if (flag.Place() != place) flag.SetPlace(place);
}

// On the pad one trigger fires, gathers the loot and opens the chart. Whoever still fires goes on with it.
bool IsStillFiring() { return Input::LastDevice() == InputDevice::Pad && Commands::IsGiven(Command::Fire); }

// Seen no sooner than a thumb could answer it: what looks ready is ready.
void ComeSoftly(const Ref<Object>& panel, float sinceHandover) {
  constexpr float soft = 0.2f;
  CanvasGroup& group = *panel->Get<CanvasGroup>();
  group.alpha = Clamp01(1 + (sinceHandover - HudPanels::HandoverTime) / soft);
  group.interactable = sinceHandover > HudPanels::HandoverTime;
}

// Whoever reads or trades at sea when an enemy comes near is called on deck.
void CloseScreensForFight() {
  ConfigPanel& outfit = *ConfigPanel::Singleton;
  bool isBusy =
      Now::Result() || ShopDialogNew::IsShopActive() || RoomChat::singletone->UI_chat_list->IsActive();
  if (!Now::Combat() || isBusy || !outfit.AnyBackButtonsActive()) return;
  outfit.Call_BACK_All();
  World::First<CalledOnDeck>(Among::All)->Owner().SetActive(true);
}

}  // namespace

// A press that was still meant for the others must not reach whoever has their keys, or their place, now. He
// who still sees his enemy fires on for longer. So does everybody whose one trigger does it all; but loot
// that appears meanwhile does not begin that anew, and is his at last however often he has tried.
void NEW_UI_aditional::HandOverKeys() {
  bool isPeace = UI_SwitchToMap->IsActive() || UI_journBtn->IsActive() || WayToHold->IsActive();
  Ref<Object> holder = UI_fight->IsActive()          ? UI_fight
                       : UI_fight_pickup->IsActive() ? UI_fight_pickup
                       : isPeace                     ? UI_conf
                                                     : keyHolder;
  const bool isPad = Input::LastDevice() == InputDevice::Pad;
  const bool seesEnemy = Helm::EnemyInVISION || AttackedTower(Helm::InSight);
  const float firesOn = isPad && seesEnemy ? 6 : 3;
  bool isOther = keyHolder && keyHolder != holder;
  // Whoever has taken the loot is done with firing.
  bool isLeft =
      isPad ? holder != UI_fight && keyHolder != UI_fight_pickup : keyHolder == UI_fight && holder == UI_conf;
  bool isFiredOn = isLeft && (isPad || seesEnemy);
  bool isLootSeen = keyHolder == UI_conf && holder == UI_fight_pickup;
  keyHolder = holder;
  bool isMeantForGuns = !UI_fight->IsActive() && holder != UI_fight_pickup && AreKeysNew() && IsStillFiring();
  if (isOther && !isLootSeen)
    sinceHandover = isFiredOn ? -firesOn : 0;
  else if (isLootSeen || isMeantForGuns)
    sinceHandover = std::min(sinceHandover, 0.0f);
  else
    sinceHandover += Time::RealFrame();
  ComeSoftly(UI_fight_pickup, sinceHandover);
  // These lie where the guns were fired: a finger may still come down there after the last enemy has gone.
  constexpr float lastShot = 2;
  sinceFight = UI_fight->IsActive() ? 0 : sinceFight + Time::RealFrame();
  const float sinceShots = std::min(sinceHandover, sinceFight - lastShot);
  for (const Ref<Object>& panel : {WayToHold, UI_fracBtnChange}) ComeSoftly(panel, sinceShots);
  // And these where his artefacts were.
  const float sinceArtefacts = Input::WasLastPointing() && HasArtefact() ? sinceShots : sinceHandover;
  ComeSoftly(UI_journBtn, sinceArtefacts);
  // On the chart the same key leads into a fight, and into the harbour that she enters by herself: he had
  // pressed it once more, and his enemy was gone, or he was out at sea again.
  constexpr float toMeetHim = 5, toArrive = 1;
  sinceChart = Now::Map() ? 0 : sinceChart + Time::RealFrame();
  const float forChart = Now::Town() ? toArrive : seesEnemy ? toMeetHim : 0;
  ComeSoftly(UI_SwitchToMap, Now::Map() ? sinceArtefacts : std::min(sinceArtefacts, sinceChart - forChart));
}

void NEW_UI_aditional::OnLate() {
  PlaceWayBack();
  PlaceFlag(UI_fracBtnChange);
  Apply<Hud>(*this, hudRows);
  Apply<Helm>(*Helm::singletone, helmRows);
  HandOverKeys();
  Analytics::CheckForGoingBattle(UI_fight->IsActive());
  // A button that has gone is never let go.
  if (!Steering()) Helm::Pressed_Left = Helm::Pressed_Right = false;
  if (!UI_fight->IsActive()) {
    Helm::PressedINC = Helm::PressedDEC = false;
    // Else it would open by itself in the next fight.
    Helm::singletone->AmunList_group->SetActive(false);
  }
  CloseScreensForFight();
}

std::string NEW_UI_aditional::ShownPanels() const {
  std::string names;
  AddNames<Hud>(names, *this, hudRows);
  AddNames<Helm>(names, *Helm::singletone, helmRows);
  return names.substr(std::min<size_t>(1, names.size()));
}
