/*
 * Turns a line of a script into a deed: RunCommand finds its first word in one of two tables and
 * hands the other words to the function that stands there. The tables hold the help as well, so
 * ListCommands prints from the same rows. Handlers take what they need from Words in order, and
 * throw GameError when something cannot be done; TryCommand turns that into false. Exceptions in
 * the game itself are another matter: the log counts them, and HasThrown tells whether there are
 * more than the script has excused.
 */
#include "tools/drive/commands.h"

#include <algorithm>
#include <filesystem>
#include <iostream>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/assets/asset.h"
#include "engine/base/date.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/data/files.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/by_press.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/life.h"
#include "engine/scene/scene.h"
#include "engine/scene/state_hash.h"
#include "engine/scene/world.h"
#include "game/services/games_service.h"
#include "game/services/local_notification.h"
#include "game/services/reminder_list.h"
#include "game/store/ads/handbills.h"
#include "tools/drive/ashore.h"
#include "tools/drive/askers.h"
#include "tools/drive/captain.h"
#include "tools/drive/condition.h"
#include "tools/drive/equip.h"
#include "tools/drive/evening.h"
#include "tools/drive/finger.h"
#include "tools/drive/first_words.h"
#include "tools/drive/legible.h"
#include "tools/drive/online.h"
#include "tools/drive/play.h"
#include "tools/drive/pupil.h"
#include "tools/drive/reach.h"
#include "tools/drive/reports.h"
#include "tools/drive/scripts.h"
#include "tools/drive/seat.h"
#include "tools/drive/spawn.h"
#include "tools/drive/stage.h"
#include "tools/drive/target.h"
#include "tools/drive/thumbs.h"
#include "tools/drive/till.h"
#include "tools/drive/uncovered.h"
#include "tools/drive/voyager.h"
#include "tools/drive/words.h"

