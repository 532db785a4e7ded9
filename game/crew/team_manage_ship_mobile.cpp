/*
 * Draws the decks, the medbay and the free berths of the ship, and carries out what the captain
 * does with his men there. RefreshTeam redraws the page from the counts in Crew and the goods in
 * the profile; the actions change those and leave the cards' numbers to the next refresh. Presses
 * on cards arrive through events that CrewmanShipMobile shares among its cards, so the handlers
 * sort them by the card's state. ShowMen compares new counts with those shown before to let men
 * fly, unless isStill holds them back once.
 */
#include "game/crew/team_manage_ship_mobile.h"

#include <algorithm>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/crew/config_team_mobile.h"
#include "game/crew/crew.h"
#include "game/crew/crewman_info_window_mobile.h"
#include "game/crew/deck_stats_mobile.h"
#include "game/crew/team_managment_new.h"
#include "game/crew/upgrade_crewman_window_mobile.h"
#include "game/events/events.h"
#include "game/events/known_harbours.h"
#include "game/events/nearest_town.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_here.h"
#include "game/save/save_data_profile.h"
#include "game/store/ads/advertising.h"
#include "game/ui/changing_number.h"
#include "game/ui/drag.h"
#include "game/ui/fly_anim.h"
#include "game/ui/ui_tooltip.h"
#include "game/ui/v_notify.h"

using enum KOR_global::SlotType;
using States = CrewmanShipMobile::States;

static const ComponentClass<TeamManageShipMobile, UiPart> registered("TeamManageShipMobile");

namespace {

int InHold(const Tovar& goods) {
  return ConfigPanel::Profile().GetTowarCountUNIVERSAL(goods._SysIndex, SaveDataProfile::Hold);
}

// Exactly as many scrolls as the promotion costs are enough.
bool HasScrollsFor(const CrewmanShipMobile& card) {
  return InHold(*TowarListLoad::XP_pointTowar) >= Crew::CostOfPromotion(card.rank);
}

// One constant for both the question whether a handbill can be had and the request to show it, so
// that the two cannot differ.
constexpr auto ForReading = Advertising::RewardType::Heal;

// Where there is no medicine, a handbill helps one man.
bool HealsForReading() { return InHold(Crew::Medicine()) == 0 && Advertising::CanAskFor(ForReading); }

// What the wounded lack comes by the same press, where he lies: first from his warehouse, then from the
// market.
struct Missing {
  int stored = 0, sold = 0;
};
Missing MedicineHere() {
  const Tovar& medicine = Crew::Medicine();
  const SaveDataProfile& profile = ConfigPanel::Profile();
  // With more medicine in the hold than wounded men the difference is negative, and nothing is
  // lacking.
  const int lacking = std::max(Crew::Aboard(Team_wunded) - InHold(medicine), 0);
  Missing found;
  if (Events::InTown_serv_storage)
    found.stored =
        std::min(lacking, profile.GetSpareTowarCount(medicine._SysIndex, Events::InTown_SAVEINDEX));
  if (IsOnMarketHere(medicine)) found.sold = lacking - found.stored;
  // Takes off one piece at a time until the gold suffices for the rest. With 5 wounded, 1 medicine
  // in the hold and 3 in the warehouse, 4 are lacking: 3 are stored and 1 is to be bought, or 0 if
  // he cannot pay for it.
  while (found.sold > 0 && !profile.IsEnoughPiastres(ConfigPanel::PriceToBuy(medicine, found.sold), false))
    --found.sold;
  return found;
}

// A captain who heals one after the other reads how many it were.
void TellOfMedicine() {
  const Tovar& medicine = Crew::Medicine();
  V_Notify::AddUp(ConfigPanel::GetIconTovar(&medicine), medicine._ID, -1, 3.7f);
}

}  // namespace

