// The academy's second lesson: men are hired, sent where they are missing, healed, and led by an officer.

#include <algorithm>
#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/object.h"
#include "game/catalogue/towar_list_load.h"
#include "game/crew/config_team_mobile.h"
#include "game/crew/crew.h"
#include "game/crew/crew_post.h"
#include "game/crew/crewman_info_window_mobile.h"
#include "game/crew/crewman_ship_mobile.h"
#include "game/crew/deck_stats_mobile.h"
#include "game/crew/officers_window_mobile.h"
#include "game/crew/team_manage_ship_mobile.h"
#include "game/crew/team_manage_tavern_mobile.h"
#include "game/crew/team_managment_new.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/save_data_profile.h"
#include "game/save/saves_manager.h"
#include "game/tutorial/lesson_course.h"
#include "game/tutorial/town_screen.h"

using enum KOR_global::SlotType;
using KOR_global::SlotType;

namespace {

// Wanted is how many more men each of the two posting tasks asks for on its deck.
constexpr int Hold = SaveDataProfile::Hold, Wanted = 2;

const TeamManageShipMobile& Decks() { return *ConfigTeamMobile::Instance->teamManageShip; }
TeamManageTavernMobile& Tavern() { return *ConfigTeamMobile::Instance->teamManageTavern; }

template <class Window>
bool IsShown() {
  // Instance is tested first because the window may not exist yet. The test covers the parents
  // too, so a window under a hidden parent does not count as shown.
  return Window::Instance && Window::Instance->Owner().IsActiveInHierarchy();
}

bool IsInTavern() { return Tavern().Owner().IsActive(); }
// The decks' own flag is not enough here: when both screens are active, the tavern decides and he
// is not yet on board.
bool IsOnBoard() { return Decks().Owner().IsActive() && !IsInTavern(); }

// ---- the ways to what is to be done

Ref<Object> ToHire() {
  // Two steps in one: outside the tavern it gives the button that leads there, inside it the
  // action button of the first man for hire. The list of men for hire must not be empty by then.
  return (IsInTavern() ? Tavern().teamHirable[0]->actionButton : Decks().tavernButton)->Owner();
}

// Boarders first, then whoever works elsewhere. Whoever has nobody left hires some.
Ref<Object> ToPost(int post) {
  const TeamManageShipMobile& decks = Decks();
  if (IsShown<CrewmanInfoWindowMobile>()) {
    // The post is a position among the window's CrewPost children. The tasks below pass 0 with
    // Team_Parus and 2 with Team_Canon, so the order of those children must stay in step with
    // them.
    auto posts = CrewmanInfoWindowMobile::Instance->Owner().GetAllBelow<CrewPost>(Among::All);
    Ref<Object> way = posts[static_cast<size_t>(post)]->Owner().Child("Way");
    // This man may have no open way to that post. Then the captain is led back out of the window
    // to choose another.
    return way->IsActiveInHierarchy() ? way : TownScreen::WayBack();
  }
  // The deck that is being filled is left out of the search, or men would be taken from where they
  // are wanted. For post 0 the boarders are searched and then the gunners, for post 2 the boarders
  // and then the sail crew.
  for (const auto* deck : {&decks.teamAboard, post == 0 ? &decks.teamCanon : &decks.teamParu})
    for (const Ref<CrewmanShipMobile>& card : *deck)
      if (Crew::Aboard(card->Kind(), card->rank) > 0)
        return IsInTavern() ? TownScreen::WayBack() : card->Owner();
  // Reached only when none of the searched cards has a man aboard. ToHire then works from either
  // screen.
  return ToHire();
}

Ref<Object> ToMedbay() {
  if (IsInTavern()) return TownScreen::WayBack();
  return Decks().healAllButton->Owner();
}

// Tested from the innermost screen outwards: an open officers' window wins, then the tavern sends
// him back, and otherwise the first officer slot of the first deck is shown.
Ref<Object> ToOfficer() {
  if (IsShown<OfficersWindowMobile>())
    return OfficersWindowMobile::Instance->actionButtonText->Owner().Parent();
  if (IsInTavern()) return TownScreen::WayBack();
  return Decks().decksStats[0]->officerSlots[0]->Owner();
}

bool HasOfficer() {
  // An officer in any slot of the first deck will do, though the way points at slot 0 alone.
  const auto& slots = Decks().decksStats[0]->officerSlots;
  return std::ranges::any_of(slots, [](const auto& slot) { return slot->GetEquippedTovar() != nullptr; });
}

// ---- the pay

// The one of the lowest rank below the highest.
struct Promotion {
  const Tovar *from = nullptr, *to = nullptr;
};
// Rank is the outer loop, so a lower rank on any deck goes before a higher one: with a boarder of
// rank 2 and a gunner of rank 1, the gunner is chosen. Within a rank the order is sail crew,
// boarders, gunners. Men of the highest rank are passed over, and if there are no others both
// pointers stay null.
Promotion WhoIsPromoted() {
  for (int rank = 1; rank < Crew::MaxRank; ++rank)
    for (SlotType deck : {Team_Parus, Team_Abordage, Team_Canon}) {
      const Tovar* man = TowarListLoad::TeamRank(deck, rank);
      if (SavesManager::Profile()->GetTowarCountUNIVERSAL(man->_SysIndex, Hold) > 0)
        return {man, TowarListLoad::TeamRank(deck, Crew::MaxRank)};
    }
  return {};
}

// The choice is made afresh here, when the reward is taken, by the same rule that filled the
// window. It agrees with what was shown as long as the crew in the hold has not changed in
// between.
void Promote() {
  auto [from, to] = WhoIsPromoted();
  if (!from) return;
  // Both changes go into one call: one man leaves and one of the highest rank on the same deck
  // comes, so the size of the crew stays as it was.
  SavesManager::Profile()->ChangeGoods({{from->_SysIndex, -1, Hold}, {to->_SysIndex, 1, Hold}});
  Team_managment_new::Refresh();
}

}  // namespace