namespace {

void SetSeed(Words& words) {
  uint64_t named = static_cast<uint64_t>(words.NextInt("a seed"));
  // No two captains have the same luck.
  constexpr uint64_t apart = 1000;
  // A seed from the wishes replaces the script's, which is read all the same so that no word is
  // left over. For seed 7, the captain with number 2 starts from 7 + 1000 * 2 = 2007.
  Random::Seed(wishes.seed.value_or(named) + apart * static_cast<uint64_t>(Seat::Number()));
}

void SetDate(Words& words) {
  std::string text = words.Next("a date");
  auto date = Date::Parse(text);
  if (!date) throw GameError("a date looks like 2030-05-01T12:00, not " + text);
  Clock::Set(*date);
}

void ChoosePlayer(Words& words) {
  // Set once, at the first call, before the folder is changed below. Read anew each time, it would
  // build a second player's folder on the name of the first one's instead of beside it.
  static const std::string home = Application::DataFolder();
  Application::SetDataFolder(home + "player-" + words.Next("a name"));
}

void ChooseDevice(Words& words) {
  ChoosePlayer(words);
  // The folders of all devices lie beside each other, so `../cloud` leads from each of them to the
  // same place. ChoosePlayer must come first, because it sets the data folder that both lines
  // start from.
  Files::Write(Application::DataFolder() + GamesService::AccountFile, "../cloud\n");
  Files::MakeFolder(Application::DataFolder() + "../cloud");
}

void WaitUntil(Words& words) {
  std::string last = words.Last("the most frames to wait");
  auto most = ParseInt(last);
  if (!most) throw GameError("the most frames to wait should stand at the end, not " + last);
  std::string reason;
  // The condition is tried before any frame has passed, and then after each one: 600 means up to
  // 601 tries over 600 frames, and 0 a single try on the spot.
  for (int frame = 0; frame <= *most; ++frame) {
    if (frame > 0) Play::Frames(1);
    // WhyNot uses up the words it reads, so each try works on a copy. Once the condition holds,
    // the used copy goes back into words, and RunCommand finds nothing left over.
    Words condition = words;
    try {
      reason = WhyNot(condition);
    } catch (const GameError& error) {
      // An error does not end the waiting, as what is named may only appear later. The last reason
      // is told if time runs out.
      reason = error.what();
    }
    if (reason.empty()) {
      words = condition;
      return;
    }
  }
  throw GameError("waited in vain: " + reason);
}

void Expect(Words& words) {
  std::string reason = WhyNot(words);
  if (!reason.empty()) throw GameError(reason);
}

void SetSize(Words& words) {
  // Read in a statement of its own, because C++ does not fix the order in which the arguments of a
  // call are worked out: both in one call could swap width and height.
  int width = words.NextInt("a width");
  Screen::SetSize(width, words.NextInt("a height"));
}

void HideEdges(Words& words) {
  Vec2 low, high;
  for (float* edge : {&low.x, &low.y, &high.x, &high.y}) *edge = words.NextNumber("pixels");
  // Screen wants the lower left corner and the size that remains. In a window of 1280 by 720, `90
  // 40 0 0` gives the corner (90, 40) and the size 1190 by 680. The window is measured now, so a
  // `size` line has to come before this one.
  Screen::SetSafeArea({low, Screen::WindowSize() - low - high});
}

void PressKey(Words& words) {
  std::string name = words.Next("a key");
  int key = Keys::FromName(name);
  if (key < 0) throw GameError("no key is called " + name);
  InputFeed::Key(key, words.NextSwitch("down", "up"));
}

const ComponentType& TypeCalled(const std::string& name) {
  const ComponentType* type = ComponentType::Find(name);
  if (!type) throw GameError("no component class is called " + name);
  return *type;
}

void AddComponent(Words& words) {
  Ref<Object> object = Find(words.Next("an object"));
  object->Add(TypeCalled(words.Next("a component class")));
}

// The first component of that class, a running one before others.
Component& Instance(const ComponentType& type) {
  for (Among among : {Among::Active, Among::All})
    for (Component& component : World::Range<Component, Component>(World::TypeList(type), among))
      return component;
  throw GameError(std::string("there is no ") + type.Name());
}

// What the operation takes decides how the rest of the line is read: as the name of an object for
// a link, otherwise as text for the operation's own reader. Where it takes nothing, the words are
// left alone, and RunCommand then complains of any that remain.
Argument NextArgument(const Operation& operation, Words& words) {
  if (!operation.takes) return {};
  std::string text = words.Rest("its value");
  return operation.takes->IsLink() ? Argument(Find(text)) : operation.read(text);
}

void CallOperation(Words& words) {
  ByPress byPress;  // as a control would do it
  Ref<Object> object;
  if (!words.AtEnd() && words.Peek().find('.') == std::string_view::npos)
    object = Find(words.Next("an object"));
  std::string name = words.Next("an operation, such as UI_Hold.SelectAmount,");
  std::string owner = name.substr(0, name.find('.'));
  // Below a named object, a component that is switched off will do as well. Without an object,
  // Instance throws rather than come back empty, so found is null only where object is set and the
  // message can name it.
  Component* found = object ? object->GetBelow(TypeCalled(owner), Among::All) : &Instance(TypeCalled(owner));
  if (!found) throw GameError("there is no " + owner + " on or below " + object->FullName());
  Component& component = *found;
  // In UI_Hold.SelectAmount the owner has 7 characters, and the operation's name starts at 8. A
  // name without a dot is all owner: min then stops at its end and an empty name is looked up,
  // where substr would otherwise throw std::out_of_range.
  const Operation* operation =
      component.Type().Fields().FindOperation(name.substr(std::min(owner.size() + 1, name.size())));
  if (!operation) throw GameError("there is no operation " + name);
  Argument argument = NextArgument(*operation, words);
  Guarded(name, [&] { operation->run(&component, argument); });
}

void SetField(Words& words) {
  Target target(words);
  target.Set(words.AtEnd() ? "" : words.Rest("a value"));
}

void PrintField(Words& words) {
  Target target(words);
  std::cout << target.Name() << " = " << target.Print() << std::endl;
}

// Goes down depth first, two blanks further in at each step. What is switched off is marked, not
// left out, and its children are listed too.
void PrintTree(const Object& object, int depth = 0) {
  std::cout << std::string(static_cast<size_t>(depth) * 2, ' ') << object.Name();
  for (const Component* component : object.Components())
    std::cout << ' ' << component->Type().Name() << (component->IsEnabled() ? "" : " (off)");
  std::cout << (object.IsActive() ? "\n" : " - off\n");
  for (int i = 0; i < object.ChildCount(); ++i) PrintTree(*object.Child(i), depth + 1);
}

void ShowTree(Words& words) {
  if (!words.AtEnd()) return PrintTree(*Find(words.Next("an object")));
  for (const Scene* scene : Life::Scenes())
    for (const Ref<Object>& root : scene->Roots()) PrintTree(*root);
}

void Draw(Words& words) {
  std::string file = words.Next("a file");
  // The file's name is read first, so that the line is in order even when no picture is wanted.
  // With a limit of 1 the first shot passes and leaves 0; the next one finds 0 and returns.
  if (wishes.pictures-- <= 0) return;
  if (auto folder = std::filesystem::path(file).parent_path(); !folder.empty())
    std::filesystem::create_directories(folder);
  if (!Picture::Shot(file)) throw GameError("no picture could be drawn");
  // From here on, what is about to be seen need not be read ahead.
  if (wishes.pictures == 0) Graphics::Close();
}

// std::hex stays in force on the stream, so std::dec has to follow, or later numbers would be
// printed in hexadecimal too.
void PrintHash(Words&) { std::cout << "state " << std::hex << StateHash() << std::dec << std::endl; }

// Leaves the game paused, for a `resume` line to end. One frame passes before the reminders are
// read, so that those planned in it are in the list.
void Pause(Words&) {
  Application::SetPaused(true);
  Play::Frames(1);
  for (const Reminder& reminder : LocalNotification::Planned())
    std::cout << "reminder " << reminder.time.ToLocal().Print("yyyy-MM-dd HH:mm") << ' ' << reminder.title
              << ": " << reminder.text << std::endl;
}

void BringHandbill(Words& words) {
  if (words.AtEnd()) return Handbills::BringOne();
  words.Next("uninvited");
  Handbills::uninvited = 1;
}

void Close(Words&) {
  Application::Close();
  if (!Application::IsOver()) Play::Frames(1);
}

void Kill(Words&) {
  // std::_Exit runs no destructors and no exit handlers, which makes this a sudden end. It need
  // not flush streams either, so what has been printed must be flushed by hand.
  std::cout.flush();
  std::_Exit(0);
}

// Exceptions up to this one are what the script expected.
int excused = 0;

// The text need only be a part of the last exception's message. Once it fits, all exceptions up to
// now are excused, not just that one.
void ExpectException(Words& words) {
  std::string text = words.Rest("a text");
  if (!HasThrown()) throw GameError("nothing was thrown");
  if (EngineLog::LastException().find(text) == std::string::npos)
    throw GameError("it was " + EngineLog::LastException());
  excused = EngineLog::ExceptionCount();
}

// One row of a table. The usage is example and key at once: whatever stands before its first blank
// is the name that lines are matched with.
struct Command {
  const char* usage;  // its first word is the command
  const char* purpose;
  void (*run)(Words&);

