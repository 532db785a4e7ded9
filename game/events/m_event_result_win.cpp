// What is told, and what an answer leads to.

#include "game/events/m_event_result_win.h"

#include <algorithm>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/sound/sound.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/goals.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/page_rewards.h"
#include "game/events/reward_in_message_box.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/defeat_cost.h"
#include "game/ships/fitted_ship.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/pack.h"
#include "game/store/purchaser.h"
#include "game/town/qwest_window.h"
#include "game/ui/mobile_layout_group_size_fitter.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"

// Opens the pages of scripts and of information in one window, and carries out the player's
// answer. Script pages start from the step held in Events::ShowText_Event and ShowText_EXE:
// SheetOfScript draws the rewards and gathers the texts, then the caller adds the answers and
// calls Open. Information pages queue in waiting and open one at a time through ShowNextPage. Both
// kinds of answer end in Take, which closes the window before it runs the action, for that action
// may open the next page. Rewards live on the event, not in the window, and are reached through
// Promised.
static const ComponentClass<M_Event_ResultWin> registered("M_Event_ResultWin");

// A finger that rests beside the page still steers ship or captain: only a tap closes it.
static double restsSince = 0;  // in real time
static int restEndedIn = -1;   // the frame in which such a finger was last lifted
static const FreshStart freshFinger([] { restEndedIn = -1; });

// Pressing notes the time, lifting compares it. Pressed at 10.0 and lifted at 10.3 is a tap;
// lifted at 10.5 it was a rest, and the frame is noted so that BgOnPointerClick ignores a click in
// that same frame.
static void RestBesidePage(bool on) {
  constexpr double tap = 0.4;
  if (on)
    restsSince = Time::Real();
  else if (Time::Real() - restsSince > tap)
    restEndedIn = Time::FrameCount();
}

void M_Event_ResultWin::Fields(FieldList& f) {
  using Window = M_Event_ResultWin;
  f.Content("MySelf", &Window::MySelf);
  f.Content("BackBtn", &Window::BackBtn);
  f.Content("bgImage", &Window::bgImage);
  f.Content("mobileBgColor", &Window::mobileBgColor);
  f.Content("page", &Window::page);
  f.Content("EventTitle", &Window::EventTitle);
  f.Content("mainText", &Window::mainText);
  f.Content("Note", &Window::Note);
  f.Content("scroll", &Window::scroll);
  f.Content("more", &Window::more);
  f.Content("Accept", &Window::Accept);
  f.Content("Decline", &Window::Decline);
  f.Content("Read", &Window::Read);
  f.Content("Cross", &Window::Cross);
  f.Content("TrophyToChoose", &Window::TrophyToChoose);
  f.Content("rewards", &Window::rewards);
  f.Content("closeWinText", &Window::closeWinText);
  f.Content("imageAndTextTemplate", &Window::imageAndTextTemplate);
  f.Content("declinePlate", &Window::declinePlate);
  f.Content("choicePlate", &Window::choicePlate);
  f.Operation("AcceptBtnAct", &Window::AcceptBtnAct);
  f.Operation("DeclineBtnAct", &Window::DeclineBtnAct);
  f.Operation("ReadForMore", &Window::ReadForMore);
  f.Operation("BgOnPointerClick", &Window::BgOnPointerClick);
  f.Operation("RestBesidePage", &RestBesidePage);
}

void M_Event_ResultWin::OnCreated() {
  singletone = this;
  SavesManager::Subscribe(Hears<&M_Event_ResultWin::OnProfileLoaded>(this));
  // Whether the button for more is shown depends on Advertising::CanAskFor, so an open page that
  // has such an offer draws its buttons anew, and then fits its letters to the room that is left.
  Advertising::ReadyChanged.Add(this, [this] {
    if (!MySelf->IsActive() || !now.forReading.pay) return;
    ShowButtons();
    FitLetters();
  });
  V_Localization::LanguageChanged.Add(this, [this] {
    if (!MySelf->IsActive()) return;
    Write();
    FitLetters();
  });
}

