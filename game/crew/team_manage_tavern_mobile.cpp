/*
 * Runs the page where men are hired for a chosen deck or taken back from the tavern. A press on a
 * card goes to Hire or to Crew, while the deck buttons go through HireFor, which chooses the deck
 * of the next recruit. RefreshTavern then draws recruits, waiting men and ship from Crew, the
 * berths and the gold. Three values shape repeated presses: restsUntil holds back a hasty one,
 * hiredAt tells whether hiring is still going on, and wantsSpare remembers that he was told the
 * ship needs nobody more. The card events are listened to only while the page is enabled.
 */
#include "game/crew/team_manage_tavern_mobile.h"

#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/crew/crew.h"
#include "game/crew/crewman_ship_mobile.h"
#include "game/crew/deck_stats_mobile.h"
#include "game/crew/team_managment_new.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"
#include "game/ships/crew_count.h"
#include "game/ui/ui_tooltip.h"

static const ComponentClass<TeamManageTavernMobile, UiPart> registered("TeamManageTavernMobile");

using KOR_global::SlotType;
using States = CrewmanShipMobile::States;

namespace {

bool IsInTavern(const CrewmanShipMobile& card) {
  return card.state == States::Hirable || card.state == States::InTavern;
}

// As what he comes aboard.
const Tovar& ManOf(const CrewmanShipMobile& card) {
  // Waiting men are shown as boarders, recruits as hands of the deck that is next.
  SlotType deck = card.state == States::InTavern ? SlotType::Team_Abordage : Crew::DeckOfRecruit();
  return *TowarListLoad::TeamRank(deck, card.rank);
}

void TellOf(const CrewmanShipMobile& card) {
  const Tovar& man = ManOf(card);
  UITooltip::Show(card.Rectangle(), "<color=#F3C86A>" + V_Localization::GetTextLang(man._ID) + "</color>\n" +
                                        V_Localization::GetTextLang(man._Desc));
}

// In percent of his deck. Boarders have none.
int GainBy(const Tovar& man) {
  if (man._Type == SlotType::Team_Abordage) return 0;
  // The efficiency of the deck with his experience added, less what it has now: from 60 to 64 is a
  // gain of 4.
  return Crew::Efficiency(man._Type, man._TeamXP) - Crew::Efficiency(man._Type);
}

}  // namespace

void TeamManageTavernMobile::Fields(FieldList& f) {
  f.Content("teamHirable", &TeamManageTavernMobile::teamHirable);
  f.Content("recruitName", &TeamManageTavernMobile::recruitName);
  f.Content("recruitGain", &TeamManageTavernMobile::recruitGain);
  f.Content("teamInTavern", &TeamManageTavernMobile::teamInTavern);
  f.Content("ForHire", &TeamManageTavernMobile::ForHire);
  f.Content("Recruits", &TeamManageTavernMobile::Recruits);
  f.Content("SomebodyWaits", &TeamManageTavernMobile::SomebodyWaits);
  f.Content("NobodyWaits", &TeamManageTavernMobile::NobodyWaits);
  f.Content("Sails", &TeamManageTavernMobile::Sails);
  f.Content("Boarders", &TeamManageTavernMobile::Boarders);
  f.Content("Guns", &TeamManageTavernMobile::Guns);
  f.Content("SailsLight", &TeamManageTavernMobile::SailsLight);
  f.Content("BoardersLight", &TeamManageTavernMobile::BoardersLight);
  f.Content("GunsLight", &TeamManageTavernMobile::GunsLight);
  f.Content("berthsLeft", &TeamManageTavernMobile::berthsLeft);
  f.Content("hint", &TeamManageTavernMobile::hint);
  f.Content("someFree", &TeamManageTavernMobile::someFree);
  f.Content("noneFree", &TeamManageTavernMobile::noneFree);
}