class TutorialQuest2 : public LessonCourse {
 private:
  void SetOut() override;
  List<Task> Tasks() override;
  std::string_view StatesOfReturn() const override { return "34_WaitBeforeFinal 35_Final 36_KillThisThread"; }
  void Reward() override;

  // Wherever they come from, and whatever their rank is.
  Task SendTwo(std::string_view states, const char* page, const char* words, int post, SlotType deck);

  // Both posting tasks share this field. That works because each sets it anew when it begins, and
  // they come one after the other.
  int atFirst = 0;  // on the deck to which men are sent
};
static const ComponentClass<TutorialQuest2, LessonCourse> registered("TutorialQuest2");

// His ship has free berths, and a wounded man.
void TutorialQuest2::SetOut() {
  // The profile has to be lent before anything is taken from it, and the first task is taken last,
  // when the crew is ready and its screen refreshed.
  std::shared_ptr<SaveDataProfile> captain = Lend();
  // Each entry takes one man, so the pair that stands here twice takes two. Eight go in all: two
  // from the sails, two gunners and four boarders.
  const std::pair<SlotType, int> gone[] = {{Team_Parus, 1},    {Team_Abordage, 1}, {Team_Canon, 1},
                                           {Team_Abordage, 2}, {Team_Parus, 5},    {Team_Canon, 5},
                                           {Team_Abordage, 5}, {Team_Abordage, 5}};
  for (auto [deck, rank] : gone)
    captain->DecTowarUNIVERSAL(TowarListLoad::TeamRank(deck, rank)->_SysIndex, 1, Hold);
  captain->AddTovarUNIVERSAL(TowarListLoad::TeamRank(Team_wunded, 2)->_SysIndex, 1, Hold, false, true);
  Team_managment_new::Refresh();
  TakeTask(0);
}

