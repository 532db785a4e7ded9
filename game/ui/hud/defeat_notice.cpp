/*
 * Shows who or what defeated the player, why, and where he will be rescued, while his ship's
 * `sinkin` runs on. `OnEnabled` settles the victors once, and `Write` fills in the texts from
 * them, again at each change of language. `OnLate` takes the fading and the bar from `sinkin`, and
 * also writes to it: a tap carries the ship forward to `ShipRules::Rescued`. The player's ship has
 * to exist while the notice is on.
 */
#include <algorithm>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/control/new_controlling.h"
#include "game/control/v_input.h"
#include "game/core/v_math.h"
#include "game/events/nearest_town.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/defeat_cost.h"
#include "game/ships/hazards/peril.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship_report.h"
#include "game/ships/ship_rules.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"

namespace {

// Whoever was near enough to fight, unless the sea did it. First the one who struck last, then by distance.
List<Ref<ShipState>> VictorsOver(const ShipState& mine) {
  if (Peril::AreToBlame()) return {};
  auto distance = [&](const Ref<ShipState>& ship) {
    // Squared, which puts the ships in the same order without a root.
    return (ship->Owner().Position() - mine.Owner().Position()).LengthSquared();
  };
  List<Ref<ShipState>> victors;
  for (const Ref<ShipState>& ship : AllShips())
    if (ship && ship->IsEnemyOf(mine) && !ship->DEFEATED && distance(ship) < ShipState::searchRadius())
      victors.push_back(ship);
  std::ranges::sort(victors, {}, [&](const Ref<ShipState>& ship) {
    // False sorts before true, so the ship that struck last leads even if others are nearer; the
    // rest follow by distance.
    return std::pair(ship != mine.lastHitedBy, distance(ship));
  });
  return victors;
}

// The first reason that fits wins, so the order of the tests matters: a monster is named even if
// the crew was lost too. With no victors the peril gives the advice, and that test must stay first
// because the next ones read `victors[0]`. Three victors make it "defeat_many", two still
// "defeat_hull".
const char* ReasonFor(const ShipState& mine, const List<Ref<ShipState>>& victors) {
  if (victors.empty()) return Peril::Last().advice;
  if (SeaMonsters::IsMonster(victors[0]->Sys_config)) return "defeat_monster";
  if (DefeatCost::last.crew) return victors[0]->BoardedOnce ? "defeat_boarded" : "defeat_crew";
  if (mine.Ship_TargetSpeed == 0) return "defeat_idle";
  if (mine.debuf_P_freez) return "defeat_adrift";
  return victors.Count() > 2 ? "defeat_many" : "defeat_hull";
}

}  // namespace

// Tells of a defeat, from the frame in which it is switched on.
class DefeatNotice : public Component {
 public:
  Ref<Label> Why, Victor, Company, Hope;
  Ref<Image> Portrait, Rescue;
  Ref<Object> GoOn;  // says that a tap is enough

  static void Fields(FieldList& f) {
    f.Content("Why", &DefeatNotice::Why);
    f.Content("Victor", &DefeatNotice::Victor);
    f.Content("Company", &DefeatNotice::Company);
    f.Content("Hope", &DefeatNotice::Hope);
    f.Content("Portrait", &DefeatNotice::Portrait);
    f.Content("Rescue", &DefeatNotice::Rescue);
    f.Content("GoOn", &DefeatNotice::GoOn);
  }

  void OnEnabled() override {
    const ShipState& mine = *MyShip();
    // The same notice may be switched on again, and an old tap must not skip the new one.
    isDone = false;
    victors = VictorsOver(mine);
    V_Localization::ChangeLocaHolder(*Why, ReasonFor(mine, victors));
    V_Localization::LanguageChanged.Add(this, [this] { Write(); });
    Write();
  }
  void OnDisabled() override { V_Localization::LanguageChanged.Remove(this); }

  void OnLate() override {
    // The blast is seen first. Whoever taps before he can have read it need not tap again.
    constexpr float from = 0.032f, until = 0.044f, read = 0.1f;
    // A reference, so what is assigned below changes the ship itself.
    float& sinking = MyShip()->sinkin;
    bool isTapped = V_input::Click[0] && !V_input::OnGui;
    // A tap counts from 0.044 on and is remembered: one at 0.06 takes effect once `sinkin` has
    // passed 0.1. Taps on the interface, or while something of `InFront::Orders` is in front, are
    // ignored.
    isDone |= sinking > until && (isTapped || Input::Confirms()) && !InFront::Holds(InFront::Orders);
    // The maximum keeps a ship that is already past `Rescued` from being set back.
    if (isDone && sinking > read) sinking = std::max(sinking, ShipRules::Rescued);
    GoOn->SetActive(sinking > read && !isDone);
    Get<CanvasGroup>()->alpha = Clamp01((sinking - from) / (until - from));
    // After a tap the bar is measured against the shorter wait: at 0.06 it jumps to 60 percent and
    // is full at 0.1.
    Rescue->fill = Clamp01(sinking / (isDone ? read : ShipRules::Rescued));
  }

 private:
  void Write() {
    ShowVictors();
    // His marker lies there already.
    std::string harbour = NearestTown::That([](const CMD&) { return true; });
    // Without a town the name of the current map has to do.
    if (harbour.empty())
      harbour =
          V_Localization::GetTextLang("mapname_" + ToText(SavesManager::Profile()->map.currentMapNumber));
    Hope->SetText(FillPlaceholder(V_Localization::GetTextLang("defeat_rescue"), 0, harbour));
  }

  void ShowVictors() {
    // The list is kept while the notice is on, so the first victor may have gone when the language
    // changes; the peril's picture and name are then shown instead.
    if (victors.empty() || !victors[0]) {
      Portrait->SetSprite(Assets::Load<Sprite>(Peril::Last().icon));
      V_Localization::ChangeLocaHolder(*Victor, Peril::Last().name);
      return Company->SetText("");
    }
    const ShipState& first = *victors[0];
    Portrait->SetSprite(NewControlling::singletone->AutoFocusIcons.Of(first));
    Victor->SetText(ShipReport::NameOf(first));
    Company->SetText(CompanyOf(first));
  }

  // Those who fought beside her, else her colours.
  std::string CompanyOf(const ShipState& first) const {
    // The first victor has her own line and is not counted: three victors give 2 others.
    if (int others = victors.Count() - 1; others > 0)
      return FillPlaceholder(V_Localization::GetTextLang("defeat_others"), 0, ToText(others));
    std::optional<int> faction = ShipReport::FactionOf(first);
    return faction ? V_Localization::GetTextLang("fracName" + ToText(*faction)) : "";
  }

  List<Ref<ShipState>> victors;
  bool isDone = false;  // he wants to go on
};

static const ComponentClass<DefeatNotice> registered("DefeatNotice");
