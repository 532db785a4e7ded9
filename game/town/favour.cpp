/*
 * Works out what the faction of the present town would do for the captain, and does it once he
 * agrees. Favour::Here picks numbers from the table at the end, Favour::Of runs the look function
 * that goes with a number, and this answers with a text and, where something can be done, a
 * closure that does it. Goods, crew and gold change in the closure, not in the look. Sums of gold
 * and shot are fixed at the look and carried along by value, so ask Of again once the hold or the
 * purse has changed.
 */
#include "game/town/favour.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/extensions.h"
#include "game/core/in_game_events.h"
#include "game/crew/crew.h"
#include "game/crew/team_managment_new.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/town_people.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/ship_repair.h"
#include "game/save/profile_news.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/ui/v_message.h"

using enum KOR_global::SlotType;

namespace {

constexpr int Hold = SaveDataProfile::Hold;
// The decks whose men can be sent down or trained. The wounded, Team_wunded, are not among them,
// so those favours neither count nor move them.
constexpr KOR_global::SlotType Decks[] = {Team_Abordage, Team_Canon, Team_Parus};

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

std::string Words(const char* key) { return V_Localization::GetTextLang(key); }
std::string Words(const char* key, int first, int second = 0) {
  std::string words = FillPlaceholder(Words(key), 0, Int32Extensions::ToStringWithThousands(first));
  return FillPlaceholder(words, 1, Int32Extensions::ToStringWithThousands(second));
}

// All of it or nothing. Where the hold has no room, the captain hears it.
bool Change(const List<GoodsChange>& changes) {
  bool isDone = Profile().ChangeGoods(changes);
  if (!isDone) ProfileNews::GoodsRefused.Raise(Hold);
  return isDone;
}

// Men are goods like any others here: a deck and a rank lead to a catalogue entry, and its
// _SysIndex is what a GoodsChange takes.
int Man(KOR_global::SlotType deck, int rank) { return TowarListLoad::TeamRank(deck, rank)->_SysIndex; }

// ---- shot

int Lying(const Tovar& shot, int where) { return Profile().GetTowarCountUNIVERSAL(shot._SysIndex, where); }

// Adds up the warehouses of the scripts whose first step is a town. A script's SaveIndex serves as
// the place to look in, just as Hold does for the ship.
int LyingAshore(const Tovar& shot) {
  int count = 0;
  for (const auto& script : Events::NewEventsList())
    if (script->SCR[0].type == CommandTypes::Town) count = CappedSum(count, Lying(shot, script->SaveIndex));
  return count;
}

// No gift keeps him from sailing.
int ToGive(const Tovar& shot, int lacking) { return Spoils::WhatShipCarries(shot, std::max(lacking, 0)); }

// A count of zero or less does nothing, so callers need not check it. The panel tells of the goods
// only after the hold has taken them.
void Stow(const Tovar& goods, int count) {
  if (count > 0 && Change({{goods._SysIndex, count, Hold}})) ConfigPanel::TellOfGoods(goods, count);
}

// ---- pirates

// Seven tenths of her are good enough for them.
int ToPatch(int points, int most) { return std::max(RoundEven(0.7f * static_cast<float>(most)) - points, 0); }

// Offers up to three gifts at once and leaves out those that come to nothing. Shot is made up to
// 200, counting the hold and this town only: with 150 aboard and 20 ashore, 30 are lacking.
Favour MendAndArm() {
  constexpr int enough = 200;
  const ShipState& ship = *MyShip();
  const Tovar& shot = *TowarListLoad::Free_ammo_pirates;
  // With 1000 points at most the mark is 700: a hull at 550 gets 150, one at 800 gets 0 and is
  // left as it is.
  int hull = ToPatch(ship.case_HP, ship.Max_HP_case), sails = ToPatch(ship.parus_HP, ship.Max_HP_parus);
  int lacking = enough - Lying(shot, Hold) - Lying(shot, Events::InTown_SAVEINDEX),
      balls = ToGive(shot, lacking);

  std::string gains;
  for (auto [gain, key] : {std::pair{hull, "favour_hull"}, {sails, "favour_sails"}, {balls, "favour_shot"}})
    if (gain > 0) gains += (gains.empty() ? "" : "   ") + Words(key, gain);
  // Nothing to give has two reasons: shot is lacking but ToGive found no place for it, or hull,
  // sails and shot are all good enough.
  if (gains.empty()) return {Words(lacking > 0 ? "trum_no_place" : "favour_sound")};
  // The numbers are copied, but shot is held by reference: it is an entry of the catalogue and not
  // a local of this function.
  return {gains, [=, &shot] {
            ShipRepair::Mend(hull, sails);
            Stow(shot, balls);
            InGameEventManager::SendEvent(InGameEvents::OnFracPiratePerkClicked);
          }};
}

// ---- the Returned

const Tovar& SomeArtefact() {
  List<const Tovar*> artefacts;
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._Type == Artefact) artefacts.push_back(&goods);
  // Range leaves out its upper end, so Count() never comes up as an index. The catalogue must hold
  // at least one artefact.
  return *artefacts[Chance::loot.Range(0, artefacts.Count())];
}