void TeamManageShipMobile::Fields(FieldList& f) {
  f.Content("teamParu", &TeamManageShipMobile::teamParu);
  f.Content("teamAboard", &TeamManageShipMobile::teamAboard);
  f.Content("teamCanon", &TeamManageShipMobile::teamCanon);
  f.Content("teamWounded", &TeamManageShipMobile::teamWounded);
  f.Content("decksStats", &TeamManageShipMobile::decksStats);
  f.Content("woundedText", &TeamManageShipMobile::woundedText);
  f.Content("medicineCountText", &TeamManageShipMobile::medicineCountText);
  f.Content("medbayHint", &TeamManageShipMobile::medbayHint);
  f.Content("healAllButton", &TeamManageShipMobile::healAllButton);
  f.Content("healAllText", &TeamManageShipMobile::healAllText);
  f.Content("healPrice", &TeamManageShipMobile::healPrice);
  f.Content("tavernButton", &TeamManageShipMobile::tavernButton);
  f.Content("ofTavern", &TeamManageShipMobile::ofTavern);
  f.Content("tavernText", &TeamManageShipMobile::tavernText);
  f.Content("freeBerths", &TeamManageShipMobile::freeBerths);
  f.Content("whereToHire", &TeamManageShipMobile::whereToHire);
  f.Content("upgradeWindow", &TeamManageShipMobile::upgradeWindow);
  f.Content("cremanInfoWindow", &TeamManageShipMobile::cremanInfoWindow);
  f.Content("FlyTemplate", &TeamManageShipMobile::FlyTemplate);
  f.Content("Hand", &TeamManageShipMobile::Hand);
  f.Operation("OnTavernDropped", &TeamManageShipMobile::OnTavernDropped);
  f.Operation("SayWhatTavernDoes", &TeamManageShipMobile::SayWhatTavernDoes);
  f.Operation("TavernButtonClick", &TeamManageShipMobile::TavernButtonClick);
  f.Operation("HealAllButtonClick", &TeamManageShipMobile::HealAllButtonClick);
}

void TeamManageShipMobile::OnCreated() {
  // Whether a handbill can be had decides what the cards of the wounded offer, so a change must be
  // drawn, but not while the page is not running.
  Advertising::ReadyChanged.Add(this, [this] {
    if (IsRunning()) ConfigTeamMobile::Instance->Refresh();
  });
  CrewmanShipMobile::ActionButtonClicked.Add(
      this, [this](CrewmanShipMobile& card) { CrewmanOnActionButtonClicked(card); });
  CrewmanShipMobile::BodyButtonClicked.Add(
      this, [this](CrewmanShipMobile& card) { CrewmanOnBodyButtonClicked(card); });
}

void TeamManageShipMobile::OnEnabled() {
  // Set before the refresh: the cards may still show counts from the last visit, and the
  // differences would look like men changing places.
  isStill = true;
  ConfigTeamMobile::Instance->Refresh();
}

// ---- what there is

void TeamManageShipMobile::RefreshTeam() {
  ShowMen();
  ShowDecks();
  ShowMedbay();
  ShowBerths();
  // Comes last, because it looks at whether the heal and tavern buttons were switched on by the
  // two steps before it.
  BeginWhereMenLack();
}

void TeamManageShipMobile::ShowMen() {
  bool hasMedicine = InHold(Crew::Medicine()) > 0, isForReading = HealsForReading();
  Cards left, joined;
  for (const Cards* deck : {&teamParu, &teamAboard, &teamCanon, &teamWounded})
    for (const Ref<CrewmanShipMobile>& card : *deck) {
      // The old count must be read before ShowCount replaces it. A card that goes from 3 to 2 is
      // put among those left, one that goes from 3 to 4 among those joined.
      int men = Crew::Aboard(card->Kind(), card->rank), before = card->Count();
      card->ShowCount(men);
      if (men != before) (men < before ? left : joined).push_back(card);
      if (card->state == States::Wounded) {
        card->OfferAction(men > 0 && (hasMedicine || isForReading), V_Localization::GetTextLang("heal"));
        card->ShowHandbill(isForReading);
      } else {
        // Men of the highest rank have nothing to be promoted to. Too few scrolls do not take the
        // offer away; the press then tells what is lacking.
        card->OfferAction(men > 0 && card->rank < Crew::MaxRank, V_Localization::GetTextLang("promote"));
        card->ShowPrice(Crew::CostOfPromotion(card->rank), HasScrollsFor(*card));
      }
    }
  // The flag is cleared by this refresh even if nobody moved. Leavers and joiners are paired in
  // the order of the decks, one flight for a pair however many men it stands for; whoever has no
  // partner, such as a man newly hired, does not fly.
  if (!std::exchange(isStill, false))
    for (int i = 0; i < std::min(left.Count(), joined.Count()); ++i) Fly(*left[i], *joined[i]);
}

void TeamManageShipMobile::ShowDecks() const {
  // The order of decksStats is fixed here by position: sails, boarders, guns.
  decksStats[0]->TellOfSails();
  decksStats[1]->TellOfBoarders();
  decksStats[2]->TellOfGuns();
  for (const Ref<DeckStatsMobile>& deck : decksStats) deck->SetOfficers();
}