void M_Event_ResultWin::OnDestroyed() {
  SavesManager::Unsubscribe(Hears<&M_Event_ResultWin::OnProfileLoaded>(this));
}

// What was told belongs to the former game.
void M_Event_ResultWin::OnProfileLoaded(InGameEventValue) {
  // Otherwise OnLate would open the next of them over the loaded game.
  waiting.clear();
  // Close and not Take: the answer's action must not run on the new profile.
  if (MySelf->IsActive()) Close();
  Offering.Raise(false);
}

// ---- the pages of scripts

namespace {

// Shorter texts stand for none.
bool IsGiven(const std::string& text) { return TextLength(text) >= 3; }

// What the journal will say as soon as the page has been read, and on which sea that is if he has to leave
// this one.
std::string NoteBehind(const NewEvent& event, int page) {
  constexpr int farthest = 7;
  // Looks at seven steps at most: from page 4 these are 5 to 11, fewer if the script ends sooner.
  for (int i = page + 1; i <= page + farthest && i < event.SCR.Count(); ++i) {
    const CMD& step = event.SCR[i];
    // One that stands behind a deed would tell of it before.
    if (step.IF || step.WAIT || step.type == CommandTypes::RemoveAnyNoteFromJournal) break;
    // Steps of other kinds are passed over; the first note found is the one that is told.
    if (step.type != CommandTypes::MakeNoteInJournal) continue;
    std::string note = V_Localization::GetTextLines({step.param_str[0]});
    // The sea is named only if it differs from the one on which he is now.
    if (int sea = SeaBehind(event, i); sea != SavesManager::Profile()->map.currentMapNumber)
      note += " (" + V_Localization::GetTextLang("mapname_" + ToText(sea)) + ")";
    return ReplaceAll(ReplaceAll(note, "{", ""), "}", "");
  }
  return {};
}

// Whether he goes ashore unless he says no.
bool LeadsAshore(const NewEvent& event, int page) {
  constexpr int farthest = 3;
  // From page 4 these are steps 5 to 7. Unlike in NoteBehind, a condition or a wait does not end
  // the search.
  for (int i = page + 1; i <= page + farthest && i < event.SCR.Count(); ++i)
    if (Landings::IsLanding(event.SCR[i])) return true;
  return false;
}

// Below that, whom his answer will anger and what he stakes, while he may still give another one.
std::string NoteOf(const NewEvent& event, int page, bool isOffer) {
  const bool isQuestion = event.SCR[page].type == CommandTypes::ShowChoiceWinMessage;
  std::string cost;
  if (isOffer) cost = FightOffer::CostBehind(event, page);
  if (isQuestion) cost = FightOffer::CostOfAnswers(event.SCR[page]);
  // The cargo is mentioned only if the answers themselves have no cost to tell.
  if (isQuestion && cost.empty() && LeadsAshore(event, page) && DefeatCost::IsCargoAtStake())
    cost = V_Localization::GetTextLang("land_cargo_at_stake");
  return TextFormatting::WithWarning(NoteBehind(event, page), cost);
}

}  // namespace

M_Event_ResultWin::Sheet M_Event_ResultWin::SheetOfScript(const TextPage& page) {
  NewEvent& event = *Events::ShowText_Event;
  int step = Events::ShowText_EXE;
  // Kept on the event, because the callers pass it to Open and Promised finds it there later. It
  // has to be drawn before either of them reads it.
  event.pageRewards = DrawPageRewards(event, step);
  if (!Whereabouts::OnIsland()) OpenScreens::Call_BACK_All();
  const std::string& title = IsGiven(page.OverrideTextTitle) ? page.OverrideTextTitle : event.NAME;
  const std::string& text =
      IsGiven(page.OverrideTextAccept) ? page.OverrideTextAccept : event.SCR[step].param_str[0];
  // The note is a function, not a text: Write calls it again after a change of language. It looks
  // up ShowText_Event at that moment, which therefore must not be empty while the page is open.
  return {
      .title = title,
      .text = text,
      .note = [step, isOffer = page.AllowDecline] { return NoteOf(*Events::ShowText_Event, step, isOffer); },
      .offsetX = page.offsetX,
      .hintAfter = page.delaySeconds,
      .tellsScript = true};
}

