#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <random>

#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/temporary_folder.h"
#include "game/save/save_writer.h"
#include "tests/crash-saves/failing_disk.h"

// Whenever the game dies, and whatever the disk refuses, the next start finds a whole game.
//
// Saves are numbered, and each file holds the number of the save that wrote it. They are 25 minutes apart, so
// every third opens a new backup folder; every fourth is of the profile alone.

namespace {

using FailingDisk::Fault;

bool IsWhole(int number) { return number % 4 != 3; }

std::string Body(int number) { return ToText(number) + std::string(20'000, ' '); }
int NumberOf(std::string_view body) { return ParseInt(Trim(body)).value_or(-2); }

SaveRequest Save(int number) {
  SaveRequest request{.localTime = Date(2030, 5, 1) + TimeSpan::FromMinutes(25.0 * number),
                      .profile = Body(number)};
  request.lands[0] = Body(number);
  if (!IsWhole(number)) return request;
  request.settings = request.events = Body(number);
  request.maps[0] = MapStateFile{.resolution = 140, .fog = Body(number)};
  // The second sea comes and goes, as by a reset of progress.
  request.maps[1] = number % 2 ? request.maps[0] : std::nullopt;
  return request;
}

class CrashSaves : public testing::Test {
 protected:
  // Reads as a start of the game does, and tells which save that is.
  int Start() {
    int settings = -1, profile = -1, events = -1;
    folder.ReadSettings([&](std::string_view body) { settings = NumberOf(body); });
    folder.ReadGame([&](std::string_view body) { profile = NumberOf(body); },
                    [&](std::string_view body) { events = NumberOf(body); });
    auto map = [&](int number) { return NumberOf(folder.ReadMap(number).value_or(MapStateFile{}).fog); };

    // Whoever has emptied a chest has its gold.
    EXPECT_EQ(NumberOf(folder.ReadLand(0).value_or("-1")), profile);
    int lastWhole = IsWhole(profile) ? profile : profile - 1;
    EXPECT_EQ(settings, lastWhole);
    EXPECT_EQ(events, lastWhole);
    EXPECT_EQ(map(0), lastWhole);
    EXPECT_EQ(map(1), lastWhole % 2 ? lastWhole : NumberOf(""));
    EXPECT_FALSE(Files::Exists(disk.Path() + "Damaged"));
    return profile;
  }

  template <class Work>
  static pid_t InOwnProcess(Work work) {
    pid_t process = fork();
    if (process != 0) return process;
    work();
    _exit(0);
  }

  static bool WasKilled(pid_t process) {
    int status = 0;
    waitpid(process, &status, 0);
    EXPECT_TRUE(status == 0 || WTERMSIG(status) == SIGKILL) << status;
    return status != 0;
  }

  // A disk that holds all saves before this one.
  void Prepare(int number) {
    for (const std::string& name : Files::Names(disk.Path())) Files::Delete(disk.Path() + name);
    for (int earlier = 0; earlier < number; ++earlier)
      if (earlier % 3 == 0 || earlier >= number - 2) folder.Write(Save(earlier));
  }

  TemporaryFolder disk;
  SaveFolder folder{disk.Path()};
};

// One into the present folder that deletes the oldest, one that opens a new folder, and the profile alone in
// a new folder.
constexpr int Telling[] = {13, 12, 3};

TEST_F(CrashSaves, KilledAtRandomMoments) {
  void* shared = mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  auto& lastWritten = *new (shared) std::atomic<int>(0);
  std::mt19937 chance(7);
  folder.Write(Save(0));

  for (int round = 0; round < 300 && !HasFailure(); ++round) {
    int before = lastWritten;
    pid_t game = InOwnProcess([&] {
      SaveWriter writer(folder);
      do writer.Send(Save(lastWritten + 1));
      while (writer.Wait() && ++lastWritten);
    });
    // However slow the disk is, every tenth round sees a whole save.
    for (int waits = 0; round % 10 == 0 && lastWritten == before && waits < 10'000; ++waits) usleep(1000);
    usleep(chance() % 20'000);
    kill(game, SIGKILL);
    ASSERT_TRUE(WasKilled(game));

    int found = Start();
    EXPECT_TRUE(found == lastWritten || found == lastWritten + 1) << found << " after " << lastWritten;
    lastWritten = found;
  }
  EXPECT_GE(lastWritten, 30);
}

TEST_F(CrashSaves, KilledBeforeEachCall) {
  for (int number : Telling) {
    bool wasKilled = true;
    for (int call = 0; wasKilled && !HasFailure(); ++call) {
      SCOPED_TRACE("save " + ToText(number) + ", call " + ToText(call));
      Prepare(number);
      wasKilled = WasKilled(InOwnProcess([&] {
        FailingDisk::Plan(Fault::Death, call);
        folder.Write(Save(number));
      }));
      int found = Start();
      EXPECT_TRUE(found == number || (wasKilled && found == number - 1)) << found;
      EXPECT_TRUE(wasKilled || call > 10) << "the disk's calls are not seen";
    }
  }
}

bool IsOfFullDisk(Fault fault) { return fault == Fault::Full || fault == Fault::ShortWrite; }

class FailingCalls : public CrashSaves, public testing::WithParamInterface<Fault> {};

TEST_P(FailingCalls, LeaveTheOldGameOrTheNewAndSayWhich) {
  for (int number : Telling) {
    bool hasStruck = true;
    for (int call = 0; hasStruck && !HasFailure(); ++call) {
      SCOPED_TRACE("save " + ToText(number) + ", call " + ToText(call));
      Prepare(number);
      SaveWriter writer(folder);
      FailingDisk::Plan(GetParam(), call);
      writer.Send(Save(number));
      bool isWritten = writer.Wait();
      hasStruck = FailingDisk::HasStruck();
      auto failure = writer.TakeFailure();
      EXPECT_EQ(!failure, isWritten);
      if (failure) {
        EXPECT_EQ(failure->isDiskFull, IsOfFullDisk(GetParam())) << failure->text;
      }

      // On the disk as it is, and when it has been repaired.
      testing::internal::CaptureStderr();
      EXPECT_EQ(Start(), isWritten ? number : number - 1);
      FailingDisk::Repair();
      testing::internal::GetCapturedStderr();
      EXPECT_EQ(Start(), isWritten ? number : number - 1);

      // What has failed goes along with the next save, however small that is.
      writer.Send({.localTime = Save(number).localTime, .profile = Body(number)});
      EXPECT_TRUE(writer.Wait());
      EXPECT_EQ(Start(), number);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Each, FailingCalls,
                         testing::Values(Fault::Full, Fault::NoRights, Fault::Hiccup, Fault::ShortWrite));

}  // namespace
