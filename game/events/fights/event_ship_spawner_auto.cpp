// A fight on paper, ship by ship. All that decides it is whether there are balls enough aboard.

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/tovar.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/save_game.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/ammunition.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/boosters_at_work.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/shaking.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/v_notify.h"

namespace {

using FightCounters::Deed;

bool Happens(int percent) { return Chance::loot.Range(0, 100) < percent; }

void ShakeAndThunder() {
  Shaking::ShakeOnce(30);
  for (int i = 0; i < 3; ++i)
    V_Sound_Music::PlayClipAt(B_Core::MySelf->Hit[i], {}, Chance::show.Range(0.1f, 0.5f), 20.2f,
                              20 + 10 * static_cast<float>(i));
}

// ---- balls

// None when that stack holds nothing aboard that would breach a hull.
const Tovar* BallsIn(const SaveDataProfile& profile, int stack) {
  constexpr int leastDamage = 4;
  const Tovar* balls = AmmunitionIn(profile, stack);
  return balls && balls->_damage_case >= leastDamage ? balls : nullptr;
}

// Counts by the same filter as SpendBalls, so a need that this sum covers can be met from the
// stacks that SpendBalls goes through.
int BallsAboard() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  int sum = 0;
  for (int stack = 0; stack < profile.StackCount(); ++stack)
    if (BallsIn(profile, stack)) sum = CappedSum(sum, profile.itemCount[stack]);
  return sum;
}

// Empties stacks in their order in the hold: a need of 50 with 30 and 40 aboard takes 30 from the
// first and 20 from the second. Meet has checked the sum before it calls this.
void SpendBalls(int needed) {
  SaveDataProfile& profile = *SavesManager::Profile();
  for (int stack = 0; stack < profile.StackCount() && needed > 0; ++stack) {
    const Tovar* balls = BallsIn(profile, stack);
    if (!balls) continue;
    int count = std::min(needed, profile.itemCount[stack].Get());
    if (profile.DecTowarUNIVERSAL(balls->_SysIndex, count, SaveDataProfile::Hold))
      profile.statistics.canonballsShoot = CappedSum(profile.statistics.canonballsShoot, count);
    V_Notify::AddNotify(Toast::OfChange(GoodsPictures::GetIconTovar(balls), -count));
    needed -= count;
  }
}

// Whole division rounds down: a hull of 100 needs 14 balls, and one below 7 needs none, so that
// ship is beaten even with an empty hold.
int BallsFor(const ShipParams& enemy) {
  constexpr int hullPerBall = 7;
  return enemy.Base_MaxHP_Case / hullPerBall;
}

// ---- what a ship costs

// Shares of the player's hull and sails.
struct Toll {
  float hull, sails;
};
struct Tolls {
  Toll lost, won;
};
// A beaten ship still costs hull and sails, and a listed one three times the hull of a mustered
// one: 0.3 against 0.1.
constexpr Tolls OfMustered{.lost = {0.35f, 0.2f}, .won = {0.1f, 0.07f}};
constexpr Tolls OfListed{.lost = {0.4f, 0.3f}, .won = {0.3f, 0.22f}};

// Nobody sinks on paper. Where less than the reserve is left the damage is negative, and does nothing.
constexpr float Reserve = 0.12f;

// The share is of the full value, not of what is left. With 1000 at most and a share of 0.35 the
// damage is 350; from 400 points that would leave 50, under the reserve of 120, so the damage
// becomes 280 and 120 remain. At 100 points it comes out as -20.
int DamageOf(float share, int points, int most) {
  float reserve = Reserve * static_cast<float>(most);
  int damage = RoundEven(share * static_cast<float>(most));
  return reserve >= static_cast<float>(points - damage) ? RoundEven(static_cast<float>(points) - reserve)
                                                        : damage;
}

