#include "game/world/sea_start.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "game/captain/skills.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/events/cmd.h"
#include "game/events/events.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "game/town/nearest_town.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"

// After V_Core, which loads the game.
static const ComponentClass<SeaStart> registered("SeaStart", 1001);

namespace {

// ---- shot: factions will give it

void Announce(const char* icon, const char* text) {
  V_Notify::AddNotify({.view = Assets::Load<Sprite>(icon), .text = text, .ColorGreen = true});
}

const Tovar& Goods(std::string_view id) {
  return TowarListLoad::singletone->Tovars[TowarListLoad::singletone->GetTypeByID(id)];
}

// For whoever cannot buy any. Even in a fight, which could else never end.
void RefillEmptyMagazine() {
  constexpr int balls = 50, hold = SaveDataProfile::Hold;
  const Tovar& shot = Goods("AmmoB02");
  SaveDataProfile& profile = *SavesManager::Profile();
  bool canBuy = profile.IsEnoughPiastres(balls * shot._Price, false);
  if (canBuy || Now::Town() || profile.GetTowarCountTypeUNIVERSAL(shot._Type, hold) > 0) return;
  if (profile.AddTovarUNIVERSAL(shot._SysIndex, balls, hold, true, true))
    Announce("icons/ball", "sea_restocked");
}

// ---- enemies in sight

bool IsInFight(const Ship& ship) { return !ship.DEFEATED && !ship.ESC_SURREND; }

// Even one who has given up may still be chased. Who is left far behind is taken off the sea by the helm's
// watch.
bool IsCalm() {
  if (Now::Defeated() || Now::Boarding() || Events::init_count >= 0) return false;
  return std::ranges::none_of(Ship::ShipsArray, [](const Ref<Ship>& ship) {
    return ship && !ship->IsTower && ship->IsEnemy() && !ship->DEFEATED;
  });
}

// A little to the side, or the own sails would stand before her.
void LookAt(const Ship& enemy) {
  constexpr float aside = -9;
  Vec3 way = enemy.Owner().Position() - B_Core::MyShip->Owner().Position();
  V_camera::CurCamera->Rot_Z = std::atan2(way.x, way.z) * RadToDeg + aside;
}

void Announce(const Ship& enemy) {
  V_Sound_Music::PlayClipAt(B_Core::MySelf->AlarmBell, B_Core::MyShip->Owner().Position(), 0.4f, 3, 20);
  if (!Now::Zoom() && !Auto_camera::Rakurs) LookAt(enemy);
}

// A newcomer's first enemies don't give up: he sees them sink, and gets what they carry.
void HoldToTheEnd() {
  for (const Ref<Ship>& ship : Ship::ShipsArray)
    if (ship && ship->IsEnemy()) ship->AI_surrender_value = 0;
}

// What happens as his seconds at sea go by. `hasSighted` an enemy since it was calm.
void PassSecond(bool& hasSighted) {
  RefillEmptyMagazine();
  if (SavesManager::Profile()->statistics.kills == 0) HoldToTheEnd();
  Ref<Ship> seen = NewControlling::EnemyInVISION;
  if (seen && IsInFight(*seen) && !std::exchange(hasSighted, true)) Announce(*seen);
  if (IsCalm()) hasSighted = false;
}

// ---- the mate's advice: the academy and the journal will tell what is to be done

// By what the screen shows, wherever the bow points.
const char* CryFor(const Vec3& sail) {
  const Camera& eye = *Camera::Main();
  if (eye.HasInView(sail, 0)) return "sail_ho";
  Vec3 seen = eye.Owner().ToLocal(sail);
  if (seen.z < -std::abs(seen.x)) return "sail_behind";
  return seen.x < 0 ? "sail_left" : "sail_right";
}

std::string Words(const char* key) {
  return TextFormatting::FormatGameText(V_Localization::GetTextLang(key));
}

const char* HowToLook() {
  InputDevice device = Input::LastDevice();
  return device == InputDevice::Touch ? "sea_look_finger"
         : device == InputDevice::Pad ? "sea_look_pad"
                                      : "sea_look_keys";
}

const char* HowToFight(const Ship& mine, const Ship& enemy) {
  if (NewControlling::singletone->FireCue->IsActive()) return "sea_fire";
  Vec3 way = mine.Owner().ToLocal(enemy.Owner().Position());
  if (mine.left.Telegraph_ && way.Length() > mine.left.Telegraph_->Radius) return "sea_close_in";
  auto isLoading = [](const Broadside& side) { return side.AUTO_reload < Ship::PlayersReloadTime(); };
  bool isToLeft = way.x > 0, isAhead = way.z < 0;
  if (isLoading(mine.left) && isLoading(mine.right)) return "sea_both_loading";
  if (isLoading(isToLeft ? mine.left : mine.right)) return "sea_loading";
  return isToLeft == isAhead ? "sea_turn_right" : "sea_turn_left";
}

std::string WhereToFind(const char* words, const std::string& town) {
  return town.empty() ? "" : FillPlaceholder(Words(words), 0, town);
}

bool LacksMen() {
  constexpr float few = 0.5f;
  return std::min(ConfigPanel::Efective_Case, ConfigPanel::Efective_Parus) < few;
}

bool IsHoled() {
  constexpr float badly = 0.67f;
  const Ship& mine = *B_Core::MyShip;
  return V_math::Share(mine.case_HP, mine.Max_HP_case) < badly;
}

bool CanLearnFirstSkill() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  return profile.skills.Summ() == 0 && Skills::CanUpgradeAnySkill(profile);
}

