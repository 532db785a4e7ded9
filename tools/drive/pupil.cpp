/*
 * Plays through lessons and checks that each leaves the captain as he was, but for its reward.
 * Learn picks the lessons and the manner; Take goes to the place, records the state, begins the
 * lesson, lets TakePart act until it is over, and compares. TakePart lives on DoWhatIsWanted,
 * which looks at what is on the screen and makes one move, so it needs no plan of the lesson. A
 * lesson that does not begin, does not end or leaves something changed throws a GameError. The
 * chosen hand is shared by all that press.
 */
#include "tools/drive/pupil.h"

#include <cmath>
#include <functional>
#include <iostream>
#include <set>
#include <string_view>
#include <utility>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/base/error.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/boosters/booster_menu.h"
#include "game/catalogue/tovar.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/lesson_note.h"
#include "game/core/locks.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/town_task.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/gangway.h"
#include "game/onfoot/hero.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/ship.h"
#include "game/tutorial/abstract_quest.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tools/drive/commands.h"
#include "tools/drive/play.h"
#include "tools/drive/possessions.h"
#include "tools/drive/words.h"

namespace {

bool IsLearning() { return static_cast<bool>(AbstractQuest::Running()); }

// ---- what a lesson may leave behind: nothing

struct Captain {
  // Indices into that list, which must follow when its order changes.
  static constexpr size_t Goods = 1, Damage = 5, Tasks = 8;  // of Possessions::Names

  // Taken as the Captain is made, so he has to be made before the lesson begins.
  Possessions had = Possessions::Now();
  int gold = SavesManager::Profile()->piastresAmount;
  std::set<std::string> lockedButtons = LockedButtons();

  // By full name, for a button may be another object after the lesson.
  static std::set<std::string> LockedButtons() {
    std::set<std::string> names;
    for (const Ref<Button>& button : HudPanels::Instance->Owner().GetAllBelow<Button>(Among::All))
      // Windows look to theirs when they open, and the chest is locked in harbours.
      if ((!button->interactable || !button->IsEnabled()) && !button->Owner().GetAbove<InFront>() &&
          !button->Get<BoosterMenu>())
        names.insert(button->Owner().FullName());
    return names;
  }

  // Empty when he is as he was, but for the gold.
  std::string WhatIsWrong() const {
    // Compared with a fresh Locks, not with those from before: after a lesson nothing at all may
    // be locked.
    if (locks != Locks()) return "something is still locked";
    if (!SaveLoadUtils::CanSaveProgress()) return "nothing can be saved";
    // Only a button locked since counts; one that was locked before and is free now is no fault.
    for (const std::string& name : LockedButtons())
      if (!lockedButtons.contains(name)) return name + " is still locked";
    if (!LessonNote::Lesson().empty()) return "the lesson still counts as begun";
    Possessions has = Possessions::Now();
    std::string difference;
    // Starts past the gold, at index 0, which Take checks by its amount.
    for (size_t i = 0; i < has.all.size(); ++i)
      if (i > 0 && has.all[i] != had.all[i]) difference += " " + std::string(Possessions::Names[i]);
    return difference.empty() ? "" : "he has other" + difference;
  }
};

// ---- the lessons

constexpr int GoldAgain = 10;
constexpr const char* FirstBattle = "TutorialQuest0";

// By its script. The first battle has none.
struct Lesson {
  std::string id;

