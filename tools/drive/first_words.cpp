/*
 * Lets a newcomer play for some seconds and complains when too many new things are put before him
 * at once. After each frame the Listener goes through a table of things, whose signs look at the
 * interface, the mate's advice, the toasts and the state of the game. When a thing shows for the
 * first time, it is printed with its time and compared with the one before it. Faults are gathered
 * and thrown only at the end, so that the whole list is printed first.
 */
#include "tools/drive/first_words.h"

#include <cstdio>
#include <iostream>
#include <utility>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/picture/picture.h"
#include "game/captain/skills.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/events/event_deep_sea.h"
#include "game/events/events.h"
#include "game/events/gold_rush_event.h"
#include "game/events/journal_rules.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/crew_count.h"
#include "game/store/ads/handbill_window.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "tools/drive/newcomer.h"
#include "tools/drive/play.h"
#include "tools/drive/target.h"
#include "tools/drive/words.h"

namespace {

// ---- what he sees and hears

bool IsSeen(const char* path) {
  Ref<Object> object = LookFor(path);
  return object && object->IsActiveInHierarchy();
}
// Carries a literal as a template argument, so that each path gets a function of its own, which
// fits a plain pointer in the table. N counts the closing zero: "ToHold" takes 7, and the copy is
// still a C string.
template <size_t N>
struct Path {
  char text[N];
  constexpr Path(const char (&path)[N]) { std::copy_n(path, N, text); }
};
template <Path path>
bool Sees() {
  return IsSeen(path.text);
}

// Up to the first place that the text leaves open.
std::string BeginningOf(const char* key) {
  std::string text = V_Localization::GetTextLang(key);
  // "Pay #1 now" gives "Pay ", and a text without open places stays whole. A text used here must
  // not begin with an open place, because an empty beginning is found in whatever the mate says.
  return text.substr(0, text.find_first_of("#{$\n"));
}

bool IsToldByMate(const char* key) {
  return IsSeen("Advice") && Find("Advice")->Get<Label>()->Text().find(BeginningOf(key)) != std::string::npos;
}
bool IsToasted(const std::string& words) {
  for (int slot = 0; slot < V_Notify::singletone->Notify.Count(); ++slot)
    if (V_Notify::singletone->TextOf(slot).Text().find(words) != std::string::npos) return true;
  return false;
}
// Who warns him of a fight with his own people speaks of it too.
bool HasNewReputation() { return IsToasted(V_Localization::GetTextLang("reputation") + " ·"); }
// The mate needs to say only the beginning of the text, but a toast has to contain the whole of
// it.
template <Path key>
bool Hears() {
  return IsToldByMate(key.text) || IsToasted(V_Localization::GetTextLang(key.text));
}

bool IsAskedToRead() {
  // The message is known by its text alone, which has to equal the whole offer.
  return HandbillWindow::singleton->IsOpened() || IsSeen("ForMore/Read") ||
         IsSeen("DoubleRewardDialog/windowBody") ||
         V_Message::singletone->MessageText->Text() ==
             V_Localization::GetTextLang("repair_kit_offer_reading");
}

// ---- the things

using Test = bool (*)();

struct Thing {
  const char* name;
  // Places left over are null, and Listen skips them.
  Test signs[5];           // one of them shows that he hears of it
  Test isOfUse = nullptr;  // else it always is
  bool isFound = false;    // by himself
  // In seconds of the Listener, negative while unheard. The table is static, so what was heard
  // stays heard for the rest of the process.
  double heardAt = -1;
};

const SaveDataProfile& Profile() { return *SavesManager::Profile(); }
bool HasTask() { return !JournalRules::TasksAmong(Events::NewEventsList()).empty(); }

// The order counts when two things show in the same frame: the upper one is noted first, and the
// lower one then comes with it, unless he finds it by himself.
Thing things[] = {
    {"a battle", {Whereabouts::InLesson}},
    {"the helm", {[] { return !Whereabouts::InLesson() && IsSeen("UI_fight_controll"); }}, nullptr, true},
    {"the chart", {Now::Map}, nullptr, true},
    {"a harbour", {Now::Town}, nullptr, true},
    // Whoever has a task knows of others.
    {"work in a harbour", {[] { return Hears<"mate_task">() && !Introductions::Knows(Topic::Tasks); }}},
    {"lessons", {[] { return Now::Town() && Whereabouts::InLesson(); }}, nullptr, true},
    {"enemies", {Hears<"sail_ho">, [] { return Now::FightOffers() > 0; }}},
    {"tasks", {Sees<"OpenJournal">, Hears<"mate_journal">}, HasTask},
    {"the crew",
     {Hears<"mate_lacks_men">, Hears<"mate_few_gunners">, Hears<"mate_sickbay">, Hears<"repair_men">,
      Hears<"repair_wounded">},
     [] { return CrewCount::MissingMen() > 0; }},
    {"the helmsman", {Hears<"mate_helm_click">, Hears<"mate_helm_tap">}},
    {"boarding", {Sees<"BoardingArea1">, Sees<"BoardingArea2">, Hears<"mate_before_boarding">}},
    {"hold and equipment", {Sees<"ToHold">}, [] { return Profile().tutorialFinished; }},
    {"skills",
     {Hears<"mate_can_learn">, Sees<"AvailableSkillPoint">},
     [] { return Skills::CanUpgradeAnySkill(Profile()); }},
    {"a spyglass", {Hears<"mate_lacks_spyglass">}},
    {"gifts", {Sees<"UI_DailyReward_Button">, Sees<"UI_DailyRewards">}},
    {"better equipment", {Hears<"mate_equipment">}},
    {"larger ships", {Hears<"mate_next_ship">}},
    {"reputation", {HasNewReputation}},
    {"morale", {Sees<"moraleDrinkMobile">, Hears<"pay_due">, Hears<"pay_doubles">, Hears<"pay_triples">}},
    {"boosters", {[] { return !Whereabouts::InLesson() && IsSeen("BoosterMenu"); }}},
    {"other flags", {Sees<"FracBtnSlot">}},
    {"a gold rush", {Sees<"GoldRushIcon">}, GoldRushEvent::IsActive},
    {"days of hunting or robbery", {Sees<"UI_liveops_event_btn">}, EventDeepSea::IsOfUse},
    {"waterspouts", {Hears<"notf_spout">}},
    {"shares in trade", {Sees<"TownShares/Offer">}},
    {"handbills", {IsAskedToRead}},
    {"the shop", {Sees<"ShopHudButton">}},
    {"other captains", {Sees<"ToRooms">}},
    {"free works", {Sees<"tapjoyOfferButton">, Sees<"freeGoldAdsOfferButton">}},
    {"rivals", {Hears<"GhostShips_come">}},
    {"a question for stars", {Sees<"RateMeDialog/windowBody">}},
};

// ----

class Listener {
 public:
  // A thing is noted once, at its first sign. After that its signs are not asked again.
  void Listen() {
    seconds += Time::RealFrame();
    for (Thing& thing : things)
      if (thing.heardAt < 0 && std::ranges::any_of(thing.signs, [](Test sign) { return sign && sign(); }))
        Note(thing);
  }
  double Seconds() const { return seconds; }
  const std::string& Faults() const { return faults; }

