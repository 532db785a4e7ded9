/*
 * Opens the game's own windows with the texts of the scripts, one language at a time, and measures
 * whether they fit without scrolling. TextsWithoutRoom sets the language and the town, then gives
 * each script to a Reader, which walks the steps and picks the window by the type of the step. A
 * helper opens that window, measures it and closes it again, and Expect writes a line when the
 * text was too large. The windows are singletons of the running scene, so a check must leave its
 * window closed for the next one.
 */
#include "tools/play_scripts/page_room.h"

#include <functional>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/events/journal.h"
#include "game/events/m_event_result_win.h"
#include "game/events/town_task.h"
#include "game/loc/text_tables.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/landing_kinds.h"
#include "game/ui/v_message.h"

using enum CommandTypes;

namespace {

// In a harbour the captain stands beside the page, which is narrower then. Legends are read at sea.
float OffsetOf(const NewEvent& script) {
  constexpr float besideCaptain = -164;
  // A way belongs to the story before its slash: "Frac_4/yes" is looked up as "Frac_4". Without a
  // slash find gives npos, and substr keeps the whole id.
  const std::string story = script.ID.substr(0, script.ID.find('/'));
  return Events::NewEventsList()[Events::GetEventIndex(story)]->IS_LEGEND ? 0 : besideCaptain;
}

bool HasRoom(const Label& label) {
  // Rounding may make a block slightly larger than its place, so one unit more is let through: a
  // room of 300 takes 301, but not 301.5.
  constexpr float unseen = 1;
  Vec2 room = label.Rectangle().Size(), size = label.Block().size;
  return size.x <= room.x + unseen && size.y <= room.y + unseen;
}

// With its title and the words on its buttons.
bool ShowsAll(const Object& window) {
  for (const Ref<ScrollView>& text : window.GetAllBelow<ScrollView>())
    if (text->HidesAnything()) return false;
  // Labels inside a scroll view are left out here, because the view has already answered for them
  // above.
  for (const Ref<Label>& label : window.GetAllBelow<Label>())
    if (!label->Owner().GetAbove<ScrollView>() && !HasRoom(*label)) return false;
  return true;
}

// Gives the first label whose object has this name. It throws rather than returning nothing, so
// callers use the reference without a check.
Label& Find(const Object& page, std::string_view name) {
  for (const Ref<Label>& label : page.GetAllBelow<Label>(Among::All))
    if (label->Owner().Name() == name) return *label;
  throw GameError("there is no place for " + std::string(name));
}

// In the list of a town.
bool HasRoomOnLetter(const std::string& title) {
  // Measured on a copy of its own, which is destroyed before returning, so no letter stays behind
  // in the world.
  Ref<Object> letter = World::Copy(*Assets::Load<Template>("Town/letter"));
  Label& label = Find(*letter, "TaskTitle");
  label.SetText(V_Localization::GetTextLang(title));
  bool hasRoom = HasRoom(label);
  World::DestroyNow(letter);
  return hasRoom;
}

// The newest note stands below the older ones, and is seen first.
bool HasRoomInJournal(const std::string& key) {
  const Label& note = Find(*Journal::singletone->Task, "NewestNote");
  std::string text = TextFormatting::InInk(V_Localization::GetTextLines({key}));
  float height = note.Owner().GetAbove<ScrollView>()->Rectangle().Height();
  // The note itself is not changed: its format and width are enough to work out how high the text
  // would wrap. Only the height is compared, with the visible part of the scroll view.
  return PreferredTextSize(text, note.Format(), note.Rectangle().Width()).y <= height;
}

// `show` has to open V_Message. The answer is taken before Close, while the window still holds the
// text.
bool HasRoomInMessage(const std::function<void()>& show) {
  V_Message& message = *V_Message::singletone;
  show();
  bool hasRoom = ShowsAll(message.Owner());
  message.Close();
  return hasRoom;
}

// Reads one script. It keeps references to the source and to the list of faults, so both must
// outlive it. The steps come from the game's script and the places from the source, and the same
// index serves both, so their steps must match.
class Reader {
 public:
  Reader(const SourceScript& source, List<std::string>& crowded)
      : source(source),
        script(Events::NewEventsList()[Events::GetEventIndex(source.event.ID)]),
        crowded(crowded) {}

  void Read() {
    // Only a quest with something left to do is checked on the letter. `step` is still 0 here, so
    // a title without room is told at the first step.
    bool isOnLetter = script->HAVE_QWEST && !RestOfQuest(script->ID).empty();
    if (isOnLetter) Expect(script->NAME, HasRoomOnLetter(script->NAME));
    // The loop counts with the field, since Expect, ReadPage and HasRoomOnPage need to know the
    // current step.
    for (step = 0; step < script->SCR.Count(); ++step) ReadStep(script->SCR[step]);
  }

