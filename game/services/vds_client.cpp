/*
 * Collects the ships of random captains, either from a zip archive or from a function on this
 * machine. Prepare makes one of the two ready at the first run, by opening the stored archive or
 * fetching it. Gather waits until a source is there, fills usrDatDict with pauses in between, and
 * ends with one of the two signals. isAsked lets only one request run at a time, as all of them
 * share that dictionary.
 */
#include "game/services/vds_client.h"

#include <chrono>
#include <future>

#include "engine/app/application.h"
#include "engine/base/error.h"
#include "engine/base/list.h"
#include "engine/data/files.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/services/services.h"

static const ComponentClass<VDSClient> registered("VDSClient");

namespace {

constexpr const char* dbFile = "seremudat.zip";
// 64 MiB for the download, and 64 KiB for one entry when it is read.
constexpr size_t LargestArchive = 64 << 20, LargestShip = 64 << 10;

void Tell(const std::string& text) { Log::OutDebug(Log::Lvl::VDSClient, text); }

// What cannot be opened counts as none: the next one takes its place.
std::optional<ZipArchive> Open(const std::string& path) {
  if (!Files::Exists(path)) return std::nullopt;
  try {
    return ZipArchive::Open(path);
  } catch (const IoError& error) {
    Tell(error.what());
    return std::nullopt;
  }
}

// Keeps it if it can be opened. Says what has failed.
std::string Store(const std::string& bytes, const std::string& path) {
  // Runs on another thread, so a failure comes back as text. The bytes are opened as an archive
  // before the file is replaced; a broken download thus never reaches the disk.
  try {
    ZipArchive::FromBytes(bytes, path);
    Files::Replace(path, bytes);
    return "";
  } catch (const IoError& error) {
    return error.what();
  }
}

// "ships/ann" gives "ann". Without a slash rfind returns npos, and npos + 1 is 0, so the whole
// name stays. A folder's own entry, "ships/", gives an empty name, which ReadOne passes over.
std::string WithoutFolder(const std::string& entry) { return entry.substr(entry.rfind('/') + 1); }

}  // namespace

void VDSClient::Fields(FieldList& f) { f.Game("isAsked", &VDSClient::isAsked); }

void VDSClient::OnFirstRun() { Start(Prepare()); }

Routine VDSClient::Prepare() {
  std::string address = Services::Address("captains");
  // MakeCaptains has to be set before this runs, as it is looked at only here. It serves only
  // where no address is given, and doesn't step in for a server that fails.
  isAnsweredHere = address.empty() && MakeCaptains;
  if (address.empty()) co_return;
  std::string path = Application::DataFolder() + dbFile;
  archive = Open(path);
  if (archive) co_return;

  Network::Answer answer = Network::Get(Services::Request(address, "", 600, LargestArchive));
  while (!answer->IsDone()) co_await NextFrame();
  // Points into the answer, to spare a copy. The thread below reads the same bytes; `kept` is
  // declared after `answer` and a future of std::async waits when it is destroyed, so the bytes
  // outlast the thread.
  const std::string* bytes = nullptr;
  try {
    bytes = &Services::Body(*answer);
  } catch (const IoError& error) {
    Tell("dbFile not found... dbPath: " + path + ": " + error.what());
  }
  if (!bytes) co_return;
  // It is large, and disks are slow.
  std::future<std::string> kept = std::async(std::launch::async, &Store, std::cref(*bytes), path);
  // Off the desktop the frame is held until the file is written, and the loop below ends at once.
  if (!Application::IsOnDesktop()) kept.wait();
  while (kept.wait_for(std::chrono::seconds(0)) != std::future_status::ready) co_await NextFrame();
  std::string failure = kept.get();
  if (failure.empty()) archive = Open(path);
  Tell(failure.empty() ? "downloaded dbPath: " + path : failure);
}

bool VDSClient::GetRandomUserIds(int count) {
  if (isAsked) return false;
  isAsked = true;
  usrDatDict.clear();
  Start(Gather(std::max(count, 1)));
  return true;
}

Routine VDSClient::Gather(int count) {
  while (!IsServerEmuInitialized()) co_await NextFrame();
  List<int> left;  // entries of the archive
  for (int entry = 0; archive && entry < archive->Count(); ++entry) left.push_back(entry);
  std::string failure;
  // The body must run once even if `left` is empty: without an archive this single pass makes all
  // the captains. With one, each pass reads one entry, so three captains take at least three
  // pauses.
  do {
    co_await GameSeconds(Chance::servers.Range(0.5f, 3.0f));
    if (archive)
      failure = ReadOne(left);
    else
      usrDatDict = MakeCaptains(count);
  } while (failure.empty() && !left.empty() && static_cast<int>(usrDatDict.size()) < count);
  // Cleared before the signals, so a listener may ask again at once. That empties the dictionary,
  // so he has to take his captains first.
  isAsked = false;
  if (failure.empty() && !usrDatDict.empty()) {
    OnActionTaskComplete.Raise();
    co_return;
  }
  Tell("getting userData Server error: " + failure);
  // One failed read spoils the request: captains that were already found are not handed out.
  usrDatDict.clear();
  OnActionUserDataFail.Raise("getting userData Server error");
}

std::string VDSClient::ReadOne(List<int>& left) {
  if (left.empty()) return "the archive is empty";
  int drawn = Chance::servers.Range(0, left.Count());
  int entry = left[drawn];
  // Taken out before it is read, so no entry is drawn twice and the loop in Gather comes to an
  // end.
  left.erase(left.begin() + drawn);
  try {
    std::string id = WithoutFolder(archive->Name(entry)), ship = archive->Read(entry, LargestShip);
    // An entry without a name or text is skipped and is no failure; Gather just draws another. Of
    // two entries with the same id the first one drawn stays.
    if (!id.empty() && !ship.empty()) usrDatDict.emplace(id, ship);
    return "";
  } catch (const IoError& error) {
    return error.what();
  }
}
