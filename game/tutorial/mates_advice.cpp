#include "game/tutorial/mates_advice.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/core/menu_state.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/last_sight.h"
#include "game/events/micro_event.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/land_ahead.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/ui/kept_clear.h"
#include "game/ui/v_message.h"

using namespace MatesWords;

// After V_Core, which loads the game.
static const ComponentClass<MatesAdvice> registered("MatesAdvice", 1001);

namespace {

// ---- enemies in sight

bool IsInFight(const ShipState& ship) { return !ship.DEFEATED && !ship.ESC_SURREND; }

// Even one who has given up may still be chased. Who is left far behind is taken off the sea by the helm's
// watch.
bool IsCalm() {
  if (Now::Defeated() || Now::Boarding() || !Events::Singletone->arrivals.empty()) return false;
  return std::ranges::none_of(AllShips(), [](const Ref<ShipState>& ship) {
    return ship && !ship->IsTower && ship->IsEnemy() && !ship->DEFEATED;
  });
}

const char* HowToLook() {
  InputDevice device = Input::LastDevice();
  return device == InputDevice::Touch ? "mate_look_finger"
         : device == InputDevice::Pad ? "mate_look_pad"
                                      : "mate_look_keys";
}

}  // namespace

// Only a newcomer is told how to look around.
std::string MatesAdvice::WhatToDoAtPeace() {
  constexpr int killsOfNewcomer = 3;
  bool isNewcomer = SavesManager::Profile()->statistics.kills < killsOfNewcomer;
  Ref<ShipState> seen = StateOf(HelmState::EnemyInVISION);
  bool flees = seen && seen->ESC_SURREND;
  if (!flees) ofRunaway = {24};
  if (flees && ofRunaway.IsDue()) return Words("mate_runaway");
  if (!seen || !IsInFight(*seen)) return atPeace.Next(isNewcomer);
  constexpr Cries ofSail{"sail_ho", "sail_behind", "sail_left", "sail_right"};
  return Words(CryFor(seen->Owner().Position(), ofSail)) + (isNewcomer ? "\n" + Words(HowToLook()) : "");
}

std::string MatesAdvice::WhatToDo() {
  if (Now::Defeated()) return {};
  bool isOnDeck = Whereabouts::OnDeck();
  if (Ref<Ship> enemy = HelmState::Opponent; enemy && !isOnDeck) return inFight.Next(*enemy);
  inFight.Rest();
  if (isOnDeck) return onDeck.Next();
  // Whoever only passes by, from a harbour to his chart, would hear half a word.
  constexpr int aMoment = 4;
  return quartersAtSea < aMoment || LastSight::IsOn() || LandAhead::IsCried() ? "" : WhatToDoAtPeace();
}

// Not over a harbour's buttons.
static bool IsHeard() {
  return Whereabouts::OnDeck() || (!Now::Town() && HudPanels::Instance->UI_fight_controll->IsActive());
}
static bool IsOnWatch() { return EventShipSpawner::sendsSquadrons && !Whereabouts::InLesson(); }

void MatesAdvice::Fields(FieldList& f) {
  f.Content("AdviceBoard", &MatesAdvice::AdviceBoard);
  f.Content("AdviceAtPeace", &MatesAdvice::AdviceAtPeace);
  f.Content("AdviceInFight", &MatesAdvice::AdviceInFight);
  f.Content("AdviceOnDeck", &MatesAdvice::AdviceOnDeck);
  f.Content("Advice", &MatesAdvice::Advice);
  f.Content("JournalKey", &MatesAdvice::JournalKey);
  f.Content("LightOfLessSail", &MatesAdvice::LightOfLessSail);
  f.Content("LightOfNextSail", &MatesAdvice::LightOfNextSail);
}

void MatesAdvice::OnFirstRun() {
  if (MenuState::opening == MenuState::Opening::Nowhere) return SetEnabled(false);
  ShipNews::BroadsideFired.Add(
      this, [this](const Ship&, const Broadside& volley) { inFight.LookAtVolley(volley); });
  Start(KeepWatch());
}

void MatesAdvice::Speak(bool isHeard) {
  atPeace.isOfJournal = atPeace.isOfSail = false;
  spokenOf = HelmState::Opponent;
  Advice->SetText(isHeard ? WhatToDo() : "");
  JournalKey->SetActive(atPeace.isOfJournal);
  LightButtons();
}

void MatesAdvice::LightButtons() const {
  bool isOfSail = atPeace.isOfSail || Advice->Text() == Words("mate_board_reef");
  bool takesInSail = MyShip() && MyShip()->Ship_TargetSpeed > 0 && isOfSail;
  bool isPad = Input::LastDevice() == InputDevice::Pad;
  LightOfLessSail->SetActive(takesInSail && !isPad);
  LightOfNextSail->SetActive(takesInSail && isPad);
}

Routine MatesAdvice::KeepWatch() {
  // When play has begun the screen is still black, and a script has had its say.
  do co_await NextFrame();
  while (!V_Core::Main_Gameplay || Now::Map());
  for (;;) {
    bool isHeard = IsOnWatch() && IsHeard();
    quartersAtSea = isHeard ? quartersAtSea + 1 : 0;
    Speak(isHeard);
    co_await GameSeconds(0.25f);
    if (Now::Map()) {
      hasSighted = false;
      quartersAtSea = 0;
      inFight.Rest();
    }
    while (Now::Map()) co_await NextFrame();
    if (!IsOnWatch()) continue;
    LookOut();
    OfferHelpInVain();
    OfferHelpPastRings();
  }
}

