/*
 * Stores downloads in the data folder and tells from one of them, or from the remote settings,
 * whether a device is listed. A download runs as a routine that waits frame by frame, checks the
 * reply and only then replaces the file; an IoError on the way is logged and goes no further.
 * InitDownloadingBlacklistFile compares the remote settings with what the preferences remember of
 * the last archive, and starts a download when they differ or the file is gone. The lookup reads
 * the stored file anew on each call.
 */
#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/network.h"
#include "engine/data/preferences.h"
#include "engine/data/zip.h"
#include "engine/scene/routine.h"
#include "game/core/common_utils.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"

namespace {

// For what arrives, and for what it unpacks to.
constexpr size_t MaxSize = 16 << 20;
constexpr float TimeOut = 120;

Network::Answer Fetch(const std::string& url) {
  return Network::Get({.address = url, .timeOut = TimeOut, .maxSize = MaxSize});
}

// A server's error page is an answer too.
const std::string& FileIn(const NetworkReply& reply) {
  // Whole division keeps the class of the status: 204 / 100 is 2 and passes, 404 / 100 is 4 and
  // throws. Both routines call this within their try block.
  if (reply.status / 100 != 2) throw IoError("the server answered with status " + ToText(reply.status));
  // This refers into the reply, so the answer must be held for as long as the body is used.
  return reply.body;
}

std::string LastFileIn(const ZipArchive& archive) {
  // Folders have entries of their own, with a slash at the end. Of "a/", "a/list.txt" and "b/"
  // this reads "a/list.txt".
  for (int entry = archive.Count() - 1; entry >= 0; --entry)
    if (!archive.Name(entry).ends_with('/')) return archive.Read(entry, MaxSize);
  throw IoError("the archive holds no file");
}

// The texts are taken by value because the routine goes on in later frames, when the caller's
// strings may be gone.
Routine LoadFile(std::string url, std::string path) {
  Network::Answer answer = Fetch(url);
  while (!answer->IsDone()) co_await NextFrame();
  if (!answer->Reply().error.empty()) {
    Log::OutDebugError("CommonUtils::LoadFileFromURL - ConnectionError");
    co_return;
  }
  try {
    Files::Replace(path, FileIn(answer->Reply()));
    Log::OutDebug("CommonUtils LoadFileFromURL - File Loaded");
  } catch (const IoError& error) {
    Log::OutDebugError(std::string("CommonUtils::LoadFileFromURL - ") + error.what());
  }
}

Routine LoadZipFile(std::string url, std::string filename) {
  Network::Answer answer = Fetch(url);
  while (!answer->IsDone()) co_await NextFrame();
  if (!answer->Reply().error.empty()) {
    Log::OutDebug("CommonUtils::LoadZipFileFromURL - connection Error");
    co_return;
  }
  try {
    auto archive = ZipArchive::FromBytes(FileIn(answer->Reply()), filename);
    Files::Replace(CommonUtils::DownloadPath(filename), LastFileIn(archive));
    // The preferences are written only once the file is in place. If unpacking or replacing
    // throws, they still hold the old pair, and InitDownloadingBlacklistFile tries again the next
    // time.
    Preferences::SetText("blacklistUrl", url);
    Preferences::SetText("blacklistFilename", filename);
    Preferences::Save();
    Log::OutDebug("CommonUtils LoadZipFileFromURL - File Loaded");
  } catch (const IoError& error) {
    Log::OutDebugError(std::string("CommonUtils::LoadZipFileFromURL - ") + error.what());
  }
}

bool IsFileName(const std::string& name) {
  constexpr size_t Longest = 200;
  // The character is unsigned so that the bytes of UTF-8 letters, which lie above 127, do not
  // count as negative and fall below the space.
  auto isOdd = [](unsigned char c) { return c < ' ' || c == '/' || c == '\\'; };
  return !name.empty() && name.size() <= Longest && name[0] != '.' && std::ranges::none_of(name, isOdd);
}

bool AcceptName(const std::string& name) {
  if (IsFileName(name)) return true;
  Log::OutDebugError("CommonUtils - not a file name: " + name);
  return false;
}

std::string ReadBlacklist() {
  std::string path = CommonUtils::DownloadPath(NimbusRemoteSettings::enabledDevicesBlacklistFilename);
  try {
    return Files::Exists(path) ? Files::Read(path) : "";
  } catch (const IoError& error) {
    Log::OutDebugError(error.what());
    return {};
  }
}

}  // namespace

std::string CommonUtils::DownloadPath(const std::string& fileName) {
  return IsFileName(fileName) ? Application::DataFolder() + "downloads/" + fileName : "";
}

void CommonUtils::LoadFileFromURL(const std::string& url, const std::string& fileName) {
  if (AcceptName(fileName)) Start(LoadFile(url, DownloadPath(fileName)));
}

void CommonUtils::LoadZipFileFromURL(const std::string& url, const std::string& filename) {
  if (AcceptName(filename)) Start(LoadZipFile(url, filename));
}

void CommonUtils::InitDownloadingBlacklistFile() {
  const std::string& url = NimbusRemoteSettings::enabledDevicesBlacklistURL;
  const std::string& name = NimbusRemoteSettings::enabledDevicesBlacklistFilename;
  Log::OutDebug("url: " + url);
  Log::OutDebug("name: " + name);
  if (url.empty() && name.empty()) return;

  std::string lastUrl = Preferences::GetText("blacklistUrl");
  std::string lastName = Preferences::GetText("blacklistFilename");
  Log::OutDebug("lastUrl: " + lastUrl);
  Log::OutDebug("lastName: " + lastName);
  // The file is looked for as well, since the preferences can outlast it.
  if (lastUrl == url && lastName == name && Files::Exists(DownloadPath(name))) return;
  Log::OutDebug("needUpdate");
  LoadZipFileFromURL(url, name);
}

std::string CommonUtils::IsDevicesInDevicesBlacklist(std::string_view model, int androidAPI) {
  for (const std::string& line : SplitLines(ReadBlacklist())) {
    List<std::string> fields = Split(line, '\t');
    // A line is model, level and answer, parted by tabs: "X1", "29", "firebase" gives "firebase"
    // for model X1 at level 29. Shorter lines, such as an empty one, are passed over.
    if (fields.Count() < 3) continue;
    std::optional<int> level = ParseInt(fields[1]);
    // A level that is no number ends the whole search, not just this line.
    if (!level) break;
    if (level != androidAPI || fields[0] != model) continue;
    Log::OutDebug("IsDevicesInDevicesBlacklist: " + fields[2]);
    return fields[2];
  }
  return {};
}

bool CommonUtils::IsDevicesInApplovineBlacklist(int androidAPI) {
  List<std::string> list = Split(NimbusRemoteSettings::enabledApplovinApiBlacklist, ',');
  auto isThisLevel = [&](const std::string& entry) { return ParseInt(entry) == androidAPI; };
  // The first entry is the switch, the others are levels: "true,28,29" gives true for 29,
  // "false,28,29" gives false for every level.
  return ToLower(list[0]) == "true" && std::ranges::any_of(list, isThisLevel);
}
