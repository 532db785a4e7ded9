/*
 * Passes reports on to a file, a server, both or neither, as the settings say at the first run.
 * The file gets its line at once. For the server, reports queue up and are sent on entering the
 * main menu or on a pause, while the answer is looked for in every frame.
 */
#include "game/services/report_courier.h"

#include <filesystem>

#include "engine/app/application.h"
#include "engine/app/device.h"
#include "engine/base/date.h"
#include "engine/base/log.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "game/core/device_id_util.h"
#include "game/core/menu_state.h"
#include "game/core/play_report.h"
#include "game/services/mvdsdk_analytics.h"
#include "game/services/services.h"

static const ComponentClass<ReportCourier> registered("ReportCourier");

namespace {

constexpr const char* WaitingFile = "reports-waiting.txt";

class ReportsToFile : public ReportListener {
 public:
  explicit ReportsToFile(std::string path) : path(std::move(path)) {}

  // One line: local time, receiver, name, then the parameters and the captain as JSON, each left
  // out when null. If writing fails, the report is missing from the file but the game goes on.
  void Hear(const PlayReport& report) override {
    std::string line = Clock::Now().Print("yyyy-MM-dd HH:mm:ss") + " ";
    line.append(report.to).append(" ").append(report.name);
    for (const Json* part : {&report.parameters, &report.captain})
      if (!part->IsNull()) line += " " + part->Print();
    try {
      Files::Append(path, line + "\n");
    } catch (const IoError& error) {
      EngineLog::Warning(error.what());
    }
  }

 private:
  std::string path;
};

// Fields not set here stay empty; the header still names them.
MVDSDK::Analytics::Settings Game() {
  MVDSDK::Analytics::Settings game{.gameID = Application::Identifier(),
                                   .gameType = MVDSDK::Analytics::GameType::full,
                                   .phoneSysID = Device::System(),
                                   .lang = Application::Language(),
                                   .version = Application::Version()};
  DeviceIdUtil::GetDeviceID(game.deviceID);
  return game;
}

}  // namespace

// Stands outside the unnamed namespace because the header declares this class for its pointer.
class ReportsToServer : public ReportListener {
 public:
  explicit ReportsToServer(std::string address)
      : queue(std::move(address), Application::DataFolder() + WaitingFile, Game()) {}

  void Hear(const PlayReport& report) override {
    MVDSDK::Analytics::Event event{MVDSDK::Analytics::EventType::custom, std::string(report.name), {}};
    // The receiver goes first, as a slot of its own, since an event has no other place for it.
    event.slots.push_back({"for", std::string(report.to)});
    for (const Json* part : {&report.parameters, &report.captain})
      for (const auto& [name, value] : part->Members())
        event.slots.push_back({name, value.IsText() ? value.AsText() : value.Print()});
    queue.Track(event);
  }

  MVDSDK::Analytics queue;
};

ReportCourier::ReportCourier() = default;
// Defined here, where ReportsToServer is complete: `unique_ptr` cannot delete a type that is only
// declared.
ReportCourier::~ReportCourier() = default;

void ReportCourier::OnFirstRun() {
  if (std::string path = Services::Setting("reports-file"); !path.empty())
    toFile = std::make_unique<ReportsToFile>(std::filesystem::path(Application::DataFolder()) / path);
  if (std::string address = Services::Address("reports"); !address.empty())
    toServer = std::make_unique<ReportsToServer>(address);
}

// The menu is a pause too. There the game begins, with what it could not send the last time.
void ReportCourier::OnFrame() {
  if (!toServer) return;
  // Heard before the Commit below, which does nothing while an answer is still held.
  toServer->queue.HearAnswer();
  // Only the step into the menu sends, not each frame spent there. `wasInMenu` starts false, so a
  // first frame in the menu counts as such a step.
  if (MenuState::UnderMainMenu && !wasInMenu) toServer->queue.Commit();
  wasInMenu = MenuState::UnderMainMenu;
}

void ReportCourier::OnPause(bool paused) {
  if (paused && toServer) toServer->queue.Commit();
}

void ReportCourier::OnQuit() {
  // Sends nothing new; events still waiting have been written to the queue's file and are read at
  // the next start.
  if (toServer) toServer->queue.Finish();
}
