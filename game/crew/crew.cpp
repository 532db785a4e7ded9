/*
 * Moves men about by changing counts of goods: a kind and a rank together name one Tovar, and a
 * man who changes his place is one less of one stack and one more of another. Both halves go into
 * a single ChangeGoods call, which is what keeps a move whole. Most moves pass through Change,
 * which tells of missing room and refreshes the window; hiring does this itself, since money
 * follows the goods. How well the decks do is read from ConfigPanel's numbers, and the recruits'
 * chosen deck is the one thing remembered here.
 */
#include "game/crew/crew.h"

#include <algorithm>
#include <cstdlib>
#include <initializer_list>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/crew/team_managment_new.h"
#include "game/events/events.h"
#include "game/events/our_town.h"
#include "game/loc/v_localization.h"
#include "game/outfit/berths.h"
#include "game/outfit/config_panel.h"
#include "game/save/profile_news.h"
#include "game/save/save_data_profile.h"
#include "game/save/saves_manager.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_message.h"

using enum KOR_global::SlotType;

namespace {

constexpr int Hold = SaveDataProfile::Hold;

Crew::SlotType chosenDeck = NONE;
const FreshStart fresh([] { chosenDeck = NONE; });

int Men(Crew::SlotType kind, int rank) { return TowarListLoad::TeamRank(kind, rank)->_SysIndex; }
int Count(Crew::SlotType kind, int rank, int where) {
  return ConfigPanel::Profile().GetTowarCountUNIVERSAL(Men(kind, rank), where);
}

// Where nothing is missing but room, the captain hears it.
bool Change(std::initializer_list<GoodsChange> changes) {
  SaveDataProfile& profile = ConfigPanel::Profile();
  if (!profile.ChangeGoods(changes)) {
    // Room is blamed only if the spare goods cover all that is taken. With 2 scrolls where 3 are
    // needed, 2 >= 3 fails and the refusal stays silent.
    bool isAllThere = std::ranges::all_of(changes, [&profile](const GoodsChange& one) {
      return one.by > 0 || profile.GetSpareTowarCount(one.goods, one.where) >= -one.by;
    });
    if (isAllThere) ProfileNews::GoodsRefused.Raise(Hold);
    return false;
  }
  Team_managment_new::Refresh();
  return true;
}

}  // namespace

int Crew::Aboard(SlotType kind, int rank) { return Count(kind, rank, Hold); }

int Crew::Aboard(SlotType kind) { return ConfigPanel::Profile().GetTowarCountTypeUNIVERSAL(kind, Hold); }

// A deck that is worth nothing at all is none.
Crew::SlotType Crew::DeckInNeed() {
  constexpr float nothing = 0.01f;
  // Sails at 0.6 and guns at 0.8 give the sails, and so does a tie. Sails below 0.01 give the
  // guns, even if those have nobody either.
  float sails = ConfigPanel::Efective_Parus, guns = ConfigPanel::Efective_Case;
  bool isForSails = sails >= nothing && (guns < nothing || sails <= guns);
  return isForSails ? Team_Parus : Team_Canon;
}

int Crew::PlacesOfBoarders() { return Berths::PlacesOfBoarders(MyShip()); }

bool Crew::HasWorkFor(SlotType deck) {
  // A probe: if even this much more experience doesn't raise the percentage, the deck has all it
  // can use.
  constexpr int plenty = 1000;
  if (deck != Team_Abordage) return Efficiency(deck, plenty) > Efficiency(deck);
  return ConfigPanel::needHireToAbordDeck || Aboard(deck) < PlacesOfBoarders();
}

