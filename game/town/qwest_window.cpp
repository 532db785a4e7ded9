/*
 * Fills the page of the people who hold a town and carries out what the captain picks there.
 * Refresh draws the whole page from the present state: who lives here, then the letters in
 * ShowTasks, then the buttons in ShowFavours. Run_QWEST opens a new task on its first page or a
 * taken one in the journal, and both lead back through CallWindow. CALL_SPEC leads to Grant, if
 * need be after an advertisement or a question. Grant leaves its news in praise, which Refresh
 * shows until the page is enabled again, the language changes or another favour is granted.
 */
#include "game/town/qwest_window.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/faction_standing.h"
#include "game/events/journal.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/pirate_animation.h"
#include "game/events/town_offer.h"
#include "game/events/town_people.h"
#include "game/events/town_task.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/large_sum.h"
#include "game/save/profile_news.h"
#include "game/save/saves_manager.h"
#include "game/store/ads/advertising.h"
#include "game/town/favour.h"
#include "game/town/favour_reading.h"
#include "game/town/our_town_script.h"
#include "game/town/task_letter.h"
#include "game/ui/help_content.h"
#include "game/ui/hud_panels.h"
#include "game/ui/v_message.h"

static const ComponentClass<QWEST_window> registered("QWEST_window");

void QWEST_window::Fields(FieldList& f) {
  f.Shared("cheatUnlockAcademyQuests", &cheatUnlockAcademyQuests);
  f.Content("banners", &QWEST_window::banners);
  f.Content("seals", &QWEST_window::seals);
  f.Content("ownSeal", &QWEST_window::ownSeal);
  f.Content("Title", &QWEST_window::Title);
  f.Content("FlagOnTop", &QWEST_window::FlagOnTop);
  f.Content("Regard", &QWEST_window::Regard);
  f.Content("Frac_describe", &QWEST_window::Frac_describe);
  f.Content("letters", &QWEST_window::letters);
  f.Content("OnQuay", &QWEST_window::OnQuay);
  f.Content("NoTasks", &QWEST_window::NoTasks);
  f.Content("Favours", &QWEST_window::Favours);
  f.Content("Frac_specialization", &QWEST_window::Frac_specialization);
  f.Content("Terms", &QWEST_window::Terms);
  f.Content("HelpData", &QWEST_window::HelpData);
  f.Operation("CallWindow", &QWEST_window::CallWindow);
  f.Operation("Run_QWEST", &QWEST_window::Run_QWEST);
  f.Operation("ReadLetter", &QWEST_window::ReadLetter);
  f.Operation("CALL_SPEC", &QWEST_window::CALL_SPEC);
}

void QWEST_window::OnCreated() {
  singletone = this;
  // The praise is kept as finished text in the old language and can't be translated again, so it
  // is dropped before the page is redrawn.
  V_Localization::LanguageChanged.Add(this, [this] {
    praise.clear();
    if (Owner().IsActive()) Refresh();
  });
  // Whether an advertisement is ready, and how much gold he has, matter to the favours alone, so
  // the tasks are not drawn again.
  auto showAgain = [this] {
    if (IsRunning()) ShowFavours();
  };
  Advertising::ReadyChanged.Add(this, showAgain);
  ProfileNews::GoldCounted.Add(this, [=](int) { showAgain(); });
}

void QWEST_window::OnEnabled() {
  praise.clear();
  ConfigPanel::CurrentHelpDataMobile = HelpData;
  Refresh();
}

void QWEST_window::CallWindow() {
  // Runs before the tests, so it happens even when only a message follows.
  NewControlling::singletone->Toggle_Speed_Stop();
  if (Now::Tournament())
    V_Message::ShowMessage("Exit_tournament_to_qwest", "ok").Entitle("conf_title_10");
  else if (!Now::Town())
    V_Message::ShowMessage("InTownElseJourn", "ok").Entitle("conf_title_10");
  else if (PeopleHere() == TownPeople::Nobody)
    V_Message::ShowMessage("town_no_work", "ok").Entitle(Events::Town_Event->NAME);
  else
    ConfigPanel::Singleton->CallQwests();
}

// ---- what is seen