// Where he finds it: in the harbour where he lies, in a warehouse of his, or for sale.
static std::string WhereMedicineIs() {
  auto known = KnownHarbours::With(Crew::Medicine());
  // The one where he lies, before all others.
  auto rank = [](const KnownHarbours::Dealings& there) {
    bool isOfUse = there.stored > 0 && KnownHarbours::IsOnThisSea(*there.harbour);
    // Pairs are compared by their first number, then by the stock. The harbour where he lies with
    // 2 stored gives (2, 2) and beats another on this sea with 9, which gives (1, 9). An empty or
    // distant one gives 0 in front.
    return std::pair(isOfUse ? 1 + (there.harbour == Events::Town_Event) : 0, there.stored);
  };
  auto best = std::ranges::max_element(known, {}, rank);
  // The best may still be of no use, when no harbour has a rank above 0, so its rank is looked at
  // as well.
  const bool isStored = best != known.end() && rank(*best).first > 0;
  const bool isHere = isStored && best->harbour == Events::Town_Event;
  // A sale here goes before stock in another harbour, but not before his own stock here.
  if (!isHere && Events::InTown_sale_list.Contains(&Crew::Medicine()))
    return FillPlaceholder(V_Localization::GetTextLang("medicine_here"), 0,
                           V_Localization::GetTextLang("trading"));
  if (isStored) {
    std::string words =
        FillPlaceholder(V_Localization::GetTextLang("medicine_stored"), 0, ToText(best->stored));
    return FillPlaceholder(words, 1, V_Localization::GetTextLang(best->harbour->NAME));
  }
  // A handbill is named only after sale and stock, and the nearest market when nothing else helps.
  if (HealsForReading()) return V_Localization::GetTextLang("heal_for_reading");
  return FillPlaceholder(V_Localization::GetTextLang("medicine_lacks"), 0,
                         NearestTown::With(NearestTown::Market));
}

void TeamManageShipMobile::ShowMedbay() const {
  int wounded = Crew::Aboard(Team_wunded), medicine = InHold(Crew::Medicine());
  const Missing here = MedicineHere();
  // Never more than there are wounded. With 5 wounded, 1 medicine in the hold, 2 stored and 1 to
  // be bought, 4 can be healed, and the button says so with its number.
  int healed = std::min(wounded, medicine + here.stored + here.sold);
  woundedText->SetText(wounded > 0 ? ToText(wounded) : "");
  medicineCountText->SetText("×" + ToText(medicine));
  healAllButton->Owner().SetActive(healed > 0);
  healAllText->SetText(healed == wounded ? V_Localization::GetTextLang("heal_all")
                                         : V_Localization::GetTextLang("heal") + " ×" + ToText(healed));
  // The price goes together with its surroundings when nothing has to be bought.
  healPrice->Owner().Parent()->SetActive(here.sold > 0);
  healPrice->SetText(
      Int32Extensions::ToStringWithThousands(-ConfigPanel::PriceToBuy(Crew::Medicine(), here.sold)));
  // Hint and button exclude each other: the hint explains why nobody can be healed now.
  medbayHint->Owner().SetActive(healed == 0);
  medbayHint->SetText(wounded == 0 ? V_Localization::GetTextLang("nobody_wounded") : WhereMedicineIs());
}

void TeamManageShipMobile::ShowBerths() {
  int free = Team_managment_new::FreeBerths();
  freeBerths->Show(static_cast<float>(free), Crew::TellOfBerths());
  tavernButton->Owner().SetActive(Crew::HasMenAshore());
  for (const Ref<Object>& sign : ofTavern) sign->SetActive(Crew::HasTavern());
  // Nobody is being carried at a refresh, hence 0.
  SayWhatTavernDoes(0);
  // Said only when both are true: no men wait ashore, and there is a berth to fill.
  whereToHire->SetActive(!Crew::HasMenAshore() && free > 0);
  whereToHire->Get<Label>()->SetText(FillPlaceholder(V_Localization::GetTextLang("men_in_taverns"), 0,
                                                     NearestTown::With(NearestTown::Tavern)));
}

// Keys and pad begin on the first man only when nobody can be healed or hired.
void TeamManageShipMobile::BeginWhereMenLack() const {
  bool canMend = healAllButton->Owner().IsActive() ||
                 (tavernButton->Owner().IsActive() && Team_managment_new::FreeBerths() > 0);
  // The cards of the wounded are left as they are.
  for (const Cards* deck : {&teamParu, &teamAboard, &teamCanon})
    for (const Ref<CrewmanShipMobile>& card : *deck)
      card->Owner().Child(0)->Get<Button>()->cursorBegins = !canMend;
}

// The man's picture changes on the way into that of his new work.
void TeamManageShipMobile::Fly(const CrewmanShipMobile& from, const CrewmanShipMobile& to) const {
  // Two pictures take the same way at once, the old one and the new one; the flag tells the flight
  // which of them it carries.
  for (bool isNewOne : {false, true})
    flyAnim::Launch(*FlyTemplate, *Hand, ConfigPanel::GetIconTovar(isNewOne ? &to.Man() : &from.Man()),
                    from.bodyImage->Rectangle(), to.bodyImage->Rectangle(), isNewOne);
}