  // Looked up anew each time; null when no script has this id, as with the first battle.
  const NewEvent* Script() const {
    int index = Events::GetEventIndex(id);
    return index < 0 ? nullptr : Events::NewEventsList()[index].get();
  }
  bool IsPaid() const { return Script() && TownTasks::IsTutorialQuestIsAvailable(*Script()); }
  // What passing should bring. A first time it is the second number of the quest's step if the
  // first one names piastres, and 0 if it names other goods, which Take then finds among the sums.
  int GoldFor(bool wasPaid) const {
    if (wasPaid) return GoldAgain;
    const CMD* step = Script() ? TownTasks::GetQuestCMD(*Script()) : nullptr;
    return step && step->param_int[0] == Tovar::PiastresIndex ? step->param_int[1] : 0;
  }
};

List<Lesson> AllLessons() {
  List<Lesson> lessons{{FirstBattle}};
  for (const auto& script : Events::NewEventsList())
    if (TownTasks::GetQuestCMD(*script)) lessons.push_back({script->ID});
  return lessons;
}

// ---- how he learns

enum class Manner { Attentive, Clumsy, Eager, Brief };

// Any other word, also none or "by", makes him attentive.
Manner MannerOf(std::string_view word) {
  return word == "clumsily"  ? Manner::Clumsy
         : word == "eagerly" ? Manner::Eager
         : word == "briefly" ? Manner::Brief
                             : Manner::Attentive;
}

// What he works the windows with. At sea there is nothing for the cursor to walk.
enum class Hand { Finger, Keys, Pad } hand = Hand::Finger;

bool UsesCursor() { return hand != Hand::Finger && Events::InTown; }

// Down and up with three frames each, so that the game sees both. Whatever is not Keys presses the
// pad, so this is for UsesCursor, which leaves the finger out.
void Confirm() {
  for (bool down : {true, false}) {
    hand == Hand::Keys ? InputFeed::Key(Keys::Return, down) : InputFeed::PadButton(Pad::South, down);
    Play::Frames(3);
  }
}

void Close() {
  for (bool down : {true, false}) {
    hand == Hand::Keys ? InputFeed::Key(Keys::Escape, down) : InputFeed::PadButton(Pad::East, down);
    Play::Frames(3);
  }
}

constinit Random luck("pupil");

void PressRandomKey() {
  const auto& known = SavesManager::Instance->Settings().keys;
  const int others[] = {Keys::Escape, Keys::Return, 'h', 't', 'g', 'k', 'm', 'j', ' '};
  // Draws 0 to 17: the first nine numbers take one of the keys above, the other nine one from the
  // player's settings, so each kind gets about half.
  int drawn = luck.Range(0, 2 * static_cast<int>(std::size(others)));
  int key = drawn < static_cast<int>(std::size(others))
                ? others[drawn]
                : known[luck.Range(0, static_cast<int>(std::size(known)))];
  InputFeed::Key(key, true);
  Play::Frames(luck.Range(1, 20));
  InputFeed::Key(key, false);
}

void PressRandomPadButton() {
  int button = luck.Range(0, Pad::RightStick + 1);
  InputFeed::PadButton(button, true);
  Play::Frames(luck.Range(1, 20));
  InputFeed::PadButton(button, false);
}

void TapSomewhere() {
  Vec2 size = Screen::Size();
  TryCommand("tap " + ToText(luck.Range(0, static_cast<int>(size.x))) + " " +
             ToText(luck.Range(0, static_cast<int>(size.y))));
}

void LookAway() {
  Application::SetFocused(false);
  Play::Seconds(1);
  Application::SetFocused(true);
}

// Once at each step of a lesson: a second minute there shows nothing new.
void LetMinutePass() {
  // Kept from one lesson to the next. Lesson and step together name the place, and it is noted
  // even when he does not stay.
  static std::string last;
  std::string here = LessonNote::Lesson() + LessonNote::Step();
  if (std::exchange(last, here) == here) return;
  for (int seconds = 0; IsLearning() && seconds < 60; ++seconds) Play::Seconds(1);
}

void DoWhatIsWrong() {
  for (auto mistake : {TapSomewhere, PressRandomKey, PressRandomPadButton, LookAway, LetMinutePass}) {
    // These two cost whole seconds, so they come only about once in twelve times.
    bool isRare = mistake == LookAway || mistake == LetMinutePass;
    // Asked again before each mistake, for the one before may have ended the lesson.
    if (IsLearning() && (!isRare || luck.Range(0, 12) == 0)) mistake();
    Play::Frames(2);
  }
}

// Whatever else he does, until `lesson` is over.
void PressFireDuring(const std::function<void()>& lesson) {
  constexpr int press = 4;  // frames, and so many between two of them
  // Put back at the end, and called first within the new one, so whatever hung there goes on
  // working.
  auto before = Play::afterFrame;
  Play::afterFrame = [before, frame = 0]() mutable {
    before();
    // The key changes every fourth frame: down at frame 8, up at 12, down at 16.
    if (++frame % press == 0) InputFeed::Key(' ', frame % (2 * press) == 0);
  };
  lesson();
  Play::afterFrame = before;
  // The lesson may end while the key is down, and it would stay so.
  InputFeed::Key(' ', false);
}

void Walk(char key, float seconds) {
  InputFeed::Key(key, true);
  Play::Seconds(seconds);
  InputFeed::Key(key, false);
}

}  // namespace

