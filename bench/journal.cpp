/*
 * Plays two parts, depending on the arguments. With one, the program opens the game, fills the
 * book and prints six bare times; without one, it gives its own path to LeastOfRuns and reports
 * from the six numbers it gets back. The order of the calls in Read must therefore match the
 * indices in main.
 */
#include <cstdio>
#include <cstdlib>

#include "bench/first_sight.h"
#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/events/journal.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ui/hud/new_ui_aditional.h"

// What it costs to open the journal, and each of its subjects, with 400 scripts, most of them tasks, 1,200
// stacks of goods and all harbours known, beyond an ordinary frame. Processor time of the game's thread.

namespace {

constexpr int Scripts = 400, Stacks = 1200, Subjects = 5;

void FillBook() {
  const List<std::shared_ptr<NewEvent>>& known = Events::NewEventsList();
  List<NewEvent> scripts;
  for (const std::shared_ptr<NewEvent>& script : known) scripts.push_back(script->Copy());
  // Adds nothing if the game already has 400 scripts. The count at that moment gives each added
  // task an ID of its own: after 150 scripts comes "task150", then "task151".
  while (scripts.Count() < Scripts) {
    CMD note{.type = CommandTypes::MakeNoteInJournal, .DO = true, .param_str = {"journal_no_tasks"}};
    CMD wait{.type = CommandTypes::WaitHours, .WAIT = true, .param_int = {1}};
    NewEvent task{.ID = "task" + ToText(scripts.Count()),
                  .NAME = "journal",
                  .HAVE_QWEST = true,
                  .SCR = {note, note, wait}};
    task.ENABLE = 1;
    scripts.push_back(std::move(task));
  }
  Events::SetAsset(std::move(scripts));
  Events::Singletone->NEW_DisablingEnablingEventsPoint();

  SaveDataProfile& profile = *SavesManager::Profile();
  const auto& goods = TowarListLoad::singletone->Tovars;
  // i counts the stacks filled and stack walks through the places, so goods already aboard are
  // kept. It stops early when the profile has no more places.
  for (int i = 0, stack = 0; i < Stacks && stack < profile.StackCount(); ++stack) {
    if (profile.itemCount[stack] > 0) continue;
    // Reads i before the next line raises it: the first stack gets product 0 and one piece, the
    // second product 1 and two pieces.
    profile.itemProduct[stack] = i % goods.Count();
    profile.itemCount[stack] = ++i;
    profile.itemWhere[stack] = SaveDataProfile::Hold;
  }
  for (const std::shared_ptr<NewEvent>& script : known)
    if (!script->SCR.empty() && script->SCR[0].type == CommandTypes::Town)
      profile.AddTovarUNIVERSAL(TowarListLoad::I_was_Here->_SysIndex, 1, script->SaveIndex, false, false);
}

// Prints an ordinary frame, the one that opens the journal, and one for each further subject.
int Read() {
  if (!OpenSea()) return 1;
  FillBook();
  for (int i = 0; i < 300; ++i) ShowFrame();
  auto after = [](auto act) {
    // The act and the frame after it are timed together, since a page may do its work only when it
    // is next shown.
    std::printf("%f\n", Milliseconds([&] {
                  act();
                  ShowFrame();
                }));
    // Untimed, so that what one act leaves to later frames does not fall into the next
    // measurement.
    for (int i = 0; i < 30; ++i) ShowFrame();
  };
  // Doing nothing gives the ordinary frame, which main subtracts from the others.
  after([] {});
  after([] { NEW_UI_aditional::singletne->Call_Journal(); });
  for (int subject = 1; subject < Subjects; ++subject) after([=] { Journal::singletone->OpenPage(subject); });
  Window::Close();
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  if (count > 1) return Read();
  // 1 + 5 numbers: index 0 is the ordinary frame, 1 the opening, and 2 to 5 are subjects 1 to 4.
  auto least = LeastOfRuns<1 + Subjects>(arguments[0]);
  std::printf("with %d scripts and %d stacks of goods, beyond an ordinary frame of %.2f ms:\n", Scripts,
              Stacks, least[0]);
  std::printf("  %.2f ms to open the journal\n", least[1] - least[0]);
  for (int subject = 1; subject < Subjects; ++subject)
    std::printf("  %.2f ms to turn to subject %d\n", least[1 + subject] - least[0], subject);
}