void MatesAdvice::LookOut() {
  Ref<ShipState> seen = StateOf(HelmState::EnemyInVISION);
  if (seen && IsInFight(*seen) && !std::exchange(hasSighted, true)) {
    V_Sound_Music::PlayClipAt(B_Core::MySelf->AlarmBell, MyShip()->Owner().Position(), 0.4f, 3, 20);
    // Before his first fight, when it helps most. Later he finds both in the settings.
    bool isFirst = seen->InitedFromHere && SavesManager::Profile()->statistics.kills == 0;
    const SaveDataSettings& settings = SavesManager::Instance->Settings();
    bool knowsHelp = settings.autoshoot || settings.clickToSwim;
    if (isFirst && !knowsHelp && !std::exchange(hasOfferedHelp, true)) OfferHelp("sail_ho");
  }
  if (IsCalm()) hasSighted = false;
}

// By finger or mouse: a pad has nothing to touch the sea with.
static bool PointsAtSea() { return Input::LastDevice() != InputDevice::Pad; }

void MatesAdvice::OfferHelpOnce(const std::string& key, const char* title) {
  if (Preferences::GetInt(key)) return;
  Preferences::SetInt(key, 1);
  Preferences::Save();
  OfferHelp(title);
}

// Whoever only sails in circles is asked once more, and never again. Beasts come and go as they like, and to
// a fort's next tower it is a long way.
void MatesAdvice::OfferHelpInVain() {
  const SaveDataSettings& settings = SavesManager::Instance->Settings();
  bool hasAllHelp = settings.autoshoot && (settings.clickToSwim || !PointsAtSea());
  Ref<ShipState> enemy = StateOf(HelmState::EnemyInAGR);
  bool sails = !enemy || !enemy->IsTower;
  if (inFight.IsInVain() && sails && !hasAllHelp) OfferHelpOnce("helped-in-vain", "mate_in_vain");
}

// So is whoever misses the ring of his task for the second time, with no enemy about.
void MatesAdvice::OfferHelpPastRings() {
  if (!MyShip() || Now::Combat()) return void(isAtRing = false);
  constexpr float there = 4, past = 6;
  constexpr int often = 2;
  float way = std::numeric_limits<float>::max();
  for (const MicroEvent& place : World::All<MicroEvent>())
    if (place.IsAwaiting() && place.CHECK_VISIT && !place.CHECK_KILL)
      way = std::min(way, (place.Goal() - MyShip()->Owner().Position()).Length());
  bool isAwaited = way < std::numeric_limits<float>::max();
  if (isAwaited && isAtRing && way > past) ++ringsPassed;
  isAtRing = isAwaited && way < (isAtRing ? past : there);
  const bool isOfUse = !SavesManager::Instance->Settings().clickToSwim && PointsAtSea();
  if (ringsPassed >= often && isOfUse && !InFront::Holds(InFront::Orders))
    OfferHelpOnce("helped-past-rings", "mate_past_rings");
}

void MatesAdvice::OfferHelp(const char* title) {
  auto help = [this](bool atGuns, bool atHelm) -> V_delegate {
    return {this, [=] {
              SaveDataSettings& settings = SavesManager::Instance->Settings();
              settings.autoshoot |= atGuns;
              settings.clickToSwim |= atHelm;
              V_Core::GLOBAL_SAVE(true, false, false, false);
            }};
  };
  if (PointsAtSea())
    V_Message::ShowMessageChoice("mate_offers_help", "mate_help_yes", "mate_help_no", "mate_help_helm",
                                 help(true, true), help(false, false), help(false, true));
  else
    V_Message::ShowMessage("mate_offers_gunners", "mate_help_yes", "mate_help_no", help(true, false));
  V_Message::singletone->Entitle(title);
}

// Between the thumbs, where a town has its ways; in a fight that place is taken, and it goes above the helm,
// where no enemy is seen. On deck it goes into the sky.
void MatesAdvice::ShowAdvice() {
  bool isOnDeck = Whereabouts::OnDeck();
  // Her name is golden at once, and nobody hears "Fire!" while his guns bear on nothing any more.
  const bool isTimeToFire = NewControlling::singletone->FireCue->IsActive();
  const bool isNews = std::exchange(wasTimeToFire, isTimeToFire) != isTimeToFire;
  if (AdviceBoard->IsActive() && (isNews || spokenOf != HelmState::Opponent)) Speak(IsOnWatch() && IsHeard());
  const bool isHudHidden = !HudPanels::Instance->Owner().IsActive();
  AdviceBoard->SetActive(!Advice->Text().empty() && IsHeard() && !isHudHidden);
  Ref<Object> place = isOnDeck ? AdviceOnDeck : Now::Fight() ? AdviceInFight : AdviceAtPeace;
  UiRect& board = *UiRect::Of(*AdviceBoard);
  if (AdviceBoard->Parent() != place) {
    AdviceBoard->SetParent(place, Keep::Local);
    board.SetPivot(UiRect::Of(*place)->Place().pivot);
  }
  if (AdviceBoard->IsActive()) KeptClear::PlaceBeside(board, {});
}

void MatesAdvice::OnLate() { ShowAdvice(); }