// Takes the given number of men from the highest rank downwards, deck by deck, and never touches
// rank 1. With 4, 3 and 5 men of the top rank on the three decks and 9 to lose, it takes 4, 3 and
// 2, and lower ranks stay whole.
void SendMenDown(int left) {
  constexpr int percentToFind = 10;
  List<GoodsChange> changes;
  // Losses by rank over all decks, for the messages further down. The index is the rank itself,
  // hence one place more than MaxRank.
  Array<int, Crew::MaxRank + 1> gone{};
  for (int rank = Crew::MaxRank; rank > 1; --rank)
    for (KOR_global::SlotType deck : Decks) {
      int men = std::min(Crew::Aboard(deck, rank), left);
      if (men == 0) continue;
      changes.push_back({Man(deck, rank), -men, Hold});
      gone[rank] += men;
      left -= men;
    }
  const Tovar* found = Chance::loot.Range(1, 100) <= percentToFind ? &SomeArtefact() : nullptr;
  // The find goes into the same change as the losses. If the hold refuses it, no man is lost
  // either, and nothing is told.
  if (found) changes.push_back({found->_SysIndex, 1, Hold});
  if (!Change(changes)) return;

  Team_managment_new::Refresh();
  // One message for a rank, whichever decks the men came from; the entry of Team_Abordage stands
  // for all of them.
  for (int rank = Crew::MaxRank; rank > 1; --rank)
    if (gone[rank] > 0)
      ConfigPanel::TellOfGoods(*TowarListLoad::TeamRank(Team_Abordage, rank), -gone[rank], 3.7f);
  if (found) {
    Analytics::IncArtefacts(found->_ID);
    ConfigPanel::TellOfGoods(*found, 1, 7);
  }
  V_Message::ShowMessage(found ? "found_something" : "nothing_found", "ok").Entitle("fracName1");
}

// Asks for 12 men of rank 2 or higher though only 9 stay below, so at least 3 seasoned ones are
// left. SendMenDown counts on this: with fewer than 9 it would simply take what there is.
Favour SearchTheSeabed() {
  constexpr int needed = 12, leave = 9;
  int seasoned = 0;
  for (int rank = 2; rank <= Crew::MaxRank; ++rank)
    for (KOR_global::SlotType deck : Decks) seasoned += Crew::Aboard(deck, rank);
  if (seasoned < needed) return {Words("no_xp_team", needed, seasoned)};
  return {Words("favour_search", leave), [] { SendMenDown(leave); }};
}

// ---- the Seekers

Favour ChargeArtefacts() {
  // Anything below the maximum is filled up in one go, and the text names both the present power
  // and the maximum.
  int power = Profile().currentArtefactPower, most = ConfigPanel::__ArtefMagicMax;
  if (power >= most) return {Words("favour_charged")};
  return {Words("favour_charge", power, most), [most] {
            Profile().currentArtefactPower = most;
            NewControlling::singletone->CheckArtefactEnabing();
          }};
}