constexpr auto Spyglass = KOR_global::SlotType::Zoom;

// The first fight has shown what one would have been good for.
bool LacksSpyglass() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  return profile.statistics.kills == 1 &&
         profile.GetTowarCountTypeUNIVERSAL(Spyglass, SaveDataProfile::Hold) == 0;
}

bool SellsSpyglass(const CMD& town) {
  return std::ranges::any_of(town.param_tovar, [](const Tovar* goods) { return goods->_Type == Spyglass; });
}

std::string WhatToDoInPeace(bool isNewcomer) {
  if (LacksMen()) return WhereToFind("sea_lacks_men", NearestTown::With(NearestTown::Tavern));
  if (isNewcomer && IsHoled()) return WhereToFind("sea_holed", NearestTown::With(NearestTown::Repairs));
  if (CanLearnFirstSkill()) return Words("sea_can_learn");
  if (LacksSpyglass()) return WhereToFind("sea_lacks_spyglass", NearestTown::That(SellsSpyglass));
  bool isAtAnchor = B_Core::MyShip->Ship_TargetSpeed == 0;
  return isNewcomer && isAtAnchor ? Words("sea_set_sail") : "";
}

// Only for a newcomer; later she is just announced.
std::string WhatToDo() {
  constexpr int killsOfNewcomer = 3;
  const Ship& mine = *B_Core::MyShip;
  bool isNewcomer = SavesManager::Profile()->statistics.kills < killsOfNewcomer;
  if (mine.DEFEATED) return {};
  Ref<Ship> enemy = NewControlling::EnemyInVISION;
  if (!enemy || enemy->DEFEATED) return WhatToDoInPeace(isNewcomer);
  if (enemy->ESC_SURREND) return Words("sea_runaway");
  if (NewControlling::EnemyInAGR) return isNewcomer ? Words(HowToFight(mine, *enemy)) : "";
  return Words(CryFor(enemy->Owner().Position())) + (isNewcomer ? "\n" + Words(HowToLook()) : "");
}

}  // namespace

void SeaStart::Fields(FieldList& f) {
  f.Content("AdviceBoard", &SeaStart::AdviceBoard);
  f.Content("AdviceAtPeace", &SeaStart::AdviceAtPeace);
  f.Content("AdviceInFight", &SeaStart::AdviceInFight);
  f.Content("Advice", &SeaStart::Advice);
  f.Shared("sendsSquadrons", &sendsSquadrons);
}

void SeaStart::OnFirstRun() {
  if (V_Menu::opening == V_Menu::Opening::Nowhere) return SetEnabled(false);
  Start(KeepSeaAlive());
}

Routine SeaStart::KeepSeaAlive() {
  // When play has begun the screen is still black, and a script has had its say.
  do co_await NextFrame();
  while (!V_Core::Main_Gameplay || Now::Map());
  for (bool hasSighted = false;;) {
    for (int quarter = 0; quarter < 4; ++quarter) {
      Advice->SetText(sendsSquadrons ? WhatToDo() : "");
      co_await GameSeconds(0.25f);
    }
    if (Now::Map()) hasSighted = false;
    while (Now::Map()) co_await NextFrame();
    if (sendsSquadrons) PassSecond(hasSighted);
  }
}

// Between the thumbs, where a town has its ways; in a fight that place is taken, and it goes above the helm,
// where no enemy is seen.
void SeaStart::ShowAdvice() const {
  const NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
  AdviceBoard->SetActive(!Advice->Text().empty() && hud.UI_fight_controll->IsActive() && !Now::Town());
  Ref<Object> place = Now::Fight() ? AdviceInFight : AdviceAtPeace;
  if (AdviceBoard->Parent() != place) AdviceBoard->SetParent(place, Keep::Local);
}

void SeaStart::OnLate() { ShowAdvice(); }