void Suffer(const Toll& toll) {
  ShipState& mine = *MyShip();
  int hull = DamageOf(toll.hull, mine.case_HP, mine.Max_HP_case);
  int sails = DamageOf(toll.sails, mine.parus_HP, mine.Max_HP_parus);
  mine.DamageShip(hull, sails, hull / 2, ShipDamageType::Plain, true, false);
}

}  // namespace

// Keeps the running result of one fight. The ships are met in turn and draw on the same balls and
// hull, so their order matters; TellHowItWent and PayExperience read the totals and belong after
// the last meeting. The event is held by reference and must outlive this object.
class EventShipSpawner::PaperFight {
 public:
  PaperFight(NewEvent& event, bool isListed) : event(event), isListed(isListed) {}

  void MeetMustered(const CMD& step, const Enemies& enemies);
  void MeetListed(const CMD& step);
  void PayExperience() const;
  void TellHowItWent() const;

 private:
  void Meet(const ShipParams& enemy, const Loot* loot);
  void Plunder(const Loot& loot) const;
  void TellScripts(int faction) const;

  NewEvent& event;
  bool isListed;
  // Asked for once, as the fight is constructed, so the plunder of all its ships is paid by one
  // factor.
  float goldFactor = BoostersAtWork::BeginAutoFight();
  int experience = 0;
  bool isLost = false;  // to one of them at least
};

// Cargo named by the step goes before that of the class. The parameters handed to Meet are a
// temporary copy that ends with the call, so Meet must not keep their address.
void EventShipSpawner::PaperFight::MeetMustered(const CMD& step, const Enemies& enemies) {
  for (const ShipParams* enemy : enemies)
    Meet(IsBeginner() ? DecreaseShipParams(*enemy) : *enemy, CargoOf(step) ? CargoOf(step) : enemy->ShipLoot);
}

// Kinds below 1 are friends and cost nothing here. The step's ship and loot lists must be at least
// as long as its list of kinds. Beginners get no weakened ships in a listed fight.
void EventShipSpawner::PaperFight::MeetListed(const CMD& step) {
  for (int i = 0; i < step.param_int_extra1.Count(); ++i) {
    if (step.param_int_extra1[i] < 1) continue;
    if (const ShipParams* enemy = ListedShip(event, step, i)) Meet(*enemy, step.param_loot[i]);
  }
}

// A lost meeting spends no balls and brings no loot or experience, yet the fight goes on. With 100
// balls against needs of 120 and 60, the first ship is lost to, the second is beaten, 40 balls
// remain, and isLost stays set.
void EventShipSpawner::PaperFight::Meet(const ShipParams& enemy, const Loot* loot) {
  const Tolls& tolls = isListed ? OfListed : OfMustered;
  int needed = BallsFor(enemy);
  if (BallsAboard() < needed) {
    isLost = true;
    return Suffer(tolls.lost);
  }

  if (loot) Plunder(*loot);
  SpendBalls(needed);
  Spoils::CountKill();
  Spoils::ChangeReputation(enemy.Fraction, enemy.Fraction == MyShip()->FracIndex);
  TellScripts(enemy.Fraction);
  experience += enemy.XP_and_POP;
  Suffer(tolls.won);
}

// The crew finds six tenths of what the captain would.
void EventShipSpawner::PaperFight::Plunder(const Loot& loot) const {
  // Each row has its own draw. A chance of 50 gives 300, so a draw below 30 pays; the long long
  // keeps a large chance from overflowing the product.
  for (int row = 0; row < loot.TowarIndex.Count(); ++row)
    if (6LL * loot.TowarChance[row] > 10 * Chance::loot.Range(0, 100))
      Spoils::Pay(loot.TowarIndex[row], Spoils::DrawCount(loot, row), "AutoFight", goldFactor);
}

// A boarding is counted on top of the destruction, not instead of it, and a listed fight returns
// before that draw.
void EventShipSpawner::PaperFight::TellScripts(int faction) const {
  constexpr int percentBoarded = 7;
  FightCounters::CountEverywhereUnsailed(Deed::Destruction, faction, event);
  if (isListed) return FightCounters::CountListedInSender(event);
  FightCounters::CountInSender(Deed::Destruction, event);
  if (!Happens(percentBoarded)) return;
  FightCounters::CountInSender(Deed::Boarding, event);
  FightCounters::CountEverywhereUnsailed(Deed::Boarding, faction, event);
}