// ---- what can be done

void TeamManageShipMobile::CrewmanOnActionButtonClicked(CrewmanShipMobile& card) {
  // Rests on the order of States: whatever stands before Wounded counts as a man at work who can
  // be promoted. A new state put there would be treated so too.
  if (card.state < States::Wounded) return AskToPromote(card);
  // Whoever has held the button until the medicine was gone has not asked for a handbill.
  if (card.state == States::Wounded && HealsForReading())
    return card.actionButton->HasRepeated() ? void() : RewardHealCrewman(card.rank);
  // Cards of the tavern send the same event, and their states are turned away here. With true a
  // medicine is told of as used; HealForVideo passes false and tells of none.
  if (card.state != States::Wounded || !Crew::Heal(card.rank, true)) return;
  TellOfMedicine();
  ConfigPanel::Chime();
}

void TeamManageShipMobile::AskToPromote(const CrewmanShipMobile& card) const {
  if (HasScrollsFor(card)) return upgradeWindow->Show(card);
  UITooltip::Show(card.Rectangle(), V_Localization::GetTextLang("WriteNotEnought"));
}

void TeamManageShipMobile::CrewmanOnBodyButtonClicked(CrewmanShipMobile& card) {
  if (card.state <= States::Wounded) cremanInfoWindow->Show(card);
}

void TeamManageShipMobile::HealAllButtonClick() {
  // Reckoned once, before the goods move: what comes aboard changes the hold, and a second
  // reckoning would find less lacking.
  const Missing here = MedicineHere();
  ConfigPanel::Singleton->Click_To_TRUM(Crew::Medicine(), here.stored);
  ConfigPanel::Singleton->BUY_TOVAR_MOBILE(Crew::Medicine(), here.sold);
  // Ranks count from 1 up to and including MaxRank. Heal is repeated until it refuses, then the
  // next rank has its turn, and one chime ends the whole.
  for (int rank = 1; rank <= Crew::MaxRank; ++rank)
    while (Crew::Heal(rank, true)) TellOfMedicine();
  ConfigPanel::Chime();
}

void TeamManageShipMobile::RewardHealCrewman(int rank) {
  // The rank is copied into the callback, which outlives this call.
  Advertising::singleton->ShowRewardedAdWithCallback(ForReading, {this, [this, rank] { HealForVideo(rank); }},
                                                     {});
}

void TeamManageShipMobile::HealForVideo(int rank) {
  // No chime if Heal refuses by the time the handbill has been read.
  if (Crew::Heal(rank, false)) ConfigPanel::Chime();
}

const TeamManageShipMobile::Cards& TeamManageShipMobile::CardsOf(States state) const {
  // Whatever is neither sails nor boarders gives the guns, so it is meant for the three decks
  // alone.
  return state == States::Paru ? teamParu : state == States::Aboard ? teamAboard : teamCanon;
}

void TeamManageShipMobile::MoveToDeck(Drag& man, States deck) {
  const CrewmanShipMobile& card = *man.Owner().GetAbove<CrewmanShipMobile>();
  if (!Crew::Retrain(card.Kind(), card.rank, CrewmanShipMobile::KindOf(deck))) return;
  // Cards lie by rank from 0 while ranks begin at 1: a man of rank 3 flies to card 2.
  man.FlyTo(CardsOf(deck)[card.rank - 1]->bodyImage->Rectangle());
  isStill = true;  // the captain has carried him there himself
}

void TeamManageShipMobile::OnTavernDropped(Ref<Drag> man) {
  const CrewmanShipMobile& card = *man->Owner().GetAbove<CrewmanShipMobile>();
  // He flies to the button only if Crew has let him go.
  if (Crew::SendAshore(card.Kind(), card.rank)) man->FlyTo(tavernButton->Rectangle());
}

// Beginners would not wait there.
void TeamManageShipMobile::SayWhatTavernDoes(int rankOfCarried) {
  // Rank 3 gives "to_tavern", rank 1 "dismiss" and 0 "hire_men". Where there is no tavern the
  // words are the same for whoever is carried.
  const char* key = rankOfCarried > 1 ? "to_tavern" : rankOfCarried == 1 ? "dismiss" : "hire_men";
  tavernText->SetText(V_Localization::GetTextLang(Crew::HasTavern() ? key : "tavern_waiting"));
}

// Raises a flag and draws nothing itself.
void TeamManageShipMobile::TavernButtonClick() { Team_managment_new::SetTabern = true; }