  std::string_view Name() const {
    return std::string_view(usage).substr(0, std::string_view(usage).find(' '));
  }
  std::string Help() const {
    std::string text = usage;
    // Purposes line up at column 34, or stand two blanks behind a longer usage: `frames 120` is
    // filled up from 10 characters to 34, while a usage of 40 becomes 42.
    text.resize(std::max<size_t>(text.size() + 2, 34), ' ');
    return text + purpose + '\n';
  }
};

// How the game shall start. These stand at the head of a script, or where it begins anew.
const Command setup[] = {
    {"data FOLDER", "where saves and preferences go, else a new empty folder",
     [](Words& w) { Application::SetDataFolder(w.Next("a folder")); }},
    {"player NAME", "a data folder of his own: he begins with a new captain", ChoosePlayer},
    {"device NAME", "a data folder of its own, signed in to a cloud that all devices share", ChooseDevice},
    {"content FOLDER", "what the game is made of, else that beside the program",
     [](Words& w) { Assets::SetRoot(w.Next("a folder")); }},
    {"scene NAME", "a scene to begin with, else Game, at sea; a player begins with Loader",
     [](Words& w) { Play::SetScene(w.Next("a scene")); }},
    {"scripts FILE", "instead of the game's own, in the words of theirs; or none, but for harbours and forts",
     TakeScripts},
    {"seed 7", "the start of all chance", SetSeed},
    {"size 2340 1080", "the screen in pixels, else 1280 720", SetSize},
    {"notch 90 40 0 0", "pixels that are hidden at the left, bottom, right and top edge", HideEdges},
    {"date 2030-05-01T13:00", "the start of the calendar, else this one", SetDate},
    {"ashore TheFieryPaths 1", "the kind of the next treasure landing; and what stands above its gate",
     WantLanding},
    {"online", "a time server answers; else the game has no network", [](Words&) { GoOnline(); }},
    {"till payments", "a payment server, which the player has named; or by pay-form, or web-shop", OpenTill},

    {"captains Anne Bert",
     "at the head: each has a game of his own, and they can meet in a room. `Anne:` or "
     "`all:` begins what they do",
     [](Words&) { throw GameError("this stands in the first line"); }},
    {"line 150 5", "milliseconds from captain to captain, and the percentage that gets lost on each way",
     Seat::MakeLinePoor},
    {"no-relay", "nobody answers until a captain opens one; else there is one somewhere",
     Seat::TakeRelayAway},
};

// Several rows may share a name, as those of `captain` and `learn` do, to explain more than one
// use. The search stops at the first of them, so such rows must all name the same function, which
// tells the uses apart by the words that follow.
const Command commands[] = {
    {"frames 120", "let time pass: sixtieths of a second",
     [](Words& w) { Play::Frames(w.NextInt("a number")); }},
    {"busy 5", "the machine draws only so many frames a second from now on; `frames` counts these",
     [](Words& w) { Play::SetFramesPerSecond(std::max(1, w.NextInt("a number"))); }},
    {"seconds 2.5", "let time pass", [](Words& w) { Play::Seconds(w.NextNumber("a number")); }},
    {"until CONDITION 600", "let time pass until it holds, at most so many frames", WaitUntil},
    {"before-island IslLost 2", "the ship lies before this landing of an island of the New World",
     LieBeforeIsland},
    {"land IslLost 2", "the same, and the captain steps ashore", LandOnIsland},
    {"expect CONDITION", "PATH, PATH active, PATH gone, PATH framed, or PATH Component.field >= 10", Expect},
    {"legible",
     "in every language all texts can be read on a phone; `legible list` only prints those that cannot",
     ExpectLegible},
    {"reach",
     "whatever a finger could press now, the pad can press too; `reach list` only prints what it cannot",
     ExpectReach},
    {"uncovered",
     "on every shape of screen and in every language nothing lies on a button, a text or a sign, whatever "
     "news "
     "comes; `uncovered list` only prints what does",
     ExpectUncovered},
    {"throws TEXT", "the line before has thrown an exception, as it should", ExpectException},

    {"tap PLACE", "a finger; a place is an object, a sign of the chart, or pixels from the bottom left", Tap},
    {"tap-anything 60", "for so many seconds, whatever can be touched; it may end the game", TapAnything},
    {"hold PLACE 0.6", "a finger that rests so many seconds", Hold},
    {"drag PLACE PLACE", "a finger that moves", Drag},
    {"finger PLACE", "comes down there, or goes on to there; `finger up` lifts it", Lead},
    {"key W down", "or up", PressKey},
    {"type TEXT", "into the field that listens", [](Words& w) { InputFeed::Text(w.Rest("a text")); }},
    {"mouse left down",
     "or up; right and middle too. Or the pixels by which it moves, such as 200 -20; or `at PLACE`",
     UseMouse},
    {"wheel -1", "in notches, upwards positive",
     [](Words& w) { InputFeed::Wheel(w.NextNumber("a number")); }},
    {"pad LeftTrigger down", "or up; or an axis from -1 to 1, such as LeftX -0.8", UsePad},
    {"press right right South", "the pad's cross and buttons, one after the other", PressOnPad},
    {"captain keys 120 MARK MARK", "or pad, or buttons: rounds these, or three buoys, within so many seconds",
     LetCaptainSail},
    {"captain keys 300 fight", "fights all enemies, for at most so many seconds", LetCaptainSail},
    {"captain keys 300 ashore",
     "on foot: does what has to be done there, and comes back; or `home` at once. "
     "Behind that stands how many waves he fights in the arena, or `unasked`: he leaves the first question "
     "to the script",
     LetCaptainSail},
    {"captain keys 120 place 3", "on an island: walks to that place, and empties its chests", LetCaptainSail},

    {"--- WHAT COMES NEXT", "each captain goes on when all others have come so far", Seat::AwaitOthers},
    {"cut 60", "his line is dead for so many seconds", Seat::BreakLine},
    {"agree [3]",
     "the same ships float in the games of all who are at sea in the room, one of these drives each, and so "
     "many are the computer's",
     Seat::ExpectAgreement},
    {"glides Anne 20", "for so many seconds her ship is in sight, never jumps, and is never ahead of herself",
     Seat::WatchGlide},

    {"evening 100",
     "a captain plays whatever comes, at most so long; before, at most a minute of the last may be lost",
     PlayEvening},
    {"evening 100 whole", "the same, and nothing of the last one may be lost", PlayEvening},
    {"last-evening 2400 GOODS GOODS", "until he has served everybody, and been paid each of these once",
     PlayToTheEnd},
    {"voyage 30", "a captain plays all of the game for so many minutes, as chance leads him, and gets on",
     PlayVoyage},
    {"in-peace 3600 3",
     "a captain plays so many seconds: no place asks more often whether he reads a handbill", PlayInPeace},

    {"first-words 7200",
     "a newcomer plays so many seconds, and it is printed when he first hears of each thing: never of two "
     "within a minute, nor of "
     "one that he cannot use yet",
     ListenToFirstWords},

    {"learn",
     "takes each lesson, as a pupil does; `clumsily` he also does what is wrong, `briefly` he leaves", Learn},
    {"learn eagerly", "presses Fire all the while", Learn},
    {"learn t_quest_1 clumsily", "only this one", Learn},
    {"learn by keys", "or by pad: in harbours he touches nothing", Learn},

    {"call Component.Operation VALUE", "what content could bind to a control; after a PATH, of what is there",
     CallOperation},
    {"spawn NAME CLASS 105 X Z HEADING", "a class, Rank7 or tower under that flag, so far from the player",
     Spawn},
    {"spawn NAME CLASS 105 X Z HEADING manned", "the same with a captain, who steers and fights", Spawn},
    {"squadron STRENGTH FACTION [auto]", "a script's fight, with a second faction if you like; or map",
     SendSquadron},
    {"add PATH Component", "a Helmsman steers a spawned ship, a Peer sends its poses", AddComponent},
    {"equip SLOT GOODS", "gives the player these goods, in that slot of his ship", Equip},
    {"stow GOODS 5", "so many in his hold; or `stow everything 5`, so many of each kind", Stow},
    {"load GOODS 5", "so many balls in his hold, and these in his guns", LoadGuns},
    {"set PATH Component.field VALUE", "a short way to a situation", SetField},
    {"put EFFECT X Y Z", "a splash, a pickup or any template, so far from the player's ship", PutEffect},
    {"place NAME X Z HEADING", "a place of the sea, so far from the player's ship", BuildPlace},
    {"hit PATH AMMUNITION 5", "so many balls at once: the player's, unless the ship is his", Hit},
    {"use PATH ARTEFACT", "that ship gets it, and uses it against the player", UseArtefact},
    {"town HARBOUR", "takes his ship to its quay, wherever she lies; without a name she sails out",
     VisitTown},
    {"handbill", "there is one for the captain to read; or one that comes `uninvited`", BringHandbill},
    {"script ID", "prints its lines, at which one it stands, and what they have counted", PrintScript},
    {"script ID begin", "as other scripts would begin it", PrintScript},
    {"script ID offer", "as a town's faction would offer it: it may be declined", PrintScript},
    {"toast ICON KIND TEXT", "plain, red, green or banner", RaiseToast},
    {"poses MOVE 0.2 0.7", "people on foot stand in steps of it, between these seconds", StrikePoses},
    {"page TITLE PICTURE TEXT", "information, with as many pictures and texts as you like", ShowPage},
    {"reported NAME TEXT", "the game has told that of its player, with as many texts in it as you like",
     ExpectReport},
    {"reported", "prints what it has told since the last of these", ExpectReport},
    {"sent ADDRESS", "whatever has left the machine has gone there, or to the next ones", ExpectSent},
    {"print PATH Component.field", "without a path: a value that all instances share", PrintField},
    {"tree PATH", "what is there, switched off or not", ShowTree},
    {"hash", "the whole state as a number", PrintHash},
    {"shot FILE.png", "draws the frame", Draw},

    {"browser Pay", "a button of the page that the game has opened last, such as `Leave it`", PressInBrowser},
    {"till-mood silent", "how the payment server treats the game from now on; honest at first", SetTillMood},

    {"pause", "the program goes out of sight, and lists the reminders that it leaves", Pause},
    {"resume", "and comes back", [](Words&) { Application::SetPaused(false); }},
    {"focus off", "or on", [](Words& w) { Application::SetFocused(w.NextSwitch("on", "off")); }},
    {"close", "the player closes the window; the next line begins anew", Close},
    {"kill", "the same without a warning", Kill},
};

// A template, so that it takes either table with its own length. The line must begin with the
// command itself: with a blank in front the name would be empty and nothing would be found.
template <class Commands>
const Command* FindIn(const Commands& list, std::string_view line) {
  std::string_view name = line.substr(0, line.find_first_of(" \t"));
  for (const Command& command : list)
    if (command.Name() == name) return &command;
  return nullptr;
}

}  // namespace