 private:
  void Expect(const std::string& text, bool hasRoom) {
    if (hasRoom) return;
    std::string_view language = TextTables::Languages[static_cast<int>(V_Localization::Language())].name;
    crowded.push_back(source.lines[step].Place() + ": " + text + " has no room in " + std::string(language));
  }

  void ReadStep(const CMD& cmd) {
    const List<std::string>& texts = cmd.param_str;
    switch (cmd.type) {
      case ShowWindow:
      case ShowWindowWithMultipleStrings:
      case ShowMultiOptionalWindow:
        for (const std::string& text : texts)
          if (!text.empty()) ReadPage(text);
        return;
      case ShowChoiceWinMessage:
        // The question is texts[0], and its two answers are texts[2] and texts[4]. A first answer
        // that isn't empty makes HasRoomOnPage open the page with a choice.
        return Expect(texts[0], HasRoomOnPage({.OverrideTextAccept = texts[0]}, texts[2], texts[4]));
      case ShowChoiceWindow:
        return ReadChoice(texts);
      case MakeNoteInJournal:
        return Expect(texts[0], HasRoomInJournal(texts[0]));
      case MultiPhaseSeaBattle:
        // Messages inside a battle are told at the place of the battle's step, not at that of the
        // single task.
        for (const WaterFightTasks& task : cmd.waterMultiPhase->tasks)
          if (task.type == WaterFightTasksType::ShowMessage)
            Expect(task.paramString[0],
                   HasRoomInMessage([&] { V_Message::ShowStory(script->NAME, task.paramString[0]); }));
        return;
      case TreasureLandGameplay:
        return ReadLandings();
      case GoQuestLanding:
        for (const LandTaskCondition& task : cmd.landTasks->conditions) ReadTask(task);
        return;
      default:
        return;
    }
  }

  void ReadTask(const LandTaskCondition& task) {
    if (task.type == LandTaskTypes::ShowMessage)
      Expect(task.valueName, HasRoomInMessage([&] { V_Message::ShowStory(script->NAME, task.valueName); }));
    if (task.type == LandTaskTypes::ShowMultiChoiceWindow) ReadChoice(task.stringParams);
  }

  void ReadChoice(const List<std::string>& texts) {
    // The three answers are at 2, 4 and 6, so the list needs at least seven entries. The handlers
    // are empty because no button is pressed here.
    Expect(texts[0], HasRoomInMessage([&] {
             V_Message::ShowMessageChoice(texts[0], texts[2], texts[4], texts[6], {}, {}, {});
           }));
  }

  void ReadPage(const std::string& text) {
    // Only a page on the first step of a script allows declining.
    Expect(text, HasRoomOnPage({.AllowDecline = step == 0,
                                .OverrideTextAccept = V_Localization::GetTextLines({text})}));
  }

  // Each kind tells how it went.
  void ReadLandings() {
    for (const LandingKind& kind : LandingKind::All()) {
      // A kind with the number 3 is read as "Land_Win_3" under the title "Land_Title_3".
      std::string number = ToText(static_cast<int>(kind.name)), text = "Land_Win_" + number;
      Expect(text, HasRoomInMessage([&] { V_Message::ShowStory("Land_Title_" + number, text); }));
    }
  }

  bool HasRoomOnPage(M_Event_ResultWin::TextPage page, const std::string& first = {},
                     const std::string& second = {}) {
    M_Event_ResultWin& window = *M_Event_ResultWin::singletone;
    page.offsetX = OffsetOf(*script);
    // While the page is open, the script and step stand as the ones asking. They are cleared
    // afterwards, because Playthrough::AnswerWindow takes a set ShowText_Event for a question that
    // it has to answer.
    Events::ShowText_Event = script;
    Events::ShowText_EXE = step;
    first.empty() ? window.SHOW_TEXT_WIN(page) : window.SHOW_TEXT_WIN_CHOICE(first, second, page, {}, {});
    bool hasRoom = ShowsAll(*window.MySelf);
    // The page is hidden without pressing a button, so the script does not go on.
    window.MySelf->SetActive(false);
    Events::ShowText_Event = nullptr;
    return hasRoom;
  }

  const SourceScript& source;
  std::shared_ptr<NewEvent> script;
  List<std::string>& crowded;
  int step = 0;
};

}  // namespace

List<std::string> TextsWithoutRoom(const List<SourceScript>& sources, GameLanguage language) {
  List<std::string> crowded;
  // The former language comes back after the last script, so measuring several languages in a row
  // leaves the game as it was for the playthrough.
  GameLanguage before = V_Localization::Language();
  V_Localization::SetLang(language);
  Events::InTown = true;
  for (const SourceScript& source : sources) Reader(source, crowded).Read();
  Events::LeaveTown();
  V_Localization::SetLang(before);
  return crowded;
}