Crew::SlotType Crew::DeckOfRecruit() {
  if (ConfigPanel::needHireToAbordDeck) return Team_Abordage;
  if (chosenDeck != NONE) return chosenDeck;
  SlotType deck = DeckInNeed();
  if (!HasWorkFor(Team_Abordage)) return deck;
  // Or the sails and the guns would take the last berths, and nobody could board.
  const bool isBehind = 100 * Aboard(Team_Abordage) < Efficiency(deck) * PlacesOfBoarders();
  // Compares the boarders' share of their places with the other deck's percentage, without a
  // division that would round. With 10 places and a deck at 50, 4 boarders are behind (400 < 500)
  // and 5 are not.
  return isBehind || !HasWorkFor(deck) ? Team_Abordage : deck;
}

void Crew::ChooseDeck(SlotType deck) { chosenDeck = deck; }

Crew::SlotType Crew::DeckOfHealed() {
  // With 1 to 4 boarders he joins them; with none, or with 5 and more, he goes where DeckInNeed
  // says.
  int boarders = Aboard(Team_Abordage);
  return boarders >= 1 && boarders <= 4 ? Team_Abordage : DeckInNeed();
}

// Any deck but Team_Canon is answered with the numbers of the sails, so boarders have to be judged
// by their count instead.
int Crew::Efficiency(SlotType deck, int moreExperience) {
  bool isAtGuns = deck == Team_Canon;
  int needed = isAtGuns ? ConfigPanel::__ReqEffect_case : ConfigPanel::__ReqEffect_pars;
  int experience = isAtGuns ? ConfigPanel::__TeamXP_case : ConfigPanel::__TeamXP_pars;
  return Outfit::CrewPercent(experience + moreExperience, needed);
}

bool Crew::Retrain(SlotType kind, int rank, SlotType deck) {
  return kind != Team_wunded && kind != deck &&
         Change({{Men(kind, rank), -1, Hold}, {Men(deck, rank), 1, Hold}});
}

// ---- ashore

bool Crew::HasTavern() { return Events::InTown && Events::InTown_serv_tabern; }

int Crew::Ashore(int rank) {
  int men = 0;
  if (Events::InTown)
    for (SlotType kind : {Team_Parus, Team_Abordage, Team_Canon})
      men += Count(kind, rank, Events::InTown_SAVEINDEX);
  return men;
}

bool Crew::HasMenAshore() { return Berths::HasMenAshore(); }

// The first rank is found in every tavern, the fifth in none. In our own town level 1 adds rank 2,
// and level 2 adds ranks 3 and 4; elsewhere the town's sale list decides, where men are looked up
// as sailors.
bool Crew::IsForHire(int rank) {
  if (!HasTavern() || rank < 1 || rank > 4) return false;
  int ownLevel = SavesManager::Profile()->town.TownLevel;
  if (rank > 1 && OurTown::InOurTown()) return ownLevel >= 2 || (ownLevel == 1 && rank == 2);
  return rank == 1 || Events::InTown_sale_list.Contains(TowarListLoad::TeamRank(Team_Parus, rank));
}

// The gunner's price holds for a rank whatever deck the recruit will join.
int Crew::PriceOf(int rank) {
  constexpr int freeRank = 2, grown = 3;
  bool isGift = rank == freeRank && OurTown::InOurTown() && SavesManager::Profile()->town.TownLevel == grown;
  return isGift ? 0 : TowarListLoad::TeamRank(Team_Canon, rank)->_Price.Get();
}

bool ConfigPanel::Click_HIRE_BTN(int Hire_chelowek) {
  using namespace Crew;
  if (!IsForHire(Hire_chelowek) || !HasBerth()) return false;
  SaveDataProfile& profile = Profile();
  int price = PriceOf(Hire_chelowek);
  if (!profile.IsEnoughPiastres(price, true)) return false;
  const Tovar& man = *TowarListLoad::TeamRank(DeckOfRecruit(), Hire_chelowek);
  // The man comes before the payment, so a refusal by the hold costs nothing. The purse has been
  // checked above, as there is no way back from here.
  if (!profile.ChangeGoods({{man._SysIndex, 1, Hold}})) {
    ProfileNews::GoodsRefused.Raise(Hold);
    return false;
  }
  if (price > 0) {
    profile.ChangePiastres(-price, true, false);
    Analytics::EventPiastrOut("Buy Team_Canon", price);
  }
  Team_managment_new::Refresh();
  Chime();
  return true;
}

