/*
 * Puts the data folder, the clipboard, the browser and the end of the program behind free
 * functions that share one state. Calls that report a pause, a change of focus or the end only
 * queue a notice; SendNotices later hands the queue to the components in order, and nothing
 * follows Quit. Whether the desktop has been joined decides if the real services answer or values
 * kept in the state.
 */
#include "engine/app/application.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/file_lock.h"
#include "engine/data/temporary_folder.h"
#include "engine/input/input.h"
#include "engine/picture/window.h"
#include "engine/scene/life.h"

namespace {

namespace fs = std::filesystem;

enum class Notice { Paused, Resumed, FocusLost, FocusGained, Quit };

struct State {
  bool onDesktop = false;
  std::string folder;
  std::unique_ptr<TemporaryFolder> temporary;
  std::unique_ptr<FileLock> claim;
  // Empty means that the disk itself is asked.
  std::optional<int> freeMegabytes;
  std::string clipboard;
  std::string opened;

  std::vector<Notice> notices;
  bool paused = false;
  bool focused = true;
  // Set as soon as Quit is queued, while `over` waits until it has been delivered; hooks still run
  // between the two.
  bool ending = false;
  bool over = false;
} state;

// The terminal in which the game was started.
volatile std::sig_atomic_t isTerminalClosed = 0;

// signal() tells the former handler only while it sets a new one, so a SIGHUP that was ignored, as
// under nohup, is ignored again afterwards. The handler merely sets a flag, as little else is
// allowed there; SendNotices turns it into Close.
void HeedTerminal() {
  // Somebody may want the game to outlast it.
  if (std::signal(SIGHUP, [](int) { isTerminalClosed = 1; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  // Nobody reads the log any more then, and that must not end the game before it is saved.
  std::signal(SIGPIPE, [](int) {});
}

// A relative or empty XDG_DATA_HOME is passed over. With HOME=/home/me the base is then
// /home/me/.local/share, and without HOME it starts at the working directory.
std::string DesktopFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  fs::path base = data && *data == '/' ? fs::path(data) : fs::path(home ? home : ".") / ".local/share";
  return base / Application::Identifier();
}

// SDL opens addresses by this program, and does not tell when it is missing.
bool HasOpener() {
  const char* folders = std::getenv("PATH");
  auto hasIt = [](const std::string& folder) { return access((folder + "/xdg-open").c_str(), X_OK) == 0; };
  return folders && std::ranges::any_of(Split(folders, ':'), hasIt);
}

void Send(Notice notice) {
  switch (notice) {
    case Notice::Paused:
      return Life::Notify(ComponentType::Pause, true);
    case Notice::Resumed:
      return Life::Notify(ComponentType::Pause, false);
    case Notice::FocusLost:
      return Life::Notify(ComponentType::Focus, false);
    case Notice::FocusGained:
      return Life::Notify(ComponentType::Focus, true);
    case Notice::Quit:
      return Life::RunHooks(ComponentType::Quit);
  }
}

}  // namespace

const char* Application::Name() { return APPLICATION_NAME; }
const char* Application::Version() { return APPLICATION_VERSION; }
const char* Application::Identifier() { return APPLICATION_IDENTIFIER; }

// Has to come before DataFolder is first asked, for a folder once chosen is kept, even a temporary
// one.
void Application::JoinDesktop() {
  state.onDesktop = true;
  HeedTerminal();
}
bool Application::IsOnDesktop() { return state.onDesktop; }

// ---- files

const std::string& Application::DataFolder() {
  if (!state.folder.empty()) return state.folder;
  if (state.onDesktop) {
    SetDataFolder(DesktopFolder());
  } else {
    state.temporary = std::make_unique<TemporaryFolder>();
    SetDataFolder(state.temporary->Path());
  }
  return state.folder;
}

void Application::SetDataFolder(std::string_view folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  if (error) throw IoError("the folder " + std::string(folder) + " cannot be made: " + error.message());
  // The empty part adds the slash, so /tmp/x becomes /tmp/x/ and a file's name can be appended
  // directly. Being absolute, the path outlasts a change of working directory.
  state.folder = fs::absolute(folder) / "";
}

int Application::FreeMegabytes() {
  if (state.freeMegabytes) return *state.freeMegabytes;
  std::error_code error;
  // The shift by 20 below rounds down to whole megabytes: 5,000,000 bytes count as 4.
  auto space = fs::space(DataFolder(), error);
  // Where nobody can tell, writing finds out.
  return error ? INT32_MAX : static_cast<int>(std::min<uintmax_t>(space.available >> 20, INT32_MAX));
}

void Application::SetFreeMegabytes(int megabytes) { state.freeMegabytes = megabytes; }

bool Application::ClaimDataFolder() {
  // A claim once held is kept, so later calls just confirm it; after a refusal the next call tries
  // again.
  if (!state.claim) state.claim = FileLock::Take(DataFolder() + "lock");
  return state.claim != nullptr;
}

// ---- the desktop

std::string Application::Language() {
  std::string language = "en";
  if (!state.onDesktop) return language;
  // SDL ends this list with an entry whose language is null, and one SDL_free releases it all, so
  // the text is copied first.
  SDL_Locale* locales = SDL_GetPreferredLocales();
  if (locales && locales->language) language = locales->language;
  SDL_free(locales);
  return language;
}

std::string Application::Clipboard() {
  if (!state.onDesktop) return state.clipboard;
  std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

void Application::SetClipboard(const std::string& text) {
  state.clipboard = text;
  if (state.onDesktop && SDL_SetClipboardText(text.c_str()) != 0)
    EngineLog::Warning(std::string("the clipboard takes no text: ") + SDL_GetError());
}

bool Application::OpenAddress(const std::string& address) {
  // Without a scheme the desktop's opener could take it for an option of its own.
  size_t scheme = address.find(':');
  // "mailto:x" passes, "-a:b" and "readme" do not. The cast is needed because isalpha is undefined
  // for negative values.
  if (scheme == 0 || scheme == std::string::npos || !std::isalpha(static_cast<unsigned char>(address[0]))) {
    EngineLog::Error("what is no address cannot be opened");
    return false;
  }
  // Kept before anything is opened, so a failed attempt is remembered too.
  state.opened = address;
  return !state.onDesktop || (HasOpener() && SDL_OpenURL(address.c_str()) == 0);
}

const std::string& Application::OpenedAddress() { return state.opened; }

// ---- notices

void Application::SetPaused(bool paused) {
  if (state.paused == paused) return;
  state.paused = paused;
  state.notices.push_back(paused ? Notice::Paused : Notice::Resumed);
}

void Application::SetFocused(bool focused) {
  if (state.focused == focused) return;
  state.focused = focused;
  state.notices.push_back(focused ? Notice::FocusGained : Notice::FocusLost);
  // Nobody will tell of keys that are let go elsewhere.
  if (!focused) InputFeed::ReleaseAll();
}

void Application::Close() {
  // The terminal's flag stays set and calls this every frame; only the first call may queue
  // anything.
  if (state.ending) return;
  // Also when it is paused already: frames have gone on since.
  state.notices.push_back(Notice::Paused);
  Quit();
}

void Application::Quit() {
  if (!state.ending) state.notices.push_back(Notice::Quit);
  state.ending = true;
}

bool Application::IsOver() { return state.over; }

void Application::SendNotices() {
  if (isTerminalClosed) Close();
  // A hook may cause further ones.
  for (size_t i = 0; i < state.notices.size() && !state.over; ++i) {
    // Copied, and the loop goes by index, because a hook that queues more may move the vector's
    // storage.
    Notice notice = state.notices[i];
    if (notice == Notice::Quit) Window::Hide();
    Send(notice);
    // This ends the loop, so whatever was queued behind Quit is dropped unsent.
    state.over = notice == Notice::Quit;
  }
  state.notices.clear();
}

void Application::Reset() { state = State(); }