// ---- Black Flame

Favour TrainBeginners() {
  // Men of ranks 1 and 2 become rank 3 on their own deck. Four of rank 1 and two of rank 2 give
  // the changes -4, -2 and +6, so the number of men stays the same.
  constexpr int trained = 3;
  List<GoodsChange> changes;
  int all = 0;
  for (KOR_global::SlotType deck : Decks) {
    int men = 0;
    for (int rank = 1; rank < trained; ++rank) {
      int ofRank = Crew::Aboard(deck, rank);
      if (ofRank > 0) changes.push_back({Man(deck, rank), -ofRank, Hold});
      men += ofRank;
    }
    if (men > 0) changes.push_back({Man(deck, trained), men, Hold});
    all += men;
  }
  if (all == 0) return {Words("no_slabak")};
  return {Words("favour_train", all), [changes, all] {
            // All decks are in one change: either everybody is trained or nobody is.
            if (!Change(changes)) return;
            Team_managment_new::Refresh();
            ConfigPanel::TellOfGoods(*TowarListLoad::TeamRank(Team_Abordage, trained), all, 3);
          }};
}

// ---- the Kingdom's bank

constexpr int MostAtOnce = 1000;

// Takes the least of the purse, the room left in the bank and 1000. With 2500 gold and room for
// 400, it is 400. Whoever wants to bring more than 1000 asks again.
Favour Deposit() {
  int gold = Profile().piastresAmount, room = AdvCnfg::HighestDeposit - Profile().depositAmount.Get();
  if (room <= 0) return {Words("bank_full", AdvCnfg::HighestDeposit)};
  if (gold <= 0) return {Words("bank_no_gold")};
  int amount = std::min({gold, room, MostAtOnce});
  return {Words("bank_deposit", amount), [amount] {
            Profile().ChangePiastres(-amount, false, false);
            Profile().depositAmount = Profile().depositAmount + amount;
            Analytics::EventPiastrOut("OnDeposit", amount);
          }};
}

// The gold was the captain's own before, so it does not count as earned.
Favour Withdraw() {
  int deposit = Profile().depositAmount, amount = std::min(deposit, MostAtOnce);
  if (amount <= 0) return {Words("bank_empty")};
  return {Words("bank_withdraw", deposit, amount), [amount] {
            Profile().depositAmount = Profile().depositAmount - amount;
            // Gold is written straight into the profile here and not through ChangePiastres, so
            // the view must be refreshed by hand.
            Profile().piastresAmount = CappedSum(Profile().piastresAmount, amount);
            Profile().RefreshPiastresView();
            Analytics::EventPiastrIn("FromDeposit", amount);
          }};
}

// ---- the Dominion

// The Dominion knows of all that lies in warehouses.
Favour CountOutShells() {
  // Makes the shells up to 30, counted over the hold and all towns, not just this one as the
  // pirates do. With 12 aboard and 10 ashore, 8 are lacking.
  constexpr int enough = 30;
  const Tovar& shells = *TowarListLoad::Free_ammo_dominion;
  int lacking = enough - CappedSum(Lying(shells, Hold), LyingAshore(shells));
  if (lacking <= 0) return {Words("favour_shells_there", enough)};
  int given = ToGive(shells, lacking);
  if (given == 0) return {Words("trum_no_place")};
  return {Words("favour_shot", given), [given, &shells] { Stow(shells, given); }};
}

// ---- the Order

// Nobody talks the Returned into anything, and the Order does not praise a captain to itself.
List<int> WhoWouldListen() {
  // Factions whose regard is already 950 or more drop out, so the captain doesn't pay for a word
  // that is hardly needed.
  constexpr int convinced = 950;
  List<int> factions;
  for (int i = 0; i < SavesManager::Fractions().count; ++i)
    if (i != Factions::Returned && i != Factions::Order &&
        SavesManager::Fractions().fractionToPlayer[i] < convinced)
      factions.push_back(i);
  return factions;
}