// Higher ranks keep their kind in the town's own store, where Ashore counts them and TakeBack
// finds them.
bool Crew::LeaveAshore(SlotType kind, int rank) {
  if (!HasTavern() || kind == Team_wunded) return false;
  int men = Men(kind, rank);
  return rank == 1 ? Change({{men, -1, Hold}})
                   : Change({{men, -1, Hold}, {men, 1, Events::InTown_SAVEINDEX}});
}

bool Crew::SendAshore(SlotType kind, int rank) {
  if (rank > 1 || !HasTavern() || kind == Team_wunded) return LeaveAshore(kind, rank);
  // The answer comes later, so LeaveAshore checks the tavern and the man again when it does.
  AskToDismiss({ConfigPanel::Singleton, [kind] { LeaveAshore(kind, 1); }});
  return false;
}

void Crew::AskToDismiss(V_delegate dismiss) {
  V_Message::ShowMessage("dismiss_beginner", "yes", "no", std::move(dismiss)).Entitle("team").BeginOnSecond();
}

// Not a silent test: it opens a message when the ship is full, so ask only when somebody is about
// to come aboard.
bool Crew::HasBerth() {
  bool isThereOne = Team_managment_new::FreeBerths() > 0;
  if (!isThereOne) V_Message::ShowMessage("full_team", "ok").Entitle("team");
  return isThereOne;
}

std::string Crew::TellOfBerths() {
  // With room for 50, 52 men give 2 without a berth, 47 give 3 free ones, and exactly 50 give 0
  // free ones.
  const int without = Team_managment_new::Recount() - ConfigPanel::__TeamMAX;
  return FillPlaceholder(V_Localization::GetTextLang(without > 0 ? "without_berth" : "free_berths"), 0,
                         ToText(std::abs(without)));
}

bool Crew::TakeBack(int rank) {
  // Ashore is asked first, or a full ship would complain though nobody is waiting.
  if (Ashore(rank) == 0 || !HasBerth()) return false;
  int town = Events::InTown_SAVEINDEX;
  for (SlotType kind : {Team_Parus, Team_Abordage, Team_Canon})
    if (Count(kind, rank, town) > 0)
      return Change({{Men(kind, rank), -1, town}, {Men(Team_Abordage, rank), 1, Hold}});
  return false;
}

// ---- the medbay

const Tovar& Crew::Medicine() { return *TowarListLoad::TEAM_rank_Wund1->_Price_TOW[0]; }

bool Crew::Heal(int rank, bool isPaid) {
  // The deck is chosen while he still counts as wounded. Medicine is part of the same change, so
  // without it he keeps his bed.
  GoodsChange leaves{Men(Team_wunded, rank), -1, Hold}, comes{Men(DeckOfHealed(), rank), 1, Hold};
  return isPaid ? Change({leaves, comes, {Medicine()._SysIndex, -1, Hold}}) : Change({leaves, comes});
}

// ---- promotion

bool Crew::Promote(SlotType kind, int rank) {
  if (kind == Team_wunded || rank < 1 || rank >= MaxRank) return false;
  int cost = CostOfPromotion(rank), scrolls = TowarListLoad::XP_pointTowar->_SysIndex;
  // From rank 2 to 3 this takes 3 scrolls. The events below must wait for success, or they would
  // report scrolls that were never spent.
  if (!Change({{Men(kind, rank), -1, Hold}, {Men(kind, rank + 1), 1, Hold}, {scrolls, -cost, Hold}}))
    return false;
  Analytics::EventScrollSpend("UpgradeSailors", cost);
  ProfileNews::ExperienceChanged.Raise(-cost);
  return true;
}