namespace {

std::string Words(const std::string& key) { return V_Localization::GetTextLang(key); }

// Keys of what the captain reads of the people here. Those of a faction end with its number.
struct Portrait {
  std::string name, describe, specialization;
};

Portrait PortraitOfPeople() {
  std::string faction = ToText(FactionHere());
  switch (PeopleHere()) {
    case TownPeople::Own:
      return {"our_town", "info_our_town", "frac_specDLC_Town"};
    case TownPeople::Academy:
      // The academy goes by the name of its town, but its last text is still chosen by faction.
      return {Events::Town_Event->NAME, "t_academy_quests_desc", "frac_spec" + faction};
    case TownPeople::Settlers:
      return {"fracName" + faction, "frac_descDLC", "frac_specDLC"};
    default:
      return {"fracName" + faction, "frac_desc" + faction, "frac_spec" + faction};
  }
}

// The captain's own people have taken the flag of his ship.
Asset<Sprite> OwnFlag() {
  return ConfigPanel::GetIconTovar(
      TowarListLoad::singletone->Find(KOR_global::SlotType::Flag, ConfigPanel::FlagIndex));
}

}  // namespace

void QWEST_window::Refresh() const {
  const Portrait people = PortraitOfPeople();
  Title->SetText(Words(people.name));
  Frac_describe->SetText(Words(people.describe));
  // The news of the last favour takes the place of the usual text, so whoever sets or clears
  // praise has to call Refresh for it to be seen.
  Frac_specialization->SetText(praise.empty() ? Words(people.specialization) : praise);
  FlagOnTop->SetSprite(PeopleHere() == TownPeople::Own ? OwnFlag() : banners[FactionHere()]);
  Regard->Show(FactionHere());
  // Nothing that he does changes what the Returned think.
  Regard->Owner().SetActive(PeopleHere() != TownPeople::Own && FactionHere() != Factions::Returned);
  ShowTasks();
  ShowFavours();
}

void QWEST_window::ShowTasks() const {
  const List<TownTask> tasks = Tasks();
  Asset<Sprite> seal = PeopleHere() == TownPeople::Own ? ownSeal : seals[FactionHere()];
  // Hides all the letters first, because the loop below only turns on those that have a task, and
  // old ones would stay on the board.
  for (const Ref<TaskLetter>& letter : letters) letter->Owner().SetActive(false);
  // In two rows the letters are too low for faces, and nobody shows his on each that he has written.
  constexpr int inRow = 5;
  List<Asset<Sprite>> faces;
  for (const TownTask& task : tasks) {
    Asset<Sprite> face = PirateAnimation::FaceOf(task.id);
    bool isKnown = faces.Contains(face);
    faces.push_back(face);
    // Tasks are numbered from 1 and letters from 0. With up to five tasks each face appears once
    // and its later letters bear the seal: faces A, B, A become A, B, seal. With six or more no
    // letter gets a face.
    letters[task.number - 1]->Show(task, seal,
                                   tasks.Count() > inRow ? Asset<Sprite>()
                                   : isKnown             ? seal
                                                         : face);
  }
  OnQuay->SetActive(static_cast<bool>(TownOffer::task));
  NoTasks->SetActive(tasks.empty() && !TownOffer::task);
  ConfigPanel::Singleton->CountAvailableQwests();
}

void QWEST_window::ShowFavours() const {
  for (int i = 0; i < Favours->ChildCount(); ++i) Favours->Child(i)->SetActive(false);
  const bool isReadingDue = FavourReading::IsDue();
  bool isForReading = false;
  std::string terms;
  for (int number : Favour::Here()) {
    Favour favour = Favour::Of(number);
    Button& button = *Favours->Child("Favour_" + ToText(number))->Get<Button>();
    button.Owner().SetActive(true);
    // A favour that can't be granted now keeps its button, greyed out, and its terms are still
    // listed, so he can read what it asks of him.
    button.interactable = static_cast<bool>(favour.grant);
    // The handbill marks a favour that CALL_SPEC will give only after an advertisement, so this
    // condition has to match the one there.
    button.Face()->Owner().Child("Handbill")->SetActive(isReadingDue && favour.grant);
    isForReading |= isReadingDue && favour.grant;
    terms += (terms.empty() ? "" : "\n") + favour.terms;
  }
  if (isForReading) terms = Words("favour_for_reading") + "\n" + terms;
  // In his own town this replaces the terms gathered above.
  if (PeopleHere() == TownPeople::Own) terms = OurTownScript::Singleton->TellTasks();
  Terms->SetText(terms);
}

