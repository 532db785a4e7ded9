#include "game/town/town_detector.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/control/new_controlling.h"
#include "game/control/offer.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_sound_music.h"
#include "game/crew/wages.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_state.h"
#include "game/town/accum_dmg_refresh.h"
#include "game/ui/hud_panels.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"
#include "game/world/water_weather_controller.h"

static const ComponentClass<TownDetector> registered("TownDetector");

namespace {

void PlayMusicOfTown() {
  constexpr int tracks[] = {3, 6, 7, 8, 9, 10}, inNewWorld = 19;
  bool isNewWorld = SavesManager::Profile()->map.currentMapNumber == static_cast<int>(MapTypes::NewWorld);
  V_Sound_Music::playTrack(isNewWorld ? inNewWorld : tracks[Chance::show.Range(0, std::ssize(tracks))]);
}

// The captain can go from here to the town's screens.
void ShowTown(bool isIn) {
  const ConfigPanel& outfit = *ConfigPanel::Singleton;
  ConfigPanel::CurrentHelpDataMobile = isIn ? outfit.TownButtonsHelpData : outfit.ShipControllingHelpData;
  outfit.ShowRepairOrNot();
}

std::string Words(const char* key) {
  return TextFormatting::FormatGameText(V_Localization::GetTextLang(key));
}

}  // namespace

void TownDetector::Fields(FieldList& f) {
  f.Game("timer", &TownDetector::timer);
  f.Game("AskOnce", &TownDetector::AskOnce);
}

// ---- the watch

// Marks on the water show where the harbour begins.
void TownDetector::OnFirstRun() {
  World::Copy(*B_Core::MySelf->TownArea, Pose{Owner().Position(), Owner().Rotation()}, Owner());
}

float TownDetector::DistanceToShip() const {
  return (MyShip()->Owner().Position() - Owner().Position()).LengthSquared();
}

bool TownDetector::IsShipInside() const {
  constexpr float harbour = 35;
  return MyShip() && DistanceToShip() < harbour;
}

bool TownDetector::IsInTown() const { return Events::InTown && Events::Town_Event == eventLink; }
bool TownDetector::IsHost() const { return SavesManager::Profile()->hostTown == eventLink->ID; }

void TownDetector::OnFrame() {
  constexpr float betweenLooks = 1;
  if (Now::Map() || !MyShip()) return;
  WaterWeatherController::Instance->SetScaleParam(DistanceToShip());
  timer += Time::Frame();
  if (timer <= betweenLooks || Now::Spectator() || !Now::Clear()) return;
  timer = 0;
  if (IsShipInside()) return Answer();
  AskOnce = false;
  if (IsHost()) SavesManager::Profile()->hostTown.clear();
  if (IsInTown()) Leave();
}

// The harbour goes while the ship lies there: a script has closed the town, or another game is loaded.
void TownDetector::OnDestroyed() {
  if (IsInTown()) Events::LeaveTown();
  if (!WaterWeatherController::Instance) return;
  WaterWeatherController& sea = *WaterWeatherController::Instance;
  sea.SetScaleParam(sea.nearTownDistance + sea.farTownDistance);
}

// ---- who is let in

void TownDetector::Answer() {
  bool isBusy = Now::Boarding() || Now::Defeated() || V_Message::singletone->IsOpened();
  if (Events::InTown || isBusy || std::exchange(AskOnce, true)) return;
  NewControlling::singletone->EndPointToSwim();
  bool isOpen = IsHost() || IsOpenTo(eventLink->SCR[eventLinkEXE].param_int[1]);
  isOpen ? Enter_TOWN() : Refuse();
}

void TownDetector::Refuse() {
  int faction = eventLink->SCR[eventLinkEXE].param_int[1];
  std::string masters = V_Localization::GetTextLang("fracName" + ToText(faction));
  std::string reputation = ToText(SavesManager::Fractions().fractionToPlayer[faction]);
  std::string text = FillPlaceholder(FillPlaceholder(Words("cant_enter_town"), 0, masters), 1, reputation);
  V_Message::ShowMessageWithOkButton(text, "ok", {this, [this] { OfferForFee(); }})
      .Entitle(eventLink->NAME)
      .DisableBackButtonOnce();
}

void TownDetector::OfferForFee() {
  std::string question = FillPlaceholder(Words("pay_to_enter"), 0,
                                         Int32Extensions::ToStringWithThousands(AdvCnfg::PortEnterPrice));
  V_Message& message = V_Message::ShowMessage(question, "pay", "cancel", {this, [this] { TakeFee(); }});
  message.Entitle(eventLink->NAME).DisableBackButtonOnce();
  // The press that has closed the refusal may have been one of two.
  message.BeginOnSecond();
}

// The ship may be elsewhere by now.
void TownDetector::TakeFee() {
  constexpr int fee = AdvCnfg::PortEnterPrice;
  SaveDataProfile& profile = *SavesManager::Profile();
  if (Events::InTown || !IsShipInside() || !profile.IsEnoughPiastres(fee, true)) return;
  profile.ChangePiastres(-fee, true, false);
  Analytics::EventPiastrOut("PortEnterPrice", fee);
  Enter_TOWN();
}

// ---- in, and out again

void TownDetector::Enter_TOWN() {
  SaveDataProfile& profile = *SavesManager::Profile();
  bool isNew = !IsHost();
  profile.hostTown = eventLink->ID;
  NewControlling::singletone->EndPointToSwim();
  PointOnMap::ClickedTown = false;
  SysEnterTown(eventLink, eventLinkEXE);
  if (isNew || profile.isPayClaimed) Wages::Claim(*this, isNew);

  profile.tutorialFinished = true;
  Introductions::Meet(Topic::Harbours);
  profile.lastVisitedTown = eventLink->ID;
  if (Events::InTown_serv_tabern) NewGlobalMap::singletone->SaveRespawnParameters();
  PlayMusicOfTown();
  ShowTown(true);
  HudPanels::Instance->UI_town->Get<Offer>()->Renew();
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  SaveGame();
  Log::Out(Log::Lvl::GamePlayEvent, "Enter Town " + eventLink->ID);
}

void TownDetector::Leave() {
  ConfigPanel::Singleton->Call_BACK_All();
  Events::LeaveTown();
  AccumDmgRefresh::Play_Discover_Music();
  ShowTown(false);
  SaveGame();
  Log::Out(Log::Lvl::GamePlayEvent, "Exit Town " + SavesManager::Profile()->lastVisitedTown);
}