// First he follows his men and strikes, then he goes where the mark is.
void ActOnDeck() {
  constexpr float step = 0.3f;
  Ref<Object> goal = Explore::Singletone->NextGoal();
  // With no goal, or no figure to move, he strikes and walks ahead for a second.
  if (!goal || !Hero::figure) {
    TryCommand("hold UI_hit 0.1");
    return Walk('w', 1);
  }
  Vec3 here = Hero::figure->Position(), next = Gangway::NextStep(here, goal->Position());
  // Turned by the camera's angle, since the keys walk as the camera looks: x is to its right, z
  // ahead. With x 2 and z -1 the way is more aside than along, so he presses 'd'.
  Vec3 way = Quat::Yaw(-V_camera::CurCamera->Rot_Z) * (next - here);
  bool isAside = std::abs(way.x) > std::abs(way.z);
  Walk(isAside ? (way.x > 0 ? 'd' : 'a') : (way.z > 0 ? 'w' : 's'), step);
  // Around whatever is in his way.
  Walk("wasd"[luck.Range(0, 4)], step);
}

namespace {

void SailTo(const Object& ring) {
  // He sails by a tap on the spot of the screen where the ring shows.
  Vec3 pixel = Camera::Main()->WorldToScreen(ring.Position());
  TryCommand("tap " + ToText(std::llround(pixel.x)) + " " + ToText(std::llround(pixel.y)));
  Play::Seconds(3);
}

}  // namespace

// One move for what is on the screen. The order counts: a message lies above a page, and a page
// above the ring, so what is in front is answered first. At sea, and with a message open, keys and
// pad fall back on taps.
void DoWhatIsWanted() {
  if (UsesCursor() && IsLearning() && !V_Message::singletone->IsOpened()) {
    // A page gets its time before it is closed.
    Play::Seconds(Now::Result() ? 1.5f : 0);
    Now::Result() ? Close() : Confirm();
  } else if (V_Message::singletone->IsOpened()) {
    // The second tap, beside the window, comes only when there is no such button. "No" keeps him
    // in the lesson; LeaveLesson says "Yes" itself.
    TryCommand("tap No") || TryCommand("tap 5 400");
  } else if (Now::Result()) {
    Play::Seconds(1.5f);
    // He is also asked whether he wants to learn at all.
    TryCommand("tap Decline") || TryCommand("tap 5 400");
  } else if (Ref<Control> wanted = HudPanels::Instance->highlightInterface->Wanted()) {
    // A rudder is held.
    Ref<Button> button = wanted->Get<Button>();
    // Known by having calls for being held; a mere tap would hardly turn the ship.
    bool isRudder = button && !button->held.calls.empty();
    TryCommand((isRudder ? "hold " : "tap ") + wanted->Owner().FullName() + (isRudder ? " 1" : ""));
  } else if (Whereabouts::OnDeck()) {
    ActOnDeck();
  } else if (Ref<Object> ring = BoardingRing::NearestTo(B_Core::MyShip->Owner().Position());
             ring && !locks.isDisabledAbordage) {
    SailTo(*ring);
  } else if (NewControlling::EnemyInVISION && !Now::Map()) {
    TryCommand("captain buttons 2 fight");
  }
  // Time passes even when there was nothing to do, so loops around this move the game on.
  Play::Seconds(0.3f);
}

// The skip button only brings up a question, so it is tapped until a message is open or the lesson
// has ended by itself. After "Yes" the lesson gets 21 seconds to end.
void LeaveLesson() {
  while (IsLearning() && !V_Message::singletone->IsOpened()) {
    TryCommand("tap skipTutBtn");
    Play::Seconds(0.5f);
  }
  TryCommand("tap Yes");
  for (int seconds = 0; IsLearning(); ++seconds) {
    if (seconds > 20) throw GameError("there is no way out");
    Play::Seconds(1);
  }
}

// ---- one lesson