void M_Event_ResultWin::SHOW_TEXT_WIN(const TextPage& page) {
  Sheet sheet = SheetOfScript(page);
  sheet.accept = {"story_accept", {this, [this, forward = page.moveForward] { AnswerStep(forward); }}};
  // A page that can be declined makes no offer of more gold; only one with a single way on does.
  if (page.AllowDecline)
    sheet.decline = {"story_decline", {this, [this] { AbandonScript(); }}};
  else
    sheet.forReading = GoldForReading();
  // SheetOfScript has filled pageRewards above, so it may be dereferenced here.
  Open(std::move(sheet), *Events::ShowText_Event->pageRewards);
  Offering.Raise(page.AllowDecline);
}

void M_Event_ResultWin::SHOW_TEXT_WIN_CHOICE(const std::string& OverrideTextBtnAccept,
                                             const std::string& OverrideTextBtnDecline, const TextPage& page,
                                             V_delegate firstBtnAct, V_delegate secondBtnAct) {
  Sheet sheet = SheetOfScript(page);
  // This keeps Open from giving the back key an answer, and ShowButtons from treating one of the
  // two buttons as the lesser. An empty delegate leaves its button visible but disabled.
  sheet.isQuestion = true;
  sheet.accept = {OverrideTextBtnAccept, std::move(firstBtnAct)};
  sheet.decline = {OverrideTextBtnDecline, std::move(secondBtnAct)};
  Open(std::move(sheet), *Events::ShowText_Event->pageRewards);
}

// ---- the pages of others

void M_Event_ResultWin::SYS_RUN_WIN_as_townVisit(const std::string& title, const std::string& text,
                                                 float offsetX) {
  ShowTutorialTextWindowMobile({.title = title, .text = text, .offsetX = offsetX});
}

void M_Event_ResultWin::ShowTutorialTextWindowMobile(const InformationPage& page) {
  waiting.push_back(page);
  ShowNextPage();
}

// Called when a page is added, after an answer, and by OnLate while the window is closed, so a
// page held back by the black screen gets its turn later.
void M_Event_ResultWin::ShowNextPage() {
  if (waiting.empty() || MySelf->IsActive() || V_blackScreen::IsClosing()) return;
  InformationPage next = std::move(waiting.front());
  // Taken off the list before it opens, so that it can't be shown a second time.
  waiting.RemoveAt(0);
  ShowPage(next);
}

void M_Event_ResultWin::ShowPage(const InformationPage& page) {
  constexpr float untilHint = 1.5f;
  PageRewards shown;
  // The two lists run side by side: tovarCount needs an entry for each one in tovarTypes.
  for (int i = 0; i < page.tovarTypes.Count(); ++i)
    shown.drawn.push_back({page.tovarTypes[i], page.tovarCount[i]});
  // The rows must exist before Open, since Write fills row i with extraTexts[i]. Close destroys
  // them again.
  for (int i = 0; i < page.extraTexts.Count(); ++i) AddRow(page, i);
  // The callback is copied, as the page itself is gone by the time of the answer. Saving comes
  // last, so that what the callback has changed is saved too.
  auto goOn = [callback = page.callback] {
    callback();
    Events::Singletone->NEW_DisablingEnablingEventsPoint();
    SaveGame();
  };
  Open({.title = page.title,
        .text = page.text,
        .extraTexts = page.extraTexts,
        .offsetX = page.offsetX,
        .hintAfter = untilHint,
        .accept = {"story_accept", {this, goOn}},
        .forReading = page.forReading},
       shown);
  // Whoever tells it has a voice, if there is one.
  if (page.offsetX == 0) return;
  // The recording is looked up by the key of the text, not by its translation; without one the
  // page stays silent.
  if (Asset<Sound> speech = Assets::Find<Sound>("Speech/" + page.text))
    V_Sound_Music::PlayClipAt(speech, {}, 1, 100, 100);
}