void TeamManageTavernMobile::OnCreated() {
  Sails->Get<Button>()->clicked.Add(this, [this] { HireFor(SlotType::Team_Parus); });
  Boarders->Get<Button>()->clicked.Add(this, [this] { HireFor(SlotType::Team_Abordage); });
  Guns->Get<Button>()->clicked.Add(this, [this] { HireFor(SlotType::Team_Canon); });
}

void TeamManageTavernMobile::OnEnabled() {
  // These events are shared with the ship's page, so they are added here and removed in
  // OnDisabled. The deck buttons belong to this page and are joined once, in OnCreated.
  CrewmanShipMobile::ActionButtonClicked.Add(this, [this](CrewmanShipMobile& card) {
    if (card.state == States::Hirable) Hire(card);
    if (card.state == States::InTavern) Crew::TakeBack(card.rank);
  });
  CrewmanShipMobile::BodyButtonClicked.Add(this, [](CrewmanShipMobile& card) {
    if (IsInTavern(card)) TellOf(card);
  });
  RefreshTavern();
}

void TeamManageTavernMobile::OnDisabled() {
  CrewmanShipMobile::ActionButtonClicked.Remove(this);
  CrewmanShipMobile::BodyButtonClicked.Remove(this);
  // Neither the chosen deck nor the wish for spare men outlasts the visit.
  ConfigPanel::needHireToAbordDeck = wantsSpare = false;
  Crew::ChooseDeck(SlotType::NONE);
}

// When the next one is a man for another deck, a hasty thumb has time to see it. Whoever presses or holds
// again and again until she is full sees that she is, and is only told when he still wants more.
void TeamManageTavernMobile::Hire(const CrewmanShipMobile& card) {
  constexpr double rest = 0.6;
  // A full ship ends a run of presses in silence; after a pause the press goes on to the hiring
  // below.
  if (Team_managment_new::FreeBerths() <= 0 && IsStillHiring()) return;
  bool isHeld = card.actionButton->HasRepeated();
  if (isHeld) restsUntil = 0;
  if (Time::Real() < restsUntil) return;
  // Kept from before the hiring, which may change who is next; the comparison at the end needs the
  // old deck.
  const SlotType deck = Crew::DeckOfRecruit();
  // However slowly he presses, he means those whom the ship needs, until he has read that she needs nobody.
  const bool isSpare = Team_managment_new::FreeBerths() > 0 && !Crew::HasWorkFor(deck);
  // The first press for a spare man sets the wish, shows the words and hires nobody; the next one
  // finds it set and goes on. The cards are drawn again because the wish lets the button repeat.
  if (isSpare && !std::exchange(wantsSpare, true)) {
    UITooltip::Show(card.Rectangle(), V_Localization::GetTextLang("tavern_spare"));
    return RefreshHirable();
  }
  // Dropped as soon as there is work again or no berth is left, so the words come anew next time.
  wantsSpare = isSpare;
  if (!ConfigPanel::Singleton->Click_HIRE_BTN(card.rank)) return;
  hiredAt = Time::Real();
  // If the last sailor needed comes at 10.0 and a gunner is next, presses before 10.6 do nothing.
  // A held button does not rest.
  if (Crew::DeckOfRecruit() != deck && !isHeld) restsUntil = Time::Real() + rest;
}

bool TeamManageTavernMobile::IsStillHiring() const {
  constexpr double moment = 1;
  return Time::Real() < hiredAt + moment;
}

void TeamManageTavernMobile::OnLate() {
  Recruits->waits = Time::Real() < restsUntil;
  // While a key or finger stays down the moment is prolonged, but one that has already run out is
  // not revived.
  if (IsStillHiring() && (Input::IsConfirming() || Interface::IsAnyOver())) hiredAt = Time::Real();
}

void TeamManageTavernMobile::HireFor(SlotType deck) {
  Crew::ChooseDeck(deck);
  // The words about spare men were meant for the former deck, so the new one gives them again.
  wantsSpare = false;
  RefreshTavern();
}