namespace {

void ReadPages() {
  while (Now::Result()) DoWhatIsWanted();
}

void GoWhereItBegins(const Lesson& lesson) {
  if (lesson.id == FirstBattle) {
    RunCommand("town");
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    return RunCommand("until Blackscreen Object.active = false 300");
  }
  RunCommand("town t_academy_name");
  Play::Seconds(2);
  ReadPages();
}

void Begin(const Lesson& lesson) {
  // A lesson with a script is begun through the events, as its town task; the first battle
  // directly. Either may take some moves, such as a page to be read, before it counts as running.
  lesson.Script() ? Events::Singletone->EnableQuest(lesson.id) : void(AbstractQuest::Begin(lesson.id));
  for (int times = 0; !IsLearning(); ++times) {
    if (times > 30) throw GameError(lesson.id + " does not begin");
    DoWhatIsWanted();
  }
}

std::string WhereHeSticks() {
  Ref<Control> wanted = HudPanels::Instance->highlightInterface->Wanted();
  return LessonNote::Step() + ", " +
         (wanted ? "with the ring on " + wanted->Owner().FullName() : "with no ring");
}

// For a brief pupil `thoughts` is the number of moves before he leaves: 0 leaves at once. A lesson
// that ends earlier is simply over. For the others the limit of 600 tells a lesson that hangs from
// a long one.
void TakePart(const Lesson& lesson, Manner manner, int thoughts) {
  constexpr int mostThoughts = 600;
  for (int thought = 0; IsLearning(); ++thought) {
    if (manner == Manner::Brief && thought == thoughts) return LeaveLesson();
    if (manner == Manner::Clumsy) DoWhatIsWrong();
    // His mistakes may have ended it.
    if (IsLearning()) DoWhatIsWanted();
    if (thought == mostThoughts) throw GameError(lesson.id + " never ends: " + WhereHeSticks());
  }
}

void Take(const Lesson& lesson, Manner manner, int thoughts = 0) {
  GoWhereItBegins(lesson);
  // The next hour, which brings something to most scripts, shall not strike right before the lesson, or
  // after.
  float& hour = SavesManager::Profile()->map.time;
  // From 13.9 back to 13.0, which leaves nearly a full hour.
  hour = std::floor(hour);
  // Only now, with the way there and its pages behind him, so that what they changed is not laid
  // to the lesson.
  Captain captain;
  // Read before he begins, for passing the lesson changes it.
  bool wasPaid = lesson.IsPaid();
  Begin(lesson);
  auto takePart = [&] { TakePart(lesson, manner, thoughts); };
  manner == Manner::Eager ? PressFireDuring(takePart) : takePart();
  Play::Seconds(4);
  ReadPages();
  OpenScreens::Call_BACK_All();
  Play::Frames(2);
  int gain = SavesManager::Profile()->piastresAmount - captain.gold;
  // No gain is fine, as when he left or was paid in goods. Otherwise it must be the exact sum: the
  // reward the first time, 10 when it had been paid already. A reward given twice fails here.
  if (gain != 0 && gain != lesson.GoldFor(wasPaid)) throw GameError(lesson.id + " pays " + ToText(gain));
  std::cout << lesson.id << (gain ? " is passed" : " is over") << std::endl;
  // That it is paid is all that may be new among his tasks, and what it pays among his goods. A better man
  // makes a better ship.
  if (!wasPaid && lesson.IsPaid())
    for (size_t paid : {Captain::Goods, Captain::Damage, Captain::Tasks})
      captain.had.all[paid] = Possessions::Now().all[paid];
  // What was allowed above has been copied into `had`, so only other changes are left to find.
  std::string wrong = captain.WhatIsWrong();
  if (!wrong.empty()) throw GameError("after " + lesson.id + " " + wrong);
}

}  // namespace

// An id is told from a manner by its underscore, or by being that of the first battle, so "learn
// t_quest_1 briefly" takes one lesson and "learn briefly" all of them.
void Learn(Words& words) {
  List<Lesson> lessons = AllLessons();
  if (words.Peek().find('_') != std::string_view::npos || words.Peek() == FirstBattle)
    lessons = {{words.Next("a lesson")}};
  std::string word = words.AtEnd() ? "" : words.Next("clumsily, eagerly, briefly or by");
  Manner manner = MannerOf(word);
  // It outlives a call, so an earlier "by pad" must not carry over.
  hand = Hand::Finger;
  if (word == "by") hand = words.Next("keys or pad") == "keys" ? Hand::Keys : Hand::Pad;
  for (const Lesson& lesson : lessons) {
    // The steps grow: he leaves after 0, 1, 2, 4, 7, 11, 17 and 26 moves, closer together at the
    // start.
    if (manner == Manner::Brief)
      for (int thoughts = 0; thoughts < 40; thoughts += 1 + thoughts / 2) Take(lesson, manner, thoughts);
    else
      Take(lesson, manner);
  }
}