// ---- the answers

void M_Event_ResultWin::AcceptBtnAct() {
  // Where one reward must be chosen, nothing happens until an index of 0 or more is picked.
  if (!RequireChoose() || SelectedTrophy() >= 0) Take(now.accept.action);
}

void M_Event_ResultWin::DeclineBtnAct() { Take(now.decline.action); }

// Until he reads that a tap goes on, it was meant for what has been there before. The page's own button
// answers sooner.
void M_Event_ResultWin::BgOnPointerClick() {
  // These are the conditions under which Open starts ShowHint. With a hint due after 1.5 seconds,
  // a tap after one second does nothing; with hintAfter at 0 the first tap already counts.
  const bool isHintDue = now.hintAfter > 0 && !HasButtons() && !OffersMore();
  if (restEndedIn == Time::FrameCount() || (isHintDue && !closeWinText->IsActive())) return;
  // Stops the waiting routine as well, not just the visible text.
  HideCloseWinText();
  if (!HasButtons()) AcceptBtnAct();
}

void M_Event_ResultWin::PageOnPointerClick() {
  // OnLate renews isOnlyRead while the page is open; with buttons, an offer or text to scroll, a
  // tap on the page does nothing.
  if (isOnlyRead) BgOnPointerClick();
}

// Whoever has just been given the gun that the store sells too sees where there is more of it.
static void OfferMoreGuns() {
  auto isToBeHad = [](const Pack& pack) {
    return pack.isWeekly && Purchaser::IsOffered(pack) && Purchaser::IsInStock(pack);
  };
  // At least one weekly pack must be both offered and in stock, and the shop must not be open
  // already.
  if (!Purchaser::Charges() || std::ranges::none_of(Pack::All(), isToBeHad) || ShopDialogNew::IsShopActive())
    return;
  Analytics::EventShopFrom("quest_experimental_cannon");
  ShopDialogNew::Activate(ECategory::SpecialOffers);
}

// The action is taken by value: running it may open another page, which overwrites now and the
// delegate stored in it.
void M_Event_ResultWin::Take(V_delegate action) {
  if (!action) return;
  // Asked before closing, while now still describes the page whose offer was passed over.
  if (OffersMore()) Advertising::Decline(now.forReading.place);
  Close();
  // What lies below goes too, and the captain's camera with it.
  if (Whereabouts::InHarbour()) OpenScreens::Call_BACK();
  // Lowered before the action runs, because the action may open a new offer that raises it again.
  Offering.Raise(false);
  action();
  FittedShip::RecalcMass();
  ShowNextPage();
  // If another page or message has opened, OnAcceptAction and hasPaidGun stay as they are for a
  // later answer.
  if (MySelf->IsActive() || V_Message::singletone->IsOpened()) return;
  // Emptied before it is called, so it runs once; outside a harbour it is dropped unheard.
  V_delegate next = std::exchange(OnAcceptAction, {});
  if (Whereabouts::InHarbour()) next();
  if (std::exchange(hasPaidGun, false)) OfferMoreGuns();
}

void M_Event_ResultWin::Report(const NewEvent& event) {
  if (event.IS_LEGEND) Analytics::EventQuestStepComplete(event, true);
  const PageRewards& promised = *event.pageRewards;
  for (int i = 0; i < promised.drawn.Count(); ++i) {
    const PageReward& reward = promised.drawn[i];
    // Skips what will not be paid, such as the rewards not picked, and negative indices such as -2
    // for gold, which would miss the table of goods below.
    if (!promised.Pays(i) || reward.tovarIndex < 0 || reward.count <= 0) continue;
    const std::string& goods = TowarListLoad::singletone->Tovars[reward.tovarIndex]._ID;
    if (goods == TowarListLoad::ID_Xp_point) Analytics::EventScrollEarned("QuestEndReward", reward.count);
    if (goods == TowarListLoad::ID_Silk) Analytics::EventSilkEarned("QuestEndReward", reward.count);
    // Gathers over several pages: a later page without the gun does not clear the flag, only Take
    // does.
    hasPaidGun |= goods == TowarListLoad::ID_ExperimentalCannon;
  }
}