void TeamManageTavernMobile::RefreshTavern() {
  // What happens on the other page is not told here as news.
  if (!Owner().IsActive()) return;
  RefreshHirable();
  RefreshTeamInTavern();
  RefreshShip();
}

void TeamManageTavernMobile::RefreshHirable() const {
  ForHire->SetActive(Crew::HasTavern());
  // Names and gains lie in step with the cards, so the three lists need the same length and order.
  for (int i = 0; i < teamHirable.Count(); ++i) {
    CrewmanShipMobile& card = *teamHirable[i];
    card.Owner().SetActive(Crew::IsForHire(card.rank));
    const Tovar& man = ManOf(card);
    ConfigPanel::SetIconTovar(&man, card.bodyImage, false);
    recruitName[i]->SetText(V_Localization::GetTextLang(man._ID));
    int gain = GainBy(man);
    // No gain leaves the place blank, as it does for boarders.
    recruitGain[i]->SetText(gain > 0 ? "+" + ToText(gain) + Culture::device.percent : "");
    Offer(card, Crew::PriceOf(card.rank));
  }
}

// While the button is held the men come until no berth is left, or no gold, or no work for them: on the deck
// that he has chosen, else on any. Only another press is told why, or brings men to spare.
void TeamManageTavernMobile::Offer(CrewmanShipMobile& card, int price) const {
  bool canPay = ConfigPanel::Profile().IsEnoughPiastres(price, false);
  bool canCome = canPay && Team_managment_new::FreeBerths() > 0;
  // Offered even without gold or berth, so that a press can reach Hire and be answered.
  card.OfferAction(true, V_Localization::GetTextLang("hire_man"));
  card.ShowPrice(price, canPay, canCome);
  card.actionButton->repeats = canCome && (wantsSpare || Crew::HasWorkFor(Crew::DeckOfRecruit()));
}

void TeamManageTavernMobile::RefreshTeamInTavern() const {
  bool isEmpty = true;
  const bool hasBerth = Team_managment_new::FreeBerths() > 0;
  for (const Ref<CrewmanShipMobile>& card : teamInTavern) {
    int men = Crew::Ashore(card->rank);
    card->Owner().SetActive(men > 0);
    card->ShowCount(men);
    card->OfferAction(true, V_Localization::GetTextLang("take_aboard"));
    card->ShowWay(hasBerth);
    card->actionButton->repeats = hasBerth;
    ConfigPanel::SetIconTovar(&ManOf(*card), card->bodyImage, false);
    // One card with men is enough to make this false for good.
    isEmpty &= men == 0;
  }
  SomebodyWaits->SetActive(!isEmpty);
  NobodyWaits->SetActive(isEmpty);
}

void TeamManageTavernMobile::RefreshShip() const {
  Sails->TellOfSails();
  Boarders->TellOfBoarders();
  Guns->TellOfGuns();
  int free = Team_managment_new::FreeBerths();
  berthsLeft->SetText(Crew::TellOfBerths());
  berthsLeft->color = free > 0 ? someFree : noneFree;
  SlotType next = Crew::DeckOfRecruit();
  // The order matters: a full ship with wounded aboard is told of them first, even if the next
  // deck has work. A full ship without wounded gets one of the other two.
  V_Localization::ChangeLocaHolder(*hint, free <= 0 && CrewCount::Wounded() > 0 ? "tavern_wounded"
                                          : Crew::HasWorkFor(next)              ? "tavern_hint"
                                                                                : "tavern_spare");
  // Only the alpha changes, so the lights keep their colours, and at most one of the three is lit.
  SailsLight->color.a = next == SlotType::Team_Parus ? 1 : 0;
  BoardersLight->color.a = next == SlotType::Team_Abordage ? 1 : 0;
  GunsLight->color.a = next == SlotType::Team_Canon ? 1 : 0;
}
