#include "game/services/games_service.h"

#include <filesystem>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/preferences.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "game/services/folder_saved_games.h"

static const ComponentClass<GamesService> registered("GamesService");

namespace {

std::string AccountPath() { return Application::DataFolder() + GamesService::AccountFile; }

// It is never made here: a folder that is missing is most likely on a disk that is not plugged in.
std::string AccountFolder() {
  constexpr size_t LongestPath = 4096;
  std::string named(Trim(SplitLines(Files::Read(AccountPath(), LongestPath))[0]));
  std::string folder = std::filesystem::path(Application::DataFolder()) / named / "";
  if (named.empty() || !Files::IsFolder(folder))
    throw IoError(AccountPath() + " names no folder that is there");
  return folder;
}

}  // namespace

GamesService::GamesService() = default;
GamesService::~GamesService() = default;

void GamesService::Fields(FieldList& f) { f.Shared("isSignedIn", &isSignedIn); }

bool GamesService::HasAccount() { return Files::Exists(AccountPath()); }

void GamesService::Authenticate(Action answer) { Start(SignIn(std::move(answer))); }

Routine GamesService::SignIn(Action answer) {
  co_await NextFrame();
  try {
    if (!savedGames && HasAccount()) savedGames = std::make_unique<FolderSavedGames>(AccountFolder());
  } catch (const IoError& error) {
    EngineLog::Warning(std::string("The game is saved on this device only: ") + error.what());
  }
  isSignedIn = savedGames != nullptr;
  answer();
}

void GamesService::OnFrame() {
  if (savedGames) savedGames->Poll();
}

// The save on leaving is the one that the next device is waiting for.
void GamesService::OnQuit() {
  if (!savedGames) return;
  savedGames->Finish();
  Preferences::Save();
}