// ---- what he does here

void QWEST_window::Run_QWEST(int Number) {
  // The buttons count from 0 and the ids from 1, so button 0 opens task 1.
  const std::string id = IdOf(Number + 1);
  int index = Events::GetEventIndex(id);
  if (index < 0) {
    V_Message::ShowMessage("No such qwest in events list:\n" + id, "ok");
    return;
  }
  const std::shared_ptr<NewEvent>& quest = Events::NewEventsList()[index];
  if (quest->ENABLE == 1) return ReadOfTaken(quest);
  M_Event_ResultWin& page = *M_Event_ResultWin::singletone;
  // Set before the offer, so that it is in place when the page opens. If no page has opened it is
  // cleared again below, or the next page, whatever it is about, would lead to this board.
  page.OnAcceptAction = CallWindow;
  Offer(*quest);
  if (Now::Result()) return;
  // The quest has begun without a word.
  page.OnAcceptAction = {};
  Refresh();
}

// In the journal, and from there back to the board.
void QWEST_window::ReadOfTaken(const std::shared_ptr<NewEvent>& quest) {
  Journal& journal = *Journal::singletone;
  journal.OpenTask(quest);
  auto back = [&journal] {
    journal.Close_Journal();
    // If closing the journal leaves a result page open, the board stays away from it.
    if (!Now::Result()) CallWindow();
  };
  ConfigPanel::PushBackActionMobile(*HudPanels::Instance->UI_Journal, {journal, back});
}

void QWEST_window::ReadLetter() {
  ConfigPanel::Singleton->Call_BACK();
  // The offer is taken out before it runs, so a new one that it leaves behind is not wiped.
  std::exchange(TownOffer::task, {})();
  if (Now::Result()) M_Event_ResultWin::singletone->OnAcceptAction = CallWindow;
}

void QWEST_window::CALL_SPEC(int func) {
  // Once the advertisement is over, ReadFor comes back to this method from the top, so a dear
  // favour is still asked about.
  if (Favour::Of(func).grant && FavourReading::IsDue()) return ReadFor(func);
  FavourReading::Try();
  // Read only after Try, so that price and grant are those of this moment.
  const Favour favour = Favour::Of(func);
  // Whom it costs is gone for good, and so is much gold.
  const bool isDear =
      func == Favour::Search || IsLargeSum(favour.price, SavesManager::Profile()->piastresAmount);
  // A favour without a grant goes on without a question, and Grant then only redraws the page.
  if (!isDear || !favour.grant) return Grant(func);
  V_Message::ShowMessage(favour.terms, "yes", "no", {this, [this, func] { Grant(func); }})
      .Entitle("fracName" + ToText(Events::InTownFortFraction))
      .BeginOnSecond();
}

void QWEST_window::ReadFor(int func) {
  auto receive = [this, func] {
    FavourReading::Thank();
    // If he has left the page meanwhile, the thanks still count but no favour is granted.
    if (IsRunning()) CALL_SPEC(func);
  };
  Advertising::singleton->ShowRewardedAdWithCallback(Advertising::RewardType::Perk, {this, receive}, {});
}

// Beside the board there is no room for the news of several gifts in a row.
void QWEST_window::Grant(int func) {
  // This has to be a copy, since the grant may change the very list that it is compared with.
  const List<int_z> before = SavesManager::Fractions().fractionToPlayer;
  // Looked up anew, because the favour may have changed while the question was open, and an empty
  // grant must not be called.
  if (Favour favour = Favour::Of(func); favour.grant) favour.grant();
  praise.clear();
  for (int faction = 0; faction < before.Count(); ++faction) {
    const int gain = SavesManager::Fractions().fractionToPlayer[faction] - before[faction];
    if (gain <= 0) continue;
    // Each gain replaces the text before it, so the faction with the highest number is the one
    // named. From 10, 20, 30 to 10, 25, 28 the gains are 0, 5 and -2, and the praise names faction
    // 1 with 5.
    praise = FillPlaceholder(Words("favour_word_heard"), 0, Words("fracName" + ToText(faction)));
    praise = FillPlaceholder(praise, 1, ToText(gain));
  }
  Log::Out(Log::Lvl::GamePlayEvent, "Call Fraction Special Button");
  if (Owner().IsActive()) Refresh();
}