bool HasCommand(std::string_view line) {
  // Trims only a view of its own; the caller's line keeps its blanks.
  std::string_view text = Trim(line);
  return !text.empty() && text[0] != '#';
}

bool IsSetup(std::string_view line) { return FindIn(setup, line); }

void ListCommands() {
  for (const Command& command : setup) std::cout << command.Help();
  std::cout << '\n';
  for (const Command& command : commands) std::cout << command.Help();
}

void RunCommand(std::string_view line) {
  // No name stands in both tables, so the order of the search does not matter. Setup lines are run
  // here at any time; whoever wants them only at the head has to ask IsSetup.
  const Command* command = FindIn(commands, line);
  if (!command) command = FindIn(setup, line);
  if (!command) throw GameError("there is no such command");
  Words words(line);
  words.Next("a command");
  command->run(words);
  // Comes after the deed: a word too many is an error, but what the command did stays done.
  words.ExpectEnd();
}

// Stops at the first line that fails, and undoes nothing that the lines before it have done. Only
// GameError means false; other exceptions go on to the caller. An empty list gives true.
bool TryCommand(std::initializer_list<std::string_view> lines) {
  try {
    for (std::string_view line : lines) RunCommand(line);
    return true;
  } catch (const GameError&) {
    return false;
  }
}

// Compares counts, so what ExpectException has excused is not reported again, while the next new
// exception is.
bool HasThrown() { return EngineLog::ExceptionCount() > excused; }