Favour PutInAWord() {
  constexpr int price = 500, least = 15, most = 74, costsRegard = 5;
  List<int> factions = WhoWouldListen();
  if (factions.empty()) return {Words("favour_word_needless")};
  if (!Profile().IsEnoughPiastres(price, false)) return {Words("favour_word_price", price)};
  // Words fills the first two places, the price and the least gain; the other two are filled by
  // hand, as it takes no more than two numbers.
  std::string terms = FillPlaceholder(Words("favour_word", price, least), 2, ToText(most));
  return {FillPlaceholder(terms, 3, ToText(costsRegard)),
          [factions] {
            // The listener is drawn only now, so the terms can't name him. The list is not empty,
            // since an empty one has been turned away above.
            int listener = factions[Chance::stories.Range(0, factions.Count())];
            // The upper end is left out of the draw, hence the + 1: the gain is from 15 to 74.
            SavesManager::Fractions().ChangeFrac2Player(listener, Chance::stories.Range(least, most + 1));
            SavesManager::Fractions().ChangeFrac2Player(Factions::Order, -costsRegard);
            Profile().ChangePiastres(-price, true, false);
            Analytics::EventPiastrOut("OnRateFaction", price);
          },
          price};
}

// ---- the Protectorate

void Heal(int rank) {
  // Moves all wounded of one rank to a deck, where they keep that rank. Both halves are one
  // change, so nobody is lost or doubled if it is refused, and the other ranks still get their
  // turn.
  int men = Crew::Aboard(Team_wunded, rank);
  KOR_global::SlotType deck = Crew::DeckOfHealed();
  if (men == 0 || !Change({{Man(Team_wunded, rank), -men, Hold}, {Man(deck, rank), men, Hold}})) return;
  Team_managment_new::Refresh();
  ConfigPanel::TellOfGoods(*TowarListLoad::TeamRank(deck, rank), men, 3.7f);
}

Favour HealTheWounded() {
  int wounded = Crew::Aboard(Team_wunded);
  if (wounded == 0) return {Words("no_wunded")};
  return {Words("favour_heal", wounded), [] {
            for (int rank = 1; rank <= Crew::MaxRank; ++rank) Heal(rank);
          }};
}

// ----

constexpr struct {
  // The number is what Of looks for, the faction what Here compares. The order of the rows is the
  // order in which Here lists them, so the Kingdom's deposit comes before its withdrawal.
  int number, faction;
  Favour (*look)();
} Favours[] = {{0, Factions::Pirates, MendAndArm},
               {Favour::Search, Factions::Returned, SearchTheSeabed},
               {2, Factions::Seekers, ChargeArtefacts},
               {3, Factions::BlackFlame, TrainBeginners},
               {5, Factions::Kingdom, Deposit},
               {Favour::Withdrawal, Factions::Kingdom, Withdraw},
               {6, Factions::Dominion, CountOutShells},
               {7, Factions::Order, PutInAWord},
               {8, Factions::Protectorate, HealTheWounded}};

}  // namespace

// An unknown number gives an empty Favour: no terms and no grant.
Favour Favour::Of(int number) {
  for (const auto& favour : Favours)
    if (favour.number == number) return favour.look();
  return {};
}

List<int> Favour::Here() {
  List<int> numbers;
  // Favours are to be had only where the people of the town are of a faction or an academy;
  // elsewhere the list is empty.
  if (PeopleHere() != TownPeople::Faction && PeopleHere() != TownPeople::Academy) return numbers;
  for (const auto& favour : Favours)
    if (favour.faction == FactionHere()) numbers.push_back(favour.number);
  return numbers;
}

// Uses the same measure as MendAndArm, but lack of shot doesn't count. The 0 is MendAndArm's
// number in the table, and both must change together.
bool Favour::MendsShip() {
  const ShipState& ship = *MyShip();
  bool isBroken = ToPatch(ship.case_HP, ship.Max_HP_case) + ToPatch(ship.parus_HP, ship.Max_HP_parus) > 0;
  return isBroken && Here().Contains(0);
}