 private:
  void Note(Thing& thing) {
    constexpr double minute = 55;  // of play, whose clock runs a little faster than frames on a busy machine
    thing.heardAt = seconds;
    char time[16];
    std::snprintf(time, sizeof time, "%3d:%02d", static_cast<int>(seconds) / 60,
                  static_cast<int>(seconds) % 60);
    std::cout << time << (thing.isFound ? "  finds " : "  ") << thing.name << std::endl;
    // Things heard at 100 and 140 seconds are too close, at 100 and 160 they are not. What he
    // finds by himself is not blamed for this, but it becomes the latest, so what follows must
    // keep its distance from it too.
    if (latest && !thing.isFound && seconds - latest->heardAt < minute)
      faults += std::string("; ") + thing.name + " come with " + latest->name;
    // Asked only at this moment; it does not help if the thing becomes useful later.
    if (thing.isOfUse && !thing.isOfUse()) faults += std::string("; ") + thing.name + " are of no use yet";
    latest = &thing;
  }

  double seconds = 0;
  const Thing* latest = nullptr;
  std::string faults;
};

}  // namespace

void ListenToFirstWords(Words& words) {
  float most = words.NextNumber("the seconds");
  Listener listener;
  auto before = std::exchange(Play::afterFrame, [&listener] { listener.Listen(); });
  // The time is looked at only between two things that he does, so the play may run past it.
  Newcomer newcomer;
  while (listener.Seconds() < most) newcomer.DoNextThing();
  // The hook refers to the local listener, so it has to go before the listener does.
  Play::afterFrame = before;
  if (!listener.Faults().empty()) throw GameError("too much at once" + listener.Faults());
}