void M_Event_ResultWin::AnswerStep(bool forward) {
  NewEvent& event = *Events::ShowText_Event;
  // Reported before AnswerText, which moves the script on, so that the rewards read are those of
  // the page just answered.
  if (forward) Report(event);
  Events::Singletone->AnswerText(forward);
}

void M_Event_ResultWin::AbandonScript() {
  // The local pointer keeps the event alive for the lines below, while the window already counts
  // as telling no script.
  std::shared_ptr<NewEvent> event = std::exchange(Events::ShowText_Event, nullptr);
  event->ENABLE = 0;
  event->MoveTo(0);
  // Take looks at this after the action, and must find nothing left to follow a declined quest.
  OnAcceptAction = {};
  if (Whereabouts::InHarbour()) QWEST_window::CallWindow();
}

// ---- the rewards

void M_Event_ResultWin::ReadForMore() {
  if (!OffersMore()) return;
  Advertising::singleton->ShowRewardedAdWithCallback(now.forReading.place, now.forReading.pay, {});
}

// He may have closed the page before the answer came.
ForReading M_Event_ResultWin::GoldForReading() {
  const std::shared_ptr<NewEvent>& event = Events::ShowText_Event;
  constexpr int worthReading = 50;
  int more = MoreGoldOf(*event);
  // With 49 more there is no offer, with 50 there is. An empty ForReading has no pay, so
  // OffersMore stays false.
  if (more < worthReading || !SavesManager::Profile()->UseAltMonetization()) return {};
  // Holds its own share of the event, together with the step and the sum, since the answer may
  // come after the script has moved on.
  auto pay = [this, event, step = Events::ShowText_EXE, more] {
    // The same event at the same step must still be on show. Otherwise the sum goes straight to
    // the profile, so the gold is paid even if the page was closed meanwhile.
    bool isOpen = MySelf->IsActive() && Promised() && Events::ShowText_Event == event && event->EXE == step;
    if (!isOpen) return SavesManager::Profile()->ChangePiastres(more, true, true);
    // The promise is raised first, then shown, then saved; the gold itself is paid with the page's
    // other rewards.
    RaiseGold(*event);
    ShowBonusRewards(*event->pageRewards);
    SaveGame();
  };
  return {Advertising::RewardType::BonusGold,
          FillPlaceholder(V_Localization::GetTextLang("more_reward"), 0,
                          Int32Extensions::ToStringWithThousands(more)),
          {this, pay}};
}

void M_Event_ResultWin::ShowBonusRewards(const PageRewards& raised) {
  // Cleared first: ShowButtons then hides the offer, it can't be used twice, and Take does not
  // count it as declined.
  now.forReading = {};
  // There may be fewer places in the window than rewards drawn, or more.
  for (int i = 0; i < std::min(rewards.Count(), raised.drawn.Count()); ++i)
    rewards[i]->Raise(raised.drawn[i]);
  ShowButtons();
  FitLetters();
}

// None on a page that no script tells.
PageRewards* M_Event_ResultWin::Promised() const {
  // An information page may be open while a script waits; tellsScript keeps it from showing or
  // changing that script's rewards.
  bool isTelling = now.tellsScript && Events::ShowText_Event && Events::ShowText_Event->pageRewards;
  return isTelling ? &*Events::ShowText_Event->pageRewards : nullptr;
}

bool M_Event_ResultWin::RequireChoose() const {
  const PageRewards* promised = Promised();
  return promised && promised->mustChoose;
}

int M_Event_ResultWin::SelectedTrophy() const {
  const PageRewards* promised = Promised();
  // -1 stands both for nothing picked yet and for a page without promised rewards.
  return promised ? promised->picked : -1;
}

void M_Event_ResultWin::SelectTrophy(int index) {
  // Only for a page of a script with rewards, as Promised is not checked here. The pick is stored
  // on the event; ShowButtons then moves the rim and enables Accept.
  Promised()->picked = index;
  ShowButtons();
}