// One draw decides for the whole fight, not for each ship. Half the sum is paid, rounded down but
// at least 1: 7 gives 3, and 1 gives 1.
void EventShipSpawner::PaperFight::PayExperience() const {
  constexpr int percentPaid = 49;
  if (experience < 1 || !Happens(percentPaid)) return;
  int gain = std::max(experience / 2, 1);
  SavesManager::Profile()->ChangeXpPoints(gain, true);
  Analytics::EventScrollEarned("AditionalReward", gain);
}

// One lost meeting makes the whole message a red one, even if other ships were beaten.
void EventShipSpawner::PaperFight::TellHowItWent() const {
  std::string words = V_Localization::GetTextLang(isLost ? "settled_lost" : "settled_won");
  V_Notify::AddNotify({.view = Assets::Load<Sprite>("icons/crew"),
                       .HideTime = 8,
                       .text = ReplaceAll(words, "$", V_Localization::GetTextLang(event.NAME)),
                       .ColorRed = isLost,
                       .ColorGreen = !isLost});
}

// Follows the reckoning of Meet without touching ship or hold. Balls for ships that cannot be
// beaten are added too, so the sum may exceed what would be spent: 100 aboard against needs of 120
// and 60 gives 180.
EventShipSpawner::Forecast EventShipSpawner::ForecastOfAutoFight(const NewEvent& event, int step,
                                                                 const Enemies& enemies) {
  bool isListed = !event.SCR[step].param_int_extra1.empty();
  const Tolls& tolls = isListed ? OfListed : OfMustered;
  Forecast forecast;
  int aboard = BallsAboard();
  for (const ShipParams* enemy : enemies) {
    int needed = BallsFor(isListed || !IsBeginner() ? *enemy : DecreaseShipParams(*enemy));
    bool isBeaten = needed <= aboard;
    if (isBeaten) aboard -= needed;
    forecast.balls += needed;
    forecast.hull += (isBeaten ? tolls.won : tolls.lost).hull;
  }
  float left = V_math::Share(MyShip()->case_HP, MyShip()->Max_HP_case);
  // Keeps to the reserve as DamageOf does: with 0.4 of the hull left the forecast is at most 0.28,
  // and below the reserve it is 0, not negative.
  forecast.hull = std::min(forecast.hull, std::max(left - Reserve, 0.0f));
  return forecast;
}

void EventShipSpawner::AutoFight(NewEvent& localEVE, int localEx) {
  AutoFight(localEVE, localEx, DrawForCrew(localEVE.SCR[localEx]));
}

// For a listed fight the ships come from the step itself, and `enemies` is not read. The counters
// are forgotten before the first meeting because TellScripts counts each beaten ship.
void EventShipSpawner::AutoFight(NewEvent& localEVE, int localEx, const Enemies& enemies) {
  const CMD& step = localEVE.SCR[localEx];
  bool isListed = !step.param_int_extra1.empty();
  FightCounters::Forget(localEVE);
  PaperFight fight(localEVE, isListed);
  ShakeAndThunder();
  isListed ? fight.MeetListed(step) : fight.MeetMustered(step, enemies);
  fight.TellHowItWent();

  // What has not cost a man by now is forgotten.
  FittedShip::DamageAccumC = FittedShip::DamageAccumP = 0;
  fight.PayExperience();
  // Set whether the fight was won or lost, so a defeat moves the script on as well.
  localEVE.Answer_FORVARD = true;
  Events::Singletone->NEW_DisablingEnablingEventsPoint(&localEVE, Events::IsFreeForFight());
  // Last, so that the save comes after the damage, the spoils, the experience and the answer.
  SaveGame();
}