LessonCourse::Task TutorialQuest2::SendTwo(std::string_view states, const char* page, const char* words,
                                           int post, SlotType deck) {
  // The goal is relative to the men found on the deck at the start. With 5 there it is 7: the
  // count shows 2, then 1 after the first arrives, and the task ends at 7. The lambdas run after
  // this method has returned, so post and deck are captured by value, while atFirst is read
  // through this at each call.
  return {.states = states,
          .page = page,
          .words = words,
          .count = [this, deck] { return atFirst + Wanted - Crew::Aboard(deck); },
          .in = &TownScreen::Crew,
          .next = [post] { return ToPost(post); },
          .begin = [this, deck] { atFirst = Crew::Aboard(deck); },
          .until = [this, deck] { return Crew::Aboard(deck) >= atFirst + Wanted; },
          .rest = ToLook};
}

List<LessonCourse::Task> TutorialQuest2::Tasks() {
  const TownScreen* crew = &TownScreen::Crew;
  return {
      {.states = "01_PrepareClickTeam 02_WaitClickTeam", .words = "t_quest_2_open", .in = crew},
      {.states = "03_PrepareSwipeToTavernNote 04_WaitAcceptSwipeToTavernNote 05_PrepareSwipeToTavern "
                 "06_WaitSwipeToTavern",
       .page = "t_quest_2_recruit_mobile",
       .words = "t_quest_2_to_tavern",
       .in = crew,
       .next = ToHire,
       .until = IsInTavern},
      {.states = "07_PrepareRecruitPunksNote 08_WaitAccetpRecruitPunksNote 09_PrepareRecruitPunks "
                 "10_RecruitPunks",
       .words = "t_quest_2_tavern_task",
       .in = crew,
       .next = ToHire,
       // So that there is somebody to send elsewhere.
       .meanwhile =
           [] {
             // The exchange sets the flag and gives its old value, so the tavern is refreshed on
             // the first pass that finds it unset and not on the passes after it. Outside the
             // tavern the flag is left alone, because the left side is tested first.
             if (IsInTavern() && !std::exchange(ConfigPanel::needHireToAbordDeck, true))
               Tavern().RefreshTavern();
           },
       .until = [] { return Team_managment_new::FreeBerths() == 0; }},
      {.states = "13_PrepareSwipeToShip 14_WaitSwipeToShip",
       .words = "t_quest_2_to_team_mobile",
       .in = crew,
       .next = TownScreen::WayBack,
       .until = IsOnBoard},
      SendTwo("15_WaitAcceptDialogAllocation 16_PrepareMoveToSail 17_MoveToSail", "t_quest_2_sail_mobile",
              "t_quest_2_sail_task", 0, Team_Parus),
      SendTwo("18_PrepareMoveToDeckNote 19_WaitAcceptMoveToDeckNote 20_PrepareMoveToDeck 21_MoveToDeck",
              "t_quest_2_deck", "t_quest_2_deck_task", 2, Team_Canon),
      {.states = "22_WaitAcceptDialogDeck 23_PrepareDialogHealNote 24_WaitAcceptDialogHealNote "
                 "25_PrepareHealing 26_Healing",
       .page = "t_quest_2_healing_note",
       .words = "t_quest_2_healing",
       .in = crew,
       .next = ToMedbay,
       .until = [] { return Crew::Aboard(Team_wunded) == 0; },
       .rest = ToLook},
      {.states = "27_PrepareOfficersNote 28_WaitAcceptOfficersNote 29_PrepareClickOfficerSlot "
                 "30_WaitClickOfficerSlot 31_WaitSelectOfficer 32_WaitUseOfficerMobile 33_WaitUseOfficer",
       .page = "t_quest_2_officers_menu",
       .words = "t_quest_2_officers_select",
       .in = crew,
       .next = ToOfficer,
       .goods = {{"Off_P_1", 1}},
       .until = HasOfficer,
       .rest = ToLook},
  };
}

void TutorialQuest2::Reward() {
  // Here the promotion is only looked up, so that the window can show the man to come. Promote
  // makes the change when the window calls it. If nobody can rise, both lists stay empty and
  // Promote does nothing.
  auto [from, to] = WhoIsPromoted();
  List<int> kinds, counts;
  if (to) kinds = {to->_SysIndex}, counts = {1};
  ShowRewardWindow({this, Promote}, kinds, counts);
}
