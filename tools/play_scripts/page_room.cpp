#include "tools/play_scripts/page_room.h"

#include <functional>

#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/object.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/events/journal.h"
#include "game/events/m_event_result_win.h"
#include "game/loc/text_tables.h"
#include "game/loc/v_localization.h"
#include "game/ui/v_message.h"

using enum CommandTypes;

namespace {

// In a harbour the captain stands beside the page, which is narrower then. Legends are read at sea.
float OffsetOf(const NewEvent& script) {
  constexpr float besideCaptain = -164;
  const std::string story = script.ID.substr(0, script.ID.find('/'));
  return Events::NewEventsList()[Events::GetEventIndex(story)]->IS_LEGEND ? 0 : besideCaptain;
}

bool HasRoom(const Label& label) {
  constexpr float unseen = 1;
  Vec2 room = label.Rectangle().Size(), size = label.Block().size;
  return size.x <= room.x + unseen && size.y <= room.y + unseen;
}

// With its title and the words on its buttons.
bool ShowsAll(const Object& window) {
  for (const Ref<ScrollView>& text : window.GetAllBelow<ScrollView>())
    if (text->HidesAnything()) return false;
  for (const Ref<Label>& label : window.GetAllBelow<Label>())
    if (!label->Owner().GetAbove<ScrollView>() && !HasRoom(*label)) return false;
  return true;
}

// The newest note stands below the older ones, and is seen first.
const Label& NewestNote() {
  for (const Ref<Label>& label : Journal::singletone->Task->GetAllBelow<Label>(Among::All))
    if (label->Owner().Name() == "NewestNote") return *label;
  throw GameError("the journal has no place for notes");
}

class Reader {
 public:
  explicit Reader(const SourceScript& source)
      : source(source), script(Events::NewEventsList()[Events::GetEventIndex(source.event.ID)]) {}

  List<std::string> Read() {
    GameLanguage before = V_Localization::Language();
    Events::InTown = true;
    for (const TextTables::Language& language : TextTables::Languages) {
      V_Localization::SetLang(static_cast<GameLanguage>(&language - TextTables::Languages));
      for (step = 0; step < script->SCR.Count(); ++step) ReadStep(script->SCR[step], language.name);
    }
    Events::LeaveTown();
    V_Localization::SetLang(before);
    return faults;
  }

 private:
  void ReadStep(const CMD& cmd, std::string_view language) {
    const List<std::string>& texts = cmd.param_str;
    auto expect = [&](const std::string& text, bool hasRoom) {
      if (!hasRoom)
        faults.push_back(source.lines[step].Place() + ": " + text + " has no room in " +
                         std::string(language));
    };
    switch (cmd.type) {
      case ShowWindow:
      case ShowWindowWithMultipleStrings:
      case ShowMultiOptionalWindow:
        for (const std::string& text : texts)
          if (!text.empty())
            expect(text, HasRoomOnPage({.AllowDecline = step == 0, .OverrideTextAccept = text}));
        return;
      case ShowChoiceWinMessage:
        return expect(texts[0], HasRoomOnPage({.OverrideTextAccept = texts[0]}, texts[2], texts[4]));
      case ShowChoiceWindow:
        return expect(texts[0], HasRoomInMessage([&] {
                        V_Message::ShowMessageChoice(texts[0], texts[2], texts[4], texts[6], {}, {}, {});
                      }));
      case MakeNoteInJournal:
        return expect(texts[0], HasRoomInJournal(texts[0]));
      case MultiPhaseSeaBattle:
        for (const WaterFightTasks& task : cmd.waterMultiPhase->tasks)
          if (task.type == WaterFightTasksType::ShowMessage)
            expect(task.paramString[0],
                   HasRoomInMessage([&] { V_Message::ShowStory(script->NAME, task.paramString[0]); }));
        return;
      default:
        return;
    }
  }

  bool HasRoomOnPage(M_Event_ResultWin::TextPage page, const std::string& first = {},
                     const std::string& second = {}) {
    M_Event_ResultWin& window = *M_Event_ResultWin::singletone;
    page.offsetX = OffsetOf(*script);
    Events::ShowText_Event = script;
    Events::ShowText_EXE = step;
    first.empty() ? window.SHOW_TEXT_WIN(page) : window.SHOW_TEXT_WIN_CHOICE(first, second, page, {}, {});
    bool hasRoom = ShowsAll(*window.MySelf);
    window.MySelf->SetActive(false);
    Events::ShowText_Event = nullptr;
    return hasRoom;
  }

  static bool HasRoomInMessage(const std::function<void()>& show) {
    V_Message& message = *V_Message::singletone;
    show();
    bool hasRoom = ShowsAll(message.Owner());
    message.Close();
    return hasRoom;
  }

  static bool HasRoomInJournal(const std::string& key) {
    const Label& note = NewestNote();
    std::string text = TextFormatting::InInk(V_Localization::GetTextLines({key}));
    float width = note.Rectangle().Width(),
          height = note.Owner().GetAbove<ScrollView>()->Rectangle().Height();
    return PreferredTextSize(text, note.Format(), width).y <= height;
  }

  const SourceScript& source;
  std::shared_ptr<NewEvent> script;
  int step = 0;
  List<std::string> faults;
};

}  // namespace

List<std::string> TextsWithoutRoom(const SourceScript& source) { return Reader(source).Read(); }
