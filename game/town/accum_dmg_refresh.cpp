/*
 * Changes the game between sailing and fighting when this component is switched on and off. Both
 * ways set a new respite, choose music and save; the end of a fight also restores the crew and
 * computes the ship anew. Saving comes after these changes, so that the save holds them. The end
 * has more conditions than the beginning, because the component is also switched off when men
 * board or the scene closes.
 */
#include "game/town/accum_dmg_refresh.h"

#include <span>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "game/control/new_controlling.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/crew_count.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_notify.h"
#include "game/world/map_loader.h"

static const ComponentClass<AccumDmgRefresh> registered("AccumDmgRefresh");

namespace {

constexpr int Silence = V_Sound_Music::Silence;

// The new world has pieces of its own, which are heard more often.
constexpr int Fight[] = {1, 12, 0}, FightInNewWorld[] = {1, 12, 0, 20, 20, 20};
// A piece that stands here three times is drawn three times as often. In the new world 21 has
// three chances in seven and silence one; elsewhere silence has one in four.
constexpr int Discover[] = {4, 13, 14, Silence}, DiscoverNewWorld[] = {4, 13, 14, 21, 21, 21, Silence};

void PlayOneOf(std::span<const int> usual, std::span<const int> inNewWorld) {
  bool isNewWorld = SavesManager::Profile()->map.currentMapNumber == static_cast<int>(MapTypes::NewWorld);
  std::span<const int> tracks = isNewWorld ? inNewWorld : usual;
  // The upper bound itself is not drawn: four tracks give 0 to 3, each a valid index. Both lists
  // must have at least one entry.
  int drawn = Chance::show.Range(0, static_cast<int>(tracks.size()));
  V_Sound_Music::playTrack(tracks[static_cast<size_t>(drawn)]);
}

// The scripts leave him in peace for a while, and a newcomer's hits so far cost him no man.
void GiveRespite() {
  // At least 60, and up to 40 more by chance, so that the end of the respite can't be foreseen.
  Events::LockFightInOpenWorld = static_cast<float>(60 + Chance::encounters.Range(0, 40));
  if (!SavesManager::Profile()->tutorialFinished) ConfigPanel::DamageAccumC = ConfigPanel::DamageAccumP = 0;
}

// Whoever was only stunned.
void LetMenGetUp(ShipState& ship) {
  // Counted while the crew's health is still what the fight has left. With 20 able men and 15
  // standing, 5 were stunned.
  int able = CrewCount::Able(), stunned = able - CrewCount::Standing(able);
  ship.team_HP = ship.Max_HP_team.Get();
  // The health is full by now in either case; only the notice is left out when nobody was stunned.
  if (stunned <= 0) return;
  V_Notify::AddNotify(
      {.view = Assets::Load<Sprite>("icons/crew"),
       .HideTime = 5,
       .text = FillPlaceholder(V_Localization::GetTextLang("notf_back_on_feet"), 0, ToText(stunned))});
}

}  // namespace

void AccumDmgRefresh::Play_Discover_Music() {
  // On foot the music that plays is left alone.
  if (!Whereabouts::OnFoot()) PlayOneOf(Discover, DiscoverNewWorld);
}

void AccumDmgRefresh::OnEnabled() {
  // Without the controls there is no fight to begin, and nothing is saved.
  if (!NewControlling::singletone) return;
  NewControlling::NoShootsYet = true;
  GiveRespite();
  PlayOneOf(Fight, FightInNewWorld);
  SaveGame();
  NewControlling::singletone->RefreshCamPanel();
}

void AccumDmgRefresh::OnDisabled() {
  // Comes before the checks below, as the panel has to go even when the fight continues on deck.
  if (NewControlling::singletone) NewControlling::singletone->HideCamPanel();
  // The men go on fighting, on deck.
  if (Now::Boarding()) return;
  // The scene may be on its way out.
  if (!ConfigPanel::Singleton || !ConfigPanel::Singleton->TowarListLoad_ || !MyShip()) return;
  GiveRespite();
  // A defeated ship keeps the crew's health it ended with.
  if (!MyShip()->DEFEATED) LetMenGetUp(*MyShip());
  // Follows the change of the crew's health, so that it reckons with the new value.
  ConfigPanel::CalculateShipParametrs(true, true);
  Play_Discover_Music();
  SaveGame();
}
