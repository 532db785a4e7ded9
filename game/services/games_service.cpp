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

constexpr const char* SignedOut = "HasSignedOut";

std::string AccountPath() { return Application::DataFolder() + GamesService::AccountFile; }

std::string AccountFolder() {
  constexpr size_t LongestPath = 4096;
  std::string named(Trim(SplitLines(Files::Read(AccountPath(), LongestPath))[0]));
  if (named.empty()) throw IoError(AccountPath() + " names no folder");
  return std::filesystem::path(Application::DataFolder()) / named / "";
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
    EngineLog::Warning(error.what());
  }
  auto signedIn = [answer = std::move(answer)](SavedGames::Status status) {
    // A folder that does not answer may wake up while the game runs. One that is missing is never made here:
    // most likely it is on a disk that is not plugged in.
    isSignedIn = status != SavedGames::Status::AuthenticationError;
    if (isSignedIn) Preferences::SetInt(SignedOut, 0);
    if (HasAccount() && status != SavedGames::Status::Success)
      EngineLog::Warning(std::string("The game is saved on this device only: ") + SavedGames::NameOf(status));
    answer();
  };
  savedGames ? savedGames->SignIn(signedIn) : signedIn(SavedGames::Status::AuthenticationError);
}

void GamesService::SignOut() {
  isSignedIn = false;
  Preferences::SetInt(SignedOut, 1);
}

bool GamesService::HasSignedOut() { return Preferences::GetInt(SignedOut) == 1; }

void GamesService::OnFrame() {
  if (savedGames) savedGames->Poll();
}

// The save on leaving is the one that the next device is waiting for.
void GamesService::OnQuit() {
  if (!savedGames) return;
  savedGames->Finish();
  Preferences::Save();
}
